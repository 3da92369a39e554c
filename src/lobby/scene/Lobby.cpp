/*
 * Puts the account's main character and companions on their stands, decides when they are seen,
 * and passes taps on to them. InitLobby prepares the background and closes the rooms before
 * ChangeMainChar fills the stands through Receive, which leaves each hero hidden. ShowStands then
 * shows or hides them, either as SetShowLobbyPlayer finds right for the open screens or as
 * ShowBgChar is told. The two share mbLockShow, with which a screen keeps its own choice from
 * being overruled.
 */
#include "lobby/scene/Lobby.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/physics/physics.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(Lobby)

// --- Life

void Lobby::onCreated() { LobbyView::Use(this); }

void Lobby::onDestroyed() {
  // Another lobby may have taken over LobbyView by now, and its entry must stay.
  if (&LobbyView::Instance() == this) LobbyView::Use(nullptr);
  destroy(picture_);
}

void Lobby::InitLobby() {
  account().ContinueStage = false;
  account().FriendRoomUserUUID = 0;  // a visit that a lost connection has ended
  CreateLobbyBG();
  MoveToLobby();
  ChangeMainChar();
}

void Lobby::MoveToLobby() {
  // Lifts a lock that a screen has left behind, so that SetShowLobbyPlayer decides again.
  mbLockShow = false;
  CloseRoom();
  HideRooms();
  EnableCamera(true);
  if (lobbyCamera) lobbyCamera->SetCameraType(LobbyCamera::eType::FixedTarget, TfLobbyCamera, false);
}

void Lobby::EnableCamera(bool enable) {
  if (lobbyCamera) lobbyCamera->EnableCamera(enable);
}
void Lobby::EnablePostProcess(bool enable) {
  if (lobbyCamera) lobbyCamera->EnablePostProcess(enable);
}

// --- Who stands there

// The first one without a character leaves those behind it empty, too.
void Lobby::ChangeMainChar() {
  // The old heroes go from all stands first, because the loop below can stop before it reaches the
  // last ones.
  for (sBGCharInfo& stand : ListBGCharInfo)
    if (stand.BGChar) destroy(stand.BGChar->object());
  if (ListBGCharInfo.empty()) return;
  if (const auto main = account().GetMainChar()) Receive(ListBGCharInfo.front(), *main);
  LobbyPlayer::Main = ListBGCharInfo.front().BGChar;

  const std::vector<int64_t>& companions = account().UserData->ArrLobbyBgCharUid;
  // Starts at 1, since the first stand belongs to the main character, whom GetMainChar names. The
  // shorter list sets the end.
  for (size_t i = 1; i < std::min(companions.size(), ListBGCharInfo.size()); ++i) {
    // A 0 leaves just its own stand empty. With 5, 0, 7, 9 saved and 7 not found, stand 1 is
    // passed over, and the break leaves 2 and 3 empty.
    if (companions[i] == 0) continue;
    const auto character = account().GetCharData(companions[i]);
    if (!character || !Receive(ListBGCharInfo[i], *character)) break;
  }
  SetShowLobbyPlayer();
}

// Hidden, until the open screens leave room for it.
bool Lobby::Receive(sBGCharInfo& stand, const CharData& character) {
  LobbyPlayer* hero = GameSupport::CreateLobbyPlayer(character.TableID, &character);
  // Stored before the check, so that a failure leaves null here and not the former hero.
  stand.BGChar = hero;
  if (!hero) return false;
  hero->object()->setActive(false);
  hero->object()->setParent(object());
  hero->SetInitialPosition(stand.Pos, Quat::euler({0, -90, 0}), stand.Scale);
  hero->DressFor(false);
  hero->CharLight_On();
  if (hero->CharLight) hero->CharLight->layers = {stand.Layer};
  Utility::ChangeLayersRecursively(hero->object(), stand.Layer);
  return true;
}

void Lobby::ShowBgChar(bool show, bool lockShow) {
  mbLockShow = lockShow;
  ShowStands(show);
}

void Lobby::ShowStands(bool show) {
  for (const sBGCharInfo& stand : ListBGCharInfo) {
    LobbyPlayer* hero = stand.BGChar;
    // Heroes who are already as wanted are left alone; otherwise each call would run Init again on
    // those in view.
    if (!hero || hero->object()->activeSelf() == show) continue;
    hero->object()->setActive(show);
    if (show) hero->Init(eAnimation::Idle01);
  }
}

// They stand behind the home panel, and behind the two popups that leave room for them.
void Lobby::SetShowLobbyPlayer() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (mbLockShow || !lobby) return;
  const auto& popups = lobby->ActivePopupList();
  // No popup and a null entry at the end of the list both give an empty name, which leaves room.
  const std::string top = popups.empty() || !popups.back() ? "" : popups.back()->object()->name;
  const bool leavesRoom = top.empty() || top == "MenuPopup" || top == "MailBoxPopup";
  ShowStands(lobby->PanelType == ePANELTYPE::MAIN && leavesRoom);
}

void Lobby::ShowLobbyPlayerShadow(bool show) {
  for (const sBGCharInfo& stand : ListBGCharInfo)
    if (stand.BGChar) stand.BGChar->ShowShadow(show);
}

bool Lobby::IsLobbyPlayerShown() {
  return !ListBGCharInfo.empty() && ListBGCharInfo.front().BGChar &&
         ListBGCharInfo.front().BGChar->object()->active();
}

bool Lobby::EnterAnimation() { return LobbyPlayer::Main && LobbyPlayer::Main->EnterAnimation(); }

// --- Taps

LobbyPlayer* Lobby::HeroAt(Vec2 screenPoint) const {
  // Receive moves the whole hero to the stand's layer, so a stand with a layer other than these
  // holds somebody who can't be tapped.
  constexpr uint32_t kHeroes =
      1u << toNumber(eLayer::Player) | 1u << toNumber(eLayer::Enemy) | 1u << toNumber(eLayer::EnemyGate);
  const Camera* camera = lobbyCamera ? lobbyCamera->camera.get() : nullptr;
  if (!camera || !camera->isShown()) return nullptr;
  const Vec3 eye = camera->object()->worldPosition();
  const Vec3 to = camera->screenToWorld({screenPoint.x, screenPoint.y, 1});
  const auto hit = physics::ray(eye, to - eye, physics::kEndless, kHeroes);
  // Only this one hit is looked at: if its object has no LobbyPlayer of its own, the answer is
  // null.
  return hit ? hit->collider->object()->get<LobbyPlayer>() : nullptr;
}

void Lobby::onFrame() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (!input || !input->GetButtonDown(BaseCustomInput::eKeyKind::Select) || input->IsOverUI()) return;
  if (LobbyPlayer* hero = HeroAt(input->GetTouchPos().xy())) hero->Touch();
}
