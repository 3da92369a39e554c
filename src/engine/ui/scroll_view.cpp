/*
 * Moves a panel's object behind its own clip window. Drags, flicks, the wheel, springs and bars
 * all end in place(), which shifts the object and the clip offset against each other and marks the
 * bars stale. The pointer calls press(), then drag() each frame, then endDrag(); onLateFrame()
 * goes on with a spring or with the momentum that is left, and refreshes the bars last. The ends
 * come from comparing the measured contents with the window.
 */
#include "engine/ui/scroll_view.h"

#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(ScrollView)

namespace {

constexpr float kFriction = 4;         // of a flick: the part of its speed that a second would take
constexpr float kSlowest = 20;         // UI units a second; slower contents stand
constexpr float kNear = 0.1f;          // UI units; nobody sees less
constexpr float kSpeedMemory = 0.05f;  // seconds of a drag that make the speed of its flick

std::vector<ScrollView*>& shownViews() {
  static std::vector<ScrollView*>& views = *new std::vector<ScrollView*>;
  return views;
}

// The way of [low, high] to where the same part of both lies at the same place.
float toAlign(float low, float high, float windowLow, float windowHigh, float part) {
  // With contents from 0 to 300 and a window from 100 to 200, part 0 gives 100, low end on low
  // end, and part 1 gives -100, high end on high end.
  return windowLow + (windowHigh - windowLow) * part - low - (high - low) * part;
}

}  // namespace

const std::vector<ScrollView*>& ScrollView::shown() { return shownViews(); }

void ScrollView::onShown() { shownViews().push_back(this); }

void ScrollView::onHidden() {
  std::erase(shownViews(), this);
  fingers_ = 0;
  endDrag();
  // After endDrag(), whose handlers may have set a new momentum.
  momentum_ = {};
}

// --- Where the contents are

Panel* ScrollView::panel() const { return get<Panel>(); }

Rect ScrollView::window() const {
  const Panel* panel = this->panel();
  if (!panel) return {};
  const Panel::Region region = panel->finalClip();
  const Vec2 size = panel->viewSize();
  return {region.x - size.x * 0.5f, region.y - size.y * 0.5f, size.x, size.y};
}

Bounds ScrollView::contents() const {
  // Measured in the object's own space, so that moving the object leaves the result valid.
  if (!std::exchange(contentsKnown_, true)) contents_ = widgetBounds(*object(), *object());
  return contents_;
}

void ScrollView::invalidateBounds() {
  contentsKnown_ = false;
  barsStale_ = true;
}

Vec2 ScrollView::toPivot() const {
  const Bounds box = contents();
  const Rect window = this->window();
  const Vec2 part = pointOf(contentPivot);
  return {toAlign(box.min.x, box.max.x, window.x, window.x + window.width, part.x),
          toAlign(box.min.y, box.max.y, window.y, window.y + window.height, part.y)};
}

Vec2 ScrollView::toWindow() const {
  const Bounds box = contents();
  if (box.empty()) return {};
  const Rect window = this->window();
  const Vec2 start = toPivot();
  const auto way = [](float low, float high, float windowLow, float windowHigh, float toStart) {
    if (high - low <= windowHigh - windowLow) return toStart;
    // Contents larger than the window move only to close a gap: -250 to 50 in a window from 0 to
    // 100 must go up by 50, while -250 to 150 gives 0.
    return std::min(windowLow - low, 0.0f) + std::max(windowHigh - high, 0.0f);
  };
  const Vec2 all{way(box.min.x, box.max.x, window.x, window.x + window.width, start.x),
                 way(box.min.y, box.max.y, window.y, window.y + window.height, start.y)};
  const Vec2 own = movement == Movement::Horizontal ? Vec2{all.x, 0}
                   : movement == Movement::Vertical ? Vec2{0, all.y}
                                                    : all;
  return length(own) < kNear ? Vec2{} : own;
}

