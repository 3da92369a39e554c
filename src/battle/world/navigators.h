#pragma once
// The arrows on the ground around a character that show the way: to an enemy, a gate or a thing to be
// defended while it isn't in the picture, and to the next area.

#include <vector>

#include "core/prelude.h"
#include "engine/model/renderer.h"

class Player;
class Unit;

// What both have in common: meshes that come and go, and get a colour.
class Navigator : public Component {
  CLASS(Navigator, Component)
  void onCreated() override;

 protected:
  void ShowMeshes(bool show);
  void Paint(const Color& color);
  bool IsOwnerOut() const;         // it lies or is gone
  void Place(const Vec3& target);  // on that side of its owner

  Ref<Player> mOwner;
  Vec3 mRelativePos;  // from its owner, turned to the target

 private:
  std::vector<Ref<Renderer>> mListRenderer_;
};

// Turns red as its enemy is about to strike.
class EnemyNavigator : public Navigator {
  CLASS(EnemyNavigator, Navigator)

  Ref<Unit> Target;
  bool HasTarget() const;
  virtual void Init(Player* owner, const Color& defaultColor, float y);
  virtual void SetTarget(Unit* target);  // none: it hides
  void onPhysicsStep() override;

 private:
  Color mDefaultColor_;
  float untilBlow_ = 0;  // seconds that the turning takes; 0 while nobody strikes
  float turned_ = 0;     // seconds of it that have passed
};

class BattleAreaNavigator : public Navigator {
  CLASS(BattleAreaNavigator, Navigator)

  Vec3 Dest;
  virtual void Init(Player* owner);
  virtual void Show(bool show);
  bool IsShow() const { return leads_; }
  virtual void SetNextBattleArea(const Vec3& pos);
  void onPhysicsStep() override;

 private:
  bool leads_ = false;  // also while it is too near to be seen
};
