// Which stage a list suggests, and which stages are open or done.

#include "core/CurrentGameConfig.h"
#include "rules/screen_hooks.h"
#include "rules/stage_checks.h"
#include "rules/stage_suggestions.h"
#include "support/rules.h"

using namespace GameSupport;

// Holds a small world of stages: a story chain from 1 over 105 and 106 to 107, a harder stage 205
// behind 106, two daily stages, and the event 9 with 401 and 402. Tests choose what was cleared
// and what was played last, then ask the rules.
class Stages : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    store().UserData->SetTutorial(11, 1);
    // The hook reads the member each time it is called, so a test changes the last stage just by
    // setting played.
    LastPlayStageID = Callback<int32_t()>::unowned([this] { return played; });
    // Chapter 3 is left out on purpose: stage 107 belongs to it and must not be suggested.
    client->Chapters.fill({{.ID = 1}, {.ID = 2}});
    // LimitStage names the stage that must be cleared first and NextStage the one that follows; -1
    // means there is none.
    table->Stages.fill({
        {.ID = 1, .StageType = 1, .Difficulty = 1, .Chapter = 1, .LimitStage = -1, .NextStage = 105},
        {.ID = 105,
         .StageType = 1,
         .Difficulty = 1,
         .Chapter = 1,
         .Section = 2,
         .LimitStage = 1,
         .NextStage = 106},
        {.ID = 106, .StageType = 1, .Difficulty = 1, .Chapter = 2, .LimitStage = 105, .NextStage = 107},
        {.ID = 107, .StageType = 1, .Difficulty = 1, .Chapter = 3, .LimitStage = 106, .NextStage = -1},
        {.ID = 205, .StageType = 1, .Difficulty = 2, .Chapter = 1, .LimitStage = 106, .NextStage = -1},
        {.ID = 301, .StageType = 3, .Difficulty = 1},
        {.ID = 302, .StageType = 3, .Difficulty = 1},
        {.ID = 401,
         .StageType = 4,
         .TypeValue = 9,
         .Difficulty = 1,
         .Chapter = 1,
         .LimitStage = -1,
         .NextStage = 402,
         .Mission_00 = 5},
        {.ID = 402,
         .StageType = 4,
         .TypeValue = 9,
         .Difficulty = 1,
         .Chapter = 1,
         .LimitStage = 401,
         .NextStage = -1},
    });
    store().EventSetDataList = {std::make_shared<EventSetData>()};
    store().EventSetDataList.front()->TableID = 9;
  }
  void TearDown() override {
    // The hook holds a bare pointer to this fixture, so it must be gone before the fixture is.
    LastPlayStageID = nullptr;
    RulesTest::TearDown();
  }
  // Replaces the whole list and keeps the given order, which matters to tests that look at its
  // front or its latest entry.
  void clear(const std::vector<int32_t>& stages) {
    store().StageClearList.clear();
    for (const int32_t stage : stages)
      store().StageClearList.push_back(std::make_shared<StageClearData>(stage));
  }

  int32_t played = -1;
};

TEST_F(Stages, areSuggestedWhereThePlayerGoesOn) {
  // The stage played last comes again unless it is cleared and its follower isn't. After 105, with
  // 1 and 105 cleared, the story goes on to 106; with 106 cleared too it stays at 105. After 106
  // it stays as well, since 107 lies in the missing chapter. When the last stage was an event's,
  // the story goes by the cleared ones: 1 leads to 105.
  const struct {
    int32_t played;
    std::vector<int32_t> cleared;
    int32_t story, event;
  } cases[] = {{-1, {}, 1, -1},
               {-1, {1, 105}, 106, -1},
               {-1, {105, 1, 106, 107}, 106, -1},  // chapter 3 isn't there yet
               {105, {1}, 105, -1},
               {105, {1, 105}, 106, -1},
               {105, {1, 105, 106}, 105, -1},
               {106, {1, 105, 106}, 106, -1},
               {401, {1, 401}, 105, 402},
               {401, {401, 402}, 1, 401},
               {-1, {402, 401}, 1, 402},
               {301, {}, 1, 301}};
  for (const auto& c : cases) {
    played = c.played;
    clear(c.cleared);
    EXPECT_EQ(GetStorySuitableStageID(eSTAGETYPE::STAGE_MAIN_STORY), c.story) << c.played;
    EXPECT_EQ(GetEventSuitableStageID(9), c.event) << c.played << ", " << c.cleared.size() << " cleared";
  }
  // The last case left 301 as the stage played, and an unknown event must still give -1.
  EXPECT_EQ(GetEventSuitableStageID(8), -1) << "no such event";
}

