#pragma once
// MessageEventPopup: short news at the edge of the lobby and of stages, one after the other. Each closes by
// itself. News that come in another scene, or before the last ones were seen, wait for the next occasion.

#include <deque>

#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/label.h"

class UIMessageEventPopup;

class MessageEventPopup {
 public:
  static void AddMessageEventText(UIText text);
  static void NextShowMessageEventPopup();
  static void Show(UIText text);  // at once, in place of what is shown; what waits goes on waiting

  static UIMessageEventPopup* GetMessageEventPopup();  // null in a scene without one
  static bool IsShowMessageEventPopup();

 private:
  static inline std::deque<std::string> waiting_;
};

class UIMessageEventPopup : public FComponent {
  CLASS(UIMessageEventPopup, FComponent)

  Ref<Label> kTextLabel;
  FIELDS(kTextLabel)

  void InitMessageEventPopup(const std::string& text);
  void OnClose() override;
  bool IsBackButton() override { return false; }
  bool IsPassing() const override { return true; }
};
