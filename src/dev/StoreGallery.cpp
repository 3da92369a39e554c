/*
 * Prepares what a store dialog needs and then opens it. For the arena and the rooms that is an
 * amount of goods on the account, set before the popup is asked for; the other two get fixed
 * prices or item numbers as arguments.
 */
#include "dev/StoreGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "lobby/store/UIBuyRoomPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoreGallery)
SCREEN_LAYOUT(UIStoreGallery, {.scenes = {"StoreGallery"}, .leftOut = {"OnClickClose"}})

static UserData& user() { return *account().UserData; }

void UIStoreGallery::OnClick_Arena() {
  user().SetGoods(eGOODSTYPE::BATTLECOIN, 100);
  LobbyUIManager::Instance()->ShowUI("ArenaStorePopup");
}

void UIStoreGallery::OnClick_Room(int32_t offer) {
  user().SetGoods(eGOODSTYPE::ROOMPOINT, 40);
  const auto& offers = Rows().StoreRooms.rows();
  auto* popup = LobbyUIManager::Instance()->GetUI<UIBuyRoomPopup>("BuyRoomPopup");
  // The offer counts from 0. A place past the last row, or a popup that isn't found, opens
  // nothing.
  if (popup && offer < std::ssize(offers)) popup->Show(*this, offers[static_cast<size_t>(offer)]);
}

void UIStoreGallery::OnClick_Question() {
  // The sale price is 15 percent below the full one: 255 of 300.
  BuyPopup::Show({.text1 = "Ten wishes",
                  .text2 = "Let them go?",
                  .priceIndex = toNumber(eGOODSTYPE::CASH),
                  .price = 300,
                  .salePrice = 255},
                 {});
}

void UIStoreGallery::OnClick_Missing() {
  constexpr int32_t kWhetstone = 10001;
  ItemBuyMessagePopup::ShowItemBuyPopup(kWhetstone, 3, 10);
}
