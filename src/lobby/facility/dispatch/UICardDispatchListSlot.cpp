/*
 * Shows one place of the quay and turns taps into questions or requests for the panel. UpdateSlot
 * pairs the place with the account's dispatch at the same index, settles state_ through GetState,
 * and the Show methods draw from that state. While cards are away, onPhysicsStep moves the
 * countdown and runs UpdateSlot again once the time is over, which takes the row from DISPATCHING
 * to COMPLETE. UpdateSlot must come before a tap or SelfUpdate, since place_ is null until then.
 */
#include "lobby/facility/dispatch/UICardDispatchListSlot.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/clip_player.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/dispatch/UICardDispatchPanel.h"
#include "lobby/shell/goods_prompts.h"
#include "rules/dispatches.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UICardDispatchListSlot)

using enum UICardDispatchListSlot::eState;
using GameSupport::DispatchLack;

static TimeSpan timeLeft(const Dispatch& dispatch) {
  return dispatch.EndTime - GameSupport::GetCurrentServerTime();
}

// --- How it stands

UICardDispatchListSlot::eState UICardDispatchListSlot::GetState() const {
  if (!dispatch_) return CLOSE;
  if (!GameSupport::IsDispatchAway(*dispatch_)) return OPEN;
  // At exactly zero the cards still count as away. onPhysicsStep uses the same strict comparison,
  // so the refresh that it starts finds COMPLETE and not DISPATCHING once more.
  return timeLeft(*dispatch_) < TimeSpan() ? COMPLETE : DISPATCHING;
}

void UICardDispatchListSlot::UpdateSlot(int32_t index, const GameTable::CardDispatchSlot::Param& place) {
  const auto& opened = account().Dispatches;
  index_ = index;
  // The address is kept for SelfUpdate and for later taps, so the caller must pass a table row
  // that outlives its use here, not a temporary.
  place_ = &place;
  // Dispatches are matched by position, not by TableID: with two of them, indexes 0 and 1 are open
  // and index 2 gets null, which GetState reads as CLOSE.
  dispatch_ = index < std::ssize(opened) ? opened[static_cast<size_t>(index)] : nullptr;
  state_ = GetState();
  Utility::SetActive(goLock, state_ == CLOSE);
  Utility::SetActive(goRedTitleBG, state_ == OPEN || state_ == DISPATCHING);
  Utility::SetActive(goYellowTitleBG, state_ == COMPLETE);
  Utility::SetActive(goCompleteEffect, state_ == COMPLETE);
  Utility::SetActive(goOpenEffect, false);
  Utility::SetActive(goProgress, state_ == DISPATCHING);
  setActive(gaugeTime, state_ == DISPATCHING);
  ShowButtons();
  ShowPrice();
  ShowMission();
  auto* clips = goProgress && state_ == DISPATCHING ? goProgress->get<ClipPlayer>() : nullptr;
  if (clips) clips->play(0);
}

bool UICardDispatchListSlot::IsFull() const {
  const auto* mission = dispatch_ ? dispatch_->TableData : nullptr;
  // Without a mission the answer is false, so an open row then offers btnAuto and not btnConfirm.
  return mission && dispatch_->UsingCardData.size() >= GameSupport::GetDispatchPositions(*mission).size();
}

void UICardDispatchListSlot::ShowButtons() {
  // Places open in order, because dispatches are matched by position. With two dispatches the
  // place at index 2 gets the button; the one at index 3 has to wait, even if the rank is high
  // enough.
  setActive(btnOpen, state_ == CLOSE && index_ <= std::ssize(account().Dispatches) &&
                         account().UserData->Level >= place_->NeedRank);
  setActive(btnMissionChange, state_ == OPEN);
  setActive(btnAuto, state_ == OPEN && !IsFull());
  setActive(btnConfirm, state_ == OPEN && IsFull());
  setActive(btnCancel, state_ == DISPATCHING);
  setActive(btnComplete, state_ == COMPLETE);
}

