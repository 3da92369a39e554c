#pragma once
// Texture: a picture that widgets and models show. Its size is known at once; its pixels are decoded and sent
// to the graphics card when it is first drawn, so a program that draws nothing pays nothing for them.

#include <memory>
#include <string>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/render/graphics.h"
#include "engine/render/image.h"

namespace engine {

class Texture : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "texture";
  static std::unique_ptr<Asset> open(const AssetData& data);

  // Made at run time; the caller frees them with destroy(). Asking for a file that is missing is cheap and
  // gives null, as does one that is no picture.
  static Texture* make(Image image);
  static Texture* fromFile(const std::string& file);
  ~Texture() override;

  int32_t width() const { return width_; }
  int32_t height() const { return height_; }
  // Left, bottom, right and top edge, in pixels, that keep their size when the picture is stretched.
  Vec4 border;

  const Image& pixels() const;
  // Only of a texture made at run time. The whole picture, whose size may change, or a part of it, with its
  // upper left corner at (x, y); then only the rows that changed are sent again.
  void setPixels(Image image);
  void setPixels(int32_t x, int32_t y, const Image& part);
  void releaseMemory() override;

  // For the drawing code: the name on the graphics card, sending the pixels there if need be. 0 where nothing
  // can draw.
  virtual uint32_t handle() const;

 protected:
  int32_t width_ = 0;
  int32_t height_ = 0;
  mutable CardObject onCard_{CardObject::Kind::Texture};

 private:
  void send() const;
  void sendChangedRows() const;

  AssetData data_;  // the picture file; none for pixels that were made at run time
  mutable Image image_;
  bool changes_ = false;              // parts of it were set: it is sent without smaller versions of itself
  mutable int32_t firstChanged_ = 0;  // rows that the card doesn't have yet
  mutable int32_t endChanged_ = 0;
};

// A texture that cameras draw into. Its edges are smoothed, except at the lowest quality level.
class RenderTexture final : public Texture {
 public:
  static RenderTexture* make(int32_t width, int32_t height, bool withDepth);
  void clear() const;  // to nothing
  Image read() const;  // what was drawn so far; empty while the program can't draw
  void releaseMemory() override {}

  // For the drawing code: the frame buffers to draw into and to copy from; 0 where nothing can draw.
  uint32_t target() const;
  uint32_t finished() const;
  uint32_t handle() const override;
  void needDepth() const;  // from here on it has depths: those of pictures that never need them cost nothing

 private:
  void build() const;
  void attach(uint32_t place, uint32_t format, CardObject& buffer) const;

  mutable bool withDepth_ = false;
  mutable int32_t samples_ = 0;  // of each pixel
  mutable bool isFinished_ = false;
  mutable CardObject target_{CardObject::Kind::FrameBuffer};
  mutable CardObject targetColors_{CardObject::Kind::RenderBuffer};
  mutable CardObject targetDepths_{CardObject::Kind::RenderBuffer};
  mutable CardObject finished_{CardObject::Kind::FrameBuffer};
};

}  // namespace engine
