/*
 * Shows a favour level with its reward, and opens the item popup when it is tapped. UpdateSlot
 * keeps the reward's row; the tap then hands its IDs over on the shared UIValue board, which has
 * to be filled before ShowUI.
 */
#include "lobby/characters/favour/UICharFavorRewardSlot.h"

#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/util/scene_objects.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharFavorRewardSlot)

void UICharFavorRewardSlot::UpdateSlot(int32_t index, const GameTable::LevelUp::Param& data) {
  reward_ = Rows().Randoms.find(data.Value1);
  FLocalizeString::SetLabel(kFavorLevelLabel, eTEXTID::LEVEL_TEXT, data.Level);
  if (kItemListSlot) kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Info, index, reward_, false);
}

void UICharFavorRewardSlot::SetReward(bool bComplete) {
  Utility::SetActive(kGet, false);
  setActive(kCompleteSpr, bComplete);
}

void UICharFavorRewardSlot::SetRewardButton(bool enable) {
  if (kRewardBtn) kRewardBtn->setEnabled(enable);
}

void UICharFavorRewardSlot::OnClick_Slot() {
  constexpr int32_t kNone = -1;
  if (!reward_ || reward_->ProductType == toNumber(eREWARDTYPE::GOODS) || !FManager::Current()) return;
  const bool isItem = reward_->ProductType == toNumber(eREWARDTYPE::ITEM);
  const bool isMotion = reward_->ProductType == toNumber(eREWARDTYPE::LOBBYANIMATION);
  UIValue& board = *UIValue::Instance();
  // Each ID is written on each tap, with -1 where it doesn't apply, so that none lingers from an
  // earlier one. An item sets ItemTableID and leaves the random and animation IDs at -1; a lobby
  // animation does the reverse.
  board.SetValue<EParamType::ItemUID>(kNone);
  board.SetValue<EParamType::ItemTableID>(isItem ? reward_->ProductIndex : kNone);
  board.SetValue<EParamType::RandomTableID>(isMotion ? reward_->GroupID : kNone);
  board.SetValue<EParamType::LobbyAnimTableID>(isMotion ? reward_->ProductIndex : kNone);
  board.SetValue<EParamType::ItemTableCount>(reward_->Value);
  FManager::Current()->ShowUI("ItemInfoPopup");
}
