#pragma once
// StagedStory: a StoryScreen with people in front of its place, whom the rows bring, move, light and let
// speak. The visual novel and the cinema of cards are two of them.
//
// People are figures, and all of a story are there from its beginning. A player may also show pictures, and
// Add them when their row comes.

#include "lobby/scenario/StoryScreen.h"
#include "lobby/scenario/UIStoryCharUnit.h"

class StagedStory : public StoryScreen {
  CLASS(StagedStory, StoryScreen)

  Ref<SceneObject> kCharRoot;  // a ModelGroup
  FIELDS(kCharRoot)

 protected:
  void Tell(int32_t group);
  void Run(const ScenarioParam& row, StoryStep& step) override;
  void Clear() override;
  SceneObject* Actor(const std::string& key) override;
  float Say(const ScenarioParam& row, size_t index, const std::string& file) override;
  bool MovesMouths(const ScenarioParam& row) override;
  void StopVoices() override;
  void OnPlaceChanged() override;

  virtual bool IsPicture(const ScenarioParam& /*row*/) const { return false; }  // whom a CHAR_LOAD names
  void Add(const std::string& key, StoryActor* actor);
  StoryActor* Find(const std::string& key) const;

 private:
  void LoadFigures();
  UIStoryCharUnit* Figure(const std::string& key) const;
  void RePosition();

  // --- Commands. Rows that name nobody who is there do nothing.
  void ShowActors(const ScenarioParam& row, StoryStep& step);
  void SetActor(const ScenarioParam& row, StoryStep& step);
  void FadeActor(const ScenarioParam& row, StoryStep& step);
  void ShadeActors(const ScenarioParam& row, StoryStep& step);
  void TurnActor(const ScenarioParam& row, StoryStep& step);
  void ScaleActor(const ScenarioParam& row, StoryStep& step);
  void ArmFigure(const ScenarioParam& row, StoryStep& step);
  void RaiseActors(const ScenarioParam& row, StoryStep& step);
  void MoveActor(const ScenarioParam& row, StoryStep& step);
  void KeepShaking(const ScenarioParam& row, StoryStep& step);

  // By the key of the row that loads them, in the order of these rows, which is also that of their depths.
  std::vector<std::pair<std::string, Ref<StoryActor>>> actors_;
};
