/*
 * Plays through the requests of a running account against the local server and compares the answer
 * and the store afterwards. A test fills table rows and config, sends a request through ask and
 * reads its result: 0 is success, other numbers are refusals, which should leave the goods, items
 * and lists checked here as they were. The tests share no account, but within one the steps build
 * on each other, so counts and gold carry over from line to line. Time passes only through
 * clock::advance, and restart shows what was really saved; tests that restart log in first.
 */
#include "core/FSaveData.h"
#include "core/enums/battle.h"
#include "core/enums/stages.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "rules/missions.h"
#include "rules/special_mode.h"
#include "support/full_disk.h"
#include "support/offline.h"

using Uids = IOfflineServer::Uids;
using Ids = IOfflineServer::Ids;

TEST_F(OfflineTest, ItemsAreSoldAndUsed) {
  hold(20, 5);
  auto& item = row(table->Items, 20);
  item.SellPrice = 3;
  // Six of five is refused without selling the five. The sale of one that follows leaves 4 in the
  // bag, and the later counts start from there.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSellItemList, 5000, 6), 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSellItemList, 5000, 1), 0);
  EXPECT_EQ(gold(), 10'003);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 0), 3) << "a material";
  item.Type = toNumber(eITEMTYPE::USE);
  item.SubType = toNumber(eITEMSUBTYPE::USE_PROMOTION_ITEM);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 0), 4);

  addProduct(900, eREWARDTYPE::GOODS, 0, 50);
  addProduct(900, eREWARDTYPE::ITEM, 21, 2);
  auto rows = table->Randoms.rows();
  // A selection item finds its product by this Value. Only the last product, two of item 21, gets
  // the 2 that the first case asks for.
  rows.back().Value = 2;
  table->Randoms.fill(std::move(rows));
  item.Value = 900;
  // Choosing 9 matches no product: the request succeeds and brings nothing, but the item is used
  // up. So three uses take the stack from 4 to 1, and item 21 comes twice, making 4. The expected
  // text reads type:index*amount for each reward in order.
  const struct {
    eITEMSUBTYPE use;
    int32_t value;
    const char* gains;
  } cases[] = {{eITEMSUBTYPE::USE_SELECT_ITEM, 2, "7:21*2 "},
               {eITEMSUBTYPE::USE_SELECT_ITEM, 9, ""},
               {eITEMSUBTYPE::USE_PACKAGE_ITEM, 0, "1:0*50 7:21*2 "}};
  for (const auto& [use, value, expected] : cases) {
    item.SubType = toNumber(use);
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, value), 0);
    EXPECT_EQ(gains(), expected);
  }
  EXPECT_EQ(store().GetItemIDCount(20), 1);
  EXPECT_EQ(store().GetItemIDCount(21), 4);
}

TEST_F(OfflineTest, GamesAreOpenedAndChosenWithItems) {
  hold(20, 2);
  auto& item = row(table->Items, 20);
  row(table->Stages, 2).StageType = toNumber(eSTAGETYPE::STAGE_SPECIAL);
  UserData& user = *store().UserData;
  const auto use = [&](int32_t subType, int32_t game) {
    item.SubType = subType;
    // Puts the special mode out of reach until tomorrow before each use, so that the check after
    // it can only hold if the item itself moved the time back.
    user.LastPlaySpecialModeTime = GameSupport::GetCurrentServerTime().addDays(1);
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, game), 0);
    EXPECT_LE(user.LastPlaySpecialModeTime, GameSupport::GetCurrentServerTime());
  };
  use(GameSupport::kChangesSpecialMode, 2);
  // Stage 2 is the special stage here, so 1 is refused. The refusal must also keep the second
  // item, which the next use needs.
  EXPECT_NE(ask(&NetLocalSvr::Proc_ReqUseItem, 5000, 1, 1), 0) << "that is no game";
  use(GameSupport::kOpensSpecialMode, 0);
  EXPECT_EQ(user.NextPlaySpecialModeTableID, 2);
  EXPECT_EQ(store().GetItemIDCount(20), 0);
}

