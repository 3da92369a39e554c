/*
 * Follows what a player earns and pays: stage runs, a purchase, a weekly mission and the mails
 * that bring rewards. One script of requests is played twice, on the game server and without a
 * network, and has to give the same numbers both times. After each step the account is written out
 * as text; on the server it is then fetched again, to see that client and server agree. Two
 * shorter tests look at campaigns and at repeated starts.
 */
#include "core/enums/campaigns.h"
#include "core/enums/stages.h"
#include "requests/mails.h"
#include "requests/missions.h"
#include "requests/stages.h"
#include "requests/store.h"
#include "support/server_fixture.h"

namespace {

constexpr int32_t kStage = 5, kOffer = 6, kItem = 3;

class RewardsOfTheServer : public ServerTest {
 protected:
  void fillTables() override {
    config->AccountMaxLevel = 3;
    config->CharMaxLevel = {3, 3};
    config->CharOpenAddAP = 2;
    config->CardFavorMaxLevel = 2;
    config->StageGoldDropAddRate = 0.1f;
    config->StageGoldDropAddMaxRate = 0.5f;
    config->StageMissionClearCash = 9;
    // 150 is past the first limit and makes level 2, and 300 makes level 3. The card's curve
    // begins at level 0 instead, so 10 favour make level 1 and 20 make level 2, where it ends.
    addCurve(config->AccountLevelUpGroup, 1, {100, 300, 600});
    addCurve(config->CharLevelUpGroup, 1, {100, 300, 600});
    addCurve(8, 0, {10, 20, 30});
    row(table->Cards, 1).FavorGroup = 8;
    // Level 2 alone has a reward, so reaching level 3 later sends no second mail.
    row(table->RankUPRewards, 2).RewardGroupID = 61;

    auto& stage = row(table->Stages, kStage);
    stage.StageType = toNumber(eSTAGETYPE::STAGE_MAIN_STORY);
    stage.Ticket = 8;
    stage.RewardGold = 100;
    stage.RewardEXP = 150;
    stage.RewardCharEXP = 40;
    stage.RewardCardFavor = 10;
    stage.RewardSkillPoint = 2;
    stage.N_DropID = 60;
    stage.N_DropMaxCnt = 3;
    stage.Mission_00 = 1;
    stage.Mission_01 = 2;
    // There is no third mission, so the 9 crystals are due as soon as the first two are done.
    stage.Mission_02 = -1;
    stage.Monster1 = 7;

    auto& offer = row(table->Stores, kOffer);
    offer.ProductType = toNumber(eREWARDTYPE::ITEM);
    offer.ProductIndex = kItem;
    offer.ProductValue = 2;
    offer.PurchaseType = toNumber(eREWARDTYPE::GOODS);
    offer.PurchaseValue = 30;

    // Group 60 is what the stage drops, 61 comes with account level 2, and 62 is for the weekly
    // mission.
    std::vector<GameTable::Random::Param> rewards(3);
    rewards[0] = {.GroupID = 60, .ProductType = toNumber(eREWARDTYPE::ITEM), .ProductIndex = kItem};
    rewards[1] = {.GroupID = 61, .ProductType = toNumber(eREWARDTYPE::WEAPON), .ProductIndex = 4};
    rewards[2] = {.GroupID = 62, .ProductType = toNumber(eREWARDTYPE::GOODS), .ProductIndex = 1};
    for (auto& reward : rewards) reward.ProductValue = reward.Prob = 5;
    table->Randoms.fill(rewards);
    auto& week = row(table->WeeklyMissionSets, 1);
    week.RewardGroupID = 62;
    week.WMCon0 = "wm_con_mainstageclear";
    week.WMCnt0 = 2;
  }

