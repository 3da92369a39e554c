#pragma once
// ActionSupporterBrivetDraggedAttack: drags all enemies that are light enough toward the owner, then strikes
// all of them groggy. Each goes the same way, so the crowd keeps its shape; walls stop them.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterBrivetDraggedAttack : public ActionSupporterSkillBase {
  CLASS(ActionSupporterBrivetDraggedAttack, ActionSupporterSkillBase)
  ActionSupporterBrivetDraggedAttack() { actionCommand = eActionCommand::SupporterBrivetDraggedAttack; }

 protected:
  Routine Run() override;

 private:
  float Seize(const Unit::Units& targets);  // gives how far they are to go
  void Drag(Unit& target, float way);
};
