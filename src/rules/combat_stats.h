#pragma once
// What a character and its equipment add up to: the four stats, the values a battle starts with, and the
// combat power that screens show and sort by.
//
// The weapon in hand and the main card count in full, the others in part, by their skill level. Each question
// comes in two forms: for the player's own equipment, with the weapon slot that is in hand, and for equipment
// that is handed over, as of other players. Something missing counts as nothing.

#include <array>
#include <cstdint>
#include <span>
#include <string>

#include "core/enums/battle.h"
#include "core/enums/items.h"
#include "state/records/teams.h"

namespace GameSupport {

using Weapon = Shared<WeaponData>;
using Cards = SharedList<CardData>;  // by slot; entries may be null
using Gems = SharedList<GemData>;    // the same

int32_t GetWeaponStatBySubSlot(int32_t value, int32_t skillLv);
int32_t GetCardStatBySubSlot(int32_t value, int32_t skillLv);

// --- A weapon with its gems. Weapons have no HP and DEF of their own.
int32_t GetWeaponTotalHP(const Weapon& weapondata);
int32_t GetWeaponTotalATK(const Weapon& weapondata);
int32_t GetWeaponTotalDEF(const Weapon& weapondata);
int32_t GetWeaponTotalCRI(const Weapon& weapondata);
int32_t GetWeaponTotalHP(const Weapon& weapondata, const Gems& listgem);
int32_t GetWeaponTotalATK(const Weapon& weapondata, const Gems& listgem);
int32_t GetWeaponTotalDEF(const Weapon& weapondata, const Gems& listgem);
int32_t GetWeaponTotalCRI(const Weapon& weapondata, const Gems& listgem);

// --- A character with all it wears and its costumes. Cards have no ATK and CRI.
int32_t GetTotalHP(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetTotalATK(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetTotalDEF(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetTotalCRI(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetTotalHP(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                   const Gems& mainGems, const Gems& subGems);
int32_t GetTotalATK(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                    const Gems& subGems);
int32_t GetTotalDEF(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                    const Gems& mainGems, const Gems& subGems);
int32_t GetTotalCRI(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                    const Gems& subGems);

// --- What a battle starts with. The own HP and attack grow by card formations and the weapon depot, those of
// others by the percentage given. Only the own HP keep their fraction before that.
float GetMaxHp(const CharData& chardata, eWeaponSlot wpnSlot);
float GetAttackPower(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetDefenceRate(const CharData& chardata, eWeaponSlot wpnSlot);
int32_t GetCriticalRate(const CharData& chardata, eWeaponSlot wpnSlot);
float GetMaxHp(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
               const Gems& mainGems, const Gems& subGems, float tempHp);
float GetAttackPower(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                     const Gems& subGems, float tempAtk);
int32_t GetDefenceRate(const CharData& chardata, const Weapon& main, const Weapon& sub, const Cards& listCard,
                       const Gems& mainGems, const Gems& subGems);
int32_t GetCriticalRate(const CharData& chardata, const Weapon& main, const Weapon& sub, const Gems& mainGems,
                        const Gems& subGems);

// --- Combat power. Skills and gems count less in the arena and its tower, which contPos names.
int32_t GetCombatPower(const CharData& chardata, eWeaponSlot wpnSlot, eContentsPosKind contPos);
// The stats as the account's own equipment makes them, everything else as the snapshot has it.
int32_t GetCombatPower(const Shared<TeamCharData>& teamCharData, eWeaponSlot wpnSlot);
int32_t GetEnemyCombatPower(const Shared<TeamCharData>& teamCharData, eWeaponSlot wpnSlot,
                            eContentsPosKind contPos);
std::string GetCombatPowerString(const CharData& chardata, eWeaponSlot wpnSlot, eContentsPosKind contPos);
std::string GetCombatPowerString(const Shared<TeamCharData>& teamCharData);

// --- Previews of a step that isn't taken yet. Enchanting is rounded on its own here, so a preview can be 1
// below what the thing has afterwards.
int32_t GetWeaponATK(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                     const GameTable::Weapon::Param& weapontabledata);
int32_t GetWeaponCRI(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                     const GameTable::Weapon::Param& weapontabledata);
int32_t GetCardHP(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                  const GameTable::Card::Param& cardtabledata);
int32_t GetCardDEF(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv,
                   const GameTable::Card::Param& cardtabledata);
int32_t GetTypeStatusGem(int32_t i, int32_t level, int32_t wake,  // i: 1 HP, 2 ATK, 3 DEF, 4 CRI
                         const GameTable::Gem::Param& gemtabledata);

// --- What chosen equipment adds, by eCHARABILITY on top of what is there. Weapons come without their gems.
using StatusAry = std::array<int32_t, 4>;
void GetGemTotalStat(std::span<const int64_t> slotgemuid, StatusAry& statusAry);
void GetCardTotalStat(std::span<const int64_t> slotcarduid, StatusAry& statusAry);
void GetWeaponTotalStat(int64_t mainUID, int64_t subUID, StatusAry& statusAry);

}  // namespace GameSupport
