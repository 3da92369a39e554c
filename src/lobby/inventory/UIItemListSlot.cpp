#include "lobby/inventory/UIItemListSlot.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/reward_slots.h"
#include "rules/card_growth.h"

REGISTER_CLASS(UIItemListSlot)

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Item::Param* item) {
  postype_ = postype;
  index_ = index;
  tabledata_ = item;
  for (const Component* part : std::initializer_list<const Component*>{kBGSpr, kIconSpr, kFrmGradeSpr})
    setActive(part, item != nullptr);
  SetCountLabel(item ? "1" : "");
  if (!item) return;
  if (kBGSpr) kBGSpr->setSpriteName(format("itembgSlot_{0}", item->Grade));
  if (kFrmGradeSpr) kFrmGradeSpr->setSpriteName(format("itemfrm_{0}", item->Grade));
  if (kIconSpr)
    kIconSpr->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + item->Icon));
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const RewardData& reward) {
  postype_ = postype;
  index_ = index;
  tabledata_ = nullptr;
  GameSupport::UpdateSlotByRewardData(reward, {.kFrmGradeSpr = kFrmGradeSpr,
                                               .kGradeSpr = kGradeSpr,
                                               .kTypeSpr = kTypeSpr,
                                               .kBGSpr = kBGSpr,
                                               .kCountLabel = kCountLabel,
                                               .kIconTex = kIconSpr,
                                               .kIconSpr = kGoodsSpr});
  SetCardTypeFlag(eSTAGE_CONDI::NONE, false);
}

void UIItemListSlot::SetCardTypeFlag(eSTAGE_CONDI type, bool isShown) {
  setActive(kCardTypeFlagSpr, isShown);
  if (kCardTypeFlagSpr && isShown)
    kCardTypeFlagSpr->setSpriteName(std::string(GameSupport::GetCardTypeSpriteName(type)));
}

void UIItemListSlot::SetCountLabel(std::string_view text) {
  setActive(kCountLabel, !text.empty());
  FLocalizeString::SetLabel(kCountLabel, text);
}
