#pragma once
// Scenes: the trees of objects that live now, and the switching between them.
//
// One scene is current; others can lie on top of it; objects that are kept across scenes lie in none of them.
// A switch happens between two frames: first every hidden hook of the old scenes runs while all of it can
// still be found, then its objects go, then the new scene's objects get their creation, shown and first-start
// hooks. Only then does its load read as done.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/scene_object.h"

namespace engine {

class Scene final : public Object {
 public:
  explicit Scene(std::string sceneName) : name(std::move(sceneName)) {}
  const std::string name;
  const std::vector<SceneObject*>& roots() const { return roots_; }

 private:
  friend class SceneObject;
  friend class Lifecycle;
  std::vector<SceneObject*> roots_;
};

// A running load. Readers poll it; the one that started it may hold the activation back.
class SceneLoad {
 public:
  const std::string& sceneName() const { return sceneName_; }
  float progress() const { return progress_; }  // 0 to 1; a held load waits at 0.9
  bool done() const { return done_; }
  bool failed() const { return failed_; }  // no scene of that name; done() holds too
  bool allowActivation = true;

 private:
  friend class Lifecycle;
  std::string sceneName_;
  float progress_ = 0;
  bool done_ = false;
  bool failed_ = false;
  bool additive_ = false;
  std::vector<SceneObject*> roots_;  // built, waiting for activation
};
using SceneLoadPtr = std::shared_ptr<SceneLoad>;

namespace scenes {

SceneLoadPtr load(std::string_view name);  // takes the place of all scenes
SceneLoadPtr loadOnTop(std::string_view name);
void unload(std::string_view name);  // between two frames
Scene* current();

void keepAcrossScenes(SceneObject* object);  // with its whole tree, which must be at the top of its scene

// Over all that lives, inactive objects included: the current scene first, then those on top, then what is
// kept.
Component* findOfType(const ClassInfo& type);
template <class T>
T* findOfType() {
  return static_cast<T*>(findOfType(T::staticClass()));
}
std::vector<Component*> findAll(const ClassInfo& type, bool activeOnly = false);
template <class T>
std::vector<T*> findAll(bool activeOnly = false) {
  std::vector<T*> all;
  for (Component* c : findAll(T::staticClass(), activeOnly)) all.push_back(static_cast<T*>(c));
  return all;
}
SceneObject* find(std::string_view name);  // the first object of that name

}  // namespace scenes

// The top objects of the scene of that name, in no scene yet; nothing when there is no such scene.
using SceneBuilder = std::function<std::optional<std::vector<SceneObject*>>(const std::string& name)>;

// The engine's side: who gets which hook when.
class Lifecycle {
 public:
  static SceneObject* make(std::string_view name, SceneObject* parent);
  static SceneObject* copy(const SceneObject& original, SceneObject* parent, std::optional<bool> active);
  static void destroy(SceneObject& object);
  static void destroy(Component& component);
  static void keepAcrossScenes(SceneObject& object);
  static SceneLoadPtr startLoad(std::string_view name, bool additive);
  static std::vector<Scene*> allScenes();

  static void startDue();  // first-start hooks that are due
  static void runEarlyFrame();
  static void runPhysicsStep();
  static void runFrame();
  static void runLateFrame();
  static void freeDestroyed();
  static void switchScenes();  // between two frames
  static void setSceneBuilder(SceneBuilder builder);

  static void applicationPaused(bool paused);
  static void applicationFocused(bool focused);
  static void screenResized();

  // Raises the flag, runs the quit hooks, ends every scene.
  static void quit();
  static bool isQuitting();
  static bool isTearingDown();  // a scene ends: no singleton may be made now
  static void reset();          // as at the start of the program; for tests

 private:
  friend class SceneObject;
  friend class Component;
  friend class ContentBuilder;
  static SceneObject* copyTree(const SceneObject& original);  // in no scene
  static void create(Component& c);
  static bool belongsShown(const Component& c);
  static void show(Component& c);
  template <class Run>
  static void runHook(Hook hook, const Run& run);
  static void hide(Component& c);
  static void tellDestroyed(Component& c);
  static void activate(SceneObject& object);
  static void deactivate(SceneObject& object);
  static void setScene(SceneObject& object, Scene* scene);
  static void activateLoaded(SceneLoad& load);
  static void begin(Scene& scene, const std::vector<SceneObject*>& roots);
  static void end(const std::vector<Scene*>& scenes);
  static void detach(SceneObject& object);
  static void createAll(const SceneObject& root);  // the creation hooks of a tree
  static void enter(SceneObject& root);            // those of a new tree, then its shown hooks
};

}  // namespace engine
