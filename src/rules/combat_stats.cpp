/*
 * Works out a character's stats, the battle values made from them, its combat power, and previews
 * for weapons, cards and gems at levels not reached yet. Equipment is first gathered into a Gear,
 * either looked up through the account by ownGearOf or handed over by the caller; total then sums
 * one stat over it, and the public functions scale that sum by the battle config or feed it to
 * combatPower. Values are turned into whole numbers at several points on the way, so merging or
 * reordering steps changes the results shown.
 */
#include "rules/combat_stats.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "rules/collection_bonuses.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/records/stats.h"

namespace GameSupport {
namespace {

using enum eCHARABILITY;

// The overloads let total treat all sources alike: a source that doesn't give a stat answers 0
// instead of being left out by the caller.
int32_t statOf(const CharData& character, eCHARABILITY stat) {
  switch (stat) {
    case HP: return character.GetCharHP();
    case ATK: return character.GetCharATK();
    case DEF: return character.GetCharDEF();
    case CRI: return character.GetCharCRI();
    default: return 0;
  }
}
// Gems number their stats one higher than eCHARABILITY, hence the shift.
int32_t statOf(const GemData& gem, eCHARABILITY stat) { return gem.GetTypeStatus(toNumber(stat) + 1); }
int32_t statOf(const WeaponData& weapon, eCHARABILITY stat) {
  return stat == ATK ? weapon.GetWeaponATK() : stat == CRI ? weapon.GetWeaponCRI() : 0;
}
int32_t statOf(const CardData& card, eCHARABILITY stat) {
  return stat == HP ? card.GetCardHP() : stat == DEF ? card.GetCardDEF() : 0;
}

// By slot: 0 is the main card.
int32_t statInSlot(const CardData& card, size_t slot, eCHARABILITY stat) {
  // The main card counts in full; the others are scaled by a rate that depends on their own skill
  // level.
  const int32_t value = statOf(card, stat);
  return slot == 0 ? value : GetCardStatBySubSlot(value, card.SkillLv);
}

template <class Thing>
Shared<Thing> entry(const SharedList<Thing>& list, size_t index) {
  // A list shorter than the slots reads as empty slots, so callers may hand over fewer gems than
  // the weapon holds.
  return index < list.size() ? list[index] : nullptr;
}

Gems ownGemsOf(const Weapon& weapon) {
  Gems gems;
  if (!weapon) return gems;
  // Empty slots stay in the list as null, because gems are matched to the weapon's slots by index.
  for (const int64_t uid : weapon->SlotGemUID) gems.push_back(uid == 0 ? nullptr : account().GetGemData(uid));
  return gems;
}

int32_t weaponTotal(const Weapon& weapon, const Gems& gems, eCHARABILITY stat) {
  if (!weapon) return 0;
  int64_t total = statOf(*weapon, stat);
  // The weapon's slots set the limit, so surplus gems in the list are ignored. The sum runs in 64
  // bits and is narrowed once at the end.
  for (size_t slot = 0; slot < weapon->SlotGemUID.size(); ++slot)
    if (const Shared<GemData> gem = entry(gems, slot)) total += statOf(*gem, stat);
  return static_cast<int32_t>(total);
}

// What a character fights with; `weapon` is the one in hand.
struct Gear {
  // The order of the members matters: gearOf and the overloads with given equipment fill them by
  // position, and as both weapons share a type, a swap would still compile.
  Weapon weapon, second;
  Gems gems, secondGems;
  Cards cards;
};

Gear ownGearOf(const CharData& character, eWeaponSlot inHand) {
  const GameInfo& store = account();
  Gear gear{.weapon = store.GetWeaponData(character.EquipWeaponUID),
            .second = store.GetWeaponData(character.EquipWeapon2UID)};
  // Must happen before the gems are fetched, so that each set follows its weapon into the other
  // hand.
  if (inHand == eWeaponSlot::SUB) std::swap(gear.weapon, gear.second);
  gear.gems = ownGemsOf(gear.weapon);
  gear.secondGems = ownGemsOf(gear.second);
  // Each slot gets an entry, found or not, since the index decides which card is the main one.
  for (const int64_t card : character.EquipCard) gear.cards.push_back(store.GetCardData(card));
  return gear;
}

// The second weapon is scaled together with its gems. For attack, a weapon of 1000 with gems of
// 100, a second one of 500 in all at rate 0.5, a character of 300 and costumes of 20 make 1100 +
// 250 + 300 + 20 = 1670.
int32_t total(const CharData& character, const Gear& gear, eCHARABILITY stat) {
  int64_t sum = weaponTotal(gear.weapon, gear.gems, stat);
  if (gear.second)
    sum += GetWeaponStatBySubSlot(weaponTotal(gear.second, gear.secondGems, stat), gear.second->SkillLv);
  for (size_t slot = 0; slot < gear.cards.size(); ++slot)
    if (gear.cards[slot]) sum += statInSlot(*gear.cards[slot], slot, stat);
  sum += statOf(character, stat);
  return static_cast<int32_t>(sum + GetCostumeStat(character, stat));
}

int32_t rated(float rate, int32_t stat) { return toInt(rate * static_cast<float>(stat)); }
// The percentage comes on top of the value: 200 raised by 25 is 250. The result stays a float,
// unlike that of rated.
float raised(int32_t value, float percent) {
  const auto base = static_cast<float>(value);
  return percent / 100 * base + base;
}

// --- Combat power

bool isArena(eContentsPosKind place) {
  return place == eContentsPosKind::ARENA || place == eContentsPosKind::ARENA_TOWER;
}

float skillLevelsOf(const CharData& character) {
  int32_t levels = 0;
  // Goes through the table and not the learned list, since the type that decides is in the row. A
  // learned skill of another type adds nothing.
  for (const auto& row : Rows().CharacterSkillPassives) {
    if (row.CharacterID != character.TableID) continue;
    if (row.Type != toNumber(eCHARSKILLPASSIVETYPE::UPGRADE_NORMAL) &&
        row.Type != toNumber(eCHARSKILLPASSIVETYPE::UPGRADE_ULTIMATE))
      continue;
    if (const auto skill = firstOf(character.PassvieList, &PassiveData::SkillID, row.ID))
      levels += skill->SkillLevel;
  }
  return static_cast<float>(levels);
}

float optionsOf(const WeaponData& weapon, const Gems& gems) {
  int64_t sum = 0;
  for (size_t slot = 0; slot < weapon.SlotGemUID.size(); ++slot) {
    // Here the weapon itself must name a gem in the slot, while weaponTotal goes by the handed
    // list alone.
    const Shared<GemData> gem = weapon.SlotGemUID[slot] != 0 ? entry(gems, slot) : nullptr;
    if (!gem) continue;
    // Negative option values count as 0, so -1, 30 and 20 give 50.
    for (const int32_t value : gem->RandOptValue) sum += std::max(value, 0);
  }
  return static_cast<float>(sum);
}

// Every term is cut to a whole number before it is added, in this order. The stats come from `worn`, the
// skills of cards, the weapon and its gems from `shown`.
int32_t combatPower(const CharData& character, const Gear& worn, const Gear& shown, eContentsPosKind place) {
  const ::BattleConfig& config = CurrentBattleConfig();
  const float base = config.CombatPowerBaseMag;
  float power = 0;
  // Adding up first and converting once would give another total, so new terms should go through
  // this as well.
  const auto add = [&power](float term) { power += static_cast<float>(toInt(term)); };

  const auto addStat = [&](eCHARABILITY stat, float divisor) {
    const float product = base * static_cast<float>(total(character, worn, stat));
    add(product / divisor);
  };
  addStat(HP, config.CombatPowerHPMag);
  addStat(ATK, config.CombatPowerATKMag);
  addStat(DEF, config.CombatPowerDEFMag);
  addStat(CRI, config.CombatPowerCRIMag);

  float skills = skillLevelsOf(character);
  // The arena rate touches skill levels and gem options only; stats and the skills of cards and
  // weapon weigh the same everywhere.
  if (isArena(place)) skills *= config.ArenaCharSkillOptRate;
  add(skills * base * config.CombatPowerCharSkillMag);

  // Serves cards and the weapon alike, as both have a SkillLv. With a base of 2, skill level 4,
  // rate 10 and grade rate 1.5 the term is 120.
  const auto addSkill = [&](const auto& thing, float rate, float rateByGrade) {
    add(base * static_cast<float>(thing.SkillLv) * rate * rateByGrade);
  };
  // The character's own slots set the number of cards looked at, even when the cards come from a
  // team record.
  for (size_t slot = 0; slot < character.EquipCard.size(); ++slot)
    if (const Shared<CardData> card = entry(shown.cards, slot))
      addSkill(
          *card, config.CombatPowerSptSkillMag,
          valueAt(config.CombatPowerSptSkillRateByGrade, gradeOf(*card), "CombatPowerSptSkillRateByGrade"));

  // Without a weapon both its skill and the gem options drop out, whatever gems were handed over.
  if (const Weapon& weapon = shown.weapon) {
    addSkill(
        *weapon, config.CombatPowerWpnSkillMag,
        valueAt(config.CombatPowerWpnSkillRateByGrade, gradeOf(*weapon), "CombatPowerWpnSkillRateByGrade"));
    float options = optionsOf(*weapon, shown.gems);
    if (isArena(place)) options *= config.ArenaGemOptRate;
    add(options * base * config.CombatPowerGemOptMag);
  }
  return toInt(power);
}

// Takes main and sub as the record has them, with no regard to the weapon in hand.
Gear gearOf(const TeamCharData& member) {
  return {member.MainWeaponData, member.SubWeaponData, member.MainGemList, member.SubGemList,
          member.CardList};
}

// --- Previews

int32_t enchanted(int32_t stat, int32_t group, int32_t level) {
  // Level 0 or a level without a row leaves the stat as it is. IncreaseValue is a percentage: 200
  // with 50 becomes 300.
  const auto* enchant = level > 0 ? enchantAt(group, level) : nullptr;
  if (!enchant) return stat;
  const auto base = static_cast<float>(stat);
  const float growth = static_cast<float>(enchant->IncreaseValue) * 0.01f * base;
  return toInt(growth + base);
}

}  // namespace

// The level is that of the weapon in the sub slot, not of the main one.
int32_t GetWeaponStatBySubSlot(int32_t value, int32_t skillLv) {
  return rated(valueAt(CurrentGameConfig().WeaponSubSlotStatBySLV, skillLv, "WeaponSubSlotStatBySLV"), value);
}
int32_t GetCardStatBySubSlot(int32_t value, int32_t skillLv) {
  return rated(valueAt(CurrentGameConfig().CardSubSlotStatBySLV, skillLv, "CardSubSlotStatBySLV"), value);
}

// These four look up the gems that the weapon itself names; the four after them take the caller's,
// for trying out others. HP and DEF come from the gems alone, as statOf gives none for a weapon.
int32_t GetWeaponTotalHP(const Weapon& weapon) { return weaponTotal(weapon, ownGemsOf(weapon), HP); }
int32_t GetWeaponTotalATK(const Weapon& weapon) { return weaponTotal(weapon, ownGemsOf(weapon), ATK); }
int32_t GetWeaponTotalDEF(const Weapon& weapon) { return weaponTotal(weapon, ownGemsOf(weapon), DEF); }
int32_t GetWeaponTotalCRI(const Weapon& weapon) { return weaponTotal(weapon, ownGemsOf(weapon), CRI); }
int32_t GetWeaponTotalHP(const Weapon& weapon, const Gems& gems) { return weaponTotal(weapon, gems, HP); }
int32_t GetWeaponTotalATK(const Weapon& weapon, const Gems& gems) { return weaponTotal(weapon, gems, ATK); }
int32_t GetWeaponTotalDEF(const Weapon& weapon, const Gems& gems) { return weaponTotal(weapon, gems, DEF); }
int32_t GetWeaponTotalCRI(const Weapon& weapon, const Gems& gems) { return weaponTotal(weapon, gems, CRI); }

// The equipment is gathered anew on each call, so asking for all four stats looks it up four
// times.
int32_t GetTotalHP(const CharData& chardata, eWeaponSlot wpnSlot) {
  return total(chardata, ownGearOf(chardata, wpnSlot), HP);
}
int32_t GetTotalATK(const CharData& chardata, eWeaponSlot wpnSlot) {
  return total(chardata, ownGearOf(chardata, wpnSlot), ATK);
}
int32_t GetTotalDEF(const CharData& chardata, eWeaponSlot wpnSlot) {
  return total(chardata, ownGearOf(chardata, wpnSlot), DEF);
}
int32_t GetTotalCRI(const CharData& chardata, eWeaponSlot wpnSlot) {
  return total(chardata, ownGearOf(chardata, wpnSlot), CRI);
}
int32_t GetTotalHP(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                   const Gems& mainGems, const Gems& subGems) {
  return total(chardata, {main, sub, mainGems, subGems, listCard}, HP);
}
// Cards are left out here and for CRI because they only give HP and DEF.
int32_t GetTotalATK(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                    const Gems& subGems) {
  return total(chardata, {main, sub, mainGems, subGems, {}}, ATK);
}
int32_t GetTotalDEF(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                    const Gems& mainGems, const Gems& subGems) {
  return total(chardata, {main, sub, mainGems, subGems, listCard}, DEF);
}
int32_t GetTotalCRI(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                    const Gems& subGems) {
  return total(chardata, {main, sub, mainGems, subGems, {}}, CRI);
}

float GetMaxHp(const CharData& chardata, eWeaponSlot wpnSlot) {
  const float hp = CurrentBattleConfig().HPRateMag * static_cast<float>(GetTotalHP(chardata, wpnSlot));
  // The formation value is a percentage: 2000 HP with 5 becomes 2100. The product with HPRateMag
  // is kept as a float here, while the overload with given equipment makes it whole first.
  return hp + hp * (GetTotalCardFormationEffectValue() / 100);
}
float GetAttackPower(const CharData& chardata, eWeaponSlot wpnSlot) {
  // The rated attack is made whole before the depot percentage comes on top; swapping the two can
  // change the result.
  return raised(rated(CurrentBattleConfig().ATKRateMag, GetTotalATK(chardata, wpnSlot)),
                GetTotalWeaponDepotEffectValue());
}
int32_t GetDefenceRate(const CharData& chardata, eWeaponSlot wpnSlot) {
  return rated(CurrentBattleConfig().DEFRateMag, GetTotalDEF(chardata, wpnSlot));
}
int32_t GetCriticalRate(const CharData& chardata, eWeaponSlot wpnSlot) {
  return rated(CurrentBattleConfig().CRIRateMag, GetTotalCRI(chardata, wpnSlot));
}
float GetMaxHp(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
               const Gems& mainGems, const Gems& subGems, float tempHp) {
  const int32_t hp = GetTotalHP(chardata, main, sub, listCard, mainGems, subGems);
  // tempHp is a percentage that takes the place of the formation bonus, so a caller who wants the
  // account's formations counted must pass their value.
  return raised(rated(CurrentBattleConfig().HPRateMag, hp), tempHp);
}
float GetAttackPower(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                     const Gems& subGems, float tempAtk) {
  const int32_t attack = GetTotalATK(chardata, main, sub, mainGems, subGems);
  // As with tempHp, tempAtk is a percentage from the caller, and the depot is not asked.
  return raised(rated(CurrentBattleConfig().ATKRateMag, attack), tempAtk);
}
int32_t GetDefenceRate(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                       const Gems& mainGems, const Gems& subGems) {
  return rated(CurrentBattleConfig().DEFRateMag,
               GetTotalDEF(chardata, main, sub, listCard, mainGems, subGems));
}
int32_t GetCriticalRate(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                        const Gems& subGems) {
  return rated(CurrentBattleConfig().CRIRateMag, GetTotalCRI(chardata, main, sub, mainGems, subGems));
}

int32_t GetCombatPower(const CharData& chardata, eWeaponSlot wpnSlot, eContentsPosKind contPos) {
  Gear shown = ownGearOf(chardata, eWeaponSlot::MAIN);  // skills count for the main weapon in either hand
  // Only the skill and gem terms switch to the tower's weapon; stats still come from the
  // character's own equipment.
  if (contPos == eContentsPosKind::ARENA_TOWER) {
    const GameInfo& store = account();
    shown.weapon = store.GetArenaTowerWeaponData(chardata);
    // Without this the tower's gems would land behind the own ones and miss their slots. Null gems
    // are pushed too, to keep the index.
    shown.gems.clear();
    for (int32_t slot = 0; slot < 4; ++slot) shown.gems.push_back(store.GetArenaTowerGemData(chardata, slot));
  }
  return combatPower(chardata, ownGearOf(chardata, wpnSlot), shown, contPos);
}

int32_t GetCombatPower(const Shared<TeamCharData>& teamCharData, eWeaponSlot wpnSlot) {
  if (!teamCharData || !teamCharData->CharData) return 0;
  const CharData& character = *teamCharData->CharData;
  // Stats come from what the account has equipped now, the skill and gem terms from the team
  // record.
  return combatPower(character, ownGearOf(character, wpnSlot), gearOf(*teamCharData),
                     eContentsPosKind::NONE_);
}

int32_t GetEnemyCombatPower(const Shared<TeamCharData>& teamCharData, eWeaponSlot /*wpnSlot*/,
                            eContentsPosKind contPos) {
  if (!teamCharData || !teamCharData->CharData) return 0;
  const Gear gear = gearOf(*teamCharData);
  // One Gear serves for both roles, so stats and skills come from the record; the weapon slot has
  // no influence.
  return combatPower(*teamCharData->CharData, gear, gear, contPos);
}

std::string GetCombatPowerString(const CharData& chardata, eWeaponSlot wpnSlot, eContentsPosKind contPos) {
  return FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT, GetCombatPower(chardata, wpnSlot, contPos));
}
std::string GetCombatPowerString(const Shared<TeamCharData>& teamCharData) {
  // Counts as arena tower, so the arena rates for skills and gem options apply.
  const int32_t power = GetEnemyCombatPower(teamCharData, eWeaponSlot::MAIN, eContentsPosKind::ARENA_TOWER);
  return FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT, power);
}

