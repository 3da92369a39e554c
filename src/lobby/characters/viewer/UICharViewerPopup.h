#pragma once
// UICharViewerPopup: a character, a monster or a weapon as large as the screen. A drag turns it, one of two
// fingers moves it, a pinch or the wheel brings it nearer, and a button lays the picture on its side for a
// phone held upright. Owned characters show the motions that they know.
//
// It shows the picture of the screen that opened it, see CharViewer.h, and gives all back as it was.

#include "core/FComponent.h"
#include "core/enums/animation.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "lobby/characters/LobbyPlayer.h"
#include "lobby/characters/viewer/CharViewer.h"

class UICharViewerPopup : public FComponent {
  CLASS(UICharViewerPopup, FComponent)

  NESTED_ENUM(eViewerType, int32_t, Horizontal = 0, Vertical = 1)

  // --- Set by the template. Buttons have a place for each type.
  Ref<Button> kBackBtn;
  Ref<SceneObject> VerticalBackBtnPos, HorizontalBackBtnPos;
  Ref<Button> kRefreshBtn;  // changes the type
  Ref<SceneObject> VerticalRefreshBtnPos, HorizontalRefreshBtnPos;
  Ref<Sprite> VerticalRefreshBtnSpr, HorizontalRefreshBtnSpr;  // the type that it leads to
  Ref<SceneObject> kScrolObj;                                  // the motions
  Ref<SceneObject> VerticalScrollBtnPos, HorizontalScrollBtnPos;
  Ref<FList> kScrollList;
  Ref<SceneObject> kCharTexRoot;
  Ref<SceneObject> kTouchObj;  // drags that begin here are for the model
  Ref<Picture> kRewardTex;     // for who has none to lend
  FIELDS(kBackBtn, VerticalBackBtnPos, HorizontalBackBtnPos, kRefreshBtn, VerticalRefreshBtnPos,
         HorizontalRefreshBtnPos, VerticalRefreshBtnSpr, HorizontalRefreshBtnSpr, kScrolObj,
         VerticalScrollBtnPos, HorizontalScrollBtnPos, kScrollList, kCharTexRoot, kTouchObj, kRewardTex)

  void SetVorhal(bool showsMotions) { showsMotions_ = showsMotions; }  // when it opens next
  void InitViewer(const std::string& prevUI, SceneObject* originTexObj, SceneObject* originTexParent);
  void InitWeaponViewer(const std::string& prevUI, SceneObject* originTexObj, SceneObject* originTexParent);
  void CreateCharViewer(const RewardData& costume);
  void PlayAnimation(eAnimation body, eFaceAnimation face);

  void ChangeViewerType();
  void OnClick_RefeshDir() { ChangeViewerType(); }
  void OnClick_ScrollBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_RefeshDir, OnClick_ScrollBtn, OnClick_BackBtn)

  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onFrame() override;
  void onPhysicsStep() override;

 private:
  using Motion = GameTable::LobbyAnimation::Param;
  void Borrow(SceneObject& picture, SceneObject* parent, const ViewedStage& stage);
  void GiveBack();
  void ClearStage();
  void ActionFlagDelay();
  void PlaceButtons();

  void Turn(Vec3 drag);
  void Move(Vec3 drag);
  Vec3 OnPicture(Vec3 drag) const;

  void FindMotions();
  void UpdateMotion(int32_t index, SceneObject* cell);
  int32_t MotionCount() { return static_cast<int32_t>(motions_.size()); }
  Routine DrawWeapon(float delay);
  Routine BackToIdle(float delay);

  // What it changes, as it was before.
  struct Before {
    Ref<Widget> picture;
    Ref<SceneObject> parent;
    size_t order = 0;  // among its siblings: what is above it must stay so, or nobody could press it
    Vec3 place;
    int32_t width = 0, height = 0;
    float cameraSize = 0;
    Vec3 cameraPlace, modelPlace;
    Quat modelRotation;
  } before_;
  ViewedStage stage_;
  bool isWeapon_ = false;
  bool isOpen_ = false;  // it may be used and closed
  eViewerType type_ = eViewerType::Horizontal;

  CharData rewardWearer_;
  std::optional<std::pair<int32_t, int64_t>> replaced_;  // who stood on the stage before a reward

  bool showsMotions_ = false;
  Shared<CharData> chardata_;
  std::vector<const Motion*> motions_;
  eAnimation current_ = eAnimation::None;
};

// UICharViewerListSlot: one of the motions.
class UICharViewerListSlot : public FSlot {
  CLASS(UICharViewerListSlot, FSlot)

  Ref<Sprite> kEmotionSpr, kLockSpr;
  Ref<Label> kNameLabel;
  FIELDS(kEmotionSpr, kLockSpr, kNameLabel)

  void UpdateSlot(bool isLocked, const GameTable::LobbyAnimation::Param& motion);
  void OnClick_PlayAni();
  OPERATIONS(OnClick_PlayAni)

  void onCreated() override;

 private:
  bool isLocked_ = false;
  eAnimation body_ = eAnimation::None;
  eFaceAnimation face_ = eFaceAnimation::None;
};
