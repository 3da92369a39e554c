#pragma once
// RemotePicture: shows a picture that the server announces on a widget, as soon as it has been fetched.
//
//   RemotePicture::Show(kBannerTex, banner->UrlImage, false, banner->Localizes[0]);
//
// The two flags tell what the name depends on, as in BannerManager. Until the picture is there the widget
// shows nothing. Without a server the pictures come from the bundle "temp".

#include "core/prelude.h"
#include "engine/ui/sprite.h"

class RemotePicture : public Component {
  CLASS(RemotePicture, Component)

  static void Show(Picture* picture, const std::string& url, bool platform = false, bool language = false);
  static void Clear(Picture* picture);  // shows nothing, and waits for nothing

  void onShown() override;  // hidden ones don't wait
  void onDestroyed() override { Drop(); }

 private:
  static RemotePicture* Of(Picture& picture);
  bool Fetch();
  Routine Wait();
  void Drop();

  Ref<Picture> picture_;
  Ref<Texture> texture_;  // its own; those of bundles stay
  std::string url_;       // that it still waits for
  bool platform_ = false, language_ = false;
};
