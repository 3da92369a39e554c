/*
 * Measures and draws characters with FreeType. Opening a font asset reads a JSON description,
 * opens the regular face it names and perhaps a bold one, and keeps them in a Face that remembers
 * per character which file and glyph index write it. Widths and glyphs both go through `with`, so
 * they agree on whether the font itself, the standard font or a box is used. Drawn pictures live
 * in one GlyphPages that all fonts share.
 */
#include "engine/ui/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

#include <unordered_map>

#include "engine/asset/assets.h"
#include "engine/base/log.h"
#include "engine/object/content.h"
#include "engine/text/json.h"
#include "engine/ui/glyph_pages.h"

namespace engine {

REGISTER_ASSET(Font, Font::open)

namespace {

constexpr float kBoldness = 1.0f / 28;  // of the size, that made-up bold strokes get thicker

FT_Library library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

GlyphPages& glyphPages() {
  static GlyphPages& pages = *new GlyphPages;
  return pages;
}

// One face of a font file, which stays mapped as long as this lives.
class FontFile {
 public:
  static std::unique_ptr<FontFile> open(const AssetData& data, int32_t index) {
    FT_Face face = nullptr;
    if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(data.bytes.data()),
                           static_cast<FT_Long>(data.bytes.size()), index, &face) != 0)
      return nullptr;
    // Owned before the check, so that a face without outlines is closed by the destructor when it
    // is turned down.
    auto file = std::unique_ptr<FontFile>(new FontFile(data, face));
    return FT_IS_SCALABLE(face) ? std::move(file) : nullptr;
  }
  // Runs before data_ is destroyed, as it must: FreeType reads an open face straight from those
  // bytes.
  ~FontFile() { FT_Done_Face(face_); }

  uint32_t shapeOf(char32_t character) const { return FT_Get_Char_Index(face_, character); }

  float advance(uint32_t shape) const {
    FT_Fixed units = 0;
    // Unscaled advances are in the font's own units: 1024 of 2048 per em give 0.5. A failure
    // counts as no width.
    if (FT_Get_Advance(face_, shape, FT_LOAD_NO_SCALE, &units) != 0) return 0;
    return static_cast<float>(units) / static_cast<float>(face_->units_per_EM);
  }

  // The designers' own middle line of a line of text, with the size around it.
  float ascent() const {
    float above = 0.8f, below = 0.2f;
    if (const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face_, FT_SFNT_OS2))) {
      above = static_cast<float>(table->sTypoAscender) / static_cast<float>(face_->units_per_EM);
      below = -static_cast<float>(table->sTypoDescender) / static_cast<float>(face_->units_per_EM);
    }
    // Centres a line of height 1 on the designers' middle: 0.9 above and 0.3 below give 0.9 - 0.1
    // = 0.8, which leaves 0.2 below.
    return above + (1 - above - below) * 0.5f;
  }

  const Font::Glyph& glyph(uint32_t shape, bool embolden, int32_t pixelSize) const {
    // Bit 0 is the boldness, the size starts at bit 1, the shape at bit 16 and the file at bit 40.
    // A shape index must stay below 2^24 and a size below 2^15, or keys of different glyphs
    // collide.
    const uint64_t key = uint64_t{id_} << 40 | uint64_t{shape} << 16 | static_cast<uint64_t>(pixelSize) << 1 |
                         static_cast<uint64_t>(embolden);
    if (const Font::Glyph* known = glyphPages().find(key)) return *known;
    FT_Set_Pixel_Sizes(face_, 0, static_cast<FT_UInt>(pixelSize));
    const FT_GlyphSlot slot = face_->glyph;
    // Light hinting lines glyphs up with rows of pixels and leaves their widths alone.
    const bool isDrawn = FT_Load_Glyph(face_, shape, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) == 0 &&
                         (!embolden || thicken(slot, pixelSize)) &&
                         FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) == 0;
    // A failure is kept as a blank under its key, so drawing isn't tried again at the next use.
    if (!isDrawn) return glyphPages().add(key, 0, 0, nullptr, 0, 0, 0);
    const FT_Bitmap& bitmap = slot->bitmap;
    return glyphPages().add(key, static_cast<int32_t>(bitmap.width), static_cast<int32_t>(bitmap.rows),
                            bitmap.buffer, bitmap.pitch, slot->bitmap_left, slot->bitmap_top);
  }

 private:
  FontFile(const AssetData& data, FT_Face face) : data_(data), face_(face) {
    static uint32_t lastId = 0;
    id_ = ++lastId;
  }

  static bool thicken(FT_GlyphSlot slot, int32_t pixelSize) {
    // FreeType counts outlines in 64ths of a pixel: at 56 pixels this is about 128, two pixels.
    const auto strength = static_cast<FT_Pos>(static_cast<float>(pixelSize) * 64 * kBoldness);
    return slot->format == FT_GLYPH_FORMAT_OUTLINE && FT_Outline_Embolden(&slot->outline, strength) == 0;
  }

  AssetData data_;
  FT_Face face_;
  uint32_t id_ = 0;  // glyphs are kept by it
};

}  // namespace

