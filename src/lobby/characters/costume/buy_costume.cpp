/*
 * Finds the store offer with the costume's StoreID and hands it to BuyInStore, along with what
 * follows a purchase. Without an offer or a store row, nothing happens.
 */
#include "lobby/characters/costume/buy_costume.h"

#include "assets/audio/VoiceMgr.h"
#include "lobby/store/buy_in_store.h"
#include "state/GameInfo.h"

void BuyCostume(Component& screen, const GameTable::Costume::Param& costume, Callback<void()> onBought) {
  const auto& client = account().GameClientTable;
  const auto* offer =
      client ? client->FindStoreDisplayGoods([&](const auto& row) { return row.StoreID == costume.StoreID; })
             : nullptr;
  if (!offer || !Rows().FindStore(costume.StoreID)) return;
  // The character's ID and onBought are copied, since the references may be gone when this runs.
  const auto thank = [hero = costume.CharacterID, onBought] {
    VoiceMgr::Instance()->PlayChar(eVOICECHAR::CostumeBuy, hero, -1);
    onBought();
  };
  BuyInStore(
      screen, *offer,
      {.goodsBar = ePOPUPGOODSTYPE::BASE_NONE_BTN, .renewed = "CharInfoPanel", .onBought = {&screen, thank}});
}
