#pragma once
// ActionJumpComboAttack: blows at an enemy that hangs in the air, too. Presses reserve the next one, as on
// the ground; all of them are one run, and the unit hangs where it is until the last one lets it fall.

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/state_machine.h"

class ActionJumpComboAttack : public ActionSelectSkillBase {
  CLASS(ActionJumpComboAttack, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Attack = 0, StartFall = 1, Falling = 2, EndFall = 3, JumpDownAttack = 4)

  std::vector<eAnimation> attackAnimations;
  bool reserved() const { return m_reserved; }
  bool IsLastAttack() const { return m_currentAttackIndex + 1 == count(); }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;  // the button was pressed
  void OnEnd() override;
  void OnCancel() override;

 protected:
  virtual void StartAttack();
  virtual bool IsStartFall() const { return m_currentAttackIndex >= count(); }
  virtual bool ChangeAttackState(bool changeAni);

  State m_state;
  eAnimation m_currentAni = eAnimation::None;
  int32_t m_currentAttackIndex = 0, m_nextAttackIndex = 0;
  bool m_reserved = false;
  Ref<UnitCollider> mTargetCollider;

 private:
  int32_t count() const { return static_cast<int32_t>(attackAnimations.size()); }
  bool IsDown() const;
  void UpdateAttack();
  void Reset();
};
