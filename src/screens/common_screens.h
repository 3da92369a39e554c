#pragma once
// Finds the screens that several scenes have, such as the message box. Each scene has its own, known to its
// manager; a scene without a manager may have some right below its interface.

#include <initializer_list>

#include "core/AppMgr.h"
#include "core/FManager.h"
#include "engine/ui/root.h"

namespace common_screens {

using eSceneType = AppMgr::eSceneType;

inline eSceneType CurrentScene() {
  const AppMgr* app = AppMgr::Instance();
  return app ? app->SceneType : eSceneType::None;
}

inline bool IsOneOf(std::initializer_list<eSceneType> scenes) {
  return std::find(scenes.begin(), scenes.end(), CurrentScene()) != scenes.end();
}

// Null in any other scene, and while one takes the place of another.
template <class T>
T* Find(std::string_view name, std::initializer_list<eSceneType> scenes) {
  const FManager* manager = IsOneOf(scenes) ? FManager::Current() : nullptr;
  return manager ? manager->GetUI<T>(name) : nullptr;
}

template <class T>
T* FindInAnyScene(std::string_view name) {
  if (CurrentScene() != eSceneType::None)
    return Find<T>(name, {eSceneType::Title, eSceneType::Lobby, eSceneType::Stage, eSceneType::Training});
  const UIRoot* root = scenes::findOfType<UIRoot>();
  const SceneObject* screen = root ? root->object()->child(name) : nullptr;
  return screen ? screen->get<T>() : nullptr;
}

// Questions always open with their clip where no battle waits for them.
inline void ShowBox(FComponent& box, bool playAni) {
  box.SetUIActive(true, playAni || IsOneOf({eSceneType::Title, eSceneType::Lobby}));
}

}  // namespace common_screens

namespace GameSupport {

inline bool IsShowGameStroyUI() {  // a story is told over the battle
  using enum AppMgr::eSceneType;
  const FManager* battle = common_screens::IsOneOf({Stage, Training}) ? FManager::Current() : nullptr;
  return battle && (battle->IsActiveUI("StroyPopup") || battle->IsActiveUI("StoryCommunicationPopup"));
}

}  // namespace GameSupport
