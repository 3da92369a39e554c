/*
 * Turns a team into one number: the members' combat power is added up, scaled, and raised by what
 * the badges' options are worth. Both team powers end in raisedByBadges, which rests on
 * optionTotal, and so does GetEquipBadgeTotalValue; the bonus for a shared main option therefore
 * works alike for power and for single effects such as the cheaper coin buff. Teams, the player's
 * record and the rates are read anew on each call, and no result is kept.
 */
#include "rules/arena_power.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "engine/text/enum_names.h"
#include "rules/combat_stats.h"
#include "rules/growth.h"
#include "state/GameInfo.h"
#include "state/records/stats.h"

namespace GameSupport {
namespace {

// However long a losing streak is, a hundredth of the power remains: 10000 falls to 100 at the
// lowest, before badges.
constexpr float kLowestStreakRate = -0.99f;

// Badges that share the first one's main option raise it, on all of them.
class MainOption {
 public:
  explicit MainOption(const SharedList<BadgeData>& badges) {
    // Without a first badge the rate stays 0, and Raise gives back every worth unchanged.
    if (badges.empty() || !badges[0]) return;
    id_ = badges[0]->OptID[0];
    setRate_ =
        rateAt(CurrentGameConfig().BadgeSetAddRate, GetMainOptEquipCnt(badges, id_), "BadgeSetAddRate");
  }
  // Goes by the option and not by its position, so a match in a later place of a badge is raised
  // too. At a rate of 0.1, a worth of 200 becomes 220.
  float Raise(int32_t option, float worth) const { return option == id_ ? worth + worth * setRate_ : worth; }

