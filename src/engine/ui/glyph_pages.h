#pragma once
// GlyphPages: the drawn characters of all fonts, side by side on textures that they share.
//
// A character is drawn once for each size. When there are many pages, the one that was out of use for longest
// is written anew; what it held is drawn again when it is next needed.

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/ui/font.h"

namespace engine {

class GlyphPages {
 public:
  static constexpr int32_t kSize = 1024;  // pixels a side

  // The glyph of that key, or null; it stays where it is until the end of the next frame.
  const Font::Glyph* find(uint64_t key);
  // Puts an opacity picture, rows from the top, on a page with a free edge around it. `left` and `top` lead
  // from the pen to its upper left corner.
  const Font::Glyph& add(uint64_t key, int32_t width, int32_t height, const uint8_t* opacity, int32_t stride,
                         int32_t left, int32_t top);
  void clear();

 private:
  struct Shelf {
    int32_t y = 0, height = 0, used = 0;
  };
  struct Page {
    Texture* texture = nullptr;
    std::vector<Shelf> shelves;
    int64_t lastFrame = 0;  // in which something of it was used
  };
  struct Entry {
    Font::Glyph glyph;
    uint32_t page = 0;
  };
  struct Place {
    uint32_t page = 0;
    int32_t x = 0, y = 0;
  };

  Place room(int32_t width, int32_t height);
  uint32_t emptyPage();

  std::vector<Page> pages_;
  std::unordered_map<uint64_t, Entry> glyphs_;
};

}  // namespace engine
