/*
 * Sets up a free camera for the room, driven by mouse or by on-screen stick and buttons depending
 * on the service type, and puts the camera back to normal when the screen is hidden. Button
 * handlers only set climb_ or isFast_; the climbing itself happens in onPhysicsStep. Leaving
 * depends on whose room it is: a visitor goes home, the owner returns to furnishing.
 */
#include "lobby/room/UIFigureRoomFreeLookPanel.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/room/room_ways.h"
#include "rules/friends.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomFreeLookPanel)
SCREEN_LAYOUT(UIFigureRoomFreeLookPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

static LobbyCamera* camera() {
  const FigureRoomScene* room = FigureRoomScene::Instance();
  return room ? room->RoomCamera.get() : nullptr;
}

void UIFigureRoomFreeLookPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UIFigureRoomFreeLookPanel::InitComponent() {
  const bool hasMouse = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam;
  auto* stick = getInChildren<VirtualJoystick>();
  // The stick is optional, so it is tested here and may be handed to the camera as null below.
  if (stick) stick->object()->setActive(!hasMouse);
  for (Button* button : {BtnUp.get(), BtnDown.get(), BtnSpeedUp.get()}) setActive(button, !hasMouse);
  Utility::SetActive(kMouseHint, hasMouse);
  climb_ = 0;
  // Also resets the camera's speed, so a fast flight from an earlier visit doesn't carry over.
  SetSpeed(false);
  if (LobbyCamera* eye = camera()) {
    eye->SetJoystick(hasMouse ? nullptr : stick);
    eye->SetCameraType(hasMouse ? LobbyCamera::eType::Normal : LobbyCamera::eType::Joystick, nullptr, true);
  }
  const FigureRoomScene* room = FigureRoomScene::Instance();
  // There is something to turn only if a figure was selected and still stands in the room.
  Utility::SetActive(kTurnObj, room && room->SelectedFigureInfo && room->SelectedFigureInfo->data.placement);
  ShowFriend();
}

void UIFigureRoomFreeLookPanel::ShowFriend() {
  const bool isVisit = GameSupport::IsFriendRoom();
  Utility::SetActive(kFriendObj, isVisit);
  setActive(kLobbyBGBtn, !isVisit);
  constexpr int32_t kRoomOf = 1535;
  const auto host =
      firstOf(account().CommunityData->FriendList, &FriendUserData::UUID, account().FriendRoomUserUUID);
  // The host may not be in the friend list, in which case the label keeps its text.
  if (isVisit && host) FLocalizeString::SetLabel(kFriendUserDesc, kRoomOf, host->NickName);
}

void UIFigureRoomFreeLookPanel::onHidden() {
  Super::onHidden();
  // While the application quits, the room isn't asked for its camera at all.
  LobbyCamera* eye = AppMgr::IsQuit() ? nullptr : camera();
  if (!eye) return;
  eye->SetJoystick(nullptr);
  eye->SetCameraType(LobbyCamera::eType::Normal, nullptr, true);
}

// --- Moving

void UIFigureRoomFreeLookPanel::onPhysicsStep() {
  // Repeats in each physics step while climb_ isn't 0, which makes a held button climb steadily.
  if (climb_ != 0 && camera()) camera()->MoveVertical(climb_ > 0);
}

void UIFigureRoomFreeLookPanel::OnBtnSpeedUp() { SetSpeed(!isFast_); }

void UIFigureRoomFreeLookPanel::SetSpeed(bool isFast) {
  isFast_ = isFast;
  if (sprSpeedUp) sprSpeedUp->object()->setScale({isFast ? -1.0f : 1.0f, 1, 1});
  if (!camera()) return;
  // Resetting first keeps the factor from piling up: fast is twice the normal speed, however often
  // this is called.
  camera()->ResetSpeed();
  if (isFast) camera()->SpeedUp(2);
}

void UIFigureRoomFreeLookPanel::TurnFigure(int32_t direction) {
  constexpr float kPart = 10.0f / 360;  // of a turn
  // The sign is reversed, so direction 1 turns the figure by -10/360 of a turn, which is 10
  // degrees the negative way round Y.
  if (FigureRoomScene* room = FigureRoomScene::Instance())
    room->RotateSelected(RotateAxis::eType::Y, static_cast<float>(-direction) * kPart);
}

// --- Pictures

void UIFigureRoomFreeLookPanel::OnBtnScreenShot() {
  if (FigureRoomScene* room = FigureRoomScene::Instance()) room->ScreenShot();
}

void UIFigureRoomFreeLookPanel::OnClick_SetLobbyBG() {
  constexpr int32_t kUseThisView = 3266;
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kUseThisView, eTEXTID::OK, eTEXTID::NO,
                    {this, [] {
                       // The room is looked up when the player answers, since it may be gone by
                       // then.
                       if (FigureRoomScene* room = FigureRoomScene::Instance())
                         room->SetLobbyBGWithScreenShot();
                     }});
}

void UIFigureRoomFreeLookPanel::OnBtnVR() { MessageToastPopup::Show(eTEXTID::NOT_READY); }

// --- Leaving

void UIFigureRoomFreeLookPanel::GoBack(bool isHome) {
  if (GameSupport::IsFriendRoom()) {
    // Forgets the host before going home, so that the account no longer points to a friend's room.
    account().FriendRoomUserUUID = 0;
    return RoomWays::GoHome();
  }
  RoomWays::Furnish(isHome);
}
