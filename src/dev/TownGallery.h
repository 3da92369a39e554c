#pragma once
// The place to come to the facilities and the armory without building them: its button prepares this device's
// own account and leads into the lobby.

#include "core/FComponent.h"

class UITownGallery : public FComponent {
  CLASS(UITownGallery, FComponent)

  void OnClick_Built();  // all rooms at the same level, and things to work with
  OPERATIONS(OnClick_Built)
};
