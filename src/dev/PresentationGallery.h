#pragma once
// The place to watch what the lobby celebrates: wishes with prizes of all grades, rewards, new heroes, steps
// up. It plays on this device's own account, and gives it what the scenes are about.

#include "core/FComponent.h"

class UIPresentationGallery : public FComponent {
  CLASS(UIPresentationGallery, FComponent)

  void OnClick_Wish(int32_t prizes);  // one of them is rarer than it looks
  void OnClick_Gold();
  void OnClick_Restoration();
  void OnClick_Rewards();
  void OnClick_Hero(int32_t id);
  void OnClick_HeroGrows(int32_t id);
  void OnClick_FullyGrown(const std::string& kind);
  void OnClick_Awake(const std::string& kind);
  OPERATIONS(OnClick_Wish, OnClick_Gold, OnClick_Restoration, OnClick_Rewards, OnClick_Hero,
             OnClick_HeroGrows, OnClick_FullyGrown, OnClick_Awake)

 private:
  void Bring(int32_t prizes);
};