Vec2 ScrollView::partTaken(Vec2 way) const {
  const Vec3 size = contents().size();
  const Rect window = this->window();
  const auto moves = [this](float contents, float room) {
    return !dragOnlyWhenLarger || contents > room + kNear;
  };
  const bool across = movement == Movement::Horizontal || movement == Movement::Free;
  const bool up = movement == Movement::Vertical || movement == Movement::Free;
  return {across && moves(size.x, window.width) ? way.x : 0, up && moves(size.y, window.height) ? way.y : 0};
}

// --- Moving them

// The handler of the panel's clip region may do anything, so callers touch nothing behind this without need.
void ScrollView::place(const Vec3& position) {
  const Vec3 way = position - object()->position();
  object()->setPosition(position);
  barsStale_ = true;
  // The object moves in its parent's space, the clip offset in its own, hence the division: 10 to
  // the right at scale 0.5 takes 20 off the offset. At scale 0 there is no such number, and the
  // offset stays.
  const Vec3& scale = object()->scale();
  if (Panel* panel = this->panel(); panel && scale.x != 0 && scale.y != 0)
    panel->setClipOffset(panel->clipOffset() - Vec2{way.x / scale.x, way.y / scale.y});
}

void ScrollView::moveBy(Vec2 delta) {
  if (delta != Vec2{}) place(object()->position() + delta);
}

Vec2 ScrollView::overshoot() const {
  const Vec2 way = toWindow();
  const Vec3& scale = object()->scale();
  return {way.x * scale.x, way.y * scale.y};
}

// What goes beyond an end goes half as far.
void ScrollView::pull(Vec2 way) {
  moveBy(way);
  const Vec2 back = overshoot();
  const auto outside = [](float way, float back) {
    // Only a step away from the window is damped, and only its part beyond the end: 30 with 10
    // left to go lands 20 past it, and half of that is taken back.
    return way * back < 0 ? std::copysign(std::min(std::abs(way), std::abs(back)), back) : 0;
  };
  moveBy(Vec2{outside(way.x, back.x), outside(way.y, back.y)} * 0.5f);
}

void ScrollView::resetPosition() {
  stopSpring();
  momentum_ = {};
  contentsKnown_ = false;
  if (contents().empty()) return;
  const Vec2 way = toPivot();
  const Vec3& scale = object()->scale();
  moveBy({movement == Movement::Vertical ? 0 : way.x * scale.x,
          movement == Movement::Horizontal ? 0 : way.y * scale.y});
}

void ScrollView::springTo(const Vec3& position, float strength) {
  momentum_ = {};
  springing_ = true;
  springTarget_ = position;
  springStrength_ = strength;
}

// --- The pointer's side

void ScrollView::press(bool pressed) {
  // Held at 0, because onHidden() clears the count and a release may still come after it.
  fingers_ = std::max(fingers_ + (pressed ? 1 : -1), 0);
  if (!pressed) return;
  momentum_ = {};
  contentsKnown_ = false;
}

void ScrollView::drag(Vec2 delta) {
  if (!isShown()) return;  // its drag ended when it was hidden
  dragging_ = true;
  stopSpring();
  const Vec2 way = partTaken(delta);
  // A running average that leans on the last 0.05 s: at 60 frames a second each frame replaces
  // about 28% of it. It comes before the return below, so that a finger at rest brings the speed
  // down and lets go without a flick.
  if (const float seconds = time::unscaledDelta(); seconds > 0)
    momentum_ += (way * (1 / seconds) - momentum_) * (1 - std::exp(-seconds / kSpeedMemory));
  if (way == Vec2{}) return;
  pull(way);
  pressMoving();
}

void ScrollView::endDrag() {
  if (!std::exchange(dragging_, false)) return;
  bounces_ = true;
  if (const Vec2 back = overshoot(); back != Vec2{}) springTo(object()->position() + back);
  dragFinished();  // may send the contents elsewhere
}

