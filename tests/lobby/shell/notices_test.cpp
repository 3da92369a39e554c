// Red dots, campaign marks and the notice board, as they follow from the account.

#include "engine/store/settings.h"
#include "engine/ui/label.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/notice_rows.h"
#include "rules/campaigns.h"
#include "rules/character_growth.h"
#include "support/growth.h"
#include "support/rules.h"

namespace {

using eTYPE = NotificationManager::eTYPE;
using enum eTYPE;

// Gives the notification manager a row of dark dots and an account that the tests fill. A test
// changes the account, lets the manager look at it again through check or board, and then reads
// the dots or the lists that came of it.
class LobbyNotices : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    notices = create("Notices")->add<NotificationManager>();
    // The number of a type is the index of its dot, so there have to be enough of them for the
    // highest type. All start dark, or a dot that was never set would look lit.
    for (int32_t i = 0; i < 47; ++i) {
      notices->kNoticeSprList.push_back(create("Dot")->add<Sprite>());
      notices->kNoticeSprList.back()->object()->setActive(false);
    }
    // Read once, so that all times of a test are measured from the same moment.
    now = GameSupport::GetCurrentServerTime();
    // Without rows there is no place for a dispatch, so no free one can light the dot until a test
    // adds some.
    table->CardDispatchSlots.fill({});
  }
  bool isOn(eTYPE type) const {
    return notices->kNoticeSprList[static_cast<size_t>(toNumber(type))]->object()->activeSelf();
  }
  // Looks at one type and gives its own dot. The check may light others as well, as FACILITY does
  // with the dot of a single facility, and those are read with isOn.
  bool check(eTYPE type) {
    notices->CheckNotification(type);
    return isOn(type);
  }
  // Init gathers the notices anew, so a change of the account shows up here without another call.
  std::vector<NoticeBaseData::eTYPE> board() {
    notices->Init();
    std::vector<NoticeBaseData::eTYPE> types;
    for (const NoticeBaseData& notice : notices->NoticeBaseList) types.push_back(notice.Type);
    return types;
  }
  // A facility that names itself as parent stands alone; one with another parent counts as a
  // further place of that one.
  Shared<FacilityData> addFacility(int32_t id, int32_t parent, int32_t level) {
    auto& type = row(table->Facilitys, id);
    type.ParentsID = parent;
    type.MaxLevel = level;
    return store().FacilityList.emplace_back(std::make_shared<FacilityData>(id, level, DateTime(), 1));
  }

  NotificationManager* notices = nullptr;
  DateTime now;
};

TEST_F(LobbyNotices, aDispatchCallsWhenItIsOverOrAPlaceIsFree) {
  EXPECT_FALSE(check(DISPATCH));
  // The end has to lie in the past: at exactly now the dot stays dark, one second earlier it
  // lights. An empty time means that nothing was sent out.
  store().Dispatches = {std::make_shared<Dispatch>(1, 1, now)};
  EXPECT_FALSE(check(DISPATCH)) << "it ends right now";
  store().Dispatches = {std::make_shared<Dispatch>(1, 1, now.addSeconds(-1))};
  EXPECT_TRUE(check(DISPATCH));
  store().Dispatches = {std::make_shared<Dispatch>(1, 1, DateTime())};
  EXPECT_FALSE(check(DISPATCH)) << "none runs";

  // The one dispatch takes the first place. The second opens at level 5, so at level 4 nothing is
  // free and at level 5 an empty place calls.
  table->CardDispatchSlots.fill({{.Index = 1, .NeedRank = 1}, {.Index = 2, .NeedRank = 5}});
  store().UserData->Level = 4;
  EXPECT_FALSE(check(DISPATCH)) << "the second place is still closed";
  store().UserData->Level = 5;
  EXPECT_TRUE(check(DISPATCH));
}

