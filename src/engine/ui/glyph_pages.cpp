/*
 * Packs drawn glyphs onto shared textures and remembers where they lie. On a miss of `find` the
 * caller draws the glyph and passes it to `add`, which gets a place from `room`, writes the
 * picture there and stores the entry. Both stamp the page with the current frame; by these stamps
 * `emptyPage` picks the page to wipe when the existing ones are full.
 */
#include "engine/ui/glyph_pages.h"

#include "engine/time/time.h"

namespace engine {

constexpr size_t kUsualPages = 6;

const Font::Glyph* GlyphPages::find(uint64_t key) {
  const auto found = glyphs_.find(key);
  if (found == glyphs_.end()) return nullptr;
  const Entry& entry = found->second;
  if (entry.glyph.page) pages_[entry.page].lastFrame = time::frameCount();
  return &entry.glyph;
}

const Font::Glyph& GlyphPages::add(uint64_t key, int32_t width, int32_t height, const uint8_t* opacity,
                                   int32_t stride, int32_t left, int32_t top) {
  Entry entry;
  if (width > 0 && height > 0) {
    const Place place = room(width + 2, height + 2);
    Image image{width + 2, height + 2, {}};
    // Pixels become white with the opacity as alpha, so a tint can give the colour. The cleared
    // edge also wipes what an earlier glyph left there on a reused page.
    image.rgba.assign(static_cast<size_t>(image.width * image.height) * 4, 0);
    for (int32_t y = 0; y < height; ++y)
      for (int32_t x = 0; x < width; ++x) {
        uint8_t* pixel = &image.rgba[static_cast<size_t>((y + 1) * image.width + x + 1) * 4];
        std::fill_n(pixel, 3, uint8_t{255});
        pixel[3] = opacity[y * stride + x];
      }
    // Looked up after room(), which may enlarge pages_ and move its elements.
    Page& page = pages_[place.page];
    page.texture->setPixels(place.x, place.y, image);
    page.lastFrame = time::frameCount();
    entry.page = place.page;
    entry.glyph = {page.texture,
                   {static_cast<float>(place.x), static_cast<float>(place.y), static_cast<float>(image.width),
                    static_cast<float>(image.height)},
                   {static_cast<float>(left - 1), static_cast<float>(top + 1)}};
  }
  return glyphs_.insert_or_assign(key, entry).first->second.glyph;
}

// Glyphs stand on shelves with others of about their height.
GlyphPages::Place GlyphPages::room(int32_t width, int32_t height) {
  const auto onPage = [&](uint32_t index) -> std::optional<Place> {
    Page& page = pages_[index];
    // A shelf 16 high takes heights from 12 to 16, so little is wasted above lower glyphs.
    for (Shelf& shelf : page.shelves)
      if (height <= shelf.height && height * 4 >= shelf.height * 3 && shelf.used + width <= kSize) {
        shelf.used += width;
        return Place{index, shelf.used - width, shelf.y};
      }
    const int32_t y = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
    const int32_t shelfHeight = std::min((height + 3) / 4 * 4, kSize);
    if (y + shelfHeight > kSize) return std::nullopt;
    page.shelves.push_back({y, shelfHeight, width});
    return Place{index, 0, y};
  };
  for (uint32_t i = static_cast<uint32_t>(pages_.size()); i-- > 0;)
    if (const std::optional<Place> place = onPage(i)) return *place;
  return onPage(emptyPage()).value();
}

uint32_t GlyphPages::emptyPage() {
  const auto oldest = std::min_element(
      pages_.begin(), pages_.end(), [](const Page& a, const Page& b) { return a.lastFrame < b.lastFrame; });
  // A page used in this frame or the last one is spared: at frame 10, a stamp of 9 keeps it and 8
  // gives it up. The size is tested first, since `oldest` points at nothing while there are no
  // pages.
  if (pages_.size() < kUsualPages || oldest->lastFrame + 1 >= time::frameCount()) {
    Texture* texture = Texture::make({kSize, kSize, std::vector<uint8_t>(size_t{kSize} * kSize * 4)});
    pages_.push_back({.texture = texture});
    return static_cast<uint32_t>(pages_.size() - 1);
  }
  const auto index = static_cast<uint32_t>(oldest - pages_.begin());
  // Blanks carry page 0 without lying there, so they are kept.
  std::erase_if(glyphs_,
                [index](const auto& item) { return item.second.glyph.page && item.second.page == index; });
  oldest->shelves.clear();
  return index;
}

void GlyphPages::clear() {
  glyphs_.clear();
  for (const Page& page : std::exchange(pages_, {})) destroy(page.texture);
}

}  // namespace engine
