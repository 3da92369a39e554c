/*
 * Registers a skill action whose whole behaviour is that of ActionSelectSkillBase.
 */
#include "battle/actions/ActionCounterAttack.h"

REGISTER_CLASS(ActionCounterAttack)