TEST_F(OfflineTest, TheStoreAsksForThePriceFirst) {
  auto& offer = row(table->Stores, 3);
  offer.ProductType = toNumber(eREWARDTYPE::GACHA);
  offer.ProductIndex = 900;
  // Three draws in one purchase: one comes from the group in Value1 and the other two from
  // ProductIndex, as the gains below show.
  offer.ProductValue = 3;
  offer.Value1 = 901;
  offer.PurchaseType = toNumber(eREWARDTYPE::GOODS);
  offer.PurchaseValue = 6'000;
  addProduct(900, eREWARDTYPE::WEAPON, 5);
  addProduct(901, eREWARDTYPE::CARD, 6);
  store().WeekMissionData->fWeekMissionSetID = 1;
  // The slots count down. The gacha mission sits in slot 2 of the set, and two purchases of three
  // draws each take it from 20 to 14.
  store().WeekMissionData->fMissionRemainCntSlot.fill(20);
  row(table->WeeklyMissionSets, 1).WMCon2 = "wm_con_gachagetitem";
  // A leftover reward from earlier. The refused purchase must not clear it, while the accepted one
  // replaces it, so the gains list only the three draws.
  store().RewardList.push_back(std::make_shared<RewardData>(1, 1, 1));

  // Two cost 12'000 and there are 10'000. The price has to be checked before anything is drawn or
  // counted, or a refusal would still advance the mission.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 3, false, 2), 1) << "two are too expensive";
  EXPECT_EQ(store().WeekMissionData->fMissionRemainCntSlot[2], 20u);
  EXPECT_EQ(store().RewardList.size(), 1u);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 3, false, 1), 0);
  EXPECT_EQ(gains(), "5:6*1 3:5*1 3:5*1 ");
  EXPECT_EQ(gold(), 4'000);
  // The free draw leaves the gold alone but counts for the weekly mission like a paid one.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 3, true, 1), 0) << "free";
  EXPECT_EQ(gold(), 4'000);
  EXPECT_EQ(store().WeekMissionData->fMissionRemainCntSlot[2], 14u);

  auto& room = row(table->StoreRooms, 4);
  room.ProductType = toNumber(eREWARDTYPE::ROOMFUNC);
  room.ProductIndex = 9;
  room.PurchaseValue = 1'000;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_RoomPurchase, 4), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_RoomPurchase, 4), 1) << "owned";
  EXPECT_EQ(gold(), 3'000);
}

TEST_F(OfflineTest, AStageIsPaidPlayedAndRewarded) {
  const auto character = addChar(1, 4);
  config->CharMaxLevel = {3, 3};
  config->AccountMaxLevel = 5;
  // Each coin adds a tenth of the stage's gold, up to half of it: 3 coins turn 100 into 130.
  config->StageGoldDropAddRate = 0.1f;
  config->StageGoldDropAddMaxRate = 0.5f;
  config->StageMissionClearCash = 1;
  // Both curves hold totals. 25 account experience passes 10 and 20 and gives level 3; if the
  // steps were added up, 30 would be needed. The character's 150 passes 100 but not 200, which
  // gives level 2.
  addCurve(config->AccountLevelUpGroup, 1, {10, 20, 500, 900, 1000});
  addCurve(config->CharLevelUpGroup, 1, {100, 200, 300});
  auto& stage = row(table->Stages, 2);
  stage.StageType = 1;
  stage.Ticket = 5;
  stage.RewardGold = 100;
  stage.RewardEXP = 25;
  stage.RewardCharEXP = 150;
  stage.Mission_00 = 11;
  stage.Mission_01 = 12;
  // -1 means that there is no third mission. The third flag is sent as true all the same and must
  // not show up among the cleared ones.
  stage.Mission_02 = -1;
  // The end request below claims 5 drops, and this limit cuts them to the 2 that the gains show.
  stage.N_DropMaxCnt = 2;
  stage.N_DropID = 900;
  stage.Monster1 = 8;
  stage.Monster2 = stage.Monster3 = stage.Monster4 = stage.Monster5 = -1;
  addProduct(900, eREWARDTYPE::ITEM, 21);
  // Going from level 1 to 3 passes two ranks, and each sends its own mail, the one for rank 2
  // first.
  row(table->RankUPRewards, 2).RewardGroupID = row(table->RankUPRewards, 3).RewardGroupID = 900;
  store().UserData->Level = 1;
  store().UserData->SetGoods(eGOODSTYPE::AP, 4);

  const auto end = [&](int32_t coins, bool second) {
    return ask(&NetLocalSvr::Proc_ReqStageEnd, 2, 1, 1000, coins, 5, true, second, true);
  };
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, false), 1);
  store().UserData->SetGoods(eGOODSTYPE::AP, 5);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, false), 0);
  EXPECT_EQ(goods(eGOODSTYPE::AP), 0);
  // These two settings are what a fight that was broken off leaves behind. No stamina is left by
  // now, so the start can only succeed if it isn't charged again.
  settings::setInt("SAVE_STAGE_ID_", 2);
  settings::setInt("SAVE_STAGE_BATTLE_AREA_ID_", 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, false), 0) << "an interrupted one is paid";
  EXPECT_EQ(end(3, false), 0);
  EXPECT_FALSE(settings::has("SAVE_STAGE_ID_")) << "nobody can win it again";
  EXPECT_EQ(gold(), 10'130);
  EXPECT_EQ(gains(), "7:21*1 7:21*1 ");
  EXPECT_EQ(store().UserData->Level, 3);
  EXPECT_EQ(store().GameResultData->UserBeforeLevel, 1);
  EXPECT_EQ(character->Level, 2);
  ASSERT_EQ(store().MailList.size(), 2u);
  EXPECT_EQ(store().MailList[0]->MailTypeValue, "2");
  EXPECT_EQ(store().GameResultData->ClearMissionIDList, Ids{11});
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 0);
  // The second mission completes the set, as the first is remembered from the victory before. That
  // pays the cash of StageMissionClearCash, and a further victory with the same missions doesn't
  // pay it again.
  EXPECT_EQ(end(0, true), 0);
  EXPECT_EQ(gold(), 10'130) << "no coin, no gold";
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 1);
  EXPECT_EQ(end(0, true), 0);
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 1) << "once";
  // Three victories over the same monster make one entry, and the -1 places make none.
  EXPECT_EQ(store().MonsterBookList.size(), 1u);

  stage.StageType = 6;
  // Despite its name, HighestScore keeps the shortest time: 950 doesn't replace 900, but 800 does.
  for (const auto& [time, best] : {std::pair{900, 900}, {950, 900}, {800, 800}}) {
    ask(&NetLocalSvr::Proc_ReqStageEnd, 2, 1, time, 0, 0, false, false, false);
    EXPECT_EQ(store().GetTimeAttackClearData(2)->HighestScore, best);
  }
}

