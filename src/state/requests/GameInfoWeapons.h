#pragma once
// Requests on weapons and the weapon depot.

#include "state/requests/GameInfoItems.h"

class GameInfoWeapons : public GameInfoItems {
 public:
  Request Send_ReqSellWeaponList(const Uids& uidlist, const OnReceiveCallBack& callback);
  Request Send_ReqSetLockWeaponList(const Uids& weaponuidlist, const Flags& locklist,
                                    const OnReceiveCallBack& callback);

  // --- Growth, by weapons and items
  Request Send_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Uids& matlist,
                             const Materials& matitemlist, const OnReceiveCallBack& callback);
  Request Send_ReqWakeWeapon(int64_t weaponuid, const OnReceiveCallBack& callback);
  Request Send_ReqEnchantWeapon(int64_t TargetUID, const OnReceiveCallBack& callback);
  Request Send_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid,
                                  const OnReceiveCallBack& callback);  // mattype 0: an item, else a weapon

  // Screens edit the weapon's SlotGemUID: that is what is sent.
  Request Send_ReqApplyGemInWeapon(int64_t weaponuid, const Uids& gemlist, const Ids& slotlist,
                                   const OnReceiveCallBack& callback);

  // --- The depot. originUID is the weapon whose place is edited, 0 for a free one; the weapon that was
  // chosen comes there, or goes when the depot held it.
  Request Send_ReqAddSlotInWpnDepot(int32_t addCnt, const OnReceiveCallBack& callback);
  Request Send_ReqApplySlotInWpnDepot(int64_t originUID, int64_t weaponUUID,
                                      const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckSellWeapon(const std::shared_ptr<PktInfoWeaponSell>& sale);
  void RecvAckSetLockWeapon(const std::shared_ptr<PktInfoWeaponLock>& locks);
  void RecvAckLvUpWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
  void RecvAckWakeWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
  void RecvAckEnchantWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
  void RecvAckSkillLvUpWeapon(const std::shared_ptr<PktInfoWeaponGrow>& grown) { ApplyWeaponGrow(grown); }
  void RecvAckApplyGemInWeapon(const std::shared_ptr<PktInfoWeaponSlotGem>& gems);
  void RecvAckAddSlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotSlotAdd>& slots);
  void RecvAckApplySlotInWpnDepot(const std::shared_ptr<PktInfoWpnDepotApply>& depot);

 private:
  void ApplyWeaponGrow(const std::shared_ptr<PktInfoWeaponGrow>& grown);
};
