#pragma once
// SoftPicture: a picture that can be out of focus, as what lies behind people is while one looks at them.

#include "engine/ui/sprite.h"

namespace engine {

class SoftPicture : public Picture {
  CLASS(SoftPicture, Picture)

  float blur = 0;  // 0 is sharp; at 1 only the colours of large shapes are left
  FIELDS(blur)

  void draw(Canvas& canvas, const Color& color) const override;
};

}  // namespace engine
