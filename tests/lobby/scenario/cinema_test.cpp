// The cinema of cards in the lobby, with the game's own content: friends in the collection book, and what the
// rows of a story do to people and places.

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/FManager.h"
#include "lobby/book/UIBookCardInfoPopup.h"
#include "lobby/characters/training_yard.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/UIBookCardCinemaPopup.h"
#include "lobby/scenario/story_slots.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

using enum eScenarioType;
using enum UIBookCardCinemaUnit::eBookUnitTex;

// Shows stories with figures and pictures on the lobby's cinema screen and checks what their rows
// do. Some tests open a real story and read it with readOn or the skip mode; others call play,
// which opens one and puts rows of their own in its place, and then measure positions, colours and
// textures after a given time. The last test leaves the rows aside and calls the background unit
// directly. The count of ends belongs to the fixture and isn't reset by tell, so it covers a whole
// test.
class Cinema : public WholeProgramTest {
 protected:
  static constexpr int32_t kHouseOnTheHill = 5001, kVelsa = 5101;

  void SetUp() override {
    WholeProgramTest::SetUp();
    ASSERT_TRUE(beginAtHome());
  }
  static UIBookCardCinemaPopup& screen() {
    return *FManager::Current()->GetUI<UIBookCardCinemaPopup>("BookCardCinemaPopup");
  }
  static bool isShown() { return screen().object()->activeSelf(); }
  static bool isOn(const Component* part) { return part->object()->active(); }
  static bool isChoosing() { return screen().kStorySelectListObj->activeSelf(); }
  static std::string text() { return screen().kTalkTextLabel->kLabel->text(); }
  // Sixty frames make a second, so 0.6 is 36 frames. Rounding keeps a product just below a whole
  // number from losing one.
  void seconds(float time) { frames(static_cast<int32_t>(std::lround(time * 60))); }

  bool tell(int32_t group) {
    return ScenarioMgr::Instance()->Open(group, Callback<void()>::unowned([this] { ++ended; }));
  }
  // A story of these rows; those before the first one that waits have run.
  void play(std::vector<ScenarioParam> rows) {
    // A real story is opened to bring up the screen, and its rows are exchanged before a frame has
    // run them.
    ASSERT_TRUE(tell(kVelsa));
    // An empty row leads, so the rows of the test start at the second place.
    rows.insert(rows.begin(), ScenarioParam{});
    ScenarioMgr::Instance()->Scenarios = std::move(rows);
    frames(2);
  }
  static ScenarioParam row(eScenarioType command, const std::string& value1 = "",
                           const std::string& value2 = "", float pos = 0) {
    ScenarioParam made;
    made.Command = command;
    made.Value1 = value1;
    made.Value2 = value2;
    made.Pos = pos;
    return made;
  }
  template <class Actor = UIBookCardCinemaUnit>
  static const Actor& actor(const std::string& key) {
    // The key is the name that the loading row gave, and becomes the name of the child. An actor
    // that was not loaded can't be asked for.
    return *screen().kCharRoot->find(key)->get<Actor>();
  }
  // One channel is enough, as it falls when somebody is dimmed and is 1 in full light.
  static float brightness(const std::string& key) { return actor(key).Shown(BODY)->color().r; }

  // To the end, with the last one of all answers. Gives what was said.
  std::string readOn() {
    std::string said;
    // One round of this runs in each frame until the screen closes. A choice is answered first,
    // because the story doesn't go on without it.
    const bool isOver = until([&] {
      if (isChoosing())
        screen()._selListInstance->ListItem()[1].mGameObject->get<UIStorySelectListSlot>()->OnClick_Slot();
      if (isOn(screen().kNextBtn)) {
        screen().OnClick_NextBtn();
        // A line takes two presses, one to complete it and one to leave it, so its text can turn
        // up twice. It is added unless what was said already ends with it.
        if (!said.ends_with(text())) said += text();
      }
      return !isShown();
    });
    EXPECT_TRUE(isOver) << said;
    return said;
  }

