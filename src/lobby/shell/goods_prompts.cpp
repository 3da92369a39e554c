/*
 * Tests whether the account can pay a price or take in another item, and tells the player when it
 * can't. The test for a store offer works out the price and passes goods on to the plain goods
 * test, while items are compared with their stack. A full inventory leads to the offer of more
 * slots, whose answer tests the goods, sends the request and, on success, redraws what shows them.
 * The tests themselves take nothing from the account.
 */
#include "lobby/shell/goods_prompts.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "requests/items.h"
#include "rules/purchases.h"
#include "rules/requirements.h"
#include "rules/store_prices.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

namespace GameSupport {

bool IsCheckGoods(eGOODSTYPE etype, int64_t value) {
  constexpr int32_t kLacksCash = 3117;
  const UserData& user = *account().UserData;
  if (user.IsGoods(etype, value)) return true;
  // Missing cash gets a message with the amount that is left. For other goods the text number is
  // the start number plus the type, so those texts must stay in the order of the enum.
  if (etype == eGOODSTYPE::CASH)
    MessagePopup::OK(eTEXTID::TITLE_NOTICE,
                     FLocalizeString::Instance()->GetText(kLacksCash, user.GetGoods(etype)));
  else
    MessageToastPopup::Show(toNumber(eTEXTID::GOODSTYPE_LACK_START) + toNumber(etype));
  return false;
}

bool IsCheckGoods(const ::GameTable::Store::Param& storeTable, const StoreSaleData* storesaledata,
                  int32_t itemCount) {
  const int64_t price = storesaledata ? GetPriceInSale(storeTable, itemCount, storesaledata)
                                      : GetStorePrice(storeTable, itemCount);
  if (storeTable.PurchaseType == toNumber(eREWARDTYPE::GOODS)) {
    const auto goods = static_cast<eGOODSTYPE>(storeTable.PurchaseIndex);
    // An offer without a goods type costs nothing and passes at once.
    return goods == eGOODSTYPE::NONE || IsCheckGoods(goods, price);
  }
  // Other ways to pay are refused without a word to the player.
  if (storeTable.PurchaseType != toNumber(eREWARDTYPE::ITEM)) return false;
  const auto stack = account().GetItemData(storeTable.PurchaseIndex);  // one stack pays
  if (price <= 0 || (stack && stack->Count >= price)) return true;
  const auto* item = Rows().FindItem(storeTable.PurchaseIndex);
  MessageToastPopup::Show(
      FLocalizeString::Instance()->GetText(eTEXTID::LACKS_ITEM, item ? TextOf(item->Name) : ""));
  return false;
}

void ShowBuyMatItemPopup(const ::GameTable::ItemReqList::Param& reqdata, int32_t times) {
  std::vector<int32_t> materials, counts;
  SetMatList(reqdata, materials, counts);
  for (size_t i = 0; i < materials.size(); ++i) {
    // A material needed 3 times, made 4 times over, comes to 12. With 10 owned the offer opens
    // with 10 and 12; with 12 the next material is looked at.
    const int32_t owned = account().GetItemIDCount(materials[i]), needed = counts[i] * times;
    if (owned >= needed) continue;
    return ItemBuyMessagePopup::ShowItemBuyPopup(materials[i], owned, needed);
  }
}

// --- More room in the inventory

static void onSlotsAdded(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kAdded = 3081;
  FManager* manager = FManager::Current();
  if (result != 0 || !manager) return;
  MessageToastPopup::Show(kAdded);
  for (const char* bar : {"TopPanel", "GoodsPopup"}) manager->Renewal(bar);
  manager->InitComponent("ItemPanel");
  manager->Renewal("ItemPanel");
}

void OnMsg_InvenExpansion() {
  constexpr int32_t kQuestion = 118;
  const ::GameConfig& config = CurrentGameConfig();
  const int32_t slots = account().UserData->ItemSlotCnt;
  if (slots >= config.MaxItemSlotCount) return MessageToastPopup::Show(eTEXTID::BAG_IS_LARGEST);

  // The number of slots decides what is paid: if cash begins at 100 slots, a player with 99 pays
  // gold and one with 100 pays cash.
  const bool costsGold = slots < config.AddItemSlotCashCount;
  const eGOODSTYPE goods = costsGold ? eGOODSTYPE::GOLD : eGOODSTYPE::CASH;
  const int64_t price = costsGold ? config.AddItemSlotGold : config.AddItemSlotCash;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string question =
      texts.GetText(kQuestion, TextOf(toNumber(eTEXTID::TITLE_BAG))) + "\n" +
      texts.GetText(toNumber(eTEXTID::GROWTH_TEXT), TextOf(toNumber(eTEXTID::TITLE_BAG)),
                    slots + config.AddItemSlotCount, config.MaxItemSlotCount, config.AddItemSlotCount);
  MessagePopup::CYN(eTEXTID::TITLE_BUY, question, eTEXTID::YES, eTEXTID::NO, goods, price,
                    MessagePopup::Answer::unowned([goods, price] {
                      // The goods are tested when the player says yes. Type and price are captured
                      // by value, since the answer comes after this function has returned.
                      if (IsCheckGoods(goods, price)) Send_ReqAddItemSlot(1, onSlotsAdded);
                    }));
}

bool IsCheckInven() {
  constexpr int32_t kFull = 3077, kFullForGood = 3078;
  const int32_t slots = account().UserData->ItemSlotCnt;
  // As many entries as slots means full. The result stays false even when the player goes on to
  // buy slots, so the caller has to ask again.
  if (GetInvenCount() < slots) return true;
  if (slots < CurrentGameConfig().MaxItemSlotCount)
    MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kFull, eTEXTID::YES, eTEXTID::NO, OnMsg_InvenExpansion);
  else
    MessageToastPopup::Show(kFullForGood);
  return false;
}

}  // namespace GameSupport