  static Account account() {
    Account account;
    account.userInfo_.uuid_ = kUuid;
    account.userInfo_.expLv_.lv_ = 1;
    account.userInfo_.tutoValue_ = 11;  // it is over
    account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 100;
    account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::AP)] = 20;
    account.charInfo_.resize(1);
    account.charInfo_[0].cuid_ = 21;
    account.charInfo_[0].tableID_ = 1;
    account.charInfo_[0].lv_ = account.charInfo_[0].grade_ = 1;
    account.cards_.infos_.resize(1);
    account.cards_.infos_[0].cardUID_ = 31;
    account.cards_.infos_[0].tableID_ = 1;
    account.cards_.infos_[0].posKind_ = eContentsPosKind::CHAR;
    account.cards_.infos_[0].posValue_ = 21;
    account.cardBooks_.infos_.resize(1);
    account.cardBooks_.infos_[0].tableID_ = 1;
    account.mission_.weekly_.comInfo_.tableID_ = 1;
    // This counts down: two clears are still to go, and at 0 the reward can be claimed.
    account.mission_.weekly_.condiVal_[0] = 2;
    return account;
  }

  // Currencies; levels of user, character and its card's favour; things, mails, missions.
  std::string told() {
    const UserData& user = *store().UserData;
    const CharData& character = *store().CharList[0];
    std::string text;
    for (const eGOODSTYPE type : {eGOODSTYPE::GOLD, eGOODSTYPE::CASH, eGOODSTYPE::ROOMPOINT, eGOODSTYPE::AP})
      text += fillIn("{0} ", user.GetGoods(type));
    text += fillIn("| {0}/{1} {2}/{3}+{4} {5} | ", user.Level, user.Exp, character.Level, character.Exp,
                   character.PassviePoint, store().CardBookList[0]->FavorLevel);
    for (const auto& item : store().ItemList) text += fillIn("{0}x{1} ", item->Count, item->TableID);
    text += fillIn("{0} weapons {1} mails | ", store().WeaponList.size(), store().MailTotalCount);
    for (const auto& clear : store().StageClearList) text += fillIn("{0} ", clear->GetClearCount());
    return text + fillIn("{0} {1}", store().WeekMissionData->fMissionRemainCntSlot[0],
                         store().WeekMissionData->fMissionRewardFlag);
  }
  Request playStage(bool mission1, bool mission2) {
    Send_ReqStageStart(kStage, 21, 0, false, false, nullptr);
    play(0.1f);
    // The 3 adds three tenths to the gold, 100 to 130, and the 2 brings two drops of 5 items each.
    // The request is only sent here; the caller has to play on before its result can be read, as
    // expect does.
    return Send_ReqStageEnd(kStage, 21, 60000, 3, 2, mission1, mission2, false, nullptr);
  }
  void expect(const Request& request, RequestState end, const char* account) {
    play(0.1f);
    // Without a network a request ends as answered even where the server would refuse it, so there
    // the unchanged account is what shows the refusal.
    EXPECT_EQ(request.State(), store().netFlag ? end : kAnswered);
    const std::string after = told();
    EXPECT_EQ(after, account);
    if (!store().netFlag) return;
    // This replaces the client's account with the server's, so the client's own result has to be
    // kept in after first.
    takeFromServer();
    EXPECT_EQ(told(), after) << "the server says otherwise";
  }
  // Shared by the next two tests, so that one set of numbers holds with and without a network.
  void playADay();
};

TEST_F(RewardsOfTheServer, ADayOfPlay) {
  onServer() = account();
  takeFromServer();
  playADay();
}
TEST_F(RewardsOfTheServer, ADayOfPlayWithoutANetwork) {
  onServer() = account();
  takeFromServer();
  // Only now, because the account still has to be taken from the server.
  goOffline();
  playADay();
}

TEST_F(RewardsOfTheServer, HeroesLearnMoreWhileACampaignRuns) {
  onServer() = account();
  takeFromServer();
  AnnounceCampaigns(server.world.announced, ServerTime().GetTime());
  playStage(true, false);
  play(0.1f);
  EXPECT_EQ(store().CharList[0]->Exp, 60) << "a half more than 40";
}

