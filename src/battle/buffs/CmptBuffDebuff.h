#pragma once
// CmptBuffDebuff: runs the buffs and debuffs of its unit. One effect runs for each id; a second event of that
// id adds a stack or takes its place. What an effect changed is as before when it ends, however it ends.

#include "battle/events/battle_events.h"
#include "battle/unit/movement.h"

class CmptBuffDebuff : public CmptBase {
  CLASS(CmptBuffDebuff, CmptBase)

  bool Unused = false;  // it takes no effects

  virtual void Execute(const std::shared_ptr<BuffEvent>& evt, Callback<void()> callbackOnEnd = {});

  // --- What runs
  bool IsExecution(eEventType eventType) const;
  bool HasBuff() const;
  bool HasDebuff() const;
  bool HasDebuff(eEventType eventType) const;
  bool HasBuffIcon(eBuffIconType bufficon) const;
  int32_t GetCount(eBuffDebuffType type) const;

  // --- Ending it
  void RemoveExecute(int32_t id, bool manualHideEff, bool forceRemove);
  void Clear();
  void ClearAllBuff();
  void ClearAllDebuff();
  void RemoveBuff(int32_t num, bool checkDuration);
  void RemoveDebuff(int32_t num, bool withRemoveIncapable);
  void RemoveDebuff(eEventType eventType);
  void RemoveDebuffById(int32_t id);
  void AddDebuffDuration(int32_t buffType, int32_t count, float add);
};
