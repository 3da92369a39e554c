// The road of a wish: the button, the question, the payment, and the scene that shows what came back.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/math/random.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "net/records/product_pack.h"
#include "requests/store.h"
#include "rules/purchases.h"
#include "rules/tutorial.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

// --- The question

void UIGachaPanel::OnClick_GachaBtnUnit(int32_t index) {
  // Cleared first, so that a bad index doesn't leave the button of an earlier press for CanReGacha
  // to judge by.
  curClickedGachaBtn_ = nullptr;
  const auto& buttons = IsOnRotationPage() ? kRotationGachaBtnUnitList : kGachaBtnUnitList;
  if (index < 0 || index >= std::ssize(buttons)) return;
  curClickedGachaBtn_ = buttons[static_cast<size_t>(index)];
  if (!curClickedGachaBtn_ || !curClickedGachaBtn_->Bought()) return;
  if (!IsOnRotationPage() && curClickedGachaBtn_->IsFree100Gacha()) return;
  SendStoreDisplayID(curClickedGachaBtn_->Bought().display->ID);
}

// Tells what is missing.
static bool isAffordable(const GachaOffer::Store& offer, int64_t price) {
  // Goods are left to IsCheckGoods and items are counted here; any other kind of payment is
  // refused without a message.
  if (offer.PurchaseType == toNumber(eREWARDTYPE::GOODS))
    return GameSupport::IsCheckGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex), price);
  if (offer.PurchaseType != toNumber(eREWARDTYPE::ITEM)) return false;
  if (account().GetItemIDCount(offer.PurchaseIndex) >= price) return true;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  if (const auto* item = Rows().FindItem(offer.PurchaseIndex))
    MessageToastPopup::Show(
        texts.GetText(eTEXTID::LACKS_ITEM, texts.GetText(eTEXTID::GREEN_TEXT_COLOR, TextOf(item->Name))));
  return false;
}

// The sale price is set only when it is lower: a value of 300 with a price of 240 gives price 300
// and salePrice 240, while a price of 300 leaves salePrice unset. At 0 the text for a free wish is
// chosen and isFree is set.
static BuyQuestion questionOf(const GachaOffer& offer) {
  constexpr int32_t kWhat = 112, kPay = 113, kFree = 114;
  const GachaOffer::Store& store = *offer.store;
  const int64_t price = GameSupport::GetStorePrice(store, 1);
  return {.text1 = FLocalizeString::Instance()->GetText(kWhat, TextOf(offer.display->Name),
                                                        TextOf(offer.display->Count)),
          .text2 = TextOf(price == 0 ? kFree : kPay),
          .priceType = static_cast<eREWARDTYPE>(store.PurchaseType),
          .priceIndex = store.PurchaseIndex,
          .price = store.PurchaseValue,
          .salePrice = price < store.PurchaseValue ? std::optional(price) : std::nullopt,
          .isFree = price == 0};
}

// Nothing is paid here. After the checks for room, offer and price, the store id and the free flag
// are kept in the panel, because OnMsg_Purchase gets no arguments when the player agrees. A check
// that fails returns before this, so the values of the wish before it remain.
void UIGachaPanel::SendStoreDisplayID(int32_t displayid) {
  if (!GameSupport::IsCheckInven()) return;
  const GachaOffer offer = GachaOffer::Of(displayid);
  if (!offer) return;
  const GachaOffer::Store& store = *offer.store;
  const int64_t price = GameSupport::GetStorePrice(store, 1);
  const bool isFree = price == 0;
  // Neither a free wish nor one in the tutorial has to be affordable.
  if (!isFree && !GameSupport::IsTutorial() && !isAffordable(store, price)) return;
  sendstoreid_ = store.ID;
  bsendfree_ = isFree;
  // Whichever button a new player presses, the first wish is the tutorial's own.
  const GachaOffer first = GameSupport::IsTutorial()
                               ? GachaOffer::Selling(CurrentGameConfig().TutorialGachaStoreID)
                               : GachaOffer();
  BuyPopup::Show(questionOf(first ? first : offer), {this, &UIGachaPanel::OnMsg_Purchase});
}

bool UIGachaPanel::CanReGacha() {
  // There may be no button: ticket slots call SendStoreDisplayID directly, so a null one must not
  // stand in the way.
  const bool isClosed = curClickedGachaBtn_ && curClickedGachaBtn_->IsFree100Gacha();
  return object()->active() && sendstoreid_ != -1 && !isClosed;
}

