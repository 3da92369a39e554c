#pragma once
// All tweens below an object at once, those of hidden parts too. Without an object nothing happens.

#include "core/prelude.h"
#include "engine/ui/tween.h"

namespace GameSupport {

void TweenerReset(SceneObject* o);  // shows it, its tweens at their beginnings
float TweenerPlay(SceneObject* o);  // shows it and starts them anew; the seconds of the longest
float GetMaxTweenerDuration(const SceneObject* o);

}  // namespace GameSupport
