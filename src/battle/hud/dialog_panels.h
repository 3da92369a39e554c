#pragma once
// Two panels that wait for their use: an offer that ends by itself, and a dialog over the battle.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

// Ten seconds to say yes or no. Either only closes it.
class UIGameContinuePanel : public FComponent {
  CLASS(UIGameContinuePanel, FComponent)

  Ref<Label> lbCounting;
  FIELDS(lbCounting)

  void OnBtnOK() { SetUIActive(false); }
  void OnBtnCancel() { SetUIActive(false); }
  OPERATIONS(OnBtnOK, OnBtnCancel)

  void onShown() override;

 private:
  Routine UpdateCounting();
};

// A line of a dialog, and up to three answers.
class UIGameDialogPanel : public FComponent {
  CLASS(UIGameDialogPanel, FComponent)

  Ref<Widget> sprFade;
  Ref<SceneObject> dialogObject, selectObject, sprTouch;
  Ref<Label> lbDialogName, lbDialogText;
  std::vector<Ref<Button>> btnSelects;
  float rowHeight = 72;
  FIELDS(sprFade, dialogObject, selectObject, sprTouch, lbDialogName, lbDialogText, btnSelects, rowHeight)

  void Show(bool show) { SetUIActive(show); }
  void ShowDialog(bool show);
  void ShowSprFade(bool show);
  void ShowTouch(bool show);
  void ShowSelect(int32_t selectCount, const std::vector<std::string>& texts);  // as many as there are
  void HideSelect();

  void OnSelectText1() { HideSelect(); }
  void OnSelectText2() { HideSelect(); }
  void OnSelectText3() { HideSelect(); }
  OPERATIONS(OnSelectText1, OnSelectText2, OnSelectText3)
};
