#pragma once
// GoodsBar: what the lobby's top bar and the goods bar over popups have in common: displays of goods and
// points, each in a slot of its own that is shown or hidden as a whole, and the tickets that recover with
// time, with a countdown to the next one.

#include "core/FComponent.h"
#include "screens/UIGoodsUnit.h"

class GoodsBar : public FComponent {
  CLASS(GoodsBar, FComponent)

  // The slot of each is the object above it.
  Ref<UIGoodsUnit> kSkillPointGoodsUnit;  // of one character
  Ref<UIGoodsUnit> kRoomPointGoodsUnit;
  Ref<UIGoodsUnit> kPointGoodsUnit;  // supporter points
  Ref<UIGoodsUnit> kCashGoodsUnit;
  Ref<UIGoodsUnit> kGoldGoodsUnit;
  Ref<UIGoodsUnit> kDesireGoodsUnit;
  Ref<UIGoodsUnit> kTicketAPGoodsUnit;
  Ref<Label> kTicketAPRemainLabel;
  Ref<UIGoodsUnit> kTicketBPGoodsUnit;
  Ref<Label> kTicketBPRemainLabel;
  Ref<UIGoodsUnit> kFriendPointGoodsUnit;
  Ref<UIGoodsUnit> kEventStorePointGoodsUnit;
  Ref<UIGoodsUnit> WPGoodsUnit;  // awaken points
  FIELDS(kSkillPointGoodsUnit, kRoomPointGoodsUnit, kPointGoodsUnit, kCashGoodsUnit, kGoldGoodsUnit,
         kDesireGoodsUnit, kTicketAPGoodsUnit, kTicketAPRemainLabel, kTicketBPGoodsUnit, kTicketBPRemainLabel,
         kFriendPointGoodsUnit, kEventStorePointGoodsUnit, WPGoodsUnit)

  void SetGoodsColor(UIGoodsUnit* goods, bool isActive);
  virtual void OnClick_TicketAPPlusBtn();
  virtual void OnClick_TicketBPPlusBtn();
  OPERATIONS(OnClick_TicketAPPlusBtn, OnClick_TicketBPPlusBtn)

  void OnTimeTicketAPTime() { OnSecond(ap_); }
  void OnTimeTicketBPTime() { OnSecond(bp_); }

  void Renewal(bool bChildren = false) override;
  void onDestroyed() override;

 protected:
  using Unit = Ref<UIGoodsUnit> GoodsBar::*;
  static bool HasAccount();  // before the first login there is nothing to show
  static void ShowSlot(const UIGoodsUnit* unit, bool show);
  void HideAllButBase();  // leaves gold, cash and AP

 private:
  struct Ticket {
    eGOODSTYPE type;
    Unit unit;
    Ref<Label> GoodsBar::*remainLabel;
    void (GoodsBar::*onSecond)();
    int32_t timer = 0;  // runs while there are fewer than recover by themselves
  };
  bool ShowTicket(const Ticket& ticket);  // whether some are still to recover
  void RenewalTicket(Ticket& ticket);
  void OnSecond(Ticket& ticket);

  Ticket ap_{eGOODSTYPE::AP, &GoodsBar::kTicketAPGoodsUnit, &GoodsBar::kTicketAPRemainLabel,
             &GoodsBar::OnTimeTicketAPTime};
  Ticket bp_{eGOODSTYPE::BP, &GoodsBar::kTicketBPGoodsUnit, &GoodsBar::kTicketBPRemainLabel,
             &GoodsBar::OnTimeTicketBPTime};
};
