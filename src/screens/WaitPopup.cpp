/*
 * Covers the screen during a request: a cover fades in, and a loading sign joins it when the wait
 * goes on. WaitPopup's static calls find the current scene's screen and lead to SetUIActive, which
 * switches at once or starts a fade. Both fades share one routine name and the opacity in alpha_,
 * so one that is turned round goes on from where the other stood.
 */
#include "screens/WaitPopup.h"

#include "screens/common_screens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIWaitPopup)
SCREEN_LAYOUT(UIWaitPopup, {.depth = 880,
                            .scenes = {"Title", "Lobby"},
                            .values = {{"Type", "Loading"}, {"kPopupGoodsType", "EXCEPT"}}})

static constexpr float kFadeSpeed = 0.5f;  // of the opacity, a second
// Counted after the two seconds of a full fade (1 / 0.5), so the sign comes about five seconds
// after Show.
static constexpr float kLongWait = 3;      // seconds behind the fade

void WaitPopup::Show(bool bimmediately) {
  UIWaitPopup* popup = GetWaitPopup();
  if (popup && account().netFlag) popup->SetUIActive(true, bimmediately);
}

void WaitPopup::Hide() {
  UIWaitPopup* popup = GetWaitPopup();
  if (popup && account().netFlag) popup->SetUIActive(false);
}

UIWaitPopup* WaitPopup::GetWaitPopup() {
  using enum AppMgr::eSceneType;
  return common_screens::Find<UIWaitPopup>("WaitPopup", {Title, Lobby, Stage});
}

// It is no part of the popup stack, so the base's showing and hiding stay out of it.
void UIWaitPopup::SetUIActive(bool bActive, bool bImmediate) {
  // A screen that fades out is still active but doesn't count as waiting, so a Show turns it
  // round, while a repeated Show or Hide does nothing.
  const bool isWaiting = object()->activeSelf() && !isFadingOut_;
  if (isWaiting == bActive) return;
  if (bActive) kImmediately = bImmediate;
  stop("fade");
  isFadingOut_ = !bActive;
  // Only a screen that was off starts from zero.
  if (bActive && !object()->activeSelf()) {
    object()->setActive(true);
    ShowFade(0);
    ShowLoading(false);
  }
  if (!kImmediately) {
    restart("fade", bActive ? FadeIn() : FadeOut());
    return;
  }
  ShowFade(bActive ? 1 : 0);
  ShowLoading(bActive);
  if (!bActive) object()->setActive(false);
}

void UIWaitPopup::ShowFade(float alpha) {
  alpha_ = clamp01(alpha);
  if (kRootWidget) kRootWidget->setAlpha(alpha_);
}

void UIWaitPopup::ShowLoading(bool show) {
  if (kLoading) kLoading->setActive(show);
}

Routine UIWaitPopup::FadeIn() {
  while (alpha_ < 1) {
    co_await nextFrame();
    ShowFade(alpha_ + kFadeSpeed * time::delta());
  }
  co_await seconds(kLongWait);
  ShowLoading(true);
}

// Starts at the opacity reached: a Hide at 0.6 takes 1.2 seconds. The object goes off last, so the
// cover stays until it is invisible.
Routine UIWaitPopup::FadeOut() {
  while (alpha_ > 0) {
    co_await nextFrame();
    ShowFade(alpha_ - kFadeSpeed * time::delta());
  }
  object()->setActive(false);
}
