/*
 * Sells, locks and grows weapons, sets their gems and arranges the weapon depot. The requests turn
 * ids and lists into packets, and the account's weapons change when the answer is received.
 * Level-up, waking, enchanting and skill growth get the same kind of answer, so one function
 * applies it for all four.
 */
#include "requests/weapons.h"

#include "requests/ask.h"
#include "requests/offline/weapons.h"
#include "requests/pieces.h"
#include "rules/growth_checks.h"

// --- Sales and locks

Request Send_ReqSellWeaponList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback) {
  const auto sale = Requests::Pieces<PktInfoWeaponSell>(&PktInfoWeaponSell::Piece::weaponUID_, uidlist);
  return Ask<Requests::ReqSellWeapon>(sale, callback, &IWeaponsOffline::Proc_WeaponSell, uidlist);
}
void RecvAckSellWeapon(const std::shared_ptr<PktInfoWeaponSell>& sale) {
  // userGold_ and userSP_ are balances after the sale: with 500 gold before and 800 here, the
  // player ends with 800, not 1300.
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  account().UserData->SetGoods(eGOODSTYPE::SUPPORTERPOINT, static_cast<int64_t>(sale->userSP_));
  removeEach(account().WeaponList, &WeaponData::WeaponUID, sale->infos_,
             &PktInfoWeaponSell::Piece::weaponUID_);
  // Has to follow the removal, or the check would still see the sold weapons.
  GameSupport::CheckAllRedDotWeapon();
  RecvProtocolData(sale);
}

Request Send_ReqSetLockWeaponList(const Requests::Uids& weaponuidlist, const Requests::Flags& locklist,
                                  const OnReceiveCallBack& callback) {
  const auto locks =
      Requests::Locks<PktInfoWeaponLock>(&PktInfoWeaponLock::Piece::weaponUID_, weaponuidlist, locklist);
  return Ask<Requests::ReqSetLockWeapon>(locks, callback, &IWeaponsOffline::Proc_WeaponLock, weaponuidlist,
                                         locklist);
}
void RecvAckSetLockWeapon(const std::shared_ptr<PktInfoWeaponLock>& locks) {
  // A weapon that the account doesn't hold is passed over, and the rest still get their flags.
  for (const PktInfoWeaponLock::Piece& lock : locks->infos_)
    if (const auto weapon = account().GetWeaponData(static_cast<int64_t>(lock.weaponUID_)))
      weapon->Lock = lock.lock_;
  RecvProtocolData(locks);
}

// --- Growth

Request Send_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Requests::Uids& matlist,
                           const Requests::Materials& matitemlist, const OnReceiveCallBack& callback) {
  // bmatitem is for the offline procedure; the packet is built from the target and both material
  // lists.
  return Ask<Requests::ReqLvUpWeapon>(Requests::Growth(weaponuid, matlist, matitemlist), callback,
                                      &IWeaponsOffline::Proc_ReqLvUpWeapon, weaponuid, bmatitem, matlist,
                                      matitemlist);
}
Request Send_ReqWakeWeapon(int64_t weaponuid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqWakeWeapon>(Requests::Growth(weaponuid), callback,
                                      &IWeaponsOffline::Proc_ReqWakeWeapon, weaponuid);
}
Request Send_ReqEnchantWeapon(int64_t TargetUID, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqEnchantWeapon>(Requests::Growth(TargetUID), callback,
                                                          &IWeaponsOffline::Proc_ReqEnchantWeapon, TargetUID);
}
Request Send_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid,
                                const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSkillLvUpWeapon>(Requests::SkillGrowth(weaponuid, mattype, matuid), callback,
                                           &IWeaponsOffline::Proc_ReqSkillLvUpWeapon, weaponuid, mattype,
                                           matuid);
}

static void ApplyWeaponGrow(const std::shared_ptr<PktInfoWeaponGrow>& grown) {
  // If the account doesn't hold the target, none of the answer is applied, materials and gold
  // included, but RecvProtocolData is still called.
  if (const auto weapon = account().GetWeaponData(static_cast<int64_t>(grown->comGrow_.targetUID_))) {
    Requests::ApplyGrowth(*weapon, *grown);
    account().UpdatePktWeaponBookList(grown->bookStates_);
    account().ApplyPktInfoMaterWeapon(grown->comGrow_.maters_);
    account().ApplyPktInfoMaterItem(grown->comGrow_.materItems_);
    account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(grown->comGrow_.userGold_));
    GameSupport::CheckAllRedDotWeapon();
  }
  RecvProtocolData(grown);
}

void RecvAckLvUpWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
void RecvAckWakeWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
void RecvAckEnchantWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
void RecvAckSkillLvUpWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }

// --- Gems

Request Send_ReqApplyGemInWeapon(int64_t weaponuid, const Requests::Uids& gemlist,
                                 const Requests::Ids& slotlist, const OnReceiveCallBack& callback) {
  PktInfoWeaponSlotGem gems;
  gems.weaponUID_ = static_cast<uint64_t>(weaponuid);
  // Starts from the gems the weapon has, so slots that slotlist doesn't name are sent as they are.
  // SlotGemUID and gemUIDs_ must be equally long, since one is copied whole over the other here
  // and the other way in RecvAckApplyGemInWeapon.
  if (const auto weapon = account().GetWeaponData(weaponuid))
    std::copy(weapon->SlotGemUID.begin(), weapon->SlotGemUID.end(), gems.gemUIDs_.begin());
  // Pairs run to the end of the shorter list. With gems 5, 0, 7 in the weapon, gem 9 for slot 1
  // makes 5, 9, 7. A slot of -1 turns into a huge size_t and is skipped like others beyond the
  // end; if a slot comes twice, the later gem stays.
  for (size_t i = 0; i < std::min(gemlist.size(), slotlist.size()); ++i)
    if (const auto slot = static_cast<size_t>(slotlist[i]); slot < gems.gemUIDs_.size())
      gems.gemUIDs_[slot] = static_cast<uint64_t>(gemlist[i]);
  return Ask<Requests::ReqApplyGemInWeapon>(gems, callback, &IWeaponsOffline::Proc_GemWeaponEquip, weaponuid,
                                            gemlist, slotlist);
}
void RecvAckApplyGemInWeapon(const std::shared_ptr<PktInfoWeaponSlotGem>& gems) {
  const auto weapon = account().GetWeaponData(static_cast<int64_t>(gems->weaponUID_));
  if (!weapon) return;  // its time-out ends the request
  std::copy(gems->gemUIDs_.begin(), gems->gemUIDs_.end(), weapon->SlotGemUID.begin());
  RecvProtocolData(gems);
}

// --- The depot

Request Send_ReqAddSlotInWpnDepot(int32_t addCnt, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqAddSlotInWpnDepot>(static_cast<uint8_t>(addCnt), callback,
                                                              &IWeaponsOffline::Proc_ReqAddSlotInWpnDepot);
}
void RecvAckAddSlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotSlotAdd>& slots) {
  account().ApplyPktInfoMaterItemGoods(slots->comsume_);
  // maxCnt_ replaces the slot count and isn't added to it.
  account().WeaponArmoryData->ArmorySlotCnt = slots->value_.maxCnt_;
  RecvProtocolData(slots);
}

Request Send_ReqApplySlotInWpnDepot(int64_t originUID, int64_t weaponUUID,
                                    const OnReceiveCallBack& callback) {
  // A copy, so the account's depot stays as it is until the answer.
  Requests::Uids weapons = account().WeaponArmoryData->ArmoryWeaponUIDList;
  // The erase is also the test: a chosen weapon found in the depot is taken out, and that is all.
  // Otherwise originUID goes and the chosen one joins at the end. With 11 and 12 in the depot,
  // choosing 12 leaves 11; 13 for 11 gives 12, 13; 13 for 0 gives 11, 12, 13.
  if (std::erase(weapons, weaponUUID) == 0 && originUID != weaponUUID) {
    std::erase(weapons, originUID);
    weapons.push_back(weaponUUID);
  }
  PktInfoWpnDepotApply depot;
  // The whole new list is sent, not the change.
  for (const int64_t uid : weapons) depot.slots_.emplace_back().wnpUID_ = static_cast<uint64_t>(uid);
  return AskConnectedOrDevice<Requests::ReqApplySlotInWpnDepot>(
      depot, callback, &IWeaponsOffline::Proc_ReqApplySlotInWpnDepot, weapons);
}
void RecvAckApplySlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotApply>& depot) {
  account().WeaponArmoryData->SetWeaponArmorySlot(*depot);
  RecvProtocolData(depot);
}
