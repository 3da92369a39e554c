#pragma once
// MessageNotifyPopup: a line that stays for a given time, such as the countdown to the server's closing. For
// the lobby and stages; elsewhere it is dropped.

#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/label.h"

class UIMessageNotifyPopup;

class MessageNotifyPopup {
 public:
  static void Show(UIText text, float duration);         // seconds
  static UIMessageNotifyPopup* GetMessageNotifyPopup();  // null in a scene without one
};

class UIMessageNotifyPopup : public FComponent {
  CLASS(UIMessageNotifyPopup, FComponent)

  Ref<Label> kTextLabel;
  FIELDS(kTextLabel)

  void InitNotifyPopup(const std::string& text, float duration);
  void ClosePopup() { SetUIActive(false, true); }
  bool IsPassing() const override { return true; }
};
