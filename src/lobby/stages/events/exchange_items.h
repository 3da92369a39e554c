#pragma once
// The items of an exchange event: up to six kinds, each with how many the player has.

#include "lobby/stages/events/events.h"
#include "screens/UIGoodsUnit.h"

struct UIGoodsTex {
  Ref<UIGoodsUnit> goodsUnit;
  Ref<Picture> texIcon;
  Ref<Sprite> bgSpr;
  FIELDS(goodsUnit, texIcon, bgSpr)
};

void ShowExchangeItems(const std::vector<UIGoodsTex>& cells, const events::Event& event);
