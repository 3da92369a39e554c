#pragma once
// ThrowObj: a target of the shooting gallery. It waits in its pool, hidden, is perhaps shown beside its
// thrower, and then flies along a ThrowBezier, faster and faster. It ends as a hit, or as a miss at the end
// of its way; the ThrowingManager hears of both.

#include "assets/tables/battle_sheets.h"
#include "core/prelude.h"

// How targets sound, by their EffectType. A miss has the same name with "_Failed" behind it.
ENUM(eThrowSoundType, int32_t, Balloon = 0, Balloon2 = 1, Ball = 2, Ball2 = 3)

// A way through the air, from a thrower's hand to the player.
class ThrowBezier : public Component {
  CLASS(ThrowBezier, Component)

  Ref<SceneObject> kStartPos, kHeightPos, kEndPos;
  FIELDS(kStartPos, kHeightPos, kEndPos)

  // From 0 to 1, and beyond. The one in the middle pulls half as hard again as it would in a usual curve,
  // away from the zero of the world.
  Vec3 GetPoint(float t) const;
};

class ThrowObj : public Component {
  CLASS(ThrowObj, Component)
  using Row = sheets::MiniGameShoot::Param;

  float kRotationSpeed = 10;  // in the end, in degrees for each 60th of a second
  FIELDS(kRotationSpeed)

  std::string Model;  // whose pool it belongs to

  // Both show nobody: whoever calls them does. The row must outlive the flight.
  void ShowThrow(const ThrowBezier& curve);
  void ShotThrow(const ThrowBezier& curve, const Row& row, float speedFlag);
  bool IsThrowing() const { return bisThrowing; }
  void FireThrowObj();  // it is hit. One that has never flown counts for nothing

  void onFrame() override;

 private:
  void Miss();
  void PlaySound(std::string_view suffix) const;

  Ref<const ThrowBezier> _throwBezier;
  const Row* _throwObjInfo = nullptr;  // of its present or last flight
  bool bisThrowing = false;
  float fTime = 0;         // how far along its way
  float _originSpeed = 0;  // of that, a second
};
