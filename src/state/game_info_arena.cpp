#include "state/GameInfo.h"

#include "core/device/BannerManager.h"
#include "state/KeyIndex.h"
#include "state/known_rows.h"

void GameInfo::SetPktInfoUserReflashData(const PktInfoUserReflash& tables) {
  ServerData->SetPktData(tables);
  if (BannerManager* banners = BannerManager::Instance()) banners->AddServerData(*ServerData);
}

void GameInfo::SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees) {
  UserMonthlyData->SetUserMonthlyData(fees);
}

void GameInfo::SetPktInfoBuffEffect(const PktInfoEffect& buffs) {
  UserBuffEffectData->SetUserBuffEffectData(buffs);
}

void GameInfo::SetPktArenaTowerData(const PktInfoUserArenaTower& tower) {
  TowerFriendTeamData.clear();
  SetPktInfoUserArenaTowerTeam(tower.team_);
  TowerClearID = static_cast<int32_t>(tower.info_.claerID_);
}

void GameInfo::SetPktAwakenSkillData(const PktInfoUserSkill& skills) {
  UserData->ListAwakenSkillData.clear();
  for (const PktInfoUserSkill::Piece& skill : skills.infos_) {
    if (skill.lv_ == 0) continue;
    const AwakenSkillInfo learned{static_cast<int32_t>(skill.tableID_), skill.lv_};
    UserData->ListAwakenSkillData.push_back(std::make_shared<AwakenSkillInfo>(learned));
  }
}

void GameInfo::SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation) {
  IsServerRelocate = !relocation.id_.str_.empty() && !relocation.pw_.str_.empty() && relocation.uuid_ != 0;
  IsServerRelocateComplete = IsServerRelocate && relocation.complete_ != 0;
  ServerRelocateID = IsServerRelocate ? relocation.id_.str_ : "";
}

void GameInfo::SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  ServerRotationGachaData->SetPktData(gachas);
}

void GameInfo::SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  UserRotationGachaData->SetPktData(gachas);
}

void GameInfo::SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages) {
  UnexpectedPackageDataDict.clear();
  for (const PktInfoUnexpectedPackage::Piece& package : packages.infos_) PutUnexpectedPackage(package, false);
  SortUnexpectedPackages();
}

bool GameInfo::PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew) {
  const auto* row =
      GameTable ? GameTable->FindUnexpectedPackage(static_cast<int32_t>(package.tableID_)) : nullptr;
  if (!row) return false;
  auto& ofItsType = UnexpectedPackageDataDict[row->UnexpectedType];
  const auto held = firstOf(ofItsType, &UnexpectedPackageData::TableId, package.tableID_);
  if (held)
    held->UpdateData(package, false);
  else
    ofItsType.push_back(std::make_shared<UnexpectedPackageData>(package, isNew));
  return held != nullptr;
}

void GameInfo::SortUnexpectedPackages() {
  const auto endsEarlier = [](const Shared<UnexpectedPackageData>& a,
                              const Shared<UnexpectedPackageData>& b) { return a->EndTime < b->EndTime; };
  for (auto& [type, packages] : UnexpectedPackageDataDict)
    std::stable_sort(packages.begin(), packages.end(), endsEarlier);
}

// --- Missions of cards

void GameInfo::SetPktDispatch(const PktInfoDispatch& dispatches) {
  KeyIndex<Dispatch, &Dispatch::TableID> held;
  for (const PktInfoDispatch::Piece& piece : dispatches.infos_)
    held.findOrNew(Dispatches, static_cast<int32_t>(piece.tableID_)).SetDispatchData(piece);
  removeUnknown(Dispatches);

  // All at once: each place looking for its own cards would walk through all of them.
  for (const Shared<Dispatch>& place : Dispatches) place->UsingCardData.clear();
  for (const Shared<CardData>& card : CardList)
    if (const auto place =
            IsUsingDispatch(*card) ? held.find(Dispatches, static_cast<int32_t>(card->PosValue)) : nullptr)
      place->UsingCardData.push_back(card);
}