// Its stamina comes back, until there is a fight to go on with.
TEST_F(OfflineTest, ARunThatIsKilledWhileItLoadsCostsNothing) {
  ask(&NetLocalSvr::Proc_Login);
  addChar(1, 4);
  auto& stage = row(table->Stages, 2);
  stage.StageType = toNumber(eSTAGETYPE::STAGE_SECRET);
  stage.Ticket = 8;
  // Stamina goes from 10 to 2 and the day's one entry is used. The second call expects the same
  // numbers, so a repeated start must be recognised and not charged: 2 wouldn't pay for 8 anyway.
  const auto start = [&] {
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, false), 0);
    EXPECT_EQ(goods(eGOODSTYPE::AP), 2);
    EXPECT_EQ(store().GetCharData(1)->SecretQuestCount, 0);
  };
  store().UserData->SetGoods(eGOODSTYPE::AP, 10);
  store().GetCharData(1)->SecretQuestCount = 1;
  start();
  start();  // the same again: its scene may be missing
  // No fight has been recorded yet, so the restart gives back both the stamina and the entry.
  restart();
  EXPECT_EQ(goods(eGOODSTYPE::AP), 10);
  EXPECT_EQ(store().GetCharData(1)->SecretQuestCount, 1);
  start();
  // From here there is a fight to continue, so the same restart now keeps the price.
  FSaveData::Instance()->UpdateSaveStageData(0, 0);
  restart();
  EXPECT_EQ(goods(eGOODSTYPE::AP), 2);
}

