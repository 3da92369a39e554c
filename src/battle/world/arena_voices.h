#pragma once
// What the fighters of the arena say: to whom they meet, to cheer each other on, and at the end. Characters
// that know each other have lines of their own.

#include <optional>

struct ArenaTeam;
class Player;

namespace arena_voices {

bool Enter(const Player& player, const Player& opponent);  // false: it has nothing to say
struct Cheer {
  int32_t slot;   // who waits and cheers
  float seconds;  // 0 when it can't be heard
};
std::optional<Cheer> CheerOn(const ArenaTeam& team);
void End(const ArenaTeam& team, int32_t result);  // 0: lost, else the slot of the winner from 1 on
void MoveLips(const Player& player);              // each frame, with the voice that plays

}  // namespace arena_voices
