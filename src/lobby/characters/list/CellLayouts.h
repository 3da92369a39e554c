#pragma once
// CellLayouts: a list that shows its cells large or small, as the player last chose on this device.

#include <string>

#include "core/widgets/FList.h"
#include "core/widgets/FToggle.h"

class CellLayouts {
 public:
  CellLayouts() = default;
  // `setting` keeps the choice: 1 for large cells.
  CellLayouts(FList* large, FList* small, std::string setting)
      : large_(large), small_(small), setting_(std::move(setting)) {}

  void Open(FToggle* toggle) const;  // whose event calls Choose
  bool Choose(int32_t nSelect, SelectEvent type);
  void Refresh();
  void Rebuild() { isLargeBuilt_ = isSmallBuilt_ = false; }  // others are listed, from the start
  bool IsLarge() const { return large_ && large_->object()->activeSelf(); }
  FList* Shown() const { return IsLarge() ? large_.get() : small_.get(); }

 private:
  Ref<FList> large_, small_;
  std::string setting_;
  bool isLargeBuilt_ = false, isSmallBuilt_ = false;
};
