/*
 * Moves the particle systems below its object by hand along one common clock. Init sets the clock
 * back, and each physics step advances it and shows every system at that moment.
 */
#include "battle/projectiles/ProjectileParticle.h"

#include "battle/unit/Unit.h"

REGISTER_CLASS(ProjectileParticle)

void ProjectileParticle::onCreated() {
  for (ParticleSystem* system : object()->getAllInChildren<ParticleSystem>())
    m_psMainParticles_.push_back(system);
}

void ProjectileParticle::Init(Unit* owner) {
  m_owner_ = owner;
  m_particleTime_ = 0;
  m_end_ = false;
}

void ProjectileParticle::onPhysicsStep() {
  const ParticleSystem* first = m_psMainParticles_.empty() ? nullptr : m_psMainParticles_.front().get();
  if (!first || m_end_) return;
  const float step = m_owner_ ? m_owner_->fixedDeltaTime() : 0;
  m_particleTime_ += step > 0 ? step : time::kPhysicsStep;
  // The first system decides for all: one that would last longer is cut off with it.
  m_end_ = m_particleTime_ >= first->duration;
  for (ParticleSystem* system : m_psMainParticles_) {
    if (!system) continue;
    system->showAt(m_particleTime_, false);
    if (!m_end_) continue;
    system->stop(false);
    system->clear(false);
  }
}
