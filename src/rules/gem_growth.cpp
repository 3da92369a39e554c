/*
 * Answers what a gem can still become and at what price, and finds gems for a weapon's slots.
 * Levels and experience go through one curve from 1 to the configured maximum, and costs through
 * the shared requirement checks. Gems don't know their weapon: the slots of all weapons are
 * searched for that, and the resulting map tells free gems from used ones.
 */
#include "rules/gem_growth.h"

#include "core/CurrentGameConfig.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

LevelCurve curveOfGems(int32_t group) { return {group, 1, GetGemMaxLevel()}; }
LevelCurve curveOfGems(const GemData& gem) {
  // A gem without a table row falls back to group 0.
  return curveOfGems(gem.TableData ? gem.TableData->LevelUpGroup : 0);
}

}  // namespace

std::unordered_map<int64_t, int64_t> WeaponsOfGems() {
  std::unordered_map<int64_t, int64_t> weapons;
  for (const Shared<WeaponData>& weapon : account().WeaponList)
    for (const int64_t gem : weapon->SlotGemUID)
      if (gem != 0) weapons.try_emplace(gem, weapon->WeaponUID);
  return weapons;
}

int32_t GetGemMaxLevel() { return CurrentGameConfig().GemMaxLevel; }
bool IsMaxLevelGem(const GemData& gemdata) { return IsMaxLevelGem(gemdata, gemdata.Level); }
bool IsMaxLevelGem(const GemData& /*gemdata*/, int32_t level) { return level >= GetGemMaxLevel(); }
bool IsMaxWakeGem(const GemData& gemdata) { return gemdata.Wake >= CurrentGameConfig().GemMaxWake; }

void GetGemLevelExpMinMax(int32_t group, int32_t /*grade*/, int32_t level, int32_t& min, int32_t& max) {
  curveOfGems(group).Bounds(level, min, max);
}
float GetGemLevelExpGauge(const GemData& gemdata, int32_t level, int32_t exp) {
  return curveOfGems(gemdata).Gauge(level, exp);
}
int32_t GetGemExpLevel(const GemData& gemdata, int32_t exp) { return curveOfGems(gemdata).LevelAt(exp); }
int32_t GetRemainGemExpToMaxLevel(const GemData& gemdata) {
  return curveOfGems(gemdata).RemainingToMax(gemdata.Exp);
}

int32_t GetGemMatExp(const SharedList<GemData>& matlist) {
  return materialExp(matlist, CurrentGameConfig().GemExpMatWeigth);
}
int32_t GetGemLevelUpCost(const GemData& gemdata, const SharedList<GemData>& matlist) {
  // The price follows from the number of gems used up and the grade of the one that grows; the
  // grades of the materials don't matter.
  return priceOf(std::ssize(matlist), valueAt(CurrentGameConfig().GemLevelupCostByGrade, gradeOf(gemdata),
                                              "GemLevelupCostByGrade"));
}

bool IsGemWakeUp(const GemData& gemdata, bool bmat) {
  // A gem must be at its top level before it can awaken, and may not have reached the last
  // awakening.
  if (!gemdata.TableData || !IsMaxLevelGem(gemdata) || IsMaxWakeGem(gemdata)) return false;
  // The number of awakenings so far picks the requirement of the next one.
  return !bmat || IsItemReqList(requirementAt(gemdata.TableData->WakeReqGroup, gemdata.Wake));
}

bool IsGemOptChange(const GemData& gemdata) {
  return gemdata.TableData && IsItemReqList(Rows().FindItemReqList(gemdata.TableData->OptResetReqGroup));
}

bool IsGemLevelUp() {
  const GameInfo& store = account();
  // Only weapons that characters carry are counted, so gems in other weapons pass as free. With 5
  // gems and 3 of them placed, the answer is yes.
  std::ptrdiff_t placed = 0;
  for (const Shared<CharData>& character : store.CharList)
    if (const Shared<WeaponData> weapon = store.GetWeaponData(character->EquipWeaponUID))
      placed += std::count_if(weapon->SlotGemUID.begin(), weapon->SlotGemUID.end(),
                              [](int64_t gem) { return gem != 0; });
  return placed < std::ssize(store.GemList);
}

int32_t GetGemEmptySlotIdx(const WeaponData& weapondata) {
  // Slots beyond the open ones are left out: 7, 0, 0 with two open slots gives 1, but 7, 8, 0
  // gives -1.
  const auto begin = weapondata.SlotGemUID.begin(), end = begin + GetWeaponSlotCount(weapondata);
  const auto empty = std::find(begin, end, 0);
  return empty == end ? -1 : static_cast<int32_t>(empty - begin);
}

int32_t IsWeaponEquipGemCount(int64_t weaponUID) {
  const auto weapons = WeaponsOfGems();
  const auto& gems = account().GemList;
  return static_cast<int32_t>(std::count_if(gems.begin(), gems.end(), [&](const Shared<GemData>& gem) {
    const auto weapon = weapons.find(gem->GemUID);
    // Gems in no weapon at all count as well.
    return weapon == weapons.end() || weapon->second == weaponUID;
  }));
}

int32_t GetGemAutoEpuipList(const WeaponData& weapondata, std::vector<int64_t>& gemlist,
                            std::vector<int32_t>& slotlist) {
  std::vector<int32_t> freeSlots;
  // A slot is also free if its uid belongs to no gem that the account owns.
  for (int32_t slot = 0; slot < GetWeaponSlotCount(weapondata); ++slot)
    if (!account().GetGemData(weapondata.SlotGemUID[static_cast<size_t>(slot)])) freeSlots.push_back(slot);
  if (freeSlots.empty()) return 0;

  SharedList<GemData> gems;
  const auto weapons = WeaponsOfGems();
  for (const Shared<GemData>& gem : account().GemList) {
    const auto holder = weapons.find(gem->GemUID);
    // The map shows the account's weapons, not the copy that was passed in. Comparing uids lets a
    // gem that was taken out of the copy count as free, although the stored weapon still holds it.
    const bool isElsewhere = holder != weapons.end() && holder->second != weapondata.WeaponUID;
    if (!isElsewhere && std::ranges::count(weapondata.SlotGemUID, gem->GemUID) == 0 &&
        std::ranges::count(gemlist, gem->GemUID) == 0)
      gems.push_back(gem);
  }
  // SortUp is left as the caller set it, and decides which end of the order comes first.
  std::stable_sort(gems.begin(), gems.end(), [](const Shared<GemData>& a, const Shared<GemData>& b) {
    return GemData::CompareFuncGradeLevel(*a, *b) < 0;
  });
  // The shorter list ends the pairing: with slots 0 and 2 free and three gems, the first goes to
  // 0, the second to 2, and the third is left over.
  for (size_t i = 0; i < std::min(gems.size(), freeSlots.size()); ++i) {
    gemlist.push_back(gems[i]->GemUID);
    slotlist.push_back(freeSlots[i]);
  }
  // Entries that were in gemlist before the call are counted, too.
  return static_cast<int32_t>(gemlist.size());
}

}  // namespace GameSupport
