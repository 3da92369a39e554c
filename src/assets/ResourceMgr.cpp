#include "assets/ResourceMgr.h"

#include "core/AppMgr.h"

bool ResourceMgr::HasBundles() {
  const AppMgr* app = AppMgr::Instance();
  return app && app->GetResLoadType() != Config::eResLoadType::Folder;
}

SceneObject* ResourceMgr::CreateFromAssetBundle(std::string_view bundleName, std::string_view path) {
  return Instantiate(bundleName, path, /*inactiveLoad=*/false);
}

SceneObject* ResourceMgr::Instantiate(std::string_view bundleName, std::string_view path, bool inactiveLoad) {
  const auto* original = LoadFromAssetBundle<SceneObject>(bundleName, path);
  if (!original) return nullptr;
  return inactiveLoad ? instantiate(original, nullptr, false) : instantiate(original);
}

SceneObject* ResourceMgr::Instantiate(const SceneObject* original) {
  return original ? instantiate(original) : nullptr;
}

// It is in its place before it is shown.
SceneObject* ResourceMgr::Instantiate(const SceneObject* original, const Vec3& position,
                                      const Quat& rotation) {
  SceneObject* copy = original ? instantiate(original, nullptr, false) : nullptr;
  if (!copy) return nullptr;
  copy->setPosition(position);
  copy->setRotation(rotation);
  copy->setActive(original->activeSelf());
  return copy;
}

void ResourceMgr::Release() { assets::releaseMemory(); }

void ResourceMgr::DontDestroyGameObjectOnLoad(SceneObject* target) {
  if (!target) return;
  scenes::keepAcrossScenes(target);
  AppMgr::Instance()->AddObject(target);
}
