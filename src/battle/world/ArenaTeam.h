#pragma once
// ArenaTeam: one side of the arena: up to three characters that fight one after the other. Nobody steers
// them, so each has the tree of its character.

#include <vector>

#include "state/records/teams.h"

class Player;

struct ArenaTeam {
  static constexpr int32_t kSlots = 3;

  std::vector<Ref<Player>> Chars = std::vector<Ref<Player>>(kSlots);  // in their order, with gaps
  int32_t CurCharIndex = 0;                                           // who fights; kSlots: nobody is left
  int32_t BeforeCharIndex = -1;                                       // who just fell; -1 for none
  float AddHpRate = 0;  // the share of its wounds that heals when one has won

  Player* Current() const;  // null when nobody is left
  Player* Before() const;   // whose skill points the next one gets
  bool Begin() { return Take(0); }
  bool Next();  // false: nobody is left

  // --- Hidden until their turn comes
  void Create(const SharedList<CharData>& characters);       // the user's
  void Create(const TeamData& team, bool usePassiveSkills);  // the opponent's

 private:
  bool Take(int32_t from);
  void Add(int32_t slot, Player& player);
};
