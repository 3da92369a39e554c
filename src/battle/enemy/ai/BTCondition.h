#pragma once
// BTCondition: asks something of its unit, of whom that goes for, or of chance, and compares it with what the
// file says. It never waits. What doesn't suit the question fails, and so does every question to the dead.

#include "battle/enemy/ai/BTNode.h"
#include "engine/time/clock.h"

class BTCondition : public BTNode {
 public:
  NESTED_ENUM(eOwnerReferenceValue, int32_t, None = 0, CurHp = 1, CurHpPercentage = 2, CurSpPercentage = 3,
              AniSpeed = 4, HasTarget = 5, HasHitTarget = 6, IsTarget = 7, InAttackRange = 8,
              InDoubleAttackRange = 9, IsNoAttack = 10, IsReachTarget = 11, IsState = 12, IsAttacking = 13,
              HasParts = 14, HasAction = 15, CheckDistance = 16, CheckCurrentAction = 17,
              GlobalRandomValue1 = 18, GlobalRandomValue2 = 19, GlobalRandomValue3 = 20,
              GlobalRandomValue4 = 21, GlobalRandomValue5 = 22, LocalRandomValue = 23, IsAttack = 24,
              HasMesh = 25, HasMinion = 26, IsSummoningMinion = 27, IsAllMinionDead = 28, IsHit = 29,
              IsActionPlaying = 30, IsContinuingDash = 31, IsTargetActionPlaying = 32,
              IsTargetAnyAttacking = 33, IsSlow = 34, IsTargetSlow = 35, HasChargingAttack = 36,
              HasHoldingDefBtnAttack = 37, HasRushAttack = 38, HasTeleport = 39, HasAttackDuringAttack = 40,
              IsQuenraChargeComboAttack = 41, HasActiveWeaponSkill = 42, HasSupporterActiveSkill = 43,
              IsRepeatSkill = 44, CheckTimingHoldFrame = 45, UseAttack02 = 46)

  // --- What a file has to say with each question; None: nothing
  enum class Kind { None, Float, Int, Bool, Unit, Command, Text };
  static Kind ValueOf(eOwnerReferenceValue reference);
  static Kind ParamOf(eOwnerReferenceValue reference);
  static bool IsCompared(eOwnerReferenceValue reference);
  static bool Suits(Kind kind, const std::string& text);

  eOwnerReferenceValue m_eOwnerRefValue = eOwnerReferenceValue::None;
  eCompareType m_eCompareType = eCompareType::None;
  std::string m_value;
  std::string m_param;

  Routine Invoke(BTRoot& root) override;

 private:
  friend struct Question;
  bool Holds(BTRoot& root);
  bool Compare(float value) const;
  bool CompareBool(bool value) const;
  DateTime mCheckLocalValueTime_ = clock::utcNow();  // when it rolled last
};
