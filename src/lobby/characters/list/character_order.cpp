/*
 * Orders character rows in two steps: owned rows are partitioned to the front, then those standing
 * in the lobby are rotated ahead of them.
 */
#include "lobby/characters/list/character_order.h"

#include <algorithm>

#include "state/GameInfo.h"

std::vector<const CharacterRow*> OwnedCharactersFirst(
    const std::function<bool(const CharacterRow&)>& passes) {
  auto rows = Rows().FindAllCharacter(passes);
  // Stable, so that both groups keep the order in which they were found.
  std::ranges::stable_partition(
      rows, [](const auto* row) { return account().GetCharDataByTableID(row->ID) != nullptr; });
  return rows;
}

void LobbyCharactersFirst(std::vector<const CharacterRow*>& rows) {
  const auto& places = account().UserData->ArrLobbyBgCharUid;
  // Goes backwards because each rotation puts its row first: for places A, B it moves B, then A,
  // which leaves A, B. Characters that are not found or not listed are skipped.
  for (auto uid = places.rbegin(); uid != places.rend(); ++uid) {
    const auto character = account().GetCharData(*uid);
    const auto row = character ? std::ranges::find(rows, character->TableData) : rows.end();
    if (row != rows.end()) std::rotate(rows.begin(), row, row + 1);
  }
}
