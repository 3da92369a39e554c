#pragma once
// What rules ask of the screens above them, besides what core/Screens.h shows. Those set these calls; until
// then nothing happens.

#include "core/LayerHook.h"
#include "core/enums/items.h"
#include "core/enums/screens.h"
#include "core/prelude.h"
#include "state/records/server.h"

namespace GameSupport {

inline HOOK(void(eGOODSTYPE ticket, int32_t storeId), OfferTickets);  // a popup to refill AP or BP

// Who asked for the card formation that is being picked; the screens leave it for each other.
inline HOOK(eCharSelectFlag(), CardFormationType);

inline HOOK(void(int32_t title, int32_t text, const Shared<RewardData>& reward), ShowReward);

inline HOOK(int32_t(), LastPlayStageID);  // that was started; -1 for none

}  // namespace GameSupport
