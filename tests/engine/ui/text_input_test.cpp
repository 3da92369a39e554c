/*
 * Drives a text field with simulated typing, keys, composed text and pointer presses, then checks
 * its value, its label and the events it raises. The fixture's handlers write each event into a
 * story string, and told() hands that over and empties it, so an expectation covers only what came
 * since the last call. Input posted by type() and tap() takes effect in the frame they run after
 * it.
 */
#include "engine/ui/text_input.h"

#include "engine/input/clipboard.h"
#include "engine/input/input.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_screen.h"
#include "support/fonts.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class TextInputTest : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    Font::setStandard(testFont());
    SceneObject* field = addWidget("Field", 400, 50)->object();
    label = add<Label>("Label", field->get<Widget>());
    label->setSize(380, 40);
    input = field->add<TextInput>();
    input->changed.add(Callback<void()>::unowned([this] { story += "changed "; }));
    input->submitted.add(Callback<void()>::unowned([this] { story += "submitted "; }));
  }
  void TearDown() override {
    UITest::TearDown();
    Font::setStandard(nullptr);
  }
  // The whole text arrives in one frame, so one call gives one "changed ", however many characters
  // it holds.
  static void type(std::string_view text) {
    inputSource::text(text);
    frame();
  }
  // Press and release get a frame each, so the same key twice in a list counts as two presses.
  static void tap(std::initializer_list<int32_t> keys) {
    for (const int32_t code : keys)
      for (const bool down : {true, false}) {
        inputSource::key(code, down);
        frame();
      }
  }
  std::string told() { return std::exchange(story, {}); }

  Ref<Label> label;
  Ref<TextInput> input;
  std::string story;
};

TEST_F(TextInputTest, TakesWhatIsTypedWhileSelected) {
  type("nobody listens");
  EXPECT_EQ(input->value(), "");
  click(input);
  EXPECT_TRUE(input->isSelected());
  type("한국");
  type("ab");
  EXPECT_EQ(input->value(), "한국ab");
  EXPECT_EQ(label->text(), "한국ab");
  EXPECT_EQ(told(), "changed changed ");

  // Two steps left put the caret between 국 and a, so Backspace takes 국.
  tap({key::kLeft, key::kLeft, key::kBackspace});
  EXPECT_EQ(input->value(), "한ab");
  tap({key::kDelete, key::kHome});
  type("[b]");
  EXPECT_EQ(input->value(), "[b]한b");
  EXPECT_EQ(label->shownText(), "[b]한b") << "typed markup is text";
  // The second Backspace stands at the start, where there is nothing to take.
  tap({key::kEnd, key::kBackspace, key::kHome, key::kBackspace});
  EXPECT_EQ(input->value(), "[b]한");

  // A field of one line drops the line break from pasted text: "x\ny" goes in as "xy".
  clipboard::setText("x\ny");
  inputSource::key(key::kLeftControl, true);
  tap({'v'});
  EXPECT_EQ(input->value(), "xy[b]한");
  inputSource::key(key::kLeftControl, false);
  told();
  tap({key::kReturn});
  EXPECT_EQ(told(), "submitted ");
  EXPECT_FALSE(input->isSelected());
  type("too late");
  EXPECT_EQ(input->value(), "xy[b]한");
}

TEST_F(TextInputTest, TheCaretGoesWhereThePlayerPresses) {
  input->set("한국어한국어");
  // The first character's width serves as the unit. A press 2.1 widths in is nearest to the gap
  // after the second character, so "!" lands there.
  const float left = label->caret(0).x, character = label->caret(1).x - left;
  const Rect box = label->rect();
  press(pixelOf(label, {box.x + left + character * 2.1f, 0}));
  release();
  type("!");
  EXPECT_EQ(input->value(), "한국!어한국어");

  // An input method shows what it composes before it hands it over.
  inputSource::compose("ㅎ");
  frame();
  EXPECT_EQ(label->text(), "한국!ㅎ어한국어");
  tap({key::kBackspace});
  EXPECT_EQ(input->value(), "한국!어한국어") << "the input method has the keys";
  inputSource::compose("");
  type("하");
  EXPECT_EQ(label->text(), "한국!하어한국어");

  input->multiLine = true;
  input->set("abc\ndef");
  // Up goes from the end of "def" to the end of "abc". With multiLine set, Return adds a line
  // break instead of submitting.
  tap({key::kUp});
  type("!");
  tap({key::kDown, key::kReturn});
  EXPECT_EQ(input->value(), "abc!\ndef\n");
}

