#pragma once
// What opens when the player touches a reward.

#include "core/LayerHook.h"
#include "core/prelude.h"
#include "state/records/server.h"

namespace GameSupport {

// Of a thing that the player got. One that is gone since is shown as its table describes it.
void OpenRewardDataInfoPopup(const RewardData& reward);
// Of a thing that can be got.
void OpenRewardTableDataInfoPopup(const RewardData& reward);

inline HOOK(void(const RewardData& costume), CreateCharPopup);  // set by the viewer of characters
inline HOOK(void(int32_t title, int32_t text), ShowRewardList);  // the account's last rewards; set by their popup

}  // namespace GameSupport
