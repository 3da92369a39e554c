#pragma once
// Those who can act in stories, as their screens show them: for whoever writes one and wants to know what a
// figure can do. The fields are read as the rows of a story are.

#include "core/FComponent.h"
#include "engine/ui/text_input.h"
#include "lobby/scenario/UIStoryCharUnit.h"

class UIStoryFigureGallery : public FComponent {
  CLASS(UIStoryFigureGallery, FComponent)

  Ref<SceneObject> kCharRoot;
  Ref<TextInput> kFigures;  // "Velsa,Brivet" stand side by side
  Ref<TextInput> kBody;
  Ref<TextInput> kFace;
  FIELDS(kCharRoot, kFigures, kBody, kFace)

  void OnChange_Figures();
  void OnChange_Motion();
  void OnClick_State();  // all talk, listen or stand
  void OnClick_Fade();
  OPERATIONS(OnChange_Figures, OnChange_Motion, OnClick_State, OnClick_Fade)

  void onStarted() override;

 private:
  std::vector<Ref<UIStoryCharUnit>> figures_;
  bool away_ = false;
};
