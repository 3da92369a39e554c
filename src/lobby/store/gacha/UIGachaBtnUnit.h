#pragma once
// UIGachaBtnUnit: a button that lets lanterns go: how many wishes, and what they cost now. With enough
// tickets it takes those in place of crystals.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/store/gacha/gacha_offers.h"
#include "screens/UIGoodsUnit.h"

class UIGachaBtnUnit : public FUnit {
  CLASS(UIGachaBtnUnit, FUnit)

  Ref<SceneObject> Root;  // everything but the cover
  Ref<Label> kNoLabel, kTextLabel;
  Ref<SceneObject> kBasic;
  Ref<Sprite> kDisabledSpr;
  Ref<UIGoodsUnit> kBasicGoodsUnit;
  // --- In a sale
  Ref<SceneObject> kFree, kSale;
  Ref<Sprite> kSaleSpr;
  Ref<UIGoodsUnit> kSaleGoodsUnit;
  Ref<Label> kSaleRateLabel, kSaleValueLabel;
  // --- When the sale was used, and comes again
  Ref<SceneObject> kFreeRemain;
  Ref<Label> kFreeRemainTextLabel;
  Ref<SceneObject> DisablePurchase;  // a cover; may be missing, as its label
  Ref<Label> LbResetRemainTime;
  // --- What comes with it
  Ref<SceneObject> kMileageObj;  // points
  Ref<Sprite> kMileageSpr;
  Ref<SceneObject> kSRObj;  // one of them is a good one for sure
  // --- For tickets
  Ref<SceneObject> kTicketObj, kTicketInfoObj;
  Ref<Picture> kTicketIconTex, kTicketNeedIconTex;
  Ref<Label> kTicketCntLabel, kTicketNeedCntLabel;
  FIELDS(Root, kNoLabel, kTextLabel, kBasic, kDisabledSpr, kBasicGoodsUnit, kFree, kSale, kSaleSpr,
         kSaleGoodsUnit, kSaleRateLabel, kSaleValueLabel, kFreeRemain, kFreeRemainTextLabel, DisablePurchase,
         LbResetRemainTime, kMileageObj, kMileageSpr, kSRObj, kTicketObj, kTicketInfoObj, kTicketIconTex,
         kTicketNeedIconTex, kTicketCntLabel, kTicketNeedCntLabel)

  // Ids of StoreDisplayGoods; without the second one it never takes tickets.
  void InitGachaBtnUnit(int32_t displayid, int32_t ticketid = 0);

  bool IsFree100Gacha() const { return isFree100Gacha_; }  // covered until the next free one
  const GachaOffer& Shown() const { return offer_; }
  const GachaOffer& Bought() const { return ticket_ ? ticket_ : offer_; }

 private:
  void Reset();
  void ShowTicket(int32_t owned);
  void ShowPrice();
  void ShowSale(const StoreSaleData& sale);
  void ShowWait(const StoreSaleData& sale);

  GachaOffer offer_, ticket_;
  bool isFree100Gacha_ = false;
};
