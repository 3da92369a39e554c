// What the device sells and offers is there when the player comes, and does what it says.

#include "core/FSaveData.h"
#include "core/enums/stages.h"
#include "engine/time/clock.h"
#include "rules/purchases.h"
#include "rules/user_buffs.h"
#include "support/offline.h"

TEST_F(OfflineTest, ItemsForHeroesAndTheBagWork) {
  addChar(1, 4);
  hold(20, 5);
  auto& item = row(table->Items, 20);
  item.Type = toNumber(eITEMTYPE::USE);
  item.SubType = toNumber(eITEMSUBTYPE::USE_CHARACTER_GRADE_UP);
  // The value is the grade the hero is raised to, not a step added to it, so a second use on the
  // same hero changes nothing and is refused.
  item.Value = 3;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 1), 0);
  EXPECT_EQ(store().GetCharData(1)->Grade, 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 1), 4) << "that far already";

  item.SubType = toNumber(eITEMSUBTYPE::USE_ADDITEMSLOT);
  config->AddItemSlotCount = 5;
  // There is room for 6 more slots and each item adds 5. Two would add 10 and are refused as a
  // whole; one fits and leaves a single slot free, hence the maximum less 1 below.
  config->MaxItemSlotCount = store().UserData->ItemSlotCnt + 6;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 2, 0), 4);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 0), 0);
  EXPECT_EQ(store().UserData->ItemSlotCnt, config->MaxItemSlotCount - 1);
  EXPECT_EQ(store().GetItemIDCount(20), 3) << "a refusal costs nothing";
}

TEST_F(OfflineTest, OffersComeAgain) {
  row(table->Stages, 2).StageType = toNumber(eSTAGETYPE::STAGE_SECRET);
  ask(&NetLocalSvr::Proc_Login);
  const ServerData& server = *store().ServerData;
  // An offer runs from its start up to, but not including, its end. The check for an empty list is
  // needed because all_of is true of no banners at all. Banners must all be running, while of the
  // gacha categories three are enough.
  const auto areThere = [&server] {
    const DateTime now = GameSupport::GetCurrentServerTime();
    const auto runs = [now](const auto& offer) { return offer->StartDate <= now && now < offer->EndDate; };
    return !server.BannerList.empty() && std::ranges::all_of(server.BannerList, runs) &&
           std::ranges::count_if(server.GachaCategoryList, runs) >= 3;
  };
  EXPECT_TRUE(areThere());
  EXPECT_EQ(server.DayRemainTime, GameSupport::GetCurrentServerTime().date().addDays(1)) << "midnight";
  clock::advance(TimeSpan::fromDays(40));
  // The row appears only after the first login, so the restart has to merge it into an account
  // that was made without it.
  table->EventSets.fill({{.EventID = 7, .EventType = 1}});
  restart();
  EXPECT_TRUE(areThere()) << "after a long time";
  EXPECT_TRUE(store().GetEventSetData(7)) << "a new event";
  ASSERT_EQ(server.SecretQuestOptionList.size(), 1) << "nobody enters a secret stage without";
  EXPECT_EQ(server.SecretQuestOptionList[0]->GroupId, 2);
  // No restart this time: the daily request alone has to renew whatever ran out in these 8 days.
  clock::advance(TimeSpan::fromDays(8));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 0);
  EXPECT_TRUE(areThere()) << "while one plays on";
}

