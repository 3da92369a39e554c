/*
 * Keeps the items and selection of a drop-down and runs its open list, which a derived class
 * builds. addLabel() links each label to its drop-down through a DropDownItem, which passes on
 * hovers, presses and clicks. watch() starts a routine that handles keys each frame and closes the
 * list when the selection leaves it. Both ways of choosing end in onItemClick(), which closes the
 * list and then sets the value. The open list and its owner are static, shared by all drop-downs.
 */
#include "engine/ui/drop_down.h"

#include "engine/input/input.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"

namespace engine {

REGISTER_CLASS(DropDown)

static constexpr float kOpening = 0.15f;   // seconds
static constexpr float kHighlight = 0.1f;  // seconds from one item to another

// Brings what a pointer does to an item to its drop-down.
class DropDownItem final : public Component {
  // Needs a Label on the same object, as addLabel() provides. The owner is checked on each call
  // because it may be gone before the list.
  CLASS(DropDownItem, Component)
  Ref<DropDown> owner;
  std::string item;

  void onHover(bool over) override {
    if (owner) owner->onItemHover(*get<Label>(), item, over);
  }
  void onPress(bool pressed) override {
    if (owner) owner->onItemPress(*get<Label>(), item, pressed);
  }
  void onClick() override {
    if (owner) owner->onItemClick(*get<Label>(), item);
  }
};
REGISTER_CLASS(DropDownItem)

static void animate(Widget& widget, TweenProperty property, const Vec4& to, float seconds) {
  if (Tween* tween = Tween::start(*widget.object(), property, seconds, to)) tween->unscaled = true;
}

// --- Items and selection

void DropDown::clear() {
  // The selection stays, though its text may now be no item.
  items_.clear();
  values_.clear();
}

void DropDown::addItem(std::string text, std::any value) {
  // Items can also come from content, without values. With three such items this makes three empty
  // values first, so that the fourth item and its value both get index 3.
  values_.resize(items_.size());
  items_.push_back(std::move(text));
  values_.push_back(std::move(value));
}

const std::any& DropDown::data() const {
  static const std::any none;
  // Of equal texts the first counts. A text that is no item gives an index past the values, and so
  // `none`.
  const auto index = static_cast<size_t>(std::find(items_.begin(), items_.end(), value_) - items_.begin());
  return index < values_.size() ? values_[index] : none;
}

void DropDown::set(std::string text, bool notify) {
  if (text == value_) return;
  // Stored before `changed` is called, so handlers already read the new value.
  value_ = std::move(text);
  if (label) label->setText(textOf(value_));
  if (notify) changed();
}

void DropDown::onCreated() {
  object()->getOrAdd<TouchArea>();
  if (label) label->setText(textOf(value_));
}

// --- The list

Ref<SceneObject>& DropDown::openList() {
  static Ref<SceneObject> list;
  return list;
}
Ref<DropDown>& DropDown::openOwner() {
  static Ref<DropDown> owner;
  return owner;
}

bool DropDown::isValid() const { return font || Font::standard(); }

void DropDown::onClick() {
  if (opening == DropOpening::Click) show();
}

void DropDown::onHidden() {
  // Otherwise the list would stay open without the drop-down it belongs to.
  if (isOpen()) close();
}

void DropDown::addLabel(Label& label, const std::string& item) {
  label.object()->getOrAdd<TouchArea>();
  auto* link = label.object()->add<DropDownItem>();
  link->owner = this;
  link->item = item;
  // Must precede highlight(), which looks the label up here. The order has to match items_, since
  // stepKeys() uses one index for both.
  labels_.push_back(&label);
  // With nothing selected the first label is highlighted, so the keys have a place to start from.
  const bool isSelected = value_.empty() ? labels_.size() == 1 : item == value_;
  if (isSelected) highlight(label, true);
}

void DropDown::watch(SceneObject* selection) { restart(kWatching, closeWhenUnselected(selection)); }

Routine DropDown::closeWhenUnselected(Ref<SceneObject> selection) {
  for (;;) {
    co_await nextFrame();
    const SceneObject* selected = pointer::selected();
    const bool inList = selected && openList() && selected->isBelow(openList());
    // Stays open while the selection is the one given at the start or lies in the list. If both
    // are null they count as the same.
    if (selected != selection && !inList) break;
    stepKeys();
  }
  close();
}

void DropDown::closeOpenOne() {
  if (openOwner()) openOwner()->close();
}

void DropDown::close() {
  stop(kWatching);
  if (!isOpen()) return;
  // Owner and list are given up before the fading starts, so another list can open while this one
  // disappears.
  openOwner() = nullptr;
  const Ref<SceneObject> list = std::exchange(openList(), nullptr);
  const Ref<Widget> background = background_;
  labels_.clear();
  if (!list) return;
  // The fading needs the background, whose tween tells when to destroy the list; without it the
  // list goes at once.
  if (!animated || !background || !list->active()) return destroy(list);
  // A list that fades out must not take another click.
  for (TouchArea* area : list->getAllInChildren<TouchArea>()) area->setEnabled(false);
  for (Widget* widget : list->getAllInChildren<Widget>())
    animate(*widget, TweenProperty::Alpha, {}, kOpening);
  background->get<Tween>()->finished.add(Callback<void()>(list.get(), [list] { destroy(list); }));
}

// --- Items of the open list

// Items may still glide while the list opens.
static Vec3 restingPlace(const SceneObject& object) {
  for (const auto& c : object.components())
    if (const auto* tween = dynamic_cast<const Tween*>(c.get());
        tween && tween->enabled() && tween->property == TweenProperty::Position)
      return {tween->to.x, tween->to.y, tween->to.z};
  return object.position();
}

void DropDown::highlight(Label& label, bool atOnce) {
  const auto found = std::find(labels_.begin(), labels_.end(), &label);
  // Kept even without a highlight picture, because the keys go by this index.
  highlighted_ = static_cast<size_t>(found - labels_.begin());
  if (!highlight_) return;
  const auto* sprite = dynamic_cast<const Sprite*>(highlight_.get());
  const Vec4 edge = sprite ? sprite->border() : highlightPicture ? highlightPicture->border : Vec4{};
  // Moves the picture out by its left and upper border, so that its inner part meets the label.
  // With borders of 6 and 4, a label at (10, -20) puts it at (4, -16).
  const Vec3 place = restingPlace(*label.object()) + Vec3{-edge.x, edge.w};
  animate(*highlight_, TweenProperty::Position, {place.x, place.y, place.z}, atOnce ? 0 : kHighlight);
}

void DropDown::onItemHover(Label& label, const std::string&, bool over) {
  if (over) highlight(label, false);
}
void DropDown::onItemPress(Label& label, const std::string&, bool pressed) {
  if (pressed) highlight(label, true);
}
void DropDown::onItemClick(Label&, const std::string& item) {
  const std::string chosen = item;  // closing ends the label that holds it
  // Comes before the selection changes, so a handler of `changed` finds this list closed and may
  // open another.
  close();
  set(chosen);
}

void DropDown::stepKeys() {
  const auto pressed = [](int32_t code) {
    const bool down = input::keyDown(code);
    if (down) input::useUp(code);
    return down;
  };
  if (labels_.empty()) return;
  const size_t last = labels_.size() - 1;
  size_t wanted = highlighted_;
  // The key is asked first, so it is used up even on the first item. Neither end wraps round: with
  // three items, down on index 2 stays at 2.
  if (pressed(key::kUp) && wanted > 0) --wanted;
  if (pressed(key::kDown)) wanted = std::min(wanted + 1, last);
  if (wanted != highlighted_ && labels_[wanted]) highlight(*labels_[wanted], false);
  if (pressed(key::kEscape)) return close();
  if (pressed(key::kReturn) && labels_[highlighted_] && highlighted_ < items_.size())
    onItemClick(*labels_[highlighted_], items_[highlighted_]);
}

// --- Opening

void DropDown::animateColor(Widget& widget) {
  // Read before it is set to 0, so that a half transparent widget returns to its own alpha and not
  // to 1.
  const float alpha = widget.alpha();
  widget.setAlpha(0);
  animate(widget, TweenProperty::Alpha, {alpha}, kOpening);
}

void DropDown::animatePosition(Widget& widget, bool above, float bottom) {
  const Vec3 place = widget.object()->position();
  // Only the height changes for the start; the tween leads back to the place read above.
  widget.object()->setPosition({place.x, above ? bottom : 0, place.z});
  animate(widget, TweenProperty::Position, {place.x, place.y, place.z}, kOpening);
}

void DropDown::animateScale(Widget& widget, bool above, float bottom) {
  const Vec3 scale = widget.object()->scale();
  // The share of the height that one line takes: size 24 in a height of 240 starts at a tenth. The
  // lower bound of 1 prevents a division by zero.
  const float line = static_cast<float>(fontSize) / std::max(static_cast<float>(widget.height()), 1.0f);
  widget.object()->setScale({scale.x, scale.y * line, scale.z});
  animate(widget, TweenProperty::Scale, {scale.x, scale.y, scale.z}, kOpening);
  // Above the drop-down the list must also move while it grows, so that it unrolls upward from
  // `bottom`.
  if (above) animatePosition(widget, above, bottom);
}

}  // namespace engine