TEST_F(OfflineTest, AVictoryThatTheDiskDoesntTakeIsNone) {
  // The settings have to live in a real file here, or a full disk would have nothing to act on.
  ASSERT_TRUE(settings::open(folder / "account.db"));
  ask(&NetLocalSvr::Proc_Login);
  addChar(1, 4);
  row(table->Stages, 2).RewardGold = 100;
  ask(&NetLocalSvr::Proc_ReqStageStart, 2, 1, false);
  const auto win = [&] { return ask(&NetLocalSvr::Proc_ReqStageEnd, 2, 1, 1000, 1, 0, false, false, false); };
  settings::setInt("SAVE_STAGE_ID_", 2);
  settings::setInt("SAVE_STAGE_BATTLE_AREA_ID_", 1);
  // Progress of the running fight. It has to survive the failed victory, or the player would go on
  // with a different state.
  FSaveData::Instance()->AddUsedBOSetId(7);
  const int64_t before = gold();
  {
    // The disk is full only until the end of this block; the same request is sent again after it
    // and must then succeed.
    const FullDisk full;
    // Writes 2 MiB of text while the disk is full, ahead of the victory that can't be stored.
    settings::setText("filler", std::string(2 << 20, 'x'));
    EXPECT_EQ(win(), NetLocalSvr::kNotStored);
  }
  EXPECT_EQ(store().StageClearID, -1) << "home shows no result";
  // The reward was not kept in memory either. Otherwise the second attempt would pay it again, and
  // the sum below would be 200 instead of 100.
  EXPECT_EQ(gold(), before);
  EXPECT_TRUE(FSaveData::Instance()->IsContinueStage()) << "and offers to go on";
  EXPECT_EQ(FSaveData::Instance()->ListUsedBOSetId, Ids{7});
  EXPECT_EQ(win(), 0);
  EXPECT_EQ(store().StageClearID, 2);
  EXPECT_EQ(gold(), before + 100);
  EXPECT_FALSE(FSaveData::Instance()->IsContinueStage());
}

TEST_F(OfflineTest, AStageThatAsksForCardsGivesMoreToThem) {
  const auto hero = addChar(1, 4);
  auto& stage = row(table->Stages, 2);
  // One fitting card in the hero's equipment is enough. It adds the drop of Condi_DropID to the
  // normal one rather than replacing it, so the first run brings item 22 alone and the second
  // brings 21 and 22.
  stage.Condi_Type = toNumber(eSTAGE_CONDI::PROTECT_CARD_CNT);
  stage.Condi_Value = 1;
  stage.Condi_DropID = 900;
  stage.N_DropID = 901;
  stage.N_DropMaxCnt = 1;
  addProduct(900, eREWARDTYPE::ITEM, 21);
  addProduct(901, eREWARDTYPE::ITEM, 22);
  const auto gainsOfOne = [&] {
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqStageEnd, 2, 1, 1000, 0, 1, false, false, false), 0);
    return gains();
  };
  EXPECT_EQ(gainsOfOne(), "7:22*1 ");
  addCard(11, 1)->Type = 2;
  // The slots hold the card's UID, 11, and not its table ID, 1.
  hero->EquipCard = {0, 11, 0};
  EXPECT_EQ(gainsOfOne(), "7:21*1 7:22*1 ");
}