// After a lost connection, while a boost has ended that the first try had.
TEST_F(RewardsOfTheServer, ARunIsPaidOnce) {
  onServer() = account();
  takeFromServer();
  addBuff(1, eBuffEffectType::Buff_SkillSlot, 0, 60);
  const auto ticketsAfter = [this](int32_t multiple) {
    Send_ReqStageStart(kStage, 21, multiple, false, false, nullptr);
    play(0.1f);
    return store().UserData->GetGoods(eGOODSTYPE::AP);
  };
  EXPECT_EQ(ticketsAfter(0), 12);
  // The second start differs from the first in that the client has no boost any more. It must
  // still count as the same run and take no tickets; a start with another multiple takes 8 again.
  store().UserBuffEffectData->BuffEffectDataList.clear();
  EXPECT_EQ(ticketsAfter(0), 12);
  EXPECT_EQ(ticketsAfter(1), 4) << "that is another one";
}

void RewardsOfTheServer::playADay() {
  GameInfo& s = store();
  // The start takes 8 of 20 tickets, and 2 are added at the end, where the account reaches level
  // 2: 14. The hero's 40 experience are not enough for a level, but 2 skill points come with them.
  // One mission of two is done, so there are no crystals yet. The mail is for the new level, and
  // the weekly mission goes from 2 to 1.
  expect(playStage(true, false), kAnswered, "230 0 80 14 | 2/150 1/40+2 1 | 10x3 0 weapons 1 mails | 1 1 0");
  EXPECT_EQ(s.RewardList.size(), 2u);
  EXPECT_EQ(s.GameResultData->Goods[0], 130);
  // Now both missions are done, which pays the 9 crystals. Tickets go from 14 to 6 and with the
  // next level to 8, just enough for one more start.
  expect(playStage(true, true), kAnswered, "360 9 160 8 | 3/300 1/80+4 2 | 20x3 0 weapons 1 mails | 2 0 0");
  expect(Send_ReqStageStart(kStage, 21, 0, false, false, nullptr), kAnswered,
         "360 9 160 0 | 3/300 1/80+4 2 | 20x3 0 weapons 1 mails | 2 0 0");
  expect(Send_ReqStageStart(kStage, 21, 0, false, false, nullptr), kAnswered,
         "360 9 160 0 | 3/300 1/80+4 2 | 20x3 0 weapons 1 mails | 2 0 0");  // it was paid

  // Three times 30 gold for three times 2 items: 360 become 270, and 20 become 26.
  expect(Send_ReqStorePurchase(kOffer, false, 3, nullptr), kAnswered,
         "270 9 160 0 | 3/300 1/80+4 2 | 26x3 0 weapons 1 mails | 2 0 0");
  // Ten would cost 300, more than the 270 left, and a part of them is not sold instead.
  expect(Send_ReqStorePurchase(kOffer, false, 10, nullptr), kRefused,
         "270 9 160 0 | 3/300 1/80+4 2 | 26x3 0 weapons 1 mails | 2 0 0");

  // The reward arrives as a mail and not directly. The last number goes from 0 to 1, which marks
  // it as claimed and bars the second request.
  expect(Send_ReqRewardWeekMission({0}, nullptr), kAnswered,
         "270 9 160 0 | 3/300 1/80+4 2 | 26x3 0 weapons 2 mails | 2 0 1");
  expect(Send_ReqRewardWeekMission({0}, nullptr), kRefused,
         "270 9 160 0 | 3/300 1/80+4 2 | 26x3 0 weapons 2 mails | 2 0 1");

  // So far only the number of mails was needed. Taking them needs their uids, so the list is
  // fetched first.
  Send_ReqMailList(0, 20, nullptr);
  play(0.1f);
  ASSERT_EQ(s.MailList.size(), 2u);
  // One mail holds the weapon for level 2, the other the 5 crystals of the weekly mission: 9
  // become 14.
  expect(Send_ReqMailTakeProductList({s.MailList[0]->MailUID, s.MailList[1]->MailUID}, nullptr), kAnswered,
         "270 14 160 0 | 3/300 1/80+4 2 | 26x3 1 weapons 0 mails | 2 0 1");
}

}  // namespace