  int32_t ended = 0;
};

TEST_F(Cinema, ShowsAFriendWhoseStoryBeginsWhenItIsAskedFor) {
  ASSERT_TRUE(tell(kVelsa)) << "an event tells something first";
  frames(5);
  // Leaving early counts as an end, too. The 1 it gives is what the later check compares with.
  screen().OnClick_ExitBtn();
  ASSERT_TRUE(until([] { return !isShown(); }));
  ASSERT_EQ(ended, 1);

  // Card 1 gets the flag for the highest favour, and the shared value below names it. Both have to
  // be set before the page opens, because it is shown for that card.
  account().GetCardBookData(1)->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  UIValue::Instance()->SetValue<EParamType::BookItemID>(1);
  auto& page = *dynamic_cast<UIBookCardInfoPopup*>(FManager::Current()->ShowUI("BookCardInfoPopup"));
  frames(30);
  page.OnClick_FavorBtn();
  frames(30);
  ASSERT_TRUE(isShown());
  EXPECT_TRUE(isOn(screen().kViewCinemaBtn) && isOn(screen().kBackBtn));
  EXPECT_TRUE(screen().kCharBG->kBGList[0]->texture()) << "her picture";
  // What came up first is her picture with two buttons over it; a press clears them away.
  screen().OnClick_NextBtn();
  EXPECT_FALSE(isOn(screen().kViewCinemaBtn) || isOn(screen().kBackBtn));
  screen().OnClick_NextBtn();
  screen().OnClick_ViewCinemaBtn();
  const std::string said = readOn();
  EXPECT_TRUE(said.find("tell him it's his turn to wash up.") != std::string::npos) << said;
  EXPECT_TRUE(said.ends_with("The window is still lit.")) << said;
  EXPECT_EQ(ended, 1) << "the event hears nothing of it";
  EXPECT_TRUE(FManager::Current()->GetActiveUI("BookCardInfoPopup"));
}

TEST_F(Cinema, RunsFastToEachAnswer) {
  ASSERT_TRUE(tell(kHouseOnTheHill));
  frames(5);
  screen().kSkipToggle->OnClickToggle(0);
  ASSERT_TRUE(until(isChoosing));
  // A second at full speed must not answer for the player.
  seconds(1);
  ASSERT_TRUE(isChoosing());
  // The fast mode outlasts the answer: nothing is pressed after this, and the story still reaches
  // its end.
  screen()._selListInstance->ListItem()[0].mGameObject->get<UIStorySelectListSlot>()->OnClick_Slot();
  EXPECT_TRUE(until([] { return !isShown(); }));
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(screen().kCharRoot->childCount(), 0u);
}

TEST_F(Cinema, CoversAStageUntilThereIsAPlace) {
  EnterTrainingYard(1, "MainPanel");
  // The story has to begin over a world that is there, with its hero, or there would be no stage
  // to cover.
  ASSERT_TRUE(until([] { return World::Instance() && World::Instance()->Player; }));
  frames(30);
  FManager& screens = *FManager::Current();
  const auto isCovered = [&] { return screens.GetActiveUI("GameOffPopup") != nullptr; };
  ASSERT_TRUE(tell(kHouseOnTheHill));
  frames(2);
  EXPECT_TRUE(isCovered());
  // The cover goes away by itself while the story is still on, and comes back at the end.
  EXPECT_TRUE(until([&] { return !isCovered(); }));
  screen().OnClick_ExitBtn();
  EXPECT_TRUE(until([&] { return ended == 1; }));
  EXPECT_TRUE(isCovered()) << "whoever had it told goes on behind the cover";
  EXPECT_FALSE(isShown());
}

