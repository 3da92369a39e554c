#pragma once
// The place to hear the game's sounds, to set their volumes and to see effects of the interface.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"

class UISoundGallery : public FComponent {
  CLASS(UISoundGallery, FComponent)

  Ref<Slider> kMusicVolume;
  Ref<Slider> kEffectVolume;
  Ref<Label> kMusicLabel;  // what plays, and how loud
  Ref<Label> kSoundLabel;  // whether a sound of the interface can be heard
  Ref<SceneObject> kCelebration;
  FIELDS(kMusicVolume, kEffectVolume, kMusicLabel, kSoundLabel, kCelebration)

  void OnClick_PlayMusic();
  void OnClick_StopMusic();
  void OnClick_Confirm();
  void OnClick_Refuse();
  void OnClick_Celebrate();
  void OnClick_ChangeScene();
  void OnClick_Widgets();
  void OnChange_Volume();
  OPERATIONS(OnClick_PlayMusic, OnClick_StopMusic, OnClick_Confirm, OnClick_Refuse, OnClick_Celebrate,
             OnClick_ChangeScene, OnClick_Widgets, OnChange_Volume)

  void onCreated() override;
  void onFrame() override;
};
