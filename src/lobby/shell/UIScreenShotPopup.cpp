/*
 * Shows one picture in full size and hands its file to the platform's sharing. Both ways in end in
 * Open(), which replaces the owned texture, fits the widget and activates the screen; hiding the
 * screen destroys the texture and lets the album release its GIF. While an album is set and its
 * picture is a GIF, each physics step passes the widget to the album for the current frame.
 */
#include "lobby/shell/UIScreenShotPopup.h"

#include "core/FLocalizeString.h"
#include "core/device/Sharing.h"
#include "core/platform/services.h"
#include "screens/common_screens.h"

REGISTER_CLASS(UIScreenShotPopup)
SCREEN_LAYOUT(UIScreenShotPopup, {.depth = 700, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- The facade

UIScreenShotPopup* ScreenShotPopup::GetScreenShotPopup() {
  using enum common_screens::eSceneType;
  return common_screens::Find<UIScreenShotPopup>("ScreenShotPopup", {Title, Lobby, Stage});
}

void ScreenShotPopup::ShowScreenShotPopup(Texture* tex, const std::string& filePath) {
  // The caller has given the texture away, so without a screen to take it, it has to be destroyed
  // here or it would leak.
  if (UIScreenShotPopup* popup = GetScreenShotPopup())
    popup->InitScreenShotPopup(tex, filePath);
  else
    destroy(tex);
}

void ScreenShotPopup::ShowScreenShotPopup(PictureAlbum* album, const PictureAlbum::Entry& imgInfo) {
  if (UIScreenShotPopup* popup = GetScreenShotPopup()) popup->InitScreenShotPopup(album, imgInfo);
}

// --- The screen

void UIScreenShotPopup::onCreated() {
  SocialNetwork& network = SocialNetwork::Instance();
  if (!network.IsInitialized()) network.Init({});
  Super::onCreated();
}

void UIScreenShotPopup::InitScreenShotPopup(Texture* tex, const std::string& filePath) {
  // isGIF_ may keep its old value, since onPhysicsStep() tests album_ first.
  album_ = nullptr;
  Open(tex, filePath);
}

// The album's cells keep their own small copies of what it shows.
void UIScreenShotPopup::InitScreenShotPopup(PictureAlbum* album, const PictureAlbum::Entry& imgInfo) {
  if (!imgInfo) return;
  album_ = album;
  isGIF_ = imgInfo->IsGIF;
  Open(Texture::fromFile(imgInfo->StillPath()), imgInfo->Path);
}

void UIScreenShotPopup::Open(Texture* tex, const std::string& filePath) {
  // If the same texture comes in again, destroying it would leave the widget with a dead one.
  if (picture_ != tex) destroy(picture_);
  picture_ = tex;
  filePath_ = filePath;
  if (kSrcTexture) {
    kSrcTexture->setTexture(tex);
    // The height stays and the width follows: 1920 by 1080 in a widget 540 high gives 540 * 1920 /
    // 1080 = 960. The max() prevents a division by zero.
    if (tex) kSrcTexture->setWidth(kSrcTexture->height() * tex->width() / std::max(tex->height(), 1));
  }
  SetUIActive(true, true);
}

void UIScreenShotPopup::onPhysicsStep() {
  if (album_ && isGIF_) album_->UpdateGIFFrame(kSrcTexture);
}

void UIScreenShotPopup::OnClick_ShareBtn() {
  constexpr int32_t kTitleOfGame = 1032001, kHashtag = 1032002;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  Sharing::Instance().Share(filePath_, texts.GetText(kTitleOfGame), texts.GetText(kHashtag));
}

void UIScreenShotPopup::OnClickClose() {
  onPopupClose();
  Super::OnClickClose();
}

void UIScreenShotPopup::onHidden() {
  if (AppMgr::IsQuit()) return;
  Super::onHidden();
  if (kSrcTexture) kSrcTexture->setTexture(nullptr);
  destroy(picture_);
  // album_ is emptied before the release, so later physics steps and a second hiding find no
  // album.
  if (const Ref<PictureAlbum> album = std::exchange(album_, nullptr)) album->ReleaseGIF();
}