TEST_F(Cinema, LetsFiguresAct) {
  using enum StoryActor::eStoryCharUnitState;
  ASSERT_TRUE(tell(kHouseOnTheHill));
  const auto line = [] { return screen().kCharNameLabel->kLabel->text(); };
  // Presses on until a line of that speaker waits, and leaves that line unpressed. Asking for the
  // button as well keeps a name from counting while its row is still under way.
  const auto readUntil = [&](const char* name) {
    return until([&] {
      if (isOn(screen().kNextBtn) && line() != name) screen().OnClick_NextBtn();
      return isOn(screen().kNextBtn) && line() == name;
    });
  };
  ASSERT_TRUE(readUntil("The keeper's wife"));
  const auto &wife = actor<UIStoryCharUnit>("Wife"), &velsa = actor<UIStoryCharUnit>("Velsa");
  ASSERT_TRUE(wife.Figure() && velsa.Figure());
  // Positions are measured from the middle, so this lies beyond the right edge. Once she speaks,
  // her x is negative: she has crossed to the left half.
  EXPECT_GT(velsa.Root()->position().x, 1280) << "she isn't in yet";
  ASSERT_TRUE(readUntil("Velsa"));
  EXPECT_LT(velsa.Root()->position().x, 0);
  EXPECT_EQ(velsa.UnitState(), Talk);
  EXPECT_EQ(wife.UnitState(), Listen);
}

TEST_F(Cinema, MovesAndLightsPictures) {
  ScenarioParam enters = row(CHAR_SET, "Left", "", -1);
  enters.Value5 = "LEFT";
  enters.Time = 1;
  enters.Next = 1;
  // The second row is copied here, before the first gets its wait of half a second, so it has none
  // itself.
  ScenarioParam speaks = row(CHAR_STATE, "Left", "ALL"), all = speaks;
  speaks.Next = 1;
  speaks.Time = 0.5f;
  all.Value3 = "ALL";
  ScenarioParam face = row(CHAR_FACE_LOAD, "Right", "Story/KeepersGlasses", 1);
  face.Value3 = "0,-130,0";
  // A place is worth 256: 1 stands at 256, -1 at -256, and -5 at -1280, outside.
  play({row(CHAR_LOAD, "Left", "Icon/Full_1", -5), row(CHAR_LOAD, "Right", "Icon/Full_4", 1), face, enters,
        speaks, all});
  EXPECT_EQ(actor("Right").Root()->position().x, 256);
  EXPECT_TRUE(actor("Right").Shown(FACE)->texture());
  EXPECT_EQ(actor("Right").Shown(FACE)->object()->position().y, -130);
  seconds(0.5f);
  // The way from -1280 to -256 takes a second, so half of it ends at -768. The margin covers the
  // frames that play has already run, at about 17 a frame.
  EXPECT_NEAR(actor("Left").Root()->position().x, -768, 64) << "half-way from outside";
  // 1.1 seconds in, the entrance is over and the row in which Left speaks has begun, which dims
  // Right.
  seconds(0.6f);
  EXPECT_EQ(actor("Left").Root()->position().x, -256);
  EXPECT_LT(brightness("Right"), 1);
  EXPECT_EQ(brightness("Left"), 1);
  seconds(0.6f);
  EXPECT_EQ(brightness("Right"), 1) << "who listens and stands by at once stands by";
}

TEST_F(Cinema, PassesOverWhatIsWrong) {
  // Five hundred rows that do nothing come first, and a long run of them must not hold up the
  // story.
  std::vector<ScenarioParam> rows(500);
  for (const eScenarioType command : {CHAR_SET, CHAR_FADE, CHAR_STATE, CHAR_SCALE, MOVE_TO, CHAR_SHAKE_ON,
                                      CHAR_SHAKE_OFF, CHAR_SHAKE, EFF_STOP, SE_STOP, BG_LOAD})
    rows.push_back(row(command, "Nobody", "Nowhere/Nothing", 1));
  // Ghost is loaded twice, the second time with a picture that isn't there. The actor stays,
  // without a texture.
  rows.push_back(row(CHAR_LOAD, "Ghost", "Story/Ghost", 1));
  rows.push_back(row(CHAR_LOAD, "Ghost", "Nothing/Nothing", 1));
  rows.push_back(row(CHAR_LOAD, "Nobody", "Nobody"));
  ScenarioParam line = row(CHAR_TALK, "Velsa", "Hello");
  // A voice that can't be found must not keep the line from waiting for its press.
  line.Voice = "nothing";
  line.Next = 2;
  rows.push_back(line);
  rows.push_back(row(TALK_OUT));
  play(rows);
  ASSERT_TRUE(until([] { return isOn(screen().kNextBtn); }));
  EXPECT_FALSE(actor("Ghost").Shown(BODY)->texture());
  readOn();
  EXPECT_EQ(ended, 1) << "with the last talk";
}

