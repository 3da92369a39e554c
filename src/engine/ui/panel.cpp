/*
 * Keeps the shown panels in order and works out the region that a panel shows. Panels enter a
 * shared list when shown and leave it when hidden; `inOrder` sorts that list, and render queues
 * are counted from it. `finalClip` gives the region as a middle and a size, from which window,
 * view size and scroll limits are derived. The setters of the clip report a real change through
 * `clipMoved`.
 */
#include "engine/ui/panel.h"

#include <tuple>

#include "engine/object/scenes.h"
#include "engine/ui/anchor.h"
#include "engine/ui/root.h"

namespace engine {

REGISTER_CLASS(Panel)

// --- Order

static std::vector<Panel*>& shownPanels() {
  static std::vector<Panel*>& panels = *new std::vector<Panel*>;
  return panels;
}

void Panel::onShown() { shownPanels().push_back(this); }
void Panel::onHidden() { std::erase(shownPanels(), this); }

bool comesFirst(const SceneObject& a, const SceneObject& b) {
  const auto path = [](const SceneObject* o) {
    std::vector<const SceneObject*> path;
    for (; o; o = o->parent()) path.push_back(o);
    std::reverse(path.begin(), path.end());
    return path;
  };
  const std::vector<const SceneObject*> pathA = path(&a), pathB = path(&b);
  const auto [splitA, splitB] = std::mismatch(pathA.begin(), pathA.end(), pathB.begin(), pathB.end());
  // One path is the beginning of the other: the ancestor comes first, and an object doesn't come
  // before itself.
  if (splitA == pathA.end() || splitB == pathB.end()) return pathA.size() < pathB.size();

  // The split objects are siblings here, or else roots, whose order is that of the scenes and of
  // the roots in them.
  if (const SceneObject* parent = (*splitA)->parent()) {
    for (size_t i = 0; i < parent->childCount(); ++i)
      if (const SceneObject* child = parent->childAt(i); child == *splitA || child == *splitB)
        return child == *splitA;
  } else {
    for (const Scene* scene : Lifecycle::allScenes())
      for (const SceneObject* top : scene->roots())
        if (top == *splitA || top == *splitB) return top == *splitA;
  }
  return false;
}

std::vector<Panel*> Panel::inOrder() {
  const auto isLower = [](const Panel* a, const Panel* b) {
    const auto order = [](const Panel& p) { return std::tie(p.sortingLayer_, p.sortingOrder_, p.depth_); };
    const auto orderA = order(*a), orderB = order(*b);
    return orderA < orderB || (orderA == orderB && a != b && comesFirst(*a->object(), *b->object()));
  };
  // Sorted in place, so calls between changes just check the order. Callers get a copy and can
  // show or hide panels while walking it.
  std::vector<Panel*>& panels = shownPanels();
  if (!std::is_sorted(panels.begin(), panels.end(), isLower))
    std::stable_sort(panels.begin(), panels.end(), isLower);
  return panels;
}

int32_t Panel::startingRenderQueue() const {
  const std::vector<Panel*> panels = inOrder();
  const auto at = std::find(panels.begin(), panels.end(), this);
  // The first panel gets one kQueueStep, the second two; 0 means that the panel isn't shown.
  return at == panels.end() ? 0 : static_cast<int32_t>(at - panels.begin() + 1) * kQueueStep;
}

int32_t Panel::nextFreeDepth() const {
  int32_t next = 0;
  const auto visit = [&](auto&& self, const SceneObject& o) -> void {
    // What lies below another panel is left to that one. With depths 0 and 3 the result is 4, with
    // no widgets it is 0.
    if (&o != object() && o.get<Panel>()) return;
    if (const auto* widget = o.get<Widget>()) next = std::max(next, widget->depth() + 1);
    for (size_t i = 0; i < o.childCount(); ++i) self(self, *o.childAt(i));
  };
  visit(visit, *object());
  return next;
}

Panel* Panel::of(const SceneObject& object) { return object.getInParents<Panel>(); }

// --- Clip region

void Panel::setBaseClip(const Region& region) {
  const auto values = [](const Region& r) { return std::tie(r.x, r.y, r.width, r.height); };
  if (values(region) == values(baseClip_)) return;
  baseClip_ = region;
  clipMoved();
}

void Panel::setClipOffset(Vec2 offset) {
  if (offset == clipOffset_) return;
  clipOffset_ = offset;
  clipMoved();
}

Panel::Region Panel::finalClip() const {
  if (clips_)
    return {baseClip_.x + clipOffset_.x, baseClip_.y + clipOffset_.y, baseClip_.width, baseClip_.height};
  const UIRoot* root = UIRoot::of(*object());
  if (!root) return {0, 0, UIRoot::kWidth, UIRoot::kHeight};
  // Without clipping the region is the screen, brought into the panel's space; all four corners
  // count, as the panel may be turned against the root.
  const Affine place = betweenSpaces(*root->object(), *object());
  const Vec3 half{static_cast<float>(root->activeWidth()) * 0.5f,
                  static_cast<float>(root->activeHeight()) * 0.5f};
  Bounds screen;
  for (const Vec3& corner : {half, Vec3{-half.x, half.y}, Vec3{half.x, -half.y}, -half})
    screen.add(place * corner);
  return {screen.center().x, screen.center().y, screen.size().x, screen.size().y};
}

Rect Panel::window() const {
  const Region region = finalClip();
  return {region.x - region.width * 0.5f, region.y - region.height * 0.5f, region.width, region.height};
}

Vec2 Panel::viewSize() const {
  const Region region = finalClip();
  const Vec2 edges = clips_ ? clipSoftness_ * 2 : Vec2{};
  return {std::max(region.width - edges.x, 0.0f), std::max(region.height - edges.y, 0.0f)};
}

Vec2 Panel::constrainOffset(Vec2 min, Vec2 max) const {
  const Region region = finalClip();
  const Vec2 view = viewSize();
  // Gives the shift that brings content from low to high into the view, or 0 where none is needed.
  // With a view from 50 to 150, content from 80 to 380 has the limits -30 and -230 and moves by
  // -30, closing the gap at its start. Content smaller than the view swaps the limits, hence min
  // and max.
  const auto offset = [](float low, float high, float center, float size) {
    const float toStart = center - size * 0.5f - low, toEnd = center + size * 0.5f - high;
    return clamp(0, std::min(toStart, toEnd), std::max(toStart, toEnd));
  };
  return {offset(min.x, max.x, region.x, view.x), offset(min.y, max.y, region.y, view.y)};
}

void Panel::refreshAnchors() { Fitted::layOutBelow(*object()); }

}  // namespace engine
