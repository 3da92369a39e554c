#pragma once
// Who hears of touches on the store's cells: a component of the object that a cell's ParentGO names. Without
// one, as in the question whether to buy, nothing happens.

#include "core/prelude.h"
#include "rules/store_sales.h"

class StoreCellHost {
 public:
  virtual ~StoreCellHost() = default;
  virtual void OnClickSlot(const GameSupport::StoreDisplay& offer) = 0;

  static StoreCellHost* Of(const SceneObject* screen) {
    if (!screen) return nullptr;
    for (const auto& component : screen->components())
      if (auto* host = dynamic_cast<StoreCellHost*>(component.get())) return host;
    return nullptr;
  }
};
