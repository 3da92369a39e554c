#pragma once
// ActionSupporterOndrelSummon: a clone of Ondrel fights for the option's duration, as long as the owner
// lives. The supporter is free again at once.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterOndrelSummon : public ActionSupporterSkillBase {
  CLASS(ActionSupporterOndrelSummon, ActionSupporterSkillBase)
  ActionSupporterOndrelSummon() { actionCommand = eActionCommand::SupporterOndrelSummon; }

  void ForceEnd() { mTimeLeft = 0; }  // it leaves in the next step

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;

 protected:
  void Begin() override;

 private:
  void CreateCloneOndrel();
  static Routine ShowClone(Ref<ActionSupporterOndrelSummon> summon);
  void Appear(const Vec3& place, const Quat& facing);

  Ref<Unit> mCloneOndrel;
  float mTimeLeft = 0;
  RoutineHandle mCrShowClone;
};
