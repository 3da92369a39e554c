// Pictures of a room: for the album, for the lobby's background, and of the rooms that are kept on the
// device.

#include <filesystem>

#include "engine/store/files.h"
#include "lobby/LobbyView.h"
#include "lobby/PictureAlbum.h"
#include "lobby/room/figure/FigureRoomScene.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

bool FigureRoomScene::ScreenShot() {
  const LobbyUIManager* screens = LobbyUIManager::Instance();
  const auto* album = screens ? screens->GetUI<PictureAlbum>("FigureAlbumPopup") : nullptr;
  if (mMakingScreenShot) return false;
  if (album && album->IsFull()) {
    MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::ALBUM_IS_FULL, {this, &FigureRoomScene::OpenAlbumPopup});
    return false;
  }
  if (GameScreenShot* shots = BeginPicture(false)) shots->OnClick_ScreenShot();
  return true;
}

void FigureRoomScene::OpenAlbumPopup() {
  if (auto* screens = LobbyUIManager::Instance()) screens->ShowUI("FigureAlbumPopup");
}

void FigureRoomScene::SetLobbyBGWithScreenShot() {
  if (mMakingScreenShot) return;
  if (GameScreenShot* shots = BeginPicture(true)) shots->OnSaveScreenShot();
}

// Without anything that only helps to pose. At home the account's heroes stand before it, so that nobody is
// there twice.
GameScreenShot* FigureRoomScene::BeginPicture(bool isForLobby) {
  auto* shots = get<GameScreenShot>();
  if (!shots) return nullptr;
  mMakingScreenShot = true;
  isForLobby_ = isForLobby;
  if (EditType != eEditType::None) ShowAids(false);
  if (isForLobby) ShowHeroes(false);
  return shots;
}

void FigureRoomScene::ShowHeroes(bool show) {
  for (const FigureInfo& info : PlacedFigures())
    if (info->data.Kind() == eContentsPosKind::COSTUME) info->figure->object()->setActive(show);
}

void FigureRoomScene::OnPicture(bool isKept) {
  constexpr int32_t kIsBackground = 3267;
  if (!std::exchange(mMakingScreenShot, false)) return;
  if (EditType != eEditType::None) ShowAids(true);
  if (isForLobby_) ShowHeroes(true);
  if (isKept && isForLobby_) {
    LobbyView::Instance().SetBackGroundWithScreenShot();
    MessageToastPopup::Show(kIsBackground);
  }
  OnPostScreenShot(isKept);
}

// --- Rooms that are kept on the device

std::string FigureRoomScene::ScreenShotFile(int32_t slot) {
  return fillIn("{0}/FigureRoom/LocalSave/{1}/{2:D2}/{2}.png", GameScreenShot::SavePath(),
                account().UserData->UUID, slot);
}

bool FigureRoomScene::SaveScreenShot(int32_t slot) {
  auto* shots = get<GameScreenShot>();
  const std::string png = shots ? encodePng(shots->TakeScreenShot()) : "";
  const std::filesystem::path file = ScreenShotFile(slot);
  std::error_code ignored;  // writing will fail then
  std::filesystem::create_directories(file.parent_path(), ignored);
  return !png.empty() && files::write(file, png);
}
