#pragma once
// WaitPopup: takes all taps while the player waits for the server, and says so when it takes long. It doesn't
// count: one Hide ends the wait. Nothing happens without a network, nor in a scene without such a screen.

#include "core/FComponent.h"
#include "engine/ui/widget.h"

class UIWaitPopup;

class WaitPopup {
 public:
  static void Show(bool bimmediately = false);  // at once, in place of fading in
  static void Hide();
  static UIWaitPopup* GetWaitPopup();  // null in a scene without one
};

class UIWaitPopup : public FComponent {
  CLASS(UIWaitPopup, FComponent)

  Ref<Widget> kRootWidget;  // covers the screen
  Ref<SceneObject> kLoading;
  bool kImmediately = false;
  FIELDS(kRootWidget, kLoading, kImmediately)

  void OnClick_Btn() {}  // taps end here
  OPERATIONS(OnClick_Btn)

  // Other than elsewhere, the second argument asks for a switch without a fade; a hide follows the last show.
  void SetUIActive(bool bActive, bool bImmediate = true) override;
  bool IsBackButton() override { return false; }

 private:
  Routine FadeIn();
  Routine FadeOut();
  void ShowFade(float alpha);
  void ShowLoading(bool show);

  float alpha_ = 0;  // of the root widget
  bool isFadingOut_ = false;
};
