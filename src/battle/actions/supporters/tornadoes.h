#pragma once
// Tornadoes: they throw all enemies up and bring them down fast.

#include <functional>

#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterTornado : public ActionSupporterSkillBase {
  CLASS(ActionSupporterTornado, ActionSupporterSkillBase)

 protected:
  // Asks in each step about those whom it holds, until it is done with all of them. A cut-scene ends it.
  Routine ForEachHeld(std::function<bool(Unit&)> isDone);
  Routine FastFall();
  static bool IsHit(const Unit& unit, ActionHit::eState state);  // and reacts in that way

  Unit::Units mListTarget;
};

// Strikes them down once more as they land, without hurting them, so that they stay there for `value3`
// seconds.
class ActionSupporterPadreaTornado : public ActionSupporterTornado {
  CLASS(ActionSupporterPadreaTornado, ActionSupporterTornado)
  ActionSupporterPadreaTornado() { actionCommand = eActionCommand::SupporterPadreaTornado; }

 protected:
  void Begin() override;
  Routine Run() override;

 private:
  bool SlamWhenLanded(Unit& target);
};

// Stuns them first. Whoever still is after three seconds is thrown up, by a blow that is stronger by
// `value2`.
class ActionSupporterImbrelStunTornado : public ActionSupporterTornado {
  CLASS(ActionSupporterImbrelStunTornado, ActionSupporterTornado)
  ActionSupporterImbrelStunTornado() { actionCommand = eActionCommand::SupporterImbrelStunTornado; }

 protected:
  void Begin() override;
  Routine Run() override;

 private:
  void StartTornado();
};
