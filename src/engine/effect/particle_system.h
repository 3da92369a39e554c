#pragma once
// ParticleSystem: the life of an effect. What it looks like is the business of the emitters, trails and beams
// on and below its object, see effect_part.h.
//
// It plays from the beginning whenever its object is shown, also when it was hidden in the same call. The
// object stays active when the duration is over: whoever plays effects takes an active object for a busy one
// and hides it when it is done with it. None of this needs a picture.
//
// Its time is scaled game time, times the speeds of all systems from its object upward and of the timelines
// that play there. At speed 0 of one of them it stands still, and still plays.

#include <limits>

#include "engine/object/component.h"

namespace engine {

class ParticleSystem : public Component {
  CLASS(ParticleSystem, Component)

  float duration = 1;            // seconds; particles that are to be seen to their end live within it
  bool loop = false;             // begins again after the duration
  float speed = 1;               // of this effect and all below it
  FIELDS(duration, loop, speed)  // all of them may be changed while it plays

  // --- All systems below do the same, hidden ones too, unless it is meant alone.
  void play(bool withChildren = true);   // from the beginning; nothing for one that is hidden
  void stop(bool withChildren = true);   // no new particles come, and those that live finish
  void clear(bool withChildren = true);  // those that live are gone
  // Holds it at a moment: the same one always shows the same picture. play() sets it free.
  void showAt(float seconds, bool withChildren = true);

  bool isPlaying() const;  // particles still come
  double played() const;   // seconds since the beginning; 0 while it is hidden

  // --- For what it is made of
  uint32_t seed() const { return seed_; }           // another one each time it begins
  double firstBirth() const { return clearedAt_; }  // what came up to then is gone
  double lastBirth() const;                         // nothing comes later
  static float speedAt(const SceneObject& object);  // seconds that pass in one of scaled time

  void onShown() override { begin(); }
  void onFrame() override;

 private:
  static constexpr double kNever = std::numeric_limits<double>::infinity();

  template <class Act>
  void forEach(bool withChildren, Act&& act);
  void begin();

  double playedBefore_ = 0;  // seconds until `since_`
  double since_ = 0;         // scaled game time
  double clearedAt_ = -1;    // these two count as played() does
  double stoppedAt_ = kNever;
  bool held_ = false;
  uint32_t seed_ = 0;
};

}  // namespace engine
