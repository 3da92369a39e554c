/*
 * Looks up templates for widgets and edits JSON copies of them before they are built. Parts finds
 * a template and hands out a Cell, whose JSON and box have to change together; the free functions
 * below search, size, move and raise objects directly in the JSON. Sizes and positions count from
 * an object's centre, which is why growth is split in halves.
 */
#include "parts.h"

#include "engine/ui/label.h"
#include "engine/ui/panel.h"

using namespace engine;

namespace pack {

void Cell::stretch(Vec2 by) {
  pack::stretch(object, by);
  // Growing by 20, a box from x -50 with width 100 becomes one from -60 with width 120: the centre
  // stays.
  box = {box.x - by.x / 2, box.y - by.y / 2, box.width + by.x, box.height + by.y};
}

const Parts::Part* Parts::find(const ClassInfo& type) {
  // Goes from the class up through its bases and stops before Component, so the nearest part wins.
  for (const ClassInfo* t = &type; t && t != &Component::staticClass(); t = t->base)
    if (const Part* part = find(std::string(t->name))) return part;
  return nullptr;
}

const Parts::Part* Parts::find(const std::string& name) {
  // Misses are remembered too, so each name is looked up in the library once. Pointers given out
  // stay good, as a map doesn't move its entries when it grows.
  const auto [part, isNew] = known_.try_emplace(name, Part{ClassInfo::find(name), nullptr});
  if (isNew) part->second.item = library_.find(name, "template", "ui");
  return part->second.item ? &part->second : nullptr;
}

Cell Parts::copy(const Part& part, const std::string& name) {
  // The JSON is copied, so changes to the cell leave the template alone. The box is measured on
  // the built object and stays empty if there is none.
  Cell cell{part.item->json, {}};
  cell.object.set("name", name);
  if (SceneObject* root = built(part)) {
    const Bounds box = widgetBounds(*root, *root, /*withInactive=*/true);
    cell.box = {box.min.x, box.min.y, box.size().x, box.size().y};
  }
  return cell;
}

// --- Changing content

template <class Find>
static Json* search(Json& top, const Find& find, std::string* path) {
  // The top itself is tried first and adds nothing to the path, which begins with the name of a
  // child.
  if (Json* found = find(top)) return found;
  for (size_t i = 0; i < top["children"].size(); ++i) {
    Json& child = top.at("children").at(i);
    std::string below;
    Json* found = search(child, find, &below);
    if (!found) continue;
    if (path) *path = "/" + child["name"].string() + below;
    return found;
  }
  return nullptr;
}

Json* findObject(Json& top, std::string_view name, std::string* path) {
  return search(
      top, [name](Json& object) { return object["name"].string() == name ? &object : nullptr; }, path);
}

Json* findComponent(Json& top, const ClassInfo& type, std::string* path) {
  return search(
      top, [&type](Json& object) { return componentOn(object, type); }, path);
}

Json* componentOn(Json& object, const ClassInfo& type) {
  for (size_t i = 0; i < object["components"].size(); ++i) {
    const ClassInfo* own = ClassInfo::find(object["components"][i]["class"].string());
    if (own && own->isA(type)) return &object.at("components").at(i);
  }
  return nullptr;
}

void setCaption(Json& part, const std::string& text) {
  Json* holder = findObject(part, "Caption");
  if (Json* label = holder ? componentOn(*holder, Label::staticClass()) : nullptr) label->set("text", text);
}

Vec2 sizeOf(const Json& object) {
  Json copy = object;
  const Json* widget = componentOn(copy, Widget::staticClass());
  const Json* panel = componentOn(copy, Panel::staticClass());
  // The widget goes before the panel. With neither, the object's own width and height are read,
  // though setSize writes nothing in that case.
  const Json& from = widget ? *widget : panel ? (*panel)["baseClip"] : object;
  return {static_cast<float>(from["width"].number()), static_cast<float>(from["height"].number())};
}

void setSize(Json& object, Vec2 size) {
  const auto set = [size](Json& to) { to.set("width", toInt(size.x)).set("height", toInt(size.y)); };
  if (Json* widget = componentOn(object, Widget::staticClass())) return set(*widget);
  Json* panel = componentOn(object, Panel::staticClass());
  if (panel && panel->has("baseClip")) set(panel->at("baseClip"));
}

void stretch(Json& object, Vec2 by) {
  // Taken before the change, because children are compared with the old size.
  const Vec2 size = sizeOf(object);
  setSize(object, size + by);
  for (size_t i = 0; i < object["children"].size(); ++i) {
    Json& child = object.at("children").at(i);
    const Vec2 own = sizeOf(child);
    const bool isRow = child["name"].string() == "Row";
    const bool isWide = own.x > size.x / 2, isHigh = own.y > size.y / 2 && !isRow;
    if (isWide || isHigh) stretch(child, {isWide ? by.x : 0, isHigh ? by.y : 0});
    // If 200 grows by 40, a child of width 30 at -80 goes to -100 and stays 20 from the left edge.
    // One of width 120 is stretched instead and keeps its place; one at 0 stays centred.
    const auto moved = [&child](size_t axis, float distance) {
      const auto at = static_cast<float>(child["position"][axis].number());
      return at + (at < 0 ? -distance : at > 0 ? distance : 0);
    };
    if (!isRow) place(child, moved(0, isWide ? 0 : by.x / 2), moved(1, isHigh ? 0 : by.y / 2));
  }
}

void raise(Json& object, int32_t depth) {
  // Adds the same to every widget below, so their order among themselves is kept.
  if (Json* widget = componentOn(object, Widget::staticClass()))
    widget->set("depth", (*widget)["depth"].int32() + depth);
  for (size_t i = 0; i < object["children"].size(); ++i) raise(object.at("children").at(i), depth);
}

void place(Json& object, float x, float y) {
  object.set("position", Json::array().add(std::round(x)).add(std::round(y)));
}

}  // namespace pack
