#pragma once
// Costumes to choose from, and what they cost.

#include <cstdint>
#include <optional>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "engine/time/date_time.h"

namespace GameSupport {

using CostumeRow = GameTable::Costume::Param;

bool IsCostumeSold(const CostumeRow& costume);  // in the store, now or at some other time

// Of one character: first the owned ones, then what can be bought now, then what can't.
std::vector<const CostumeRow*> GetCostumesOf(int32_t characterId, engine::DateTime now);

struct CostumePrice {
  eGOODSTYPE goods;
  int32_t value;      // to pay
  int32_t fullValue;  // the same without a sale
  bool isOnSale;
};
std::optional<CostumePrice> GetCostumePrice(const CostumeRow& costume);  // none when the store lacks it

}  // namespace GameSupport
