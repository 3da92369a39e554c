#pragma once
// UIAniEvent: lets the clips of an object open and close screens by their names, and hide the object itself.

#include "core/prelude.h"

class UIAniEvent : public Component {
  CLASS(UIAniEvent, Component)

  void UIEventShowUI(const std::string& uiname);
  void UIEventHideUI(const std::string& uiname);
  void SelfHide();
  OPERATIONS(UIEventShowUI, UIEventHideUI, SelfHide)
};
