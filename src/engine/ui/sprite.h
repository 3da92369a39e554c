#pragma once
// Sprite shows one picture of an atlas; Picture shows a texture of its own. Both can be stretched with fixed
// edges, tiled, or filled in part, as gauges and cool-time covers are. Their natural size is that of the
// picture; without one it is the size they have.

#include <string>

#include "engine/math/math.h"
#include "engine/render/texture.h"
#include "engine/ui/atlas.h"
#include "engine/ui/widget.h"

namespace engine {

// A simple image is a filled one too: it only happens to be full. The fill means nothing to the other two.
ENUM(ImageMode, int32_t, Simple, Sliced, Tiled, Filled)
// Where a filled image grows to; Radial turns clockwise from the top.
ENUM(FillDirection, int32_t, Right, Left, Up, Down, Radial)
// How an image's colours meet what lies below it. Dodge covers like Normal, but first the image lightens
// itself, bright parts most: a background tinted with the widget's colour keeps its glow.
ENUM(Blend, int32_t, Normal, Add, Multiply, Dodge)

class ImageWidget : public Widget {
  CLASS(ImageWidget, Widget)

  float fill() const { return fill_; }
  void setFill(float fill) { fill_ = clamp01(fill); }
  bool fillInverted() const { return fillInverted_; }  // grows from the other end, or the other way round
  void setFillInverted(bool inverted) { fillInverted_ = inverted; }
  FillDirection fillDirection() const { return fillDirection_; }
  void setFillDirection(FillDirection direction) { fillDirection_ = direction; }
  ImageMode mode() const { return mode_; }
  void setMode(ImageMode mode) { mode_ = mode; }

 protected:
  struct Source {
    Texture* texture = nullptr;
    Rect pixels;          // the part of it that is shown, rows from the top
    Vec4 border;          // left, bottom, right and top edge in pixels
    float pixelSize = 1;  // UI units of one pixel
    Blend blend = Blend::Normal;
  };
  void drawImage(Canvas& canvas, const Source& source, const Color& top, const Color& bottom) const;

  ImageMode mode_ = ImageMode::Simple;
  FillDirection fillDirection_ = FillDirection::Right;
  float fill_ = 1;
  bool fillInverted_ = false;

 public:
  FIELDS((mode_, "mode"), (fillDirection_, "fillDirection"), (fill_, "fill"), (fillInverted_, "fillInverted"))
};

class Sprite : public ImageWidget {
  CLASS(Sprite, ImageWidget)

  Atlas* atlas() const { return atlas_; }
  void setAtlas(Atlas* atlas) { atlas_ = atlas; }
  // An empty or unknown name draws nothing and is no error.
  const std::string& spriteName() const { return spriteName_; }
  void setSpriteName(std::string name) { spriteName_ = std::move(name); }

  Vec4 border() const;  // left, bottom, right and top edge that keeps its size, in UI units
  Vec2 naturalSize() const override;
  void draw(Canvas& canvas, const Color& color) const override;

 protected:
  const Atlas::Picture* picture() const;  // null for none

  Ref<Atlas> atlas_;
  std::string spriteName_;

 public:
  FIELDS((atlas_, "atlas"), (spriteName_, "spriteName"))
};

class Picture : public ImageWidget {
  CLASS(Picture, ImageWidget)

  Texture* texture() const { return texture_; }  // may be none: then nothing is drawn
  void setTexture(Texture* texture) { texture_ = texture; }
  Blend blend() const { return blend_; }
  void setBlend(Blend blend) { blend_ = blend; }
  // Two colours from top to bottom in place of one.
  void setGradient(bool on, const Color& top = {}, const Color& bottom = {});
  Rect uv{0, 0, 1, 1};  // the part of the texture that it shows, from its upper left corner
  Event<> onDraw;       // just before it is drawn

  Vec2 naturalSize() const override;
  void draw(Canvas& canvas, const Color& color) const override;

 protected:
  Ref<Texture> texture_;
  Blend blend_ = Blend::Normal;
  bool gradient_ = false;
  Color gradientTop_;
  Color gradientBottom_;

 public:
  FIELDS((texture_, "texture"), (blend_, "blend"), (gradient_, "gradient"), (gradientTop_, "gradientTop"),
         (gradientBottom_, "gradientBottom"), uv)
};

}  // namespace engine
