#pragma once
// What opens when the player touches a reward.

#include "core/prelude.h"
#include "state/records/server.h"

namespace GameSupport {

// Of a thing that the player got. One that is gone since is shown as its table describes it.
void OpenRewardDataInfoPopup(const RewardData& reward);
// Of a thing that can be got.
void OpenRewardTableDataInfoPopup(const RewardData& reward);

}  // namespace GameSupport
