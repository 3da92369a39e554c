// The armory, where weapons hang for all heroes.

#include "economy/armory.h"

#include "offline/NetLocalSvr.h"

void NetLocalSvr::PersistArmory(Saved& saved) {
  // The list functions of Saved want shared records with a Persist of their own, so each bare uid
  // is wrapped in one.
  struct KeptWeapon {
    int64_t uid = 0;
    void Persist(Saved& kept, int32_t n) { kept("Armory_WeaponUID_", n, uid); }
  };
  WeaponArmoryData& armory = *account().WeaponArmoryData;
  SharedList<KeptWeapon> weapons;
  for (const int64_t uid : armory.ArmoryWeaponUIDList)
    weapons.push_back(std::make_shared<KeptWeapon>(KeptWeapon{uid}));
  saved("Armory_Hooks", armory.ArmorySlotCnt);
  saved.list("ArmoryList_Count", weapons);
  // Rebuilt in both directions; after saving, this gives back the same uids in the same order.
  armory.ArmoryWeaponUIDList.clear();
  for (const auto& weapon : weapons) armory.ArmoryWeaponUIDList.push_back(weapon->uid);
}

void NetLocalSvr::Proc_ReqAddSlotInWpnDepot(const Done& done) {
  int32_t& hooks = account().WeaponArmoryData->ArmorySlotCnt;
  const auto deal =
      economy::OpenNextHook(Rows(), hooks, static_cast<int32_t>(account().WeaponBookList.size()));
  Rewards nothing;
  // The hook is counted only once the deal has gone through.
  if (!deal || !Close(*deal, nothing)) return done(1, nullptr);
  ++hooks;
  Save(done);
}

void NetLocalSvr::Proc_ReqApplySlotInWpnDepot(const Uids& weapons, const Done& done) {
  WeaponArmoryData& armory = *account().WeaponArmoryData;
  // Table ids, not uids, since CanHang judges by the kinds of weapons and the open hooks.
  std::vector<int32_t> kinds;
  for (const int64_t uid : weapons) {
    const auto weapon = account().GetWeaponData(uid);
    if (!weapon) return done(1, nullptr);
    kinds.push_back(weapon->TableID);
  }
  if (!economy::CanHang(armory.ArmorySlotCnt, kinds)) return done(1, nullptr);
  // The whole list is replaced, so a weapon that isn't named comes off the wall. A refusal above
  // leaves the old list untouched.
  armory.ArmoryWeaponUIDList = weapons;
  Save(done);
}
