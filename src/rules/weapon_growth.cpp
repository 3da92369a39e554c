/*
 * Applies the shared growth helpers to weapons: the config gives limits and prices by grade, wake
 * or level, and a LevelCurve turns experience into levels. The level limit at the current wake
 * feeds both that curve and the check for a fully grown weapon. The number of open gem slots
 * likewise follows from grade and wake.
 */
#include "rules/weapon_growth.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "rules/growth.h"

namespace GameSupport {
namespace {

LevelCurve curveOfWeapon(const WeaponData& weapon) {
  // The curve starts at level 1 and ends at the limit for the present wake, so progress is
  // measured to what the weapon can reach now, not after further waking. Without a table row the
  // group is 0.
  return {weapon.TableData ? weapon.TableData->LevelUpGroup : 0, 1, GetWeaponMaxLevel(weapon)};
}

}  // namespace

int32_t GetWeaponMaxLevel(const WeaponData& weapondata) {
  return GetWeaponMaxLevel(weapondata, weapondata.Wake);
}
// Takes the wake separately, so the limit at another wake can be asked for without changing the
// weapon.
int32_t GetWeaponMaxLevel(const WeaponData& weapondata, int32_t wake) {
  return GetWeaponMaxLevel(gradeOf(weapondata), wake);
}
int32_t GetWeaponMaxLevel(int32_t grade, int32_t wake) {
  const GameConfig& config = CurrentGameConfig();
  return limitAt(config.WeaponMaxLevel, config.WeaponWakeIncLevel, grade, wake, "WeaponMaxLevel");
}
bool IsMaxLevelWeapon(const WeaponData& weapondata) { return IsMaxLevelWeapon(weapondata, weapondata.Level); }
bool IsMaxLevelWeapon(const WeaponData& weapondata, int32_t level) {
  // A level beyond the limit counts as the maximum too.
  return level >= GetWeaponMaxLevel(weapondata);
}

int32_t GetWeaponMaxWake(const WeaponData& weapondata) {
  return valueAt(CurrentGameConfig().WeaponWakeMax, gradeOf(weapondata), "WeaponWakeMax");
}
bool IsMaxWakeWeapon(const WeaponData& weapondata) { return weapondata.Wake >= GetWeaponMaxWake(weapondata); }
// One limit for all weapons, whatever their grade.
int32_t GetMaxSkillLevelWeapon() { return CurrentGameConfig().WeaponMaxSkillLevel; }
bool IsMaxSkillLevelWeapon(int32_t skilllv) { return skilllv >= GetMaxSkillLevelWeapon(); }

void GetWeapoLevelExpMinMax(int32_t group, int32_t /*grade*/, int32_t level, int32_t& min, int32_t& max) {
  // There is no weapon to take a level limit from, so the curve gets 0 in its place; group and
  // level are what the caller decides.
  LevelCurve{group, 1, 0}.Bounds(level, min, max);
}
float GetWeaponLevelExpGauge(const WeaponData& weapondata, int32_t level, int32_t exp) {
  // The weapon only supplies the curve. Level and experience come from the caller, so values it
  // hasn't reached yet can be shown.
  return curveOfWeapon(weapondata).Gauge(level, exp);
}
int32_t GetWeaponExpLevel(const WeaponData& weapondata, int32_t exp) {
  return curveOfWeapon(weapondata).LevelAt(exp);
}
int32_t GetRemainWeaponExpToMaxLevel(const WeaponData& weapondata) {
  return curveOfWeapon(weapondata).RemainingToMax(weapondata.Exp);
}

int32_t GetWeaponMatExp(const SharedList<WeaponData>& matlist) {
  return materialExp(matlist, CurrentGameConfig().WeaponExpMatWeigth);
}
int32_t GetWeaponLevelUpCost(const WeaponData& weapondata, const SharedList<WeaponData>& matlist) {
  // Goes by the number of weapons used up and the level before they are applied.
  return priceOf(std::ssize(matlist), CurrentGameConfig().WeaponLevelupCostByLevel, weapondata.Level);
}
int32_t GetWeaponLevelUpItemCost(const WeaponData& weapondata, const SharedList<MatItemData>& matlist) {
  return priceOf(countOf(matlist), CurrentGameConfig().WeaponLevelupCostByLevel, weapondata.Level);
}
int32_t GetWeaponSkillLevelUpCost(const WeaponData& weapondata, int32_t cnt) {
  // The grade sets the price here; the present skill level plays no part.
  return priceOf(cnt, valueAt(CurrentGameConfig().WeaponSkillLevelupCostByGrade, gradeOf(weapondata),
                              "WeaponSkillLevelupCostByGrade"));
}

int32_t GetWeaponGradeSlotCount(int32_t grade, int32_t wake) {
  const GameConfig& config = CurrentGameConfig();
  return limitAt(config.WeaponGradeSlot, config.WeaponGradeSlotWakeInc, grade, wake, "WeaponGradeSlot");
}
int32_t GetWeaponSlotCount(const WeaponData& weapondata) {
  const auto slots = static_cast<int32_t>(weapondata.SlotGemUID.size());
  // Keeps the count within the slots the weapon really has: 4 open by the config but 3 in the
  // record give 3. IsWeaponGemSlotAllEmpty() relies on this, since it steps that far from the
  // start of the list.
  return std::clamp(GetWeaponGradeSlotCount(gradeOf(weapondata), weapondata.Wake), 0, slots);
}
bool IsWeaponGemSlotAllEmpty(const WeaponData& weapondata) {
  const auto begin = weapondata.SlotGemUID.begin();
  // Checks the open slots only; a weapon with none open counts as empty.
  return std::all_of(begin, begin + GetWeaponSlotCount(weapondata), [](int64_t gem) { return gem == 0; });
}

std::string GetWeaponSkillDesc(const GameTable::Weapon::Param& weapontabledata, int32_t skilllv) {
  // Skill levels start at 1 but the option values are asked for from 0: level 5 passes 4. Both
  // values go to the text in this order.
  return FLocalizeString::Instance()->GetText(weapontabledata.SkillEffectDesc,
                                              battleOptionValue(weapontabledata.WpnAddBOSetID1, skilllv - 1),
                                              battleOptionValue(weapontabledata.WpnAddBOSetID2, skilllv - 1));
}

bool IsWeaponOpenTerms_Effect(const WeaponData& weapondata) {
  // The config switch shows the effect for every weapon. Otherwise both limits are needed: a
  // weapon at the top level of an earlier wake could still be woken and doesn't qualify.
  return CurrentBattleConfig().TestWeaponMaxWakeView ||
         (IsMaxLevelWeapon(weapondata) && IsMaxWakeWeapon(weapondata));
}

}  // namespace GameSupport
