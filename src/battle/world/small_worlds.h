#pragma once
// Battles without a stage: the room to practise skills in, and the developers' scene.

#include "battle/world/World.h"

class TrainingroomManager;

// The registry on its own object provides those to practise on.
class WorldTraining : public World {
  CLASS(WorldTraining, World)
  Ref<::TrainingroomManager> TrainingroomManager;
  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  std::string OwnScreen() const override { return "SkillTrainingPanel"; }
};

class WorldTestScene : public World {
  CLASS(WorldTestScene, World)
  bool IsTest() const override { return true; }
  void Init(int32_t tableId, eSTAGETYPE stageType) override;
};
