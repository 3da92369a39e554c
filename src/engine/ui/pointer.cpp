/*
 * Turns touches, the mouse and steered input into hooks on the components of the uppermost object
 * under a pointer. pointer::step() drives it: touches press, move and release their pointers,
 * those that input has lost are cancelled, then come hovering and the wheel. findHit settles what
 * lies under a point, and a drag goes either to the pressed object or to a scroll view. The
 * pointers share one struct that hooks may change by hiding or selecting objects, so it is updated
 * before hooks run, and objects are held as Ref and tested again.
 */
#include "engine/ui/pointer.h"

#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/time/time.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/widget.h"

namespace engine {

REGISTER_CLASS(TouchArea)

namespace {

constexpr double kHoverCheck = 0.1;  // seconds between two looks at what came under a mouse that rests

// Allocated and never freed, so an area that is hidden while the program shuts down still finds
// the list.
std::vector<TouchArea*>& shownAreas() {
  static std::vector<TouchArea*>& areas = *new std::vector<TouchArea*>;
  return areas;
}

// --- Where a point of the screen lies in the world

struct Ray {
  Vec3 origin;
  Vec3 direction;  // zero: no camera shows the place
};

Ray rayThrough(Vec2 screenPoint, const Camera* camera) {
  if (!camera) return {};
  const Vec2 part{screenPoint.x / static_cast<float>(std::max(screen::width(), 1)),
                  screenPoint.y / static_cast<float>(std::max(screen::height(), 1))};
  // Runs from view depth 0 to depth 1, so the direction isn't of length one; meet gives the same
  // point for any length.
  const Vec3 near = camera->viewportToWorld({part, 0});
  return {near, camera->viewportToWorld({part, 1}) - near};
}

// Where the ray meets the plane on which an object lies, in the object's space.
std::optional<Vec2> meet(const Ray& ray, const Affine& place) {
  // The normal isn't of length one, and the division waits until the end. With axes (2, 0, 0) and
  // (0, 2, 0), no shift and a ray from (6, 4, -10) along (0, 0, 1), the slope is 4, the point (24,
  // 16, 0) and the size 1/64, which gives (3, 2). A slope of 0 means a plane seen edge-on, an
  // object without extent or a ray without direction.
  const Vec3 normal = cross(place.x, place.y);
  const float slope = dot(ray.direction, normal);
  if (slope == 0) return std::nullopt;
  const Vec3 away = ray.origin - place.shift;
  const Vec3 point = away * slope - ray.direction * dot(away, normal);  // times the slope
  const float size = 1 / (slope * dot(normal, normal));
  return Vec2{dot(cross(point, place.y), normal) * size, dot(cross(place.x, point), normal) * size};
}

// --- What lies there

// An area that the pointer is on, and what decides whether it is the uppermost.
struct Hit {
  SceneObject* object = nullptr;
  float camera = 0;
  int32_t panel = 0;
  int32_t depth = 0;

