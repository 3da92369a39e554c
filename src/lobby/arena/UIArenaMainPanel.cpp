/*
 * Draws the player's record of the running season from account().UserBattleData and starts the
 * search for an opponent. Renewal fills the price, the end date, the streak and the player's own
 * card, then leaves the counters to SetBattleData. The panel keeps no copy of the record, so each
 * Renewal reads it afresh. OnClick_FindBtn sends the search, and its answer arrives in
 * OnNet_AckArenaEnemySearch, which ends with another Renewal.
 */
#include "lobby/arena/UIArenaMainPanel.h"

#include "core/FLocalizeString.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/arena_season.h"
#include "rules/arena_teams.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaMainPanel)
SCREEN_LAYOUT(UIArenaMainPanel, {.scenes = {"Lobby"},
                                 .values = {{"Type", "Panel"}, {"kBGIndex", 0}},
                                 .counts = {{"OnClick_CharChangeBtn", 3}}})

void UIArenaMainPanel::InitComponent() { account().ArenaTowerFriendContainer->Clear(); }

void UIArenaMainPanel::Renewal(bool bChildren) {
  constexpr int32_t kWon = 1445, kLost = 1446;
  Super::Renewal(bChildren);
  GameSupport::SetArenaBG(kBGIndex, true);
  if (kSerachGoods)
    kSerachGoods->InitGoodsUnit(eGOODSTYPE::GOLD, GameSupport::GetArenaSearchPrice(), true, false);
  FLocalizeString::SetLabel(kDate, eTEXTID::UNTIL_TEXT,
                            GameSupport::GetDateTimeFullString(GameSupport::GetCurrentWeekArenaEndTime()));
  // The sign tells wins from losses and the size tells how many: -3 picks kLost with 3, while 0
  // falls to kWon with 0.
  const int32_t streak = account().UserBattleData->Now_WinLoseCnt;
  FLocalizeString::SetLabel(kWinLabel, streak < 0 ? kLost : kWon, std::abs(streak));
  // The card finds the player's own team itself, so the team passed is null.
  if (kUserArenaSlot) kUserArenaSlot->UpdateSlot(false, nullptr, false);
  SetBattleData();
}

void UIArenaMainPanel::SetBattleData() {
  constexpr int32_t kTimes = 1443;
  FLocalizeString::SetLabel(kBattleScoreCountLb, eTEXTID::COUNT_TEXT_COLOR,
                            fillIn("{0:#,##0}", account().UserBattleData->SR_BestScore));
  FLocalizeString::SetLabel(kTotalBattleCountLb, GetTotalBattleCount());
  const std::pair<Label*, int32_t> counts[] = {
      {kWinningCountLb, account().UserBattleData->SR_BestWinningStreak},
      {kFirstWinCountLb, account().UserBattleData->SR_FirstWinCnt},
      {kSecondWinCountLb, account().UserBattleData->SR_SecondWinCnt},
      {kThirdWinCountLb, account().UserBattleData->SR_ThirdWinCnt}};
  for (const auto& [label, count] : counts)
    FLocalizeString::SetLabel(label, kTimes,
                              FLocalizeString::Instance()->GetText(eTEXTID::GREEN_TEXT_COLOR, count));
}

std::string UIArenaMainPanel::GetTotalBattleCount() {
  constexpr int32_t kTotals = 1455;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The record has no counter of all wins. They are the sum of the three win counters, and the
  // losses are what remains of the total: 8 matches with wins of 3, 2 and 1 give 6 won and 2 lost.
  const int32_t total = account().UserBattleData->SR_TotalCnt;
  const int32_t won = account().UserBattleData->SR_FirstWinCnt + account().UserBattleData->SR_SecondWinCnt +
                      account().UserBattleData->SR_ThirdWinCnt;
  // Without a match the share is 0, which avoids a division by zero. The casts keep the fraction:
  // 6 of 8 gives 75, where whole numbers would give 0.
  const float share = total < 1 ? 0 : static_cast<float>(won) / static_cast<float>(total) * 100;
  return texts.GetText(kTotals, texts.GetText(eTEXTID::COUNT_TEXT_COLOR, total),
                       texts.GetText(eTEXTID::GREEN_TEXT_COLOR, won),
                       texts.GetText(eTEXTID::RED_TEXT_COLOR, total - won),
                       texts.GetText(eTEXTID::COUNT_TEXT_COLOR, fillIn("{0:F1}", share)));
}

// --- Buttons

void UIArenaMainPanel::OnClick_FindBtn() {
  GameSupport::SearchArenaOpponent({this, &UIArenaMainPanel::OnNet_AckArenaEnemySearch});
}

void UIArenaMainPanel::OnNet_AckArenaEnemySearch(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // A search can succeed without an opponent, so the confirmation depends on HasOpponent and not
  // on the result alone. The screens below are renewed either way.
  if (GameSupport::HasOpponent()) lobby_panels::ShowPopup("ArenaBattleConfirmPopup");
  for (const char* screen : {"TopPanel", "GoodsPopup"}) LobbyUIManager::Instance()->Renewal(screen);
  Renewal();
}

void UIArenaMainPanel::OnClick_CharChangeBtn(int32_t place) {
  if (kUserArenaSlot) kUserArenaSlot->OnClick_CharChangeBtn(place);
}

void UIArenaMainPanel::OnClick_CharTypeChartBtn() { lobby_panels::ShowPopup("CharTypeChartPopup"); }
