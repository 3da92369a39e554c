#pragma once
// What floats over monsters. EnemyHpBar: the life of an ordinary one, from the first blow on, and its shield.
// BossIcon: the mark of a boss, whose life the screen shows. StrikeSign: a star over whoever is about to
// strike, as long as one can still get away.

#include "battle/hud/battle_panel.h"
#include "engine/effect/world_picture.h"

class Enemy;

class EnemyHpBar : public UIHpBar {
  CLASS(EnemyHpBar, UIHpBar)

  Ref<SceneObject> kBar;  // all that is seen
  Ref<WorldPicture> sprHp;
  Ref<WorldPicture> sprLost;  // runs after it
  Ref<WorldPicture> sprShieldBg, sprShield;
  FIELDS(kBar, sprHp, sprLost, sprShieldBg, sprShield)

  void Init(Unit* parent) override;
  void Show(bool show) override { object()->setActive(show); }
  void SubHp(float subHp) override;
  void AddHp(float addHp) override;
  void UpdateShield(float curShield, float maxShield) override;

  void onShown() override;
  void onLateFrame() override;

 private:
  void SetSprHp();
  Ref<Enemy> parent_;
};

class BossIcon : public UIBoss {
  CLASS(BossIcon, UIBoss)

  Ref<SceneObject> spr;
  FIELDS(spr)

  void Init(Unit* parent) override;
  void Show(bool show) override { object()->setActive(show); }

  void onLateFrame() override;

 private:
  Ref<Enemy> parent_;
};

class StrikeSign : public Component {
  CLASS(StrikeSign, Component)

  Ref<SceneObject> spr;
  FIELDS(spr)

  void Init(Enemy* parent);
  static float SecondsToBlow(const Unit& unit);  // 0: it doesn't strike, or has already

  void onLateFrame() override;

 private:
  Ref<Enemy> parent_;
  float shown_ = 0;  // seconds
};