void UICardDispatchListSlot::ShowPrice() {
  constexpr int32_t kReady = 1017114, kOthersFirst = 1017115;
  setActive(lblLockLv, state_ == CLOSE);
  setActive(GoodsUnit, state_ == CLOSE && place_->OpenValue > 0);
  if (state_ != CLOSE) return;
  // The rank goes first: a place that lacks both the rank and its forerunners names the rank, and
  // speaks of the other places once the rank is reached.
  if (account().UserData->Level < place_->NeedRank)
    FLocalizeString::SetLabel(lblLockLv, eTEXTID::NEEDS_RANK, place_->NeedRank);
  else
    FLocalizeString::SetLabel(lblLockLv, index_ <= std::ssize(account().Dispatches) ? kReady : kOthersFirst);
  if (GoodsUnit)
    GoodsUnit->InitGoodsUnit(static_cast<eGOODSTYPE>(place_->OpenGoods), place_->OpenValue, true, false);
}

void UICardDispatchListSlot::ShowMission() {
  const auto* mission = dispatch_ ? dispatch_->TableData : nullptr;
  setActive(lblMissionName, mission != nullptr);
  setActive(sprDifficulty, mission != nullptr);
  setActive(itemSlot, mission != nullptr);
  setActive(lblTime, mission && state_ != COMPLETE);
  const bool needsBest = mission && state_ == OPEN && mission->NeedURCnt > 0;
  Utility::SetActive(goCondition, needsBest);
  setActive(lblDispatchCondition, needsBest);
  // This must stay ahead of the return below: without a mission the units find no wanted type and
  // hide themselves, where they would otherwise keep the cards of an earlier one.
  for (const auto& unit : listCardDispatchUnit) unit->SetData(dispatch_, state_ == OPEN);
  if (!mission) return;

  constexpr float kMinute = 60;
  FLocalizeString::SetLabel(lblMissionName, mission->Name);
  if (sprDifficulty) sprDifficulty->setSpriteName(fillIn("icondifficulty_{0:00}", mission->Grade));
  FLocalizeString::SetLabel(lblDispatchCondition, fillIn("UR x{0}", mission->NeedURCnt));
  if (itemSlot) {
    itemSlot->ParentGO = object();
    itemSlot->UpdateSlot(mission);
  }
  // Cards that are away show the time left; a mission that waits shows its whole length, grey
  // until each position has a card. Time is in minutes and the text wants seconds: 90 becomes
  // 5400.
  if (state_ == DISPATCHING) return ShowTimeLeft(timeLeft(*dispatch_));
  FLocalizeString::SetLabel(lblTime, IsFull() ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::GRAY_TEXT_COLOR,
                            GameSupport::GetFacilityTimeString(static_cast<float>(mission->Time) * kMinute));
}

void UICardDispatchListSlot::onPhysicsStep() {
  if (state_ != DISPATCHING || !dispatch_) return;
  const TimeSpan left = timeLeft(*dispatch_);
  // This happens once for a mission: SelfUpdate sets state_ to COMPLETE, and the next steps leave
  // at the first line.
  if (left < TimeSpan()) return SelfUpdate();
  ShowTimeLeft(left);
}

void UICardDispatchListSlot::ShowTimeLeft(TimeSpan left) {
  const auto* mission = dispatch_->TableData;
  if (!mission) return;
  // With 15 of 60 minutes left the share is 1 - 15 / 60 = 0.75. The clamp holds it between 0 and 1
  // should the time left exceed the mission's length, and a length of zero counts as done.
  const double share = mission->Time > 0 ? 1 - left.totalMinutes() / mission->Time : 1;
  const auto done = static_cast<float>(std::clamp(share, 0.0, 1.0));
  if (gaugeTime) gaugeTime->InitGaugeUnit(done, 0);
  if (goBoat && gaugeTime && gaugeTime->kGaugeBGSpr) {
    const auto way = static_cast<float>(gaugeTime->kGaugeBGSpr->width());
    // The middle of the gauge is taken as the origin: on a width of 400 the boat goes from -200 to
    // 200, and at 0.75 it is at 400 * 0.25 = 100. Its height is kept.
    goBoat->setPosition({way * (done - 0.5f), goBoat->position().y, 0});
  }
  // EndTime - left gives back the moment at which left was measured, so the label and the gauge
  // agree without another look at the clock.
  FLocalizeString::SetLabel(
      lblTime, eTEXTID::GREEN_TEXT_COLOR,
      GameSupport::GetFacilityRemainTimeString(dispatch_->EndTime, dispatch_->EndTime - left));
}

