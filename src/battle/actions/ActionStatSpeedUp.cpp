/*
 * Registers an action whose own code only sets its command.
 */
#include "battle/actions/ActionStatSpeedUp.h"

REGISTER_CLASS(ActionStatSpeedUp)
