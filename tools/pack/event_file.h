#pragma once
// The stored form of event files, which battle/unit/ani_event_fields.h describes.

#include <string>
#include <vector>

#include "battle/unit/ani_event_fields.h"

namespace pack {

struct UnitEvent : AniEventFields {
  std::vector<AniProjectileFields> projectiles;
  std::vector<AniEffectFields> effects;
  std::vector<AniSoundFields> sounds;
  std::vector<AniVoiceFields> voices;
};

struct UnitClip : AniClipFields {
  std::vector<UnitEvent> events;  // by their frames
};

std::string eventBytes(const std::vector<UnitClip>& clips);
std::string soundBytes(const std::vector<UnitClip>& clips);

}  // namespace pack
