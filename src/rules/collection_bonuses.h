#pragma once
// What strengthens a character besides its own equipment: all its costumes, the card formations that the
// collection book completes, and the weapons in the depot. Also the badges of the arena tower.

#include <cstdint>
#include <vector>

#include "core/enums/battle.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

namespace GameSupport {

// --- Costumes add to the stats of their character, worn or not.
bool IsOnCostumePassvie(const GameTable::Costume::Param& param);
int32_t GetCostumePassvieStatCount(const GameTable::Costume::Param& param);  // stats that it raises
void GetCostumePassvieStatList(const GameTable::Costume::Param& param,
                               std::vector<int32_t>& list);  // appends
int32_t GetCostumePassvieStat(const GameTable::Costume::Param& param, eCHARABILITY eStat);
int32_t GetCostumeStat(const CharData& chardata, eCHARABILITY eStat);

// --- Card formations, in percent of the maximum HP. All of them count, whichever is selected.
float GetTotalCardFormationEffectValue();
// Counts otherwise: the first place must hold a card, and the further parts need three.
float GetAddHpFromCardFormations();
int32_t GetSelectCardFormationID(eCharSelectFlag content);  // that was chosen for it; 0 for none
int32_t GetSelectCardFormationID();                         // for the content on the board

// --- The depot, in percent of the attack power: by each weapon, and by each group that has enough of them.
float GetTotalWeaponDepotEffectValue();
float GetWeaponDepotEffectValue(int32_t wpnDepotGroupID);
int32_t GetEquipArmoryWeaponDepot(int32_t wpnDepotGroupID);  // weapons of the group that are there
bool GetArmoryWeaponDepotFlagCheck(int32_t wpnDepotGroupID, int32_t weaponTableID);  // belongs to it
bool GetEquipWeaponDepotTableID(int32_t weaponTableID);
bool GetEquipWeaponDepotWeaponUID(int64_t weaponUID);  // this weapon or another copy of it

bool IsMaxEnchantLevel(int32_t EnchantGroupID, int32_t CurLv);
SharedList<BadgeData> GetEquipTowerBadgeList();  // always three, null for an empty slot

}  // namespace GameSupport
