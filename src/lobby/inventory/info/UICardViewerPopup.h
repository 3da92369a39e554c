#pragma once
// UICardViewerPopup: a card's picture as large as the screen. Two fingers move it and bring it nearer, and a
// button lays it on its side for a phone held upright.

#include "core/FComponent.h"
#include "engine/ui/button.h"
#include "engine/ui/sprite.h"

class UICardViewerPopup : public FComponent {
  CLASS(UICardViewerPopup, FComponent)

  NESTED_ENUM(eViewerType, int32_t, Horizontal = 0, Vertical = 1)

  Ref<Picture> kCardTex;
  Ref<Button> kBackBtn, kRefeshBtn;               // the second one changes the type
  Ref<Sprite> kRefeshHorSpr, kRefeshVerSpr;       // the type that is shown
  Ref<SceneObject> kHorBackRoot, kHorRefeshRoot;  // where the buttons lie
  Ref<SceneObject> kVerBackRoot, kVerRefeshRoot;
  FIELDS(kCardTex, kBackBtn, kRefeshBtn, kRefeshHorSpr, kRefeshVerSpr, kHorBackRoot, kHorRefeshRoot,
         kVerBackRoot, kVerRefeshRoot)

  void InitCardViewer(int32_t tableid, bool wakeup);  // and opens it; a card without a row has no picture

  void OnClick_RefeshBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_RefeshBtn, OnClick_BackBtn)

  void onFrame() override;

 private:
  void SetViewerType(eViewerType type);
  void MoveCardTex();

  eViewerType type_ = eViewerType::Horizontal;
  float scale_ = 1;
};

class CardViewer {
 public:
  // Fully grown cards have a second picture.
  static UICardViewerPopup* ShowCardPopup(int32_t tableid, bool wakeup);
};