TEST_F(LobbyNotices, facilitiesCallByTheirPlaces) {
  // Facility 7 gets 6 as its parent, all others stand alone.
  for (int32_t id = 1; id <= 9; ++id) addFacility(id, id == 7 ? 6 : id, 1);
  EXPECT_FALSE(check(FACILITY));
  const auto second = store().FacilityList[6];  // belongs to the one that makes items
  second->Stats = toNumber(eFACILITYSTATS::USE);
  // Unlike a dispatch, a facility counts as finished at the very moment its time is reached.
  second->RemainTime = now;
  EXPECT_TRUE(check(FACILITY));
  // The dot that lights belongs to the parent, so a job in the second place calls where the player
  // goes to collect it.
  EXPECT_TRUE(isOn(FAC_ITEM_COMBINE));
  EXPECT_FALSE(isOn(FAC_WEAPON_EXP));
  EXPECT_FALSE(check(FAC_OPERATION_ROOM)) << "there is none";
}

TEST_F(LobbyNotices, aGiftCallsWhereItIsTaken) {
  const auto hero = addChar(1, 7);
  row(table->Characters, 7).PreferenceLevelGroup = 90;
  row(table->Items, 60).SubType = toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
  table->CharacterSkillPassives.fill({});
  // Level 0 needs 10 points to go on and level 1 needs none, being the last. A hero at level 1
  // therefore has no use for a gift.
  table->LevelUps.fill({{.Group = 90, .Level = 0, .Exp = 10}, {.Group = 90, .Level = 1, .Exp = 0}});
  config->CharMaxLevel = {99};
  EXPECT_FALSE(check(CHAR));
  hold(60, 1);
  EXPECT_TRUE(check(CHAR));
  hero->FavorLevel = 1;
  EXPECT_FALSE(check(CHAR)) << "it can't like anyone more";
  hero->FavorLevel = 0;
  // This counts the gifts that are still allowed today, so zero means that none is left.
  hero->FavorPreCnt = 0;
  EXPECT_FALSE(check(CHAR)) << "enough for today";
}

TEST_F(LobbyNotices, factionRewardsCallOnceTheyAreReached) {
  // Two kinds of reward share one dot: steps of the faction's total points, at 100 and 200, and
  // the single missions. Each kind has its own flags for what was taken, and each is tried here
  // while the other is quiet.
  InfluenceMissionData& missions = *store().InfluenceMissionData;
  missions.GroupID = 3;
  missions.InfluID = 2;
  // A mission's value counts down, so 1 is still open and 0 is done.
  missions.Val.fill(1);
  row(table->InfluenceMissionSets, 3).RewardGroupID = 500;
  table->InfluenceInfos.fill({});
  table->InfluenceMissions.fill({{.GroupID = 3, .No = 1}, {.GroupID = 3, .No = 2}});
  table->Randoms.fill({{.GroupID = 500, .Value = 100}, {.GroupID = 500, .Value = 200}});
  store().InfluenceData->TotalPoint = 99;
  EXPECT_FALSE(check(INFLUENCE));
  store().InfluenceData->TotalPoint = 100;
  EXPECT_TRUE(check(INFLUENCE));
  // This bit marks the first step as taken. With 100 points the second step, at 200, is still out
  // of reach, so the dot goes dark.
  missions.TgtRwdFlag = 1u << 15;
  EXPECT_FALSE(check(INFLUENCE)) << "it was taken";
  missions.Val[1] = 0;
  EXPECT_TRUE(check(INFLUENCE));
  // The bit has the same place as the value that was set to zero above.
  missions.RwdFlag = 1u << 1;
  EXPECT_FALSE(check(INFLUENCE));
}

