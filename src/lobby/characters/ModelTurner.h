#pragma once
// ModelTurner: on the picture of RenderTargetChar. A drag that begins there turns whoever it shows.

#include "core/prelude.h"

class ModelTurner : public Component {
  CLASS(ModelTurner, Component)
  float rotSpeed = 10;  // degrees a second for each unit of a frame
  FIELDS(rotSpeed)
  void onDrag(Vec2 delta) override;
};