  bool isAbove(const Hit& other) const {
    // Camera depth goes before the panel's queue, that before the touch depth: (1, 2000, 3) beats
    // (1, 1000, 9). When all three are equal the object later in the trees wins, so the order of
    // the list of areas doesn't matter.
    const auto order = [](const Hit& hit) { return std::tie(hit.camera, hit.panel, hit.depth); };
    if (order(*this) != order(other)) return order(*this) > order(other);
    return comesFirst(*other.object, *object);
  }
};

int32_t touchDepth(const SceneObject& object) {
  if (const auto* widget = object.get<Widget>()) return widget->depth();
  // Starts empty and not at 0, which would win wrongly where the lowest depth is 4.
  std::optional<int32_t> lowest;
  object.forEachBelow(Widget::staticClass(), false, [&lowest](Component& c) {
    const int32_t depth = static_cast<Widget&>(c).depth();
    lowest = std::min(lowest.value_or(depth), depth);
  });
  return lowest.value_or(0);
}

bool isInWindow(const Panel& panel, const Ray& ray) {
  if (!panel.clips()) return true;
  const Panel::Region window = panel.finalClip();
  const std::optional<Vec2> point = meet(ray, panel.object()->toWorld());
  // The region's x and y are its centre: a width of 300 at x 20 takes in -130 to 170, both ends
  // included. The soft edges count as inside.
  return point && std::abs(point->x - window.x) <= window.width * 0.5f &&
         std::abs(point->y - window.y) <= window.height * 0.5f;
}

const Panel* panelAbove(const Panel& panel) {
  const SceneObject* parent = panel.object()->parent();
  // Goes on from the parent, since Panel::of looks at the object itself first and would return the
  // same panel without end.
  return parent ? Panel::of(*parent) : nullptr;
}

// Whether an object can be touched where the ray meets it: drawn, and inside every window that cuts it.
bool canBeTouched(const SceneObject& object, const Ray& ray) {
  const Panel* panel = Panel::of(object);
  if (panel && !panel->isShown()) return false;
  const auto* widget = object.get<Widget>();
  if (widget && widget->finalAlpha() <= 0) return false;
  for (; panel; panel = panelAbove(*panel))
    if (!isInWindow(*panel, ray)) return false;
  return true;
}

// `held` is an object that the pointer is on wherever it lies by now: buttons shrink or move under a finger
// that rests. Something else may still cover it.
Hit findHit(Vec2 screenPoint, const SceneObject* held = nullptr) {
  struct View {
    const Camera* camera = nullptr;
    Ray ray;
  };
  // Camera and ray are worked out once for a layer, when the first area on it comes up.
  std::array<std::optional<View>, SceneObject::kLayerCount> views;

  Hit uppermost;
  for (const TouchArea* area : shownAreas()) {
    SceneObject& object = *area->object();
    std::optional<View>& view = views[static_cast<size_t>(object.layer())];
    if (!view) {
      const Camera* camera = Camera::ofLayer(object.layer());
      view = {camera, rayThrough(screenPoint, camera)};
    }
    if (&object != held) {
      const std::optional<Vec2> point = meet(view->ray, object.toWorld());
      if (!point || !area->rect().contains(*point)) continue;
    }
    // A held object has skipped the test of the point, so here it is caught if its layer has no
    // camera, whose depth is read below. It must still be visible and inside its windows.
    if (!view->camera || !canBeTouched(object, view->ray)) continue;
    const Panel* panel = Panel::of(object);
    const Hit hit{&object, view->camera->depth, panel ? panel->startingRenderQueue() : 0, touchDepth(object)};
    if (!uppermost.object || hit.isAbove(uppermost)) uppermost = hit;
  }
  return uppermost;
}

// The scroll views that a drag from there may move, the innermost first: those around the object. Where there
// are none, the uppermost one whose window lies above the object: so gaps between rows scroll too.
std::vector<Ref<ScrollView>> scrollViewsAt(const SceneObject* object, Vec2 screenPoint) {
  std::vector<Ref<ScrollView>> views;
  for (const SceneObject* o = object; o; o = o->parent())
    if (auto* view = o->get<ScrollView>(); view && view->isShown()) views.push_back(view);
  if (!views.empty()) return views;

  const Panel* below = object ? Panel::of(*object) : nullptr;
  // A view must lie above the panel that was hit, and each one accepted raises the bar, so the one
  // left at the end is the uppermost. Without a panel the bar is 0, which also shuts out hidden
  // panels.
  int32_t highest = below ? below->startingRenderQueue() : 0;
  for (ScrollView* view : ScrollView::shown()) {
    const Panel* panel = view->panel();
    if (!panel || !panel->clips() || panel->startingRenderQueue() <= highest) continue;
    const SceneObject& contents = *view->object();
    if (!canBeTouched(contents, rayThrough(screenPoint, Camera::ofLayer(contents.layer())))) continue;
    highest = panel->startingRenderQueue();
    views = {view};
  }
  return views;
}

// --- The pointers

struct Pointer : pointer::State {
  // Stays true when the pressed object is hidden: the touch goes on and a scroll view may still
  // take it.
  bool down = false;
  bool moved = false;                  // far enough to drag
  std::vector<Ref<ScrollView>> views;  // held while it is down
  Ref<ScrollView> scrolling;           // took the drag
};

struct Steering {
  Vec2 position;
  bool pressed = false;
};

struct {
  std::array<Pointer, 11> pointers;  // the first is the mouse's
  size_t lastUsed = 0;
  pointer::State* current = nullptr;
  bool telling = false;  // a hook runs
  Ref<SceneObject> selected;
  bool multiTouch = true;

