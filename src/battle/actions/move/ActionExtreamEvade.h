#pragma once
// ActionExtreamEvade: the perfect evade, that a dash turns into. Time runs slowly, the dash goes on, and each
// character answers in its own way: an UpdateAction of its own waits for ContinueDash and strikes then.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionDash;

class ActionExtreamEvade : public ActionSelectSkillBase {
  CLASS(ActionExtreamEvade, ActionSelectSkillBase)

  virtual void ForceEnd();  // what it left behind ends, too

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void onHidden() override;  // its routines end, and nobody else would give back what they took

 protected:
  virtual Routine ContinueDash();  // until it stands; nothing hurts it and no button helps meanwhile
  virtual bool LocksDirection() const { return true; }
  virtual bool EndsWithDash() const { return false; }  // its animation may go on

 private:
  void Move(const ActionDash& dash);
  void EndDash();
  bool locksButtons_ = false;
};
