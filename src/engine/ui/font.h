#pragma once
// Font: the shapes and widths of characters. Widths don't depend on the screen, so a text has the same layout
// everywhere; its glyphs are drawn at the resolution of the screen.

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

  // For a size of 1; a character that the font lacks takes the width of its empty box.
  float advance(char32_t character, bool bold) const;
  float ascent() const;  // from the base line to the top of a line
  float lineHeight() const;

  struct Glyph {
    Texture* page = nullptr;  // null for a blank
    Rect pixels;              // on the page, rows from the top
    Vec2 offset;              // from the pen on the base line to the upper left corner, in pixels
  };
  Glyph glyph(char32_t character, bool bold, int32_t pixelSize) const;
  void releaseMemory() override;

  // What a label without a font of its own uses.
  static Font* standard();
  static void setStandard(Font* font);

 private:
  struct Face;
  std::unique_ptr<Face> face_;
};

}  // namespace engine
