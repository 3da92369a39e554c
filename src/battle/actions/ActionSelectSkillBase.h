#pragma once
// ActionSelectSkillBase: an action that is a skill of a playable character, with its row, its battle options
// and its cool time.
//
// The cool time counts on while the character is away, and stands while the game does. A row may name several
// actions: they form a chain, share all numbers, and only the first one is chosen.

#include "battle/actions/ActionBase.h"

class BOCharSkill;
struct GameTable;
class Player;

class ActionSelectSkillBase : public ActionBase {
  CLASS(ActionSelectSkillBase, ActionBase)

  // --- What it is
  int32_t ParentTableId = -1;
  bool IsNormalAttack = false;
  virtual bool IsCombo() const { return false; }  // its command tells whether it is a normal attack
  bool IsRepeatSkill = false;
  bool SkipBOExecuteOnStart = false;   // it fires its options itself
  bool ExplicitStartCoolTime = false;  // it starts its cool time itself
  std::shared_ptr<::BOCharSkill> BOCharSkill;
  float GetValue1() const { return mValue1; }
  float GetValue2() const { return mValue2; }
  float GetValue3() const { return mValue3; }
  void AddSkillInfo(const sheets::CharacterSkillPassive::Param& row);

  // --- The chain
  int32_t Index = 0;
  Ref<ActionSelectSkillBase> Child;
  bool IsLastSkill = true;
  ActionSelectSkillBase* GetLastChildAction() const;
  void SetChildSkillEndFlag(bool set);

  // --- Cool time, in seconds
  float MaxCoolTime = 0;          // of the row
  float CalcMaxCoolTime = 0;      // what is left of it by the player's effects
  float CoolTime = 0;             // how much of it has passed
  float IncreaseCoolingTime = 0;  // where it begins
  float DecreaseSkillCoolTimeValue = 0;
  float DecreaseSkillCoolTimeValueRatio = 0;
  bool PassingCoolTime = false;
  bool PossibleToUse = true;
  virtual void StartCoolTime();
  virtual void StopCoolTime();
  void DecreaseSkillCoolTime(float ratio);
  virtual bool PossibleToUseInAI();
  virtual bool HasNextChargedBlow() const { return false; }  // a press goes on with its combo

  // --- Asked by buffs that go with it
  bool IsSkillEnd = false;
  bool ForceQuitBuffDebuff = false;
  bool SetAddAction = false;  // an option wants a further attack of it, with these numbers
  float AddActionValue1 = 1;
  float AddActionValue2 = 0;
  float AddActionValue3 = 0;

  virtual void ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile);
  virtual void IncreaseSuperArmorDuration(float addRatio);
  virtual void UpdateMove(float speed);  // walks as the stick leads, while it charges

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void LoadAfterEnemyMgrInit() override;
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  const sheets::CharacterSkillPassive::Param* m_data = nullptr;
  std::shared_ptr<const GameTable> table_;  // that the row lies in
  Ref<Player> mOwnerPlayer;
  float mValue1 = 0, mValue2 = 0, mValue3 = 0;
  Unit::eSuperArmor mLastAtkSuperArmor = Unit::eSuperArmor::None;
  Vec3 mDir;
  void ExecuteStartOptions();  // of its row, and of the weapon in hand
  // Begins on the ground, also out of a run. An evade, a jump and any skill replace it.
  void BindToAttackButton();

 private:
  void EndSkill();
  float ReducedCoolTime() const;
  static Routine UpdateCoolTime(Ref<ActionSelectSkillBase> skill);
  RoutineHandle mCr_;
};
