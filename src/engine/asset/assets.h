#pragma once
// The open bundles by name, and the assets that came with the program.
//
// An asset is looked up by the last segment of its path, in the bundle "update" before the named one; so are
// those that content names. Names that lead nowhere give null and nothing else.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/bundle.h"

namespace engine {

class SceneObject;

namespace assets {

// --- Bundles
void open(std::string_view name, std::unique_ptr<Bundle> bundle);  // in place of an open one of that name
Bundle* find(std::string_view name);                               // null when it isn't open
void close(std::string_view name);                                 // its assets read as none from here on
void closeAll();                                                   // but for the program's own

// --- Assets
Asset* load(std::string_view bundle, std::string_view path, std::string_view kind);
template <class T>
T* load(std::string_view bundle, std::string_view path) {
  return static_cast<T*>(load(bundle, path, T::kAssetKind));
}
SceneObject* loadTemplate(std::string_view bundle, std::string_view path);
Asset* loadUpdate(std::string_view path, std::string_view kind);  // from "update" alone
// The top objects of the scene of that name, whichever open bundle has it; see object/scenes.h.
std::optional<std::vector<SceneObject*>> buildScene(std::string_view name);

// The bundle that lies beside the program and is always open: the first scene, the build configuration.
// Content names it "builtin"; what is loaded by loadBuiltIn no update replaces.
bool openBuiltIn(const std::string& file);
Asset* loadBuiltIn(std::string_view path, std::string_view kind);
template <class T>
T* loadBuiltIn(std::string_view path) {
  return static_cast<T*>(loadBuiltIn(path, T::kAssetKind));
}

// Gives back the memory of everything that can load it again.
void releaseMemory();

}  // namespace assets

// Any file of a bundle as it is: texts, JSON, bytes.
class FileAsset final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "file";
  std::string_view bytes() const { return data_.bytes; }
  const AssetData& data() const { return data_; }  // for those who must keep the bytes longer than this asset
  static std::unique_ptr<Asset> open(const AssetData& data);

 private:
  AssetData data_;
};

// A template or a scene of a bundle, built when it is first asked for.
class TemplateAsset final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "template";
  ~TemplateAsset() override;
  SceneObject* root();
  static std::unique_ptr<Asset> open(const AssetData& data);

 private:
  AssetData data_;
  Ref<SceneObject> root_;
  bool built_ = false;
};

class SceneAsset final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "scene";
  std::vector<SceneObject*> build();  // anew for every call
  static std::unique_ptr<Asset> open(const AssetData& data);

 private:
  AssetData data_;
  bool reported_ = false;
};

}  // namespace engine
