/*
 * Notes when an effect began and gives each start a new seed, counted across all systems.
 */
#include "engine/render/particles.h"

#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(ParticleSystem)

void ParticleSystem::play() {
  static uint32_t begun = 0;
  startedAt_ = time::now();
  seed_ = ++begun;
}

double ParticleSystem::played() const { return isShown() ? time::now() - startedAt_ : 0; }

}  // namespace engine
