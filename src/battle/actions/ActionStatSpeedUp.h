#pragma once
// ActionStatSpeedUp: lets a unit hold its armour for a moment while its speed rises.

#include "battle/actions/ActionBase.h"

class ActionStatSpeedUp : public ActionBase {
  CLASS(ActionStatSpeedUp, ActionBase)
  ActionStatSpeedUp() { actionCommand = eActionCommand::StatSpeedUp; }
};
