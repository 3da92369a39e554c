/*
 * Runs a paid change of a badge from the price to the end of its result. Showing it takes the
 * badge from the UIValue board, and Renewal draws the badge and checks what the player owns. A
 * touch then sends the request, and a good answer starts the derived class's Result. From sending
 * until End the popup counts as busy and refuses touches and closing.
 */
#include "lobby/inventory/badges/BadgeGrowthPopup.h"

#include "lobby/inventory/materials.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BadgeGrowthPopup)

void BadgeGrowthPopup::onShown() {
  // A result that was cut off before End would otherwise leave the popup busy for good.
  isPlaying_ = false;
  InitComponent();
  Super::onShown();
  if (!badge_) callLater(&BadgeGrowthPopup::OnClickClose, 0);
}

void BadgeGrowthPopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::BadgeUID>();
  badge_ = uid ? account().GetBadgeData(*uid) : nullptr;
}

void BadgeGrowthPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!badge_) return;
  ShowBadge();
  ShowPrice();
}

// All materials are asked for, also those that there is no cell for.
void BadgeGrowthPopup::ShowPrice() {
  const economy::Price price = Price();
  std::vector<int32_t> materials, counts;
  GameSupport::SetMatList(price, materials, counts);
  // Starts true, so a price without materials passes.
  hasMaterials_ = true;
  for (const auto& cell : kUseItemSlotList) setActive(cell, false);
  for (size_t i = 0; i < materials.size(); ++i) {
    const int32_t owned = account().GetItemIDCount(materials[i]);
    // One shortage decides: needing 5 and 3 while owning 7 and 2 gives false, whatever follows.
    hasMaterials_ = hasMaterials_ && owned >= counts[i];
    UIItemListSlot* cell = i < kUseItemSlotList.size() ? kUseItemSlotList[i].get() : nullptr;
    if (!cell) continue;
    setActive(cell, true);
    cell->UpdateSlot(UIItemListSlot::ePosType::Mat, static_cast<int32_t>(i), Rows().FindItem(materials[i]));
    cell->SetCountLabel(OwnedOfNeeded(owned, counts[i]));
  }
  hasGold_ = account().UserData->IsGoods(eGOODSTYPE::GOLD, price.Gold);
  if (kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, price.Gold, true, false);
}

void BadgeGrowthPopup::OnClick_UpgradeBtn() {
  constexpr int32_t kNoGold = 100;
  if (!badge_ || IsBusy()) return;
  // Both flags come from the last ShowPrice. Who lacks materials and gold is told of the materials
  // alone.
  if (!hasMaterials_) return MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
  if (!hasGold_) return MessageToastPopup::Show(kNoGold);
  request_ = Send({this, &BadgeGrowthPopup::OnNetAck});
}

void BadgeGrowthPopup::OnNetAck(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  for (const char* screen : {"TopPanel", "GoodsPopup"}) LobbyUIManager::Instance()->Renewal(screen);
  // Set before the routine starts, since it takes over from the request in keeping the popup busy.
  isPlaying_ = true;
  restart("result", Result());
}

void BadgeGrowthPopup::OnClickClose() {
  if (IsBusy()) return;
  RefreshAfter(eContentsPosKind::BADGE);
  Super::OnClickClose();
}
