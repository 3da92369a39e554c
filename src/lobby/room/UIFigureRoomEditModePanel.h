#pragma once
// UIFigureRoomEditModePanel: poses one figure of a room. The player drags its bones, rings and lights in the
// room itself, see FigureRoomScene; here are the sliders that turn what is selected, its faces and its
// clothes.
//
// Rings and sliders do the same, so only one of them is offered at a time. A slider stands in the middle when
// something else is selected, and its whole way is one turn.

#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "engine/ui/grid.h"
#include "engine/ui/slider.h"
#include "engine/ui/tween.h"
#include "lobby/room/RoomScreen.h"
#include "lobby/room/UIFigureRoomJointLockListSlot.h"

class UIFigureRoomEditModePanel : public RoomScreen {
  CLASS(UIFigureRoomEditModePanel, RoomScreen)

  // What tabAni lists, by RoomAction.Type less 1.
  NESTED_ENUM(eAniType, int32_t, Expression = 0, Motion = 1)
  static constexpr float SLIDER_VALUE_INTERVAL_BY_BTN = 0.01f;

  Ref<FTab> tabAni;
  Ref<FList> listAni;
  Ref<Button> BtnRotate, BtnCloseRotate;  // may be missing
  Ref<SceneObject> RotateSliderObject;    // the sliders
  Ref<Tween> TweenPositionSlider;         // brings them in
  Ref<Slider> SliderXRotate, SliderYRotate, SliderZRotate;
  Ref<Button> BtnLoadCamera;
  Ref<Grid> GridCostume;
  Ref<Button> BtnHair, BtnAccessory, BtnOtherParts, BtnColor;
  Ref<Sprite> SprHairOn, SprAccessoryOn, SprOtherPartsOn;
  Ref<Label> LbColorCount;
  Ref<Sprite> SprColorIcon;
  Ref<SceneObject> DyeObj;  // in place of it, for the player's own dye
  Ref<SceneObject> kTools;  // give way to what the player owns, while something is bought
  FIELDS(tabAni, listAni, BtnRotate, BtnCloseRotate, RotateSliderObject, TweenPositionSlider, SliderXRotate,
         SliderYRotate, SliderZRotate, BtnLoadCamera, GridCostume, BtnHair, BtnAccessory, BtnOtherParts,
         BtnColor, SprHairOn, SprAccessoryOn, SprOtherPartsOn, LbColorCount, SprColorIcon, DyeObj, kTools)

  Ref<UIFigureRoomJointLockListSlot> SelectedJoinHoldSlot;  // of a list of bones, should one be shown

  // --- Turning what is selected
  void OnBtnRotate();
  void OnBtnOpenSlider();
  void OnBtnCloseRotate() { ShowRotateSlideBar(true); }
  void CloseRotateMode();
  void OnSliderXRotate() { Turn(0); }
  void OnSliderYRotate() { Turn(1); }
  void OnSliderZRotate() { Turn(2); }
  void OnBtnXRotateLeft() { Step(0, -1); }
  void OnBtnXRotateRight() { Step(0, 1); }
  void OnBtnYRotateLeft() { Step(1, -1); }
  void OnBtnYRotateRight() { Step(1, 1); }
  void OnBtnZRotateLeft() { Step(2, -1); }
  void OnBtnZRotateRight() { Step(2, 1); }

  // --- The view, the pose, and a picture of them
  void OnBtnSaveCamera();
  void OnBtnLoadCamera();
  void OnBtnSave();
  void OnBtnLoad();
  void OnBtnReset();
  void OnBtnScreenShot();

  // --- Clothes
  void OnBtnHair() { Dress(eCostumeStateFlag::CSF_HAIR); }
  void OnBtnAccessory() { Dress(eCostumeStateFlag::CSF_ATTACH_1); }
  void OnBtnOtherParts() { Dress(eCostumeStateFlag::CSF_ATTACH_2); }
  void OnBtnColor();
  void OnBtnBack() { GoBack(false); }
  OPERATIONS(OnBtnRotate, OnBtnOpenSlider, OnBtnCloseRotate, CloseRotateMode, OnSliderXRotate,
             OnSliderYRotate, OnSliderZRotate, OnBtnXRotateLeft, OnBtnXRotateRight, OnBtnYRotateLeft,
             OnBtnYRotateRight, OnBtnZRotateLeft, OnBtnZRotateRight, OnBtnSaveCamera, OnBtnLoadCamera,
             OnBtnSave, OnBtnLoad, OnBtnReset, OnBtnScreenShot, OnBtnHair, OnBtnAccessory, OnBtnOtherParts,
             OnBtnColor, OnBtnBack)

  // --- For its rows
  int32_t CurrentAction() const;  // of the figure; 0 for none
  void ChangeAction(int32_t action);

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 protected:
  void GoBack(bool isHome) override;

 private:
  bool OnTabAni(int32_t select, SelectEvent type);
  int32_t ActionCount() { return static_cast<int32_t>(actions_.size()); }
  void UpdateAniSlot(int32_t index, SceneObject* row);
  void GetActions();
  void DisableAniUIs();

  void Follow(FigureRoomScene::eTaken taken);
  void TurnByKeys();
  void ShowRotateSlideBar(bool resetSliderValue);
  Slider* SliderOf(size_t axis) const;
  void Turn(size_t axis);
  void Step(size_t axis, int32_t direction);

  void ShowClothes();
  void Dress(eCostumeStateFlag changed);

  eAniType aniType_ = eAniType::Expression;
  std::vector<const GameTable::RoomAction::Param*> actions_;
  std::array<float, 3> applied_{};  // the sliders' values that the figure has followed
  bool areSlidersOpen_ = false;
  struct View {
    Vec3 place;
    Quat rotation;
  };
  std::optional<View> view_;  // that the player has kept
};
