/*
 * Looks up the special mode's two items and its stages in the game tables, and picks the next
 * stage by the id kept in the player's UserData.
 */
#include "rules/special_mode.h"

#include "core/enums/items.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"

namespace GameSupport {

static const GameTable::Item::Param* firstMaterial(int32_t subType) {
  return Rows().FindItem([subType](const auto& item) {
    return item.Type == toNumber(eITEMTYPE::MATERIAL) && item.SubType == subType;
  });
}

const GameTable::Item::Param* GetSpecialModeChangeItem() { return firstMaterial(kChangesSpecialMode); }
const GameTable::Item::Param* GetSpecialModeResetItem() { return firstMaterial(kOpensSpecialMode); }

std::vector<const GameTable::Stage::Param*> GetSpecialModeStages() {
  return Rows().FindAllStage([](const auto& stage) { return IsOf(stage, eSTAGETYPE::STAGE_SPECIAL); });
}

// An id without a stage row falls back to the first special stage, and null is left for tables
// that have none. A row found by the id is returned without a look at its type.
const GameTable::Stage::Param* GetNextSpecialModeStage() {
  if (const auto* next = Rows().FindStage(account().UserData->NextPlaySpecialModeTableID)) return next;
  const auto stages = GetSpecialModeStages();
  return stages.empty() ? nullptr : stages.front();
}

}  // namespace GameSupport
