#pragma once
// The place to look at the screens of badges, which only a server gives away. It plays on this device's own
// account, without one: requests are agreed to and change nothing.

#include "core/FComponent.h"
#include "lobby/inventory/badges/UIBatchListSlotSlot.h"

class UIBadgeGallery : public FComponent {
  CLASS(UIBadgeGallery, FComponent)

  std::vector<Ref<UIBatchListSlotSlot>> kTeam;  // the arena's
  FIELDS(kTeam)

  void OnClick_Info();
  void OnClick_Tooltip();
  OPERATIONS(OnClick_Info, OnClick_Tooltip)

  void onFrame() override;  // begins once the account is there
};