TEST_F(LobbyNotices, theBoardTellsWhatWaitsInOrder) {
  using enum NoticeBaseData::eTYPE;
  const auto hero = addChar(5, 7);
  hero->Level = 20;
  // At level 20 the limits 1, 10 and 20 are reached and 30 isn't. The board is expected to list
  // two open slots.
  config->CharSkillSlotLimitLevel = {1, 10, 20, 30};
  // Both terms are set out of reach, so that they add no notice to the expected list.
  config->CharOpenTermsLevel = 99;
  config->CharOpenTermsPreference = 99;
  table->CharacterSkillPassives.fill({});
  table->WeeklyMissionSets.fill({});
  store().CostumeList = {3, 4, 5};
  // The marks carry the numbers of table rows: 7 is the hero's row, while 5 is his own number in
  // the account and comes back as the uuid of the notice.
  for (const char* mark : {"NCharBook_7", "NCostumeBook_3", "NCostumeBook_4", "NCostumeBook_5"})
    settings::setInt(mark, 1);
  for (int32_t slot = 0; slot < 4; ++slot) settings::setInt(GameSupport::SlotEffectKey(7, slot), 1);
  store().MailTotalCount = 2;

  using Types = std::vector<NoticeBaseData::eTYPE>;
  EXPECT_EQ(board(), (Types{CHAR_SkLLSLOTOPEN, CHAR_SkLLSLOTOPEN, BOOK_OPEN_COUNT_CHAR,
                            BOOK_OPEN_COUNT_COSTUME, MAIL}));
  EXPECT_EQ(notices->NoticeBaseList.front().uuid, 5);
  // One character and three costumes are new, which makes 4.
  EXPECT_EQ(notices->NewBookTotal(), 4);
  EXPECT_TRUE(isOn(BOOK));
  EXPECT_FALSE(notices->IsFailityComplete);

  settings::erase("NCharBook_7");
  store().CostumeList.clear();
  // This check goes by the number that Init counted last. Removing the marks alone doesn't darken
  // the dot; Init has to count again first.
  notices->CheckNotification(BOOK);
  EXPECT_TRUE(isOn(BOOK)) << "nothing was counted yet";
  notices->Init();
  EXPECT_FALSE(isOn(BOOK));
}

TEST_F(LobbyNotices, jobsStandInTheOrderInWhichTheyEnd) {
  // The facilities get the numbers 1 to 4 in this order. Sorted by the time that is left, -5, 0,
  // 20 and 50, they stand as 2, 3, 4, 1, and the first two are already over.
  for (const int32_t left : {50, -5, 0, 20}) {
    const auto facility = addFacility(static_cast<int32_t>(store().FacilityList.size()) + 1, 1, 1);
    facility->Stats = toNumber(eFACILITYSTATS::USE);
    facility->RemainTime = now.addSeconds(left);
  }
  store().Dispatches = {std::make_shared<Dispatch>(1, 1, now.addSeconds(9)),
                        std::make_shared<Dispatch>(2, 2, DateTime()),
                        std::make_shared<Dispatch>(3, 3, now.addSeconds(4))};
  notices->CheckSituationBoard();
  std::vector<int32_t> jobs;
  for (const auto& job : notices->NoticeFailityList) jobs.push_back(job.FacilityID);
  EXPECT_EQ(jobs, (std::vector<int32_t>{2, 3, 4, 1}));
  EXPECT_TRUE(notices->IsFailityComplete);
  ASSERT_EQ(notices->NoticeDispatchList.size(), 2u) << "one of them does nothing";
  // The dispatch with 4 seconds left comes before the one with 9. The ticks are compared exactly,
  // which leaves no room for a clock that moves between SetUp and here.
  EXPECT_EQ(notices->NoticeDispatchList.front().RemainTimeTick, 4 * TimeSpan::kTicksPerSecond);
}

