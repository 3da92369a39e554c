#pragma once
// DropItem: something that defeated enemies leave behind, for whoever touches it.

#include "core/prelude.h"

class DropItem : public Component {
  CLASS(DropItem, Component)
  NESTED_ENUM(eType, int32_t, None = 0, Coin = 1, HP = 2, SP = 3, SuperArmor = 4)
  eType type = eType::None;
};
