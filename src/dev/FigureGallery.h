#pragma once
// The place to look at figures on a stage: they turn, play all they can, change face, dress, dye and weapon,
// are tinted, burn away, leave after-images and become reflections, in each light that a picture can have.

#include "core/prelude.h"
#include "engine/model/renderer.h"
#include "engine/render/picture_effects.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_screen.h"

class UIFigureGallery : public UIScreen {
  CLASS(UIFigureGallery, UIScreen)

  struct Figure {
    Ref<SceneObject> figure;
    Ref<SceneObject> weapon, leftWeapon;    // templates; the second one may be missing
    std::vector<Ref<SceneObject>> dresses;  // the whole figure in each of them; the first is the usual one
    FIELDS(figure, weapon, leftWeapon, dresses)
  };
  std::vector<Figure> kFigures;
  std::vector<Ref<SceneObject>> kWeapons;  // templates to try, five at a time
  std::vector<Ref<SceneObject>> kViews;    // where the camera may stand
  std::vector<Ref<PictureProfile>> kProfiles;
  Ref<Material> kDissolve;
  Ref<Look> kReflection;
  Ref<TextInput> kMotion;  // a name that is typed is played
  Ref<Label> kCost;        // of the last picture
  FIELDS(kFigures, kWeapons, kViews, kProfiles, kDissolve, kReflection, kMotion, kCost)

  void OnClick_Motion();  // the next one that the first figure has
  void OnChange_Motion();
  void OnClick_Turn();
  void OnClick_Face();
  void OnClick_Dress();
  void OnClick_Dye();
  void OnClick_Weapon();
  void OnClick_Tint();
  void OnClick_Dissolve();
  void OnClick_View();
  void OnClick_Picture();  // the next profile; after the last one none
  void OnClick_Blur();
  void OnClick_Trail();
  void OnClick_Reflect();
  OPERATIONS(OnClick_Motion, OnChange_Motion, OnClick_Turn, OnClick_Face, OnClick_Dress, OnClick_Dye,
             OnClick_Weapon, OnClick_Tint, OnClick_Dissolve, OnClick_View, OnClick_Picture, OnClick_Blur,
             OnClick_Trail, OnClick_Reflect)

  void onStarted() override;
  void onFrame() override;
  void onLateFrame() override;

 private:
  template <class Change>
  void ForEachMaterial(Change&& change);
  void Play(const std::string& state);
  Routine Dissolve();
  Routine Trail();

  std::vector<Ref<SceneObject>> weapons_;
  size_t dress_ = 0, weapon_ = 0, view_ = 0, picture_ = 0;
  int32_t face_ = 0, dye_ = 0;
  bool turning_ = false, tinted_ = false, reflected_ = false;
};
