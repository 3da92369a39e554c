#pragma once
// ActionSupporterGromelSummon: calls a minion for each enemy that burns. They fight for 20 seconds, and so
// long the supporter can do nothing else. They are made once it is known how many enemies there can be.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"
#include "battle/player/MinionGroup.h"

class ActionSupporterGromelSummon : public ActionSupporterSkillBase {
  CLASS(ActionSupporterGromelSummon, ActionSupporterSkillBase)
  ActionSupporterGromelSummon() { actionCommand = eActionCommand::SupporterGromelSummon; }

  void LoadAfterEnemyMgrInit() override;
  void OnCancel() override;

 protected:
  void Begin() override;
  Routine Run() override;

 private:
  MinionGroup mListMinion;
};
