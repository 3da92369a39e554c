#pragma once
// PlayerInput: what buttons and events make a character do.
//
// The controller sends an event for each press and each new direction; each has a handler here, which
// commands an action. A character that answers a button in its own way overrides that handler. What it may
// not do now is dropped; a direction comes again when the action has ended.

#include "battle/events/battle_events.h"
#include "battle/player/PlayerLife.h"

class PlayerInput : public PlayerLife {
  CLASS(PlayerInput, PlayerLife)

  bool OnEvent(BaseEvent& evt) override;

  // --- Handlers
  virtual void OnEventInput(BaseEvent& evt);  // a direction
  virtual void OnEventAtk();
  virtual void OnEventDefence();
  virtual void OnEventJump();  // the dash button is held
  virtual void OnEventChargeAtkStart();
  virtual void OnEventChargeAtkEnd();
  virtual void OnEventSpecialAtk();  // a swipe on the attack button
  virtual void OnEventAtkPressStart() {}
  virtual void OnEventAtkTouchEnd() {}
  virtual void OnEventUltimateSkill();
  virtual void OnEventWeaponSkill();
  virtual void UpdateAutoAttack() {}  // in each physics step

  // The dash button, held, leads to a stance now. It waits for that, unless a blow is on its way.
  bool MayTakeStance();

  // --- What they do
  void UseWeaponActiveSkill();
  bool UseSupporterActiveSkill();  // false when it isn't ready
  bool CheckTimingHoldAttack();    // strikes when its animation is at the right moment
  void AddAttack(float atkRatio, int32_t attackCount, int32_t criComboCount, int32_t effID);  // at once

  // --- A duel of buttons with one enemy
  void StartQTE();
  void EndQTE();
  void SetOnlyQTETarget(bool set) { onlyQTETarget = set; }

  // --- Walking by itself; the character that does so overrides the switch
  virtual void SetAutoMove(bool /*on*/) {}

 protected:
  bool IsRightMoment() const;  // of its present animation, for a timed blow
  Routine UpdateFindPath();
  void SendInputAutoEvent();

  bool onlyQTETarget = false;
  InputEvent inputEvent;
  Vec3 inputDir;
  Vec3 beforeInputDir;
  Vec3 autoMoveDest;

 private:
  void OnOptionEvent(BaseEvent& evt);
  void ResetCoolTimeBySp(const BaseEvent& evt);
  void AddMaxHpByOption(const BaseEvent& evt);
  Routine FollowPath(std::vector<Vec3> points);
};
