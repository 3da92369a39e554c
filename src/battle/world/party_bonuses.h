#pragma once
// What makes the characters of a party stronger, in the tower and in the arena: the formation of its cards,
// the skills that its owner has awakened, and badges.

#include <functional>
#include <vector>

#include "rules/arena_power.h"

class Player;

void AddPartyOptions(Player& player, int32_t cardFormation, const SharedList<AwakenSkillInfo>& awakened);

// Characters by slot, with gaps. Options add up, but none raises another. Those that raise no character are
// told to `other`, with their rate.
void AddBadgeStats(const std::vector<Ref<Player>>& characters, const SharedList<BadgeData>& badges,
                   const std::function<void(eBadgeOptType, float)>& other = {});
