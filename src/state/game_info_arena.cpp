/*
 * Takes in the arena and arena tower packets and answers which characters, weapons and gems can be
 * used in the tower. There the account's own characters stand beside those lent in
 * TowerFriendTeamData, so the lookups of a character, weapon or gem try the store's own records
 * first and then the lent member, found by the character's id. The gem lookup builds on the weapon
 * lookup, because a gem is reached through a slot of its weapon.
 */
#include "state/GameInfo.h"

void GameInfo::SetPktArenaData(const PktInfoUserArena& arena) {
  SetPktInfoUserArenaTeam(arena.team_);
  UserBattleData->SetPktData(arena.record_);
}

void GameInfo::SetPktInfoUserArenaTeam(const PktInfoUserArenaTeam& team) {
  TeamcharList.assign(team.CUIDs_.begin(), team.CUIDs_.end());
  UserData->ArenaCardFormationID = static_cast<int32_t>(team.cardFrmtID_);
}

// --- The tower

void GameInfo::SetPktArenaTowerData(const PktInfoUserArenaTower& tower) {
  // Lent teams from before are dropped, so until the list is filled again only the account's own
  // characters are found.
  TowerFriendTeamData.clear();
  SetPktInfoUserArenaTowerTeam(tower.team_);
  TowerClearID = static_cast<int32_t>(tower.info_.claerID_);
}

void GameInfo::SetPktInfoUserArenaTowerTeam(const PktInfoUserArenaTeam& team) {
  TowercharList.assign(team.CUIDs_.begin(), team.CUIDs_.end());
  UserData->ArenaTowerCardFormationID = static_cast<int32_t>(team.cardFrmtID_);
}

// With both flags set the list is empty; with neither, the own characters come first and the lent
// ones follow.
SharedList<CharData> GameInfo::GetArenaTowerCharList(bool withoutFriendChar, bool onlyFriendChar) const {
  SharedList<CharData> characters;
  if (!onlyFriendChar) GetCharList(characters);
  if (withoutFriendChar) return characters;
  for (const Shared<TeamData>& team : TowerFriendTeamData)
    for (const Shared<TeamCharData>& member : team->charlist)
      if (member && member->CharData && member->CharData->TableID != 0)  // else an empty place
        characters.push_back(member->CharData);
  return characters;
}

Shared<CharData> GameInfo::GetArenaTowerCharData(int64_t uid) const {
  if (uid <= 0) return nullptr;
  if (Shared<CharData> own = GetCharData(uid)) return own;
  const Shared<TeamCharData> lent = FindLentChar(uid);
  return lent ? lent->CharData : nullptr;
}

Shared<TeamCharData> GameInfo::FindLentChar(int64_t cuid) const {
  for (const Shared<TeamData>& team : TowerFriendTeamData)
    for (const Shared<TeamCharData>& member : team->charlist)
      if (member && member->CharData && member->CharData->CUID == cuid) return member;
  return nullptr;
}

Shared<WeaponData> GameInfo::GetArenaTowerWeaponData(const CharData& charData) const {
  if (Shared<WeaponData> own = GetWeaponData(charData.EquipWeaponUID)) return own;
  // An EquipWeaponUID that the store does not hold leads to the main weapon of the lent member.
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  return lent ? lent->MainWeaponData : nullptr;
}

Shared<GemData> GameInfo::GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const {
  const Shared<WeaponData> weapon = GetArenaTowerWeaponData(charData);
  const int64_t* uid = weapon ? entryAt(weapon->SlotGemUID, slotIndex, "A weapon's gems") : nullptr;
  if (!uid) return nullptr;
  if (Shared<GemData> own = GetGemData(*uid)) return own;
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  // Matched by id, so MainGemList need not follow the order of the slots.
  return lent ? firstOf(lent->MainGemList, &GemData::GemUID, *uid) : nullptr;
}

// --- The next battle

void GameInfo::SetCardFormationData(int32_t tid) {
  SelectedCardFormationTID = tid;
  CardFormationTableData = Rows().FindCardFormation(tid);
}
