// Weapons.

#include "assets/config/game_config.h"
#include "offline/materials.h"
#include "rules/requirements.h"
#include "rules/weapon_growth.h"

using namespace GameSupport;

namespace {

// What the shared growth functions need to know of weapons. The methods below hand it on, so sale,
// level and skill go by the same rules.
const MaterialRules<WeaponData> kWeapons{GrowthOf<WeaponData>(), &NetLocalSvr::DelWeapon,
                                         eMISSIONTYPE::WM_Con_WpnUpgrade};

}  // namespace

void NetLocalSvr::Proc_WeaponSell(const Uids& uids, const Done& done) {
  const SharedList<WeaponData> weapons = FindAll(kWeapons.growth.find, uids);
  // The sale is judged as a whole before anything is sold, and the caller gets the reason as its
  // result.
  const int32_t refusal = RefusalOfSale(weapons);
  if (refusal != 0) return done(refusal, nullptr);
  Sell(weapons, uids, kWeapons.use);
  Save(done);
}

void NetLocalSvr::Proc_WeaponLock(const Uids& uids, const Flags& locks, const Done& done) {
  if (!SetLocks(FindAll(kWeapons.growth.find, uids), locks)) return done(1, nullptr);
  Save(done);
}

void NetLocalSvr::Proc_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Uids& matlist,
                                     const Materials& matitemlist, const Done& done) {
  const auto weapon = account().GetWeaponData(weaponuid);
  // A missing weapon leaves the book null too, so the one test of the book below also guards each
  // use of *weapon.
  const auto book = weapon ? account().GetWeaponBookData(weapon->TableID) : nullptr;
  // Raise() stands last because it changes things: it runs only when the weapon exists and has
  // levels left.
  if (!book || IsMaxLevelWeapon(*weapon) || !Raise(kWeapons, *weapon, bmatitem, matlist, matitemlist))
    return done(1, nullptr);
  // The level is asked again here, since Raise() may just have brought it to the maximum.
  if (IsMaxWakeWeapon(*weapon) && IsMaxLevelWeapon(*weapon)) book->DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  Save(done);
}

void NetLocalSvr::Proc_ReqWakeWeapon(int64_t weaponuid, const Done& done) {
  const auto weapon = account().GetWeaponData(weaponuid);
  if (!weapon || !weapon->TableData || !IsMaxLevelWeapon(*weapon) || IsMaxWakeWeapon(*weapon))
    return done(1, nullptr);
  // The price goes by the wake before Awaken(), while the book further down is told the wake after
  // it.
  const auto* price = requirementAt(weapon->TableData->WakeReqGroup, weapon->Wake);
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  Awaken(*weapon);
  NoteAwakening(account().GetWeaponBookData(weapon->TableID).get(), weapon->Wake);
  Save(done);
}

void NetLocalSvr::Proc_ReqEnchantWeapon(int64_t weaponuid, const Done& done) {
  SaveWith(Enchant<PktInfoWeaponGrow>(account().GetWeaponData(weaponuid).get(), weaponuid), done);
}

void NetLocalSvr::Proc_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid,
                                          const Done& done) {
  const auto weapon = account().GetWeaponData(weaponuid);
  // RaiseSkill() is reached only below the maximum, and its own refusal ends the request unsaved.
  if (!weapon || IsMaxSkillLevelWeapon(weapon->SkillLv) ||
      !RaiseSkill(kWeapons, *weapon, mattype, matuid, CurrentGameConfig().WeaponMaxSkillLevel))
    return done(1, nullptr);
  Save(done);
}

// Only as many of the slots as the weapon has open are set. A gem leaves the slot where it was.
void NetLocalSvr::Proc_GemWeaponEquip(int64_t weaponuid, const Uids& gemlist, const Ids& slotlist,
                                      const Done& done) {
  const auto weapon = account().GetWeaponData(weaponuid);
  if (!weapon || gemlist.size() != slotlist.size()) return done(1, nullptr);
  const int32_t grade = weapon->TableData ? weapon->TableData->Grade : 0;
  // A negative count is lifted to 0 before the cast, which would otherwise make it huge. With 2
  // slots open and 3 gems sent, the first 2 entries count.
  const size_t open = std::min(static_cast<size_t>(std::max(GetWeaponGradeSlotCount(grade, weapon->Wake), 0)),
                               gemlist.size());
  // All entries are checked before the first is set, so a refusal leaves every gem in its place.
  // Gem 0 is allowed and empties the slot.
  for (size_t i = 0; i < open; ++i)
    if ((gemlist[i] != 0 && !account().GetGemData(gemlist[i])) || slotlist[i] < 0 ||
        slotlist[i] >= std::ssize(weapon->SlotGemUID))
      return done(1, nullptr);

  for (size_t i = 0; i < open; ++i) {
    // The gem is taken out of every weapon, this one included, so it never sits in two slots.
    // Slots holding 7 and 9 that are sent 9 and 7 become 7, 0, then 9, 0, then 9, 7.
    if (gemlist[i] != 0)
      for (const Shared<WeaponData>& other : account().WeaponList)
        std::replace(other->SlotGemUID.begin(), other->SlotGemUID.end(), gemlist[i], int64_t{0});
    weapon->SlotGemUID[slotlist[i]] = gemlist[i];
  }
  Save(done);
}
