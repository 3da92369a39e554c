#pragma once
// Opponents of the arena: the teams that the client makes up where the server names nobody, and what every
// opponent has learned.
//
// Made at random from a row for the player's grade. Its "value texts" are a number, or two with a comma
// between them: then any number from the first to the second. Where the tables offer too little to choose
// from, the thing is left out.

#include <cstdint>
#include <string>
#include <vector>

#include "assets/tables/game_client_table.h"
#include "state/records/teams.h"

struct PktInfoArenaSearchEnemyAck;

namespace GameSupport {

using ComputerOpponent = GameClientTable::NPCCharRnd::Param;

Shared<TeamData> CreateComputerTeam(const ComputerOpponent& npcRnd);  // whole, but for its power

// --- Its parts
int32_t GetNPCCharCndSplitRandomValue(const std::string& targetValue);
Shared<TeamCharData> CreateArenaEnemyTeamCharData(int32_t charTableId,
                                                  const ComputerOpponent& npcRnd);  // null: no such character
Shared<WeaponData> CreateArenaDummyWeaponData(int32_t weaponIdBase, const ComputerOpponent& npcRnd,
                                              int32_t weaponTableId = -1);  // -1: one that suits the row
std::vector<int32_t> CreateArenaDummyCharEquipSkillList(int32_t skillIdBase, int32_t charLevel);
SharedList<CardData> CreateArenaDummyCardList(const ComputerOpponent& npcRnd);
SharedList<BadgeData> CreateArenaDummyBadgeList(const ComputerOpponent& npcRnd);

// --- Players as opponents have these too
std::vector<int32_t> CreateArenaOpponentCharPassiveSkillList(int32_t charTableId);
void LearnOpponentPassives(CharData& character);  // at a level that follows the character's

// The account's opponent, MatchTeam. It was filled from the server's answer; players learn the passives of
// opponents, and instead of somebody who is none the client makes up a whole team.
void GetArenaEnemyRandomTeam(const PktInfoArenaSearchEnemyAck& found);
void TeachOpponents();

}  // namespace GameSupport
