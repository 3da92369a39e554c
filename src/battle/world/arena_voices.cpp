/*
 * Chooses which voice line a fighter speaks and moves its lips to the sound. Enter and CheerOn
 * look up the character's row in the sound table, compare its ConnectChar list with the other
 * fighter, and pass the kind of line and a version to VoiceMgr. For lines between characters that
 * know each other, the version is the other one's id. End needs no row, and MoveLips reads the
 * voice source that the others play through, so nothing is kept here between calls.
 */
#include "battle/world/arena_voices.h"

#include "assets/audio/VoiceMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/lips.h"
#include "battle/world/ArenaTeam.h"
#include "core/util/numbers.h"
#include "core/util/texts.h"
#include "engine/math/random.h"

using Row = SoundTable::VoiceArenaType::Param;
using enum eVOICEARENATYPENAME;

static constexpr int32_t kAnyVersion = -1;

static const Row* rowOf(int32_t characterId, eVOICEARENATYPE type) {
  const SoundTable* table = SoundManager::Instance()->GetSoundTable();
  if (!table) return nullptr;
  return table->FindVoiceArenaType(
      [&](const Row& row) { return row.CharID == characterId && row.Type == toNumber(type); });
}

// Pieces that aren't numbers are skipped: "12,x,15" gives 12 and 15.
static std::vector<int32_t> friendsOf(const Row& row) {
  std::vector<int32_t> ids;
  for (const std::string& piece : Utility::Split(row.ConnectChar, ','))
    if (const auto id = Utility::SafeIntParse(piece)) ids.push_back(*id);
  return ids;
}

namespace arena_voices {

bool Enter(const Player& player, const Player& opponent) {
  const Row* row = rowOf(player.tableId, eVOICEARENATYPE::ArenaEnter);
  if (!row) return false;
  const std::vector<int32_t> rivals = friendsOf(*row);
  eVOICEARENATYPENAME line = ArenaEnterR;
  int32_t version = kAnyVersion;
  // Two of the same character get the line for that, unless the character heads its own list: then
  // it falls through to the next branch and speaks the line for a known rival, with its own id as
  // version.
  if (!rivals.empty() && opponent.tableId == player.tableId && rivals.front() != opponent.tableId) {
    line = ArenaEnterS;
    version = 1;
  } else if (std::ranges::count(rivals, opponent.tableId)) {
    line = ArenaEnterC;
    version = opponent.tableId;
  }
  VoiceMgr::Instance()->PlayPVPChar(player.tableId, eVOICEARENATYPE::ArenaEnter, line, version, row->RndCnt);
  return true;
}

std::optional<Cheer> CheerOn(const ArenaTeam& team) {
  const Player* fighter = team.Current();
  if (!fighter) return std::nullopt;
  std::vector<int32_t> waiting, partners;
  const Row* lastRow = nullptr;
  for (int32_t slot = 0; slot < ArenaTeam::kSlots; ++slot) {
    const Player* one = team.Chars[static_cast<size_t>(slot)];
    if (!one || one == fighter) continue;
    waiting.push_back(slot);
    lastRow = rowOf(one->tableId, eVOICEARENATYPE::ArenaCheer);
    if (lastRow && std::ranges::count(friendsOf(*lastRow), fighter->tableId)) partners.push_back(slot);
  }
  if (!lastRow) return std::nullopt;
  // Those who know the fighter go first. With slots 1 and 2 waiting and only slot 2 listing
  // fighter 8, slot 2 speaks, with version 8. The list can't be empty here, since a row was found
  // for somebody who waits.
  const std::vector<int32_t>& speakers = partners.empty() ? waiting : partners;
  const int32_t slot = speakers[static_cast<size_t>(random::below(0, static_cast<int32_t>(speakers.size())))];
  const auto voice = VoiceMgr::Instance()->PlayPVPChar(
      team.Chars[static_cast<size_t>(slot)]->tableId, eVOICEARENATYPE::ArenaCheer,
      partners.empty() ? ArenaCheerR : ArenaCheerC, partners.empty() ? kAnyVersion : fighter->tableId,
      lastRow->RndCnt);
  return Cheer{slot, voice && voice->clip ? voice->clip->length() : 0};
}

void End(const ArenaTeam& team, int32_t result) {
  // Result counts slots from 1, so 2 means Chars[1]. After a defeat the last slot speaks, and if
  // it is empty nobody does.
  const Player* speaker = result > 0 ? team.Chars[static_cast<size_t>(result - 1)] : team.Chars.back();
  if (!speaker) return;
  const bool won = result > 0;
  VoiceMgr::Instance()->PlayChar(won ? eVOICECHAR::ArenaWin : eVOICECHAR::Giveup, speaker->tableId,
                                 won ? speaker->PVPWinCount : kAnyVersion);
}

void MoveLips(const Player& player) {
  const AudioSource* voice = SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Voice);
  if (player.aniEvent) lips::Move(player.aniEvent->aniFace(), lips::LoudnessOf(voice));
}

}  // namespace arena_voices