TEST_F(Cinema, ChangesPlacesInTurn) {
  const StoryPicture house{"Story/BG/HillHouse"}, kitchen{"Story/BG/HillKitchen"},
      card{"Favor/Card_1", "Card_1_0"};
  // Opens the screen without rows of its own, so the calls below are what changes the place.
  play({});
  UIStoryBGUnit& place = *screen().kCharBG;
  const SoftPicture &first = *place.kBGList[0], &second = *place.kBGList[1];
  place.SetTexture(house);
  // Kept to tell the house from what follows it: the checks compare textures, not names.
  const Texture* before = first.texture();
  ASSERT_TRUE(before);
  place.ChangeBG(kitchen, 1);
  // The new picture fades in over the old one, which stays opaque meanwhile and goes once it is
  // covered.
  seconds(0.5f);
  EXPECT_EQ(first.alpha(), 1) << "nobody sees through both";
  EXPECT_NEAR(second.alpha(), 0.5f, 0.05f);
  seconds(1.6f);
  EXPECT_EQ(first.alpha(), 0);
  // No time means no frames: the layers have changed places when the call returns.
  place.ChangeBG(house, 0);
  EXPECT_TRUE(first.alpha() == 1 && second.alpha() == 0) << "inside the call";

  int32_t halfway = 0;
  const Callback<void()> counts = Callback<void()>::unowned([&] { ++halfway; });
  place.MoveChangeBG("SIDEWAYS", "1,0,0", kitchen, 1, counts);
  seconds(1);
  EXPECT_EQ(halfway, 0) << "that way leads nowhere";
  place.MoveChangeBG("DOWN_UP", "1,0,0", kitchen, 1, counts);
  // Three parts are enough for a colour here, and the missing alpha becomes 1.
  EXPECT_EQ(place.kBGMoveSpr->color(), (Color{1, 0, 0, 1}));
  // The picture changes at the middle of the second, behind the cover: at 0.4 it is still the
  // house, at 0.6 no longer.
  seconds(0.4f);
  EXPECT_EQ(first.texture(), before);
  seconds(0.2f);
  EXPECT_EQ(halfway, 1);
  EXPECT_NE(first.texture(), before);
  place.RotateChangeBG(house, "1,0,0", true, 1, counts);
  EXPECT_EQ(place.kBGRotateSpr->color(), (Color{1, 1, 1, 1})) << "here a colour has four parts";
  // Replaces the turn begun just before. Its callback is called at once, which makes the count 2,
  // so whoever waits for it isn't left hanging.
  place.ColorOutChangeBG(card, {0, 0, 0, 1}, 1);
  EXPECT_EQ(halfway, 2) << "who waits for a change that another one replaces hears of it";
  place.BlurOn(0.5f);
  seconds(0.6f);
  EXPECT_NE(first.texture(), before);
  EXPECT_EQ(first.blur, 0.5f);

  place.RotateChangeBG(house, "", false, 1, counts);
  // Unlike a change that replaces another, Init drops the pending one without calling back, so the
  // count stays at 2 even after its time has passed.
  place.Init();
  seconds(1);
  EXPECT_EQ(halfway, 2) << "nothing is still to come";
  EXPECT_FALSE(first.texture());
  EXPECT_EQ(first.blur, 0);
  EXPECT_EQ(place.kBGAlphaSpr->alpha(), 0);
}

}  // namespace
