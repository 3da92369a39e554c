#pragma once
// Tells any story of the game, for whoever writes one.

#include "core/FComponent.h"

class UIStoryGallery : public FComponent {
  CLASS(UIStoryGallery, FComponent)

  void OnClick_Story(int32_t group);
  OPERATIONS(OnClick_Story)
};
