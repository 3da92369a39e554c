/*
 * Asks a yes-or-no question about a payment and hands the answer back through one of two
 * callbacks; nothing is paid here. Show finds the popup, InitBuyPopup fills it and stores both
 * callbacks, and a pressed button goes to CloseWith, which runs the matching one. The price
 * appears in one of two goods units, depending on whether there is a sale price.
 */
#include "lobby/store/BuyPopup.h"

#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBuyPopup)
SCREEN_LAYOUT(UIBuyPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void BuyPopup::Show(const BuyQuestion& question, Callback<void()> onOK, Callback<void()> onCancel) {
  FManager* manager = FManager::Current();
  auto* popup = manager ? dynamic_cast<UIBuyPopup*>(manager->ShowUI("BuyPopup")) : nullptr;
  if (popup) popup->InitBuyPopup(question, std::move(onOK), std::move(onCancel));
}

void UIBuyPopup::InitBuyPopup(const BuyQuestion& question, Callback<void()> onOK, Callback<void()> onCancel) {
  CallBackOK_ = std::move(onOK);
  CallBackCancel_ = std::move(onCancel);
  FLocalizeString::SetLabel(kGoodsLabel, question.text1);
  FLocalizeString::SetLabel(kTextLabel, question.text2);
  FLocalizeString::SetLabel(kBuyLabel, question.isFree ? eTEXTID::YES : eTEXTID::BUY);
  // Hidden first because ShowPrice, which can turn it on again, is skipped for a free offer: the
  // item picture of an earlier question would otherwise stay.
  setActive(kItemTex, false);
  setActive(kGoodsUnit, !question.isFree && !question.salePrice);
  setActive(kGoodsBGSpr, !question.isFree);
  Utility::SetActive(kSaleObj, !question.isFree && question.salePrice);
  if (!question.isFree) ShowPrice(question);
}

void UIBuyPopup::ShowPrice(const BuyQuestion& question) {
  UIGoodsUnit* unit = question.salePrice ? kSaleGoodsUnit : kGoodsUnit;
  const bool isItem = question.priceType == eREWARDTYPE::ITEM;
  FLocalizeString::SetLabel(kSaleDiscountValueLabel, eTEXTID::GOODSTEXT_W, question.price);
  if (unit)
    unit->InitGoodsUnit(isItem ? eGOODSTYPE::NONE : static_cast<eGOODSTYPE>(question.priceIndex),
                        question.salePrice.value_or(question.price), false, question.salePrice.has_value());
  setActive(kItemTex, isItem);
  if (!isItem || !kItemTex) return;
  const auto* item = Rows().FindItem(question.priceIndex);
  kItemTex->setTexture(item ? GameSupport::LoadIcon("Item/" + item->Icon) : nullptr);
}

void UIBuyPopup::CloseWith(Callback<void()>& answer) {
  // Moved out of the member before it runs, so that a callback which asks the next question
  // through Show doesn't overwrite itself while it is running.
  const Callback<void()> chosen = std::exchange(answer, {});
  SetUIActive(false, true);
  chosen();
}
