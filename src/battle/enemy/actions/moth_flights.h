#pragma once
// What the great winged boss does: it climbs, flies to the edge of its place, attacks from there and comes
// back to the middle. On its long ways nobody can hit it.

#include "battle/enemy/ActionEnemyBase.h"

class ActionGraxulFlight : public ActionEnemyAttackBase {
  CLASS(ActionGraxulFlight, ActionEnemyAttackBase)
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  // --- Legs of a flight
  Routine TakeOff(float height);
  Routine FlyTo(Vec3 dest, float speed);  // level, out of reach
  Routine BackToMiddleAndLand();
  void Move(const Vec3& dir, float speed);
  float Turn(const Vec3& dir, float lerp);  // gives what is left of the turn
  Vec3 Here() const { return m_owner->object()->worldPosition(); }
  void Aloft(bool invincible);

  float reach_ = 0;  // metres within which it has arrived
  Vec3 middle_, edge_;
};

class ActionGraxulBreath : public ActionGraxulFlight {
  CLASS(ActionGraxulBreath, ActionGraxulFlight)
  float takeOffDistance1 = 10;
  float takeOffDistance2 = 7;  // that it sinks before it breathes, and climbs afterwards
  FIELDS(takeOffDistance1, takeOffDistance2)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

// Dives across the place to the other side.
class ActionGraxulDownhill : public ActionGraxulFlight {
  CLASS(ActionGraxulDownhill, ActionGraxulFlight)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;

 private:
  Routine Dive(Vec3 dest);
};

// Once, when its wings are gone.
class ActionGraxulBrokenWings : public ActionEnemyBase {
  CLASS(ActionGraxulBrokenWings, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;

 private:
  void EndDirector();
  Ref<Director> m_director_;
  bool m_played_ = false;
};