namespace {

int32_t weaponStat(int32_t base, float perLevel, int32_t level, int32_t wake, int32_t skillLv) {
  const GameConfig& config = CurrentGameConfig();
  // The three factors are multiplied as floats and made whole once: a grown stat of 200 at wake
  // rate 1.5 and skill rate 1.25 gives 375.
  return toInt(rateAt(config.WeaponWakeStatRate, wake, "WeaponWakeStatRate") *
               grownStat(base, perLevel, level) *
               rateAt(config.WeaponSkillLvStatRate, skillLv, "WeaponSkillLvStatRate"));
}
// Same steps as weaponStat, but with the rate lists for cards, so a change to the formula belongs
// in both.
int32_t cardStat(int32_t base, float perLevel, int32_t level, int32_t wake, int32_t skillLv) {
  const GameConfig& config = CurrentGameConfig();
  return toInt(rateAt(config.CardWakeStatRate, wake, "CardWakeStatRate") * grownStat(base, perLevel, level) *
               rateAt(config.CardSkillLvStatRate, skillLv, "CardSkillLvStatRate"));
}

}  // namespace

// Enchanting works on the whole number from weaponStat, not on the raw product. All four previews
// keep this order.
int32_t GetWeaponATK(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                     const GameTable::Weapon::Param& row) {
  return enchanted(weaponStat(row.ATK, row.IncATK, level, wake, skillLv), row.EnchantGroup, enchantLv);
}
int32_t GetWeaponCRI(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                     const GameTable::Weapon::Param& row) {
  return enchanted(weaponStat(row.CRI, row.IncCRI, level, wake, skillLv), row.EnchantGroup, enchantLv);
}
int32_t GetCardHP(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                  const GameTable::Card::Param& row) {
  return enchanted(cardStat(row.HP, row.IncHP, level, wake, skillLv), row.EnchantGroup, enchantLv);
}
int32_t GetCardDEF(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                   const GameTable::Card::Param& row) {
  return enchanted(cardStat(row.DEF, row.IncDEF, level, wake, skillLv), row.EnchantGroup, enchantLv);
}

