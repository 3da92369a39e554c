#pragma once
// Where the rows of StoreDisplayGoods are shown.

#include "engine/text/enum_names.h"

ENUM(eSD_PanelType, int32_t, GACHA = 0, STORE = 1, ARENASTORE = 4)

// StoreDisplayGoods.Category in the store. Costumes lie in groups, which are rows of their own.
ENUM(eStoreCategory, int32_t, CHAR = 1, COSTUME = 2, POINT = 3, ETC = 4, FRIENDPOINT = 5, COSTUME_SUB = 9,
     DESIRE = 13, EVENT = 14)
