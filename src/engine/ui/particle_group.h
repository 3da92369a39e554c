#pragma once
// ParticleGroup: the place of an effect in the interface. The emitters, trails and beams below it are drawn
// in its turn among the widgets, flat, in UI units. It is as large as the room that all of it takes: outside
// of the screen it isn't drawn.

#include "engine/ui/widget.h"

namespace engine {

class ParticleGroup final : public Widget {
  CLASS(ParticleGroup, Widget)

  void draw(Canvas& canvas, const Color& color) const override;
  void onCreated() override;
  void onDestroyed() override;
};

}  // namespace engine
