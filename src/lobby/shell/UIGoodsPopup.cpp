#include "lobby/shell/UIGoodsPopup.h"

REGISTER_CLASS(UIGoodsPopup)
SCREEN_LAYOUT(UIGoodsPopup, {.depth = 300,
                             .scenes = {"Lobby"},
                             .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                             .clips = {{2, {.events = {{0.0f, "OnAnimationEvent", {}}}}}}})

static constexpr int32_t kChangeClip = 2;

void UIGoodsPopup::ShowGoodsStatePlay(ePOPUPGOODSTYPE e, int32_t paneldepth) {
  goodstype_ = e;
  setdepth_ = paneldepth;
  if (object()->activeSelf() && !bClose())
    PlayAnimtion(kChangeClip);
  else
    SetUIActive(true, true);
}

void UIGoodsPopup::HideGoodsStatePlay() {
  goodstype_ = ePOPUPGOODSTYPE::BASE;
  if (object()->activeSelf() && !bClose()) SetUIActive(false, true);
}

void UIGoodsPopup::OnAnimationEvent() {
  SetPanelDepth(setdepth_);
  Renewal(true);
}

void UIGoodsPopup::onShown() {
  OnAnimationEvent();
  Super::onShown();
}
