#pragma once
// The place to come to the facilities and the armory: its buttons prepare this device's own account, as
// somebody who has played for a while, and lead into the lobby.

#include "core/FComponent.h"

class UITownGallery : public FComponent {
  CLASS(UITownGallery, FComponent)

  void OnClick_Built();  // all rooms at the same level, and things to work with
  void OnClick_Empty();  // nothing is built yet
  OPERATIONS(OnClick_Built, OnClick_Empty)

 private:
  static void Begin(int32_t level);
};
