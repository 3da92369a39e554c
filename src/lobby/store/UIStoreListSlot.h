#pragma once
// UIStoreListSlot: the large cell of the store, for heroes and what they wear. An offer without a row in the
// store announces what comes, or leads to a group of costumes.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "rules/purchases.h"
#include "rules/store_sales.h"
#include "screens/UIGoodsUnit.h"

class UIStoreListSlot : public FSlot {
  CLASS(UIStoreListSlot, FSlot)

  Ref<Sprite> kBGSpr, kBGDisSpr;  // the second one of what is owned
  Ref<Label> kTitleLabel;
  Ref<Picture> kIconTex;
  Ref<Label> kSaleValueLabel;  // before the sale; shown and hidden with the object above it
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Sprite> kGoodsUnitBGSpr;
  Ref<Sprite> kSaleMark;
  Ref<SceneObject> kGetGO;  // owned
  Ref<SceneObject> kOpen;   // comes on that day
  Ref<Label> kOpenDateLabel;
  Ref<SceneObject> kLimitedDate;  // goes on that day
  Ref<Label> kDateLabel;
  Ref<SceneObject> kMaxAP;  // what a hero adds to the account's energy
  Ref<Label> kMaxLabel;
  Ref<Sprite> kMarkIconSpr;
  Ref<Button> kBookBtn;
  FIELDS(kBGSpr, kBGDisSpr, kTitleLabel, kIconTex, kSaleValueLabel, kGoodsUnit, kGoodsUnitBGSpr, kSaleMark,
         kGetGO, kOpen, kOpenDateLabel, kLimitedDate, kDateLabel, kMaxAP, kMaxLabel, kMarkIconSpr, kBookBtn)

  void UpdateSlot(const GameSupport::StoreDisplay& offer, bool isBuyPopup);
  void ShowSaleMark(bool isShow) { setActive(kSaleMark, isShow); }

  void OnClick_Slot();
  void OnClick_BookBtn();
  OPERATIONS(OnClick_Slot, OnClick_BookBtn)

 private:
  void Reset();
  void ShowPrice();
  void ShowHero(bool isBuyPopup);
  void ShowOwned(bool isOwned);
  void ShowAnnouncement();

  const GameSupport::StoreDisplay* storedisplaytable_ = nullptr;
  const GameSupport::StoreOffer* storetable_ = nullptr;
};
