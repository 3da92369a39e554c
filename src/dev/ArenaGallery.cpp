/*
 * Brings the local account into a state from which a part of the arena can be entered, then loads
 * the lobby. All buttons go through enter, which gives heroes, levels and gold and saves them.
 * What a button needs beyond that is written before enter where the save is to include it, or
 * after it where it builds on the heroes or on a season request.
 */
#include "dev/ArenaGallery.h"

#include "core/AppMgr.h"
#include "offline/NetLocalSvr.h"
#include "requests/arena.h"
#include "rules/account_growth.h"
#include "rules/arena_opponents.h"
#include "rules/arena_season.h"
#include "rules/arena_teams.h"

REGISTER_CLASS(UIArenaGallery)
SCREEN_LAYOUT(UIArenaGallery, {.scenes = {"ArenaGallery"}, .leftOut = {"OnClickClose"}})

static bool enter(int32_t prologue) {
  constexpr int32_t kLevel = 20;
  constexpr int64_t kGold = 50'000;
  // Without characters there is no account to prepare yet; false tells the callers to stop as
  // well.
  if (account().CharList.empty()) return false;  // it still logs in
  for (const int32_t hero : {1, 2, 3, 4}) NetLocalSvr::Instance().AddChar(hero, -1);
  for (const auto& character : account().CharList) character->Level = kLevel;
  UserData& user = *account().UserData;
  user.Level = kLevel;
  int32_t next = 0;
  // Sets the experience to go with the new level; the other bound lands in next and is not needed.
  GameSupport::GetAccountLevelExpMinMax(user.Level, user.Exp, next);
  user.ArenaPrologueValue = prologue;
  user.SetGoods(eGOODSTYPE::GOLD, kGold);
  NetLocalSvr::Instance().SaveLocalData();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
  return true;
}

void UIArenaGallery::OnClick_Beginner() { enter(0); }
void UIArenaGallery::OnClick_Season() { enter(100); }

void UIArenaGallery::OnClick_Result() {
  constexpr int32_t kWeek = 7;
  UserBattleData& record = *account().UserBattleData;
  // The end of this week less seven days is the end of last week, so the recorded season is
  // already over. This is written before enter, which saves and loads the lobby.
  record.Now_RewardDate = GameSupport::GetCurrentWeekArenaEndTime().addDays(-kWeek);
  record.Now_GradeId = 2;
  record.Now_Score = record.SR_BestScore = 860;
  record.SR_Rank = 3;
  enter(100);
}

// The computer's teams are the friends.
void UIArenaGallery::OnClick_Tower() {
  constexpr int64_t kFirstFriend = 20'001;
  constexpr const char* kNames[] = {"Berta", "Anselm", "Oda"};
  constexpr int32_t kBells = 3;
  // The team below takes the first heroes of CharList, so enter must have added them.
  if (!enter(100)) return;
  Send_ReqArenaSeasonPlay(nullptr);
  std::vector<int64_t> team;
  for (size_t i = 0; i < GameSupport::kArenaTeamSize; ++i) team.push_back(account().CharList[i]->CUID);
  Send_ReqSetArenaTowerTeam(team, 0, nullptr);
  NetLocalSvr::Instance().AddItem(GameSupport::kFriendsBell, kBells);
  account().TowerFriendTeamData.clear();
  for (const char* name : kNames) {
    const auto& kind = account().GameClientTable->NPCCharRnds.rows()[1];
    const auto lender = account().TowerFriendTeamData.emplace_back(GameSupport::CreateComputerTeam(kind));
    lender->UserNickName = name;
    // The size is read after the friend was added, so the numbers run from 20'002 to 20'004.
    lender->UUID = kFirstFriend + std::ssize(account().TowerFriendTeamData);
    // A hundredfold of the friend's number keeps the bases of the lenders' heroes apart:
    // 2'000'200, then 2'000'300. Empty places of a team are skipped.
    for (const auto& member : lender->charlist)
      if (member) member->CreateCUID(lender->UUID * 100);
  }
}

void UIArenaGallery::OnClick_Promotion() {
  if (!enter(100)) return;
  Send_ReqArenaSeasonPlay(nullptr);
  // Follows the season request, so the series is laid over what that leaves: one match to go, the
  // first one won.
  account().UserBattleData->Now_PromotionRemainCnt = 1;
  account().UserBattleData->Now_PromotionWinCnt = 1;
}
