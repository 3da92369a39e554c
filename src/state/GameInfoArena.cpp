/*
 * Takes over parts of a login's answer and looks up what the arena tower's characters carry. The
 * setters copy or forward records into state inherited from the base classes; some replace what
 * was held, others merge into it. Unexpected packages are kept in one list per type, and after a
 * refill each list is sorted by end time. The tower lookups try the account's own things first and
 * turn to the teams lent by friends only when that finds nothing.
 */
#include "state/GameInfoArena.h"

#include "core/device/BannerManager.h"
#include "state/GameInfo.h"

void GameInfoArena::SetPktInfoUserReflashData(const PktInfoUserReflash& tables) {
  ServerData->SetPktData(tables);
  // Has to follow SetPktData, since the banners are given ServerData itself and not the record
  // that came in.
  if (BannerManager* banners = BannerManager::Instance()) banners->AddServerData(*ServerData);
}

void GameInfoArena::SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees) {
  UserMonthlyData->SetUserMonthlyData(fees);
}

void GameInfoArena::SetPktInfoBuffEffect(const PktInfoEffect& buffs) {
  UserBuffEffectData->SetUserBuffEffectData(buffs);
}

void GameInfoArena::SetPktDispatch(const PktInfoDispatch& dispatches) {
  // Nothing is cleared first, so a dispatch that the answer leaves out stays as it was.
  for (const PktInfoDispatch::Piece& piece : dispatches.infos_)
    firstOrNew(Dispatches, &Dispatch::TableID, piece.tableID_).SetDispatchData(piece);
}

void GameInfoArena::SetPktArenaTowerData(const PktInfoUserArenaTower& tower) {
  // Until this list is filled again, FindLentChar finds nobody and the tower lookups give only
  // what the account owns.
  TowerFriendTeamData.clear();
  TowercharList.assign(tower.team_.CUIDs_.begin(), tower.team_.CUIDs_.end());
  TowerClearID = static_cast<int32_t>(tower.info_.claerID_);
  UserData->ArenaTowerCardFormationID = static_cast<int32_t>(tower.team_.cardFrmtID_);
}

void GameInfoArena::SetPktAwakenSkillData(const PktInfoUserSkill& skills) {
  UserData->ListAwakenSkillData.clear();
  for (const PktInfoUserSkill::Piece& skill : skills.infos_) {
    // Level 0 gets no entry, so a skill missing from the list and one at level 0 are the same to
    // readers.
    if (skill.lv_ == 0) continue;
    const AwakenSkillInfo learned{static_cast<int32_t>(skill.tableID_), skill.lv_};
    UserData->ListAwakenSkillData.push_back(std::make_shared<AwakenSkillInfo>(learned));
  }
}

void GameInfoArena::SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation) {
  // All three parts are needed: an id and a password with uuid 0 count as no relocation, which
  // also leaves ServerRelocateID empty and the complete flag false.
  IsServerRelocate = !relocation.id_.str_.empty() && !relocation.pw_.str_.empty() && relocation.uuid_ != 0;
  IsServerRelocateComplete = IsServerRelocate && relocation.complete_ != 0;
  ServerRelocateID = IsServerRelocate ? relocation.id_.str_ : "";
}

void GameInfoArena::SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  ServerRotationGachaData->SetPktData(gachas);
}

void GameInfoArena::SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  UserRotationGachaData->SetPktData(gachas);
}

void GameInfoArena::SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages) {
  UnexpectedPackageDataDict.clear();
  for (const PktInfoUnexpectedPackage::Piece& package : packages.infos_) PutUnexpectedPackage(package, false);
  SortUnexpectedPackages();
}

bool GameInfoArena::PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew) {
  const auto* row =
      GameTable ? GameTable->FindUnexpectedPackage(static_cast<int32_t>(package.tableID_)) : nullptr;
  // Leaves before the dictionary is indexed, as that would create a list for the type. The false
  // given here is the same as for a package just added, so callers can't tell the two apart.
  if (!row) return false;
  auto& ofItsType = UnexpectedPackageDataDict[row->UnexpectedType];
  const auto held = firstOf(ofItsType, &UnexpectedPackageData::TableId, package.tableID_);
  if (held)
    held->UpdateData(package, false);
  else
    ofItsType.push_back(std::make_shared<UnexpectedPackageData>(package, isNew));
  return held != nullptr;
}

void GameInfoArena::SortUnexpectedPackages() {
  // Packages that end at the same time keep their order, because the sort is stable.
  const auto endsEarlier = [](const Shared<UnexpectedPackageData>& a,
                              const Shared<UnexpectedPackageData>& b) { return a->EndTime < b->EndTime; };
  for (auto& [type, packages] : UnexpectedPackageDataDict)
    std::stable_sort(packages.begin(), packages.end(), endsEarlier);
}

// --- The tower

Shared<TeamCharData> GameInfoArena::FindLentChar(int64_t cuid) const {
  for (const Shared<TeamData>& team : TowerFriendTeamData)
    for (const Shared<TeamCharData>& member : team->charlist)
      if (member && member->CharData && member->CharData->CUID == cuid) return member;
  return nullptr;
}

Shared<WeaponData> GameInfoArena::GetArenaTowerWeaponData(const CharData& charData) const {
  if (Shared<WeaponData> own = GetWeaponData(charData.EquipWeaponUID)) return own;
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  return lent ? lent->MainWeaponData : nullptr;
}

Shared<GemData> GameInfoArena::GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const {
  const Shared<WeaponData> weapon = GetArenaTowerWeaponData(charData);
  const int64_t* uid = weapon ? entryAt(weapon->SlotGemUID, slotIndex, "A weapon's gems") : nullptr;
  if (!uid) return nullptr;
  // The gem is searched by its uid and not by slotIndex, so the lender's gem list needn't be in
  // slot order.
  if (Shared<GemData> own = GetGemData(*uid)) return own;
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  return lent ? firstOf(lent->MainGemList, &GemData::GemUID, *uid) : nullptr;
}
