#pragma once
// The arrows beside a character that show the way: to an enemy, a gate or a thing to be defended, and to the
// next area.

#include "core/prelude.h"

class Player;
class Unit;

class EnemyNavigator : public Component {
  CLASS(EnemyNavigator, Component)

  Ref<Unit> Target;
  bool HasTarget() const;
  virtual void Init(Player* owner, const Color& defaultColor, float y);
  virtual void SetTarget(Unit* target);  // none: it hides

 protected:
  Ref<Player> mOwner;
  Color mDefaultColor;
  Vec3 mRelativePos;  // from its owner, turned to the target
};

class BattleAreaNavigator : public Component {
  CLASS(BattleAreaNavigator, Component)

  Vec3 Dest;
  virtual void Init(Player* owner);
  virtual void Show(bool show) { isShown_ = show; }
  bool IsShow() const { return isShown_; }
  virtual void SetNextBattleArea(const Vec3& pos);

 protected:
  Ref<Player> mOwner;

 private:
  bool isShown_ = false;
};