// The opened files and what was looked up in them. Shapes point at the files, so regular and bold
// must stay in place once shape() has been called.
struct Font::Face {
  // How a character is written.
  struct Shape {
    const FontFile* file = nullptr;  // null: not with this font
    uint32_t index = 0;
    bool embolden = false;
    float advance = 0;
  };

  std::unique_ptr<FontFile> regular;
  std::unique_ptr<FontFile> bold;  // none: the regular one is emboldened
  float ascent = 0;
  std::unordered_map<char32_t, Shape> shapes[2];  // regular and bold ones met so far

  const Shape& shape(char32_t character, bool isBold) {
    // An empty Shape goes in first, so a missing character is remembered too. The returned
    // reference survives later insertions, as the map keeps its elements in place.
    const auto [found, isNew] = shapes[isBold].try_emplace(character);
    if (!isNew) return found->second;
    const FontFile* file = isBold && bold && bold->shapeOf(character) ? bold.get() : regular.get();
    if (const uint32_t index = file->shapeOf(character)) found->second = make(*file, index, isBold);
    return found->second;
  }
  Shape box(bool isBold) const { return make(*regular, 0, isBold); }

 private:
  Shape make(const FontFile& file, uint32_t index, bool isBold) const {
    const bool embolden = isBold && &file == regular.get();
    // A made-up bold letter is wider by as much as its strokes grow: 0.5 becomes about 0.536.
    return {&file, index, embolden, file.advance(index) + (embolden ? kBoldness : 0)};
  }
};

Font::Font(std::unique_ptr<Face> face) : face_(std::move(face)) {}
Font::~Font() = default;

std::unique_ptr<Asset> Font::open(const AssetData& data) {
  const Json json = Json::parse(data.bytes);
  if (!data.source) return nullptr;
  const auto file = [&](std::string_view key, std::string_view index) -> std::unique_ptr<FontFile> {
    if (!json.has(key)) return nullptr;
    const auto* asset =
        static_cast<FileAsset*>(data.source->asset(json[key].string(), FileAsset::kAssetKind));
    std::unique_ptr<FontFile> opened = asset ? FontFile::open(asset->data(), json[index].int32()) : nullptr;
    if (!opened) log::warn("Font {0} can't use its file {1}", data.name, json[key].text());
    return opened;
  };
  auto face = std::make_unique<Face>();
  face->regular = file("file", "face");
  face->bold = file("boldFile", "boldFace");
  // A bold file that fails is no obstacle, as the regular one gets emboldened; without a regular
  // one there is no font.
  if (!face->regular) return nullptr;
  face->ascent = face->regular->ascent();
  return std::unique_ptr<Asset>(new Font(std::move(face)));
}

// --- Measures

// With this font, else with the standard one, else as an empty box.
template <class Use>
auto Font::with(char32_t character, bool bold, Use use) const {
  if (const Face::Shape& own = face_->shape(character, bold); own.file) return use(own);
  // Asks the other font's Face directly rather than its `with`, so the search ends after one step.
  if (const Font* other = standard(); other && other != this)
    if (const Face::Shape& shape = other->face_->shape(character, bold); shape.file) return use(shape);
  return use(face_->box(bold));
}

float Font::advance(char32_t character, bool bold) const {
  return with(character, bold, [](const Face::Shape& shape) { return shape.advance; });
}

float Font::ascent() const { return face_->ascent; }

Font::Glyph Font::glyph(char32_t character, bool bold, int32_t pixelSize) const {
  // Above the limit the caller gets a picture for 256 pixels and has to scale it, as Label::draw
  // does.
  pixelSize = std::clamp(pixelSize, 1, kLargestGlyph);
  return with(character, bold, [pixelSize](const Face::Shape& shape) {
    return shape.file->glyph(shape.index, shape.embolden, pixelSize);
  });
}

void Font::releaseMemory() { glyphPages().clear(); }

// --- The standard font

static Ref<Font>& standardFont() {
  static Ref<Font> font;
  return font;
}
Font* Font::standard() { return standardFont(); }
void Font::setStandard(Font* font) { standardFont() = font; }

}  // namespace engine