TEST_F(TextInputTest, LengthsNeverSplitACharacter) {
  input->maxLength = 3;
  click(input);
  // The emoji counts as two units, so 2 + 2 would pass the limit of 3 and it is left out whole.
  type("ab😀");
  EXPECT_EQ(input->value(), "ab") << "it would need two units";
  type("cd");
  EXPECT_EQ(input->value(), "abc");
  input->set("😀😀");
  EXPECT_EQ(input->value(), "😀");
  tap({key::kBackspace});
  EXPECT_EQ(input->value(), "");
  // 0 means no limit; the value grows to five characters below.
  input->maxLength = 0;
  input->kind = InputKind::Number;
  type("-1.5e3");
  EXPECT_EQ(input->value(), "153");
  // A new kind filters only what is typed from now on; the digits already there stay.
  input->kind = InputKind::Alphanumeric;
  type(" a_b");
  EXPECT_EQ(input->value(), "153ab");
}

TEST_F(TextInputTest, SecretsAndHints) {
  input->setHint("password");
  EXPECT_EQ(label->text(), "password");
  EXPECT_EQ(label->color(), input->hintColor);
  input->kind = InputKind::Secret;
  click(input);
  // One star stands for each character, not for each byte or unit: three characters, three stars.
  type("pä😀");
  EXPECT_EQ(label->text(), "***");
  EXPECT_EQ(label->color(), Color{});
  EXPECT_EQ(input->value(), "pä😀");
  input->set("");
  EXPECT_EQ(label->text(), "password");
}

TEST_F(TextInputTest, HandlersMaySetTheValueAgain) {
  // Typing gives "abcd" and the first event; this handler then sets "ab", which raises the second.
  // Its own nested call sets "ab" again, and an unchanged value raises nothing, which ends the
  // recursion.
  input->changed.add(Callback<void()>::unowned([this] { input->set(input->value().substr(0, 2)); }));
  click(input);
  type("abcd");
  EXPECT_EQ(input->value(), "ab");
  EXPECT_EQ(told(), "changed changed ");
  input->set("ab");
  EXPECT_EQ(told(), "");
  type("c");
  EXPECT_EQ(input->value(), "ab");
}

TEST_F(TextInputTest, LosingTheSelectionSubmitsButHidingDoesNot) {
  click(input);
  press({10, 10});  // nothing there
  release();
  EXPECT_EQ(told(), "submitted ");
  click(input);
  input->object()->setActive(false);
  EXPECT_EQ(told(), "");
  EXPECT_EQ(pointer::selected(), nullptr);
}

TEST_F(TextInputTest, TabGoesOnAndReturnSends) {
  panel->object()->add<UIScreen>();
  auto* other = addWidget("Other", 400, 50, {0, 100})->object()->add<TextInput>();
  addWidget("Hidden", 400, 50, {0, 200})->object()->add<TextInput>()->object()->setActive(false);
  other->returned.add(Callback<void()>::unowned([this] { story += "sent "; }));
  click(input);
  type("a");
  // Tab submits the field it leaves. The "b" goes to the other field, whose changes are not
  // logged.
  tap({key::kTab});
  type("b");
  EXPECT_EQ(told(), "changed submitted ");
  EXPECT_EQ(other->value(), "b");
  tap({key::kTab});
  EXPECT_TRUE(input->isSelected()) << "from the last one to the first";
  inputSource::key(303, true);  // shift
  tap({key::kTab});
  inputSource::key(303, false);
  EXPECT_TRUE(other->isSelected());
  told();
  tap({key::kReturn});
  EXPECT_EQ(told(), "sent ");
}

TEST_F(TextInputTest, AHeldKeyRepeatsAndKeysAreUsedUp) {
  input->set("abcdefghijklmnopqrstuvwxyz");
  click(input);
  // The click sets the caret where it pressed, so End is needed for Backspace to work from the
  // tail.
  tap({key::kEnd});
  inputSource::key(key::kBackspace, true);
  frame();
  EXPECT_FALSE(input::keyDown(key::kBackspace));
  EXPECT_EQ(input->value().size(), 25u);
  for (int32_t i = 0; i < 60; ++i) frame();
  EXPECT_LT(input->value().size(), 15u);
  inputSource::key(key::kBackspace, false);
  inputSource::key(key::kEscape, true);
  frame();
  EXPECT_TRUE(input::keyDown(key::kEscape)) << "that one closes screens";
}

}  // namespace
}  // namespace engine
