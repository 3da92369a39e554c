#pragma once
// What a step of growth asks for, beside what the account has of it.

#include <span>

#include "lobby/inventory/UIItemListSlot.h"
#include "rules/texts.h"

using GameSupport::OwnedOfNeeded;

// Fills the cells with the materials and hides those that are left. False when the account lacks some for so
// many times.
bool ShowMaterials(std::span<const Ref<UIItemListSlot>> cells, const GameTable::ItemReqList::Param& cost,
                   int32_t times = 1);
