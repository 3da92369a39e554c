#pragma once
// Fog: what is far away fades into its colour, for all cameras that have fog on. Of several the one that was
// shown last holds.

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Fog : public Component {
  CLASS(Fog, Component)

  Color color{0.38f, 0.29f, 0.52f, 0.85f};  // its opacity is what it reaches at the far end
  float from = 14;                          // metres from the camera
  float to = 75;
  FIELDS(color, from, to)

  void onShown() override;
  void onHidden() override;
  static const Fog* present();  // null for none
};

}  // namespace engine
