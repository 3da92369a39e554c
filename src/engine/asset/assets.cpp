/*
 * Keeps the open bundles by name and finds assets, templates and scenes in them. Ordinary loading
 * asks the bundle "update" first, so what it holds goes before the same path and kind in the
 * bundle that was named. The program's own bundle has a loader of its own and stays open through
 * closeAll. Templates and scenes keep their stored bytes when opened: a template is built from
 * them once, at first use, and a scene anew at each call.
 */
#include "engine/asset/assets.h"

#include <map>

#include "engine/base/log.h"
#include "engine/object/content.h"

namespace engine {

REGISTER_ASSET(FileAsset, FileAsset::open)
REGISTER_ASSET(TemplateAsset, TemplateAsset::open)
REGISTER_ASSET(SceneAsset, SceneAsset::open)

namespace {

constexpr std::string_view kUpdate = "update";
constexpr std::string_view kBuiltIn = "builtin";

// Never freed as a whole: assets can't outlive the graphics card's and the sound device's end in good order.
auto& bundles() {
  static auto* const open = new std::map<std::string, std::unique_ptr<Bundle>, std::less<>>;
  return *open;
}

// What the packer let through can only miss assets of bundles that aren't open.
void report(const AssetData& data, const std::vector<ContentError>& errors) {
  for (const ContentError& error : errors) log::warn("\"{0}\": {1}", data.name, error.what);
}

}  // namespace

namespace assets {

void open(std::string_view name, std::unique_ptr<Bundle> bundle) {
  // emplace would keep an older bundle of this name, so that one goes first. With a null `bundle`
  // the name just ends up closed.
  close(name);
  if (bundle) bundles().emplace(name, std::move(bundle));
}

Bundle* find(std::string_view name) {
  const auto found = bundles().find(name);
  return found == bundles().end() ? nullptr : found->second.get();
}

void close(std::string_view name) {
  const auto found = bundles().find(name);
  if (found == bundles().end()) return;
  const std::unique_ptr<Bundle> closing = std::move(found->second);  // found no more while its assets go
  bundles().erase(found);
}

void closeAll() {
  // Names are gathered first, since close() erases from the map and would break a loop over it.
  std::vector<std::string> names;
  for (const auto& [name, bundle] : bundles())
    if (name != kBuiltIn) names.push_back(name);
  for (const std::string& name : names) close(name);
}

Asset* loadUpdate(std::string_view path, std::string_view kind) {
  Bundle* update = find(kUpdate);
  return update ? update->load(path, kind) : nullptr;
}

Asset* load(std::string_view bundle, std::string_view path, std::string_view kind) {
  if (Asset* newer = loadUpdate(path, kind)) return newer;
  Bundle* named = find(bundle);
  return named ? named->load(path, kind) : nullptr;
}

SceneObject* loadTemplate(std::string_view bundle, std::string_view path) {
  auto* found = load<TemplateAsset>(bundle, path);
  return found ? found->root() : nullptr;
}

std::optional<std::vector<SceneObject*>> buildScene(std::string_view name) {
  // After the update the bundles are asked in the order of their names, and the first that has the
  // scene wins. The casts rely on load() giving only assets of the kind asked for.
  auto* scene = static_cast<SceneAsset*>(loadUpdate(name, SceneAsset::kAssetKind));
  for (const auto& [bundleName, bundle] : bundles())
    if (!scene) scene = static_cast<SceneAsset*>(bundle->load(name, SceneAsset::kAssetKind));
  // nullopt says that no open bundle has the scene; an empty list would be a scene without
  // objects.
  if (!scene) return std::nullopt;
  return scene->build();
}

bool openBuiltIn(const std::string& file) {
  std::string error;
  std::unique_ptr<Bundle> bundle = Bundle::open(file, 0, &error);
  if (!bundle) {
    log::error("The program's own assets are missing: {0}: {1}", file, error);
    return false;
  }
  open(kBuiltIn, std::move(bundle));
  return true;
}

Asset* loadBuiltIn(std::string_view path, std::string_view kind) {
  // Unlike load(), this doesn't ask the update, which therefore can't replace what is fetched
  // here.
  Bundle* own = find(kBuiltIn);
  return own ? own->load(path, kind) : nullptr;
}

void releaseMemory() {
  for (const auto& [name, bundle] : bundles()) bundle->releaseMemory();
}

}  // namespace assets

std::unique_ptr<Asset> FileAsset::open(const AssetData& data) {
  auto file = std::make_unique<FileAsset>();
  // The copy takes the keeper along, so the bytes stay readable for as long as this asset has
  // them.
  file->data_ = data;
  return file;
}

std::unique_ptr<Asset> TemplateAsset::open(const AssetData& data) {
  auto asset = std::make_unique<TemplateAsset>();
  asset->data_ = data;
  return asset;
}

TemplateAsset::~TemplateAsset() {
  // There is no root when the template was never used or couldn't be built.
  if (SceneObject* root = root_) dropTemplate(root);
}

SceneObject* TemplateAsset::root() {
  // A build that gave null isn't tried again either; later calls get the same null.
  if (built_) return root_;
  built_ = true;  // first, so that a template that holds itself ends there
  std::vector<ContentError> errors;
  root_ = buildTemplate(Json::parse(data_.bytes), *data_.source, errors);
  report(data_, errors);
  // Nothing parses the bytes after this, so the hold on them can end, but only after report(),
  // which needs the name.
  data_ = {};
  return root_;
}

std::unique_ptr<Asset> SceneAsset::open(const AssetData& data) {
  auto asset = std::make_unique<SceneAsset>();
  asset->data_ = data;
  return asset;
}

std::vector<SceneObject*> SceneAsset::build() {
  std::vector<ContentError> errors;
  std::vector<SceneObject*> objects = buildScene(Json::parse(data_.bytes), *data_.source, errors);
  // exchange returns the former value, so only the first build reports; later ones would repeat
  // the same complaints.
  if (!std::exchange(reported_, true)) report(data_, errors);
  return objects;
}

}  // namespace engine