int32_t GetTypeStatusGem(int32_t i, int32_t level, int32_t wake, const GameTable::Gem::Param& gemtabledata) {
  // A throwaway gem with just the fields set here; the level goes in as an argument. Since i is
  // passed on unshifted, it must be the gem's own stat number, one above eCHARABILITY.
  GemData gem;
  gem.Wake = wake;
  gem.TableData = &gemtabledata;
  return gem.GetTypeStatus(i, level);
}

void GetGemTotalStat(std::span<const int64_t> slotgemuid, StatusAry& statusAry) {
  // The limit also guards the call: first must not ask for more entries than the span has. Sums
  // are added to statusAry, so the caller clears it beforehand if it wants this result alone.
  for (const int64_t uid : slotgemuid.first(std::min<size_t>(slotgemuid.size(), 4)))
    if (const Shared<GemData> gem = account().GetGemData(uid))
      for (const eCHARABILITY stat : {HP, ATK, DEF, CRI})
        statusAry[static_cast<size_t>(stat)] += statOf(*gem, stat);
}

void GetCardTotalStat(std::span<const int64_t> slotcarduid, StatusAry& statusAry) {
  // The position in the list decides the scaling, so a missing card must keep its place as an
  // entry that finds nothing.
  for (size_t slot = 0; slot < std::min<size_t>(slotcarduid.size(), 3); ++slot)
    if (const Shared<CardData> card = account().GetCardData(slotcarduid[slot]))
      for (const eCHARABILITY stat : {HP, DEF})
        statusAry[static_cast<size_t>(stat)] += statInSlot(*card, slot, stat);
}

void GetWeaponTotalStat(int64_t mainUID, int64_t subUID, StatusAry& statusAry) {
  const Weapon main = account().GetWeaponData(mainUID);
  const Weapon sub = account().GetWeaponData(subUID);
  for (const eCHARABILITY stat : {ATK, CRI}) {
    int32_t& sum = statusAry[static_cast<size_t>(stat)];
    if (main) sum += statOf(*main, stat);
    // Gems are not part of this sum, so only the bare second weapon is scaled. At rate 0.5, a
    // weapon of 500 with gems of 100 adds 250 here but 300 in total.
    if (sub) sum += GetWeaponStatBySubSlot(statOf(*sub, stat), sub->SkillLv);
  }
}

}  // namespace GameSupport
