#pragma once
// Offers that the server sells for a time, and often only so many times: those of events, in the store, and
// those for wish points, beside the wishes. Their window is a category of wishes that lists them.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "rules/purchases.h"
#include "rules/store_sales.h"
#include "screens/UIGoodsUnit.h"

class TimedOfferSlot : public FSlot {
  CLASS(TimedOfferSlot, FSlot)

  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<Label> kNameLabel;
  Ref<Sprite> kLimitedSpr;
  Ref<Label> kDateLabel;  // the end of its time
  Ref<Sprite> kDimdSpr;   // sold out
  Ref<Label> kDimdLabel;
  Ref<SceneObject> kLimitedObj;  // so many are left
  Ref<Label> kLimitedLabel;
  FIELDS(kRewardListSlot, kNameLabel, kLimitedSpr, kDateLabel, kDimdSpr, kDimdLabel, kLimitedObj,
         kLimitedLabel)

 protected:
  void Reset();
  void ShowProduct();
  bool ShowLeft();  // false: it is sold out
  void ShowEnd(const GachaCategoryData* window);
  bool IsSoldOut() const { return isSoldOut_; }
  Component& Screen();  // asks in its place: cells are made anew while the player thinks about it

  const GameSupport::StoreDisplay* displayData_ = nullptr;
  const GameSupport::StoreOffer* storeData_ = nullptr;

 private:
  bool isSoldOut_ = false;
};

class UIEventStoreListSlot : public TimedOfferSlot {
  CLASS(UIEventStoreListSlot, TimedOfferSlot)

  Ref<UIGoodsUnit> kBasicGoodsUnit;
  Ref<SceneObject> kDiscountObj;  // in place of the plain price
  Ref<UIGoodsUnit> kDiscountGoodsUnit;
  Ref<Label> kDiscountRateLabel, kDiscountOriginValueLabel;
  Ref<SceneObject> kRemainTimeObj;  // until the next sale
  Ref<Label> kRemainTimeLabel;
  FIELDS(kBasicGoodsUnit, kDiscountObj, kDiscountGoodsUnit, kDiscountRateLabel, kDiscountOriginValueLabel,
         kRemainTimeObj, kRemainTimeLabel)

  void UpdateSlot(const GameSupport::StoreDisplay& data);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)
  void onPhysicsStep() override;

 private:
  void ShowPrice(const StoreSaleData* sale);
  void ShowRemainTime();
  DateTime RemainTime_;  // local; none while there is nothing to wait for
};

class UIDesireShopListSlot : public TimedOfferSlot {
  CLASS(UIDesireShopListSlot, TimedOfferSlot)

  Ref<Label> kCountLabel;  // wish points
  Ref<UIGoodsUnit> kGoodsUnit;
  FIELDS(kCountLabel, kGoodsUnit)

  void UpdateSlot(const GameSupport::StoreOffer* data);  // null: an empty cell
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)
};
