/*
 * Checks two ways to change objects over time: tweens, which take one property from a start to an
 * end, and clips parsed from JSON, whose tracks set properties by key and whose events call
 * operations by name. Time moves by the lengths given to frame(), so expected values follow from
 * their sum. In the clip tests the player and a Hearer sit on the same object, and the Hearer logs
 * each event in the shared story string, which SetUp() clears and told() empties.
 */
#include "engine/ui/tween.h"

#include "engine/time/time.h"
#include "engine/ui/clip_player.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class TweenTest : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    widget = addWidget("widget", 100, 100);
    object = widget->object();
  }
  static void wait(int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) frame(0.1f);
  }
  Ref<Widget> widget;
  Ref<SceneObject> object;
};

TEST_F(TweenTest, EndsExactlyAndOnce) {
  // A started tween runs from the value the object has now: after 0.2 of 0.35 seconds x is 33.3 *
  // 0.2 / 0.35, about 19.03.
  Tween* tween = Tween::start(*object, TweenProperty::Position, 0.35f, {33.3f, 7, 0});
  int32_t ends = 0;
  tween->finished.add(Callback<void()>::unowned([&ends] { ++ends; }));
  wait(2);
  EXPECT_NEAR(object->position().x, 33.3f * 0.2f / 0.35f, 0.001f);
  wait(5);
  // Compared exactly, because the last step has to set the end value itself, although the frames
  // do not add up to 0.35.
  EXPECT_EQ(object->position(), (Vec3{33.3f, 7, 0}));
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(tween->enabled());

  // Another one takes its place, and its handlers go.
  Tween::start(*object, TweenProperty::Position, 1, {100, 0, 0});
  Tween::start(*object, TweenProperty::Alpha, 1, {0});
  // This also replaces the tween towards 100, so the 20 frames below must not move the object. The
  // one for Alpha is of another property and runs on.
  Tween::start(*object, TweenProperty::Position, 0, {5, 0, 0});
  EXPECT_EQ(object->position(), (Vec3{5, 0, 0})) << "a duration of 0 acts inside the call";
  wait(20);
  EXPECT_EQ(object->position(), (Vec3{5, 0, 0}));
  EXPECT_EQ(widget->alpha(), 0);
  EXPECT_EQ(ends, 1);
}

TEST_F(TweenTest, ATweenOfATemplateKeepsItsValues) {
  auto* tween = object->add<Tween>();
  // Kept disabled while its fields are filled in; restart() sets it going and writes the start
  // value at once, even though the delay has yet to pass.
  tween->setEnabled(false);
  tween->property = TweenProperty::Scale;
  tween->from = {0, 0, 1};
  tween->to = {1, 1, 1};
  tween->delay = 0.2f;
  tween->restart();
  EXPECT_EQ(object->scale().x, 0) << "no flash of the end";
  wait(2);
  EXPECT_NEAR(object->scale().x, 0, 0.001f);
  // The first two frames used up the delay of 0.2, so these five make 0.5 seconds of movement,
  // half of the way.
  wait(5);
  EXPECT_NEAR(object->scale().x, 0.5f, 0.001f);
  // A tween started for the same property must leave from and to of this one alone, or the restart
  // below would not end at 1.
  Tween::start(*object, TweenProperty::Scale, 0.1f, {3, 3, 3});
  wait(2);
  EXPECT_EQ(object->scale().x, 3);
  tween->restart();
  wait(20);
  EXPECT_EQ(object->scale(), (Vec3{1, 1, 1}));
  // Played backwards, it ends at its from value.
  tween->play(false);
  wait(20);
  EXPECT_EQ(object->scale(), (Vec3{0, 0, 1}));
}

