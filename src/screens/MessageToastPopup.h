#pragma once
// MessageToastPopup: a short line that closes by itself: why something was refused, or that it worked. A new
// one takes the place of the last. There are toasts in the lobby and in stages; elsewhere they are dropped.

#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/label.h"

class UIMessageToastPopup;

class MessageToastPopup {
 public:
  static void Show(UIText text, bool bautoclose = true);  // without, it stays until it is tapped
  static UIMessageToastPopup* GetMessageToastPopup();     // null in a scene without one
};

class UIMessageToastPopup : public FComponent {
  CLASS(UIMessageToastPopup, FComponent)

  Ref<Label> kTextLabel;
  Ref<Button> kBGBtn;  // as large as the screen
  FIELDS(kTextLabel, kBGBtn)

  void InitMessageToastPopup(const std::string& text, bool bautoclose);
  void OnClick_BG() { OnClickClose(); }
  OPERATIONS(OnClick_BG)

  void OnClickClose() override;
  bool IsPassing() const override { return true; }
};
