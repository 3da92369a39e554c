#pragma once
// Atlas: many small pictures on one texture, found by name.

#include <map>
#include <string>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/render/texture.h"

namespace engine {

class Atlas final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "atlas";
  static std::unique_ptr<Asset> open(const AssetData& data);

  struct Picture {
    std::string name;
    Rect pixels;  // on the texture, rows from the top
    Vec4 border;  // left, bottom, right, top edge that keeps its size, in pixels
  };

  const Picture* find(std::string_view name) const;  // null for an unknown or empty name
  const std::vector<Picture>& pictures() const { return pictures_; }
  Texture* texture() const { return texture_; }
  float pixelSize() const { return pixelSize_; }  // UI units of one pixel

 private:
  std::vector<Picture> pictures_;
  std::map<std::string, size_t, std::less<>> byName_;
  Ref<Texture> texture_;
  float pixelSize_ = 1;
};

}  // namespace engine
