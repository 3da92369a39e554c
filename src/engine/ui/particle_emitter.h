#pragma once
// ParticleEmitter: small pictures that fly from its object for as long as the particle system on it or above
// it lasts. Several emitters under one system make one effect: a flash, a ring and sparks.
//
// Where a particle is follows from its age alone, so an effect costs nothing until it is seen. The size as a
// widget is the room that all of it takes: outside of the screen it isn't drawn. Lengths are UI units.

#include <string>

#include "engine/ui/atlas.h"
#include "engine/ui/sprite.h"
#include "engine/ui/widget.h"

namespace engine {

class ParticleEmitter : public Widget {
  CLASS(ParticleEmitter, Widget)

  Ref<Atlas> atlas;
  std::string spriteName;  // without one they are plain squares
  Blend blend = Blend::Add;

  // --- When they come
  int32_t burst = 0;     // at once, whenever the system begins
  float rate = 0;        // a second
  float lifetime = 1;    // seconds
  float variety = 0.3f;  // by what part of it the lifetime, speed and size of some is smaller

  // --- Where they fly
  Vec2 area;             // they start in a rectangle of this size
  float speed = 0;       // a second
  float direction = 90;  // degrees: 0 is right, 90 up
  float spread = 360;    // degrees around the direction
  float drag = 0;        // how fast they lose their speed; 1: two thirds of it in a second
  Vec2 gravity;          // a second, every second

  // --- What they look like
  float size = 20;
  float endSize = 0;
  float spin = 0;              // degrees a second, either way round
  Color endColor{1, 1, 1, 0};  // what their colour is multiplied with by and by

  FIELDS(atlas, spriteName, blend, burst, rate, lifetime, variety, area, speed, direction, spread, drag,
         gravity, size, endSize, spin, endColor)

  void draw(Canvas& canvas, const Color& color) const override;
};

}  // namespace engine
