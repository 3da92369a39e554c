#pragma once
// Texture: a picture that widgets and models show. Its size is known at once; its pixels are decoded and sent
// to the graphics card when it is first drawn, so a program that draws nothing pays nothing for them.

#include <memory>
#include <string>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/render/image.h"

namespace engine {

class Texture : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "texture";
  static std::unique_ptr<Asset> open(const AssetData& data);

  // Made at run time; the caller frees them with destroy().
  static Texture* make(Image image);
  static Texture* fromFile(
      const std::string& file);  // null when there is no picture of that name, which is cheap
  ~Texture() override;

  int32_t width() const { return width_; }
  int32_t height() const { return height_; }
  // Left, bottom, right and top edge, in pixels, that keep their size when the picture is stretched.
  Vec4 border;

  const Image& pixels() const;
  void setPixels(Image image);  // of a texture made at run time; its size may change
  void releaseMemory() override;

  // For the drawing code: the name on the graphics card, sending the pixels there if need be.
  virtual uint32_t handle() const;

 protected:
  int32_t width_ = 0;
  int32_t height_ = 0;
  mutable uint32_t handle_ = 0;

 private:
  AssetData data_;
  mutable Image image_;
};

// A texture that cameras draw into.
class RenderTexture final : public Texture {
 public:
  static RenderTexture* make(int32_t width, int32_t height, bool withDepth);
  ~RenderTexture() override;
  uint32_t handle() const override;
  uint32_t target() const;  // the frame buffer to draw into
  Image read() const;       // what was drawn so far; empty while the program can't draw

 private:
  bool withDepth_ = false;
  mutable uint32_t frameBuffer_ = 0;
  mutable uint32_t depthBuffer_ = 0;
};

}  // namespace engine
