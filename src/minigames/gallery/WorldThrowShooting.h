#pragma once
// WorldThrowShooting: the shooting gallery. Dorvane stands still, and two people throw targets at her for
// about a minute. It is won with as many points as the stage asks for; a miss costs no life, but begins the
// throws anew.
//
// Its place lies in the scene. What is thrown there is the matter of the ThrowingManager.

#include "minigames/MiniGameWorld.h"

class UIShootingModePanel;

class WorldThrowShooting : public MiniGameWorld {
  CLASS(WorldThrowShooting, MiniGameWorld)

  Ref<SceneObject> kStartTransform;  // where she stands
  float kScoreRate = 0.03f;          // pieces of gold for a point
  FIELDS(kStartTransform, kScoreRate)

  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void EndIntro() override;
  std::span<const OwnEffect> GetOwnEffects() const override;
  void OnTimeUp();  // and nothing flies any more

 protected:
  void ShowClock() override;  // what remains
  void ShowResult(bool won, const GamePrize& prize) override;

 private:
  void GameStart();
  UIShootingModePanel* Panel() const;
};
