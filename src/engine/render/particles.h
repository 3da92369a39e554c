#pragma once
// ParticleSystem: the life of an effect that is made of many small pictures. What it looks like is the
// business of the emitters on and below its object, see ui/particle_emitter.h.
//
// It plays from the beginning whenever its object is shown. The object stays active when the duration is
// over: whoever plays effects takes an active object for a busy one and hides it when it is done with it.

#include "engine/object/component.h"

namespace engine {

class ParticleSystem : public Component {
  CLASS(ParticleSystem, Component)

  float duration = 1;  // seconds of scaled time in which particles come; may be changed while it plays
  bool loop = false;   // begins again after the duration
  FIELDS(duration, loop)

  void play();                             // from the beginning; nothing while it is hidden
  double played() const;                   // seconds since the beginning; 0 while it is hidden
  uint32_t seed() const { return seed_; }  // another one each time it begins

  void onShown() override { play(); }

 private:
  double startedAt_ = 0;
  uint32_t seed_ = 0;
};

}  // namespace engine
