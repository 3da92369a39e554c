#pragma once
// UIStroyPopup: the visual novel: figures in front of painted or real places, and what they say.
//
// Lies in the lobby and in battles. ScenarioMgr::Open shows it; the rows of the story tell the rest.

#include "battle/world/camera/camera_settings.h"
#include "lobby/scenario/StoryScreen.h"
#include "lobby/scenario/UIStoryCharUnit.h"

class InGameCamera;

class UIStroyPopup : public StoryScreen {
  CLASS(UIStroyPopup, StoryScreen)

  Ref<SceneObject> kCharRoot;  // below a ModelGroup
  Ref<Picture> kColorFilter;   // multiplies the picture's colours
  FIELDS(kCharRoot, kColorFilter)

  void InitComponent() override;
  void OnClick_ExitBtn() override;
  bool IsBackButton() override { return false; }
  bool Leave(bool /*isHome*/) override { return false; }
  void onHidden() override;
  void onFrame() override;

 protected:
  using StoryScreen::Leave;
  const StoryStyle& Style() const override;
  void Run(const ScenarioParam& row, StoryStep& step) override;
  void Clear() override;
  SceneObject* Actor(const std::string& key) override;
  float Say(const ScenarioParam& row, size_t index, const std::string& file) override;
  bool MovesMouths(const ScenarioParam& row) override;
  void StopVoices() override;
  void OnPlaceChanged() override;

 private:
  void LoadFigures();
  UIStoryCharUnit* Find(const std::string& key) const;
  std::vector<UIStoryCharUnit*> FindAll(const std::string& keys) const;
  void RePosition();

  // --- Commands
  void ShowFigures(const ScenarioParam& row, StoryStep& step);
  void SetFigure(const ScenarioParam& row, StoryStep& step);
  void FadeFigure(const ScenarioParam& row, StoryStep& step);
  void ShadeFigures(const ScenarioParam& row, StoryStep& step);
  void TurnFigure(const ScenarioParam& row, StoryStep& step);
  void ScaleFigure(const ScenarioParam& row, StoryStep& step);
  void ArmFigure(const ScenarioParam& row, StoryStep& step);
  void RaiseFigures(const ScenarioParam& row, StoryStep& step);
  void MoveFigure(const ScenarioParam& row, StoryStep& step);
  void ShakeFigure(const ScenarioParam& row, StoryStep& step);
  void FadeInPlace(const ScenarioParam& row, StoryStep& step);
  void FadeOutPlace(const ScenarioParam& row, StoryStep& step);
  void LookAtStage(const ScenarioParam& row, StoryStep& step);
  void BlurStage(const ScenarioParam& row, StoryStep& step);
  void WaitForTalk(const ScenarioParam& row, StoryStep& step);
  void HideTalk(const ScenarioParam& row, StoryStep& step);
  void PulseColor(const ScenarioParam& row, StoryStep& step);

  // --- The stage's camera, which the story may borrow
  void BorrowCamera();
  void SetInGameCameraPos(const std::string& text);
  void GiveCameraBack();

  // In the order of the rows that load them, which is also that of their depths.
  std::vector<std::pair<std::string, Ref<UIStoryCharUnit>>> m_dicStoryUnits;
  struct Pulse {
    Color color;
    float length = 0;  // seconds of one
    float left = 0;    // of all
  } pulse_;
  struct View {
    eCameraMode mode;
    sFixedSetting fixed;
    float fieldOfView;
  };
  std::optional<View> view_;  // before the story looked elsewhere
};
