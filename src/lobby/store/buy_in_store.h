#pragma once
// Buying an offer of the store, the same way for every screen that shows one.
//
//   BuyInStore(*this, offer, {.goodsBar = ePOPUPGOODSTYPE::MPOINT_NONE_BTN,
//                             .onBought = {this, &UIStorePanel::OnBought}});

#include "core/enums/screens.h"
#include "core/prelude.h"
#include "rules/store_sales.h"

struct StoreTerms {
  ePOPUPGOODSTYPE goodsBar = ePOPUPGOODSTYPE::MPOINT_NONE_BTN;  // what the player has to pay with
  const char* renewed = nullptr;  // one more screen that shows what the player owns, beside the bars
  Callback<void()> onBought;      // before it is presented; not for offers that are presented as a gift
};

// Asks how many, pays, and presents what was bought or tells why it can't be. It ends with the screen that
// asks.
void BuyInStore(Component& screen, const GameSupport::StoreDisplay& offer, const StoreTerms& terms);
