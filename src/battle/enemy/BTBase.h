#pragma once
// BTBase: the behaviour tree of a unit: it decides what one does whom nobody steers. Every start begins at
// its root.

#include "core/prelude.h"

class BTBase : public Component {
  CLASS(BTBase, Component)

  NESTED_ENUM(eTargetOnStart, int32_t, None = 0, Player = 1, OtherObject = 2)

  bool IsStop = true;
  virtual bool LoadBT(const std::string& name) { return !name.empty(); }  // "AI/name.json" of the bundle "ai"
  virtual void StartBT() { IsStop = false; }
  virtual void StopBT() { IsStop = true; }
  virtual Vec3 GetDirection() const { return {}; }  // where it means to go

  // --- Of its root
  eTargetOnStart targetOnStart = eTargetOnStart::None;  // whom it goes for from the start
  float attackImpossibleTime = 0;                       // seconds after it came in which it doesn't attack
  bool CheckAggro = false;                              // when hurt it turns on its attacker,
  float AggroHpPercentage = 0.6f;                       // with at most this share of its life,
  float AggroEndTime = 3;                               // for so many seconds
};
