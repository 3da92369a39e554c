// Every kind of letter that comes, each by the way that brings it to players.

#include <set>

#include "engine/time/clock.h"
#include "lobby/inventory/mail/UIMailBoxPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "rules/passes.h"
#include "support/whole_program.h"

namespace {

// Runs the whole program with its local server. The test puts the player into the state that each
// kind of letter needs, asks the server for what sends it, and at the end reads the reasons off
// the mailbox screen.
class Letters : public WholeProgramTest {
 protected:
  // Adds the callback as the last argument, where each operation used here takes it, and fails the
  // test if an answer isn't 0.
  template <class... Parameters, class... Arguments>
  void ask(void (NetLocalSvr::*operation)(Parameters...), Arguments&&... arguments) {
    const auto done = OnReceiveCallBack::unowned([](int32_t result, auto) { EXPECT_EQ(result, 0); });
    (NetLocalSvr::Instance().*operation)(arguments..., done);
  }
  // Claims the first step on the plain and the special track in one request; both tracks need at
  // least one row.
  void takeFirstSteps(ePassSystemType pass) {
    const auto first = [pass](bool isSpecial) {
      return GameSupport::GetPassTrack(pass, isSpecial).Rows[0]->Value;
    };
    ask(&NetLocalSvr::Proc_ReqRewardPass, toNumber(pass), first(false), first(true));
  }
  std::set<std::string> reasons() {
    LobbyUIManager::Instance()->ShowUI("MailBoxPopup");
    frames(30);
    // One row of the screen is borrowed and filled with each letter in turn, so letters beyond
    // those on view are read too. There has to be a letter for a row to exist.
    auto* row = LobbyUIManager::Instance()
                    ->GetUI<UIMailBoxPopup>("MailBoxPopup")
                    ->object()
                    ->getInChildren<UIMailListSlot>();
    // A set, so letters with the same reason count once and their order doesn't matter.
    std::set<std::string> texts;
    for (const auto& mail : account().MailList) {
      row->UpdateSlot(*mail);
      texts.insert(row->ktextLabel->text());
    }
    return texts;
  }
};

TEST_F(Letters, GiveTheRightReason) {
  ASSERT_TRUE(beginAtHome());
  GameInfo& player = account();
  constexpr int32_t kEndOfChapter = 3;
  // Stages are played until the level rises, because reaching rank 2 sends a letter of its own.
  while (player.UserData->Level < 2)
    ask(&NetLocalSvr::Proc_ReqStageEnd, kEndOfChapter, player.GetMainCharUID(), 1000, 0, 0, false, false,
        false);

  // Nothing remains to be done in any slot, so the first mission can be claimed.
  player.WeekMissionData->fMissionRemainCntSlot.fill(0);
  ask(&NetLocalSvr::Proc_ReqRewardWeekMission, IOfflineServer::Ids{0});

  const auto& wishes = *player.ServerData->GuerrillaMissionList.at(0);
  player.GllaMissionList.push_back(std::make_shared<GllaMissionData>());
  player.GllaMissionList.back()->GroupID = wishes.GroupID;
  player.GllaMissionList.back()->Step = 1;
  // As many as the mission asks for, so its reward is due.
  player.GllaMissionList.back()->Count = wishes.Count;
  ask(&NetLocalSvr::Proc_ReqRewardGllaMission, wishes.GroupID);

  // The special tracks pay only while a bought pass runs, so the end lies far ahead.
  for (const auto& pass : player.UserData->PassSetDataList) pass->PassBuyEndTime = DateTime(2099, 1, 1);
  for (const auto& mission : player.PassMissionData) mission->PassMissionState = 1;
  for (const auto pass : {ePassSystemType::Gold, ePassSystemType::Rank, ePassSystemType::Story})
    takeFirstSteps(pass);

  for (const int32_t id : {1, 2}) {
    player.UserMonthlyData->MonthlyDataList.push_back(std::make_shared<MonthlyData>());
    player.UserMonthlyData->MonthlyDataList.back()->MonthlyTableID = id;
    // The "Days left: 29" below depends on this end and on the clock: change them together.
    player.UserMonthlyData->MonthlyDataList.back()->MonthlyEndTime = DateTime(2024, 4, 4);
  }
  player.UserBattleData->Now_RewardDate = DateTime(2024, 2, 1);
  player.UserBattleData->Now_GradeId = 1;
  // The next day has to begin before the login bonus is asked for, or there would be no letter for
  // day 2.
  clock::advance(TimeSpan::fromDays(1));
  ask(&NetLocalSvr::Proc_ReqReflashLoginBonus);
  ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay);
  // Only servers hold this one, so its letter is written as the table says.
  const auto festival = static_cast<eMailType>(Rows().LoginEvents[0].SendMailTypeID);
  // The "3" ends up in the text as the day of the festival.
  NetLocalSvr::Instance().AddMail(festival, "3", toNumber(eREWARDTYPE::GOODS), 0, 1);

  // The whole set is compared, so a letter too many fails the test just as a missing one does.
  EXPECT_EQ(reasons(), (std::set<std::string>{
                           "A present for day 3 of the festival.",
                           "A present for your many wishes.",
                           "A present for your visit on day 1.",
                           "A present for your visit on day 2.",
                           "For the last season in the arena.",
                           "From chapter 1 of the special story pass.",
                           "From chapter 1 of the story pass.",
                           "From step 10 of the pass.",
                           "From step 10 of the special pass.",
                           "From step 2 of the rank pass.",
                           "From step 2 of the special rank pass.",
                           "From this week's missions.",
                           "Welcome to the harbour of lights.",
                           "Well done: you have reached rank 2.",
                           "Your daily present as a member. Days left: 29",
                           "Your daily present as a special member. Days left: 29",
                       }));
}

}  // namespace
