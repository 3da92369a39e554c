/*
 * Each request is built as a packet and handed with its callback to Ask, together with a procedure
 * of the offline server and the same arguments, or to AskConnected, which gets no such procedure.
 * Nothing in the store changes at that point. The answers do that: they write the server's values
 * into the store and pass the packet to RecvProtocolData last, when the new state can already be
 * read.
 */
#include "state/requests/GameInfoWeapons.h"

#include "state/ask.h"
#include "state/requests/pieces.h"

// --- Sales and locks

Request GameInfoWeapons::Send_ReqSellWeaponList(const Uids& uidlist, const OnReceiveCallBack& callback) {
  const auto sale = Requests::Pieces<PktInfoWeaponSell>(&PktInfoWeaponSell::Piece::weaponUID_, uidlist);
  return Ask<Requests::ReqSellWeapon>(sale, callback, &IOfflineServer::Proc_WeaponSell, uidlist);
}
void GameInfoWeapons::RecvAckSellWeapon(const std::shared_ptr<PktInfoWeaponSell>& sale) {
  // The answer brings the balances after the sale, so no price is reckoned here.
  UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  UserData->SetGoods(eGOODSTYPE::SUPPORTERPOINT, static_cast<int64_t>(sale->userSP_));
  removeEach(WeaponList, &WeaponData::WeaponUID, sale->infos_, &PktInfoWeaponSell::Piece::weaponUID_);
  // Comes after the removal, so that the check no longer meets the sold weapons.
  CheckAllRedDotWeapon();
  RecvProtocolData(sale);
}

Request GameInfoWeapons::Send_ReqSetLockWeaponList(const Uids& weaponuidlist, const Flags& locklist,
                                                   const OnReceiveCallBack& callback) {
  const auto locks =
      Requests::Locks<PktInfoWeaponLock>(&PktInfoWeaponLock::Piece::weaponUID_, weaponuidlist, locklist);
  return Ask<Requests::ReqSetLockWeapon>(locks, callback, &IOfflineServer::Proc_WeaponLock, weaponuidlist,
                                         locklist);
}
void GameInfoWeapons::RecvAckSetLockWeapon(const std::shared_ptr<PktInfoWeaponLock>& locks) {
  // A weapon that the store doesn't know is skipped; the other locks still apply, and the answer
  // is passed on in any case.
  for (const PktInfoWeaponLock::Piece& lock : locks->infos_)
    if (const auto weapon = GetWeaponData(static_cast<int64_t>(lock.weaponUID_))) weapon->Lock = lock.lock_;
  RecvProtocolData(locks);
}

// --- Growth

Request GameInfoWeapons::Send_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Uids& matlist,
                                            const Materials& matitemlist, const OnReceiveCallBack& callback) {
  // bmatitem reaches only the offline server. The packet is made from the target and the two
  // material lists.
  return Ask<Requests::ReqLvUpWeapon>(Requests::Growth(weaponuid, matlist, matitemlist), callback,
                                      &IOfflineServer::Proc_ReqLvUpWeapon, weaponuid, bmatitem, matlist,
                                      matitemlist);
}
Request GameInfoWeapons::Send_ReqWakeWeapon(int64_t weaponuid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqWakeWeapon>(Requests::Growth(weaponuid), callback,
                                      &IOfflineServer::Proc_ReqWakeWeapon, weaponuid);
}
Request GameInfoWeapons::Send_ReqEnchantWeapon(int64_t TargetUID, const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqEnchantWeapon>(Requests::Growth(TargetUID), callback);
}
Request GameInfoWeapons::Send_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid,
                                                 const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSkillLvUpWeapon>(Requests::SkillGrowth(weaponuid, mattype, matuid), callback,
                                           &IOfflineServer::Proc_ReqSkillLvUpWeapon, weaponuid, mattype,
                                           matuid);
}

