#pragma once
// ActionCounterAttack: what counter attacks of playable characters are known by.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionCounterAttack : public ActionSelectSkillBase {
  CLASS(ActionCounterAttack, ActionSelectSkillBase)
};