TEST_F(OfflineTest, AMembershipOpensTheLastSkillSlot) {
  ask(&NetLocalSvr::Proc_Login);
  table->Buffs.fill({{.ID = 21, .Type = "Buff_SkillSlot"}});
  table->MonthlyFees.fill({{.MonthlyFeeID = 2, .RewardID = 900}});
  // The 30 is the length in days. The second purchase on day 26 is added to the end of the first,
  // which makes 60 days: still open on day 57, closed on day 61. Counted from day 26 it would have
  // ended on day 56.
  addProduct(900, eREWARDTYPE::BUFF, 21, 30);
  auto& offer = row(table->Stores, 202);
  offer.ProductType = toNumber(eREWARDTYPE::MONTHLYFEE);
  offer.ProductIndex = 2;
  offer.PurchaseType = toNumber(eREWARDTYPE::GOODS);
  offer.PurchaseValue = 100;
  setGold(500);
  const auto isOpen = [] { return GameSupport::IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot); };
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 202, false, 1), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 202, false, 1), 1) << "it has just begun";
  EXPECT_EQ(gold(), 400);
  restart();
  EXPECT_TRUE(isOpen());
  EXPECT_TRUE(GameSupport::IsHaveMonthlyData(2));
  EXPECT_FALSE(GameSupport::GetRunningUntil(offer).isNone()) << "the store says so";
  // With 4 days left the buff still runs, but the store no longer reports the offer as running,
  // and that lets it be bought again.
  clock::advance(TimeSpan::fromDays(26));
  EXPECT_TRUE(GameSupport::GetRunningUntil(offer).isNone());
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 202, false, 1), 0) << "it ends soon";
  clock::advance(TimeSpan::fromDays(31));
  EXPECT_TRUE(isOpen());
  clock::advance(TimeSpan::fromDays(4));
  EXPECT_FALSE(isOpen());
}

TEST_F(OfflineTest, RunsCostAndBringWhatThePageShows) {
  const auto hero = addChar(1, 4);
  config->MultipleList = {1, 2, 3};
  config->MultipleRewardRateList = {1, 2, 3};
  config->CharMaxLevel = {3, 3};
  config->AccountMaxLevel = 5;
  config->StageGoldDropAddRate = 0;
  config->FastQuestTicketID = 20;
  addCurve(config->AccountLevelUpGroup, 1, {10, 20, 500, 900, 1000});
  addCurve(config->CharLevelUpGroup, 1, {100, 200, 300});
  store().UserData->Level = 1;
  auto& stage = row(table->Stages, 2);
  stage.StageType = toNumber(eSTAGETYPE::STAGE_MAIN_STORY);
  stage.Ticket = 5;
  stage.TicketMultiple = 1;
  stage.RewardGold = 100;
  stage.Mission_00 = stage.Mission_01 = stage.Mission_02 = -1;
  stage.Monster1 = stage.Monster2 = stage.Monster3 = stage.Monster4 = stage.Monster5 = -1;
  store().UserData->SetGoods(eGOODSTYPE::AP, 12);
  // Index 1 picks the factor 2 from both lists: 5 stamina become 10 of the 12, two tickets are
  // needed for the fast run, and 100 gold become 200.
  store().SelectMultipleIndex = 1;
  const auto begin = [&](bool fast = false) { return ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, fast); };
  EXPECT_EQ(begin(true), 1) << "without tickets for it";
  hold(20, 2);
  EXPECT_EQ(begin(true), 0);
  EXPECT_EQ(goods(eGOODSTYPE::AP), 2);
  EXPECT_EQ(store().GetItemIDCount(20), 0);
  ask(&NetLocalSvr::Proc_ReqStageEnd, 2, 1, 1000, 1, 0, true, true, true);
  EXPECT_EQ(gold(), 10'200);

  // Back to the factor 1. A time attack is paid from BP, so the 2 AP left over must stay as they
  // are.
  store().SelectMultipleIndex = 0;
  stage.StageType = toNumber(eSTAGETYPE::STAGE_TIMEATTACK);
  store().UserData->SetGoods(eGOODSTYPE::BP, 5);
  EXPECT_EQ(begin(), 0);
  EXPECT_EQ(goods(eGOODSTYPE::BP), 0);
  EXPECT_EQ(goods(eGOODSTYPE::AP), 2);

  stage.StageType = toNumber(eSTAGETYPE::STAGE_SECRET);
  stage.Ticket = 0;
  hero->SecretQuestCount = 1;
  EXPECT_EQ(begin(), 0);
  // Without this the second start would pass for a repeat of the run that hasn't been fought yet,
  // and be let in again without using up another entry.
  FSaveData::Instance()->UpdateSaveStageData(0, 0);  // its fight begins
  EXPECT_EQ(begin(), 1) << "once a day";
}
