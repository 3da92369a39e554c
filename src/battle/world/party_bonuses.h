#pragma once
// What makes the characters of a party stronger, in the tower and in the arena: the formation of its cards,
// the skills that its owner has awakened, and badges.

#include <functional>
#include <vector>

#include "core/enums/items.h"
#include "state/records/teams.h"

class Player;

// What a badge's option raises; the last part of its row's EffectType.
ENUM(eBadgeOptType, int32_t, None = 0, CoinCostdown = 1, CoinEffUp = 2, CheerAddRate = 3, CheerRegenRate = 4,
     CheerEffUp = 5, WinRecoveryHP = 6, CriResistUp = 7, CriDefUp = 8, StartCharUp = 9, MidCharUp = 10,
     LastCharUp = 11, CharHPUp = 12, CharATKUp = 13, CharDEFUp = 14, CharCRIUp = 15)

void AddPartyOptions(Player& player, int32_t cardFormation, const SharedList<AwakenSkillInfo>& awakened);

// Characters by slot, with gaps. Options add up, but none raises another. Those that raise no character are
// told to `other`, with their rate.
void AddBadgeStats(const std::vector<Ref<Player>>& characters, const SharedList<BadgeData>& badges,
                   const std::function<void(eBadgeOptType, float)>& other = {});
