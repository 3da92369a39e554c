#pragma once
// The place to look at the screens that make weapons, cards and gems grow. It plays on this device's own
// account, without a server, and gives it more than it begins with.

#include "core/FComponent.h"

class UIGrowthGallery : public FComponent {
  CLASS(UIGrowthGallery, FComponent)

  void OnClick_Open(const std::string& screen);       // for the last thing of each kind
  void OnClick_OpenGrown(const std::string& screen);  // for the first one, at its highest level
  OPERATIONS(OnClick_Open, OnClick_OpenGrown)

  void onFrame() override;  // begins once the account is there

 private:
  bool isRich_ = false;
};
