// What lies behind the lobby's characters: the theme that the player chose, or a picture that he took in a
// room.

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/device/GameScreenShot.h"
#include "lobby/scene/Lobby.h"
#include "lobby/scene/lobby_picture.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

// The picture may be gone by now, or damaged.
void Lobby::CreateLobbyBG() {
  const bool wantsPicture = lobby_picture::IsChosen();
  if (wantsPicture) SetBackGroundWithScreenShot();
  if (!wantsPicture || !picture_) SetBackGround(account().UserData->UserLobbyThemeID);
}

// In the place of the one that is there, which goes in any case.
bool Lobby::Place(std::string_view background) {
  if (LobbyBg) destroy(LobbyBg);
  destroy(picture_);
  LobbyBg = ResourceMgr::CreateFromAssetBundle("room", background);
  if (!LobbyBg) return false;
  LobbyBg->setParent(LobbyBGRoot, false);
  LightOnlyHere(*LobbyBg);
  return true;
}

void Lobby::LightOnlyHere(const SceneObject& place) const {
  if (!lobbyCamera || !lobbyCamera->camera) return;
  for (Light* light : place.getAllInChildren<Light>())
    if (light->layers.empty()) light->layers = lobbyCamera->camera->layers;
}

void Lobby::SetBackGround(int32_t lobbythemeid) {
  const auto* theme = Rows().FindLobbyTheme(lobbythemeid);
  if (!theme || !Place(theme->Prefab)) return;
  PlayMusic(lobbythemeid);
  lobby_picture::Choose(false);
}

void Lobby::PlayMusic(int32_t lobbythemeid) {
  const auto* theme = Rows().FindLobbyTheme(lobbythemeid);
  if (!theme) return;
  bgm_ = theme->Bgm;
  SoundManager::Instance()->PlayBgm(bgm_, 1, true);
}

void Lobby::SetLobbyBG(bool show) {
  if (LobbyBg) LobbyBg->setActive(show);
}

// --- The player's own picture

void Lobby::SetBackGroundWithScreenShot() {
  if (!Place("Room/Art/Lobby/lobby_screen")) return;
  lobby_picture::Choose(true);
  screen_ = LobbyBg->getInChildren<WorldPicture>();
  picture_ = Texture::fromFile(GameScreenShot::LobbyBGFile());
  if (screen_) screen_->texture = picture_;
  FitPicture();

  // A room has music of its own.
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (lobby && (lobby->IsActiveUI("FigureRoomPanel") || lobby->IsActiveUI("FigureRoomFreeLookPanel"))) return;
  PlayMusic(account().UserData->UserLobbyThemeID);
}

// It covers what the lobby's own camera sees, whatever the screen's shape.
void Lobby::FitPicture() {
  constexpr float kAway = 20;  // metres, behind all who stand there
  const Camera* camera = lobbyCamera ? lobbyCamera->camera.get() : nullptr;
  if (!screen_ || !picture_ || !camera || !TfLobbyCamera) return;
  const float high = 2 * kAway * std::tan(camera->fieldOfView * kPi / 360);
  const float shape = static_cast<float>(picture_->width()) / static_cast<float>(picture_->height());
  const float height = std::max(high, high * camera->aspect() / shape);
  screen_->size = {height * shape, height};
  screen_->object()->setWorldPosition(TfLobbyCamera->worldPosition() + TfLobbyCamera->forward() * kAway);
  screen_->object()->setWorldRotation(TfLobbyCamera->worldRotation());
}
