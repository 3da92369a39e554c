#pragma once
// Requests on weapons and the weapon depot.

#include "requests/Request.h"

Request Send_ReqSellWeaponList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback);
Request Send_ReqSetLockWeaponList(const Requests::Uids& weaponuidlist, const Requests::Flags& locklist,
                                  const OnReceiveCallBack& callback);

// --- Growth, by weapons and items
Request Send_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Requests::Uids& matlist,
                           const Requests::Materials& matitemlist, const OnReceiveCallBack& callback);
Request Send_ReqWakeWeapon(int64_t weaponuid, const OnReceiveCallBack& callback);
Request Send_ReqEnchantWeapon(int64_t TargetUID, const OnReceiveCallBack& callback);
Request Send_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid,
                                const OnReceiveCallBack& callback);  // mattype 0: an item, else a weapon

// Screens edit the weapon's SlotGemUID: that is what is sent.
Request Send_ReqApplyGemInWeapon(int64_t weaponuid, const Requests::Uids& gemlist,
                                 const Requests::Ids& slotlist, const OnReceiveCallBack& callback);

// --- The depot. originUID is the weapon whose place is edited, 0 for a free one; the weapon that was
// chosen comes there, or goes when the depot held it.
Request Send_ReqAddSlotInWpnDepot(int32_t addCnt, const OnReceiveCallBack& callback);
Request Send_ReqApplySlotInWpnDepot(int64_t originUID, int64_t weaponUUID, const OnReceiveCallBack& callback);
