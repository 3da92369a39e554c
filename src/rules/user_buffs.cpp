/*
 * Tells which buffs and memberships of the account count at the moment, mostly by comparing end
 * times with GetCurrentServerTime(). The table's UseType separates account buffs from favour
 * buffs, which depend on the characters in the lobby instead. The functions share the account's
 * one list through buffs(), and two of them erase from it, so they must not be called while that
 * list is being walked through.
 */
#include "rules/user_buffs.h"

#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

constexpr int32_t kPremiumMembership = 2;

SharedList<BuffEffectData>& buffs() { return account().UserBuffEffectData->BuffEffectDataList; }

// A buff without a table row is of neither kind, so both checks also guard the use of TableData
// after them.
bool isAccountBuff(const BuffEffectData& buff) { return buff.TableData && buff.TableData->UseType <= 0; }
bool isFavourBuff(const BuffEffectData& buff) { return buff.TableData && buff.TableData->UseType >= 1; }

// The favour buffs of the characters in the lobby, one entry for each place.
std::vector<int32_t> lobbyFavourBuffs() {
  const GameInfo& store = account();
  std::vector<int32_t> found;
  for (const int64_t uid : store.UserData->ArrLobbyBgCharUid) {
    // A uid below 1 is not looked up and adds no entry.
    const Shared<CharData> character = uid >= 1 ? store.GetCharData(uid) : nullptr;
    if (character && character->TableData) found.push_back(character->TableData->PreferenceBuff);
  }
  return found;
}

}  // namespace

bool UserBuffEndTimeFlag(const BuffEffectData& buffEffectData) {
  // The end time itself no longer counts as running.
  return GetCurrentServerTime() < buffEffectData.BuffEndTime;
}

Shared<BuffEffectData> GetUserBuffEffectData(eBuffEffectType buffType, int32_t condition) {
  for (const Shared<BuffEffectData>& buff : buffs()) {
    if (buff->BuffEffectType != buffType || !buff->TableData || buff->TableData->UseType != 0) continue;
    if (buffType == eBuffEffectType::Buff_CharExpAll && buff->TableData->Condition != condition) continue;
    // Ends the search at the first match even if its time is over; a later one gets its turn only
    // once this one is removed from the list.
    return UserBuffEndTimeFlag(*buff) ? buff : nullptr;
  }
  return nullptr;
}

Shared<BuffEffectData> GetUserBuffEffectData(int32_t tableID) {
  // Goes by the table id alone, so unlike the search by type it can also find a favour buff.
  const Shared<BuffEffectData> buff = firstOf(buffs(), &BuffEffectData::BuffTableID, tableID);
  return buff && UserBuffEndTimeFlag(*buff) ? buff : nullptr;
}

bool IsActiveUserBuff(eBuffEffectType buffType, int32_t condition) {
  // NONE is refused before the search, so it is never active, even if a buff in the list carries
  // it.
  return buffType != eBuffEffectType::NONE && GetUserBuffEffectData(buffType, condition);
}

eBuffEffectType GetBuffEffectType(int32_t tableID) {
  const Shared<BuffEffectData> buff = GetUserBuffEffectData(tableID);
  return buff ? buff->BuffEffectType : eBuffEffectType::NONE;
}

int32_t GetFavorBuffValue(eBuffEffectType buffType) {
  int64_t sum = 0;
  // Walks through the places first, so a buff worth 5 whose character fills two places adds 10.
  // End times are not looked at.
  for (const int32_t favourite : lobbyFavourBuffs())
    for (const Shared<BuffEffectData>& buff : buffs())
      if (isFavourBuff(*buff) && buff->BuffEffectType == buffType && buff->BuffTableID == favourite)
        sum += buff->TableData->Value;
  return static_cast<int32_t>(sum);
}

int32_t GetActiveUserBuffEffect() {
  const std::vector<int32_t> favourites = lobbyFavourBuffs();
  const auto works = [&](const BuffEffectData& buff) {
    if (isFavourBuff(buff))
      return std::find(favourites.begin(), favourites.end(), buff.BuffTableID) != favourites.end();
    return isAccountBuff(buff) && IsActiveUserBuff(buff.BuffEffectType, buff.TableData->Condition);
  };
  // One by one: whether a buff works depends on the first of its type that is left.
  SharedList<BuffEffectData>& list = buffs();
  int32_t count = 0;
  // With an ended buff followed by a running one of the same type and condition, the first is
  // erased, and the second is then the first left and counts. Testing all before erasing would
  // lose both. After an erase the index stays, since the next buff has moved into that place.
  // Favour buffs that don't work are kept and can count again when their character returns.
  for (size_t i = 0; i < list.size();) {
    const bool isWorking = works(*list[i]);
    count += isWorking;
    if (!isWorking && isAccountBuff(*list[i]))
      list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
    else
      ++i;
  }
  return count;
}

void RemoveTimeOverUserBuffEffect() {
  // Looks at the end time alone, so buffs without a table row go too.
  std::erase_if(buffs(), [](const Shared<BuffEffectData>& buff) { return !UserBuffEndTimeFlag(*buff); });
}

bool IsHaveMonthlyData(int32_t tableID) {
  const auto& memberships = account().UserMonthlyData->MonthlyDataList;
  const Shared<MonthlyData> membership = firstOf(memberships, &MonthlyData::MonthlyTableID, tableID);
  return membership && GetCurrentServerTime() < membership->MonthlyEndTime;
}

bool IsPremiumMonthlyFlag() { return IsHaveMonthlyData(kPremiumMembership); }

}  // namespace GameSupport
