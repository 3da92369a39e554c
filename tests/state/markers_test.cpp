/*
 * Checks the marks for what the player hasn't seen: cards, icons, videos, and whether the player
 * is new or returning. A marked card is known in three places: the store's list of uids, the
 * card's New flag and the settings. Adding changes only the list, saving and loading bring flags
 * and settings into line with it, and deleting clears the marks again.
 */
#include "core/AppMgr.h"
#include "core/enums/campaigns.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "support/account.h"

class Markers : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    PktInfoCard cards;
    for (const uint64_t uid : {1, 2, 3}) {
      cards.infos_.emplace_back().cardUID_ = uid;
      cards.infos_.back().tableID_ = 1;
    }
    store().SetPktCardList(cards);
  }
  // Lists the flagged cards by uid in the order of the card list, so 1 and 3 give 13.
  std::string newCards() {
    std::string uids;
    for (const Shared<CardData>& card : store().CardList)
      if (card->New) uids += std::to_string(card->CardUID);
    return uids;
  }
  void addMission(uint32_t group, DateTime start) {
    auto day = std::make_shared<DailyMissionData::Piece>();
    day->GroupID = group;
    day->StartTime = start;
    store().DailyMissionData->Infos.push_back(day);
  }
};

TEST_F(Markers, lastUntilThePlayerLooked) {
  // 1 comes twice and is kept once. 99 isn't an owned card but stays in the list, without a flag
  // to set.
  for (const int64_t uid : {1, 3, 1, 99}) store().AddNewCard(uid);
  EXPECT_EQ(store().NewCardList, (std::vector<int64_t>{1, 3, 99}));
  EXPECT_EQ(newCards(), "") << "flags follow when the marks are saved";
  store().SaveNewCard();
  EXPECT_EQ(newCards(), "13");

  // Clears list and flags, so that what follows can only come from the settings.
  store().NewCardList.clear();
  for (const auto& card : store().CardList) card->New = false;
  store().LoadNewCard();
  EXPECT_EQ(newCards(), "13");
  EXPECT_TRUE(store().IsNewCard(99)) << "sold elsewhere";
  EXPECT_FALSE(store().IsNewCard(2));
  EXPECT_FALSE(store().IsNewCard(0));

  store().DeleteNewCard();
  EXPECT_EQ(newCards(), "");
  EXPECT_FALSE(settings::has("NCardList_Count"));
  // The last of three entries, numbered from 0: the entries go together with the count.
  EXPECT_FALSE(settings::has("NCardList_CardUID_2"));
}

TEST_F(Markers, loadWhatIsSoundInDamagedSettings) {
  // The count is far larger than the entries. Loading must cope with the gap, and skip the second
  // entry without losing the third.
  settings::setInt("NCardList_Count", 2'000'000'000);
  settings::setText("NCardList_CardUID_0", "2");
  settings::setText("NCardList_CardUID_1", "two");
  settings::setText("NCardList_CardUID_2", "3");
  store().LoadNewCard();
  EXPECT_EQ(store().NewCardList, (std::vector<int64_t>{2, 3}));
  // A negative count means no entries, and the list loaded before is emptied.
  settings::setInt("NCardList_Count", -1);
  store().LoadNewCard();
  EXPECT_TRUE(store().NewCardList.empty());
}

TEST_F(Markers, ofIconsUnmarkTheItemOfTheirNumber) {
  PktInfoItem items;
  items.infos_.resize(1);
  items.infos_[0].tableID_ = 40;
  store().SetPktItemList(items);
  store().ItemList[0]->New = true;
  settings::setInt("NIconList_Count", 1);
  settings::setInt("NIconList_TableID_0", 40);
  store().LoadNewIcon();
  EXPECT_TRUE(store().IsNewIcon(40));
  // Icons are marked by table id, so removing the marks also reaches the New flag of the item with
  // that id.
  store().DeleteNewIcon();
  EXPECT_FALSE(store().ItemList[0]->New);
}

TEST_F(Markers, knowNewAndReturningPlayersByTheirEvents) {
  EXPECT_FALSE(store().IsNewUser());
  row(table->DailyMissionSets, 1).EventTarget = row(table->DailyMissionSets, 2).EventTarget =
      toNumber(eEventTarget::WELCOME);
  row(table->DailyMissionSets, 3).EventTarget = toNumber(eEventTarget::COMEBACK);
  const DateTime now(2030, 6, 1, 13);  // on the device
  // Exactly five days still count as new. The piece of the same group that began a day later
  // doesn't lengthen the term, as the next step of the clock shows.
  addMission(2, now.addDays(-5));      // NewUserTerm
  addMission(2, now.addDays(-4));
  addMission(3, now.addDays(-6));
  EXPECT_TRUE(store().IsNewUser());
  EXPECT_FALSE(store().IsComebackUser());
  clock::advance(TimeSpan(1));
  EXPECT_FALSE(store().IsNewUser());
  // Group 1 also welcomes new players and starts now, so it makes the player new again.
  addMission(1, now);
  EXPECT_TRUE(store().IsNewUser()) << "the last group decides";
}

TEST_F(Markers, knowVideosThatWerentOpened) {
  store().YouTubeLink = "new";
  EXPECT_FALSE(store().IsNewYouTubeLink()) << "only the global service has them";
  AppMgr::Instance()->configData->m_ServiceType = Config::eServiceType::Global;
  EXPECT_TRUE(store().IsNewYouTubeLink());
  // An empty saved link counts as opened, unlike one that was never saved, which the check above
  // treats as new.
  for (const char* opened : {"", "new"}) {
    settings::setText("YOUTUBE_LINK", opened);
    EXPECT_FALSE(store().IsNewYouTubeLink()) << opened;
  }
  settings::setText("YOUTUBE_LINK", "old");
  EXPECT_TRUE(store().IsNewYouTubeLink());
}