 private:
  int32_t id_ = 0;
  float setRate_ = 0;
};

// The sum over all options that the tables know; `worthOf` gets the row and its points.
template <class WorthOf>
float optionTotal(const SharedList<BadgeData>& badges, WorthOf worthOf) {
  const MainOption mainOption(badges);
  float total = 0;
  // A badge's level is added to the points of each of its options. Option ids without a row add
  // nothing.
  for (const Shared<BadgeData>& badge : badges)
    for (size_t i = 0; badge && i < badge->OptID.size(); ++i)
      if (const auto* option = Rows().FindBadgeOpt(badge->OptID[i]))
        total += mainOption.Raise(option->OptionID, worthOf(*option, badge->OptVal[i] + badge->Level));
  return total;
}

float badgeTotal(const SharedList<BadgeData>& badges) {
  return optionTotal(badges, [](const GameTable::BadgeOpt::Param& option, int32_t points) {
    return option.BattlePowerRate * static_cast<float>(points);
  });
}

int32_t raisedByBadges(float power, const SharedList<BadgeData>& badges) {
  // A power of 1000, a badge total of 50 and a factor of 0.001 give 1000 + 1000 * 50 * 0.001 =
  // 1050.
  return toInt(power + power * badgeTotal(badges) * CurrentBattleConfig().TeamPowerBadgeMag);
}

}  // namespace

SharedList<BadgeData> GetEquipBadgeList(eContentsPosKind posKind) {
  return GetEquipBadgeList(account().BadgeList, posKind);
}
SharedList<BadgeData> GetEquipBadgeList(const SharedList<BadgeData>& owned, eContentsPosKind posKind) {
  SharedList<BadgeData> placed(kArenaTeamSize);
  for (size_t slot = 0; slot < placed.size(); ++slot) {
    // If two badges claim the same place, the first one in `owned` gets it.
    const auto found = std::find_if(owned.begin(), owned.end(), [&](const Shared<BadgeData>& badge) {
      return badge && badge->PosSlotNum == static_cast<int32_t>(slot) && badge->PosKind == toNumber(posKind);
    });
    if (found != owned.end()) placed[slot] = *found;
  }
  return placed;
}

// Counts badges of the arena and of the tower alike, so a caller that means one of them has to
// filter the list first. Badges placed in neither are left out.
int32_t GetMainOptEquipCnt(const SharedList<BadgeData>& badges, int32_t mainOptID) {
  return static_cast<int32_t>(std::count_if(badges.begin(), badges.end(), [&](const auto& badge) {
    return badge && badge->OptID[0] == mainOptID &&
           (badge->PosKind == toNumber(eContentsPosKind::ARENA) ||
            badge->PosKind == toNumber(eContentsPosKind::ARENA_TOWER));
  }));
}

eBadgeOptType GetBadgeOptType(const GameTable::BadgeOpt::Param& option) {
  // Cuts at the first underscore: "A_CriDefUp" gives CriDefUp. Text without an underscore gives
  // None.
  const size_t underscore = option.EffectType.find('_');
  return underscore == std::string::npos
             ? eBadgeOptType::None
             : enumValue(option.EffectType.substr(underscore + 1), eBadgeOptType::None);
}

float GetEquipBadgeTotalValue(const SharedList<BadgeData>& badges, eBadgeOptType type,
                              eContentsPosKind posKind) {
  SharedList<BadgeData> placed;
  for (const Shared<BadgeData>& badge : badges)
    if (badge && badge->PosKind == toNumber(posKind)) placed.push_back(badge);
  const float total = optionTotal(placed, [type](const GameTable::BadgeOpt::Param& option, int32_t points) {
    return GetBadgeOptType(option) == type ? static_cast<float>(option.IncEffectValue * points) : 0.0f;
  });
  // Effects are in thousandths: an IncEffectValue of 5 on a badge with value 8 and level 2 gives 5
  // * (8 + 2) / 1000 = 0.05, before any raise by the main option.
  return total / 1000;
}

int32_t GetArenaCoinBuffPrice() {
  const auto price = static_cast<float>(CurrentGameConfig().ArenaCoinBuffPrice);
  const float saved =
      GetEquipBadgeTotalValue(account().BadgeList, eBadgeOptType::CoinCostdown, eContentsPosKind::ARENA);
  // A price of 1000 with 0.05 saved becomes 950. Savings above the whole price stop at 0.
  return std::max(0, toInt(price - saved * price));
}

int32_t GetArenaTeamPower(eContentsPosKind posKind) {
  const GameInfo& store = account();
  const bool isTower = posKind == eContentsPosKind::ARENA_TOWER;
  if (!isTower && posKind != eContentsPosKind::ARENA) return 0;
  int64_t power = 0;
  // The tower's list can hold lent characters, so its uids go through a lookup of their own. A uid
  // that finds nobody adds nothing.
  for (const int64_t uid : isTower ? GetArenaTowerTeamCharList() : store.TeamcharList)
    if (const auto character = isTower ? store.GetArenaTowerCharData(uid) : store.GetCharData(uid))
      power += GetCombatPower(*character, eWeaponSlot::MAIN, posKind);
  return raisedByBadges(static_cast<float>(power) * CurrentBattleConfig().TeamPowerCharMag,
                        GetEquipBadgeList(posKind));
}

int32_t GetArenaEnemyTeamPower() {
  const GameInfo& store = account();
  const ::BattleConfig& config = CurrentBattleConfig();
  int64_t members = 0;
  for (const Shared<TeamCharData>& member : store.MatchTeam->charlist)
    if (member && member->CharData && member->CharData->TableID != 0 && member->CharData->TableData)
      members += GetEnemyCombatPower(member, eWeaponSlot::MAIN, eContentsPosKind::ARENA);

  auto power = static_cast<float>(members);
  const ::UserBattleData& record = *store.UserBattleData;
  // The player's own streak moves the opponent's power, but not while promotion games remain. At a
  // rate of 0.02, a count of -5 turns 10000 into 9000.
  if (record.Now_PromotionRemainCnt <= 0)
    power += power * std::max(config.ArenaWinLoseBuffRate * static_cast<float>(record.Now_WinLoseCnt),
                              kLowestStreakRate);
  return raisedByBadges(power * config.TeamPowerCharMag, store.MatchTeam->badgelist);
}

}  // namespace GameSupport