TEST_F(OfflineTest, MailsBonusesAndWeeklyMissions) {
  // Eight products, one for each weekly mission slot, with amounts 10 to 17, so that the amount
  // tells which slot was paid.
  for (int32_t i = 0; i < 8; ++i) addProduct(900, eREWARDTYPE::GOODS, 0, 10 + i);
  server().AddMail(eMailType::Rank, "1", toNumber(eREWARDTYPE::GOODS), 1, 5);
  server().AddMail(eMailType::Rank, "1", toNumber(eREWARDTYPE::COSTUME), 1, 1);
  server().AddMail(eMailType::Rank, "1", toNumber(eREWARDTYPE::GOODS), 0, 5);
  const auto uid = [&](size_t i) { return static_cast<int64_t>(store().MailList[i]->MailUID); };
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqMailTakeProductList, Uids{}), 1);
  // The unknown mail 77 is passed over and doesn't spoil the others. The first two mails leave the
  // box, so one of three remains, though only the goods appear among the gains.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqMailTakeProductList, Uids{uid(0), uid(1), 77}), 0);
  EXPECT_EQ(gains(), "1:1*5 ");
  EXPECT_EQ(store().UserData->HardCash, 5);
  EXPECT_EQ(store().MailTotalCount, 1);
  // The last mail runs out in this time, and asking for the list is what removes it.
  clock::advance(TimeSpan::fromDays(40));
  ask(&NetLocalSvr::Proc_ReqMailList, 0, 10);
  EXPECT_EQ(store().MailTotalCount, 0);

  UserData& user = *store().UserData;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 1);
  // Each group lasts a single day. The first day is counted in group 1, which has no reward; on
  // the second day that group is used up, so the count starts again at 1 in group 20, and this one
  // sends the only mail.
  table->LoginBonuss.fill({{.LoginGroupID = 1, .LoginCnt = 1, .NextGroupID = 20},
                           {.LoginGroupID = 20, .LoginCnt = 1, .RewardGroupID = 900, .SendMailTypeID = 2}});
  user.LoginBonusGroupID = 1;
  for (const int32_t group : {1, 20}) {
    clock::advance(TimeSpan::fromDays(1));
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 0);
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 1) << "once a day";
    EXPECT_EQ(user.LoginBonusGroupID, group);
    EXPECT_EQ(user.LoginBonusGroupCnt, 1);
  }
  EXPECT_EQ(store().MailList.size(), 1u);

  WeekMissionData& week = *store().WeekMissionData;
  week.fWeekMissionSetID = 1;
  // A slot with nothing remaining is finished, so setting 1 here makes slot 2 the only unfinished
  // one.
  week.fMissionRemainCntSlot[2] = 1;
  row(table->WeeklyMissionSets, 1).RewardGroupID = 900;
  // An unfinished slot, one named twice, and one beyond either end of 0 to 7. The first two lists
  // begin with a valid slot 0, so the whole list must be checked before the first mail is sent.
  for (const Ids& refused : {Ids{0, 2}, Ids{0, 0}, Ids{8}, Ids{-1}}) {
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardWeekMission, refused), 1);
    EXPECT_EQ(store().MailList.size(), 1u) << "nothing was sent for the others";
  }
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardWeekMission, Ids{0, 7}), 0);
  // One bit for each slot paid: slot 0 sets 1 and slot 7 sets 128.
  EXPECT_EQ(week.fMissionRewardFlag, 0b10000001u);
  EXPECT_EQ(gains(), "1:0*10 1:0*17 ");
}

