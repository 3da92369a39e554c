#include "battle/unit/AniEvent.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

auto AniEvent::LoadEvent(const FileAsset* aniEventFile, const FileAsset* aniSndEventFile) -> bool {
  return {};
}
