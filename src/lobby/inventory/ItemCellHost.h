#pragma once
// What a screen tells the cells of its things, and hears from them. A component of the object that a cell's
// ParentGO names.

#include <cstdint>
#include <optional>
#include <string>

#include "rules/bag.h"

class UIItemListSlot;

struct ItemCellMarks {
  bool isFramed = false;               // chosen
  bool isCovered = false;              // taken already, or it can't be taken
  int32_t taken = 0;                   // so many of a stack
  eItemSort sort = eItemSort::None;    // below it stands by what it was sorted
  std::string note;                    // or this
  std::optional<bool> isLocked;        // as the screen shows it, not as it is
  const WeaponData* weapon = nullptr;  // that holds it, in the same way

  static ItemCellMarks Chosen(bool isChosen) { return {.isFramed = isChosen, .isCovered = isChosen}; }
  static ItemCellMarks Taken(int32_t count) {
    return {.isFramed = count > 0, .isCovered = count > 0, .taken = count};
  }
};

class ItemCellHost {
 public:
  virtual ~ItemCellHost() = default;
  virtual ItemCellMarks MarksOf(const UIItemListSlot& /*cell*/) const { return {}; }
  virtual void OnClick_Item(UIItemListSlot& cell) = 0;
};
