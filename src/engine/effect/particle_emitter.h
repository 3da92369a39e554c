#pragma once
// ParticleEmitter: small pictures that fly from its object for as long as the particle system on it or above
// it lasts. Several emitters under one system make one effect: a flash, a ring and sparks.
//
// Where a particle is follows from its age alone, so an effect costs nothing until it is seen, and the same
// moment always looks the same. The particles of an emitter share out all directions evenly, and emitters of
// the same name roll the same chances: a white star fits into its golden one.
//
// A particle's life runs through the values of its lists at even distances: "sizes": [0, 1, 0] lets it grow
// and shrink again.

#include <string>
#include <vector>

#include "engine/effect/effect_part.h"
#include "engine/model/mesh.h"

namespace engine {

// Facing turns to the camera, Standing only about the way up. Streak points where it flies. Flat lies on the
// ground of its emitter. A picture's upper edge is in front, or above.
ENUM(ParticleForm, int32_t, Facing, Standing, Streak, Flat)

class ParticleEmitter : public EffectPart {
  CLASS(ParticleEmitter, EffectPart)

  // --- When they come
  int32_t burst = 0;     // at once, whenever the system begins
  float rate = 0;        // a second
  float span = 0;        // seconds for which they come at that rate; 0: as long as the system lasts
  float delay = 0;       // seconds before all of this
  float lifetime = 1;    // seconds
  float variety = 0.3f;  // by what part of it the lifetime, speed, size and spin of some is smaller

  // --- Where they fly
  Vec3 area;             // they start in a box of this size
  float radius = 0;      // and so far from there, the way that they fly
  float speed = 0;       // a second; below 0 they come together
  float direction = 90;  // degrees: 0 is level, to all sides (in the interface to the right), 90 up
  float spread = 360;    // degrees around the direction
  float drag = 0;        // how fast they lose their speed; 1: two thirds of it in a second
  Vec3 drift;            // what they are carried along, a second
  Vec3 gravity;          // a second, every second
  float swirl = 0;       // degrees a second around the way up; not in the interface
  bool inWorld = false;  // they stay behind when their object moves on; drift and gravity are the world's

  // --- What they look like
  ParticleForm form = ParticleForm::Facing;
  std::vector<float> sizes{1, 0};  // the height of their picture
  std::vector<Color> colors{{}, {1, 1, 1, 0}};
  float stretch = 0;  // of a streak: how many seconds of its way it is longer
  float spin = 0;     // degrees a second
  float tilt = 0;     // degrees within which they are turned at first; 360: any way
  Ref<Mesh> mesh;     // in place of a picture: a convex thing, 1 in size

  // --- Pictures that hold several, in rows
  int32_t columns = 1;
  int32_t rows = 1;
  int32_t frame = -1;     // the one that all show; below 0 they run through all of them
  bool anyFrame = false;  // each keeps one by chance

  FIELDS(burst, rate, span, delay, lifetime, variety, area, radius, speed, direction, spread, drag, drift,
         gravity, swirl, inWorld, form, sizes, colors, stretch, spin, tilt, mesh, columns, rows, frame,
         anyFrame)

  void draw(EffectCanvas& canvas) const override;
  float reach() const override;
  void onShown() override;
  void onLateFrame() override;

 private:
  class Swarm;
  struct Place {
    double played;  // by the system
    Affine toWorld;
  };
  Rect frameAt(float part, float chance) const;
  Affine placeAt(double played) const;

  uint32_t salt_ = 0;       // emitters of one system differ
  std::vector<Place> way_;  // where its object was, for particles that stay behind
  uint32_t wayOf_ = 0;      // the system's seed then
};

}  // namespace engine
