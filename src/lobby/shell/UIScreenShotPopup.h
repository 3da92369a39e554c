#pragma once
// ScreenShotPopup: shows a picture that was just taken, or one of the album, and lets the player share it.
// Nothing opens in a scene without it.
//
// UIScreenShotPopup is its screen. It owns the texture that it shows and destroys it when it closes.

#include <string>

#include "lobby/PictureAlbum.h"

class UIScreenShotPopup;

class ScreenShotPopup {
 public:
  static UIScreenShotPopup* GetScreenShotPopup();                              // null in a scene without one
  static void ShowScreenShotPopup(Texture* tex, const std::string& filePath);  // takes the texture
  static void ShowScreenShotPopup(PictureAlbum* album, const PictureAlbum::Entry& imgInfo);
};

class UIScreenShotPopup : public FComponent {
  CLASS(UIScreenShotPopup, FComponent)

  Ref<Picture> kSrcTexture;  // as high as it is; its width follows the picture
  FIELDS(kSrcTexture)

  Callback<void()> onPopupClose;

  void InitScreenShotPopup(Texture* tex, const std::string& filePath);
  void InitScreenShotPopup(PictureAlbum* album, const PictureAlbum::Entry& imgInfo);
  void OnClick_ShareBtn();
  OPERATIONS(OnClick_ShareBtn)

  void OnClickClose() override;
  void onCreated() override;
  void onHidden() override;
  void onPhysicsStep() override;

 private:
  void Open(Texture* tex, const std::string& filePath);

  Ref<Texture> picture_;
  std::string filePath_;
  Ref<PictureAlbum> album_;  // that opened it; else none
  bool isGIF_ = false;
};