TEST_F(TweenTest, StylesAndTimes) {
  auto* tween = object->add<Tween>();
  tween->to = {10, 0, 0};
  tween->style = TweenStyle::PingPong;
  tween->restart();
  // 0.75 + 0.5 = 1.25 seconds: one second out and 0.25 back leaves 7.5. One more second makes
  // 2.25, which is 0.25 into the next way out, so 2.5.
  frame(0.75f);
  frame(0.5f);
  EXPECT_NEAR(object->position().x, 7.5f, 0.001f) << "on its way back";
  frame(1);
  EXPECT_NEAR(object->position().x, 2.5f, 0.001f);
  tween->style = TweenStyle::Loop;
  tween->restart();
  // A loop jumps back to its start instead of turning round: 1.25 seconds is 0.25 into the second
  // round.
  frame(1.25f);
  EXPECT_NEAR(object->position().x, 2.5f, 0.001f);

  time::setScale(0);
  wait(1);
  const float stands = object->position().x;
  wait(1);
  EXPECT_EQ(object->position().x, stands);
  tween->unscaled = true;
  wait(1);
  EXPECT_GT(object->position().x, stands);
  time::setScale(1);

  // Whatever curve it follows, an ease starts exactly at the first value and comes near both ends
  // without a jump.
  for (const auto& entry : enumEntries<Ease>()) {
    EXPECT_EQ(between({1}, {3}, 0, entry.value).x, 1) << entry.name;
    EXPECT_NEAR(between({1}, {3}, 0.9999f, entry.value).x, 3, 0.01f) << entry.name;
    EXPECT_NEAR(between({1}, {3}, 0.0001f, entry.value).x, 1, 0.01f) << entry.name;
  }
}

// --- Clips

std::string story;

// Takes the events of a clip. An event is logged before `then` runs, so `then` can decide by the
// story so far. Clips reach OnSound and OnEnd by name through OPERATIONS; the tests pass the
// others to callLater().
class Hearer : public Component {
  CLASS(Hearer, Component)
  std::function<void()> then = [] {};
  void OnSound(int32_t id) {
    story += "sound" + std::to_string(id) + " ";
    then();
  }
  void OnEnd() {
    story += "end ";
    then();
  }
  // Tells whether the clip still counts as playing when the delayed call arrives.
  void OnClose() { story += get<ClipPlayer>()->isPlaying() ? "early " : "close "; }
  void OnHide() { object()->setActive(false); }
  void OnLoop() { get<ClipPlayer>()->play(2); }
  OPERATIONS(OnSound, OnEnd)
};
REGISTER_CLASS(Hearer)

class ClipTest : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    story.clear();
    screen = addWidget("Screen", 100, 100)->object();
    root = addWidget("Root", 100, 100, {}, screen->get<Widget>());
    hearer = screen->add<Hearer>();
    player = screen->add<ClipPlayer>();
    // The events stand out of order on purpose: they must be called by time, as 0, 0.3 and 0.5.
    // Alpha reaches 1 at 0.4 and stays there until the end.
    player->clips = {clip(R"({"length": 0.5,
        "tracks": [{"path": "Root", "property": "Alpha", "keys": [[0, 0], [0.4, 1]]},
                   {"path": "Root", "property": "Active", "keys": [[0, 0], [0.1, 1]]},
                   {"path": ".", "property": "Position", "keys": [[0, 10, 0], [0.5, 20, 5]]}],
        "events": [{"time": 0.5, "operation": "OnEnd"}, {"time": 0, "operation": "OnSound", "argument": 1},
                   {"time": 0.3, "operation": "OnSound", "argument": 2}]})"),
                     clip(R"({"length": 0})"), clip(R"({"length": 0.2, "loop": true,
                              "events": [{"time": 0.1, "operation": "OnSound", "argument": 3}]})")};
  }
  // `made` owns the parsed clip and keeps it for the whole test; the player gets a plain pointer.
  // The front of `errors` is read only when the expectation fails, so never from an empty list.
  Clip* clip(const char* text) {
    std::vector<ContentError> errors;
    made.push_back(Clip::parse(Json::parse(text), errors));
    EXPECT_TRUE(errors.empty()) << errors.front().what;
    return made.back().get();
  }
  static std::string told() { return std::exchange(story, {}); }
  std::vector<std::unique_ptr<Clip>> made;
  Ref<SceneObject> screen;
  Ref<Widget> root;
  Ref<Hearer> hearer;
  Ref<ClipPlayer> player;
};

