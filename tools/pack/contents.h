#pragma once
// Contents: one component of a generated template, with the widgets that its fields and operations ask for.

#include <set>
#include <string>
#include <vector>

#include "engine/ui/ui_screen.h"
#include "parts.h"

namespace pack {

struct Contents {
  // Where the widgets will lie: paths from the top of the template, "" for the top itself.
  struct Places {
    std::string fields;
    std::string controls;
    std::string pages;
    float width = 0;                            // of the fields' place; 0: not known yet
    const engine::ClassInfo* holder = nullptr;  // the screen that this one is a page of
  };
  Contents(const engine::ClassInfo& type, Parts& parts, Places places, int32_t depth = 0);

  engine::Json component;
  std::vector<Cell> fields;
  std::vector<Cell> controls;
  std::vector<engine::Json> pages;    // screens inside of this one, and what takes no room
  std::vector<std::string> problems;  // of the layout notes

 private:
  using Json = engine::Json;

  Json valueOf(const std::string& name, const engine::ValueType& type, int32_t index);
  Json listOf(const std::string& name, const engine::ValueType& element);
  Json widget(const std::string& name, const engine::ClassInfo* type, int32_t index);
  Json page(const std::string& screen);
  Json bare(const std::string& name, const engine::ClassInfo& type);
  Json card(const std::string& name, const engine::ClassInfo& type);
  void fillRow(Cell& list, const std::string& path);
  void fillTabs(Cell& bar, Json& component);
  void widen(Cell& cell) const;
  void fillCard(Json& object, const engine::ClassInfo& type, const std::string& path, float width,
                float head);
  void addButtons(const engine::OperationInfo& operation);
  const engine::OperationInfo* operationFor(const std::string& field) const;
  void checkNotes();

  const engine::ClassInfo& type_;
  const engine::LayoutNotes& notes_;
  Parts& parts_;
  Places places_;
  int32_t depth_;
  std::string field_;  // of the class, whose value is being made
  std::set<std::string_view> bound_;
};

// Puts cells in lines, low ones first, from the upper left corner on; those of a line stand on one ground.
// Gives the height that they take.
float flow(std::vector<Cell>& cells, engine::Vec2 corner, float width);

// Everything stands in columns; parts are one or several of them wide.
constexpr float kColumn = 224;
constexpr engine::Vec2 kGap{20, 14};
int32_t columnsIn(float width);
float widthOf(int32_t columns);

}  // namespace pack
