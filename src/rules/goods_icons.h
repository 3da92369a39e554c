#pragma once
// The icons of goods: sprites of the atlas "Common".

#include <array>
#include <string>

#include "core/enums/items.h"

namespace GameSupport {

// Empty for what isn't counted per account. The small one stands beside an amount.
inline std::string GetGoodsIconName(eGOODSTYPE etype, bool isSmall) {
  static constexpr std::array kNames = {"Goods_Gold",      "Goods_Cash",   "Goods_Supporterpoint",
                                        "Goods_Roompoint", "Goods_Ticket", "Goods_TimeAttack",
                                        "Goods_ArenaGold", "Goods_FP",     "Goods_DesireGacha",
                                        "Goods_Wpoint"};
  static_assert(kNames.size() == static_cast<size_t>(eGOODSTYPE::COUNT));
  if (etype < eGOODSTYPE{} || etype >= eGOODSTYPE::COUNT) return {};
  return std::string(kNames[static_cast<size_t>(etype)]) + (isSmall ? "_s" : "");
}

}  // namespace GameSupport