TEST_F(ClipTest, ComeAndGoWhileOthersPlay) {
  Clip* fade =
      clip(R"({"length": 1, "tracks": [{"path": "Root", "property": "Alpha", "keys": [[0, 1], [1, 0]]}]})");
  player->play(2);
  const size_t place = player->add(fade);
  EXPECT_EQ(player->add(fade), place);
  player->play(place, PlayMode::KeepOthers);
  player->remove(player->clips[0]);
  // 0.12 seconds pass the loop's event at 0.1 and take the fade from 1 to 0.88.
  frame(0.12f);
  EXPECT_EQ(told(), "sound3 ");
  EXPECT_NEAR(root->alpha(), 0.88f, 0.01f);
  player->remove(fade);
  EXPECT_EQ(player->count(), 3u);
  // The loop goes on from 0.12 to 0.32 and passes its event again at 0.2 + 0.1. Alpha keeps what
  // the removed clip last gave it.
  frame(0.2f);
  EXPECT_EQ(told(), "sound3 ") << "the last one still plays";
  EXPECT_NEAR(root->alpha(), 0.88f, 0.01f);
}

TEST_F(ClipTest, ShowsItsPicturesAndCallsItsEvents) {
  player->play(0);
  EXPECT_EQ(root->alpha(), 0) << "the first picture comes at once";
  EXPECT_FALSE(root->object()->activeSelf());
  // play() shows the picture for time 0 but calls no events; the one at 0 waits for the next
  // frame.
  EXPECT_EQ(told(), "");
  frame(0.1f);
  EXPECT_EQ(told(), "sound1 ");
  frame(0.1f);
  EXPECT_NEAR(root->alpha(), 0.5f, 0.001f);
  EXPECT_TRUE(root->object()->activeSelf());
  EXPECT_TRUE(player->isPlaying(0));
  frame(1);
  EXPECT_EQ(told(), "sound2 end ") << "all of a long frame, in their order";
  EXPECT_EQ(screen->position(), (Vec3{20, 5, 0}));
  EXPECT_FALSE(player->isPlaying());
  frame(1);
  EXPECT_EQ(told(), "");

  player->play(1);
  EXPECT_FALSE(player->isPlaying(1)) << "a clip without length is none";
  EXPECT_EQ(player->length(1), 0);
  player->play(7);
  EXPECT_EQ(player->length(7), 0);
}

TEST_F(ClipTest, ADelayedCallForItsLengthFindsItEnded) {
  player->play(0);
  hearer->callLater(&Hearer::OnClose, player->length(0));
  for (int32_t i = 0; i < 40; ++i) frame();
  // In the frame where the clip ends, the delayed call comes before the last event, yet
  // isPlaying() is already false, so the story says "close" and not "early".
  EXPECT_EQ(told(), "sound1 sound2 close end ");

  // Also when that call hides the screen: its last events are not lost.
  player->play(0);
  hearer->callLater(&Hearer::OnHide, player->length(0));
  for (int32_t i = 0; i < 40; ++i) frame();
  EXPECT_EQ(told(), "sound1 sound2 end ");
  EXPECT_EQ(root->alpha(), 1);

  // Or plays another clip, in a frame so long that the first one was never stepped.
  screen->setActive(true);
  player->play(0);
  hearer->callLater(&Hearer::OnLoop, player->length(0));
  // Both the delayed call and the whole clip fall into this one frame. OnLoop replaces the clip,
  // but its three events and its last picture still have to come.
  frame(2);
  EXPECT_EQ(told(), "sound1 sound2 end ");
  EXPECT_EQ(root->alpha(), 1);
  EXPECT_TRUE(player->isPlaying(2));

  player->play(0);
  frame(0.1f);
  screen->setActive(false);
  EXPECT_EQ(told(), "sound1 ") << "one that is cut off stays cut off";
}

