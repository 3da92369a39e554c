#pragma once
// RoundPicture: a whole Picture with round corners, so that it fills a card to its edge.

#include "engine/ui/sprite.h"

namespace engine {

class RoundPicture : public Picture {
  CLASS(RoundPicture, Picture)

  float corners = 16;  // their radius, in UI units

  void draw(Canvas& canvas, const Color& color) const override;

  FIELDS(corners)
};

}  // namespace engine
