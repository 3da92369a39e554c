/*
 * Fills the goods displays from the account's data and keeps the AP and BP countdowns running.
 * Renewal writes the plain amounts, then hands each ticket to RenewalTicket, which draws it with
 * ShowTicket and starts a one-second timer while it is below its maximum. The timer calls
 * OnSecond, which draws the ticket again and, once it is full, ends the timer and renews the whole
 * bar. Each Ticket holds the number of its timer, with 0 for none.
 */
#include "lobby/shell/GoodsBar.h"

#include "core/CurrentGameConfig.h"
#include "core/FGlobalTimer.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/ApBpRecoverySelectPopup.h"
#include "rules/account_growth.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(GoodsBar)

bool GoodsBar::HasAccount() { return account().UserData->Level > 0; }

void GoodsBar::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!HasAccount()) return;
  const UserData& user = *account().UserData;
  static constexpr std::pair<Unit, eGOODSTYPE> kUnits[] = {
      {&GoodsBar::kGoldGoodsUnit, eGOODSTYPE::GOLD},
      {&GoodsBar::kCashGoodsUnit, eGOODSTYPE::CASH},
      {&GoodsBar::kPointGoodsUnit, eGOODSTYPE::SUPPORTERPOINT},
      {&GoodsBar::kRoomPointGoodsUnit, eGOODSTYPE::ROOMPOINT},
      {&GoodsBar::kFriendPointGoodsUnit, eGOODSTYPE::FRIENDPOINT},
      {&GoodsBar::kDesireGoodsUnit, eGOODSTYPE::DESIREPOINT},
      {&GoodsBar::WPGoodsUnit, eGOODSTYPE::AWAKEPOINT}};
  // The table names members, not objects, so a bar that lacks some of the displays simply has them
  // skipped.
  for (const auto& [unit, type] : kUnits)
    if (UIGoodsUnit* display = this->*unit) display->InitGoodsUnit(type, user.GetGoods(type), false, false);
  // The loop above has already set this unit; its text is then replaced by amount and limit, so
  // this has to come afterwards.
  if (kDesireGoodsUnit)
    kDesireGoodsUnit->SetTextNowMax(user.GetGoods(eGOODSTYPE::DESIREPOINT), CurrentGameConfig().LimitMaxDP);
  if (kEventStorePointGoodsUnit) kEventStorePointGoodsUnit->InitGoodsUnit_EventStore();
  RenewalTicket(ap_);
  RenewalTicket(bp_);
}

void GoodsBar::SetGoodsColor(UIGoodsUnit* goods, bool isActive) {
  if (goods) goods->SetGoodsColor(isActive);
}

// --- Slots

void GoodsBar::ShowSlot(const UIGoodsUnit* unit, bool show) {
  if (unit) unit->object()->parent()->setActive(show);
}

void GoodsBar::HideAllButBase() {
  for (const Unit unit :
       {&GoodsBar::kSkillPointGoodsUnit, &GoodsBar::kRoomPointGoodsUnit, &GoodsBar::kPointGoodsUnit,
        &GoodsBar::kDesireGoodsUnit, &GoodsBar::kTicketBPGoodsUnit, &GoodsBar::kFriendPointGoodsUnit,
        &GoodsBar::kEventStorePointGoodsUnit, &GoodsBar::WPGoodsUnit})
    ShowSlot(this->*unit, false);
  for (const Unit unit :
       {&GoodsBar::kGoldGoodsUnit, &GoodsBar::kCashGoodsUnit, &GoodsBar::kTicketAPGoodsUnit})
    ShowSlot(this->*unit, true);
}

// --- Tickets

bool GoodsBar::ShowTicket(const Ticket& ticket) {
  constexpr float kRaised = 9;  // leaves room for the countdown below the amount
  const UserData& user = *account().UserData;
  const bool isAP = ticket.type == eGOODSTYPE::AP;
  const int64_t now = user.GetGoods(ticket.type);
  const int64_t max = isAP ? GameSupport::GetMaxAP(true) : CurrentGameConfig().BPMaxCount;
  const bool recovers = now < max;
  const DateTime time = GameSupport::GetCurrentServerTime();
  const DateTime next = isAP ? user.APRemainTime : user.BPRemainTime;
  // A ticket can be short without a countdown. At 40 of 100 with the next due in 90 seconds, the
  // label rises to 9 and the time shows; if the next lies in the past, the label stays at 0 and
  // the time is hidden. The result is true in both cases, so the timer goes on.
  const bool isCounting = recovers && next >= time;  // not while nobody has said when the next one comes

  if (UIGoodsUnit* unit = this->*ticket.unit) {
    unit->InitGoodsUnitNowMax(ticket.type, now, max);
    if (SceneObject* label = unit->kTextLabel ? unit->kTextLabel->object() : nullptr)
      label->setPosition({label->position().x, isCounting ? kRaised : 0, 0});
  }
  Label* remain = this->*ticket.remainLabel;
  setActive(remain, isCounting);
  if (isCounting) FLocalizeString::SetLabel(remain, GameSupport::GetRemainTimeString(next, time));
  return recovers;
}

// Renewal may run many times while a ticket recovers; the live check keeps it from adding a second
// timer, whose number would overwrite the first.
void GoodsBar::RenewalTicket(Ticket& ticket) {
  const bool recovers = ShowTicket(ticket);
  FGlobalTimer* timers = FGlobalTimer::Instance();
  if (recovers && timers && !timers->GetIsLiveTimer(ticket.timer))
    ticket.timer = timers->AddTimer(1, {this, ticket.onSecond}, true);
}

void GoodsBar::OnSecond(Ticket& ticket) {
  if (ShowTicket(ticket)) return;
  FGlobalTimer::Instance()->RemoveTimer(std::exchange(ticket.timer, 0));
  Renewal(true);
}

void GoodsBar::OnClick_TicketAPPlusBtn() {
  ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(eGOODSTYPE::AP, CurrentGameConfig().TicketAPStoreID);
}
void GoodsBar::OnClick_TicketBPPlusBtn() {
  ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(eGOODSTYPE::BP, CurrentGameConfig().TicketBPStoreID);
}

// The timers hold a callback to this object, so they must be removed before it goes.
void GoodsBar::onDestroyed() {
  if (FGlobalTimer* timers = FGlobalTimer::Instance())
    for (Ticket* ticket : {&ap_, &bp_})
      if (ticket->timer != 0) timers->RemoveTimer(std::exchange(ticket->timer, 0));
  Super::onDestroyed();
}
