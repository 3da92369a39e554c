#pragma once
// The place to look at effects: a hero and a shade in the harbour, and each effect where it belongs.

#include "core/prelude.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

class UIEffectGallery : public UIScreen {
  CLASS(UIEffectGallery, UIScreen)

  struct Effect {
    Ref<SceneObject> effect;
    Ref<SceneObject> place;
    float flies = 0;  // forward, in metres a second
    FIELDS(effect, place, flies)
  };
  std::vector<Effect> kEffects;
  Ref<SceneObject> kHero;
  Ref<SceneObject> kWeapon, kTrail;  // templates
  std::vector<Ref<SceneObject>> kViews;
  Ref<Label> kName;
  FIELDS(kEffects, kHero, kWeapon, kTrail, kViews, kName)

  void OnClick_Next();
  void OnClick_Again();
  void OnClick_Swing();  // the next of the hero's four blows
  void OnClick_Slow();
  void OnClick_View();
  OPERATIONS(OnClick_Next, OnClick_Again, OnClick_Swing, OnClick_Slow, OnClick_View)

  void onStarted() override;
  void onFrame() override;

 private:
  Routine Swing(std::string state);

  std::vector<Ref<SceneObject>> shown_;  // a copy of each effect
  Ref<SceneObject> trail_;
  size_t effect_ = 0, blow_ = 0, view_ = 0;
};
