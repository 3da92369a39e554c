#pragma once
// Font: the shapes and widths of characters. Widths don't depend on the screen, so a text has the same layout
// everywhere; its glyphs are drawn at the resolution of the screen.
//
// Measures are for a size of 1. A line of text is as high as its size; the next one begins kLineStep below
// it. A character that the font lacks is taken from the standard font, and where that lacks it too, it is an
// empty box.

#include <cstdint>
#include <memory>
#include <string>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/render/texture.h"

namespace engine {

class Font final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "font";
  static std::unique_ptr<Asset> open(const AssetData& data);
  ~Font() override;

  static constexpr float kLineStep = 1.2f;
  float advance(char32_t character, bool bold) const;
  float ascent() const;  // from the base line to the top of a line

  static constexpr int32_t kLargestGlyph = 256;  // pixels; larger ones are to be drawn larger than they are
  struct Glyph {
    Texture* page = nullptr;  // null for a blank
    Rect pixels;              // on the page, rows from the top
    Vec2 offset;              // from the pen on the base line to the upper left corner, in pixels
  };
  Glyph glyph(char32_t character, bool bold, int32_t pixelSize) const;  // until the end of the next frame
  void releaseMemory() override;

  // What a label without a font of its own uses.
  static Font* standard();
  static void setStandard(Font* font);

 private:
  struct Face;
  explicit Font(std::unique_ptr<Face> face);
  template <class Use>
  auto with(char32_t character, bool bold, Use use) const;

  std::unique_ptr<Face> face_;
};

}  // namespace engine
