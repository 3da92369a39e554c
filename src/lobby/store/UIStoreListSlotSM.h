#pragma once
// UIStoreListSlotSM: the small cell of the store, for things, goods and boxes.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "rules/purchases.h"
#include "rules/store_sales.h"
#include "screens/UIGoodsUnit.h"

class UIStoreListSlotSM : public FSlot {
  CLASS(UIStoreListSlotSM, FSlot)

  Ref<Picture> kIconTex;
  Ref<UIItemListSlot> kItemListSlot;  // in place of the picture, for what has a row of its own
  Ref<Label> kTitleLabel, kCountLabel, kDescLabel;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<SceneObject> kLimitedObj;  // so many are left
  Ref<Label> kLimitedLabel;
  Ref<Label> kOwnedLabel;  // in place of the price, for what the player has already
  FIELDS(kIconTex, kItemListSlot, kTitleLabel, kCountLabel, kDescLabel, kGoodsUnit, kLimitedObj,
         kLimitedLabel, kOwnedLabel)

  void UpdateSlot(const GameSupport::StoreDisplay& offer, UIItemListSlot::ePosType place, int32_t itemCount);
  const GameSupport::StoreOffer* StoreTable() const { return storetable_; }
  int32_t MaxItemCount() const;  // that the player can pay, and may still buy

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  std::string NameOf(int32_t itemCount) const;
  bool ShowThing(UIItemListSlot::ePosType place, int32_t itemCount);
  void ShowLimit();
  std::string OwnedText() const;  // empty for what can be bought
  void ShowOwned();
  void SetTitleDesc();

  const GameSupport::StoreDisplay* storedisplaytable_ = nullptr;
  const GameSupport::StoreOffer* storetable_ = nullptr;
};