TEST_F(ClipTest, HandlersMayPlayStopAndDestroy) {
  hearer->then = [this] {
    // True only after the last event, so the clip starts again once. The new run is not stepped in
    // the same frame, or a second "sound1" would follow.
    if (story == "sound1 sound2 end ") player->play(0);
  };
  player->play(0);
  frame(1);
  EXPECT_EQ(told(), "sound1 sound2 end ");
  EXPECT_TRUE(player->isPlaying(0));
  // Stopping inside the first event drops the later ones, though the long frame covers them too.
  hearer->then = [this] { player->stopAll(); };
  frame(1);
  EXPECT_EQ(told(), "sound1 ");
  player->play(0);
  hearer->then = [this] { destroy(screen); };
  frame(1);
  EXPECT_EQ(told(), "sound1 ");
  EXPECT_EQ(player, nullptr);
}

TEST_F(ClipTest, TimesSpeedsAndModes) {
  // How a screen jumps to the end of a clip.
  player->stop(0);
  player->setTime(0, player->length(0));
  player->setSpeed(0, 0);
  player->play(0);
  EXPECT_EQ(root->alpha(), 1);
  EXPECT_FALSE(player->isPlaying()) << "a held end keeps nobody waiting";
  frame(0.1f);
  EXPECT_EQ(told(), "");

  // That play used up the special time and speed: this one starts at 0 with speed 1.
  player->play(0);
  frame(0.1f);
  EXPECT_NEAR(player->time(0), 0.1f, 0.001f) << "the next play runs as usual";
  player->setSpeed(0, 2);
  frame(0.1f);
  EXPECT_NEAR(player->time(0), 0.3f, 0.001f);
  player->play(2, PlayMode::KeepOthers);
  EXPECT_TRUE(player->isPlaying(0) && player->isPlaying(2));
  player->play(2);
  EXPECT_FALSE(player->isPlaying(0));
  told();
  // Rounds of 0.2 seconds put the event at 0.1, 0.3 and 0.5, so 0.55 seconds pass it three times.
  frame(0.55f);
  EXPECT_EQ(told(), "sound3 sound3 sound3 ") << "once in each round";
  time::setScale(0);
  frame(0.1f);
  frame(0.1f);
  EXPECT_EQ(told(), "");
  time::setScale(1);
}

// Cameras and effects get their clips one after the other.
TEST_F(ClipTest, ComeAndGo) {
  player->play(0);
  Clip* turn =
      clip(R"({"length": 1, "tracks": [{"path": ".", "property": "Rotation", "keys": [[0, 0], [1, 90]]}]})");
  player->clips = {turn};
  frame(0.1f);  // nobody has stopped the old one
  player->stop(0);
  player->clips.clear();
  frame(0.1f);
  EXPECT_FALSE(player->isPlaying());
  player->clips.emplace_back(turn);
  player->play(0);
  // Half of the turn to 90 degrees is 45, which points the right side along (1, 1, 0).
  frame(0.5f);
  EXPECT_LT(length(screen->right() - normalized(Vec3{1, 1, 0})), 1e-3f);
}

TEST_F(ClipTest, TellsWhatIsWrongInItsContent) {
  // Joins all errors with their lines, so a test also fails on one too many or in another order.
  const auto errorsOf = [](const char* text) {
    std::vector<ContentError> errors;
    Clip::parse(Json::parse(text), errors);
    std::string all;
    for (const ContentError& e : errors) all += std::to_string(e.line) + ": " + e.what + "\n";
    return all;
  };
  EXPECT_EQ(errorsOf("{\"length\": 1,\n\"track\": []}"), "2: unknown field \"track\"\n");
  EXPECT_EQ(errorsOf("{}"), "1: needs a length of 0 or more seconds\n");
  EXPECT_EQ(errorsOf(R"({"length": 1, "events": [{"time": 2, "operation": "OnEnd"}]})"),
            "1: lies outside the clip\n");
  // Parsing goes on after an error, so one unknown property brings three messages.
  EXPECT_EQ(errorsOf(R"({"length": 1, "tracks": [{"path": "A", "property": "Colour", "keys": [[0, 1]]}]})"),
            "1: there is no property \"Colour\"\n1: is no key of Colour\n1: a track needs keys\n");
  EXPECT_EQ(
      errorsOf(R"({"length": 1, "tracks": [{"path": "A", "property": "Alpha", "keys": [[1, 1], [0, 1]]}]})"),
      "1: keys stand in the order of their times\n");
}

}  // namespace
}  // namespace engine
