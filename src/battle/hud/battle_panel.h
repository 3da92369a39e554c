#pragma once
// What units tell the screens of a battle. They may be missing, as in the lobby.

#include <string>
#include <vector>

#include "core/prelude.h"

class Player;
class Unit;

// The screen of the fight.
class BattlePanel {
 public:
  // --- The boss that is being fought
  virtual void UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) = 0;
  virtual void UpdateTargetShield(float curShield, float maxShield) = 0;
  virtual void ActiveTargetGauge(bool active, Unit* target) = 0;

  // --- Names of skills as they are used; type 0 is a character's, 1 a weapon's, 2 a supporter's
  virtual void ShowSkillName(Unit* owner, const std::vector<std::string>& names, int32_t skillNameType) = 0;
  virtual void UpdateWeaponReferenceBattleOption(int32_t stackCount) = 0;
  virtual void ShowFail() = 0;
  virtual void SetWidgetsAlpha(float /*alpha*/, bool /*includeSkillEff*/) {}
  virtual void PlayScreenEffect(int32_t /*effectId*/) {}  // that goes with an effect of the battle
  virtual void ShowSupporterTalking(float /*seconds*/) {}
  virtual void HideSupporterTalking() {}
  virtual SceneObject* object() const = 0;

 protected:
  ~BattlePanel() = default;
};

// Over a unit: its life, and the icons of what acts on it.
class UIHpBar : public Component {
  CLASS(UIHpBar, Component)
  virtual void Init(Unit* parent) = 0;
  virtual void Show(bool show) = 0;
  virtual void SubHp(float subHp) = 0;
  virtual void AddHp(float addHp) = 0;
};

class UI3DBuffDebuffIcon : public Component {
  CLASS(UI3DBuffDebuffIcon, Component)
  virtual void Init(Unit* parent) = 0;
  virtual void End() = 0;
  virtual void Show(bool show) = 0;
};
