#pragma once
// Asset: a loaded thing of a bundle that many share: a texture, a sound, a template, a table.
//
// A bundle builds each asset once and hands out that one object until it is unloaded. Assets that hold much
// memory load it when it is first used and may be asked to give it back; they get it again by themselves.
// destroy() does nothing to an asset of a bundle, only to one that was made at run time.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/fields.h"
#include "engine/object/ref.h"

namespace engine {

class ContentSource;
struct ContentError;

// The stored bytes of an asset. They stay readable as long as this lives, also when the bundle's file was
// replaced.
struct AssetData {
  std::string name;  // without folder, as it was packed
  std::string_view bytes;
  std::shared_ptr<const void> keeper;           // holds what `bytes` points into
  ContentSource* source = nullptr;              // for what the asset names itself
  std::vector<ContentError>* errors = nullptr;  // of whoever checks it; without one they go to the log
};

class Asset : public Object {
 public:
  std::string name;  // without folder and extension; a bundle gives it to its assets

  // Gives back memory that can be had again: decoded pictures, textures of the graphics card, samples.
  virtual void releaseMemory() {}
  // Made at run time, so that destroy() frees it.
  bool isOwned() const { return owned_; }

 protected:
  friend void destroy(Asset* asset);
  bool owned_ = false;
};

// Frees an asset that was made at run time, at once; nothing for one of a bundle or for null.
void destroy(Asset* asset);

// The kinds of assets by the word that bundles and content use. Each asset class has
//   static constexpr std::string_view kAssetKind = "texture";
// and its .cpp file REGISTER_ASSET(Texture, &Texture::open), where open(const AssetData&) gives a unique_ptr,
// null when the bytes are no such asset.
namespace assetKinds {
using Open = std::unique_ptr<Asset> (*)(const AssetData& data);
bool add(std::string_view kind, Open open);
Open find(std::string_view kind);
}  // namespace assetKinds

#define REGISTER_ASSET(Class, openFunction)                                                                 \
  [[maybe_unused]] static const bool ENGINE_JOIN(registeredAsset, __COUNTER__) = ::engine::assetKinds::add( \
      Class::kAssetKind, [](const ::engine::AssetData& data) -> std::unique_ptr<::engine::Asset> {          \
        return (openFunction)(data);                                                                        \
      });

}  // namespace engine
