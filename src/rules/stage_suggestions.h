#pragma once
// Which stage a list selects when it opens: the one that was played last, or the next one to play.

#include <cstdint>

#include "core/enums/stages.h"

namespace GameSupport {

int32_t GetStorySuitableStageID(eSTAGETYPE stageType);
int32_t GetEventSuitableStageID(int32_t eventid);  // -1 for none

}  // namespace GameSupport