TEST_F(OfflineTest, AClockThatWasAheadCostsNothing) {
  // The group leads back to itself, so a bonus is there for each new day however often it is
  // claimed.
  table->LoginBonuss.fill({{.LoginGroupID = 1, .LoginCnt = 1, .NextGroupID = 1}});
  ask(&NetLocalSvr::Proc_Login);
  UserData& user = *store().UserData;
  user.LoginBonusGroupID = 1;
  server().AddMail(eMailType::Rank, "1", toNumber(eREWARDTYPE::GOODS), 1, 5);
  const int32_t mails = store().MailTotalCount;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 0);
  EXPECT_FALSE(GameSupport::IsPossibleLoginBonus());
  // One hour back may land on the previous day, which must not open the bonus again.
  clock::advance(TimeSpan::fromSeconds(-3600));
  restart();
  EXPECT_FALSE(GameSupport::IsPossibleLoginBonus()) << "set back a little, a clock pays nothing twice";

  // A year ahead the bonus is claimed and the mail runs out, and both are part of the account when
  // the clock returns.
  clock::advance(TimeSpan::fromDays(365));
  restart();
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqMailList, 0, 10), 0);
  EXPECT_EQ(store().MailTotalCount, 0);
  clock::advance(TimeSpan::fromDays(-365));
  restart();
  // The clock now shows the same time as after the hour's setback, where the bonus was refused.
  // After so large a jump it is offered again and the lost mails are back, since a claim dated a
  // year ahead would otherwise block the bonus until then.
  EXPECT_TRUE(GameSupport::IsPossibleLoginBonus());
  EXPECT_EQ(store().MailTotalCount, mails);
  // The end of the week must move back too, or the weekly missions would stand still for about a
  // year.
  EXPECT_LT(store().WeekMissionData->fWeekMissionResetDate, GameSupport::GetCurrentServerTime().addDays(8));
}

TEST_F(OfflineTest, AchievementsNamedTwiceBringOneReward) {
  // The progress of 3 reaches the first goal of 1 but not the second of 9. Taking the first moves
  // group 5 on to order 2, so the repeated 5 in the same list brings nothing, and asking again is
  // refused with 2.
  table->Achieves.fill({{.GroupID = 5, .GroupOrder = 1, .AchieveValue = 1, .RewardValue = 50},
                        {.GroupID = 5, .GroupOrder = 2, .AchieveValue = 9, .RewardValue = 50},
                        {.GroupID = 6, .GroupOrder = 1, .AchieveValue = 99}});
  config->AchieveContributionGroupID = 6;
  for (const int32_t group : {5, 6})
    store().AchieveList.push_back(std::make_shared<AchieveData>(group, 1, 3));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardTakeAchieve, Ids{5, 5}), 0);
  EXPECT_EQ(gains(), "1:0*50 ");
  EXPECT_EQ(gold(), 10'050);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardTakeAchieve, Ids{5}), 2);
}

TEST_F(OfflineTest, WeeksAndDaysGoOn) {
  table->WeeklyMissionSets.fill(
      {{.SetID = 1, .WMCon0 = "WM_Con_ItemSell", .WMCnt0 = 5}, {.SetID = 2, .WMCnt0 = 9}});
  ask(&NetLocalSvr::Proc_Login);
  const UserData& user = *store().UserData;
  WeekMissionData& week = *store().WeekMissionData;
  server().SetClearMission(eMISSIONTYPE::WM_Con_ItemSell);
  // Written straight into the store, past any request, so SaveLocalData has to follow before the
  // restart. The references to user and week are used after it as well, which relies on the store
  // keeping these objects in place.
  week.fMissionRewardFlag = 2;
  server().SaveLocalData();
  restart();
  EXPECT_EQ(week.fMissionRemainCntSlot[0], 4u) << "the same week";
  EXPECT_EQ(week.fMissionRewardFlag, 2u);

  // The sets take turns: set 2 with 9 follows set 1, then set 1 with 5 returns. The full 5 rather
  // than 4 shows that the old progress is gone, and so are the reward flags.
  for (const uint32_t count : {9u, 5u}) {
    clock::advance(TimeSpan::fromDays(7));
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqReflashLoginBonus), 0) << "while the game runs";
    EXPECT_EQ(week.fMissionRemainCntSlot[0], count);
    EXPECT_EQ(week.fMissionRewardFlag, 0u);
  }
  // A gap of 7 days breaks the row, so it stands at 1 until the next day follows directly. The
  // total counts the three days claimed regardless of gaps.
  EXPECT_EQ(user.LoginContinuityCount, 1);
  clock::advance(TimeSpan::fromDays(1));
  ask(&NetLocalSvr::Proc_ReqReflashLoginBonus);
  EXPECT_EQ(user.LoginContinuityCount, 2);
  EXPECT_EQ(user.LoginTotalCount, 3);
}

