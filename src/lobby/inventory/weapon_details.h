#pragma once
// What several screens tell about a weapon: its skill, and the places for gems on it.

#include <span>

#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

// The widgets of a screen for it. It may lack any of them.
struct WeaponSkillWidgets {
  Label* name = nullptr;
  Label* level = nullptr;  // stands behind the name
  Label* description = nullptr;
  Sprite* pointsIcon = nullptr;
  Label* points = nullptr;  // that it costs
};
void ShowWeaponSkill(const WeaponData& weapon, const WeaponSkillWidgets& widgets);

struct GemSlotWidgets {  // one each for a place
  std::span<const Ref<Sprite>> locks;
  std::span<const Ref<Picture>> gems;
  std::span<const Ref<Button>> buttons;
};
void ShowGemSlots(const WeaponData* weapon, const GemSlotWidgets& widgets);

// A touch on a place: the gems to choose from, or what opens it. With `needsGem` only if there is one to put
// in.
void ChooseGem(const WeaponData& weapon, int32_t place, bool needsGem);
