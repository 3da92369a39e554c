#pragma once
// PictureAlbum: what the album of the player's pictures does for its cells, and for the popup that shares one
// of them. The album's screen derives from it.

#include <algorithm>
#include <memory>
#include <string>

#include "core/FComponent.h"
#include "engine/render/texture.h"
#include "engine/ui/sprite.h"

class PictureAlbum : public FComponent {
  CLASS(PictureAlbum, FComponent)

  // A picture: a PNG file, or a GIF beside a PNG file of the same name, which shows it standing still.
  struct sImgInfo {
    std::string Path;
    bool IsGIF = false;
    int32_t SelectedNumber = -1;  // from 0, in the order of selection; -1 while it isn't selected
    Ref<Texture> MainTex;         // while its page is shown

    std::string StillPath() const { return IsGIF ? Path.substr(0, Path.rfind('.')) + ".png" : Path; }
  };
  using Entry = std::shared_ptr<sImgInfo>;

  virtual bool IsFull() const { return false; }                    // no picture can be taken any more
  virtual int32_t SelectTexture(int32_t /*index*/) { return -1; }  // its number; -1 when it is refused
  virtual bool UnselectTexture(int32_t /*index*/) { return false; }
  virtual void ShowScreenShot(int32_t /*index*/) {}  // in full size

  // The frames of the GIF that was opened last: one physics step on; and the end of them.
  virtual void UpdateGIFFrame(Picture* /*shownIn*/) {}
  virtual void ReleaseGIF() {}
};
