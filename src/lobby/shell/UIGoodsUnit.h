#pragma once
// UIGoodsUnit: an amount with its icon: goods that the player owns, a price, a cost.

#include "core/enums/items.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGoodsUnit : public FUnit {
  CLASS(UIGoodsUnit, FUnit)

  Ref<Sprite> kIconSpr;
  Ref<Label> kTextLabel;
  Ref<Picture> kIconTexture;  // in place of the sprite, for things
  FIELDS(kIconSpr, kTextLabel, kIconTexture)

  // With a check it is a cost, in another colour when the player has less.
  void InitGoodsUnit(eGOODSTYPE type, int64_t num, bool bcheck, bool bsale);
  void InitGoodsUnitNowMax(eGOODSTYPE type, int64_t num, int64_t max);
  void InitGoodsUnitTexture(Texture* icon);  // without an amount
  void InitGoodsUnitTexture(Texture* icon, int64_t num, const Color& fontColor);
  void SetTextNowMax(int64_t num, int64_t max);
  void SetText(const std::string& text);

 private:
  void ShowIcon(const std::string& sprite);
};
