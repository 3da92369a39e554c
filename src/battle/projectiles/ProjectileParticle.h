#pragma once
// ProjectileParticle: plays the effect of a projectile in its owner's time, and alike each time. It shows one
// moment after the other; where the owner's time stands still, it goes on in that of the game.

#include "core/prelude.h"
#include "engine/effect/particle_system.h"

class Unit;

class ProjectileParticle : public Component {
  CLASS(ProjectileParticle, Component)

  void Init(Unit* owner);  // from the beginning

  void onCreated() override;
  void onPhysicsStep() override;

 private:
  Ref<Unit> m_owner_;
  std::vector<Ref<ParticleSystem>> m_psMainParticles_;  // all below it; the first one tells how long it takes
  float m_particleTime_ = 0;
  bool m_end_ = false;
};
