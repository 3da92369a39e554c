#pragma once
// UIGoodsPopup: the goods bar. The lobby's manager lays it over the uppermost popup, with the goods that this
// one deals in.

#include "core/FComponent.h"

class UIGoodsPopup : public FComponent {
  CLASS(UIGoodsPopup, FComponent)

  void ShowGoodsStatePlay(ePOPUPGOODSTYPE e, int32_t paneldepth);
  void HideGoodsStatePlay();

  // Applies what was asked for; the bar's clip 2 calls it, and every showing.
  void OnAnimationEvent();
  OPERATIONS(OnAnimationEvent)

  void onShown() override;

 private:
  ePOPUPGOODSTYPE goodstype_ = ePOPUPGOODSTYPE::BASE;
  int32_t setdepth_ = 0;
};
