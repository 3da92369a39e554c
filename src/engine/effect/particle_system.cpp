/*
 * Turns scaled game time into the seconds that an effect has played, and keeps the marks for
 * stopping and clearing on that same scale. begin() resets them, and onFrame() adds up the seconds
 * so far, so that played() applies the present speed just to the time since then.
 */
#include "engine/effect/particle_system.h"

#include <algorithm>

#include "engine/time/time.h"
#include "engine/timeline/timeline_player.h"

namespace engine {

REGISTER_CLASS(ParticleSystem)

template <class Act>
void ParticleSystem::forEach(bool withChildren, Act&& act) {
  if (!withChildren) return act(*this);
  object()->forEachBelow(staticClass(), false, [&](Component& c) { act(static_cast<ParticleSystem&>(c)); });
}

void ParticleSystem::begin() {
  static uint32_t begun = 0;
  playedBefore_ = 0;
  since_ = time::now();
  clearedAt_ = -1;
  stoppedAt_ = kNever;
  held_ = false;
  // Counts from 1, since showAt() uses 0 for its repeatable picture.
  seed_ = ++begun;
}

void ParticleSystem::play(bool withChildren) {
  forEach(withChildren, [](ParticleSystem& system) {
    if (system.isShown()) system.begin();
  });
}

void ParticleSystem::stop(bool withChildren) {
  // The earlier moment wins, so a second stop() changes nothing.
  forEach(withChildren,
          [](ParticleSystem& system) { system.stoppedAt_ = std::min(system.stoppedAt_, system.played()); });
}

void ParticleSystem::clear(bool withChildren) {
  forEach(withChildren, [](ParticleSystem& system) { system.clearedAt_ = system.played(); });
}

void ParticleSystem::showAt(float seconds, bool withChildren) {
  forEach(withChildren, [seconds](ParticleSystem& system) {
    // Must come first, as begin() would undo the settings below.
    system.begin();
    system.held_ = true;
    system.playedBefore_ = seconds;
    system.seed_ = 0;
  });
}

bool ParticleSystem::isPlaying() const { return isShown() && played() < lastBirth(); }

double ParticleSystem::played() const {
  if (!isShown()) return 0;
  return held_ ? playedBefore_ : playedBefore_ + (time::now() - since_) * speedAt(*object());
}

double ParticleSystem::lastBirth() const {
  return loop ? stoppedAt_ : std::min<double>(stoppedAt_, duration);
}

void ParticleSystem::onFrame() {  // a speed that changes counts from here on
  // played() still reads the old `since_`, so this has to come before the line that moves it.
  playedBefore_ = played();
  since_ = time::now();
}

float ParticleSystem::speedAt(const SceneObject& object) {
  float speed = 1;
  for (const SceneObject* o = &object; o; o = o->parent()) {
    if (const auto* system = o->get<ParticleSystem>()) speed *= system->speed;
    if (const auto* timeline = o->get<TimelinePlayer>(); timeline && timeline->isPlaying())
      speed *= timeline->speed;
  }
  return std::max(speed, 0.0f);
}

}  // namespace engine
