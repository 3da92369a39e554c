#include "rules/stage_checks.h"

#include "core/CurrentGameConfig.h"
#include "rules/tutorial.h"
#include "state/GameInfo.h"

namespace GameSupport {

int32_t GetStageMissionCount(const GameTable::Stage::Param& stage) {
  return (stage.Mission_00 > 0) + (stage.Mission_01 > 0) + (stage.Mission_02 > 0);
}

bool ShowLobbyStageHand() {
  if (IsTutorial()) return false;
  const auto& cleared = GameInfo::Instance()->StageClearList;
  return std::none_of(cleared.begin(), cleared.end(),
                      [](const auto& stage) { return stage->TableID == CurrentGameConfig().ShowStageHand; });
}

}  // namespace GameSupport
