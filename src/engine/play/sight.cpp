/*
 * Answers script targets from the live screens and keeps nothing between calls. A target's first
 * part picks a screen from UIScreen::shown(); the rest goes through the screen's reflected fields,
 * its object tree or the operations its controls call. placeOf then turns a widget into a pixel
 * and lets pointer::hitTest confirm that a press there reaches it. What fails comes back as text
 * in `problem`, which callers have to look at before they use the object or the point.
 */
#include "engine/play/sight.h"

#include <algorithm>

#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_screen.h"

namespace engine::sight {

namespace {

// Screens made from a template are called as it.
std::string nameOf(const SceneObject& object) {
  constexpr std::string_view kCopy = "(Clone)";
  std::string_view name = object.name;
  // Takes off one suffix at the end: "Lobby(Clone)" becomes "Lobby", while the same letters in the
  // middle of a name stay.
  if (name.ends_with(kCopy)) name.remove_suffix(kCopy.size());
  return std::string(name);
}

// Climbs from the object and puts each name in front, up to and including the nearest object with
// a UIScreen: "Title", then "Root/Title", then "MailPopup/Root/Title". Without a screen above, the
// path begins at the root of the tree.
std::string pathOf(const SceneObject& object) {
  std::string path;
  for (const SceneObject* o = &object; o; o = o->parent()) {
    path = nameOf(*o) + (path.empty() ? "" : "/") + path;
    if (o->get<UIScreen>()) break;
  }
  return path;
}

std::string joined(const std::vector<std::string>& words) {
  std::string all;
  for (const std::string& word : words) all += (all.empty() ? "" : ", ") + word;
  return all.empty() ? "none" : all;
}

// Goes by the declared fields alone, so a button counts even while nothing is bound to it.
bool hasHandlers(const ClassInfo& type) {
  return std::any_of(type.fields.begin(), type.fields.end(),
                     [](const FieldInfo& field) { return field.type->kind == ValueType::Kind::Handlers; });
}
// Doesn't ask whether the component is enabled: a disabled control has to be found, so that
// placeOf can say that it is disabled.
bool isControl(const Component& c) {
  return c.isAlive() && c.classInfo().uses(Hook::Touch) && hasHandlers(c.classInfo());
}

// Empty when the owner is no Component or its class lists no operation with that key; operationsOf
// skips such bindings.
std::string operationName(const BoundOperation& bound) {
  const auto* owner = dynamic_cast<const Component*>(bound.owner);
  if (!owner) return {};
  for (const OperationInfo& operation : owner->classInfo().operations)
    if (operation.key == bound.key) return std::string(operation.name);
  return {};
}

// Names come in the order of fields and bindings, each once. A name twice would list the control
// twice in allControls and shift the index that findControl counts.
std::vector<std::string> operationsOf(const Component& control) {
  if (control.classInfo().isA(TextInput::staticClass())) return {};  // a tap only selects it
  std::vector<std::string> names;
  for (const FieldInfo& field : control.classInfo().fields) {
    if (field.type->kind != ValueType::Kind::Handlers) continue;
    for (const BoundOperation& bound : field.type->handlers(field.in(control)))
      if (std::string name = operationName(bound);
          !name.empty() && std::find(names.begin(), names.end(), name) == names.end())
        names.push_back(std::move(name));
  }
  return names;
}

// Judges an object by a widget on it or below it; one without any widget only has to be active.
bool isVisible(const SceneObject& object) {
  const Widget* widget = object.getInChildren<Widget>();
  return object.active() && (!widget || widget->isVisible());
}

// From the top to the bottom and from left to right: recycled rows stand in another order in the tree. What
// overlaps by half its height counts as one line.
template <class Item>
void sortAsRead(std::vector<Item>& items, SceneObject* (*objectOf)(const Item&)) {
  struct Placed {
    Rect box;
    Item item;
  };
  std::vector<Placed> placed;
  // Boxes are measured once in world space, where widgets with different parents can be compared.
  // The rect belongs to the object that holds the widget, which may be a child, so that object's
  // transform is used. Without a widget the box is a point at the object's origin.
  for (Item& item : items) {
    const SceneObject& object = *objectOf(item);
    const Widget* widget = object.getInChildren<Widget>();
    const Rect rect = widget ? widget->rect() : Rect{};
    const Affine& toWorld = (widget ? *widget->object() : object).toWorld();
    const Vec3 low = toWorld * Vec3(rect.x, rect.y),
               high = toWorld * Vec3(rect.x + rect.width, rect.y + rect.height);
    placed.push_back({{low.x, low.y, high.x - low.x, high.y - low.y}, std::move(item)});
  }
  // World y grows upwards, so the greater top comes first.
  const auto top = [](const Placed& p) { return p.box.y + p.box.height; };
  std::stable_sort(placed.begin(), placed.end(), [&](auto& a, auto& b) { return top(a) > top(b); });
  // The topmost box left over opens a line and takes in those whose top is above its middle. With
  // top 100 and height 40 the middle is at 80: a box with top 85 joins the line, one with top 80
  // begins the next.
  for (auto line = placed.begin(); line != placed.end();) {
    const float limit = line->box.center().y;
    const auto end = std::find_if(line, placed.end(), [&](const Placed& p) { return top(p) <= limit; });
    // A box without height has its top at its middle, so the search ends at the box itself; going
    // on by one keeps the loop from standing still.
    const auto next = end == line ? line + 1 : end;
    std::stable_sort(line, next, [](auto& a, auto& b) { return a.box.x < b.box.x; });
    line = next;
  }
  items.clear();
  for (Placed& p : placed) items.push_back(std::move(p.item));
}

// A control that calls two operations is listed under both, one that calls none with a name goes
// by its path. Hidden ones aren't sorted out here: controls does that, and findControl wants them
// for its explanation.
std::vector<Control> allControls(const UIScreen& screen) {
  std::vector<Control> found;
  screen.object()->forEachBelow(Component::staticClass(), false, [&](Component& c) {
    if (!isControl(c)) return;
    const std::vector<std::string> operations = operationsOf(c);
    for (const std::string& operation : operations)
      found.push_back({c.object(), nameOf(*screen.object()) + "." + operation, c.enabled()});
    if (operations.empty()) found.push_back({c.object(), pathOf(*c.object()), c.enabled()});
  });
  return found;
}

// "kTabs[2]" of the screen's own fields.
Found findField(const UIScreen& screen, std::string_view name) {
  // Without a bracket this is npos, and substr takes the whole name.
  const size_t bracket = name.find('[');
  const FieldInfo* field = screen.classInfo().field(name.substr(0, bracket));
  if (!field) return {.problem = fillIn("{0} has no field \"{1}\"", nameOf(*screen.object()), name)};
  const ValueType* type = field->type;
  const void* value = field->in(static_cast<const Component&>(screen));
  if (bracket != std::string_view::npos) {
    // For "kTabs[2]" the bracket is at 5 and its partner at 7, which leaves the one character "2".
    const auto index = parseInt32(name.substr(bracket + 1, name.find(']') - bracket - 1));
    // A field that is no list counts as having 0 entries, so an index on it is refused before
    // listItem is called.
    const size_t size = type->listSize ? type->listSize(value) : 0;
    if (!index || *index < 0 || static_cast<size_t>(*index) >= size)
      return {.problem = fillIn("\"{0}\" leads nowhere, the list has {1} entries", name, size)};
    // From here on the entry stands in for the field, and both forms are resolved by the same
    // lines below.
    value = type->listItem(value, static_cast<size_t>(*index));
    type = type->element;
  }
  // Fields may refer to an object or to a component, which stands for its object. A null reference
  // fails both casts and ends in the problem.
  Object* held = type->referenced ? type->referenced(value) : nullptr;
  if (auto* object = dynamic_cast<SceneObject*>(held)) return {object};
  if (auto* component = dynamic_cast<Component*>(held)) return {component->object()};
  return {.problem = fillIn("\"{0}\" holds no widget", name)};
}

}  // namespace

std::vector<std::string> openScreens() {
  std::vector<std::string> names;
  for (const UIScreen* screen : UIScreen::shown()) names.push_back(nameOf(*screen->object()));
  return names;
}

// When two open screens share a name, the first in the order of shown() is taken.
UIScreen* openScreen(std::string_view name) {
  for (UIScreen* screen : UIScreen::shown())
    if (nameOf(*screen->object()) == name) return screen;
  return nullptr;
}

std::string noScreen(std::string_view name) {
  return fillIn("{0} is not open; open screens: {1}", name, joined(openScreens()));
}

// Hidden controls go before the sorting, so the order and the indexes that findControl counts are
// those of what can be seen.
std::vector<Control> controls(const UIScreen& screen) {
  std::vector<Control> found = allControls(screen);
  std::erase_if(found, [](const Control& control) { return !isVisible(*control.object); });
  sortAsRead<Control>(found, [](const Control& control) { return control.object; });
  return found;
}

// Leaves out empty labels as well as hidden ones, since neither gives a reader anything.
static std::vector<Label*> labelsOf(const UIScreen& screen) {
  std::vector<Label*> labels = screen.object()->getAllInChildren<Label>(true);
  std::erase_if(labels, [](const Label* label) { return !label->isVisible() || label->shownText().empty(); });
  sortAsRead<Label*>(labels, [](Label* const& label) { return label->object(); });
  return labels;
}

std::vector<std::string> texts(const UIScreen& screen) {
  std::vector<std::string> texts;
  for (const Label* label : labelsOf(screen)) texts.push_back(label->shownText());
  return texts;
}

// In units of the interface, after it has shrunk to fit: a caret stands half-way up the first line.
static float shownSize(const Label& label) {
  const UIRoot* root = UIRoot::of(*label.object());
  // How far the printed text outgrows the label's box, shared out by the pivot; 0 when both are
  // equally high.
  const float below = (label.printedSize().y - label.rect().height) * (1 - label.pivotOffset().y);
  // Measured against the root, so that the scale of the whole interface drops out and only the
  // label's own shrinking counts.
  const float scale = root ? label.object()->worldScale().y / root->object()->worldScale().y : 1;
  // From the caret's middle to the edge is half a line, hence the doubling: with `below` 0 and the
  // caret at -10, a label at scale 1 has size 20. The sign of a mirrored scale is dropped.
  return (below - label.caret(0).y) * 2 * std::abs(scale);
}

std::vector<std::string> smallTexts() {
  constexpr float kReadable = 15.5f;
  std::vector<std::string> texts;
  for (const UIScreen* screen : UIScreen::shown())
    for (const Label* label : labelsOf(*screen))
      if (const float size = shownSize(*label); size < kReadable)
        texts.push_back(fillIn("{0:0.0} {1} {2}", size, pathOf(*label->object()), label->shownText()));
  // unique drops only neighbours, so equal lines must be brought together first. They are sorted
  // as text, not as numbers: "10.0" comes before "9.5".
  std::ranges::sort(texts);
  texts.erase(std::unique(texts.begin(), texts.end()), texts.end());
  return texts;
}

// The first '.' or '/' ends the screen's name and decides how the rest is read; later ones belong
// to the rest. "MailPopup.kTitle" is cut at 9 and goes to findField, a name without either means
// the screen's own object.
Found find(std::string_view target) {
  const size_t end = std::min(target.find_first_of("./"), target.size());
  const UIScreen* owner = openScreen(target.substr(0, end));
  if (!owner) return {.problem = noScreen(target.substr(0, end))};
  if (end == target.size()) return {owner->object()};
  const std::string_view inside = target.substr(end + 1);
  if (target[end] == '.') return findField(*owner, inside);
  SceneObject* object = owner->object()->find(inside);
  if (object) return {object};
  return {.problem = fillIn("{0} has no object \"{1}\"", nameOf(*owner->object()), inside)};
}

Found findControl(std::string_view target, int32_t index) {
  const std::string_view name = target.substr(0, target.find('.'));
  const UIScreen* owner = openScreen(name);
  if (!owner) return {.problem = noScreen(name)};

  std::vector<std::string> others;
  // Counts the matches passed so far and is compared before it rises, so index 0 takes the first.
  // With index 2 and two matches the loop ends at 2, which the problem then reports.
  int32_t count = 0;
  for (const Control& control : controls(*owner)) {
    if (control.target == target && count++ == index) return {control.object};
    if (std::find(others.begin(), others.end(), control.target) == others.end())
      others.push_back(control.target);
  }
  if (count > 0) return {.problem = fillIn("only {0} of them can be seen", count)};
  // Reached when no visible control matches. The index doesn't matter here, as the hidden one is
  // returned for the sake of its reason.
  for (const Control& control : allControls(*owner))
    if (control.target == target) return {control.object};  // placeOf tells why nobody sees it
  return {.problem = fillIn("nothing on {0} calls that; there are: {1}", name, joined(others))};
}

// What stands in an input goes before a label's text; with neither the result is empty.
std::string textOf(const SceneObject& widget) {
  if (const TextInput* input = widget.getInChildren<TextInput>()) return input->value();
  const Label* label = widget.getInChildren<Label>();
  return label ? label->shownText() : std::string();
}

Place placeOf(SceneObject& widget) {
  const std::string name = pathOf(widget);
  // Begins at the widget and goes up, so the nearest switched-off object is the one blamed.
  for (const SceneObject* o = &widget; o; o = o->parent())
    if (!o->activeSelf()) return {.problem = fillIn("{0} is hidden, by {1}", name, pathOf(*o))};
  for (const auto& c : widget.components())
    if (isControl(*c) && !c->enabled()) return {.problem = fillIn("{0} is disabled", name)};
  const TouchArea* area = widget.getInChildren<TouchArea>(true);
  if (!area || !area->enabled()) return {.problem = fillIn("{0} takes no touch", name)};

  // The area may belong to a child of the widget, so layer, alpha and hit are asked of the child,
  // while problems name the widget that was wanted.
  SceneObject& touched = *area->object();
  const Camera* camera = Camera::ofLayer(touched.layer());
  if (!camera) return {.problem = fillIn("no camera shows {0}", name)};
  const Vec2 point = camera->worldToScreen(touched.toWorld() * Vec3(area->rect().center())).xy();
  // Transparency is asked first, so that it gets its own reason and isn't put down to a list's
  // window.
  if (const Widget* shown = touched.get<Widget>()) {
    if (shown->finalAlpha() <= 0) return {.problem = fillIn("{0} is transparent", name)};
    if (!shown->isVisible()) return {.problem = fillIn("{0} lies outside the window of its list", name)};
  }
  const Rect picture{0, 0, static_cast<float>(screen::width()), static_cast<float>(screen::height())};
  if (!picture.contains(point))
    return {.problem =
                fillIn("{0} lies off the screen, at pixel ({1}, {2})", name, toInt(point.x), toInt(point.y))};

  // The test uses the very point that is returned. It has to hit the touched object itself:
  // another object there counts as a cover, even one inside the widget.
  const SceneObject* hit = pointer::hitTest(point);
  if (hit == &touched) return {point};
  if (!hit) return {.problem = fillIn("the middle of {0} can't be touched", name)};
  return {.problem = fillIn("{0} is covered by {1}", name, pathOf(*hit))};
}

// pixelSize is the number of units to a pixel: at 0.5 on a screen 1280 wide, 100 units to the
// right are 200 pixels, at x 840. Without a root a unit counts as a pixel.
Vec2 pixelAt(Vec2 units) {
  const std::vector<UIRoot*> roots = UIRoot::all();
  const Vec2 middle{screen::width() * 0.5f, screen::height() * 0.5f};
  return roots.empty() ? middle + units : middle + units * (1 / roots.front()->pixelSize());
}

}  // namespace engine::sight
