/*
 * Finds templates through the engine's assets and copies them into the scene. The ways to make an
 * object meet in copyOf(), which holds the tests for a missing original and for quitting.
 */
#include "assets/ResourceMgr.h"

#include "core/AppMgr.h"

// Null without an original and while the program quits.
static SceneObject* copyOf(const SceneObject* original, std::optional<bool> active = std::nullopt) {
  return original && !Lifecycle::isQuitting() ? instantiate(original, nullptr, active) : nullptr;
}

bool ResourceMgr::HasBundles() {
  const AppMgr* app = AppMgr::Instance();
  // False as well before there is an AppMgr, so an early load gives null.
  return app && app->GetResLoadType() != Config::eResLoadType::Folder;
}

SceneObject* ResourceMgr::CreateFromAssetBundle(std::string_view bundleName, std::string_view path) {
  return Instantiate(bundleName, path, /*inactiveLoad=*/false);
}

SceneObject* ResourceMgr::Instantiate(std::string_view bundleName, std::string_view path, bool inactiveLoad) {
  const auto* original = LoadFromAssetBundle<SceneObject>(bundleName, path);
  // No value leaves the copy's activity to the template; false keeps it inactive until the caller
  // shows it.
  return copyOf(original, inactiveLoad ? std::optional(false) : std::nullopt);
}

SceneObject* ResourceMgr::Instantiate(const SceneObject* original) { return copyOf(original); }

// It is in its place before it is shown.
SceneObject* ResourceMgr::Instantiate(const SceneObject* original, const Vec3& position,
                                      const Quat& rotation) {
  SceneObject* copy = copyOf(original, false);
  if (!copy) return nullptr;
  copy->setPosition(position);
  copy->setRotation(rotation);
  // The original's own flag decides, so a copy of an inactive template stays hidden.
  copy->setActive(original->activeSelf());
  return copy;
}

void ResourceMgr::Release() { assets::releaseMemory(); }

void ResourceMgr::DontDestroyGameObjectOnLoad(SceneObject* target) {
  if (!target) return;
  scenes::keepAcrossScenes(target);
  AppMgr::Instance()->AddObject(target);
}
