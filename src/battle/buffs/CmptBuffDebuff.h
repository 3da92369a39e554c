#pragma once
// CmptBuffDebuff: runs the buffs and debuffs of its unit. One effect runs for each id; a second event of that
// id adds a stack or takes its place. What an effect changed is as before when it ends, however it ends.
//
// Some effects repeat: they come back some time after their end, until somebody removes them by force. All
// operations that remove several do so.
//
// What the effects do lies in effects/: an event's row there names its class.

#include <functional>

#include "battle/events/battle_events.h"
#include "battle/unit/movement.h"

struct sActiveIconInfo;
struct sExecute;

class CmptBuffDebuff : public CmptBase {
  CLASS(CmptBuffDebuff, CmptBase)

  bool Unused = false;  // it takes no effects

  // callbackOnEnd comes when the effect is gone; never when it was refused or only added a stack.
  virtual void Execute(const std::shared_ptr<BuffEvent>& evt, Callback<void()> callbackOnEnd = {});

  // --- What runs, in the order of its coming
  bool IsExecution(eEventType eventType) const;
  bool HasBuff() const;
  bool HasDebuff() const;
  bool HasDebuff(eEventType eventType) const;
  bool HasBuffIcon(eBuffIconType bufficon) const;
  int32_t GetCount(eBuffDebuffType type) const;
  std::shared_ptr<sExecute> FindBuffDebuffByFuncTypeOrNull(eBOFuncType funcType, int32_t exceptId) const;
  std::shared_ptr<sExecute> FindBuffDebuffByIdOrNull(int32_t id) const;
  std::shared_ptr<sExecute> FindLastOrNull(eEventType eventType) const;

  // --- Ending it
  // With manualHideEff what is seen of it plays on. With forceRemove it doesn't repeat, also when it was just
  // waiting to do so.
  void RemoveExecute(int32_t id, bool manualHideEff, bool forceRemove);
  void Clear();
  void ClearAllRepeat();
  void ClearAllBuff();
  void ClearAllDebuff();
  void RemoveBuff(int32_t num, bool checkDuration);  // the first ones; only those that end by themselves
  void RemoveDebuff(int32_t num, bool withRemoveIncapable);  // being stunned counts as the first one
  void RemoveDebuff(eEventType eventType);
  void RemoveDebuffById(int32_t id);
  void RemoveSuperArmorBuff(int32_t exceptId);
  void RemoveSpeedUpBuff();

  // Of some by chance, with their icons; it ends at the first one without.
  void AddDebuffDuration(int32_t buffType, int32_t count, float add);

 private:
  using ExecutePtr = std::shared_ptr<sExecute>;
  using Executes = std::vector<ExecutePtr>;
  using Condition = std::function<bool(const sExecute&)>;

  bool IsRefused(const BuffEvent& evt) const;
  float ReducedTime(const BuffEvent& evt) const;  // by which a debuff is shorter
  std::shared_ptr<sActiveIconInfo> ShowOwnerBuffDebuffIcon(const BuffEvent& evt) const;
  void HideIcon(const sExecute& execute) const;
  void Overlap(sExecute& execute, const BuffEvent& evt) const;
  bool HasHeavierArmor(const BuffEvent& evt) const;
  ExecutePtr Find(const Condition& condition) const;
  void Remove(const ExecutePtr& execute, bool manualHideEff, bool forceRemove);
  void RemoveFirst(int32_t num, const Condition& condition);
  void RemoveAll(const Condition& condition);  // and those that wait

  static Routine Run(Ref<CmptBuffDebuff> buffs, ExecutePtr execute);
  static Routine WaitRepeatAndExecute(Ref<CmptBuffDebuff> buffs, ExecutePtr execute);

  // Their routines run on the world and end when they find themselves no longer here.
  Executes mDicExecute;
  Executes mDicExecuteRepeat;  // waiting; none whose id runs
};