  Vec2 mousePosition;
  bool hasMouse = false;
  Ref<SceneObject> hovered;
  double nextHoverCheck = 0;
  std::optional<Steering> steering;
} all;

Pointer& mouse() { return all.pointers[0]; }

enum class Audience { Shown, Enabled };

// Each hook may hide, rebuild or destroy any of them.
template <class Call>
void tell(pointer::State& state, const Ref<SceneObject>& object, Audience audience, const Call& call) {
  if (!object) return;
  // Copied before the first call, because a hook may change the object's own list. Whether a
  // component is shown or enabled is asked just before its turn, so one that an earlier hook has
  // hidden is passed over by tellShown.
  std::vector<Ref<Component>> components;
  for (const auto& c : object->components()) components.push_back(c.get());
  pointer::State* before = std::exchange(all.current, &state);
  const bool inside = std::exchange(all.telling, true);
  for (const Ref<Component>& c : components)
    if (c && (audience == Audience::Shown ? c->isShown() : c->enabled())) call(*c);
  all.telling = inside;
  // A nested call gives the pointer back to the hook around it. After the outermost one it stays,
  // so current() goes on naming the pointer that was told last.
  if (inside) all.current = before;
}

template <class Call>
void tellShown(pointer::State& state, const Ref<SceneObject>& object, const Call& call) {
  tell(state, object, Audience::Shown, call);
}
// Ends reach hidden objects too.
template <class Call>
void tellAll(pointer::State& state, const Ref<SceneObject>& object, const Call& call) {
  tell(state, object, Audience::Enabled, call);
}

float unitsPerPixel(const SceneObject* object) {
  const UIRoot* root = object ? UIRoot::of(*object) : nullptr;
  if (root) return root->pixelSize();
  const std::vector<UIRoot*> roots = UIRoot::all();
  return roots.empty() ? 1 : roots.front()->pixelSize();
}

bool takesDrags(const SceneObject& object) {
  return std::any_of(object.components().begin(), object.components().end(),
                     [](const auto& c) { return c->isShown() && c->classInfo().uses(Hook::Drag); });
}

// --- One pointer

void moveOver(Pointer& p, SceneObject* over) {
  if (p.over == over) return;
  // Changed before the hooks run, so they already see the new object; the old one is kept for
  // onDragOut.
  const Ref<SceneObject> before = std::exchange(p.over, over);
  if (!p.pressed) return;
  tellShown(p, before, [](Component& c) { c.onDragOut(); });
  tellShown(p, p.over, [](Component& c) { c.onDragOver(); });
}

void press(Pointer& p) {
  p.down = true;
  p.moved = false;
  p.clickUsedUp = false;
  p.pressPosition = p.position;
  p.dragged = nullptr;
  p.scrolling = nullptr;
  p.over = findHit(p.position).object;
  p.pressed = p.over;
  p.views = scrollViewsAt(p.pressed, p.position);
  for (const Ref<ScrollView>& view : p.views)
    if (view) view->press(true);
  // Comes before onPress, whose hooks thus find the new selection. A press on nothing clears the
  // selection.
  pointer::select(p.pressed);
  tellShown(p, p.pressed, [](Component& c) { c.onPress(true); });
}

// The object is pressed no longer, whatever becomes of the touch.
void endPress(Pointer& p) {
  // Both are taken out before the hooks run: a hook that hides the object leads back here through
  // TouchArea::onHidden, which then finds nothing to end a second time.
  const Ref<SceneObject> pressed = std::exchange(p.pressed, nullptr);
  const Ref<SceneObject> dragged = std::exchange(p.dragged, nullptr);
  tellAll(p, pressed, [](Component& c) { c.onPress(false); });
  tellAll(p, dragged, [](Component& c) { c.onDragEnd(); });
}

void release(Pointer& p, bool cancelled) {
  p.down = false;
  const Ref<SceneObject> pressed = p.pressed;
  // Judged before endPress clears the pressed object. A click needs the pointer to be over the
  // object on which it went down.
  const bool clicks = pressed && pressed == p.over && !p.clickUsedUp && !cancelled;
  endPress(p);
  for (const Ref<ScrollView>& view : std::exchange(p.views, {}))
    if (view) view->press(false);
  if (const Ref<ScrollView> view = std::exchange(p.scrolling, nullptr)) view->endDrag();
  // Asked again, because the hooks since then can reach the flag through pointer::current().
  if (clicks && !p.clickUsedUp) tellShown(p, pressed, [](Component& c) { c.onClick(); });
}

// The way of the last frame in the space around a scroll view, which may be scaled or turned.
Vec2 wayAround(const ScrollView& view, Vec2 from, Vec2 to) {
  // Measured in the parent's space, since scrolling moves the view's own object and points on it
  // would shift along.
  const SceneObject* parent = view.object()->parent();
  return parent ? pointer::pointOn(*parent, to) - pointer::pointOn(*parent, from) : to - from;
}

// Lets the scroll view that moves most along the drag have it, the innermost of equals.
bool scrollInstead(Pointer& p) {
  const float size = unitsPerPixel(p.pressed);
  const Vec2 way = (p.position - p.pressPosition) * size;
  // A view has to take more than the click range to be chosen. The views come innermost first and
  // a tie is passed over, so the inner one keeps it.
  float most = pointer::kClickRange;
  for (const Ref<ScrollView>& view : p.views) {
    if (!view || !view->isShown() || view->isDragging()) continue;
    const float along = length(view->partTaken(way));
    if (along <= most) continue;
    most = along;
    p.scrolling = view;
  }
  if (!p.scrolling) return false;
  p.clickUsedUp = true;
  if (p.pressed) endPress(p);
  // The hooks of endPress may have destroyed the view; the drag still counts as taken, so the
  // object isn't dragged in this step.
  if (!p.scrolling) return true;
  // Begins where the range ends, so that the contents don't jump.
  const Vec2 start = p.pressPosition + (p.position - p.pressPosition) * (pointer::kClickRange / length(way));
  p.scrolling->drag(wayAround(*p.scrolling, start, p.position));
  return true;
}

void dragObject(Pointer& p) {
  if (!p.pressed) return;
  const Vec2 way = p.delta * unitsPerPixel(p.pressed);
  if (!p.dragged) {
    p.dragged = p.pressed;
    tellShown(p, p.dragged, [](Component& c) { c.onDragStart(); });
  }
  // Tells the way of this step alone, not what was covered before the drag began. If onDragStart
  // destroyed the object, nobody is told.
  if (way != Vec2{}) tellShown(p, p.dragged, [way](Component& c) { c.onDrag(way); });
}

void move(Pointer& p) {
  if (p.scrolling) {
    p.scrolling->drag(wayAround(*p.scrolling, p.position - p.delta, p.position));
    return;
  }
  const float way = length(p.position - p.pressPosition) * unitsPerPixel(p.pressed);
  if (way > pointer::kClickRange) p.moved = true;
  // Fingers have a range of their own for clicks, while a drag begins at the same distance for
  // both.
  if (way > (&p == &mouse() ? pointer::kClickRange : pointer::kFingerClickRange)) p.clickUsedUp = true;
  if (!p.moved) return;
  if (p.delta != Vec2{}) moveOver(p, findHit(p.position).object);
  // An object with a shown component that handles drags keeps them from the scroll views.
  // Otherwise they are asked again at each step until one takes the drag.
  if ((!p.pressed || !takesDrags(*p.pressed)) && scrollInstead(p)) return;
  dragObject(p);
}

void follow(Pointer& p, Vec2 position, bool down, bool cancelled) {
  // A finger that was up has no earlier place to measure from, so its first step has no delta. The
  // mouse has a place at all times.
  p.delta = p.down || &p == &mouse() ? position - p.position : Vec2{};
  p.position = position;
  // Comes before the release, so the last stretch of a drag is still told, and may still use up
  // the click.
  if (p.down) move(p);
  if (p.down && !down) {
    // Without a drag the pressed object is passed as held, so a button that shrank under the
    // finger still gets its click. After a drag the true place counts.
    if (!p.scrolling) moveOver(p, findHit(p.position, p.moved ? nullptr : p.pressed.get()).object);
    release(p, cancelled);
  } else if (!p.down && down) {
    press(p);
  }
}

// --- All of them

// The pointer that follows a touch already, or one that is free for a new touch.
Pointer* pointerOf(const Touch& touch) {
  if (touch.finger == kMouseFinger) return &mouse();
  const auto fingers = std::span(all.pointers).subspan(1);
  for (Pointer& p : fingers)
    if (p.down && p.finger == touch.finger) return &p;
  // The search starts behind the pointer taken last and wraps around: with ten fingers, index 9 is
  // followed by 0. When all are down the touch gets none and is ignored.
  for (size_t i = 0; i < fingers.size(); ++i) {
    all.lastUsed = (all.lastUsed + 1) % fingers.size();
    if (!fingers[all.lastUsed].down) return &fingers[all.lastUsed];
  }
  return nullptr;
}

bool othersAreDown(const Pointer& p) {
  return std::any_of(all.pointers.begin(), all.pointers.end(),
                     [&p](const Pointer& other) { return other.down && &other != &p; });
}

void stepTouch(const Touch& touch) {
  Pointer* p = pointerOf(touch);
  if (!p) return;
  // A touch can enter only at its beginning. One refused while another is down stays ignored until
  // it is lifted, since its later phases don't begin anything.
  const bool begins = touch.phase == TouchPhase::Began && (all.multiTouch || !othersAreDown(*p));
  if (!p->down && !begins) return;
  p->finger = touch.finger;
  const bool ends = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
  follow(*p, touch.position, !ends, touch.phase == TouchPhase::Cancelled);
}

// Touches that input no longer knows.
void endLostTouches(const std::vector<Touch>& touches) {
  for (Pointer& p : all.pointers) {
    const auto isIts = [&p](const Touch& touch) { return touch.finger == p.finger; };
    // Ends as cancelled, so hooks learn that the press is over but no click follows.
    if (p.down && std::none_of(touches.begin(), touches.end(), isIts)) release(p, true);
  }
}

void hover(SceneObject* object) {
  if (all.hovered == object) return;
  const Ref<SceneObject> before = std::exchange(all.hovered, object);
  tellAll(mouse(), before, [](Component& c) { c.onHover(false); });
  tellShown(mouse(), object, [object](Component& c) {
    // The hooks told of the end may have moved the hover on; then this object must not hear of a
    // beginning.
    if (all.hovered == object) c.onHover(true);
  });
}

// Also when the mouse rests: screens open and close below it. A finger leaves its last position to the mouse,
// but hovers nowhere.
void stepHover(Vec2 position, bool hasFingers) {
  const bool moved = position != std::exchange(all.mousePosition, position);
  // Fingers switch the mouse off, and a moved position without fingers switches it on again. With
  // neither, the last answer stands, so a lifted finger leaves no hover behind.
  if (hasFingers || moved) all.hasMouse = !hasFingers;
  if (!all.hasMouse || input::isCursorLocked()) return hover(nullptr);
  if (mouse().down) {
    // The hover stays as it is while the button is down, and the zero makes the first step after
    // the release look at once.
    all.nextHoverCheck = 0;
    return;
  }
  if (!moved && time::unscaledNow() < all.nextHoverCheck) return;
  all.nextHoverCheck = time::unscaledNow() + kHoverCheck;
  follow(mouse(), position, false, false);
  mouse().over = findHit(position).object;
  hover(mouse().over);
}

void stepWheel() {
  const float steps = input::axis("Mouse ScrollWheel");
  if (steps == 0) return;
  Pointer& p = mouse();
  const Ref<SceneObject> over = findHit(p.position).object;
  // Gathered before the hooks run, which may rebuild what lies there. The wheel goes outward from
  // the innermost view until one returns true.
  const std::vector<Ref<ScrollView>> views = scrollViewsAt(over, p.position);
  tellShown(p, over, [steps](Component& c) { c.onScroll(steps); });
  for (const Ref<ScrollView>& view : views)
    if (view && view->scroll(steps)) return;
}

}  // namespace

// --- Touch areas

Rect TouchArea::rect() const {
  if (!widget_) widget_ = object()->get<Widget>();
  const Rect own{center.x - size.x * 0.5f, center.y - size.y * 0.5f, size.x, size.y};
  if (!widget_ || (size.x > 0 && size.y > 0)) return own;
  const Rect around = widget_->rect();
  // Each side is chosen by itself: a size of (50, 0) is 50 wide around center.x, but takes its
  // height and vertical place from the widget.
  const bool across = size.x > 0, up = size.y > 0;
  return {across ? own.x : around.x, up ? own.y : around.y, across ? own.width : around.width,
          up ? own.height : around.height};
}

void TouchArea::onShown() {
  listed_ = shownAreas().size();
  shownAreas().push_back(this);
}

void TouchArea::onHidden() {
  // The last area moves into the gap, so nothing has to be searched; listed_ must match the place
  // in the list. If this is the last one, it is written onto itself and removed.
  TouchArea* last = shownAreas().back();
  last->listed_ = listed_;
  shownAreas()[listed_] = last;
  shownAreas().pop_back();

  SceneObject* hidden = object();
  // Runs after the area has left the list, so a hit test made by these hooks no longer finds it.
  for (Pointer& p : all.pointers) {
    if (p.over == hidden) p.over = nullptr;
    if (p.pressed == hidden) endPress(p);
  }
  if (all.hovered == hidden) hover(nullptr);
  if (all.selected == hidden) pointer::select(nullptr);
}

// --- What others ask

namespace pointer {

State& current() { return all.current ? *all.current : mouse(); }
Vec2 mousePosition() { return mouse().position; }
Vec2 lastPosition() { return current().position; }

void useUpClick(SceneObject* pressed) {
  for (Pointer& p : all.pointers)
    if (p.down && p.pressed == pressed) p.clickUsedUp = true;
}

SceneObject* hitTest(Vec2 screenPoint) { return findHit(screenPoint).object; }
bool isOverUI(Vec2 screenPoint) { return hitTest(screenPoint) != nullptr; }

Vec2 pointOn(const SceneObject& object, Vec2 screenPoint) {
  // Without a camera, or with the plane seen edge-on, the answer is (0, 0), which can't be told
  // from a hit on the object's origin.
  return meet(rayThrough(screenPoint, Camera::ofLayer(object.layer())), object.toWorld()).value_or(Vec2{});
}

SceneObject* selected() { return all.selected; }

void select(SceneObject* object) {
  // An inactive object counts as none, so asking for it clears the selection.
  if (object && !object->active()) object = nullptr;
  if (all.selected == object) return;
  const Ref<SceneObject> before = std::exchange(all.selected, object), now = object;
  tellAll(current(), before, [](Component& c) { c.onSelect(false); });
  tellShown(current(), now, [&now](Component& c) {
    // A hook told of the lost selection may have selected something else, which then stands.
    if (all.selected == now) c.onSelect(true);
  });
}

bool multiTouch() { return all.multiTouch; }
void setMultiTouch(bool on) { all.multiTouch = on; }

// Lasts for one step. A steered press must be renewed before each, or endLostTouches cancels it,
// unless input reports a mouse touch itself.
void steer(Vec2 position, bool pressed) { all.steering = {position, pressed}; }

void step() {
  std::vector<Touch> touches = input::touches();
  Vec2 mousePosition = input::mousePosition();
  const auto isMouse = [](const Touch& touch) { return touch.finger == kMouseFinger; };
  // A mouse button held while the cursor gets locked thus vanishes from the list, and its press is
  // cancelled below.
  if (input::isCursorLocked()) std::erase_if(touches, isMouse);
  if (const std::optional<Steering> steering = std::exchange(all.steering, std::nullopt)) {
    mousePosition = steering->position;
    std::erase_if(touches, isMouse);
    // Steering without a press, while the mouse is up, adds no touch and just moves the hover.
    if (steering->pressed || mouse().down)
      touches.push_back({kMouseFinger,
                         mousePosition,
                         {},
                         !mouse().down       ? TouchPhase::Began
                         : steering->pressed ? TouchPhase::Moved
                                             : TouchPhase::Ended});
  }
  for (const Touch& touch : touches) stepTouch(touch);
  // Needs the same list that the touches were stepped with, steered one included, or it would
  // cancel presses that go on.
  endLostTouches(touches);
  stepHover(mousePosition, !std::all_of(touches.begin(), touches.end(), isMouse));
  stepWheel();
}

// Tells no hooks of presses or hovers that were under way, and turns multi-touch on again. The
// list of shown areas stays.
void reset() { all = {}; }

}  // namespace pointer
}  // namespace engine