// Serves the answers to level-up, wake, enchant and skill level-up alike. When the target isn't in
// the store, books, materials and gold stay untouched too, yet the packet still goes to
// RecvProtocolData.
void GameInfoWeapons::ApplyWeaponGrow(const std::shared_ptr<PktInfoWeaponGrow>& grown) {
  if (const auto weapon = GetWeaponData(static_cast<int64_t>(grown->comGrow_.targetUID_))) {
    Requests::ApplyGrowth(*weapon, *grown);
    UpdatePktWeaponBookList(grown->bookStates_);
    ApplyPktInfoMaterWeapon(grown->comGrow_.maters_);
    ApplyPktInfoMaterItem(grown->comGrow_.materItems_);
    UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(grown->comGrow_.userGold_));
    // Has to follow the materials and the gold, so that it judges by what is left after paying.
    CheckAllRedDotWeapon();
  }
  RecvProtocolData(grown);
}

// --- Gems

Request GameInfoWeapons::Send_ReqApplyGemInWeapon(int64_t weaponuid, const Uids& gemlist, const Ids& slotlist,
                                                  const OnReceiveCallBack& callback) {
  // gemlist and slotlist go to the offline server alone. The packet takes all of the weapon's
  // slots as they stand; for an unknown weapon its gems keep their initial values.
  PktInfoWeaponSlotGem gems;
  gems.weaponUID_ = static_cast<uint64_t>(weaponuid);
  if (const auto weapon = GetWeaponData(weaponuid))
    std::copy(weapon->SlotGemUID.begin(), weapon->SlotGemUID.end(), gems.gemUIDs_.begin());
  return Ask<Requests::ReqApplyGemInWeapon>(gems, callback, &IOfflineServer::Proc_GemWeaponEquip, weaponuid,
                                            gemlist, slotlist);
}
void GameInfoWeapons::RecvAckApplyGemInWeapon(const std::shared_ptr<PktInfoWeaponSlotGem>& gems) {
  const auto weapon = GetWeaponData(static_cast<int64_t>(gems->weaponUID_));
  if (!weapon) return;  // its time-out ends the request
  // std::copy checks no bounds. As the gems are copied one way for the request and back here, both
  // containers must have the same length.
  std::copy(gems->gemUIDs_.begin(), gems->gemUIDs_.end(), weapon->SlotGemUID.begin());
  RecvProtocolData(gems);
}

// --- The depot

Request GameInfoWeapons::Send_ReqAddSlotInWpnDepot(int32_t addCnt, const OnReceiveCallBack& callback) {
  // The count travels in one byte, so it must lie between 0 and 255.
  return AskConnected<Requests::ReqAddSlotInWpnDepot>(static_cast<uint8_t>(addCnt), callback);
}
void GameInfoWeapons::RecvAckAddSlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotSlotAdd>& slots) {
  ApplyPktInfoMaterItemGoods(slots->comsume_);
  // The answer holds the new total, which replaces the old count and isn't added to it.
  WeaponArmoryData->ArmorySlotCnt = slots->value_.maxCnt_;
  RecvProtocolData(slots);
}

Request GameInfoWeapons::Send_ReqApplySlotInWpnDepot(int64_t originUID, int64_t weaponUUID,
                                                     const OnReceiveCallBack& callback) {
  // A copy is edited; the depot itself changes only with the answer.
  Uids weapons = WeaponArmoryData->ArmoryWeaponUIDList;
  // The erase doubles as the test whether the depot held the weapon. With 5 and 7 in the depot:
  // origin 5 and choice 9 give 7, 9; origin 0 and choice 9 give 5, 7, 9; choice 7 gives 5,
  // whatever the origin. A new weapon is appended, so the order can change.
  if (std::erase(weapons, weaponUUID) == 0 && originUID != weaponUUID) {
    std::erase(weapons, originUID);
    weapons.push_back(weaponUUID);
  }
  // The packet names every weapon that the depot shall hold, not just the change.
  PktInfoWpnDepotApply depot;
  for (const int64_t uid : weapons) depot.slots_.emplace_back().wnpUID_ = static_cast<uint64_t>(uid);
  return AskConnected<Requests::ReqApplySlotInWpnDepot>(depot, callback);
}
void GameInfoWeapons::RecvAckApplySlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotApply>& depot) {
  WeaponArmoryData->SetWeaponArmorySlot(*depot);
  RecvProtocolData(depot);
}
