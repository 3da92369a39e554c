#pragma once
// UIFigureRoomFreeLookPanel: the player walks and flies through a room and takes pictures of it. It is all
// that visitors see of a friend's room, and leads them home.

#include "battle/hud/VirtualJoystick.h"
#include "engine/ui/button.h"
#include "lobby/room/RoomScreen.h"

class UIFigureRoomFreeLookPanel : public RoomScreen {
  CLASS(UIFigureRoomFreeLookPanel, RoomScreen)

  Ref<Button> BtnUp, BtnDown, BtnSpeedUp;  // these and the stick only where there is no mouse
  Ref<Sprite> sprSpeedUp;
  Ref<SceneObject> kFriendObj;  // whose room it is
  Ref<Label> kFriendUserDesc;
  Ref<Button> kLobbyBGBtn;
  Ref<SceneObject> kTurnObj;    // turns the figure that was posed last; may be missing
  Ref<SceneObject> kMouseHint;  // how one flies without them; may be missing
  FIELDS(BtnUp, BtnDown, BtnSpeedUp, sprSpeedUp, kFriendObj, kFriendUserDesc, kLobbyBGBtn, kTurnObj,
         kMouseHint)

  void OnBtnStartMoveUp() { climb_ = 1; }
  void OnBtnStartMoveDown() { climb_ = -1; }
  void OnBtnEndMove() { climb_ = 0; }
  void OnBtnSpeedUp();
  void OnBtnVR();
  void OnBtnMovie() { OnBtnVR(); }
  void OnClickARModeLeftRotBtn() { TurnFigure(1); }
  void OnClickARModeRightRotBtn() { TurnFigure(-1); }
  void OnBtnScreenShot();
  void OnClick_SetLobbyBG();
  void OnBtnBack() { GoBack(false); }
  OPERATIONS(OnBtnStartMoveUp, OnBtnStartMoveDown, OnBtnEndMove, OnBtnSpeedUp, OnBtnVR, OnBtnMovie,
             OnClickARModeLeftRotBtn, OnClickARModeRightRotBtn, OnBtnScreenShot, OnClick_SetLobbyBG,
             OnBtnBack)

  void InitComponent() override;
  void onShown() override;
  void onHidden() override;
  void onPhysicsStep() override;

 protected:
  void GoBack(bool isHome) override;

 private:
  void ShowFriend();
  void SetSpeed(bool isFast);
  void TurnFigure(int32_t direction);

  int32_t climb_ = 0;  // up or down, while a button is held
  bool isFast_ = false;
};
