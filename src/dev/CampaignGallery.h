#pragma once
// The place to look at what only a server brings: the boards of logins, campaigns, events of many days, the
// faction event and its ranking, and news. It plays on this device's own account; rewards can't be taken
// there.

#include "core/FComponent.h"

class UICampaignGallery : public FComponent {
  CLASS(UICampaignGallery, FComponent)

  void OnClick_Week();
  void OnClick_Mission(int32_t days);
  void OnClick_Month();
  void OnClick_Days(int32_t audience);
  void OnClick_Show(const std::string& screen);
  void OnClick_News();
  OPERATIONS(OnClick_Week, OnClick_Mission, OnClick_Month, OnClick_Days, OnClick_Show, OnClick_News)

  void onFrame() override;  // begins once the account is there

 private:
  bool hasBegun_ = false;
};
