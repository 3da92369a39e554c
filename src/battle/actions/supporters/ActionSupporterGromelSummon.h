#pragma once
// ActionSupporterGromelSummon: calls a minion for each enemy that burns. They fight for 20 seconds, and so
// long the supporter can do nothing else. They are made once it is known how many enemies there can be.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterGromelSummon : public ActionSupporterSkillBase {
  CLASS(ActionSupporterGromelSummon, ActionSupporterSkillBase)
  ActionSupporterGromelSummon() { actionCommand = eActionCommand::SupporterGromelSummon; }

  void LoadAfterEnemyMgrInit() override;
  void OnCancel() override;

 protected:
  void Begin() override;
  Routine Run() override;

 private:
  void StartSummon(int32_t minionCount);
  void Appear(PlayerMinion& minion, const Vec3& center);
  float Vanish();  // gives the seconds that it takes
  void AllMinionDeactivate();

  std::vector<Ref<PlayerMinion>> mListMinion;
};
