/*
 * Shows an amount or a price beside an icon, which is either a sprite (goods) or a texture
 * (items). Units can be filled again, so the Init methods switch the icon parts on or off before
 * they set new content. Colours mostly come from the text id that wraps the number, not from the
 * label. ShowIcon and ShowItemIcon are the shared ends for the two kinds of icon.
 */
#include "screens/UIGoodsUnit.h"

#include "assets/ResourceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "rules/goods_icons.h"
#include "rules/purchases.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGoodsUnit)

namespace {

// The order decides. GOODS is white whatever the flags say. Without a check only the sale matters.
// With one, a shortage comes before the sale: a cost of 300 with 200 owned is GOODSTEXT_R even at
// a reduced price. A sale that brings the cost to 0 stays white, not green.
int32_t amountText(eGOODSTYPE type, int64_t num, bool bcheck, bool bsale) {
  if (type == eGOODSTYPE::GOODS) return toNumber(eTEXTID::GOODSTEXT_W);
  if (!bcheck) return bsale ? toNumber(eTEXTID::GREEN_TEXT_COLOR) : toNumber(eTEXTID::GOODSTEXT);
  // A cost may come as a negative number; -300 is checked as 300.
  if (!account().UserData->IsGoods(type, std::abs(num))) return toNumber(eTEXTID::GOODSTEXT_R);
  return bsale && num != 0 ? toNumber(eTEXTID::GREEN_TEXT_COLOR) : toNumber(eTEXTID::GOODSTEXT_W);
}

}  // namespace

void UIGoodsUnit::InitGoodsUnit(eGOODSTYPE type, int64_t num, bool bcheck, bool bsale) {
  setActive(kIconTexture, false);
  setActive(kTextLabel, true);
  ShowIcon(GameSupport::GetGoodsIconName(type, true));
  FLocalizeString::SetLabel(kTextLabel, amountText(type, num, bcheck, bsale), num);
}

void UIGoodsUnit::ShowIcon(const std::string& sprite) {
  // An empty name means that there is no icon, so the sprite is hidden.
  setActive(kIconSpr, !sprite.empty());
  if (kIconSpr) kIconSpr->setSpriteName(sprite);
}

void UIGoodsUnit::InitGoodsUnitNowMax(eGOODSTYPE type, int64_t num, int64_t max) {
  setActive(kIconTexture, false);
  // Only these three types set a sprite here; with another type the one already in place stays.
  if (kIconSpr && type == eGOODSTYPE::FRIENDPOINT) kIconSpr->setSpriteName("Goods_FP");
  if (kIconSpr && type == eGOODSTYPE::BP) kIconSpr->setSpriteName("Goods_TimeAttack");
  if (kIconSpr && type == eGOODSTYPE::AP) kIconSpr->setSpriteName("Goods_Ticket");
  SetTextNowMax(num, max);
}

void UIGoodsUnit::InitGoodsUnitTexture(Texture* icon) {
  setActive(kIconSpr, false);
  setActive(kTextLabel, false);
  setActive(kIconTexture, true);
  if (kIconTexture) kIconTexture->setTexture(icon);
}

void UIGoodsUnit::InitGoodsUnitTexture(Texture* icon, int64_t num, const Color& fontColor) {
  // Goes first because it hides the label, which is shown again right after.
  InitGoodsUnitTexture(icon);
  setActive(kTextLabel, true);
  FLocalizeString::SetLabel(kTextLabel, eTEXTID::GOODSTEXT, num);
  if (kTextLabel) kTextLabel->setColor(fontColor);
}

void UIGoodsUnit::SetTextNowMax(int64_t num, int64_t max) {
  // Reaching the maximum counts as full: 9 of 10 is below, while 10 of 10 and 12 of 10 use the
  // full text.
  FLocalizeString::SetLabel(kTextLabel, num < max ? eTEXTID::BELOW_FULL_OF_TEXT : eTEXTID::FULL_OF_TEXT, num,
                            max);
}

void UIGoodsUnit::SetText(const std::string& text) { FLocalizeString::SetLabel(kTextLabel, text); }

void UIGoodsUnit::SetGoodsColor(bool isActive) {
  // This replaces the label's colour as well, including one given to InitGoodsUnitTexture.
  const Color color = isActive ? Color{1, 1, 1, 1} : Color{0.4f, 0.4f, 0.4f, 0.5f};
  if (kIconSpr) kIconSpr->setColor(color);
  if (kTextLabel) kTextLabel->setColor(color);
}

// --- Things that are paid with

void UIGoodsUnit::ShowItemIcon(const ::GameTable::Item::Param& item) {
  if (!kIconTexture) return;
  if (kIconSpr) {
    // The picture takes over the sprite's depth and position, so it appears where the sprite
    // would. That works while the sprite is hidden, as only its values are read.
    kIconTexture->setDepth(kIconSpr->depth());
    kIconTexture->object()->setPosition(kIconSpr->object()->position());
  }
  kIconTexture->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + item.Icon));
}

void UIGoodsUnit::InitGoodsUnit(const ::GameTable::Store::Param& storedata,
                                const StoreSaleData* storesaledata, int32_t itemCount) {
  setActive(kIconTexture, false);
  setActive(kIconSpr, false);
  setActive(kTextLabel, true);
  // PurchaseType tells how to read PurchaseIndex: as the id of an item, or as an eGOODSTYPE.
  if (storedata.PurchaseType == toNumber(eREWARDTYPE::ITEM)) {
    setActive(kIconTexture, true);
    if (const auto* item = Rows().FindItem(storedata.PurchaseIndex)) ShowItemIcon(*item);
  } else if (storedata.PurchaseType == toNumber(eREWARDTYPE::GOODS)) {
    ShowIcon(GameSupport::GetGoodsIconName(static_cast<eGOODSTYPE>(storedata.PurchaseIndex), true));
  } else {
    // For another kind of payment no price is worked out, and the label keeps its text.
    return;
  }
  // The price is always written in white; unlike the amount with a check, it isn't compared with
  // what the player owns.
  const int64_t price = storesaledata ? GameSupport::GetPriceInSale(storedata, itemCount, storesaledata)
                                      : GameSupport::GetStorePrice(storedata, itemCount);
  FLocalizeString::SetLabel(kTextLabel, eTEXTID::GOODSTEXT_W, price);
}

void UIGoodsUnit::InitGoodsUnit_EventStore() {
  setActive(kIconTexture, true);
  setActive(kTextLabel, true);
  setActive(kIconSpr, false);
  // The item comes from the configuration. If its row is missing, neither the icon nor the amount
  // is updated.
  const auto* item = Rows().FindItem(CurrentGameConfig().EventStoreGoodsTableID);
  if (!item) return;
  ShowItemIcon(*item);
  FLocalizeString::SetLabel(kTextLabel, eTEXTID::GOODSTEXT_W, account().GetItemIDCount(item->ID));
}
