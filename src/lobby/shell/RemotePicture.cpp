/*
 * Puts a picture on a widget as soon as BannerManager can deliver it. Show() tries once and,
 * failing that, starts a routine that tries again each frame. A non-empty url_ means that the
 * picture is still awaited; Fetch() clears it on success, which also ends the wait.
 */
#include "lobby/shell/RemotePicture.h"

#include "assets/ResourceMgr.h"
#include "core/device/BannerManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RemotePicture)

RemotePicture* RemotePicture::Of(Picture& picture) {
  // One component per widget is reused, so the old wait and texture go before a new request
  // begins.
  auto* remote = picture.object()->getOrAdd<RemotePicture>();
  remote->picture_ = &picture;
  remote->stop("wait");
  remote->url_.clear();
  remote->Drop();
  return remote;
}

void RemotePicture::Show(Picture* picture, const std::string& url, bool platform, bool language) {
  if (!picture) return;
  RemotePicture& remote = *Of(*picture);
  if (!account().netFlag)
    return picture->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("temp", "Temp/" + url));
  remote.url_ = url;
  remote.platform_ = platform;
  remote.language_ = language;
  if (!remote.Fetch()) remote.restart("wait", remote.Wait());
}

void RemotePicture::Clear(Picture* picture) {
  if (picture) Of(*picture);
}

void RemotePicture::onShown() {
  // Takes up a wait that hiding the widget has broken off.
  if (!url_.empty() && !Fetch()) restart("wait", Wait());
}

bool RemotePicture::Fetch() {
  texture_ = BannerManager::Instance()->LoadTextureWithFileURL(url_, platform_, language_);
  if (!texture_) return false;
  url_.clear();
  if (picture_) picture_->setTexture(texture_);
  return true;
}

Routine RemotePicture::Wait() {
  do co_await nextFrame();
  while (!url_.empty() && !Fetch());
}

void RemotePicture::Drop() {
  // The widget lets go of the texture before it is destroyed.
  if (picture_) picture_->setTexture(nullptr);
  destroy(texture_);
  texture_ = nullptr;
}
