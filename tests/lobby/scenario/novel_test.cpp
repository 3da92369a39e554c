// Stories as the player sees them: the visual novel in the lobby, with the game's own content.

#include "engine/input/input.h"
#include "engine/math/random.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/UIStroyPopup.h"
#include "lobby/scenario/story_slots.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

using enum eScenarioType;

// Tells stories on the visual novel's screen and checks how the rows lead from one to the next: by
// press, by time, by choice, in auto or skip mode, and when something is broken. A test opens a
// story by its group or hands over its own rows; the second form opens a real story, exchanges its
// rows and runs until the first of them has had its turn. After that, presses and frames are the
// two things that move it. However a story ends, its callback adds one to the count.
class Novel : public WholeProgramTest {
 protected:
  static constexpr int32_t kFirst = 1001, kEverything = 1901;

  void SetUp() override {
    WholeProgramTest::SetUp();
    ASSERT_TRUE(beginAtHome());
  }
  static ScenarioMgr& stories() { return *ScenarioMgr::Instance(); }
  static UIStroyPopup& screen() { return *LobbyUIManager::Instance()->GetUI<UIStroyPopup>("StroyPopup"); }
  static bool isShown() { return screen().object()->activeSelf(); }
  static bool canPress() { return screen().kNextBtn->object()->activeSelf(); }
  static std::string text() { return screen().kTalkTextLabel->kLabel->text(); }

  bool tell(int32_t group) {
    return stories().Open(group, Callback<void()>::unowned([this] { ++ended; }));
  }
  // One with these rows, up to the moment when the first one ran.
  void tell(std::vector<ScenarioParam> rows) {
    ASSERT_TRUE(tell(kFirst));
    // The added row is number 1, so the rows of a test count from 2. Whoever writes a choice has
    // to reckon with that.
    rows.insert(rows.begin(), row(SHOW));
    stories().Scenarios = std::move(rows);
    seconds(0.5f);
    frames(2);
  }
  // The second argument says what ends the row: 0 goes straight on, 1 lets its time run out, 2
  // waits for a press.
  static ScenarioParam row(eScenarioType command, int32_t next = 0, float time = 0,
                           const std::string& value1 = "", const std::string& value2 = "") {
    ScenarioParam made;
    made.Command = command;
    made.Next = next;
    made.Time = time;
    made.Value1 = value1;
    made.Value2 = value2;
    return made;
  }
  static ScenarioParam line(const std::string& says, int32_t next = 2) {
    return row(CHAR_TALK, next, 0, "Velsa", says);
  }
  void seconds(float time) { frames(static_cast<int32_t>(std::lround(time * 60))); }

  int32_t ended = 0;
};

TEST_F(Novel, RunsRowsUntilOneWaits) {
  // None of these waits, so they have to run within one frame. One row a frame would take more
  // than eight seconds.
  std::vector<ScenarioParam> rows(500, row(NONE));
  rows.push_back(line("Hello"));
  rows.push_back(row(TALK_IN, 1, 0.5f));
  rows.push_back(line("again"));
  rows.push_back(row(CLOSE));
  tell(rows);
  EXPECT_TRUE(canPress()) << "all of them in one frame";
  EXPECT_NE(text(), "Hello") << "it is still typing";
  screen().OnClick_NextBtn();
  EXPECT_EQ(text(), "Hello");
  // The line is complete, so this press leads into the timed row. The one after it finds nothing
  // to press and is lost.
  screen().OnClick_NextBtn();
  EXPECT_FALSE(canPress());
  screen().OnClick_NextBtn();
  EXPECT_EQ(text(), "Hello") << "a time can't be shortened";
  // 0.6 seconds outlast the row's 0.5, and the next line has begun. One press completes it, one
  // more reaches the closing row.
  seconds(0.6f);
  screen().OnClick_NextBtn();
  EXPECT_EQ(text(), "again");
  screen().OnClick_NextBtn();
  EXPECT_TRUE(until([] { return !isShown(); }));
  EXPECT_EQ(ended, 1);
}

