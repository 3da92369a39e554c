#pragma once
// Parts: what the widgets of generated screens look like. They are ordinary templates of the bundle "ui",
// named after the class that they are for, so that a designer can restyle all generated screens at once. See
// "Parts" in content/README.md.

#include <map>
#include <string>
#include <string_view>

#include "engine/math/math.h"
#include "library.h"

namespace pack {

// A widget to be placed on a screen.
struct Cell {
  engine::Json object;  // as content writes it
  engine::Rect box;     // around everything in it, in its own space
  bool isHead = false;  // stands above all others, as tab bars do
  bool grows = false;   // takes what room there is below, as lists do

  // Makes it larger or smaller. What is more than half as large inside of it follows, the rest keeps its
  // distance from the nearer edge; rows keep their height.
  void stretch(engine::Vec2 by);
};

class Parts {
 public:
  explicit Parts(Library& library) : library_(library) {}

  // The part for a class or the nearest of its bases; null when there is none.
  struct Part {
    const engine::ClassInfo* type;  // that it is for; null when it has another name
    Item* item;
  };
  const Part* find(const engine::ClassInfo& type);
  const Part* find(const std::string& name);

  engine::SceneObject* built(const Part& part) { return library_.buildTemplateOf(*part.item); }
  Cell copy(const Part& part, const std::string& name);

 private:
  Library& library_;
  std::map<std::string, Part> known_;
};

// --- Changing content
// Both search the object and all below it, and give null for none. `path` gets where it is: "/Root/Title".
engine::Json* findObject(engine::Json& top, std::string_view name, std::string* path = nullptr);
engine::Json* findComponent(engine::Json& top, const engine::ClassInfo& type, std::string* path = nullptr);
engine::Json* componentOn(engine::Json& object, const engine::ClassInfo& type);
void setCaption(engine::Json& part, const std::string& text);  // of the label "Caption", if there is one
engine::Vec2 sizeOf(const engine::Json& object);               // of its widget, or of its panel's window
void setSize(engine::Json& object, engine::Vec2 size);
void stretch(engine::Json& object, engine::Vec2 by);  // see Cell
void raise(engine::Json& object, int32_t depth);      // above what the object will lie on
void place(engine::Json& object, float x, float y);

}  // namespace pack
