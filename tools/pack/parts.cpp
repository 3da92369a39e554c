#include "parts.h"

#include "engine/ui/label.h"

using namespace engine;

namespace pack {

const Parts::Part* Parts::find(const ClassInfo& type) {
  for (const ClassInfo* t = &type; t && t != &Component::staticClass(); t = t->base)
    if (const Part* part = find(std::string(t->name))) return part;
  return nullptr;
}

const Parts::Part* Parts::find(const std::string& name) {
  const auto [part, isNew] = known_.try_emplace(name, Part{ClassInfo::find(name), nullptr});
  if (isNew) part->second.item = library_.find(name, "template", "ui");
  return part->second.item ? &part->second : nullptr;
}

Cell Parts::copy(const Part& part, const std::string& name) {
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

void setSize(Json& object, float width, float height) {
  if (Json* widget = componentOn(object, Widget::staticClass()))
    widget->set("width", toInt(width)).set("height", toInt(height));
}

void place(Json& object, float x, float y) {
  object.set("position", Json::array().add(std::round(x)).add(std::round(y)));
}

}  // namespace pack
