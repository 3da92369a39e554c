// The rooms that players furnish: scenes on top of the lobby, behind the same door as the facilities.
//
// Whatever is missing on the way there, the player ends in the lobby and never before a shut door.

#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"
#include "engine/object/scenes.h"
#include "lobby/scene/Lobby.h"
#include "lobby/scene/RoomScene.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/friends.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RoomScene)

void Lobby::MoveToRoom(int32_t tableid) {
  if (!IsSameRoom(tableid)) ForceToRoom(tableid);
}
void Lobby::ForceToRoom(int32_t tableid) { restart("room", OpenRoom(tableid)); }

// Leads back to the lobby, unless the player has arrived.
struct Lobby::WayToRoom {
  Ref<Lobby> lobby;
  bool hasArrived = false;
  ~WayToRoom() {
    if (!hasArrived && lobby && !Lifecycle::isTearingDown() && !Lifecycle::isQuitting()) lobby->TurnBack();
  }
};

Routine Lobby::OpenRoom(int32_t tableid) {
  constexpr int32_t kArrived = 32;
  WayToRoom way{this};
  const Ref<LobbyUIManager> screens = LobbyUIManager::Instance();
  const auto* theme = Rows().FindRoomTheme(tableid);
  if (!screens || !theme) co_return;
  const std::string scene = theme->Scene;

  screens->EnableBlockUI(true);  // until the door is shut
  if (!mCurRoomSceneName.empty()) {
    screens->SetPanelType(ePANELTYPE::NULL_);
    CloseRoom();
    co_await nextFrame();  // scenes end between two frames
  }
  while (screens->IsActiveUI("LobbyDoorPopup")) co_await nextFrame();  // it still opens for the last one
  doorIsShut_ = screens->GetUI<UILobbyDoorPopup>("LobbyDoorPopup") == nullptr;
  LobbyDoorPopup::Show({this, &Lobby::StarCloseDoor}, false);
  while (!doorIsShut_) co_await nextFrame();
  screens->EnableBlockUI(false);

  const SceneLoadPtr load = scenes::loadOnTop(scene);
  co_await finished(load);
  if (load->failed()) co_return;
  mCurRoomTableId = tableid;
  mCurRoomSceneName = scene;
  const Ref<RoomScene> room = scenes::findOfType<RoomScene>();
  if (!room) co_return;
  HideRooms();
  Utility::SetActive(LobbyBGRoot, false);  // its light doesn't belong there
  EnableCamera(false);
  room->Init();
  co_await ended(room->start(room->LoadFigures()));
  if (!room) co_return;

  way.hasArrived = true;
  SoundManager::Instance()->PlayUISnd(kArrived);
  screens->HideUI("LobbyDoorPopup", true);
  screens->SetPanelType(GameSupport::IsFriendRoom() ? ePANELTYPE::FIGUREROOM_FREELOOK
                                                    : ePANELTYPE::FIGUREROOM);
}

void Lobby::CloseRoom() {
  mCurRoomTableId = 0;
  const std::string scene = std::exchange(mCurRoomSceneName, {});
  if (!scene.empty()) scenes::unload(scene);
}

void Lobby::TurnBack() {
  account().FriendRoomUserUUID = 0;
  MoveToLobby();
  LobbyUIManager* screens = LobbyUIManager::Instance();
  if (!screens) return;
  screens->EnableBlockUI(false);
  if (screens->IsActiveUI("LobbyDoorPopup")) screens->HideUI("LobbyDoorPopup", true);
  if (screens->PanelType != ePANELTYPE::MAIN) return screens->SetPanelType(ePANELTYPE::MAIN);
  if (!screens->IsActiveUI("MainPanel")) screens->ShowUI("MainPanel", true);  // the door has hidden it
}
