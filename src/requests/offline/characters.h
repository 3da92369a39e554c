#pragma once
// ICharactersOffline: what the device answers about characters and their skills, costumes and weapons.

#include "requests/offline/OfflineFamily.h"
#include "state/records/equipment.h"

class ICharactersOffline : public OfflineFamily {
 public:
  virtual void AddChar(int32_t /*tableid*/, int64_t /*charuid: -1 for the next free one*/) {}
  virtual void Proc_LobbyChars(const Uids& /*charuids: the main character first*/, const Done&) {}
  virtual void Proc_CharGardeUpRequest(int64_t /*charuid*/, const Done&) {}
  virtual void Proc_GivePresentChar(int64_t /*charuid*/, const SharedList<ItemData>& /*presents*/,
                                    const Done&) {}
  virtual void Proc_CharSkillPassiveLevelUp(int64_t /*charuid*/, int32_t /*skillid*/, const Done&) {}
  virtual void Proc_CharSkillUpdate(int64_t /*charuid*/, const Ids& /*skills*/, const Done&) {}
  virtual void Proc_ReqLvUpUserSkill(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqResetUserSkill(const Done&) {}
  virtual void Proc_ReqResetSecretCntChar(const Uids&, const Done&) {}
  virtual void Proc_CharCostumeEquip(int64_t /*charuid*/, int32_t /*costumeid*/, int32_t /*costumecolor*/,
                                     int32_t /*costumeflag*/, const Done&) {}
  // Dyeing. The answers have their records, as a server's.
  virtual void Proc_ReqCostumeDyeingLock(int32_t /*costumeid*/, uint8_t /*locks*/, const Done&) {}
  virtual void Proc_ReqRandomCostumeDyeing(int32_t /*costumeid*/, const Done&) {}
  virtual void Proc_ReqUserCostumeColor(int32_t /*costumeid*/, const Done&) {}
  virtual void Proc_ReqSetCostumeDyeing(const Ids& /*choices: of each part, -1 for none*/, const Done&) {}
  virtual void Proc_WeaponCharEquip(int64_t /*charuid*/, int64_t /*mainWeaponUID*/, int64_t /*subWeaponUID*/,
                                    int32_t /*mainSkinTID*/, int32_t /*subSkinTID*/, const Done&) {}
};
