#pragma once
// SceneObject: a named place in a scene with children and components.
//
// An object's own active flag and its state in the scene are two questions: activeSelf() is what was set on
// it, active() also asks every parent. Positions are local to the parent unless a name says world.
//
// destroy() takes an object out of every search, list and measure at once and runs its last hooks inside the
// call; the memory goes at the end of the frame. Every search goes depth first from the object itself,
// matches derived classes and includes inactive objects.

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"
#include "engine/object/ref.h"

namespace engine {

class Scene;

// For the engine's parts that keep their own account of places: told once when a place has changed, and again
// only after it was asked for. Nothing may be moved from there.
class PlaceWatcher {
 public:
  virtual void placeChanged() = 0;

 protected:
  ~PlaceWatcher() = default;
};

class SceneObject final : public Object {
 public:
  static constexpr int32_t kLayerCount = 32;

  std::string name;
  std::string tag;

  int32_t layer() const { return layer_; }
  void setLayer(int32_t layer) { layer_ = layer; }

  // --- Tree
  SceneObject* parent() const { return parent_; }
  size_t childCount() const { return children_.size(); }
  SceneObject* childAt(size_t index) const { return index < children_.size() ? children_[index] : nullptr; }
  std::vector<Ref<SceneObject>> children() const;  // a snapshot: hooks may change the tree while one walks it
  SceneObject* child(std::string_view name) const;             // a direct child
  SceneObject* find(std::string_view path) const;              // "Root/Title", "..", "." and "" for itself
  SceneObject* findInTree(std::string_view name) const;        // the first of that name, itself included
  bool isBelow(const SceneObject* other) const;                // or the same
  void setParent(SceneObject* parent, bool keepWorld = true);  // null: the top of its scene
  void setSiblingIndex(size_t index);
  Scene* scene() const { return scene_; }  // null for a template
  bool isTemplate() const { return scene_ == nullptr; }

  // --- State
  bool activeSelf() const { return activeSelf_; }
  bool active() const { return active_; }
  void setActive(bool active);

  // --- Components
  template <class T>
  T* add() {
    return static_cast<T*>(add(T::staticClass()));
  }
  Component* add(const ClassInfo& type);
  template <class T>
  T* get() const {
    return static_cast<T*>(get(T::staticClass()));
  }
  Component* get(const ClassInfo& type) const;
  template <class T>
  std::vector<T*> getAll() const {  // of this object alone
    std::vector<T*> found;
    for (const auto& c : components_)
      if (c->isAlive() && c->classInfo().isA(T::staticClass())) found.push_back(static_cast<T*>(c.get()));
    return found;
  }
  template <class T>
  T* getOrAdd() {
    T* c = get<T>();
    return c ? c : add<T>();
  }
  template <class T>
  T* getInParents(bool activeOnly = false) const {
    return static_cast<T*>(getInParents(T::staticClass(), activeOnly));
  }
  template <class T>
  T* getInChildren(bool activeOnly = false) const {
    return static_cast<T*>(getInChildren(T::staticClass(), activeOnly));
  }
  template <class T>
  std::vector<T*> getAllInChildren(bool activeOnly = false) const {
    std::vector<T*> found;
    forEachBelow(T::staticClass(), activeOnly, [&](Component& c) { found.push_back(static_cast<T*>(&c)); });
    return found;
  }
  Component* getInParents(const ClassInfo& type, bool activeOnly = false) const;
  Component* getInChildren(const ClassInfo& type, bool activeOnly = false) const;
  void forEachBelow(const ClassInfo& type, bool activeOnly,
                    const std::function<void(Component&)>& visit) const;
  std::span<const std::unique_ptr<Component>> components() const { return components_; }

  // --- Place
  const Vec3& position() const { return position_; }
  const Quat& rotation() const { return rotation_; }
  const Vec3& scale() const { return scale_; }
  void setPosition(const Vec3& p);
  void setRotation(const Quat& r);  // any length but 0: it is normalised
  void setScale(const Vec3& s);
  void setPlace(const Vec3& position, const Quat& rotation, const Vec3& scale);
  const Affine& toWorld() const;  // from local to world space
  Vec3 worldPosition() const { return toWorld().shift; }
  Quat worldRotation() const;
  Vec3 worldScale() const;
  void setWorldPosition(const Vec3& p);
  void setWorldRotation(const Quat& r);
  Vec3 right() const { return normalized(toWorld().x); }
  Vec3 up() const { return normalized(toWorld().y); }
  Vec3 forward() const { return normalized(toWorld().z); }
  void lookAt(const Vec3& point);  // in the world, with y up; nothing for the own place
  void turn(const Vec3& degrees);  // about its own axes
  // About an axis of the world through a point, which moves it too.
  void turnAround(const Vec3& point, const Vec3& axis, float degrees);
  // A direction of the world as this object sees it, whatever its size.
  Vec3 toLocalDirection(const Vec3& direction) const { return worldRotation().inverse() * direction; }
  void watchPlace(PlaceWatcher& watcher);
  void unwatchPlace(PlaceWatcher& watcher);

  ~SceneObject() override;

 private:
  friend class Lifecycle;
  friend class Scene;
  friend class ContentBuilder;
  SceneObject() = default;

  void placeChanged();
  bool isDying() const;  // destroyed, or below one that is

  SceneObject* parent_ = nullptr;
  Scene* scene_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<std::unique_ptr<Component>> components_;
  int32_t layer_ = 0;
  bool activeSelf_ = true;
  bool active_ = false;
  bool dying_ = false;  // destroyed itself

  Vec3 position_;
  Quat rotation_;
  Vec3 scale_{1, 1, 1};
  mutable bool placeKnown_ = false;
  mutable Affine toWorld_;
  std::vector<PlaceWatcher*> placeWatchers_;
};

// A new active object at the top of the current scene, or below a parent, whose layer it takes. What is made
// while its scene ends, ends with it.
SceneObject* create(std::string_view name, SceneObject* parent = nullptr);

// A copy of a template or of a living object, named after it with "(Clone)" behind; references inside the
// tree point into the copy. Parent and active state hold before any hook of the copy runs.
SceneObject* instantiate(const SceneObject* original, SceneObject* parent = nullptr,
                         std::optional<bool> active = std::nullopt);

// Harmless when repeated and for null.
void destroy(SceneObject* object);
void destroy(Component* component);
void destroyLater(SceneObject* object, float seconds);  // scaled time

template <class T>
T* Component::get() const {
  return object_->get<T>();
}
template <class T>
T* Component::getInParents() const {
  return object_->getInParents<T>();
}
template <class T>
T* Component::getInChildren() const {
  return object_->getInChildren<T>();
}

}  // namespace engine
