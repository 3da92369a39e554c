#pragma once
// IWeaponsOffline: what the device answers about weapons and the gems in them.

#include "requests/offline/OfflineFamily.h"

class IWeaponsOffline : public OfflineFamily {
 public:
  virtual void Proc_WeaponSell(const Uids&, const Done&) {}
  virtual void Proc_WeaponLock(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpWeapon(int64_t /*weaponuid*/, bool /*bmatitem*/, const Uids& /*matlist*/,
                                  const Materials& /*matitemlist*/, const Done&) {}
  virtual void Proc_ReqWakeWeapon(int64_t /*weaponuid*/, const Done&) {}
  virtual void Proc_ReqEnchantWeapon(int64_t /*weaponuid*/, const Done&) {}
  virtual void Proc_ReqSkillLvUpWeapon(int64_t /*weaponuid*/, int32_t /*mattype*/, int64_t /*matuid*/,
                                       const Done&) {}
  virtual void Proc_GemWeaponEquip(int64_t /*weaponuid*/, const Uids& /*gemlist*/, const Ids& /*slotlist*/,
                                   const Done&) {}
  // --- The armory, where weapons hang for all heroes
  virtual void Proc_ReqAddSlotInWpnDepot(const Done&) {}
  virtual void Proc_ReqApplySlotInWpnDepot(const Uids& /*weapons: all that hang there then*/, const Done&) {}
};
