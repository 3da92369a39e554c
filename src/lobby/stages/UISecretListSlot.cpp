/*
 * Fills one row of the secret stage list and reports a click on it. The stage table tells whether
 * the row is open and cleared, while the server's options supply its tribe icon and the group of
 * fight rules whose icons it shows. UpdateSlot stores the index and selection that OnClick_Slot
 * uses later.
 */
#include "lobby/stages/UISecretListSlot.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISecretListSlot)

void UISecretListSlot::UpdateSlot(int32_t index, int32_t selectIndex, const GameTable::Stage::Param& stage) {
  constexpr int32_t kDoor = 1821;
  index_ = index;
  isSelected_ = index == selectIndex;
  // A LimitStage below 1 means no earlier stage has to be cleared.
  const bool isOpen = stage.LimitStage < 1 || GameSupport::IsStageCleared(stage.LimitStage);
  Utility::SetActive(kSelect, isSelected_);
  Utility::SetActive(kOpen, isOpen);
  Utility::SetActive(kClose, !isOpen);
  Utility::SetActive(kClear, GameSupport::IsStageCleared(stage.ID));
  FLocalizeString::SetLabel(kChapterLabel, kDoor, stage.Section);

  const auto& options = account().ServerData->SecretQuestOptionList;
  // Options are matched by GroupId, which holds the stage's ID here.
  const auto option = std::ranges::find(options, stage.ID, [](const auto& o) { return o->GroupId; });
  const bool isKnown = option != options.end();
  setActive(kTypeSpr, isKnown);
  if (kTypeSpr && isKnown) kTypeSpr->setSpriteName(fillIn("TribeType_{0}", (*option)->LevelId));
  std::vector<const GameClientTable::StageBOSet::Param*> rules;
  if (isKnown && account().GameClientTable)
    rules = account().GameClientTable->FindAllStageBOSet(
        [set = (*option)->BoSetId](const auto& rule) { return rule.Group == set; });
  // Goes through the sprites, not the rules: with 3 sprites and 2 rules the third is hidden, and
  // further rules are not shown.
  for (size_t i = 0; i < kOptionSprList.size(); ++i) {
    const bool hasIcon = i < rules.size() && !rules[i]->Icon.empty();
    setActive(kOptionSprList[i], hasIcon);
    if (kOptionSprList[i] && hasIcon) kOptionSprList[i]->setSpriteName(rules[i]->Icon);
  }
}

void UISecretListSlot::OnClick_Slot() {
  // A click on the row already selected is ignored.
  if (!isSelected_) OnSelect(index_);
}
