#pragma once
// PortalEntry and PortalExit: the way out of an area of a stage, and where it ends. The area shows both when
// it is won. Whoever touches the entry is led across: put there at once, after a story or a cut-scene, by an
// animation, or in a long jump. The exit then gives the player back its hands, and the old area is gone.

#include "battle/world/camera/camera_settings.h"
#include "core/enums/animation.h"
#include "core/prelude.h"
#include "engine/physics/collider.h"

class BattleArea;
class Director;
class Player;
class PortalExit;

class PortalEntry : public Component {
  CLASS(PortalEntry, Component)

  NESTED_ENUM(EType, int32_t, NONE = 0, SCENARIO = 1, ACROSS = 2, JUMP = 3)
  NESTED_ENUM(EScenarioType, int32_t, SCENARIO = 0, DIRECTOR = 1)
  NESTED_ENUM(EAcrossType, int32_t, DIRECTOR = 0, ANIMATION = 1)

  EType PortalType = EType::NONE;
  EScenarioType ScenarioType = EScenarioType::SCENARIO;  // what comes before
  int32_t ScenarioId = 0;
  std::string ScenarioDirectorPath;
  EAcrossType AcrossType = EAcrossType::ANIMATION;
  Ref<SceneObject> AcrossStartPos;
  eAnimation AcrossAni = eAnimation::None;
  std::string AcrossDirectorPath;               // each hero has one of its own: "Bridge_velsa"
  std::vector<Ref<SceneObject>> ActivePrefabs;  // of the level, that come or go with the crossing
  std::vector<Ref<SceneObject>> DeactivePrefabs;
  CameraChoice Camera;
  float JumpTime = 1;    // seconds in the air
  float JumpWeight = 3;  // the arc is steered by a point so many times as high as its higher end
  FIELDS(PortalType, ScenarioType, ScenarioId, ScenarioDirectorPath, AcrossType, AcrossStartPos, AcrossAni,
         AcrossDirectorPath, ActivePrefabs, DeactivePrefabs, Camera, JumpTime, JumpWeight)

  static inline bool IsAcrossByAniPlaying = false;  // the player crosses by an animation
  bool PortalEntryEnd = false;                      // the player has arrived

  void Init(BattleArea* battleArea, PortalExit* exit);
  void onPhysicsStep() override;  // who stands there already counts, too
  void onTriggerBegin(Collider& other) override;
  void onHidden() override { IsAcrossByAniPlaying = false; }

 private:
  void PlayerOnTrigger(Player& player);
  void TeleportToExitPos();
  void PlayAcrossDirector();
  void EndAcrossDirector();
  void Arrive();
  void TakeHands(bool taken);  // the screen and the camera leave the player to the crossing
  Routine AcrossByAni();
  Routine PlayJumpAction();

  Ref<Player> mPlayer_;
  Ref<BattleArea> mBattleArea_;
  Ref<PortalExit> mExit_;
  Ref<Director> mDirector_;
  bool mbPlayerOnTrigger_ = false;
};

class PortalExit : public Component {
  CLASS(PortalExit, Component)

  bool UseScenario = false;  // behind the crossing
  PortalEntry::EScenarioType ScenarioType = PortalEntry::EScenarioType::SCENARIO;
  int32_t ScenarioId = 0;
  std::string ScenarioDirectorPath;
  CameraChoice Camera;
  FIELDS(UseScenario, ScenarioType, ScenarioId, ScenarioDirectorPath, Camera)

  void Init(BattleArea* battleArea, PortalEntry* entry);
  void Arrive(Player& player);  // also when its trigger wasn't touched
  void onTriggerBegin(Collider& other) override;

 private:
  Routine WaitForPlayer();
  void ExitPortal();
  Ref<Player> mPlayer_;
  Ref<BattleArea> mBattleArea_;
  Ref<PortalEntry> mEntry_;
  bool isLeaving_ = false;
};
