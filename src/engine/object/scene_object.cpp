/*
 * Keeps the object tree, its searches, its components and its places. Changes of parent, active
 * flag or components update the data here first and then go to Lifecycle, which brings the
 * object's state in the scene in line. World places are worked out on demand: a setter only marks
 * the object and all below it as unknown, and toWorld fills them in from the top down. Each known
 * place therefore has known places above it, a rule that placeChanged relies on.
 */
#include "engine/object/scene_object.h"

#include <algorithm>

#include "engine/object/scenes.h"

namespace engine {

// Children are owned through plain pointers and go before this object's own components. The
// parent's list is not touched, so the object must have left it beforehand.
SceneObject::~SceneObject() {
  for (SceneObject* child : children_) delete child;
}

// --- Tree

std::vector<Ref<SceneObject>> SceneObject::children() const { return {children_.begin(), children_.end()}; }

SceneObject* SceneObject::child(std::string_view childName) const {
  for (SceneObject* c : children_)
    if (c->name == childName) return c;
  return nullptr;
}

SceneObject* SceneObject::findInTree(std::string_view wanted) const {
  if (name == wanted) return const_cast<SceneObject*>(this);
  for (const SceneObject* c : children_)
    if (SceneObject* found = c->findInTree(wanted)) return found;
  return nullptr;
}

// Empty steps and "." stay where they are, so "A//B" equals "A/B"; ".." from a top object gives
// null. Each step takes the first child of that name and never tries a second one.
SceneObject* SceneObject::find(std::string_view path) const {
  const SceneObject* at = this;
  while (!path.empty() && at) {
    const size_t slash = path.find('/');
    const std::string_view step = path.substr(0, slash);
    if (step == "..")
      at = at->parent_;
    else if (!step.empty() && step != ".")
      at = at->child(step);
    path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
  }
  return const_cast<SceneObject*>(at);
}

bool SceneObject::isDying() const {
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o->dying_) return true;
  return false;
}

bool SceneObject::isBelow(const SceneObject* other) const {
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o == other) return true;
  return false;
}

void SceneObject::setParent(SceneObject* parent, bool keepWorld) {
  if (parent == parent_ || isDying() || (parent && (parent->isDying() || parent->isBelow(this)))) return;
  // Taken as a copy before detaching, while the old parent still counts.
  const Affine place = toWorld();
  const Quat rotation = worldRotation();
  Lifecycle::detach(*this);
  parent_ = parent;
  if (parent)
    parent->children_.push_back(this);
  else if (scene_)
    scene_->roots_.push_back(this);
  if (parent && parent->scene_ != scene_) Lifecycle::setScene(*this, parent->scene_);

  if (keepWorld) {
    const Affine local = parent ? parent->toWorld().inverse() * place : place;
    position_ = local.shift;
    rotation_ = parent ? parent->worldRotation().inverse() * rotation : rotation;
    // A length alone loses the sign: with no rotation, a scale of -2 along x gives the axis (-2,
    // 0, 0), whose length is 2 and whose dot with (1, 0, 0) is -2, so -2 is kept.
    const auto along = [&](const Vec3& axis, const Vec3& own) {  // mirrored sides stay mirrored
      return std::copysign(length(axis), dot(axis, rotation_ * own));
    };
    scale_ = {along(local.x, {1, 0, 0}), along(local.y, {0, 1, 0}), along(local.z, {0, 0, 1})};
  }
  placeChanged();

  // Comes last, so that the new parent, scene and place already hold when the state changes.
  const bool shouldBeActive = scene_ && activeSelf_ && (!parent || parent->active_);
  if (shouldBeActive && !active_) Lifecycle::activate(*this);
  if (!shouldBeActive && active_) Lifecycle::deactivate(*this);
}

// The index counts the siblings without this object: moving A to 2 in A B C D gives B C A D.
// Anything too large means the end.
void SceneObject::setSiblingIndex(size_t index) {
  if (isDying() || (!parent_ && !scene_)) return;
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + static_cast<ptrdiff_t>(std::min(index, siblings.size())), this);
}

// --- State

void SceneObject::setActive(bool active) {
  if (activeSelf_ == active || isDying()) return;
  activeSelf_ = active;
  // Under an inactive parent or in a template only the flag changes.
  if (!scene_ || (parent_ && !parent_->active_)) return;
  if (active)
    Lifecycle::activate(*this);
  else
    Lifecycle::deactivate(*this);
}

// --- Components

Component* SceneObject::add(const ClassInfo& type) {
  std::unique_ptr<Component> owned = type.create();
  Component* c = owned.get();
  c->object_ = this;
  components_.push_back(std::move(owned));
  if (!scene_) return c;
  Lifecycle::create(*c);
  // Read after create, so a change of state made there counts.
  if (active_) Lifecycle::show(*c);
  return c;
}

