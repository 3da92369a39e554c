/*
 * Builds one component of a generated template as Json, together with the widgets that its fields
 * and operations ask for. The constructor does all the work: fields come first, where a reference
 * that can be met becomes the path of a widget, page, bare object or card, and then come buttons
 * for the operations that no widget has bound. Cards, and rows without a part of their own, run
 * another Contents one level deeper and lay its cells out with flow. Slips in the notes are
 * gathered in problems and don't stop the work.
 */
#include "contents.h"

#include <cmath>

#include "captions.h"
#include "engine/render/camera.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

using namespace engine;

namespace pack {

namespace {

constexpr float kCardEdge = 6;      // by which a card's background reaches over its contents
constexpr float kCardCaption = 24;  // height of its line
constexpr float kTabGap = 4;
constexpr int32_t kLayers = 2;   // depths that a part may use below 0
constexpr int32_t kDeepest = 3;  // cards inside of cards

const LayoutNotes& notesOf(const ClassInfo& type) {
  // Static, since notes_ keeps a reference to it for classes without notes.
  static const LayoutNotes nothing;
  const LayoutNotes* notes = LayoutNotes::find(type.name);
  return notes ? *notes : nothing;
}

bool refersToObjects(const ClassInfo& type) {
  // Looks at the fields themselves only: a reference inside of a list or record doesn't make the
  // class a card.
  return std::any_of(type.fields.begin(), type.fields.end(), [](const FieldInfo& field) {
    return field.type->kind == ValueType::Kind::Object || field.type->kind == ValueType::Kind::Component;
  });
}

// The event that stands for using the widget: a click, a change.
std::string_view mainEvent(const ClassInfo& type) {
  for (const FieldInfo& field : type.fields)
    if (field.type->kind == ValueType::Kind::Handlers) return field.name;
  return {};
}

Json callOf(const OperationInfo& operation, int32_t index) {
  using Argument = OperationInfo::Argument;
  // An index of -1 stands for "not one of several" and gives 0. With index 2, an operation that
  // takes a number gets the argument 2; one without an argument is stored as its bare name.
  Json argument = std::max(index, 0);
  if (operation.argument == Argument::None) return operation.name;
  if (operation.argument == Argument::Text) argument = "";
  if (operation.argument == Argument::Object) argument = ".";
  return Json::object().set("operation", operation.name).set("argument", std::move(argument));
}

std::string numbered(const std::string& text, int32_t index) {
  // People count from 1: index 0 of "Slot" gives "Slot 1", and -1 leaves "Slot" as it is.
  return index < 0 ? text : fillIn("{0} {1}", text, index + 1);
}

void setTexts(Json& object, const std::string& text) {
  if (Json* label = componentOn(object, Label::staticClass())) label->set("text", text);
  for (size_t i = 0; i < object["children"].size(); ++i) setTexts(object.at("children").at(i), text);
}

}  // namespace

Contents::Contents(const ClassInfo& type, Parts& parts, Places places, int32_t depth)
    : type_(type), notes_(notesOf(type)), parts_(parts), places_(std::move(places)), depth_(depth) {
  component.set("class", type.name);
  for (const auto& [name, value] : notes_.values) component.set(name, value);
  for (const FieldInfo& field : type.fields) {
    // Stays the same while parts and items of the field are made under longer names, so captions
    // and notes go by the field of the class.
    field_ = field.name;
    if (notes_.values.contains(field_) || notes_.leftOut.contains(field_)) continue;
    if (Json value = valueOf(field_, *field.type, -1); !value.isNull())
      component.set(field_, std::move(value));
  }
  // Has to follow the fields: only then does bound_ hold the operations that a widget already
  // calls.
  for (const OperationInfo& operation : type.operations) addButtons(operation);
  checkNotes();
}

// Null for what needs no widget and keeps its value.
Json Contents::valueOf(const std::string& name, const ValueType& type, int32_t index) {
  using Kind = ValueType::Kind;
  if (type.kind == Kind::Object) return widget(name, nullptr, index);
  if (type.kind == Kind::Component) return widget(name, &type.componentClass(), index);
  if (type.kind == Kind::List) return listOf(name, *type.element);
  if (type.kind != Kind::Record) return {};
  // Stays null when no part asks for a widget, so the field isn't set at all. Parts get joined
  // names: part "icon" of "kCost" makes "kCost_icon".
  Json record;
  for (const auto& [part, partType] : type.fields)
    if (Json value = valueOf(name + "_" + std::string(part), *partType, index); !value.isNull())
      record.set(part, std::move(value));
  return record;
}

Json Contents::listOf(const std::string& name, const ValueType& element) {
  // Only the notes can tell how many items there are; without a count the list keeps its value.
  const auto count = notes_.counts.find(name);
  if (count == notes_.counts.end()) return {};
  Json list = Json::array();
  for (int32_t i = 0; i < count->second; ++i) {
    Json value = valueOf(name + toText(i), element, i);
    // A record without widgets still needs its place in the list, as an empty object instead of
    // null.
    list.add(value.isNull() && element.kind == ValueType::Kind::Record ? Json::object() : std::move(value));
  }
  return list;
}

// Adds the widget that a reference asks for and gives its path.
Json Contents::widget(const std::string& name, const ClassInfo* type, int32_t index) {
  if (type && type->isA(UIScreen::staticClass())) return page(screenName(type->name));
  const Parts::Part* part = type ? parts_.find(*type) : parts_.find("SceneObject");
  // Without a part, a class that refers to objects becomes a card and another class a bare object;
  // a plain object reference stays null.
  if (!part) return type && refersToObjects(*type) ? card(name, *type) : type ? bare(name, *type) : Json();

  Cell cell = parts_.copy(*part, name);
  const bool isControl = type && type->isA(Button::staticClass());
  std::string path = (isControl ? places_.controls : places_.fields) + "/" + name;
  setCaption(cell.object, numbered(caption(field_), index));
  if (notes_.hidden.contains(field_)) cell.object.set("active", false);
  if (type) {
    std::string inside;
    Json* own = part->type ? findComponent(cell.object, *part->type, &inside) : nullptr;
    if (!own) {
      problems.push_back(fillIn("the part {0} has no component {0}", part->item->name));
      return {};
    }
    // A component that already is of the wanted class, or of one derived from it, keeps its class;
    // otherwise it takes the class that the field asks for.
    if (!ClassInfo::find((*own)["class"].string())->isA(*type)) own->set("class", type->name);
    const OperationInfo* operation = operationFor(field_);
    if (const std::string_view event = mainEvent(*type); operation && !event.empty()) {
      own->set(event, callOf(*operation, index));
      // Keeps addButtons from making a second control for the same operation.
      bound_.insert(operation->name);
    }
    cell.isHead = notes_.tabs.contains(field_);
    cell.grows = notes_.rows.contains(field_);
    // Before the two fillings below, because both measure the width of the object.
    if (cell.isHead || cell.grows) widen(cell);
    if (cell.isHead) fillTabs(cell, *own);
    if (cell.grows) fillRow(cell, path);
    // Only now, since fillRow needs the path of the object itself, while the reference needs that
    // of the component in it.
    path += inside;
  }
  (isControl ? controls : fields).push_back(std::move(cell));
  return path;
}

// A screen that opens inside of this one.
Json Contents::page(const std::string& screen) {
  if (screen.empty() || !LayoutNotes::find("UI" + screen)) return {};
  const std::string path = places_.pages + "/" + screen;
  // Several references to one screen share a single page.
  for (const Json& known : pages)
    if (known["name"].string() == screen) return path;
  pages.push_back(Json::object().set("name", screen).set("template", "ui:" + screen).set("active", false));
  return path;
}

// An object for a component that shows nothing by itself. Cameras are the scene's matter: one more would draw
// over everything.
Json Contents::bare(const std::string& name, const ClassInfo& type) {
  if (!type.create || type.isA(Camera::staticClass())) return {};
  Json components = Json::array().add(Json::object().set("class", type.name));
  // Goes with the pages because it takes no room, so flow never sees it.
  pages.push_back(Json::object().set("name", name).set("components", std::move(components)));
  return places_.pages + "/" + name;
}

// A unit of several widgets, as others use it too.
Json Contents::card(const std::string& name, const ClassInfo& type) {
  const Parts::Part* part = parts_.find("Card");
  // The depth limit ends a class whose cards lead back to itself. Contents at depth 0, 1 and 2 may
  // make cards, those at depth 3 leave the reference null.
  if (!part || !type.create || depth_ >= kDeepest) return {};
  Cell cell = parts_.copy(*part, name);
  setCaption(cell.object, caption(field_));
  if (notes_.hidden.contains(field_)) cell.object.set("active", false);
  const std::string path = places_.fields + "/" + name;
  fillCard(cell.object, type, path, 0, kCardCaption);
  const Vec2 size = sizeOf(cell.object);
  // The box leaves out the background's edges, so that the contents line up with the columns. A
  // card for two columns is 468 + 12 = 480 wide; counted in full, 480 + 20 over 244 would round up
  // to three columns.
  cell.box = {kCardEdge - size.x / 2, -size.y / 2, size.x - 2 * kCardEdge, size.y};
  fields.push_back(std::move(cell));
  return path;
}

void Contents::widen(Cell& cell) const {
  if (places_.width <= 0) return;
  const float edge = cell.grows ? kCardEdge : 0;  // lists are cards too
  // For a place 468 wide, a list whose box is 224 wide grows by 468 + 12 - 224 = 256. Its
  // background then reaches 6 over on both sides, and the two lines below take those edges off the
  // box again.
  cell.stretch({places_.width + 2 * edge - cell.box.width, 0});
  cell.box.x += edge;
  cell.box.width -= 2 * edge;
}

void Contents::fillRow(Cell& list, const std::string& path) {
  const std::string& name = notes_.rows.at(field_);
  const ClassInfo* type = ClassInfo::find(name);
  std::string inside;
  Json* row = findObject(list.object, "Row", &inside);
  if (!type || !row) {
    problems.push_back(type ? fillIn("the part of the list {0} has no object \"Row\"", field_)
                            : fillIn("there is no class \"{0}\" for the rows of {1}", name, field_));
    return;
  }
  if (const Parts::Part* part = parts_.find(name)) {
    Json own = part->item->json;
    // The part takes over the name and position of the row that it replaces, so the list still has
    // its "Row" at the same spot.
    own.set("name", "Row").set("position", (*row)["position"]);
    *row = std::move(own);
    return;
  }
  fillCard(*row, *type, path + inside, sizeOf(*row).x, 0);
  // Filling may have made the row higher than the list around it; the list then grows by the
  // difference and never shrinks.
  if (const float missing = sizeOf(*row).y - sizeOf(list.object).y; missing > 0) list.stretch({0, missing});
}

// The part tells in its note which fields of the bar list the buttons and pages, and what a button calls.
void Contents::fillTabs(Cell& bar, Json& component) {
  const LayoutNotes::Tabs& tabs = notes_.tabs.at(field_);
  const Json note = bar.object["note"];
  const Json* model = findObject(bar.object, "Tab");
  if (!model) {
    problems.push_back(fillIn("the part of the tab bar {0} has no object \"Tab\"", field_));
    return;
  }
  // A copy, as it is changed here and the bar's own children are replaced at the end.
  Json tab = *model;
  // The widest that a button may be with all of them in the bar: 468 wide with 4 buttons gives
  // (468 + 4) / 4 - 4 = 114. Narrower buttons keep their width.
  const float most = (sizeOf(bar.object).x + kTabGap) / static_cast<float>(tabs.buttons.size()) - kTabGap;
  if (const float width = sizeOf(tab).x; width > most) stretch(tab, {most - width, 0});
  // Positions are those of centres, counted from the middle of the bar. In that example left is
  // (114 - 468) / 2 = -177, which puts the first button's edge at -234, the edge of the bar.
  const float width = sizeOf(tab).x, left = (width - sizeOf(bar.object).x) / 2;
  Json objects = Json::array(), buttons = Json::array(), opened = Json::array();
  for (size_t i = 0; i < tabs.buttons.size(); ++i) {
    const std::string name = "Tab" + toText(i);
    Json button = tab;
    button.set("name", name);
    setTexts(button, tabs.buttons[i]);
    place(button, left + static_cast<float>(i) * (width + kTabGap),
          static_cast<float>(tab["position"][1].number()));
    if (Json* own = findComponent(button, Button::staticClass()))
      own->set("clicked",
               Json::object().set("operation", note["select"]).set("argument", static_cast<int32_t>(i)));
    objects.add(std::move(button));
    buttons.add(name);
    // A button without a page gets null, so that both lists keep the same length and order.
    opened.add(i < tabs.pages.size() ? page(tabs.pages[i]) : Json());
  }
  component.set(note["buttons"].string(), std::move(buttons)).set(note["pages"].string(), std::move(opened));
  bar.object.set("children", std::move(objects));
}

// Puts a component and its widgets on an object that has a background. A width of 0 is chosen to fit.
void Contents::fillCard(Json& object, const ClassInfo& type, const std::string& path, float width,
                        float head) {
  width = width > 0 ? width - 2 * kCardEdge : widthOf(2);
  // All three places are this object itself, so the inner paths begin with its path. The width is
  // handed on without the edges of the background.
  Contents inner(type, parts_, {path, path, path, width}, depth_ + 1);
  std::vector<Cell> cells = std::move(inner.fields);
  std::move(inner.controls.begin(), inner.controls.end(), std::back_inserter(cells));
  problems.insert(problems.end(), inner.problems.begin(), inner.problems.end());
  // A single narrow widget doesn't need the full width, so the card shrinks around it.
  if (cells.size() == 1) width = std::min(width, cells.front().box.width);

  // The first flow only measures, as the upper corner depends on the height; the second one
  // places. With cells 100 high and a head of 24, height is 124 and the cells start at 62 - 24 =
  // 38 above the middle.
  const float height = flow(cells, {}, width) + head;
  flow(cells, {-width / 2, height / 2 - head}, width);
  setSize(object, {width + 2 * kCardEdge, height + 2 * kCardEdge});
  if (Json* title = findObject(object, "Caption")) place(*title, -width / 2, height / 2);

  object.at("components").add(std::move(inner.component));
  for (Cell& cell : cells) {
    // Lifts the widgets by the depths that their parts may use below 0, so these don't fall behind
    // the card's background.
    raise(cell.object, kLayers);
    object.at("children").add(std::move(cell.object));
  }
  for (Json& page : inner.pages) object.at("children").add(std::move(page));
}

void Contents::addButtons(const OperationInfo& operation) {
  const std::string name(operation.name);
  const auto isEvent = [&](const auto& clip) {
    return std::any_of(clip.second.events.begin(), clip.second.events.end(),
                       [&](const LayoutNotes::ClipEvent& event) { return event.operation == name; });
  };
  // Closing, for one, is the matter of the screen around a page.
  const OperationInfo* shared = places_.holder ? places_.holder->operation(name) : nullptr;
  // No button for what a widget calls already, what the notes leave out, what the holder offers
  // under the same key, or what an event of a clip calls.
  if (bound_.contains(name) || notes_.leftOut.contains(name) || (shared && shared->key == operation.key) ||
      std::any_of(notes_.clips.begin(), notes_.clips.end(), isEvent))
    return;
  const Parts::Part* part = parts_.find(Button::staticClass());
  if (!part) return problems.push_back("there is no part Button");
  const auto count = notes_.counts.find(name);
  const bool isRow = count != notes_.counts.end();
  for (int32_t i = 0; i < (isRow ? count->second : 1); ++i) {
    // With a count of 3, "OnClick_Slot" gives "Slot 1" to "Slot 3" on "Slot1Btn" to "Slot3Btn",
    // which pass 0 to 2 if the operation takes a number.
    const std::string text = numbered(caption(name), isRow ? i : -1);
    Cell cell = parts_.copy(*part, replaceAll(text, " ", "") + "Btn");
    setCaption(cell.object, text);
    if (Json* button = findComponent(cell.object, Button::staticClass()))
      button->set("clicked", callOf(operation, i));
    controls.push_back(std::move(cell));
  }
}

const OperationInfo* Contents::operationFor(const std::string& field) const {
  for (const OperationInfo& operation : type_.operations) {
    const auto stated = notes_.controls.find(std::string(operation.name));
    // A control stated in the notes replaces the comparison of names, even where the names would
    // match. Otherwise "OnClick_Start" finds "kStartBtn". The first operation that fits is taken.
    if (stated != notes_.controls.end() ? stated->second == field
                                        : controlName(operation.name) == controlName(field))
      return &operation;
  }
  return nullptr;
}

// A slip in a name would silently give another screen.
void Contents::checkNotes() {
  const auto check = [this](const std::string& name) {
    if (!type_.field(name) && !type_.operation(name))
      problems.push_back(fillIn("the layout notes of {0} name \"{1}\", which it hasn't", type_.name, name));
  };
  for (const auto& [name, row] : notes_.rows) check(name);
  for (const auto& [name, tabs] : notes_.tabs) check(name);
  for (const auto& [operation, field] : notes_.controls) check(operation), check(field);
  for (const std::string& name : notes_.hidden) check(name);
  for (const std::string& name : notes_.leftOut) check(name);
}

// --- Layout

int32_t columnsIn(float width) {
  // The last column needs no gap behind it, hence the added one: 468 gives 488 / 244 = 2, and 467
  // gives 1. A narrower place still counts as one column.
  return std::max(static_cast<int32_t>((width + kGap.x) / (kColumn + kGap.x)), 1);
}
float widthOf(int32_t columns) { return static_cast<float>(columns) * (kColumn + kGap.x) - kGap.x; }

static int32_t columnsOf(const Cell& cell) {
  return static_cast<int32_t>(std::ceil((cell.box.width + kGap.x) / (kColumn + kGap.x)));
}

float flow(std::vector<Cell>& cells, Vec2 corner, float width) {
  std::stable_sort(cells.begin(), cells.end(), [](const Cell& a, const Cell& b) {
    // Heads such as tab bars come before everything else. The sort is stable, so cells of equal
    // height keep the order in which they were made.
    return a.isHead != b.isHead ? a.isHead : a.box.height < b.box.height;
  });
  const int32_t columns = columnsIn(width);
  float top = 0;
  for (auto line = cells.begin(); line != cells.end();) {
    int32_t column = 0;
    float height = 0;
    auto end = line;
    // The first cell of a line is taken even if it is too wide; otherwise the line would stay
    // empty and the loop would never end.
    for (; end != cells.end() && (column == 0 || column + columnsOf(*end) <= columns); ++end) {
      column += columnsOf(*end);
      height = std::max(height, end->box.height);
    }
    float left = 0;
    for (; line != end; ++line) {
      // Puts the lower left corner of the box on the ground of the line. With heights 30 and 50
      // both stand 50 below the top, and the low one has 20 free above it.
      place(line->object, corner.x + left - line->box.x, corner.y - top - height - line->box.y);
      left += static_cast<float>(columnsOf(*line)) * (kColumn + kGap.x);
    }
    top += height + kGap.y;
  }
  // There is no gap behind the last line; without cells this would be -14, so 0 is the least.
  return std::max(top - kGap.y, 0.0f);
}

}  // namespace pack
