#pragma once
// UIGachaTicketListSlot: what one kind of ticket is good for: one wish, or many at once.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/store/gacha/gacha_offers.h"

struct GachaTicketButton {
  Ref<Label> kNoLabel, kTextLabel;
  Ref<Sprite> kDisabledSpr;  // for the eye alone: a touch tells what is missing
  FIELDS(kNoLabel, kTextLabel, kDisabledSpr)
};

class UIGachaTicketListSlot : public FSlot {
  CLASS(UIGachaTicketListSlot, FSlot)

  Ref<Picture> kTicketTex;
  Ref<Sprite> kBasicSpr;
  Ref<Label> kGachaTicketDescLabel;
  Ref<Label> kGoodsTextLabel;                          // tickets owned
  std::vector<GachaTicketButton> kGachaTicketBtnList;  // two
  FIELDS(kTicketTex, kBasicSpr, kGachaTicketDescLabel, kGoodsTextLabel, kGachaTicketBtnList)

  void UpdateSlot(const GachaOffer& one, const GachaOffer& many);

  void OnClick_GachaBtnUnit(int32_t index);
  void OnClick_PercentageBtn();
  OPERATIONS(OnClick_GachaBtnUnit, OnClick_PercentageBtn)

 private:
  void InitBtn(size_t index);
  std::array<GachaOffer, 2> datalist_;
};