Component* SceneObject::get(const ClassInfo& type) const {
  for (const auto& c : components_)
    if (c->isAlive() && c->classInfo().isA(type)) return c.get();
  return nullptr;
}

Component* SceneObject::getInParents(const ClassInfo& type, bool activeOnly) const {
  // With activeOnly an inactive object is passed over, but the walk goes on to its parents;
  // getInChildren gives up the whole branch instead.
  for (const SceneObject* o = this; o; o = o->parent_)
    if (!activeOnly || o->active_)
      if (Component* c = o->get(type)) return c;
  return nullptr;
}

Component* SceneObject::getInChildren(const ClassInfo& type, bool activeOnly) const {
  if (activeOnly && !active_) return nullptr;
  if (Component* c = get(type)) return c;
  for (const SceneObject* child : children_)
    if (Component* c = child->getInChildren(type, activeOnly)) return c;
  return nullptr;
}

// Walks the live lists, so visit must not add or remove components or children here.
void SceneObject::forEachBelow(const ClassInfo& type, bool activeOnly,
                               const std::function<void(Component&)>& visit) const {
  if (activeOnly && !active_) return;
  for (const auto& c : components_)
    if (c->isAlive() && c->classInfo().isA(type)) visit(*c);
  for (const SceneObject* child : children_) child->forEachBelow(type, activeOnly, visit);
}

// --- Place

void SceneObject::watchPlace(PlaceWatcher& watcher) { placeWatchers_.push_back(&watcher); }
void SceneObject::unwatchPlace(PlaceWatcher& watcher) { std::erase(placeWatchers_, &watcher); }

// Stopping early also means that a watcher hears nothing more until toWorld has been asked for
// again.
void SceneObject::placeChanged() {
  if (!placeKnown_) return;  // then nothing below knows its place either
  placeKnown_ = false;
  for (PlaceWatcher* watcher : placeWatchers_) watcher->placeChanged();
  for (SceneObject* child : children_) child->placeChanged();
}

void SceneObject::setPosition(const Vec3& p) {
  if (position_ == p) return;
  position_ = p;
  placeChanged();
}
void SceneObject::setRotation(const Quat& r) {
  // Normalised before comparing, so the same turn at another length can count as no change.
  const Quat turned = normalized(r);
  if (rotation_ == turned) return;
  rotation_ = turned;
  placeChanged();
}
void SceneObject::setScale(const Vec3& s) {
  if (scale_ == s) return;
  scale_ = s;
  placeChanged();
}
void SceneObject::setPlace(const Vec3& position, const Quat& rotation, const Vec3& scale) {
  position_ = position;
  rotation_ = normalized(rotation);
  scale_ = scale;
  placeChanged();
}

const Affine& SceneObject::toWorld() const {
  if (!placeKnown_) {
    const Affine local = Affine::of(position_, rotation_, scale_);
    // Asking the parent first makes its place known too. The result is a reference to the cache,
    // which a later move overwrites.
    toWorld_ = parent_ ? parent_->toWorld() * local : local;
    placeKnown_ = true;
  }
  return toWorld_;
}

// Multiplied up the tree rather than read from the matrix, which has scale and mirroring mixed in.
Quat SceneObject::worldRotation() const { return parent_ ? parent_->worldRotation() * rotation_ : rotation_; }

// Lengths drop the sign: a scale of (-2, 1, 1) at the top reads as (2, 1, 1).
Vec3 SceneObject::worldScale() const {
  const Affine& w = toWorld();
  return {length(w.x), length(w.y), length(w.z)};
}

void SceneObject::setWorldPosition(const Vec3& p) {
  setPosition(parent_ ? parent_->toWorld().inverse() * p : p);
}

void SceneObject::setWorldRotation(const Quat& r) {
  setRotation(parent_ ? parent_->worldRotation().inverse() * r : r);
}

void SceneObject::lookAt(const Vec3& point) {
  const Vec3 way = point - worldPosition();
  if (way != Vec3{}) setWorldRotation(Quat::lookRotation(way));
}

// Multiplying on the right turns about the object's own axes; turnAround multiplies on the left,
// for axes of the world.
void SceneObject::turn(const Vec3& degrees) { setRotation(rotation_ * Quat::euler(degrees)); }

void SceneObject::turnAround(const Vec3& point, const Vec3& axis, float degrees) {
  const Quat turned = Quat::angleAxis(degrees, axis);
  const Quat rotation = turned * worldRotation();
  // Half a turn about y through the origin takes (1, 0, 0) to (-1, 0, 0).
  setWorldPosition(point + turned * (worldPosition() - point));
  setWorldRotation(rotation);
}

}  // namespace engine
