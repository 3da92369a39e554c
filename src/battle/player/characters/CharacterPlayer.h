#pragma once
// CharacterPlayer: a character whose buttons lead to actions of its own. Its template names its class, which
// has the character's name; characters.cpp holds them, those with more to tell have a file of their own.
//
// What many of them share is told by rules. These name the classes of actions as content does: for one that
// the character lacks, it does as all others.

#include "battle/player/Player.h"

class ActionDash;

struct CharacterRules {
  std::string_view attack;   // while this runs, it gets the presses of the attack button
  bool strikesInAir = true;  // the attack button follows those who were thrown up
  std::string_view blink;    // what a quick second dash becomes, with an enemy in reach
  bool holdsTiming = false;  // at the right moment the dash button strikes instead
  bool strikesUp = true;     // a swipe on the attack button only throws up; else it does whatever it has
  std::string_view counter;  // a stance that answers hits
  int32_t timingEffect = 0;  // shows the right moment
};

class CharacterPlayer : public Player {
  CLASS(CharacterPlayer, Player)
  explicit CharacterPlayer(const CharacterRules& rules = {}) : rules_(rules) {}

  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
  void onPhysicsStep() override;
  void OnEventAtk() override;
  void OnEventDefence() override;
  void OnEventSpecialAtk() override;

 protected:
  static bool isA(const ActionBase* action, std::string_view className);
  ActionBase* current() const;  // what it does; an idle ends by this
  bool IsUsingSkill() const;    // or its ultimate one
  bool AttackFromDash();        // false when it doesn't dash
  void Blink();                 // or dash
  void StrikeOnSwipe();
  void LockCharge();  // the attack button won't charge in this press
  void WalkOn();      // where the stick is held
  void EndUltimate();

 private:
  bool MayBlink();
  CharacterRules rules_;
};
