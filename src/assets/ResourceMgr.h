#pragma once
// ResourceMgr: turns the path of an asset into the asset, or into a new object made from a template.
//
//   ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/Sword.png")
//   ResourceMgr::CreateFromAssetBundle<UIDamageText>("ui", "UI/DamageText.prefab")
//
// Only the last part of a path counts, and an asset of that name in the bundle "update" goes before that of
// the named bundle. What isn't there gives null, as does everything in the load mode Folder, and no object is
// made while the program quits: callers test for null and skip their work.

#include <string_view>
#include <type_traits>

#include "core/prelude.h"
#include "engine/asset/assets.h"
#include "engine/ui/atlas.h"

class ResourceMgr {
 public:
  ResourceMgr() = delete;

  // --- Assets, each shared by all who load it. A template is loaded as SceneObject.
  template <class T>
  static T* LoadFromAssetBundle(std::string_view bundleName, std::string_view path) {
    if (!HasBundles()) return nullptr;
    if constexpr (std::is_same_v<T, SceneObject>)
      return assets::loadTemplate(bundleName, path);
    else
      return assets::load<T>(bundleName, path);
  }
  // A picture with the small pictures on it.
  static Atlas* LoadFromAssetBundleWithSubObject(std::string_view bundleName, std::string_view path) {
    return LoadFromAssetBundle<Atlas>(bundleName, path);
  }

  // --- New objects; with a type, their component of it
  static SceneObject* CreateFromAssetBundle(std::string_view bundleName, std::string_view path);
  static SceneObject* Instantiate(std::string_view bundleName, std::string_view path, bool inactiveLoad);
  static SceneObject* Instantiate(const SceneObject* original);
  static SceneObject* Instantiate(const SceneObject* original, const Vec3& position, const Quat& rotation);
  template <class T, class... Arguments>
  static T* CreateFromAssetBundle(const Arguments&... arguments) {
    return component<T>(CreateFromAssetBundle(arguments...));
  }
  template <class T, class... Arguments>
  static T* Instantiate(const Arguments&... arguments) {
    return component<T>(Instantiate(arguments...));
  }

  // --- The program's own assets, which no update replaces
  template <class T>
  static T* LoadResourceFromCache(std::string_view path) {
    return assets::loadBuiltIn<T>(path);
  }

  static void Release();  // gives back the memory of all that can be loaded again
  static void DontDestroyGameObjectOnLoad(SceneObject* target);

 private:
  static bool HasBundles();
  template <class T>
  static T* component(SceneObject* object) {
    return object ? object->get<T>() : nullptr;
  }
};
