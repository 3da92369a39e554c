/*
 * Runs the life of scene objects and their components, from making or copying through showing,
 * starting and frame hooks to destruction, along with the loading and ending of scenes. All of it
 * shares one SceneState. Creation comes before showing, showing queues a component for its start,
 * and the frame hooks reach only what is shown and started. Hooks may change the tree at any
 * point, so the tree passes work on snapshots of Refs and ask the flags again. Destroyed objects
 * read as none after their last hooks, but their memory stays until freeDestroyed().
 */
#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/object/delayed_calls.h"
#include "engine/object/scenes.h"

namespace engine {

namespace {

// current and kept begin as nameless scenes, so create() works before the first load. A load that
// replaces scenes ends current and onTop but leaves kept alone.
struct SceneState {
  std::unique_ptr<Scene> current = std::make_unique<Scene>("");
  std::vector<std::unique_ptr<Scene>> onTop;
  std::unique_ptr<Scene> kept = std::make_unique<Scene>("");
  std::vector<SceneLoadPtr> loads;
  std::vector<std::string> unloads;
  SceneBuilder builder;

  std::vector<Ref<Component>> stepping;  // those with frame hooks, in the order of their showing
  // May name a component twice when it is hidden and shown again before its start; started_ lets
  // only one of them count.
  std::vector<Ref<Component>> toStart;
  std::vector<SceneObject*> destroyed;  // freed at the end of the frame
  std::vector<std::unique_ptr<Component>> destroyedComponents;
  int32_t creating = 0;  // trees whose creation hooks run now
  bool quitting = false;
  bool tearingDown = false;
};
SceneState& sceneState() {
  static SceneState* state = new SceneState;
  return *state;
}

// A snapshot, parents first: the hooks that follow may change the tree.
void collect(const SceneObject& object, std::vector<Ref<Component>>& into) {
  for (const auto& c : object.components())
    if (c->isAlive()) into.push_back(c.get());
  for (size_t i = 0; i < object.childCount(); ++i) collect(*object.childAt(i), into);
}

}  // namespace

// --- Hooks of one component

void Lifecycle::create(Component& c) {
  // created_ is set before the hook, so a nested call can't run it twice. A component that is
  // ending gets no late creation, and so no onDestroyed() either.
  if (c.created_ || c.ending_) return;
  c.created_ = true;
  c.hooks_ = c.classInfo().hooks;
  c.onCreated();
}

// Hooks and the scope objects of routines change this, so it is asked again after each.
bool Lifecycle::belongsShown(const Component& c) { return c.object_->active_ && c.enabled_ && !c.ending_; }

void Lifecycle::show(Component& c) {
  create(c);
  if (c.shown_ || !belongsShown(c)) return;
  // Only the first showing gets this hook. It may disable the component, destroy it or show it
  // itself, so the conditions are tested anew before shown_ is set.
  if (!std::exchange(c.firstShown_, true)) c.onFirstShown();
  if (c.shown_ || !belongsShown(c)) return;
  c.shown_ = true;
  if (!c.started_) sceneState().toStart.push_back(&c);
  constexpr auto kStepping =
      static_cast<uint32_t>(Hook::EarlyFrame) | static_cast<uint32_t>(Hook::PhysicsStep) |
      static_cast<uint32_t>(Hook::Frame) | static_cast<uint32_t>(Hook::LateModels) |
      static_cast<uint32_t>(Hook::LateCameras) | static_cast<uint32_t>(Hook::LateFrame);
  // stepping_ says that the component stands in the list already. One hidden and shown again
  // before the next early frame keeps its place.
  if ((c.hooks_ & kStepping) && !std::exchange(c.stepping_, true)) sceneState().stepping.push_back(&c);
  c.onShown();
}

void Lifecycle::hide(Component& c) {
  // Disabling alone leaves the routines running; they stop when the object is inactive or the
  // component is ending.
  if (!c.object_->active_ || c.ending_) Routines::stopAll(c);
  if (!belongsShown(c) && std::exchange(c.shown_, false)) c.onHidden();
}

// --- Trees

void Lifecycle::createAll(const SceneObject& root) {
  std::vector<Ref<Component>> all;
  collect(root, all);
  // While this is above zero, activate() creates a whole tree before it shows any of it, since the
  // pass here may not have reached that tree yet.
  ++sceneState().creating;
  for (const Ref<Component>& c : all)
    if (c) create(*c);
  --sceneState().creating;
}

void Lifecycle::enter(SceneObject& root) {
  createAll(root);
  if (root.isAlive() && root.activeSelf_ && !root.active_ && (!root.parent_ || root.parent_->active_))
    activate(root);
}

void Lifecycle::activate(SceneObject& object) {
  std::vector<Ref<Component>> all;
  // The flags of the whole tree are set before any hook runs, so the first onShown() already finds
  // the rest active. A child with activeSelf_ off keeps its subtree out.
  const auto mark = [&all](auto&& self, SceneObject& o) -> void {
    o.active_ = true;
    for (const auto& c : o.components_)
      if (c->isAlive()) all.push_back(c.get());
    for (SceneObject* child : o.children_)
      if (child->activeSelf_) self(self, *child);
  };
  mark(mark, object);
  if (sceneState().creating > 0) createAll(object);  // a creation hook shows what waits for its own
  for (const Ref<Component>& c : all)
    if (c) show(*c);
}

void Lifecycle::deactivate(SceneObject& object) {
  std::vector<Ref<Component>> all;
  const auto mark = [&all](auto&& self, SceneObject& o) -> void {
    if (!std::exchange(o.active_, false)) return;
    for (const auto& c : o.components_)
      if (c->isAlive()) all.push_back(c.get());
    for (SceneObject* child : o.children_) self(self, *child);
  };
  mark(mark, object);
  Routines::endUnanchored();
  // Backwards, so children hide before their parents, the reverse of showing.
  for (auto c = all.rbegin(); c != all.rend(); ++c)
    if (*c) hide(**c);
}

void Lifecycle::detach(SceneObject& object) {
  if (object.parent_)
    std::erase(object.parent_->children_, &object);
  else if (object.scene_)
    std::erase(object.scene_->roots_, &object);
}

void Lifecycle::setScene(SceneObject& object, Scene* scene) {
  object.scene_ = scene;
  for (SceneObject* child : object.children_) setScene(*child, scene);
}

// --- Making and destroying

SceneObject* Lifecycle::make(std::string_view name, SceneObject* parent) {
  auto* object = new SceneObject;
  object->name = name;
  object->parent_ = parent;
  object->scene_ = parent ? parent->scene_ : sceneState().current.get();
  if (parent) {
    object->layer_ = parent->layer_;
    parent->children_.push_back(object);
  } else {
    object->scene_->roots_.push_back(object);
  }
  // Below a parent without a scene, as in a template, the new object stays inactive.
  object->active_ = object->scene_ && (!parent || parent->active_);
  return object;
}

// Works in three passes: the first makes the objects and components and pairs each original with
// its copy, the second copies the fields, the third clears the pairs. A field may refer to any
// part of the tree, so all pairs must stand before the first field is copied. No lifecycle hook is
// called here.
SceneObject* Lifecycle::copyTree(const SceneObject& original) {
  std::vector<std::pair<const SceneObject*, SceneObject*>> pairs;
  const auto copyObjects = [&pairs](auto&& self, const SceneObject& from) -> SceneObject* {
    auto* to = new SceneObject;
    pairs.emplace_back(&from, to);
    TreeCopy::pair(const_cast<SceneObject&>(from), to);
    to->name = from.name;
    to->tag = from.tag;
    to->layer_ = from.layer_;
    to->activeSelf_ = from.activeSelf_;
    to->position_ = from.position_;
    to->rotation_ = from.rotation_;
    to->scale_ = from.scale_;
    to->components_.reserve(from.components_.size());
    for (const auto& c : from.components_) {
      if (!c->isAlive()) continue;
      std::unique_ptr<Component> copy = c->classInfo().create();
      copy->object_ = to;
      copy->enabled_ = c->enabled_;
      TreeCopy::pair(*c, copy.get());
      to->components_.push_back(std::move(copy));
    }
    to->children_.reserve(from.children_.size());
    for (const SceneObject* child : from.children_) {
      SceneObject* copy = self(self, *child);
      copy->parent_ = to;
      to->children_.push_back(copy);
    }
    return to;
  };
  SceneObject* root = copyObjects(copyObjects, original);

  for (const auto& [from, to] : pairs) {
    size_t i = 0;
    for (const auto& c : from->components_) {
      if (!c->isAlive()) continue;
      // Dead components are skipped in both passes, so i counts only the copied ones: if the
      // second of three is dead, the third goes with copy 1.
      Component& copy = *to->components_[i++];
      for (const FieldInfo& field : c->classInfo().fields)
        field.type->copy(field.in(std::as_const(*c)), field.in(copy), TreeCopy());
    }
  }
  for (const auto& [from, to] : pairs) {
    TreeCopy::pair(const_cast<SceneObject&>(*from), nullptr);
    for (const auto& c : from->components_) TreeCopy::pair(*c, nullptr);
  }
  return root;
}

SceneObject* Lifecycle::copy(const SceneObject& original, SceneObject* parent, std::optional<bool> active) {
  SceneObject* root = copyTree(original);
  root->name += "(Clone)";
  // Set before entering: with false the copy gets its creation hooks but isn't shown.
  if (active) root->activeSelf_ = *active;
  root->parent_ = parent;
  if (parent)
    parent->children_.push_back(root);
  else
    sceneState().current->roots_.push_back(root);
  setScene(*root, parent ? parent->scene_ : sceneState().current.get());
  // Without a scene, as below an object of a template, the copy runs no hooks.
  if (root->scene_) enter(*root);
  return root;
}

// Once, however many ways its end is asked for.
void Lifecycle::tellDestroyed(Component& c) {
  c.ending_ = true;
  // created_ is cleared before the hook, so a destroy() from within it can't bring a second call.
  // What was never created isn't told.
  if (std::exchange(c.created_, false)) c.onDestroyed();
}

void Lifecycle::destroy(SceneObject& object) {
  if (object.isDying() || object.isTemplate()) return;
  // Set first, so that destroying the object again from one of its hooks does nothing.
  object.dying_ = true;
  detach(object);
  if (object.active_) deactivate(object);

  std::vector<Ref<Component>> all;
  collect(object, all);
  for (auto c = all.rbegin(); c != all.rend(); ++c)
    if (*c) hide(**c);  // who still waits for it, where the hidden hook of another does this
  for (auto c = all.rbegin(); c != all.rend(); ++c)
    if (*c) tellDestroyed(**c);

  // Comes only after all the hooks: until here Refs to the parts still work, so an onDestroyed()
  // can use its neighbours.
  const auto retire = [](auto&& self, SceneObject& o) -> void {
    for (const auto& c : o.components_) c->retire();
    o.retire();
    for (SceneObject* child : o.children_) self(self, *child);
  };
  retire(retire, object);
  // Freed later, because the caller may be one of the object's own hooks.
  sceneState().destroyed.push_back(&object);
}

void Lifecycle::destroy(Component& c) {
  if (c.object_->isDying() || c.object_->isTemplate() || std::exchange(c.ending_, true)) return;
  hide(c);
  tellDestroyed(c);
  if (!c.isAlive()) return;  // a hook destroyed the whole object
  c.retire();
  Routines::endUnanchored();
  auto& siblings = c.object_->components_;
  const auto at =
      std::find_if(siblings.begin(), siblings.end(), [&](auto& sibling) { return sibling.get() == &c; });
  // The list takes over ownership and keeps the memory, since this may have been called from a
  // hook of c itself.
  sceneState().destroyedComponents.push_back(std::move(*at));
  siblings.erase(at);
}

void Lifecycle::freeDestroyed() {
  SceneState& s = sceneState();
  for (SceneObject* object : std::exchange(s.destroyed, {})) delete object;
  std::exchange(s.destroyedComponents, {});
}

// --- Frames

void Lifecycle::startDue() {
  std::vector<Ref<Component>>& toStart = sceneState().toStart;
  // The size is read anew each time, so what an onStarted() shows is started in this pass too. The
  // Ref is copied because the list may grow and move. A component hidden by now is dropped, and
  // queued again when it is next shown.
  for (size_t i = 0; i < toStart.size(); ++i) {
    const Ref<Component> c = toStart[i];
    if (c && c->shown_ && !std::exchange(c->started_, true)) c->onStarted();
  }
  toStart.clear();
}

template <class Run>
void Lifecycle::runHook(Hook hook, const Run& run) {
  startDue();
  // The count is fixed before the loop: with 3 in the list, a fourth shown by one of them waits
  // for the next hook.
  std::vector<Ref<Component>>& stepping = sceneState().stepping;
  // What is shown meanwhile waits for its first start.
  for (size_t i = 0, count = stepping.size(); i < count; ++i)
    if (Component* c = stepping[i];
        c && c->shown_ && c->started_ && (c->hooks_ & static_cast<uint32_t>(hook)) != 0)
      run(*c);
}

void Lifecycle::runEarlyFrame() {
  // The list is thinned here, before the pass, and not while hooks run over it. Clearing stepping_
  // lets show() add the component again, then at the end.
  std::erase_if(sceneState().stepping, [](const Ref<Component>& c) {
    if (!c) return true;
    if (!c->shown_) c->stepping_ = false;
    return !c->shown_;
  });
  runHook(Hook::EarlyFrame, [](Component& c) { c.onEarlyFrame(); });
}
void Lifecycle::runPhysicsStep() {
  runHook(Hook::PhysicsStep, [](Component& c) { c.onPhysicsStep(); });
}
void Lifecycle::runFrame() {
  runHook(Hook::Frame, [](Component& c) { c.onFrame(); });
}
void Lifecycle::runLateFrame() {
  // Each group gets a full pass, so the cameras come after all the models, and the rest after
  // both.
  for (const Hook group : {Hook::LateModels, Hook::LateCameras, Hook::LateFrame})
    runHook(group, [](Component& c) { c.onLateFrame(); });
}

template <class Run>
static void tellAll(Hook hook, Run&& run) {
  for (Component* component : scenes::findAll(Component::staticClass())) {
    // Destroying leaves the memory in place, so a Ref made only now reads a component that an
    // earlier hook destroyed as none.
    const Ref<Component> c = component;
    if (c && c->classInfo().uses(hook)) run(*c);
  }
}
void Lifecycle::applicationPaused(bool paused) {
  tellAll(Hook::Pause, [=](Component& c) { c.onPause(paused); });
}
void Lifecycle::applicationFocused(bool focused) {
  tellAll(Hook::Focus, [=](Component& c) { c.onFocus(focused); });
}
void Lifecycle::screenResized() {
  tellAll(Hook::ScreenResized, [](Component& c) { c.onScreenResized(); });
}

// --- Scenes

void Lifecycle::setSceneBuilder(SceneBuilder builder) { sceneState().builder = std::move(builder); }

std::vector<Scene*> Lifecycle::allScenes() {
  SceneState& s = sceneState();
  std::vector<Scene*> all{s.current.get()};
  for (const auto& scene : s.onTop) all.push_back(scene.get());
  all.push_back(s.kept.get());
  return all;
}

void Lifecycle::end(const std::vector<Scene*>& scenes) {
  SceneState& s = sceneState();
  const bool before = std::exchange(s.tearingDown, true);
  // Everything is hidden before anything is destroyed, so that the hidden hooks can still find the
  // other roots. A root that a hook has moved to another scene, as keepAcrossScenes() does, is
  // passed over.
  for (Scene* scene : scenes)
    for (const Ref<SceneObject>& root :
         std::vector<Ref<SceneObject>>(scene->roots_.begin(), scene->roots_.end()))
      if (root && root->active_ && root->scene_ == scene) deactivate(*root);
  const auto hasRoots = [](const Scene* scene) { return !scene->roots_.empty(); };
  for (auto scene = std::find_if(scenes.begin(), scenes.end(), hasRoots); scene != scenes.end();
       scene = std::find_if(scenes.begin(), scenes.end(), hasRoots))  // last hooks may make others anywhere
    destroy(*(*scene)->roots_.front());
  s.tearingDown = before;
}

void Lifecycle::begin(Scene& scene, const std::vector<SceneObject*>& roots) {
  // All roots join the scene before any hook runs, and all are created before this shows any, so
  // hooks can find the other roots and onShown() can rely on their creation.
  for (SceneObject* root : roots) {
    setScene(*root, &scene);
    scene.roots_.push_back(root);
  }
  const std::vector<Ref<SceneObject>> entering(roots.begin(), roots.end());
  for (const Ref<SceneObject>& root : entering)
    if (root) createAll(*root);
  for (const Ref<SceneObject>& root : entering)
    if (root && root->activeSelf_ && !root->active_ && !root->parent_) activate(*root);
  startDue();
}

void Lifecycle::activateLoaded(SceneLoad& load) {
  SceneState& s = sceneState();
  auto scene = std::make_unique<Scene>(load.sceneName_);
  Scene& entered = *scene;
  if (load.additive_) {
    s.onTop.push_back(std::move(scene));
  } else {
    std::vector<Scene*> old{s.current.get()};
    for (const auto& other : s.onTop) old.push_back(other.get());
    // The old scene stays current while it ends, so what its last hooks make at the top lands
    // there and is destroyed with it.
    end(old);
    s.onTop.clear();
    s.current = std::move(scene);
  }
  begin(entered, std::exchange(load.roots_, {}));
  load.progress_ = 1;
  load.done_ = true;
}

void Lifecycle::switchScenes() {
  SceneState& s = sceneState();
  // Names asked for while these scenes end wait for the next call.
  for (const std::string& name : std::exchange(s.unloads, {})) {
    const auto named = [&](const std::unique_ptr<Scene>& scene) { return scene->name == name; };
    const auto found = std::find_if(s.onTop.begin(), s.onTop.end(), named);
    if (found == s.onTop.end()) continue;
    Scene* scene = found->get();
    end({scene});
    std::erase_if(s.onTop, [scene](const auto& other) { return other.get() == scene; });
  }

  for (const SceneLoadPtr& load : std::vector<SceneLoadPtr>(s.loads)) {
    // One call builds the objects and moves the progress from 0 to 0.9, a later one enters them
    // and makes it 1. With allowActivation off, a load stays at 0.9. A failed one is done at once
    // and never enters.
    if (load->progress_ == 0) {  // a load always takes more than one frame, so that its screen can be seen
      std::optional<std::vector<SceneObject*>> roots = s.builder ? s.builder(load->sceneName_) : std::nullopt;
      if (!roots) log::error("There is no scene \"{0}\"", load->sceneName_);
      load->progress_ = 0.9f;
      load->failed_ = load->done_ = !roots;
      if (roots) load->roots_ = std::move(*roots);
    } else if (load->allowActivation) {
      activateLoaded(*load);
    }
  }
  std::erase_if(s.loads, [](const SceneLoadPtr& load) { return load->done(); });
}

SceneLoadPtr Lifecycle::startLoad(std::string_view name, bool additive) {
  auto load = std::make_shared<SceneLoad>();
  load->sceneName_ = name;
  load->additive_ = additive;
  sceneState().loads.push_back(load);
  return load;
}

void Lifecycle::keepAcrossScenes(SceneObject& object) {
  if (object.isDying()) return;
  detach(object);
  setScene(object, sceneState().kept.get());
  object.scene_->roots_.push_back(&object);
}

// --- The end of the program

void Lifecycle::quit() {
  SceneState& s = sceneState();
  if (std::exchange(s.quitting, true)) return;
  tellAll(Hook::Quit, [](Component& c) { c.onQuit(); });
  end(allScenes());
  freeDestroyed();
}
bool Lifecycle::isQuitting() { return sceneState().quitting; }
bool Lifecycle::isTearingDown() { return sceneState().tearingDown; }

void Lifecycle::reset() {
  SceneState& s = sceneState();
  quit();
  // Built but not yet entered, these roots are in no scene's list, so end() didn't reach them.
  for (const SceneLoadPtr& load : s.loads)
    for (SceneObject* root : std::exchange(load->roots_, {})) delete root;
  Routines::reset();
  DelayedCalls::reset();
  freeDestroyed();
  SceneBuilder builder = std::move(s.builder);
  // This also clears quitting, so that scenes can be used afresh; only the builder is carried
  // over.
  s = SceneState{};
  s.builder = std::move(builder);
}

// --- What the game calls

SceneObject* create(std::string_view name, SceneObject* parent) { return Lifecycle::make(name, parent); }
SceneObject* instantiate(const SceneObject* original, SceneObject* parent, std::optional<bool> active) {
  return original ? Lifecycle::copy(*original, parent, active) : nullptr;
}
void destroy(SceneObject* object) {
  if (object) Lifecycle::destroy(*object);
}
void destroy(Component* component) {
  if (component) Lifecycle::destroy(*component);
}
void destroyLater(SceneObject* object, float seconds) {
  if (object) DelayedCalls::addDestruction(*object, seconds);
}

namespace scenes {

SceneLoadPtr load(std::string_view name) { return Lifecycle::startLoad(name, false); }
SceneLoadPtr loadOnTop(std::string_view name) { return Lifecycle::startLoad(name, true); }
void unload(std::string_view name) { sceneState().unloads.emplace_back(name); }
Scene* current() { return sceneState().current.get(); }

void keepAcrossScenes(SceneObject* object) {
  if (object && !object->parent() && !object->isTemplate()) Lifecycle::keepAcrossScenes(*object);
}

Component* findOfType(const ClassInfo& type) {
  for (const Scene* scene : Lifecycle::allScenes())
    for (const SceneObject* root : scene->roots())
      if (Component* c = root->getInChildren(type, false)) return c;
  return nullptr;
}

std::vector<Component*> findAll(const ClassInfo& type, bool activeOnly) {
  std::vector<Component*> found;
  for (const Scene* scene : Lifecycle::allScenes())
    for (const SceneObject* root : scene->roots())
      root->forEachBelow(type, activeOnly, [&](Component& c) { found.push_back(&c); });
  return found;
}

SceneObject* find(std::string_view name) {
  // Depth first, a parent before its children; inactive objects are found too.
  const auto search = [name](auto&& self, SceneObject& o) -> SceneObject* {
    if (o.name == name) return &o;
    for (size_t i = 0; i < o.childCount(); ++i)
      if (SceneObject* found = self(self, *o.childAt(i))) return found;
    return nullptr;
  };
  for (const Scene* scene : Lifecycle::allScenes())
    for (SceneObject* root : scene->roots())
      if (SceneObject* found = search(search, *root)) return found;
  return nullptr;
}

}  // namespace scenes
}  // namespace engine
