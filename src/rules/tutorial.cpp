#include "rules/tutorial.h"

#include <optional>

#include "core/AppMgr.h"
#include "state/GameInfo.h"

namespace GameSupport {

static constexpr int32_t kStart = 0, kStage2Clear = 4, kStage3Clear = 8, kEnd = 11;

static std::optional<int32_t> currentStep() {
  if (!AppMgr::Instance()->config().Tutorial) return std::nullopt;
  return GameInfo::Instance()->UserData->GetTutorialState();
}

static bool isBattle(int32_t step) { return step == kStart || step == kStage2Clear || step == kStage3Clear; }

bool IsTutorial() {
  const auto step = currentStep();
  return step && *step != kEnd;
}

bool IsInGameTutorial() {
  const auto step = currentStep();
  return step && isBattle(*step);
}

bool IsInLobbyTutorial() { return IsTutorial() && !IsInGameTutorial(); }

}  // namespace GameSupport
