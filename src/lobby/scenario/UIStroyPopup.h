#pragma once
// UIStroyPopup: the visual novel: figures in front of painted or real places, and what they say.
//
// Lies in the lobby and in battles. ScenarioMgr::Open shows it; the rows of the story tell the rest.

#include "battle/world/camera/camera_settings.h"
#include "lobby/scenario/StagedStory.h"

class InGameCamera;

class UIStroyPopup : public StagedStory {
  CLASS(UIStroyPopup, StagedStory)

  Ref<Picture> kColorFilter;  // multiplies the picture's colours
  FIELDS(kColorFilter)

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

 private:
  // --- Commands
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