void UICardDispatchListSlot::ShowOpening() { restart("Opening", CoOpenDirection()); }

Routine UICardDispatchListSlot::CoOpenDirection() {
  // Without the tween nothing would tell when to stop, so the effect isn't even switched on.
  if (!twAlphaOpen) co_return;
  Utility::SetActive(goOpenEffect, true);
  twAlphaOpen->restart();
  // The tween is tested again on each check because it may go away during the wait; the wait then
  // ends instead of reading through null.
  co_await until([this] { return !twAlphaOpen || twAlphaOpen->factor() >= 1; });
  Utility::SetActive(goOpenEffect, false);
}

// --- Buttons

UICardDispatchPanel* UICardDispatchListSlot::Panel() const {
  // The panel sets ParentGO when it fills the row, so this finds the panel from the first
  // UpdateSlot on.
  return ParentGO ? ParentGO->get<UICardDispatchPanel>() : nullptr;
}

void UICardDispatchListSlot::AskToPay(int32_t goods, int32_t price, int32_t question,
                                      void (UICardDispatchPanel::*agreed)(int32_t)) {
  const auto type = static_cast<eGOODSTYPE>(goods);
  if (!GameSupport::IsCheckGoods(type, price)) return;
  // The answer carries place_->Index, which counts from 1 as the panel's methods expect, and not
  // index_, which counts from 0.
  const MessagePopup::Answer agree{Panel(), agreed, place_->Index};
  // A price of zero gets a plain yes-or-no question; a higher one gets the question that also
  // shows the goods and the amount.
  if (price <= 0) return MessagePopup::YN(eTEXTID::TITLE_NOTICE, question, agree);
  MessagePopup::CYN(eTEXTID::TITLE_BUY, question, eTEXTID::YES, eTEXTID::NO, type, price, agree);
}

void UICardDispatchListSlot::OnClick_Open() {
  constexpr int32_t kOpenIt = 3204;
  if (account().UserData->Level < place_->NeedRank) return MessageToastPopup::Show(eTEXTID::PLACE_IS_CLOSED);
  AskToPay(place_->OpenGoods, place_->OpenValue, kOpenIt, &UICardDispatchPanel::Open);
}

void UICardDispatchListSlot::OnClick_Change() {
  constexpr int32_t kAnotherOne = 3206;
  AskToPay(place_->ChangeGoods, place_->ChangeValue, kAnotherOne, &UICardDispatchPanel::ChangeMission);
}

// True means that something is missing and the player has been told; OnClick_Confirm sends the
// cards only on false.
static bool tell(DispatchLack lack) {
  constexpr int32_t kNobodyGoes = 1037, kTooFew = 3202, kBestMissing = 3203;
  switch (lack) {
    case DispatchLack::None: return false;
    case DispatchLack::Everybody: MessageToastPopup::Show(kNobodyGoes); return true;
    case DispatchLack::Cards: MessageToastPopup::Show(kTooFew); return true;
    case DispatchLack::BestCards: MessageToastPopup::Show(kBestMissing); return true;
  }
  return false;
}

void UICardDispatchListSlot::OnClick_Auto() {
  // OPEN also guarantees that dispatch_ is set, since GetState gives CLOSE for null. The other
  // taps that read dispatch_ rely on their states in the same way.
  if (state_ != OPEN) return;
  const DispatchLack lack = GameSupport::FillDispatch(*dispatch_);
  // The row is redrawn whatever the lack is, so that it shows the cards as FillDispatch left them,
  // even when the message says that some are missing.
  SelfUpdate();
  tell(lack);
}

void UICardDispatchListSlot::OnClick_Confirm() {
  if (state_ == OPEN && !tell(GameSupport::GetDispatchLack(*dispatch_))) Panel()->Send(*dispatch_);
}

// The mission may end while the question is open: the panel then knows which one it was.
void UICardDispatchListSlot::OnClick_Cancel() {
  if (state_ == DISPATCHING)
    FacilityJob::AskToStop(toNumber(eTEXTID::ASK_STOP_WORK),
                           {Panel(), &UICardDispatchPanel::Fetch, dispatch_->TableID, dispatch_->MissionID});
}

void UICardDispatchListSlot::OnClick_Complete() {
  if (state_ == COMPLETE) Panel()->Fetch(dispatch_->TableID, dispatch_->MissionID);
}
