/*
 * Tells how complete a team of three cards is and builds the list the player chooses from.
 * StateOfTeam and StateOfCard share stateOf, which looks the cards up in the account's collection
 * book. ListCardTeams keeps what the filter lets through plus the chosen team, sorts by
 * completeness, and then moves favourites and at last the chosen one to the front.
 */
#include "rules/card_teams.h"

#include <algorithm>
#include <tuple>

#include "core/FLocalizeString.h"
#include "core/util/texts.h"
#include "engine/text/text.h"
#include "rules/collection_bonuses.h"
#include "rules/growth.h"
#include "state/GameInfo.h"

// --- How far it is

static CardTeamState stateOf(std::initializer_list<int32_t> cards) {
  // The book is asked, not the cards now in the bag. A card without an entry gives no value, which
  // is different from one that is booked but not grown.
  return CardTeamState::Of(cards, [](int32_t card) -> std::optional<economy::BookedCard> {
    const Shared<CardBookData> entry = account().GetCardBookData(card);
    if (!entry) return std::nullopt;
    return economy::BookedCard{entry->IsOnFlag(eBookStateFlag::MAX_WAKE_AND_LV),
                               entry->IsOnFlag(eBookStateFlag::MAX_FAVOR_LV)};
  });
}

CardTeamState StateOfTeam(const CardTeam& team) {
  return stateOf({team.CardID1, team.CardID2, team.CardID3});
}
CardTeamState StateOfCard(int32_t card) { return stateOf({card}); }

bool IsFavourite(const CardTeam& team) {
  return std::ranges::count(account().CardFormationFavorList, team.ID) > 0;
}

std::string CardTeamDesc(const CardTeam& team) {
  // The option sets are taken at step 0, as a team has no level to raise them.
  return FLocalizeString::Instance()->GetText(team.Desc,
                                              GameSupport::battleOptionValue(team.FormationBOSetID1, 0),
                                              GameSupport::battleOptionValue(team.FormationBOSetID2, 0));
}

// --- Lists

bool CardTeamFilter::Passes(const CardTeam& team) const {
  enum : int32_t { kThere = 1, kGrown = 2, kLoved = 4, kIncomplete = 8 };
  if (flagFilter != kAll) {
    const CardTeamState state = StateOfTeam(team);
    // kThere and kIncomplete exclude each other, so a filter that asks for both lets nothing
    // through.
    const int32_t holds =
        (state.isThere ? kThere : kIncomplete) | (state.isGrown ? kGrown : 0) | (state.isLoved ? kLoved : 0);
    // What is asked for but doesn't hold remains. Filter 3 on a team that is there but not grown
    // leaves 3 & ~1 = 2, so it fails. Bits beyond these four are ignored.
    if ((flagFilter & ~holds & (kThere | kGrown | kLoved | kIncomplete)) != 0) return false;
  }
  if (favorFilter != kAll && !IsFavourite(team)) return false;
  return optFilter == kAll ||
         std::ranges::any_of(Utility::Split(team.OptionKind, ','), [&](const auto& text) {
           // Text that is no number becomes 0 and is refused by the range, which also keeps the
           // shift valid. Kind 3 is bit 2, so a filter of 4 finds it; one fitting kind is enough.
           const int32_t kind = parseInt32(text).value_or(0);
           return kind >= 1 && kind <= 31 && (optFilter >> (kind - 1) & 1) != 0;
         });
}

std::vector<const CardTeam*> ListCardTeams(const CardTeamFilter& filter, eCharSelectFlag content) {
  const int32_t chosen = GameSupport::GetSelectCardFormationID(content);
  auto teams = Rows().FindAllCardFormation(
      [&](const CardTeam& team) { return team.ID == chosen || filter.Passes(team); });
  std::ranges::sort(teams, {}, [](const CardTeam* team) {
    // Negated so that the most flags come first while the IDs still run upwards.
    return std::tuple(-StateOfTeam(*team).GetFlagCount(), team->ID);
  });
  // Favourites come in the opposite order, as if each had been put on top.
  const auto others = std::stable_partition(teams.begin(), teams.end(),
                                            [](const CardTeam* team) { return IsFavourite(*team); });
  std::reverse(teams.begin(), others);
  // Has to come last, or favourites would stand above the chosen team. The order of all others
  // stays.
  std::stable_partition(teams.begin(), teams.end(),
                        [chosen](const CardTeam* team) { return team->ID == chosen; });
  return teams;
}