TEST_F(Novel, LeadsThroughTheChosenBranchAlone) {
  // Rows count from 1 and the added one is first: the choice is 2, "left" 3, "far left" 4, "right"
  // 5, "on" 6. The answers begin at 3 and 5, end at 4 and 5, and both go on at 6.
  ScenarioParam choice = row(SEL_TALK, 0, 0, "3,5", "4,5");
  choice.Value3 = "6";
  tell({choice, line("left"), line("far left"), line("right"), line("on")});
  ASSERT_TRUE(screen().kStorySelectListObj->activeSelf());
  EXPECT_EQ(screen()
                ._selListInstance->ListItem()[1]
                .mGameObject->get<UIStorySelectListSlot>()
                ->kSelectLabel->text(),
            "right");
  // Skip, log and exit are tried while the choice is open, and none of them may get past it.
  screen().kSkipToggle->OnClickToggle(0);
  screen().OnClick_LogBtn();
  screen().OnClick_ExitBtn();
  seconds(1);
  ASSERT_TRUE(screen().kStorySelectListObj->activeSelf()) << "first there is something to answer";

  screen()._selListInstance->ListItem()[0].mGameObject->get<UIStorySelectListSlot>()->OnClick_Slot();
  std::string heard;
  // Three lines with two presses each. The text is read between the two, when it is complete.
  for (int32_t i = 0; i < 3; ++i) {
    screen().OnClick_NextBtn();
    heard += text() + ". ";
    screen().OnClick_NextBtn();
  }
  EXPECT_EQ(heard, "left. far left. on. ");
}

TEST_F(Novel, GoesOnByItselfOrFast) {
  tell({line("One", 2), line("Two", 2), line("Three", 1), line("Four", 2), row(CLOSE)});
  screen().kAutoToggle->OnClickToggle(0);
  frames(2);
  EXPECT_EQ(text(), "One") << "a press completes it first";
  seconds(1.6f);
  // How far it gets in that time depends on the typing, so both "Two" and "Three" will do.
  EXPECT_EQ(text().substr(0, 1), "T");
  screen().kSkipToggle->OnClickToggle(0);
  EXPECT_EQ(screen().kAutoToggle->kSelect, 0) << "one mode at a time";
  EXPECT_TRUE(until([] { return !isShown(); }));
  EXPECT_EQ(ended, 1);
}

TEST_F(Novel, WaitsWhileThePlayerLooksElsewhere) {
  ScenarioParam spoken = line("Hello");
  // Gives the line a word to explain, without which the button below would have nothing to show.
  spoken.TremIndex = "1";
  tell({spoken, row(TALK_IN, 1, 2), line("and on")});
  screen().OnClick_NextBtn();
  screen().OnClick_StorywordBtn();
  ASSERT_TRUE(isAsked());
  MessagePopup::GetMessagePopup()->OnClickClose();
  EXPECT_TRUE(until(canPress));
  screen().OnClick_NextBtn();
  EXPECT_FALSE(canPress());

  screen().OnClick_LogBtn();
  ASSERT_TRUE(screen()._logListInstance->object()->activeSelf());
  // Three seconds are longer than the two of the row. If its time ran on behind the log, "and on"
  // would have begun.
  seconds(3);
  EXPECT_EQ(text(), "Hello") << "the time of a row waits, too";
  screen().OnClick_HideLog();
  EXPECT_TRUE(canPress()) << "instead of its time";

  screen().OnClick_HideUIBtn();
  EXPECT_FALSE(screen().kBtnMenu->activeSelf());
  // The same wait with the buttons hidden. The story must not slip away unseen.
  seconds(2);
  inputSource::mouseMove({640, 360});
  inputSource::key(323, true);
  frames(1);
  inputSource::key(323, false);
  EXPECT_TRUE(screen().kBtnMenu->activeSelf());
  EXPECT_TRUE(until(canPress));
  // One press leads on from the timed row, the next completes its successor.
  screen().OnClick_NextBtn();
  screen().OnClick_NextBtn();
  EXPECT_EQ(text(), "and on");
}

