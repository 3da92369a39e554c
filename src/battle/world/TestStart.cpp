/*
 * Fills the local account so that a battle started by itself finds its options, party and stage
 * there. Prepare turns each listed hero into a character of the account, and the helpers below
 * have the local server add the gear, then note it on that character.
 */
#include "battle/world/TestStart.h"

#include "core/FSaveData.h"
#include "offline/NetLocalSvr.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TestStart)

static NetLocalSvr& things() { return NetLocalSvr::Instance(); }

void TestStart::Prepare() const {
  FSaveData& options = *FSaveData::Instance();
  options.AutoTargeting = options.AutoTargetingSkill = true;
  options.TurnCameraToTarget = TurnCameraToTarget;
  std::vector<int64_t> party;
  // Heroes that yield no character are left out, so the one selected is the first usable entry,
  // not necessarily Heroes[0].
  for (const Hero& hero : Heroes)
    if (const CharData* character = SetTestPlayerOrNull(hero)) party.push_back(character->CUID);
  if (!party.empty()) account().SeleteCharUID = party.front();
  if (TestSelectStageTableId > 0) account().SelecteStageTableId = TestSelectStageTableId;
  account().IsTowerStage = SpecialStageType == eSpecialStageType::Tower;
  if (!account().IsTowerStage) return;
  account().TowercharList = party;
  account().UserData->ArenaTowerCardFormationID = CardFormationTableId;
}

// Returns 0 when no weapon came of it; the callers then leave that weapon slot as it was.
static int64_t weaponOf(int32_t tableId, int32_t wake) {
  const int64_t uid = tableId > 0 ? things().AddWeapon(tableId) : -1;
  const auto weapon = account().GetWeaponData(uid);
  if (!weapon) return 0;
  weapon->Wake = wake;
  return uid;
}

CharData* TestStart::SetTestPlayerOrNull(const Hero& hero) {
  // A character that the account already has is used again, not added twice.
  if (!account().GetCharDataByTableID(hero.CharacterId)) things().AddChar(hero.CharacterId, -1);
  const auto character = account().GetCharDataByTableID(hero.CharacterId);
  if (!character) return nullptr;
  if (const int64_t uid = hero.EquipCardTableId > 0 ? things().AddCard(hero.EquipCardTableId) : -1;
      const auto card = account().GetCardData(uid)) {
    character->EquipCard[0] = uid;
    card->Level = hero.EquipCardLevel;
    card->Wake = hero.EquipCardWake;
  }
  if (const int64_t uid = weaponOf(hero.EquipWeapon1TableId, hero.EquipWeapon1Wake))
    character->EquipWeaponUID = uid;
  if (const int64_t uid = weaponOf(hero.EquipWeapon2TableId, hero.EquipWeapon2Wake))
    character->EquipWeapon2UID = uid;
  if (hero.EquipCostumeTableId > 0 && things().AddCostume(hero.EquipCostumeTableId) != -1)
    character->EquipCostumeID = hero.EquipCostumeTableId;
  for (size_t i = 0; i < hero.SelectSkill.size(); ++i) {
    character->PassvieList.push_back(std::make_shared<PassiveData>(hero.SelectSkill[i], 1));
    // All listed skills are learned, but only as many are equipped as EquipSkill has places: with
    // 3 places, a fourth is just learned.
    if (i < character->EquipSkill.size()) character->EquipSkill[i] = hero.SelectSkill[i];
  }
  return character.get();
}