TEST_F(LobbyNotices, theFirstCampaignKeepsAMark) {
  // Makes a mark that accepts two kinds of campaign, both for condition 4, with the one for
  // experience named first.
  const auto addMark = [&](UICampaignMarkUnit::eMarkType kind) {
    auto* mark = create("Mark")->add<UICampaignMarkUnit>();
    mark->kCampaignTypeList = {{eGuerrillaCampaignType::GC_StageClear_ExpRateUP, 4},
                               {eGuerrillaCampaignType::GC_StageClear_GoldRateUP, 4}};
    mark->kMarkType = kind;
    mark->kCampaignTextSpr = mark->object()->add<Sprite>();
    return mark;
  };
  auto* lobby = addMark(UICampaignMarkUnit::eMarkType::Parents);
  auto* stage = addMark(UICampaignMarkUnit::eMarkType::Child);
  notices->kCampaignMarkUnitList = {lobby};
  // Adds a campaign that ends this many days from now; a negative number makes one that is over.
  const auto run = [&](const char* type, int32_t condition, int32_t days) {
    auto& campaign =
        store().ServerData->GuerrillaCampList.emplace_back(std::make_shared<GuerrillaCampData>());
    campaign->Type = type;
    campaign->Condition = condition;
    campaign->EndDate = now.addDays(days);
  };
  notices->CheckCampaignMark();
  EXPECT_FALSE(lobby->object()->activeSelf());
  // The first is of a kind that the mark doesn't list and the second ended yesterday. Of the two
  // that are left the gold campaign comes first in the server's list, and that order wins over the
  // order in the mark's own list.
  run("GC_StageClear_ItemCntUP", 4, 1);
  run("GC_StageClear_ExpRateUP", 4, -1);
  run("GC_StageClear_GoldRateUP", 4, 1);
  run("GC_StageClear_ExpRateUP", 4, 1);
  notices->CheckCampaignMark();
  EXPECT_TRUE(lobby->object()->activeSelf());
  EXPECT_EQ(lobby->kCampaignTextSpr->spriteName(),
            GameSupport::GetGuerrillaCampaignSprName("GC_StageClear_GoldRateUP"));
  // This mark isn't in the manager's list and is checked by itself, against the value that is
  // passed along. The campaigns hold for 4, so 9 hides it and 4 shows it.
  notices->CheckCampaignMark(stage, 9);
  EXPECT_FALSE(stage->object()->activeSelf());
  notices->CheckCampaignMark(stage, 4);
  EXPECT_TRUE(stage->object()->activeSelf());
}

TEST_F(LobbyNotices, aBoostThatEndsLeavesTheAccount) {
  const auto boost = addBuff(1, eBuffEffectType::Buff_MaxAP, 5, 60);
  auto* shown = create("Row")->add<UIMainNoticeBuffListSlot>();
  shown->UpdateSlot(boost);
  EXPECT_EQ(store().UserBuffEffectData->BuffEffectDataList.size(), 1u);
  // The row and the account share this record, so moving its end is enough. The account keeps the
  // boost until the row notices that its time is up.
  boost->BuffEndTime = now.addSeconds(-1);
  shown->SetUserBuffEndTime();
  EXPECT_TRUE(store().UserBuffEffectData->BuffEffectDataList.empty());
}

TEST_F(LobbyNotices, theBoardOfARichAccountIsFilledInProportion) {
  row(table->Characters, 1);
  row(table->Weapons, 1);
  // The lists are emptied for each size, so that exactly count things of every kind are there.
  EXPECT_TRUE(growsInProportion([&](size_t count) {
    store().CharList.clear();
    store().WeaponList.clear();
    store().ItemList.clear();
    for (int32_t i = 1; i <= static_cast<int32_t>(count); ++i) {
      // Every character wears a weapon of his own. Searching the whole weapon list for each of
      // them would let the time grow with the square of the count.
      addChar(i, 1)->EquipWeaponUID = i;
      addWeapon(i, 1);
      hold(i, 1);
    }
    // Taken after the account is filled, so that just the work of the board is measured.
    const double before = secondsOfWork();
    notices->CheckSituationBoard();
    return secondsOfWork() - before;
  }));
}

}  // namespace
