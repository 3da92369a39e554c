#pragma once
// How a reward looks in a list: mails, missions, the store and all others show it the same way.

#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/thing_looks.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/server.h"

namespace GameSupport {

// The widgets of a slot. It may lack any of them.
struct RewardSlot {
  Sprite* kFrmGradeSpr = nullptr;
  Sprite* kGradeSpr = nullptr;
  Sprite* kTypeSpr = nullptr;  // of a card
  Sprite* kBGSpr = nullptr;
  Label* kCountLabel = nullptr;
  Picture* kIconTex = nullptr;
  Sprite* kIconSpr = nullptr;  // in its place, for what has no picture of its own
  UIGoodsUnit* kGoodsUnit = nullptr;
  Sprite* kInactiveSpr = nullptr;  // over what the player has already, or can't use
};

void ShowLook(const ThingLookOrNone& look, const RewardSlot& slot);
void UpdateSlotByRewardData(const RewardData& rewardData, const RewardSlot& slot);

}  // namespace GameSupport
