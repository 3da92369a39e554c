#pragma once
// UIHoldGauge: fills up under the finger while the player holds a cell of a list.

#include "core/prelude.h"
#include "engine/ui/sprite.h"

class UIHoldGauge : public Component {
  CLASS(UIHoldGauge, Component)

  Ref<Picture> kGaugeTex;
  Ref<Picture> kBGTex;
  FIELDS(kGaugeTex, kBGTex)

  void Show(const Vec3& position, float time);  // in the world; seconds until it is full
  void Hide();

  void onFrame() override;

 private:
  void ShowTime();
  float now_ = 0;
  float max_ = 0;
};