void GameInfo::SetPktDispatch(const PktInfoContentsSlotPos& cards_) {
  for (const PktInfoContentsSlotPos::Piece& placed : cards_.infos_)
    if (const auto card = GetCardData(static_cast<int64_t>(placed.uid_)))
      card->SetPos(static_cast<int64_t>(placed.value_), toNumber(placed.kind_), placed.slotNum_);
}

void GameInfo::SetPktDispatch(const PktInfoUIDList& cards_) {
  for (const uint64_t uid : cards_.uids_)
    if (const auto card = GetCardData(static_cast<int64_t>(uid))) card->InitPos();
}

void GameInfo::SetPktDispatch(const std::shared_ptr<const PktInfoProductPack>& products_) {
  PktProduct = products_;
  ApplyProduct(*products_, false, true);
}

void GameInfo::SetPktDispatch(const std::shared_ptr<const PktInfoDispatchOperConfirmAck>& returned) {
  SetPktDispatch(std::shared_ptr<const PktInfoProductPack>(returned, &returned->products_));
  SetPktDispatch(returned->outCards_);
  SetPktDispatch(returned->opers_);
}

bool GameInfo::IsUsingDispatch(const CardData& data) const {
  return data.PosKind == toNumber(eContentsPosKind::DISPATCH);
}

Shared<Dispatch> GameInfo::GetUsingDispatchData(int64_t carduid) const {
  const auto hasIt = [&](const Shared<Dispatch>& place) {
    return firstOf(place->UsingCardData, &CardData::CardUID, carduid) != nullptr;
  };
  const auto found = std::find_if(Dispatches.begin(), Dispatches.end(), hasIt);
  return found == Dispatches.end() ? nullptr : *found;
}

// --- The tower

void GameInfo::SetPktInfoUserArenaTowerTeam(const PktInfoUserArenaTeam& team) {
  TowercharList.assign(team.CUIDs_.begin(), team.CUIDs_.end());
  UserData->ArenaTowerCardFormationID = static_cast<int32_t>(team.cardFrmtID_);
}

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
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  return lent ? lent->MainWeaponData : nullptr;
}

Shared<GemData> GameInfo::GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const {
  const Shared<WeaponData> weapon = GetArenaTowerWeaponData(charData);
  const int64_t* uid = weapon ? entryAt(weapon->SlotGemUID, slotIndex, "A weapon's gems") : nullptr;
  if (!uid) return nullptr;
  if (Shared<GemData> own = GetGemData(*uid)) return own;
  const Shared<TeamCharData> lent = FindLentChar(charData.CUID);
  return lent ? firstOf(lent->MainGemList, &GemData::GemUID, *uid) : nullptr;
}

// --- The next battle and trades

void GameInfo::SetCardFormationData(int32_t tid) {
  SelectedCardFormationTID = tid;
  CardFormationTableData = Rows().FindCardFormation(tid);
}

void GameInfo::SetTradeMaterialUID(std::span<const int64_t> uids) {
  std::copy_n(uids.begin(), std::min(uids.size(), TradeMaterialUIDList.size()), TradeMaterialUIDList.begin());
}

void GameInfo::ApplyTradeMaterialUID(int32_t selectIndex, int64_t uid) {
  if (selectIndex < 0 || selectIndex >= std::ssize(TradeMaterialUIDList)) return;
  int64_t& slot = TradeMaterialUIDList[static_cast<size_t>(selectIndex)];
  if (uid < 1 || slot == uid) {
    slot = 0;
    return;
  }
  const auto elsewhere = std::find(TradeMaterialUIDList.begin(), TradeMaterialUIDList.end(), uid);
  if (elsewhere != TradeMaterialUIDList.end()) *elsewhere = slot;
  slot = uid;
}

void GameInfo::ClearTradeMaterialUID() { TradeMaterialUIDList.fill(0); }
bool GameInfo::IsEmptyTradeMaterialUID() const { return GetListTradeMaterialUID().empty(); }
std::vector<uint64_t> GameInfo::GetListTradeMaterialUID() const {
  std::vector<uint64_t> chosen;
  for (const int64_t uid : TradeMaterialUIDList)
    if (uid > 0) chosen.push_back(static_cast<uint64_t>(uid));
  return chosen;
}
