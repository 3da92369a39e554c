/*
 * Reads id lists into character rows, and uses them to see whether one character stands in
 * another's strong or weak list.
 */
#include "rules/type_chart.h"

#include <algorithm>

#include "engine/text/text.h"
#include "state/GameInfo.h"

namespace GameSupport {

std::vector<const GameTable::Character::Param*> CharactersIn(std::string_view ids) {
  std::vector<const GameTable::Character::Param*> found;
  // Spaces go first; then pieces that are empty or no number are skipped, and the order of the
  // rest is kept.
  for (const std::string& piece : engine::split(engine::replaceAll(ids, " ", ""), U','))
    if (const auto id = engine::parseInt32(piece))
      if (const auto* row = Rows().FindCharacter(*id)) found.push_back(row);
  return found;
}

Advantage GetAdvantage(int32_t characterId, int32_t overCharacterId) {
  const auto table = account().GameClientTable;
  const auto* chart = table ? table->FindHelpCharInfo(characterId) : nullptr;
  const auto names = [&](const std::string& ids) {
    return std::ranges::any_of(CharactersIn(ids),
                               [&](const auto* row) { return row->ID == overCharacterId; });
  };
  if (!chart) return Advantage::None;
  // Strong is tested first, so it wins if an id stands in both lists.
  return names(chart->StrongID) ? Advantage::Strong
         : names(chart->WeakID) ? Advantage::Weak
                                : Advantage::None;
}

}  // namespace GameSupport
