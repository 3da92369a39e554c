#pragma once
// Tells any story of the game, for whoever writes one.

#include "core/FComponent.h"

class UIStoryGallery : public FComponent {
  CLASS(UIStoryGallery, FComponent)

  void OnClick_Story(int32_t group);
  void OnClick_Card(int32_t id);  // what the collection book shows of it
  void OnClick_Hero(int32_t id);
  OPERATIONS(OnClick_Story, OnClick_Card, OnClick_Hero)
};
