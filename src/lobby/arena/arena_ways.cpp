/*
 * Shared steps for the arena's screens: painting the background, scrolling to the player's row,
 * pricing and starting a search for an opponent, and opening the two pickers of team members. A
 * search first makes sure that the season still runs, then that gold and team suffice, and only
 * then sends its request. The pickers take their place and mode from UIValue, which is filled
 * before the popup is shown.
 */
#include "lobby/arena/arena_ways.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/screen_links.h"
#include "requests/arena.h"
#include "rules/arena_season.h"
#include "rules/arena_teams.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

namespace GameSupport {

void SetArenaBG(int32_t bgIndex, bool isSeasonOpen) {
  constexpr int32_t kPlain = 1;  // untinted
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    lobby->BG_Arena(bgIndex, isSeasonOpen ? "Story/BG/Arena" : "Story/BG/ArenaClosed", kPlain);
}

void ShowOwnRow(FList& list, int32_t index) {
  const int32_t seen = toInt(list.ViewSize() / list.TotalItemSize().y);
  if (index > seen && list.IsScroll()) list.SetFocus(index, false, 0.5f);
}

int32_t GetArenaSearchPrice() {
  const auto* grade = Rows().FindArenaGrade(account().UserBattleData->Now_GradeId);
  // A grade without a row gives a price of 0, so the gold check in SearchArenaOpponent then asks
  // for nothing.
  return grade ? grade->MatchPrice : 0;
}

bool LeaveEndedSeason() {
  if (IsArenaPlaying()) return false;
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->HideUI("ArenaBattleConfirmPopup");
  lobby_panels::Show(ePANELTYPE::ARENA_TITLE);
  return true;
}

void SearchArenaOpponent(const OnReceiveCallBack& answered) {
  if (LeaveEndedSeason()) return;
  // && stops at the first failure, so the team is not checked while gold is lacking.
  if (IsCheckGoods(eGOODSTYPE::GOLD, GetArenaSearchPrice()) && ArenaTeamCheckFlag())
    Send_ReqArenaEnemySearch(answered);
}

void ShowArenaMemberChoice(int32_t place) {
  UIValue::Instance()->SetValue<EParamType::ArenaTeamCharSlot>(place);
  UIValue::Instance()->SetValue<EParamType::CharSeletePopupType>(toNumber(eCharSelectFlag::ARENA));
  lobby_panels::ShowPopup("CharSeletePopup");
}

void ShowCharSeletePopupArenaTower(int32_t place, eCharSelectFlag mode) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || IsLockArena()) return;
  UIValue::Instance()->SetValue<EParamType::ArenaTowerTeamCharSlot>(place);
  UIValue::Instance()->SetValue<EParamType::CharSeletePopupType>(toNumber(mode));
  lobby->ShowUI("ArenaCharSeletePopup");
}

}  // namespace GameSupport
