#pragma once
// ActionBase: one thing that a unit can do. It lies on the unit or below it, answers to one command and is
// run by an ActionSystem:
//
//   OnStart, the routine UpdateAction, OnEnd           when it comes to its end
//   OnStart, a part of UpdateAction, OnCancel          when it is replaced
//
// Its routine ends with it. What must go on afterwards is started on the unit, or on the World when it must
// survive that, too. A routine that cancels its own action does nothing after that but co_return.
//
// What replaces what stands in the unit's template, in the four lists below. An action without a way to be
// cancelled can't be replaced by any command, not even by a hit.

#include "assets/tables/battle_sheets.h"
#include "assets/tables/characters_sheets.h"
#include "battle/events/battle_events.h"
#include "battle/unit/Unit.h"

using SkillRows = std::vector<const sheets::CharacterSkillPassive::Param*>;
using OptionSetRow = sheets::BattleOptionSet::Param;

class ActionBase : public Component {
  CLASS(ActionBase, Component)

  // --- Set in the template
  std::vector<eActionCommand> conditionActionCommand;      // it only follows these, and ends them
  std::vector<eActionCondition> extraCondition;            // all must hold for it to start
  std::vector<eActionCommand> cancelActionCommand;         // these replace it; hits and skills do anyway
  std::vector<eActionCondition> extraCancelCondition;      // one that holds lets any other replace it
  int32_t cancelDuringSameActionCount = 0;                 // so often it begins anew when it is called again
  bool cancelDuringSameActionByCutFrame = false;           // but not before its animation may be cut
  Unit::eSuperArmor superArmor = Unit::eSuperArmor::None;  // while it runs
  bool DontUse = false;
  FIELDS(conditionActionCommand, extraCondition, cancelActionCommand, extraCancelCondition,
         cancelDuringSameActionCount, cancelDuringSameActionByCutFrame, superArmor, DontUse)

  // --- What it is
  eActionCommand actionCommand = eActionCommand::None;  // set in Init
  int32_t TableId = 0;                                  // the skill's row
  bool IndependentActionSystem = false;                 // it runs beside the others
  bool isJumpAttack = false;
  bool IsCommandCloneAttack2 = false;
  Unit* owner() const { return m_owner; }

  // --- How it goes
  bool isPlaying = false;
  bool isCancel = false;            // its last run was cancelled
  bool SkipConditionCheck = false;  // others; nothing replaces it
  bool SkipShowNames = false;
  float aniLength = 0;  // seconds of its present animation
  Event<> OnStartCallback;
  Event<> OnEndCallback;  // also when it is cancelled

  // --- What follows: a command, RemoveAction to be gone for good, or Nothing
  eActionCommand nextAction = eActionCommand::None;
  ActionParamPtr nextParam;
  void SetNextAction(eActionCommand action, ActionParamPtr param = nullptr);

  // --- For its kind. Each calls the base's first, unless it says why not.
  virtual void Init(int32_t tableId, const SkillRows& listAddCharSkillParam);
  virtual void InitAfterOwnerInit() {}
  virtual void LoadAfterEnemyMgrInit() {}  // once it is known how many enemies there are
  virtual void SetBattleOptionSetParam(const OptionSetRow& /*param*/) {}
  virtual void OnStart(ActionParamPtr param);
  virtual Routine UpdateAction();
  virtual void OnUpdating(ActionParamPtr /*param*/) {}  // its button was pressed again, or it is hit again
  virtual void OnEnd();
  virtual void OnCancel();
  virtual void LookAtTarget(Unit* target);
  virtual float GetAtkRange() { return 0; }
  virtual float GetCurAniCutFrameLength() { return 0; }
  virtual void RemoveEffect() {}

  bool CancelActionDuringSameAction();
  void LookAtTargetByCmptRotate(Unit* target);
  void ChangeConditionActionCommand(eActionCommand curActionCommand, eActionCommand newActionCommand);
  void LoadCameraAni(const std::string& cameraAniName);
  void ChangeCameraAni(Clip* clip) { mCameraAni = clip; }
  void ShowSkillNames(const SkillRows& datas);

 protected:
  Ref<Unit> m_owner;
  ActionParamPtr m_param;
  float m_aniCutFrameLength = 0;  // seconds
  float m_checkTime = 0;          // counted by its routine, from 0 at each start
  bool m_endUpdate = false;       // its routine ends
  int32_t m_curCancelDuringSameActionCount = 0;
  Ref<Clip> mCameraAni;
  AttackEvent mAtkEvt;  // for what it sends
  BuffEvent mBuffEvt;

  // That event anew, from the owner and without numbers. What still runs of the last one keeps its record.
  BuffEvent& NewBuff(eEventSubject subject, eEventType type, eBuffDebuffType kind,
                     EffectManager::eType effType, eBuffIconType icon = eBuffIconType::None);
  // What follows on the battle option that started it; nothing without a follow-up of that timing.
  void CallFollowUp(const sBattleOptionData& option, eBOAddCallTiming timing);

  static Clip* CameraAni(const std::string& name);  // of the characters; null for a missing one

  // Raises the armour; what an earlier raise of this run gave is given back first.
  void RaiseSuperArmor(Unit::eSuperArmor level);
  void RestoreSuperArmor();

  Unit* NearestEnemy() const;
  static void PassEnemies(bool pass);  // the player goes through them, or no more
  void DieNext();                      // what follows when its life is over

  // Steps of 0.02 add up to a little less than they should: whoever waits for a length asks this.
  static bool reached(float time, float length) { return time >= length - 0.0001f; }

 private:
  uint32_t mChangedSuperArmorId_ = 0;
};
