#pragma once
// What is celebrated with a scene of its own. Where there is none, the screen goes on at once, so nothing
// depends on a scene. Set by the scenes' manager.

#include <string>

#include "core/LayerHook.h"
#include "state/records/equipment.h"
#include "state/records/server.h"

namespace presentations {

// A thing is awakened. The scene opens its result, and closes it at its end; false without a scene.
inline HOOK(bool(const WeaponData&), PlayWeaponWakeUp);
inline HOOK(bool(const CardData&), PlayCardWakeUp);
inline HOOK(bool(const GemData&), PlayGemWakeUp);
inline HOOK(bool(), StopItemWakeUp);  // ends it; false when none plays

// The card or weapon that the board names is fully grown.
inline HOOK(bool(), PlayMaxLevel);

// `done` is called at their end; false when nobody will.
inline HOOK(bool(int32_t characterId, engine::Callback<void()> done), PlayCharBuy);
inline HOOK(bool(const std::string& title, const std::string& text, const SharedList<RewardData>& rewards,
                 engine::Callback<void()> done),
            PlayRewardOpen);

// Cards that weren't in the book before greet the player.
inline HOOK(void(const SharedList<CardBookData>& before), PlayNewCardGreeings);

}  // namespace presentations
