#pragma once
// UIGoodsUnit: an amount with its icon: goods that the player owns, a price, a cost.

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

struct StoreSaleData;

class UIGoodsUnit : public FUnit {
  CLASS(UIGoodsUnit, FUnit)

  Ref<Sprite> kIconSpr;
  Ref<Label> kTextLabel;
  Ref<Picture> kIconTexture;  // in place of the sprite, for things
  FIELDS(kIconSpr, kTextLabel, kIconTexture)

  // With a check it is a cost, in another colour when the player has less.
  void InitGoodsUnit(eGOODSTYPE type, int64_t num, bool bcheck, bool bsale);
  void InitGoodsUnitNowMax(eGOODSTYPE type, int64_t num, int64_t max);
  // The price of so many of an offer. Without a sale the server's own for that offer counts, if there is one.
  void InitGoodsUnit(const ::GameTable::Store::Param& storedata, const StoreSaleData* storesaledata,
                     int32_t itemCount);
  void InitGoodsUnit_EventStore();           // what the player has to pay with in the store of events
  void InitGoodsUnitTexture(Texture* icon);  // without an amount
  void InitGoodsUnitTexture(Texture* icon, int64_t num, const Color& fontColor);
  void SetTextNowMax(int64_t num, int64_t max);
  void SetText(const std::string& text);
  void SetGoodsColor(bool isActive);  // white or grey

 private:
  void ShowIcon(const std::string& sprite);
  void ShowItemIcon(const ::GameTable::Item::Param& item);
};
