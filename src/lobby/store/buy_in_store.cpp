/*
 * Takes one purchase from the popup to the scene that shows what was bought. BuyInStore opens the
 * popup, whose answer runs pay; pay finds the row again, asks canBuy and sends the request. A
 * result of 0 leads to finish, which renews the screens and shows the product.
 */
#include "lobby/store/buy_in_store.h"

#include <algorithm>

#include "core/FManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/StoreBuyPopup.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/store.h"
#include "rules/rewards.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

namespace {

using GameSupport::StoreDisplay, GameSupport::StoreOffer;

// Carried across the wait for the answer. offer and row are references, so the rows they point to
// must outlive the request.
struct Purchase {
  const StoreDisplay& offer;
  const StoreOffer& row;
  int32_t count;
  SharedList<CardBookData> cardsBefore;
};

void presentGift() {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  DirectorUIManager::Instance()->PlayRewardOpen(texts.GetText(eTEXTID::REWARD_POPUP_TITLE),
                                                texts.GetText(eTEXTID::REWARD_POPUP_TEXT),
                                                account().RewardList);
}

// Heroes and cards that are new have scenes of their own.
void present(const Purchase& bought) {
  constexpr int32_t kIsYours = 3049;
  const int32_t type = bought.row.ProductType, index = bought.row.ProductIndex;
  // Compared with the cards taken before the request, because the current book may already hold
  // the new one.
  const bool isNewCard =
      type == toNumber(eREWARDTYPE::CARD) && !firstOf(bought.cardsBefore, &CardBookData::TableID, index);
  if (type == toNumber(eREWARDTYPE::CHAR)) return DirectorUIManager::Instance()->PlayCharBuy(index);
  if (isNewCard) return DirectorUIManager::Instance()->PlayNewCardGreeings(bought.cardsBefore);
  // 10 in a pack bought 3 times is announced as 30.
  const RewardData product(type, index, bought.row.ProductValue * bought.count);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  std::string name = GameSupport::GetProductName(product);
  if (name.empty())
    name = texts.GetText(bought.offer.Name);  // memberships are called as the store calls them
  MessageToastPopup::Show(texts.GetText(kIsYours, name));
}

void finish(const Purchase& bought, const StoreTerms& terms) {
  if (FManager* manager = FManager::Current())
    for (const char* screen : {"TopPanel", "GoodsPopup", terms.renewed})
      if (screen) manager->Renewal(screen);
  // An offer with a DrtType shows the reward list and ends here: neither onBought nor present
  // runs.
  if (bought.offer.DrtType != 0) return presentGift();
  terms.onBought();
  present(bought);
}

// Everything may have changed while the player thought about it.
bool canBuy(const StoreOffer& row, int32_t count) {
  // What the player already has is refused first, then a failed inventory check, which costumes
  // skip, then missing stock, and last the price and wish points for the whole count.
  const auto product = static_cast<eREWARDTYPE>(row.ProductType);
  if (GameSupport::HasStoreProduct(product, row.ProductIndex)) return false;
  if (product != eREWARDTYPE::COSTUME && !GameSupport::IsCheckInven()) return false;
  if (!GameSupport::IsStoreLeft(row, count)) {
    MessageToastPopup::Show(eTEXTID::NO_MORE_TO_BUY);
    return false;
  }
  return GameSupport::IsCheckGoods(row, nullptr, count) &&
         GameSupport::IsCheckGoods(eGOODSTYPE::DESIREPOINT, int64_t{row.NeedDesirePoint} * count);
}

void pay(Component& screen, const StoreDisplay& offer, const StoreTerms& terms) {
  constexpr int32_t kNotSold = 3009;
  const StoreOffer* row = Rows().FindStore(offer.StoreID);
  if (!row) return MessageToastPopup::Show(kNotSold);
  // Read only now, after the popup was answered, since the player picks the count there.
  const int32_t count = StoreBuyPopup::GetItemCount();
  if (!canBuy(*row, count)) return;
  const Purchase purchase{offer, *row, count, account().CardBookList};
  const OnReceiveCallBack done(&screen, [purchase, terms](int32_t result, std::shared_ptr<PktMsgType>) {
    constexpr int32_t kNotPossible = 1;  // every other refusal has told its reason
    if (result == 0) return finish(purchase, terms);
    if (result == kNotPossible) MessageToastPopup::Show(kNotSold);
  });
  Send_ReqStorePurchase(row->ID, false, count, done);
}

}  // namespace

// screen and offer are captured by reference and must live until the popup is answered; terms is
// copied.
void BuyInStore(Component& screen, const StoreDisplay& offer, const StoreTerms& terms) {
  StoreBuyPopup::Show(offer, terms.goodsBar,
                      {&screen, [&screen, &offer, terms] { pay(screen, offer, terms); }});
}
