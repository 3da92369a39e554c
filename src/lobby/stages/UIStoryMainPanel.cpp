/*
 * Leads from the hub to the panels and popups of each kind of stage, and counts down to the next
 * opening of the special mode. Renewal works out the seconds left from the account and starts a
 * timer while the mode is closed; each tick lowers the number and redraws through ShowSpecial.
 * Opening it early with an item runs from AskToOpenSpecial over OpenSpecial to the server's
 * answer, which ends in a fresh Renewal.
 */
#include "lobby/stages/UIStoryMainPanel.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FGlobalTimer.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/items.h"
#include "requests/stages.h"
#include "rules/missions.h"
#include "rules/special_mode.h"
#include "rules/stage_checks.h"
#include "rules/stage_suggestions.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIStoryMainPanel)
SCREEN_LAYOUT(UIStoryMainPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

static bool hasEvent(int32_t joinState) {
  // The join states are ordered, so a higher one passes the test for a lower one. An event in
  // state 1 lets the event button open its popup but doesn't light the mark, which takes state 2.
  return std::ranges::any_of(account().EventSetDataList, [joinState](const auto& event) {
    return GameSupport::GetJoinEventState(event->TableID) >= joinState;
  });
}
static constexpr int32_t kCanBeJoined = 1, kCanBePlayed = 2;

void UIStoryMainPanel::onShown() {
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::STAGE);
  Super::onShown();
}

// The timer calls back into this panel, so it mustn't outlast the time the panel is shown.
void UIStoryMainPanel::onHidden() {
  Super::onHidden();
  StopTimer();
}

void UIStoryMainPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  Utility::SetActive(kHandUnit, GameSupport::ShowLobbyStageHand());
  Utility::SetActive(kEventMark, !(kEventLock && kEventLock->IsCheckLock()) && hasEvent(kCanBePlayed));
  // Taken from the account each time, which also corrects what the tick by tick count may have
  // drifted. ShowSpecial and IsSpecialOpen below depend on it.
  m_reOpenTotalSeconds =
      GameSupport::GetRemainTime(account().UserData->LastPlaySpecialModeTime).totalSeconds();
  ShowSpecial();
  const bool isLocked = kSpecialLock && kSpecialLock->IsCheckLock();
  // The check for 0 keeps a second Renewal from adding another timer, which would make the count
  // run twice as fast.
  if (!isLocked && !IsSpecialOpen() && m_reOpenTimerID == 0)
    m_reOpenTimerID =
        FGlobalTimer::Instance()->AddTimer(1, {this, &UIStoryMainPanel::OnCheckRemainTime}, true);
}

// --- The special mode

std::string UIStoryMainPanel::GetStringReOpenTime(int32_t time) {
  return GameSupport::GetFacilityTimeString(static_cast<float>(time));
}

void UIStoryMainPanel::ShowSpecial() {
  const bool isLocked = kSpecialLock && kSpecialLock->IsCheckLock();
  Utility::SetActive(kSpecialMark, !isLocked && IsSpecialOpen());
  Utility::SetActive(kSpecialClosed, !isLocked && !IsSpecialOpen());
  FLocalizeString::SetLabel(kSpecialTimeLabel,
                            GetStringReOpenTime(toInt(static_cast<float>(m_reOpenTotalSeconds))));
}

// The mode counts as open from one second left: starting at 3, the first tick leaves 2 and it
// stays closed, the second leaves 1, swaps the marks and stops the timer.
void UIStoryMainPanel::OnCheckRemainTime() {
  m_reOpenTotalSeconds -= 1;
  ShowSpecial();
  if (IsSpecialOpen()) StopTimer();
}

void UIStoryMainPanel::StopTimer() {
  FGlobalTimer* timers = m_reOpenTimerID != 0 ? FGlobalTimer::Instance() : nullptr;  // none at the very end
  if (timers) timers->RemoveTimer(m_reOpenTimerID);
  // Cleared even when there was nothing to remove, because Renewal starts a timer only while this
  // is 0.
  m_reOpenTimerID = 0;
}

void UIStoryMainPanel::OnClick_SpecialBtn() {
  // While the mode is closed the button offers the item instead. Once open, it puts the next stage
  // on the board before the popup is shown, and does nothing if there is no next stage.
  if (!IsSpecialOpen()) return AskToOpenSpecial();
  const auto* next = GameSupport::GetNextSpecialModeStage();
  if (!next) return;
  UIValue::Instance()->SetValue<EParamType::StageID>(next->ID);
  lobby_panels::ShowPopup("SpecialModePopup");
}

void UIStoryMainPanel::AskToOpenSpecial() {
  constexpr int32_t kTooFew = 3143, kOpenNow = 3194;
  const auto* item = GameSupport::GetSpecialModeResetItem();
  const int32_t needed = CurrentGameConfig().SpecialModeResetItemCnt;
  // The count is checked before asking, so the question appears just for players who hold enough
  // of the item.
  if (!item || account().GetItemIDCount(item->ID) < needed) return MessageToastPopup::Show(kTooFew);
  MessagePopup::CYNItem(eTEXTID::TITLE_NOTICE, kOpenNow, eTEXTID::OK, eTEXTID::CANCEL, item->ID, needed,
                        {this, &UIStoryMainPanel::OpenSpecial});
}

void UIStoryMainPanel::OpenSpecial() {
  // Looked up again, as this runs when the question is answered and the item may be gone by then;
  // nothing is sent in that case.
  const auto* row = GameSupport::GetSpecialModeResetItem();
  if (const auto item = row ? account().GetItemData(row->ID) : nullptr)
    Send_ReqUseItem(item->ItemUID, CurrentGameConfig().SpecialModeResetItemCnt, int32_t{0},
                    {this, &UIStoryMainPanel::OnAckUseItemStageSpecial});
}

void UIStoryMainPanel::OnAckUseItemStageSpecial(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kIsOpen = 3195;
  if (result != 0) return;
  MessageToastPopup::Show(kIsOpen);
  // The timer has to go before Renewal, which reads the remaining time anew and starts another if
  // the mode is still closed. A failed request leaves the old countdown running.
  StopTimer();
  Renewal(true);
}

// --- Doors

void UIStoryMainPanel::OnClick_MainStoryBtn() {
  // UIStoryPanel reads this stage when it sets itself up, so it goes on the board before the panel
  // is shown.
  UIValue::Instance()->SetValue<EParamType::StoryStageID>(
      GameSupport::GetStorySuitableStageID(eSTAGETYPE::STAGE_MAIN_STORY));
  lobby_panels::Show(ePANELTYPE::STORY);
}

void UIStoryMainPanel::OnClick_DairyBtn() { lobby_panels::Show(ePANELTYPE::DAILY); }

void UIStoryMainPanel::OnClick_EventBtn() {
  constexpr int32_t kNoEvent = 3158;
  if (!hasEvent(kCanBeJoined)) return MessageToastPopup::Show(kNoEvent);
  lobby_panels::ShowPopup("EventModePopup");
}

void UIStoryMainPanel::OnClick_TimeAttackBtn() {
  // The panel opens from the answer and not from the click, so a failed request leaves the player
  // on the hub.
  Send_ReqTimeAtkRankingList({this, &UIStoryMainPanel::OnNetTimeAtkRankingList});
}
void UIStoryMainPanel::OnNetTimeAtkRankingList(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) lobby_panels::Show(ePANELTYPE::TIMEATTACK);
}