TEST_F(Stages, openWithTheOneBefore) {
  using enum eSTAGETYPE;
  std::vector<bool> open;
  clear({1});
  // Each call appends three answers, one for each difficulty, without emptying the list. Chapter 1
  // opens at the first difficulty only, chapter 2 waits for 105, and section 2 of chapter 1 is
  // open because 1 is cleared.
  GetIsChapterDifficultylist(1, open, STAGE_MAIN_STORY, 0);
  GetIsChapterDifficultylist(2, open, STAGE_MAIN_STORY, 0);
  GetIsChapterSectionDifficultylist(1, 2, open, STAGE_MAIN_STORY, 0);
  EXPECT_EQ(open, (std::vector<bool>{true, false, false, false, false, false, true, false, false}));
  clear({105, 106});
  // Difficulty 2 of chapter 1 holds stage 205, which needs 106.
  EXPECT_TRUE(IsMainStoryChapter(1, 2, STAGE_MAIN_STORY, 0));
  EXPECT_TRUE(IsMainStoryChapter(1, 1, STAGE_EVENT, 9));
  EXPECT_FALSE(IsMainStoryChapter(1, 1, STAGE_EVENT, 8));
}

TEST_F(Stages, areDoneWithAllTheirMissions) {
  clear({401, 301});
  EXPECT_FALSE(IsAllEventMissionClear(9));
  EXPECT_FALSE(IsAllDailyStageClear(1));
  clear({401, 402, 301, 302});
  EXPECT_FALSE(IsAllEventMissionClear(9)) << "a mission is left";
  // The front entry is 401, the only stage here with a mission; 402 has none and is done by being
  // cleared.
  store().StageClearList.front()->Mission[0] = 5;
  EXPECT_TRUE(IsAllEventMissionClear(9));
  EXPECT_TRUE(IsAllDailyStageClear(1));
  // An empty set of stages counts as not done, so a wrong number can't pass for a finished event.
  EXPECT_FALSE(IsAllEventMissionClear(8)) << "no such stages";
  EXPECT_FALSE(IsAllDailyStageClear(2)) << "no such stages";

  // The mask has bits 0, 2 and 31 set. Day 31 is still refused because it is no weekday, and 32
  // must not wrap round to bit 0.
  for (const int32_t day : {-1, 0, 1, 2, 31, 32})
    EXPECT_EQ(IsOnDayOfWeek(static_cast<int32_t>(0x80000005), day), day == 0 || day == 2) << day;
  EXPECT_TRUE(IsShowStoryStage({.ScenarioDrt_AfterEndMission = "End"}));
  EXPECT_FALSE(IsShowStoryStage({}));
}

TEST_F(Stages, arePointedAtForNewPlayers) {
  // The hand points at an open stage that isn't cleared yet, up to 106. Stage 107 gets none
  // although 106 is cleared, and daily stage 301 in the list changes nothing.
  config->ShowStageHand = 106;
  const struct {
    std::vector<int32_t> cleared;
    int32_t stage;
    bool hasHand;
  } cases[] = {{{}, 1, true},         {{}, 105, false},           {{1}, 105, true},
               {{1}, 1, false},       {{1, 301}, 105, true},      {{301}, 105, false},
               {{1, 105}, 106, true}, {{1, 105, 106}, 107, false}};
  for (const auto& c : cases) {
    clear(c.cleared);
    EXPECT_EQ(ShowLobbyStageHand(c.stage), c.hasHand) << c.stage;
  }
}