void UIGachaPanel::ReGacha() {
  // Only the store id was kept, so its first display row is looked up. Going through
  // SendStoreDisplayID repeats the checks and works out the price anew, so a wish that was free
  // the last time may cost something now.
  const GachaOffer offer = GachaOffer::Selling(sendstoreid_);
  if (sendstoreid_ != -1 && offer) SendStoreDisplayID(offer.display->ID);
}

// --- The payment. The answer adds new cards to the book, so what it has now is kept.

void UIGachaPanel::OnMsg_Purchase() {
  DirectorUIManager::Instance()->CardBookList = account().CardBookList;
  // The count of 1 has to match the quantity for which GetStorePrice was asked.
  Send_ReqStorePurchase(sendstoreid_, bsendfree_, 1, {this, &UIGachaPanel::OnNetPurchase});
}

// What came first, which may be a sure one, is shown last; all others in any order before it.
static SharedList<RewardData> shuffled(const SharedList<RewardData>& drawn) {
  SharedList<RewardData> rewards;
  for (const auto& reward : drawn) {
    const auto others = static_cast<int32_t>(rewards.size());
    // Drawn A, B, C: B goes before A, then C goes to place 0 or 1, giving C B A or B C A. The draw
    // must leave out its upper bound, as a reward put at place others would land behind A. The
    // very first has no range to draw from and takes 0.
    rewards.insert(rewards.begin() + (others > 0 ? random::below(0, others) : 0), reward);
  }
  return rewards;
}

static SharedList<RewardData> prizesOf(const PktInfoStorePurchase& purchase) {
  // Both are zeroed first, so a wish that brings no points doesn't show those of the one before.
  account().RewardGachaSupporterPoint = account().RewardGachaDesirePoint = 0;
  for (const auto& goods : purchase.products_.goodsInfos_) {
    if (goods.value_ <= 0) continue;
    if (goods.type_ == eGOODSTYPE::SUPPORTERPOINT) account().RewardGachaSupporterPoint = goods.value_;
    if (goods.type_ == eGOODSTYPE::DESIREPOINT) account().RewardGachaDesirePoint = goods.value_;
  }
  constexpr auto kBetter = PktInfoProductPack::Lottery::TYPE::GRADE_UP;
  SharedList<RewardData> prizes;
  for (const auto& prize : purchase.products_.lotteryInfos_)
    prizes.push_back(std::make_shared<RewardData>(static_cast<int64_t>(prize.uid_), toNumber(prize.rwdTP_),
                                                  static_cast<int32_t>(prize.idx_), prize.value_,
                                                  prize.dropTP_ == toNumber(kBetter), false, false));
  return prizes;
}

void UIGachaPanel::OnNetPurchase(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  if (result != 0) return;
  const auto purchase = std::dynamic_pointer_cast<PktInfoStorePurchase>(pktmsg);
  // With netFlag set, an answer of another type is dropped. Without it there may be no packet, and
  // the rewards already in the account's list are shuffled and shown instead.
  if (account().netFlag && !purchase) return;
  SharedList<RewardData>& rewards = account().RewardList;
  rewards = shuffled(purchase ? prizesOf(*purchase) : rewards);

  DirectorUIManager& scenes = *DirectorUIManager::Instance();
  // Compared with the book kept in OnMsg_Purchase, since the account's own may hold the new cards
  // by now. That copy isn't changed in the loop, so two of the same new card are both marked.
  for (const auto& reward : rewards)
    if (reward->Type == toNumber(eREWARDTYPE::CARD) &&
        !firstOf(scenes.CardBookList, &CardBookData::TableID, reward->Index))
      reward->bNew = true;

  // While a scene plays, the lobby's buttons rest and can't be renewed.
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  for (const char* screen : {"TopPanel", "GoodsPopup", "GachaPanel"}) lobby.Renewal(screen);
  // Without a display row no scene can be chosen; the rewards are in the account's list all the
  // same.
  const GachaOffer offer = GachaOffer::Selling(sendstoreid_);
  if (!offer) return;
  switch (offer.display->DrtType) {
    case 1:
    case 2:
    case 3: return scenes.PlayGacha(offer.display->DrtType);
    case 4: return scenes.PlayGachaGold();
    default: return scenes.PlayGachaRestoration();
  }
}
