/*
 * Turns groups of the sheet Random into gains: drawn by weight, all rows at once, or the first row
 * alone. AllOf passes rows that stand for draws on to Draw, and RankLetters puts each row into a
 * letter of its own. A group without rows gives nothing.
 */
#include "economy/gifts.h"

#include <numeric>

#include "engine/math/random.h"

namespace economy {
namespace {

using Row = GameTable::Random::Param;

std::vector<const Row*> GiftsOf(const GameTable& tables, int32_t group) {
  return tables.Randoms.findAll([group](const Row& row) { return row.GroupID == group; });
}

}  // namespace

std::vector<Gain> Draw(const GameTable& tables, int32_t group, int32_t times) {
  std::vector<Gain> gains;
  const auto rows = GiftsOf(tables, group);
  const int32_t sum = std::accumulate(rows.begin(), rows.end(), 0,
                                      [](int32_t weights, const Row* row) { return weights + row->Prob; });
  for (; times > 0 && !rows.empty(); --times) {
    int32_t drawn = random::below(0, sum);
    // Weights needn't add up to 100. With 10, 30 and 60, a drawn 25 passes the first row, becomes
    // 15 and stops at the second. The last row is taken without comparing, so the place stays in
    // range.
    size_t place = 0;
    while (place + 1 < rows.size() && drawn >= rows[place]->Prob) drawn -= rows[place++]->Prob;
    gains.push_back(GainOf(*rows[place]));
  }
  return gains;
}

std::vector<Gain> AllOf(const GameTable& tables, int32_t group) {
  std::vector<Gain> gains;
  for (const Row* row : GiftsOf(tables, group)) {
    const Gain gain = GainOf(*row);
    if (gain.type != eREWARDTYPE::GACHA) {
      gains.push_back(gain);
      continue;
    }
    // Such a row is no gain itself: its index names another group and its value the number of
    // draws. What they bring is added as it is, without opening it further.
    const auto drawn = Draw(tables, gain.index, gain.value);
    gains.insert(gains.end(), drawn.begin(), drawn.end());
  }
  return gains;
}

std::optional<Gain> FirstOf(const GameTable& tables, int32_t group) {
  const Row* row = tables.FindRandom([group](const Row& r) { return r.GroupID == group; });
  return row ? std::optional(GainOf(*row)) : std::nullopt;
}

std::vector<Letter> RankLetters(const GameTable& tables, int32_t before, int32_t now) {
  std::vector<Letter> letters;
  // From rank 3 to 5, the ranks 4 and 5 bring letters; without a rise there are none.
  for (int32_t rank = before + 1; rank <= now; ++rank) {
    const auto* reward = tables.FindRankUPReward(rank);
    for (const Row& row : tables.Randoms)
      if (reward && row.GroupID == reward->RewardGroupID)
        letters.push_back({eMailType::Rank, rank, GainOf(row)});
  }
  return letters;
}

}  // namespace economy