TEST_F(Novel, CanBeLeftAtAnyMomentForAnother) {
  // Tries frames 0, 7, 14, 21, 28 and 35. Odd ones leave by the exit, even ones open another story
  // over the first.
  for (int32_t moment = 0; moment < 40; moment += 7) {
    ended = 0;
    ASSERT_TRUE(tell(kEverything));
    screen().kSkipToggle->OnClickToggle(0);
    frames(moment);
    if (moment % 2)
      screen().OnClick_ExitBtn();
    else
      tell(kFirst);  // takes its place
    // The story that was pushed aside reports its end as well. If another took its place, leaving
    // that one makes the count 2.
    EXPECT_TRUE(until([&] { return ended == 1; })) << moment;
    if (isShown()) screen().OnClick_ExitBtn();
    EXPECT_TRUE(until([] { return !isShown(); }));
    EXPECT_EQ(ended, moment % 2 ? 1 : 2) << moment;
  }
}

// Whatever the player does, in whatever row, the story goes on to its end.
TEST_F(Novel, EndsWhateverIsPressed) {
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    // Fixed seeds make a failing run repeatable, and the message names the one that failed.
    random::seed(seed);
    ended = 0;
    ASSERT_TRUE(tell(kEverything));
    // The limit turns a story that hangs into a failed check instead of a test without end.
    for (int32_t step = 0; step < 4000 && ended == 0; ++step) {
      frames(random::below(1, 20));
      // The story may have ended during those frames, and then there is nothing left to press.
      if (ended) break;
      switch (random::below(0, 12)) {
        // Passing the toggle's present value flips it, so the mode goes on and off in the course
        // of a run.
        case 0: screen().kAutoToggle->OnClickToggle(screen().kAutoToggle->kSelect); break;
        case 1: screen().kSkipToggle->OnClickToggle(screen().kSkipToggle->kSelect); break;
        case 2: screen().OnClick_LogBtn(); break;
        case 3: screen().OnClick_StorywordBtn(); break;
        // Called whether or not a choice is open, so an answer at the wrong moment is tried, too.
        case 4: screen().OnClick_SelectSlot({34, 35}); break;
        default: screen().OnClick_NextBtn();
      }
      frames(random::below(1, 20));
      // An open log or question holds the story up, so both are closed before the next step.
      if (screen().kLogCloseBtn->object()->activeSelf()) screen().OnClick_HideLog();
      if (isAsked()) MessagePopup::GetMessagePopup()->OnClickClose();
    }
    EXPECT_EQ(ended, 1) << seed;
    EXPECT_TRUE(until([] { return !isShown(); }));
  }
}

TEST_F(Novel, PassesOverWhatIsWrong) {
  ScenarioParam music = row(BGM_PLAY, 0, 0, "PLAY", "Sound/Nothing"), voice = line("Hello", 0);
  voice.Voice = "nothing,neither";
  voice.BundlePath = "nowhere";
  voice.TremIndex = "77,x";
  // The choice has no row it could lead to, and the voiced line doesn't wait, so the story should
  // run through to the last row.
  tell({music, row(SE_STOP, 0, 0, "nobody"), row(CHAR_FADE, 0, 0, "Nobody"), row(MOVE_TO, 0, 0, "Nobody"),
        row(EFF_PLAY, 0, 0, "x", "Effect/None"), row(BG_LOAD, 0, 0, "CHANGE", "Story/None"),
        row(POST_COLOR, 0, 0, "1"), row(SEL_TALK, 0, 0, "a,900", "b"), voice, row(CHAR_SET, 2, 0, "Nobody"),
        line("there")});
  EXPECT_TRUE(until(canPress));
  // One press is enough to complete "there". The row before it asks for a press as well, but names
  // nobody and is passed over.
  screen().OnClick_NextBtn();
  EXPECT_EQ(text(), "there");
  screen().OnClick_ExitBtn();
  EXPECT_TRUE(until([] { return !isShown(); }));

  EXPECT_FALSE(tell(77)) << "there is no such story";
  // The callback doesn't come inside the call that failed, but in one of the next frames.
  EXPECT_EQ(ended, 1);
  frames(2);
  EXPECT_EQ(ended, 2) << "but whoever waits for its end goes on";
}

}  // namespace
