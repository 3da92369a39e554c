/*
 * Reads an atlas from JSON: its texture, the size of a pixel and the named pictures. Pictures lie
 * in a vector, and a map leads from each name to its index there.
 */
#include "engine/ui/atlas.h"

#include "engine/base/log.h"
#include "engine/object/content.h"
#include "engine/text/json.h"

namespace engine {

REGISTER_ASSET(Atlas, Atlas::open)

std::unique_ptr<Asset> Atlas::open(const AssetData& data) {
  const Json json = Json::parse(data.bytes);
  if (!json.isObject() || !data.source) return nullptr;
  auto atlas = std::make_unique<Atlas>();
  atlas->texture_ = static_cast<Texture*>(data.source->asset(json["texture"].string(), Texture::kAssetKind));
  // Only a warning: the atlas still opens, and texture() is then null.
  if (!atlas->texture_) log::warn("Atlas {0} lacks its texture {1}", data.name, json["texture"].text());
  if (const auto size = static_cast<float>(json["pixelSize"].number()); size > 0) atlas->pixelSize_ = size;

  for (const Json& item : json["pictures"].items()) {
    Picture picture{.name = item["name"].string()};
    float pixels[4] = {}, border[4] = {};
    readNumbers(item["pixels"], pixels, 4);
    readNumbers(item["border"], border, 4);
    picture.pixels = {pixels[0], pixels[1], pixels[2], pixels[3]};
    picture.border = {border[0], border[1], border[2], border[3]};
    // Indices stay right while the vector grows. Of two pictures with one name, find() gives the
    // first, though pictures() lists both.
    atlas->byName_.emplace(picture.name, atlas->pictures_.size());
    atlas->pictures_.push_back(std::move(picture));
  }
  return atlas;
}

const Atlas::Picture* Atlas::find(std::string_view name) const {
  const auto found = byName_.find(name);
  return found == byName_.end() || name.empty() ? nullptr : &pictures_[found->second];
}

}  // namespace engine
