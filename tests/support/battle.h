/*
 * Tests set the public fields, and the overrides hand them to the code under test. TestUnit takes
 * its place, activity and bones from the scene object it sits on. TestBattle offers itself through
 * Find while it exists and writes the commands it receives into told.
 */
#pragma once
// A battle as sounds, effects and floating numbers see it, without any battle.

#include <string>

#include "assets/effects/battle.h"

class TestUnit : public BattleUnit {
  CLASS(TestUnit, BattleUnit)

  float hp = 100;
  bool meshShown = true;
  float step = time::kPhysicsStep;
  // Added to the world position as it is, so turning or scaling the object doesn't affect it.
  Vec3 center;  // above its object

  float GetHp() const override { return hp; }
  bool IsActivate() const override { return object()->active(); }
  bool IsMeshShown() const override { return meshShown; }
  float GetStep() const override { return step; }
  Vec3 GetCenterPos() const override { return object()->worldPosition() + center; }
  Vec3 GetColliderCenter() const override { return GetCenterPos(); }
  float GetColliderRadius() const override { return 0.5f; }
  SceneObject* GetBone(std::string_view name) const override { return object()->find(name); }
};

class TestBattle : public BattleWorld {
 public:
  TestBattle() {
    // The callback holds a bare pointer to this battle, so the destructor has to clear it or a
    // later lookup would follow a dangling pointer. A second battle would take over Find from the
    // first.
    Find = Callback<BattleWorld*()>::unowned([this]() -> BattleWorld* { return this; });
  }
  ~TestBattle() { Find = nullptr; }

  eSTAGETYPE stage = eSTAGETYPE::STAGE_MAIN_STORY;
  std::vector<OwnEffect> ownEffects;
  std::vector<Character> characters;
  std::optional<EnemyCounts> enemies = EnemyCounts{.largestGroup = 3};
  bool hasEnded = false;
  bool isCutScene = false;
  Ref<SceneObject> panel;
  // Each entry ends in a space, so order and arguments can be compared as one string, such as
  // "camera screen 7 talk 1.5 ".
  std::string told;  // what it was asked to do

  eSTAGETYPE GetStageType() const override { return stage; }
  std::span<const OwnEffect> GetOwnEffects() const override { return ownEffects; }
  std::vector<Character> GetCharacters() const override { return characters; }
  std::optional<EnemyCounts> GetEnemyCounts() const override { return enemies; }
  bool HasEnded() const override { return hasEnded; }
  bool IsCutScene() const override { return isCutScene; }
  bool IsTest() const override { return false; }
  void PlayCameraAnimation(Clip*) override { told += "camera "; }
  void StopCameraAnimation() override { told += "stop camera "; }
  SceneObject* GetPlayPanel() const override { return panel; }
  void PlayScreenEffect(int32_t effectId) override { told += fillIn("screen {0} ", effectId); }
  void ShowSupporterTalking(float seconds) override { told += fillIn("talk {0:F1} ", seconds); }
  void HideSupporterTalking() override { told += "quiet "; }
};
