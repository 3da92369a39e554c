/*
 * Rewinds or restarts the tweens of a whole branch of objects, which is made active first.
 */
#include "core/widgets/tweens.h"

namespace GameSupport {

void TweenerReset(SceneObject* o) {
  if (!o) return;
  o->setActive(true);
  for (Tween* tween : o->getAllInChildren<Tween>()) tween->rewind();
}

float TweenerPlay(SceneObject* o) {
  if (!o) return 0;
  o->setActive(true);
  for (Tween* tween : o->getAllInChildren<Tween>()) tween->restart();
  // The longest duration, not the sum, since all were started together; 0 if there are none.
  return GetMaxTweenerDuration(o);
}

float GetMaxTweenerDuration(const SceneObject* o) {
  float longest = 0;
  if (o)
    for (const Tween* tween : o->getAllInChildren<Tween>()) longest = std::max(longest, tween->duration);
  return longest;
}

}  // namespace GameSupport
