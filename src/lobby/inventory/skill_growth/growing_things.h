#pragma once
// What the screens of growth tell about the thing that grows.

#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/equipment.h"

struct GrowingThingWidgets {  // a screen may lack any of them
  Picture* picture = nullptr;
  Sprite* grade = nullptr;
  Label* name = nullptr;
};
void ShowGrowingThing(const WeaponData& weapon, const GrowingThingWidgets& widgets);
void ShowGrowingThing(const CardData& card, const GrowingThingWidgets& widgets);
