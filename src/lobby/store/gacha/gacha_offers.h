#pragma once
// What can be wished for now: the tabs of the gacha panel, and the offers below each of them.
//
// An offer is a row of StoreDisplayGoods, which tells how it is shown, with the row of Store that is bought.
// A button shows one that costs goods; where the player has tickets, it shows the one for tickets in its
// place.

#include <memory>
#include <vector>

#include "lobby/shell/UIBannerSlot.h"
#include "rules/store_sales.h"

struct GachaOffer {
  using Display = GameSupport::StoreDisplay;
  using Store = GameTable::Store::Param;

  const Display* display = nullptr;
  const Store* store = nullptr;

  explicit operator bool() const { return display && store; }
  static GachaOffer Of(const Display* display);
  static GachaOffer Of(int32_t displayId);
  static GachaOffer Selling(int32_t storeId);  // the first that shows it
};

struct GachaButton {
  int32_t display = 0, ticket = 0;  // ids of StoreDisplayGoods; 0 for none: without the first it is hidden
};

using GachaTabs = std::vector<std::shared_ptr<const GachaTabParam>>;
GachaTabs GetGachaTabs(DateTime now);  // the server's in front, its last one first

std::vector<GachaButton> GetGachaButtons(const GachaTabParam& tab);
std::vector<GachaButton> GetGachaButtons(const GameTable::RotationGacha::Param& rotation,
                                         const GachaTabParam& tab);

// Two a ticket: for one and for many. Those that the player has come first.
std::vector<GachaOffer> GetTicketOffers();

// What wish points buy.
std::vector<const GachaOffer::Store*> GetDesireOffers(DateTime now);
