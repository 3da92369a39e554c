/*
 * Opens fonts from a JSON description whose font files are read straight from the disk. The folder
 * source handed to the font turns a path into a file asset, reads it at the first request and
 * returns the kept one afterwards. The shared test font is opened once, at the first call.
 */
#include "support/fonts.h"

#include <filesystem>
#include <fstream>

#include "engine/asset/assets.h"
#include "engine/object/content.h"

namespace engine {

namespace {

class FontFolder : public ContentSource {
 public:
  Asset* asset(std::string_view name, std::string_view kind) override {
    if (kind != FileAsset::kAssetKind) return nullptr;
    // The lookup adds an empty entry for a new name. When the file can't be found the entry stays
    // null, so the next request tries again.
    std::unique_ptr<Asset>& file = files_[std::string(name)];
    if (!file) {
      std::error_code missing;
      const auto size = std::filesystem::file_size(name, missing);
      if (missing) return nullptr;
      const auto bytes = std::make_shared<std::string>(size, '\0');
      std::ifstream(std::string(name), std::ios::binary)
          .read(bytes->data(), static_cast<std::streamsize>(size));
      // The keeper shares ownership of the string that the bytes come from.
      file = FileAsset::open({.name = std::string(name), .bytes = *bytes, .keeper = bytes});
    }
    return file.get();
  }
  SceneObject* templateRoot(std::string_view) override { return nullptr; }

 private:
  std::map<std::string, std::unique_ptr<Asset>> files_;
};

}  // namespace

std::unique_ptr<Asset> openTestFont(std::string_view json) {
  // Never deleted, so the pointer that fonts get as their source stays valid until the process
  // ends.
  static FontFolder& folder = *new FontFolder;
  return Font::open({.name = "Test", .bytes = json, .source = &folder});
}

Font* testFont() {
  static const std::unique_ptr<Asset>& font = *new std::unique_ptr<Asset>(
      openTestFont(R"({"file": "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", "face": 1,
                       "boldFile": "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", "boldFace": 1})"));
  return static_cast<Font*>(font.get());
}

}  // namespace engine
