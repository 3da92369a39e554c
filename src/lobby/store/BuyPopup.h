#pragma once
// BuyPopup: the question before something is paid that has no offer to show, such as wishes. Whoever asks
// pays.
//
//   BuyPopup::Show({.text1 = name, .text2 = question, .priceIndex = toNumber(eGOODSTYPE::CASH), .price =
//   300},
//                  {this, &UIGachaPanel::OnMsg_Purchase});

#include <optional>

#include "core/FComponent.h"
#include "core/enums/items.h"
#include "engine/ui/label.h"
#include "screens/UIGoodsUnit.h"

struct BuyQuestion {
  std::string text1, text2;
  eREWARDTYPE priceType = eREWARDTYPE::GOODS;  // or ITEM
  int32_t priceIndex = 0;                      // an eGOODSTYPE, or the item's table id
  int64_t price = 0;
  std::optional<int64_t> salePrice = {};  // in place of it
  bool isFree = false;
};

class UIBuyPopup;

class BuyPopup {
 public:
  static void Show(const BuyQuestion& question, Callback<void()> onOK, Callback<void()> onCancel = {});
};

class UIBuyPopup : public FComponent {
  CLASS(UIBuyPopup, FComponent)

  Ref<Label> kGoodsLabel, kTextLabel, kBuyLabel;  // the last one: of the button
  Ref<Picture> kItemTex;                          // in place of the icon of goods
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Sprite> kGoodsBGSpr;
  Ref<SceneObject> kSaleObj;
  Ref<UIGoodsUnit> kSaleGoodsUnit;
  Ref<Label> kSaleDiscountValueLabel;  // the price without the sale
  FIELDS(kGoodsLabel, kTextLabel, kBuyLabel, kItemTex, kGoodsUnit, kGoodsBGSpr, kSaleObj, kSaleGoodsUnit,
         kSaleDiscountValueLabel)

  void InitBuyPopup(const BuyQuestion& question, Callback<void()> onOK, Callback<void()> onCancel);

  void OnClick_BuyBtn() { CloseWith(CallBackOK_); }
  void OnClick_CancelBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BuyBtn, OnClick_CancelBtn)
  void OnClickClose() override { CloseWith(CallBackCancel_); }

 private:
  void ShowPrice(const BuyQuestion& question);
  void CloseWith(Callback<void()>& answer);
  Callback<void()> CallBackOK_, CallBackCancel_;
};
