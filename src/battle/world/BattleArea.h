#pragma once
// BattleArea: a part of a stage in which one is shut in until its waves are beaten. It lies as a child below
// the BattleAreaManager and begins when the player enters its trigger.
//
// In play, an area is hidden, then shown, then entered, then won. Its path effect leads in, its portal leads
// out; both may be missing, and then one walks on.

#include <vector>

#include "battle/scenery/Barricade.h"
#include "battle/world/PathGroup.h"
#include "battle/world/camera/camera_settings.h"
#include "core/prelude.h"

class BattleAreaManager;
class BattleSpawnGroup;
class EnvObject;
class PortalEntry;
class PortalExit;

class BattleArea : public Component {
  CLASS(BattleArea, Component)

  // --- Level data
  Ref<Barricade> kEnterBarricade;
  Ref<Barricade> kExitBarricade;
  Ref<SceneObject> kPathEffect;
  Ref<SceneObject> m_psPathEnd;                        // shown for a moment as one comes in
  std::vector<Ref<BattleSpawnGroup>> kSpawnGroupList;  // its waves
  Ref<SceneObject> center;                             // where a victory is shown, and bosses meet
  std::vector<Ref<SceneObject>> edgePoints;            // to which some withdraw
  std::vector<Ref<EnvObject>> EnvObjects;
  Ref<PortalEntry> portalEntry;
  Ref<PortalExit> portalExit;
  std::vector<Ref<PathGroup>> ListPathGroup;
  CameraChoice Camera;
  FIELDS(kEnterBarricade, kExitBarricade, kPathEffect, m_psPathEnd, kSpawnGroupList, center, edgePoints,
         EnvObjects, portalEntry, portalExit, ListPathGroup, Camera)

  int32_t Index = 0;
  BattleAreaManager* Manager() const { return manager_; }

  void Init(BattleAreaManager* manager, int32_t index);
  void OnBattleArea();   // one may come in
  void Activate();       // and then it is shut
  void ActiveArea();     // counts as entered
  void OffBattleArea();  // it is won
  void Deactivate();     // it was won in an earlier run
  void ShowPortal(bool show);

  BattleSpawnGroup* GetBattleSpawnGroup(int32_t index) const;
  std::vector<Ref<Unit>> GetActiveEnvObjects() const;  // that one can strike
  Vec3 GetCenterPos() const;
  bool HasOpenPortal() const;
  bool IsLeft() const { return portalEntry && !object()->activeSelf(); }  // through its portal
  bool IsPathShown() const { return kPathEffect && kPathEffect->activeSelf(); }

  void onTriggerBegin(Collider& other) override;

 private:
  void DeactivePathEnd();
  Routine Enter();
  Ref<BattleAreaManager> manager_;
  bool _activearea = false;
};

// Tells a story or plays a cut-scene, once, when the player comes by.
class BattleAreaScenario : public Component {
  CLASS(BattleAreaScenario, Component)
  int32_t ScenarioId = -1;
  std::string DirectorPath;  // where there is no story
  FIELDS(ScenarioId, DirectorPath)

  void onTriggerBegin(Collider& other) override;

 private:
  void OnEnd() { object()->setActive(false); }
  bool isPlaying_ = false;
};