TEST_F(OfflineTest, EventBoxes) {
  table->EventSets.fill({{.EventID = 3, .EventType = 1, .EventItemID1 = 20}});
  table->EventResetRewards.fill({{.EventID = 3,
                                  .RewardStep = 1,
                                  .ProductType = 7,
                                  .ProductIndex = 21,
                                  .ProductValue = 1,
                                  .RewardCnt = 2},
                                 {.EventID = 3,
                                  .RewardStep = 1,
                                  .ProductType = 7,
                                  .ProductIndex = 22,
                                  .ProductValue = 1,
                                  .RewardCnt = 1},
                                 {.EventID = 3,
                                  .RewardStep = 2,
                                  .ProductType = 7,
                                  .ProductIndex = 23,
                                  .ProductValue = 1,
                                  .RewardCnt = 9}});
  // The price of one draw: three cost 30, one more than the 29 held.
  config->EvtResetGachaReqCnt = 10;
  store().EventSetDataList.push_back(std::make_shared<EventSetData>(3, 1, 0));
  // What is left of each reward in step 1, in the order of the table rows, and therefore 3 draws
  // in total.
  store().EventSetDataList[0]->RewardItemCount = {2, 1};
  settings::setInt("NetLocalSvr", 1);
  hold(20, 29);
  const auto left = [&] { return store().GetEventSetData(3)->RewardItemCount; };
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEventRewardTake, 3, 3, 1, 0), 1) << "30 are needed";
  // The extra parentheses keep the macro from splitting the braces at their comma.
  EXPECT_EQ(left(), (Ids{2, 1}));
  store().ItemList[0]->Count = 60;
  // Four would cost 40 of the 60 held, so it is the empty box and not the price that refuses.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEventRewardTake, 3, 4, 1, 0), 1) << "3 are left";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEventRewardTake, 3, 3, 1, 0), 0);
  EXPECT_EQ(store().RewardList.size(), 3u);
  EXPECT_EQ(left(), (Ids{0, 0}));
  EXPECT_EQ(store().GetItemIDCount(20), 30);
  // The first reset opens step 2 with its 9 rewards. There is no step 3, so the second fills step
  // 2 again, although nothing was taken from it, while Count goes on counting resets.
  for (const int32_t resets : {1, 2}) {
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEventRewardReset, 3), 0);
    EXPECT_EQ(store().GetEventSetData(3)->RewardStep, 2);
    EXPECT_EQ(store().GetEventSetData(3)->Count, resets);
    EXPECT_EQ(left(), Ids{9});
  }
}

