#pragma once
// ActionComboAttack: the blows of the attack button. Each blow is a run of its own: a press while one goes on
// reserves the next, which cuts it at its cut frame; without a press it plays to its end, and the next press
// goes on from there.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionComboAttack : public ActionSelectSkillBase {
  CLASS(ActionComboAttack, ActionSelectSkillBase)

  std::vector<eAnimation> attackAnimations;
  FIELDS(attackAnimations)

  int32_t CurrentAttackIndex = 0;  // the next one to play
  bool reserved() const { return m_reserved; }
  virtual bool IsLastAttack() const;
  virtual void RestoreAttackAnimations() { attackAnimations = mOriginalAtkAnis; }
  void ResetComboAttackIndex() { CurrentAttackIndex = m_nextAttackIndex = 0; }
  void ContinueComboAttackIndex();
  bool IsCombo() const override { return true; }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;  // the button was pressed
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override;
  float GetCurAniCutFrameLength() override;

 protected:
  virtual eAnimation GetCurAni();
  virtual void StartAttack();
  virtual void PlayAttack();
  virtual void FaceTarget();

  std::vector<eAnimation> mOriginalAtkAnis;
  eAnimation m_currentAni = eAnimation::None;
  int32_t m_nextAttackIndex = 0;
  bool m_reserved = false;
  Ref<UnitCollider> mTargetCollider;

 private:
  bool GoesOn();
  void GiveBackBehaviours();
  std::vector<std::pair<AniEventPtr, eBehaviour>> mListBehaviour_;  // of blows that knock back for once
};
