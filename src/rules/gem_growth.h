#pragma once
// Gems: how far they grow, what that costs, and which of them go into the free slots of a weapon.

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "state/records/equipment.h"

namespace GameSupport {

// All gems end at the same level; awakening opens options and leaves it alone.
int32_t GetGemMaxLevel();
bool IsMaxLevelGem(const GemData& gemdata);
bool IsMaxLevelGem(const GemData& gemdata, int32_t level);
bool IsMaxWakeGem(const GemData& gemdata);

// The grade makes no difference.
void GetGemLevelExpMinMax(int32_t group, int32_t grade, int32_t level, int32_t& min, int32_t& max);
float GetGemLevelExpGauge(const GemData& gemdata, int32_t level, int32_t exp);
int32_t GetGemExpLevel(const GemData& gemdata, int32_t exp);
int32_t GetRemainGemExpToMaxLevel(const GemData& gemdata);

int32_t GetGemMatExp(const SharedList<GemData>& matlist);
int32_t GetGemLevelUpCost(const GemData& gemdata, const SharedList<GemData>& matlist);

bool IsGemWakeUp(const GemData& gemdata, bool bmat);  // with bmat the materials must be there, too
bool IsGemOptChange(const GemData& gemdata);          // whether a new option can be paid
bool IsGemLevelUp();                                  // some gem is free to be used up

std::unordered_map<int64_t, int64_t> WeaponsOfGems();      // where each gem is; the first of several
int32_t GetGemEmptySlotIdx(const WeaponData& weapondata);  // -1 when no open slot is free
int32_t IsWeaponEquipGemCount(int64_t weaponUID);          // gems that are in no other weapon than this one

// Finds the best free gem for each free slot, best by GemData::SortUp. The weapon may be a copy on which the
// player tries gems: those that he took out are free. Appends gems and slots in step with
// each other and gives the length of gemlist, or 0 when the weapon has no free slot.
int32_t GetGemAutoEpuipList(const WeaponData& weapondata, std::vector<int64_t>& gemlist,
                            std::vector<int32_t>& slotlist);

}  // namespace GameSupport