TEST_F(OfflineTest, FacilitiesWork) {
  using enum eREWARDTYPE;
  const auto character = addChar(1, 4);
  config->CharMaxLevel = {3, 3};
  addCurve(config->CharLevelUpGroup, 1, {100, 200, 300});
  // Adds the table row and an owned facility together. Time is in minutes, and the value of 120 is
  // the experience that the gym gives.
  const auto build = [&](int32_t id, const char* effect) {
    auto& facility = row(table->Facilitys, id);
    facility.EffectType = effect;
    facility.EffectValue = 120;
    facility.Time = 60;
    store().FacilityList.push_back(std::make_shared<FacilityData>(id, 1, DateTime(), 1));
    return store().FacilityList.back();
  };
  const auto gym = build(1, "FAC_CHAR_EXP");
  build(2, "FAC_CHAR_SP");
  const auto forge = build(3, "FAC_ITEM_COMBINE");
  const auto complete = [&](int32_t id, int32_t item = 0, uint8_t by = 0) {
    return ask(&NetLocalSvr::Proc_ReqFacilityComplete, id, item, by);
  };

  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityOperation, 1, 1, 1, NetLocalSvr::Uids()), 0);
  // A character can work in one place at a time, so the second facility refuses the one that is
  // training in the first.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityOperation, 2, 1, 1, NetLocalSvr::Uids()), 1)
      << "the character is busy";
  EXPECT_EQ(complete(1), 1) << "not over yet";
  clock::advance(TimeSpan::fromMinutes(60));
  EXPECT_EQ(complete(1), 0);
  // 120 experience passes the 100 for level 2 but not the 200 for level 3.
  EXPECT_EQ(character->Level, 2);
  EXPECT_EQ(store().FacilityResultData->TargetAfterExp, 120);

  auto& recipe = row(table->FacilityItemCombines, 7);
  recipe.Time = 10;
  recipe.ItemID = 22;
  recipe.ItemCnt = 2;
  recipe.ItemReqGroup = 30;
  // One piece needs 4 of item 21 and 100 gold. Three need 12 and there are 11; two need 8 items
  // and 200 gold.
  require(30, 0, 21, 4).Gold = 100;
  hold(21, 11);
  // The recipe and count are set before the work starts, and the start names the same count with
  // -1 in place of a character. Choosing a recipe costs nothing; the refused start leaves the gold
  // as it was.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_FacilityItemEquip, 3, 7, 3), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityOperation, 3, -1, 3, NetLocalSvr::Uids()), 1)
      << "12 are needed";
  EXPECT_EQ(gold(), 10'000);
  ask(&NetLocalSvr::Proc_FacilityItemEquip, 3, 7, 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityOperation, 3, -1, 2, NetLocalSvr::Uids()), 0);
  // Two pieces of 10 minutes each are 20 minutes, or 1200 seconds.
  EXPECT_EQ(forge->RemainTime, GameSupport::GetCurrentServerTime().addSeconds(1200));
  EXPECT_EQ(gold(), 9'800);
  // Cancelling gives back the whole price: 200 gold and the 8 items, which makes 11 again.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityCancel, 3), 0);
  EXPECT_EQ(gold(), 10'000);
  EXPECT_EQ(store().GetItemIDCount(21), 11);
}

// Cash or items, but never less than the whole price.
TEST_F(OfflineTest, JobsEndEarlyForTheirPrice) {
  auto& facility = row(table->Facilitys, 1);
  facility.EffectType = "FAC_CHAR_SP";
  facility.Time = 600;
  addChar(1, 4);
  auto& speedUp = row(table->Items, 20);
  speedUp.SubType = toNumber(eITEMSUBTYPE::MATERIAL_FACILITY_TIME);
  // One item takes 60 off a job of 600, so the single one held can't finish it. It is refused and
  // stays in the bag instead of shortening the job a little.
  speedUp.Value = 60;
  speedUp.CashExchange = 1.5f;
  store().FacilityList.push_back(std::make_shared<FacilityData>(1, 1, DateTime(), 1));
  hold(20, 1);
  constexpr uint8_t kCash = 1, kItem = 2;
  ask(&NetLocalSvr::Proc_ReqFacilityOperation, 1, 1, 1, NetLocalSvr::Uids());
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityComplete, 1, 20, kItem), 1);
  EXPECT_EQ(store().GetItemIDCount(20), 1);
  store().UserData->SetGoods(eGOODSTYPE::CASH, 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityComplete, 1, 20, kCash), 1);
  store().UserData->SetGoods(eGOODSTYPE::CASH, 100'000);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityComplete, 1, 20, kCash), 0);
  // The exact price isn't fixed here, only that 1 is too little and that something was taken. The
  // item named in the request serves to work out the price and isn't used up when cash pays.
  EXPECT_LT(goods(eGOODSTYPE::CASH), 100'000);
  EXPECT_EQ(store().GetItemIDCount(20), 1);
}