bool ScrollView::scroll(float steps) {
  contentsKnown_ = false;
  const Rect window = this->window();
  const Vec2 way =
      partTaken(movement == Movement::Horizontal ? Vec2{window.width * wheelFactor * steps, 0}
                                                 : Vec2{0, -window.height * wheelFactor * steps});
  if (way == Vec2{}) return false;
  stopSpring();
  if (dot(way, momentum_) < 0) momentum_ = {};
  // At friction 4 a speed v glides v / 4 units in all. A step of -1 with a window 400 high and a
  // wheelFactor of 0.25 wants 100 units, so it adds 400; the cut at kSlowest leaves out the last
  // few, at most 5.
  momentum_ += way * kFriction;
  bounces_ = false;
  return true;
}

// --- Each frame

void ScrollView::onLateFrame() {
  const float seconds = time::unscaledDelta();
  // A finger holds the contents without ending a spring, which goes on after the release unless a
  // drag stopped it.
  if (fingers_ == 0 && springing_)
    spring(seconds);
  else if (fingers_ == 0 && momentum_ != Vec2{})
    glide(seconds);
  // place() may run a handler that destroys this view, hence the check. The bars are refreshed
  // once here, however often the contents moved.
  if (barsStale_ && isAlive()) updateBars();
}

void ScrollView::spring(float seconds) {
  // The way left shrinks by the same share in equal times, whatever the frame rate: strength 8
  // leaves about 0.03% of it after a second.
  const Vec3 left = (springTarget_ - object()->position()) * std::exp(-springStrength_ * seconds);
  springing_ = length(left) > kNear;
  place(springing_ ? springTarget_ - left : springTarget_);
}

void ScrollView::glide(float seconds) {
  const float kept = std::exp(-kFriction * seconds);
  // The exact distance under a speed that decays by exp(-4t), so that slow frames travel as far as
  // fast ones.
  const Vec2 way = momentum_ * ((1 - kept) / kFriction);
  momentum_ = length(momentum_) > kSlowest ? momentum_ * kept : Vec2{};
  if (bounces_)
    pull(way);
  else
    moveBy(way);
  const Vec2 back = overshoot();
  if (back == Vec2{}) return;
  if (bounces_)
    springTo(object()->position() + back);
  else
    moveBy(back);
  momentum_ = {};
}

// --- Bars

void ScrollView::updateBars() {
  barsStale_ = false;
  if (!horizontalBar && !verticalBar) return;
  const Bounds box = contents();
  const Rect window = this->window();
  const auto show = [this](ScrollBar* bar, float before, float contents, float room) {
    if (!bar) return;
    bar->changed.add(this, &ScrollView::onBarMoved);
    setActive(bar, contents > room + kNear);
    bar->setSize(contents > 0 ? room / contents : 1);
    // Set without a call, or the bar would move the contents in turn. With 50 of 300 units hidden
    // before a window of 100 the value is 50 / 200 = 0.25.
    bar->set(before / (contents - room), false);
  };
  show(horizontalBar, window.x - box.min.x, box.size().x, window.width);
  show(verticalBar, box.max.y - window.y - window.height, box.size().y, window.height);
}

void ScrollView::onBarMoved() {
  const Bounds box = contents();
  const Rect window = this->window();
  const Vec3& scale = object()->scale();
  const auto wanted = [](const ScrollBar* bar, float before, float contents, float room) {
    // A missing bar, or contents that fit, hands back the present distance, so that axis doesn't
    // move.
    return bar && contents > room ? bar->value() * (contents - room) : before;
  };
  const float before = window.x - box.min.x, above = box.max.y - window.y - window.height;
  stopSpring();
  momentum_ = {};
  moveBy({(before - wanted(horizontalBar, before, box.size().x, window.width)) * scale.x,
          (wanted(verticalBar, above, box.size().y, window.height) - above) * scale.y});
}

}  // namespace engine
