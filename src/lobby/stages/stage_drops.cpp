// What the stage's popup says about the things that can be found there.

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "economy/stage_ends.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/shell/reward_popups.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "rules/card_growth.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"

// Puts the drops that depend on cards ahead of the ordinary ones, so that a single count,
// conditionalDrops_, tells UpdateDrop which cells carry the flag.
void UIStageDetailPopup::ListDrops() {
  constexpr int32_t kWithCards = 1425;
  constexpr float kFaint = 0.5f;
  const auto condition = static_cast<eSTAGE_CONDI>(stage_->Condi_Type);
  const bool isConditional = economy::AsksForCards(*stage_);
  hasCards_ = isConditional && GameSupport::GetCardCondiCheck(character_, condition, stage_->Condi_Value);
  drops_.clear();
  // A condition that doesn't ask for cards still has its drops listed; they get no flag, as the
  // count below is then 0.
  if (stage_->Condi_Type != 0) AddDropItemList(stage_->Condi_DropID);
  // Has to be taken between the two lists. With 3 conditional drops and 5 ordinary ones, one of
  // which is the same thing as a conditional one, drops_ ends with 7 entries and the first 3 are
  // flagged.
  conditionalDrops_ = isConditional ? drops_.size() : 0;
  AddDropItemList(stage_->N_DropID);
  if (DropListInstance) DropListInstance->UpdateList();

  Utility::SetActive(kCardTypeObj, isConditional);
  if (!isConditional) return;
  if (kCardTypeSpr) {
    kCardTypeSpr->setSpriteName(std::string(GameSupport::GetCardTypeSpriteName(condition)));
    kCardTypeSpr->setAlpha(hasCards_ ? 1 : kFaint);
  }
  FLocalizeString::SetLabel(kCardTypeLabel, hasCards_ ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::GRAY_TEXT_COLOR,
                            FLocalizeString::Instance()->GetText(kWithCards, stage_->Condi_Value));
}

// A thing that several groups have is listed once, with the larger amount.
void UIStageDetailPopup::AddDropItemList(int32_t group) {
  for (const Drop* row : Rows().FindAllRandom([group](const Drop& drop) { return drop.GroupID == group; })) {
    const auto known = std::ranges::find_if(drops_, [row](const Drop& drop) {
      return drop.ProductType == row->ProductType && drop.ProductIndex == row->ProductIndex;
    });
    // The earlier entry keeps its place, so the flagged ones stay together at the front. Amounts
    // of 2 and 5 become 5.
    if (known == drops_.end())
      drops_.push_back(*row);
    else
      known->ProductValue = std::max(known->ProductValue, row->ProductValue);
  }
}

void UIStageDetailPopup::UpdateDrop(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot || index < 0 || index >= DropCount()) return;
  const Drop& drop = drops_[static_cast<size_t>(index)];
  slot->ParentGO = object();
  slot->UpdateSlot(UIItemListSlot::ePosType::RewardTable, index, &drop, false);
  // Comes after UpdateSlot, so that the label ends up with the chance.
  slot->SetCountLabel(FLocalizeString::Instance()->GetText(
      eTEXTID::PERCENT_ONE_POINT_TEXT,
      GameSupport::GetDropPersent(drop.GroupID, drop.ProductType, drop.ProductIndex)));
  if (static_cast<size_t>(index) < conditionalDrops_)
    slot->SetCardTypeFlag(static_cast<eSTAGE_CONDI>(stage_->Condi_Type), hasCards_);
}

void UIStageDetailPopup::OnClick_Item(UIItemListSlot& cell) {
  const int32_t index = cell.Index();
  if (index < 0 || index >= DropCount()) return;
  const Drop& drop = drops_[static_cast<size_t>(index)];
  // The amount is told here, since the cell's label shows the chance.
  GameSupport::OpenRewardTableDataInfoPopup({drop.ProductType, drop.ProductIndex, drop.ProductValue});
}
