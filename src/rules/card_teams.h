#pragma once
// Teams of cards, the rows of CardFormation: how far the account has come with each, what it brings, and the
// order in which the player finds them.

#include <string>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/screens.h"
#include "economy/card_teams.h"

using CardTeam = GameTable::CardFormation::Param;

using economy::CardTeamState;
CardTeamState StateOfTeam(const CardTeam& team);
CardTeamState StateOfCard(int32_t card);

bool IsFavourite(const CardTeam& team);
std::string CardTeamDesc(const CardTeam& team);  // what whoever has chosen it gets

struct CardTeamFilter {
  static constexpr int32_t kAll = 0x7fffffff;
  int32_t flagFilter = kAll;   // 1: all there; 2: and grown; 4: and loved; 8: not all there
  int32_t optFilter = kAll;    // bits of the kinds of effects, the first one for kind 1
  int32_t favorFilter = kAll;  // anything else: favourites only
  bool Passes(const CardTeam& team) const;
};

// The chosen one first, whatever the filter says, then favourites, then those that are nearest to complete.
std::vector<const CardTeam*> ListCardTeams(const CardTeamFilter& filter, eCharSelectFlag content);
