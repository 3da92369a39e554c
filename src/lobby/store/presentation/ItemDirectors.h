#pragma once
// The things that the scenes of growth are about. Each scene is made anew, and gets its thing before it
// plays.

#include "battle/cutscene/steps.h"
#include "lobby/store/presentation/ThingOnShow.h"
#include "state/records/equipment.h"

// A thing that is fully grown: as it was, and as it is from now on.
class ItemChangeDirector : public Component {
  CLASS(ItemChangeDirector, Component)

  Ref<ThingOnShow> kBefore, kAfter;
  FIELDS(kBefore, kAfter)

  void InitWeapon(const WeaponData& weapon);
  void InitCard(const CardData& card);
};

// A thing that is awakened. Parts of the scene may belong to one kind alone, see ActiveItemByType.
class ItemWakeUpDirector : public PresentedItem {
  CLASS(ItemWakeUpDirector, PresentedItem)

  Ref<ThingOnShow> kThing;
  float kDelayShowPopup = 1;  // seconds until the result lies over it
  FIELDS(kThing, kDelayShowPopup)

  void InitWeapon(const WeaponData& weapon);
  void InitCard(const CardData& card);
  void InitGem(const GemData& gem);
};
