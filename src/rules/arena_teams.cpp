/*
 * Works out who stands where in the arena and tower teams, and whether such a team may fight. The
 * tower has two layers: the account's own characters, and lent ones that cover them place by
 * place; GetArenaTowerTeamCharList lays one over the other for the functions that need the final
 * team. Changes are made on copies and returned, so the caller has to store them.
 */
#include "rules/arena_teams.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "state/GameInfo.h"

namespace GameSupport {

std::vector<int64_t> GetArenaTowerTeamCharList() {
  const GameInfo& store = account();
  std::vector<int64_t> team = store.TowercharList;
  team.resize(kArenaTeamSize);
  for (size_t slot = 0; slot < team.size(); ++slot) {
    int64_t lent = 0;
    // A lent character hides the account's own one in that place of the copy; the stored list
    // keeps it.
    if (store.ArenaTowerFriendContainer->TryGetValue(static_cast<int32_t>(slot), lent) && lent != 0)
      team[slot] = lent;
  }
  return team;
}

// From {5, 7, 0}, choosing 9 for place 1 gives {5, 9, 0}, choosing 7 for place 0 swaps to {7, 5,
// 0}, and choosing 7 for place 1, where it already stands, clears that place. A place outside the
// team changes nobody.
static std::vector<int64_t> changed(std::vector<int64_t> team, int64_t characterUid, int32_t place) {
  team.resize(kArenaTeamSize);
  if (place < 0 || place >= std::ssize(team)) return team;
  int64_t& chosen = team[static_cast<size_t>(place)];
  // 0 must not be searched for: it would match an empty place and swap with it instead of clearing
  // the chosen one.
  const auto old = characterUid > 0 ? std::find(team.begin(), team.end(), characterUid) : team.end();
  if (old == team.end())
    chosen = characterUid;
  else if (*old == chosen)
    chosen = 0;
  else
    std::swap(*old, chosen);
  return team;
}
std::vector<int64_t> ArenaCharChange(int64_t characterUid, int32_t place) {
  return changed(account().TeamcharList, characterUid, place);
}

// Whoever stood there gives way, or takes the place that the lent one leaves.
static std::optional<TowerTeam> withLent(TowerTeam team, int64_t characterUid, int32_t place) {
  const int32_t before = team.lent.GetKeyByValue(characterUid);
  if (before >= 0 && before != place) {
    team.lent.SwapReplace(place, characterUid);
    // The own character of the wanted place moves to where the lent one was: {5, 7, 0} with the
    // lent one going from place 2 to 0 becomes {0, 7, 5}.
    team.own = changed(team.own, team.own[static_cast<size_t>(place)], before);
    return team;
  }
  // Removing comes before the count, so that a new lent character can replace one in the same
  // place; only somebody lent elsewhere makes the change fail. Choosing the lent one for its own
  // place just sends it away.
  team.lent.Remove(place);
  if (before < 0 && team.lent.ValidCount() > 0) return {};
  if (before < 0) team.lent.Assign(place, characterUid);
  team.own = changed(team.own, 0, place);
  return team;
}

// Somebody lent who stood there leaves the team, or takes the place that the other one comes from.
static TowerTeam withOwn(TowerTeam team, int64_t characterUid, int32_t place) {
  int64_t lent = 0;
  team.lent.TryGetValue(place, lent);
  const auto before = std::ranges::find(team.own, characterUid);
  // With somebody lent in place 1 and own characters {5, 0, 7}, choosing 5 for place 1 sends the
  // lent one to place 0 and gives {0, 5, 7}.
  if (lent > 0 && before != team.own.end())
    team.lent.SwapReplace(static_cast<int32_t>(before - team.own.begin()), lent);
  else
    team.lent.Remove(place);
  team.own = changed(team.own, characterUid, place);
  return team;
}

std::optional<TowerTeam> ArenaTowerCharChange(TowerTeam team, int64_t characterUid, int32_t place,
                                              bool isLent) {
  // Both helpers index `own` by place, so it needs its full size and a checked place first.
  team.own.resize(kArenaTeamSize);
  if (place < 0 || place >= std::ssize(team.own)) return team;
  return isLent ? withLent(std::move(team), characterUid, place)
                : withOwn(std::move(team), characterUid, place);
}

bool IsFriend(int64_t characterUid) { return characterUid != 0 && !account().GetCharData(characterUid); }

SharedList<AllyPlayerData> GetAllyPlayerDataList() {
  const GameInfo& store = account();
  SharedList<AllyPlayerData> party;
  for (const int64_t uid : GetArenaTowerTeamCharList()) {
    Shared<TeamCharData> borrowed;
    for (const auto& team : store.TowerFriendTeamData)
      for (const auto& member : team->charlist)
        if (member && member->CharData && member->CharData->CUID == uid) borrowed = member;
    // Each entry gets one source: a borrowed character goes in as such, without a lookup among the
    // account's own.
    party.push_back(std::make_shared<AllyPlayerData>(borrowed ? nullptr : store.GetCharData(uid), borrowed));
  }
  return party;
}

static bool mayFight(std::vector<int64_t> team) {
  constexpr int32_t kNobodyLast = 3161, kGap = 3162;
  team.resize(kArenaTeamSize);
  // The last place must be filled, and no gap may follow the first: {0, 0, 5} and {0, 5, 7} pass,
  // {5, 7, 0} and {5, 0, 7} don't. A refusal shows its message at once, so this is no silent test.
  const int32_t refusal = team[2] == 0 ? kNobodyLast : team[0] != 0 && team[1] == 0 ? kGap : 0;
  if (refusal != 0) Screens::Instance().ShowToast(TextOf(refusal));
  return refusal == 0;
}
bool ArenaTeamCheckFlag() { return mayFight(account().TeamcharList); }
bool ArenaTowerTeamCheckFlag() { return mayFight(GetArenaTowerTeamCharList()); }

bool HasOpponent() {
  const auto& team = account().MatchTeam;
  return team && std::ranges::any_of(team->charlist, [](const Shared<TeamCharData>& member) {
           return member && member->CharData && member->CharData->TableID != 0;
         });
}

}  // namespace GameSupport
