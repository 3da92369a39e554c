#pragma once
// UIGoodsPopup: the goods bar. The lobby's manager lays it over the uppermost popup, with the goods that this
// one deals in.

#include "lobby/shell/GoodsBar.h"

class UIGoodsPopup : public GoodsBar {
  CLASS(UIGoodsPopup, GoodsBar)

  Ref<UIGoodsUnit> kArenaGoldGoodsUnit;  // battle coins
  Ref<SceneObject> kTicketAPPlusBtnObj;
  Ref<SceneObject> kTicketBPPlusBtnObj;
  Ref<SceneObject> kTicketBP;
  FIELDS(kArenaGoldGoodsUnit, kTicketAPPlusBtnObj, kTicketBPPlusBtnObj, kTicketBP)

  void ShowGoodsStatePlay(ePOPUPGOODSTYPE e, int32_t paneldepth);
  void HideGoodsStatePlay();
  void Follow(int32_t paneldepth);  // its popup was moved
  void ShowBPTicket(bool show);
  Callback<void()> OnPostAnimationEvent;  // after every change of what it shows

  // Applies what was asked for; the bar's clip 2 calls it, and every showing.
  void OnAnimationEvent();
  OPERATIONS(OnAnimationEvent)

  void OnClick_TicketAPPlusBtn() override;  // not during the tutorial
  void OnClick_TicketBPPlusBtn() override;

  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  std::vector<Unit> AddedUnits() const;
  void ShowSkillPoints();

  ePOPUPGOODSTYPE goodstype_ = ePOPUPGOODSTYPE::BASE;
  int32_t setdepth_ = 0;
};
