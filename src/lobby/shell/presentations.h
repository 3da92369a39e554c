#pragma once
// What is celebrated with a scene of its own. Each answers whether one plays now; without one the screen goes
// on at once, so nothing depends on a scene. Set by the scenes' manager.

#include <string>

#include "core/LayerHook.h"
#include "state/records/equipment.h"
#include "state/records/server.h"

namespace presentations {

// A thing is awakened. The scene opens its result, and closes it at its end.
inline HOOK(bool(const WeaponData&), PlayWeaponWakeUp);
inline HOOK(bool(const CardData&), PlayCardWakeUp);
inline HOOK(bool(const GemData&), PlayGemWakeUp);
inline HOOK(void(), StopItemWakeUp);  // goes on to its end

// The card or weapon that the board names is fully grown.
inline HOOK(bool(), PlayMaxLevel);

// `done` is called at their end, never when nothing plays.
inline HOOK(bool(int32_t characterId, engine::Callback<void()> done), PlayCharBuy);
inline HOOK(bool(const std::string& title, const std::string& text, const SharedList<RewardData>& rewards,
                 engine::Callback<void()> done),
            PlayRewardOpen);

// Cards that weren't in the book before greet the player.
inline HOOK(bool(const SharedList<CardBookData>& before), PlayNewCardGreeings);

}  // namespace presentations
