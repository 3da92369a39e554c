#include "rules/arena_power.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "rules/combat_stats.h"
#include "rules/growth.h"
#include "state/GameInfo.h"
#include "state/records/stats.h"

namespace GameSupport {
namespace {

constexpr float kLowestStreakRate = -0.99f;

float badgeTotal(const SharedList<BadgeData>& badges) {
  const BadgeData* first = badges.empty() ? nullptr : badges[0].get();
  const int32_t mainOption = first ? first->OptID[0] : 0;
  const float setRate = first ? rateAt(CurrentGameConfig().BadgeSetAddRate,
                                       GetMainOptEquipCnt(badges, mainOption), "BadgeSetAddRate")
                              : 0;
  float total = 0;
  for (const Shared<BadgeData>& badge : badges) {
    if (!badge) continue;
    for (size_t i = 0; i < badge->OptID.size(); ++i) {
      const auto* option = Rows().FindBadgeOpt(badge->OptID[i]);
      if (!option) continue;
      float worth = option->BattlePowerRate * static_cast<float>(badge->OptVal[i] + badge->Level);
      if (badge->OptID[i] == mainOption) worth += worth * setRate;
      total += worth;
    }
  }
  return total;
}

int32_t raisedByBadges(float power, const SharedList<BadgeData>& badges) {
  return toInt(power + power * badgeTotal(badges) * CurrentBattleConfig().TeamPowerBadgeMag);
}

}  // namespace

SharedList<BadgeData> GetEquipBadgeList(eContentsPosKind posKind) {
  SharedList<BadgeData> placed(3);
  for (size_t slot = 0; slot < placed.size(); ++slot) {
    const SharedList<BadgeData>& owned = GameInfo::Instance()->BadgeList;
    const auto found = std::find_if(owned.begin(), owned.end(), [&](const Shared<BadgeData>& badge) {
      return badge->PosSlotNum == static_cast<int32_t>(slot) && badge->PosKind == toNumber(posKind);
    });
    if (found != owned.end()) placed[slot] = *found;
  }
  return placed;
}

int32_t GetMainOptEquipCnt(const SharedList<BadgeData>& badges, int32_t mainOptID) {
  return static_cast<int32_t>(std::count_if(badges.begin(), badges.end(), [&](const auto& badge) {
    return badge && badge->OptID[0] == mainOptID &&
           (badge->PosKind == toNumber(eContentsPosKind::ARENA) ||
            badge->PosKind == toNumber(eContentsPosKind::ARENA_TOWER));
  }));
}

std::vector<int64_t> GetArenaTowerTeamCharList() {
  const GameInfo& store = *GameInfo::Instance();
  std::vector<int64_t> team = store.TowercharList;
  for (size_t slot = 0; slot < team.size(); ++slot) {
    int64_t lent = 0;
    if (store.ArenaTowerFriendContainer->TryGetValue(static_cast<int32_t>(slot), lent) && lent != 0)
      team[slot] = lent;
  }
  return team;
}

static std::vector<int64_t> changed(std::vector<int64_t> team, int64_t characterUid, int32_t place) {
  constexpr size_t kMembers = 3;
  team.resize(kMembers);
  if (place < 0 || place >= std::ssize(team)) return team;
  int64_t& chosen = team[static_cast<size_t>(place)];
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
  return changed(GameInfo::Instance()->TeamcharList, characterUid, place);
}
std::vector<int64_t> ArenaTowerCharChange(int64_t characterUid, int32_t place) {
  return changed(GameInfo::Instance()->TowercharList, characterUid, place);
}

bool IsFriend(int64_t characterUid) {
  return characterUid != 0 && !GameInfo::Instance()->GetCharData(characterUid);
}

SharedList<AllyPlayerData> GetAllyPlayerDataList() {
  const GameInfo& store = *GameInfo::Instance();
  SharedList<AllyPlayerData> party;
  for (const int64_t uid : GetArenaTowerTeamCharList()) {
    Shared<TeamCharData> borrowed;
    for (const auto& team : store.TowerFriendTeamData)
      for (const auto& member : team->charlist)
        if (member && member->CharData && member->CharData->CUID == uid) borrowed = member;
    party.push_back(std::make_shared<AllyPlayerData>(borrowed ? nullptr : store.GetCharData(uid), borrowed));
  }
  return party;
}

int32_t GetArenaTeamPower(eContentsPosKind posKind) {
  const GameInfo& store = *GameInfo::Instance();
  const bool isTower = posKind == eContentsPosKind::ARENA_TOWER;
  if (!isTower && posKind != eContentsPosKind::ARENA) return 0;
  int64_t power = 0;
  for (const int64_t uid : isTower ? GetArenaTowerTeamCharList() : store.TeamcharList)
    if (const auto character = isTower ? store.GetArenaTowerCharData(uid) : store.GetCharData(uid))
      power += GetCombatPower(*character, eWeaponSlot::MAIN, posKind);
  return raisedByBadges(static_cast<float>(power) * CurrentBattleConfig().TeamPowerCharMag,
                        GetEquipBadgeList(posKind));
}

int32_t GetArenaEnemyTeamPower() {
  const GameInfo& store = *GameInfo::Instance();
  const ::BattleConfig& config = CurrentBattleConfig();
  int64_t members = 0;
  for (const Shared<TeamCharData>& member : store.MatchTeam->charlist)
    if (member && member->CharData && member->CharData->TableID != 0 && member->CharData->TableData)
      members += GetEnemyCombatPower(member, eWeaponSlot::MAIN, eContentsPosKind::ARENA);

  auto power = static_cast<float>(members);
  const ::UserBattleData& record = *store.UserBattleData;
  if (record.Now_PromotionRemainCnt <= 0)
    power += power * std::max(config.ArenaWinLoseBuffRate * static_cast<float>(record.Now_WinLoseCnt),
                              kLowestStreakRate);
  return raisedByBadges(power * config.TeamPowerCharMag, store.MatchTeam->badgelist);
}

}  // namespace GameSupport
