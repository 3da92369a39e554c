#pragma once
// HUDResMgr: the numbers that float over units when they lose or regain life. LoadHUD() makes all of them
// when the battle is set up; none is made later. The battle's screens bring the labels themselves.

#include <vector>

#include "assets/effects/battle.h"
#include "core/Singleton.h"

// A label that is free while it is hidden.
class FloatingText : public Component {
  CLASS(FloatingText, Component)
  bool IsHide = true;
  Ref<BattleUnit> Parent;  // the unit it shows over
};

class DamageText : public FloatingText {
  CLASS(DamageText, FloatingText)
  virtual void ShowDamage(BattleUnit* parent, bool isPlayer, bool critical, int32_t damage) = 0;
  virtual void HideDamage() = 0;
};

class RecoveryText : public FloatingText {
  CLASS(RecoveryText, FloatingText)
  virtual void ShowRecovery(BattleUnit* parent, bool isPlayer, int32_t recovery) = 0;
};

class HUDResMgr : public MonoSingleton<HUDResMgr> {
  CLASS(HUDResMgr, MonoSingleton<HUDResMgr>)

  void LoadHUD();
  void ShowDamage(BattleUnit* owner, bool isPlayer, bool isCritical, int32_t damage);
  void ShowRecovery(BattleUnit* owner, bool isPlayer, int32_t recovery);
  void HideAllDamageText(const BattleUnit* owner);

 private:
  std::vector<Ref<DamageText>> mListDamageText_;
  std::vector<Ref<RecoveryText>> mListRecoveryText_;
};
