/*
 * Shows one reward on a gauge and answers a touch on it. `SetData` stores the reward and its
 * state, from which `CanBeTaken` decides both the highlights and what `OnClick` does: call the
 * screen back, or open the reward's info.
 */
#include "lobby/missions/UIGaugeRewardUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/numbers.h"
#include "lobby/icons.h"
#include "lobby/shell/reward_popups.h"
#include "rules/goods_icons.h"
#include "rules/missions.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGaugeRewardUnit)

void UIGaugeRewardUnit::SetData(const GameTable::Random::Param& reward, uint32_t bitflag, uint8_t choicebit,
                                bool isReached) {
  // Because of this `SetCallBack` has to come after each `SetData`; a reused unit can't call back
  // for its former reward.
  callBack_ = {};
  // Only the address is kept, so the row must live as long as the unit shows it.
  reward_ = &reward;
  choiceBit_ = choicebit;
  isReached_ = isReached;
  isTaken_ = GameSupport::IsComplateMissionRecive(bitflag, choicebit);
  SetIcon();
  FLocalizeString::SetLabel(IconTextLabel, fillIn("{0:#,##0}", reward.ProductValue));
  FLocalizeString::SetLabel(RewardTextLabel, ExtensionPrimitiveDataType::ToKMB(reward.Value));
  setActive(CheckSpr, isTaken_);
  setActive(BGSpr, CanBeTaken());
  setActive(EffectSpr, CanBeTaken());
}

void UIGaugeRewardUnit::SetIcon() {
  const auto type = static_cast<eREWARDTYPE>(reward_->ProductType);
  const auto* item = type == eREWARDTYPE::ITEM ? Rows().FindItem(reward_->ProductIndex) : nullptr;
  if (item && IconTexture) IconTexture->setTexture(GameSupport::LoadIcon("Icon/Item/" + item->Icon));
  // A reward that is neither an item nor goods shows no icon at all, and an item without a row
  // shows none either.
  setActive(IconTexture, item != nullptr);
  if (IconSpr && type == eREWARDTYPE::GOODS)
    IconSpr->setSpriteName(
        GameSupport::GetGoodsIconName(eGOODSTYPE{static_cast<uint8_t>(reward_->ProductIndex)}, false));
  setActive(IconSpr, type == eREWARDTYPE::GOODS);
}

void UIGaugeRewardUnit::OnClick() {
  if (!reward_) return;
  if (!CanBeTaken())
    return GameSupport::OpenRewardTableDataInfoPopup(
        {reward_->ProductType, reward_->ProductIndex, reward_->ProductValue});
  // Calls a copy, since the callback may lead to `SetData` on this very unit, which would clear
  // `callBack_` while it runs.
  if (const OnRewardByteCallBack take = callBack_) take(reward_, choiceBit_);
}
