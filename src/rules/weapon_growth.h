#pragma once
// Weapons: how far they grow, what that costs, and the gems they take. What can be done with one right now
// stands in growth_checks.h.

#include <cstdint>
#include <string>

#include "state/records/equipment.h"

namespace GameSupport {

int32_t GetWeaponMaxLevel(const WeaponData& weapondata);
int32_t GetWeaponMaxLevel(const WeaponData& weapondata, int32_t wake);
int32_t GetWeaponMaxLevel(int32_t grade, int32_t wake);
bool IsMaxLevelWeapon(const WeaponData& weapondata);
bool IsMaxLevelWeapon(const WeaponData& weapondata, int32_t level);
int32_t GetWeaponMaxWake(const WeaponData& weapondata);
bool IsMaxWakeWeapon(const WeaponData& weapondata);
int32_t GetMaxSkillLevelWeapon();
bool IsMaxSkillLevelWeapon(int32_t skilllv);

// The grade makes no difference.
void GetWeapoLevelExpMinMax(int32_t group, int32_t grade, int32_t level, int32_t& min, int32_t& max);
float GetWeaponLevelExpGauge(const WeaponData& weapondata, int32_t level, int32_t exp);
int32_t GetWeaponExpLevel(const WeaponData& weapondata, int32_t exp);
int32_t GetRemainWeaponExpToMaxLevel(const WeaponData& weapondata);

// Experience that materials give, and the gold it costs; items give GetItemMatExp.
int32_t GetWeaponMatExp(const SharedList<WeaponData>& matlist);
int32_t GetWeaponLevelUpCost(const WeaponData& weapondata, const SharedList<WeaponData>& matlist);
int32_t GetWeaponLevelUpItemCost(const WeaponData& weapondata, const SharedList<MatItemData>& matlist);
int32_t GetWeaponSkillLevelUpCost(const WeaponData& weapondata, int32_t cnt);  // for so many levels

int32_t GetWeaponGradeSlotCount(int32_t grade, int32_t wake);  // slots for gems that are open
int32_t GetWeaponSlotCount(const WeaponData& weapondata);      // the same, never more than it has
bool IsWeaponGemSlotAllEmpty(const WeaponData& weapondata);

std::string GetWeaponSkillDesc(const GameTable::Weapon::Param& weapontabledata, int32_t skilllv);
bool IsWeaponOpenTerms_Effect(const WeaponData& weapondata);  // fully grown, so it shows its effect

}  // namespace GameSupport
