#pragma once
// What lies along the race and on its screen: pickups, things that go along with the bike, hearts, and the
// sounds of all of it.

#include "core/prelude.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class RaceRider;

// Called like their clips.
ENUM(eRaceSound, int32_t, effect_boost = 0, effect_magnet = 1, get_boost = 2, get_coin = 3, get_magnet = 4,
     get_hp = 5, jump = 6, landing = 7, move = 8, move_line = 9, move_speed = 10, obj_crash = 11,
     obj_destruction = 12)

void LoadRaceSounds();  // until the next scene
void PlayRaceFXSound(eRaceSound raceSnd);
void PlayRaceFXSound(eRaceSound raceSnd, float volume);

// A pickup. While the rider has a magnet, it flies there from nearby.
class RaceItem : public Component {
  CLASS(RaceItem, Component)

  NESTED_ENUM(eRaceItemType, int32_t, coin = 0, magnet = 1, booster = 2, hprecovery = 3)
  eRaceItemType kRaceItemType = eRaceItemType::coin;
  FIELDS(kRaceItemType)

  void Take();  // it is gone, with its sound and effect

  void onFrame() override;
};

// Goes along with something, as far from it as it was at first, and never turns.
class RaceFollowBike : public Component {
  CLASS(RaceFollowBike, Component)

  Ref<SceneObject> kTarget;
  Vec3 kTargetSpeed;  // further away, as this object sees it
  FIELDS(kTarget, kTargetSpeed)

  void onStarted() override;
  void onFrame() override;

 private:
  Vec3 m_localTargetPosition;
};

// The scenery along the road: its children lie behind each other, and those that the rider has passed go on
// ahead.
class RaceRoad : public Component {
  CLASS(RaceRoad, Component)

  float kTileLength = 100;
  FIELDS(kTileLength)

  void onFrame() override;
};

// A life on the screen.
class RaceHP : public Component {
  CLASS(RaceHP, Component)

  Ref<Sprite> kActiveHp;
  FIELDS(kActiveHp)

  void SetHpState(bool state) { setActive(kActiveHp, state); }
};

// Names the speedometer of a scene that has one; nothing moves it yet.
class RacePlayPanel : public Component {
  CLASS(RacePlayPanel, Component)

  Ref<Label> kSpeedLabel;
  Ref<RaceRider> kRider;
  FIELDS(kSpeedLabel, kRider)
};
