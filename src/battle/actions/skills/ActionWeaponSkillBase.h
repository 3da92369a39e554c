#pragma once
// ActionWeaponSkillBase: the skill of a weapon. A battle option of the weapon names it by its class, starts
// it and gives it the numbers of its row. What the weapon in hand costs is paid at the start; without an
// option the skill ends at once and costs nothing.
//
// Most skills play one animation and end with it. What they cast comes at its cut frame, and never when that
// one isn't before its end.
//
// A new skill is a class "Action" + its command. By default it starts on the ground alone, after no other
// skill, and nobody harms its character meanwhile.

#include "battle/actions/ActionBase.h"
#include "battle/buffs/battle_option_data.h"

class Player;

class ActionWeaponSkillBase : public ActionBase {
  CLASS(ActionWeaponSkillBase, ActionBase)
  ActionWeaponSkillBase();

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  float GetAtkRange() override;

 protected:
  // --- For its kinds
  virtual bool MayBegin() { return true; }  // else it ends, and nothing was paid
  virtual void Begin() {}
  virtual void Cast() {}

  const sBattleOptionData& option() const { return *option_; }  // of the last start; else an empty one
  Ref<Player> mOwnerPlayer;                                     // none for others
  eAnimation mCurAni = eAnimation::None;                        // None for those that play nothing

  // --- What they share
  void ScaleAttacks(float more = 1);  // of its animation: as strong as stored, times the option's value
  void TurnToTarget(bool onlyEnemy);
  void AimAtTarget();       // at the middle of an enemy, who becomes the main target
  void PlayOptionEffect();  // on its character

 private:
  void Pay();
  std::shared_ptr<sBattleOptionData> option_ = std::make_shared<sBattleOptionData>();
};
