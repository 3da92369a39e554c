#pragma once
// The place to look at figures on a stage: they turn, play all they can, change face, dye and weapon, are
// tinted and burn away.

#include "core/prelude.h"
#include "engine/model/renderer.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_screen.h"

class UIFigureGallery : public UIScreen {
  CLASS(UIFigureGallery, UIScreen)

  struct Figure {
    Ref<SceneObject> figure;
    Ref<SceneObject> weapon, leftWeapon;  // templates; the second one may be missing
    FIELDS(figure, weapon, leftWeapon)
  };
  std::vector<Figure> kFigures;
  std::vector<Ref<SceneObject>> kViews;  // where the camera may stand
  Ref<Material> kDissolve;
  Ref<TextInput> kMotion;  // a name that is typed is played
  FIELDS(kFigures, kViews, kDissolve, kMotion)

  void OnClick_Motion();  // the next one that the first figure has
  void OnChange_Motion();
  void OnClick_Turn();
  void OnClick_Face();
  void OnClick_Dye();
  void OnClick_Weapon();
  void OnClick_Tint();
  void OnClick_Dissolve();
  void OnClick_View();
  OPERATIONS(OnClick_Motion, OnChange_Motion, OnClick_Turn, OnClick_Face, OnClick_Dye, OnClick_Weapon,
             OnClick_Tint, OnClick_Dissolve, OnClick_View)

  void onStarted() override;
  void onFrame() override;
  void onLateFrame() override;

 private:
  template <class Change>
  void ForEachMaterial(Change&& change);
  void Play(const std::string& state);
  Routine Dissolve();

  std::vector<Ref<SceneObject>> weapons_;
  size_t motion_ = 0, view_ = 0;
  int32_t face_ = 0, dye_ = 0;
  bool turning_ = false, tinted_ = false;
};
