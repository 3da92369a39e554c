/*
 * Fills the popup of a weapon from the record that the board names, and has the stage build the
 * same weapon. Read keeps the record in weapon_; ShowThing, FindPlaces and Use then read it
 * without a check, so they need a Read that returned true. The stage is served apart from them by
 * a delayed call, which InitComponent starts and onHidden takes back. Sockets, skill level and the
 * wake mark appear only where IsOwn holds.
 */
#include "lobby/inventory/info/UIWeaponInfoPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/inventory/weapon_details.h"
#include "rules/combat_stats.h"
#include "rules/growth_checks.h"

REGISTER_CLASS(UIWeaponInfoPopup)
SCREEN_LAYOUT(UIWeaponInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- On the stage

// A moment later, so that leafing through many weapons builds the last one only.
void UIWeaponInfoPopup::InitComponent() {
  constexpr float kDelay = 0.1f;
  Super::InitComponent();
  // Each InitComponent starts the wait anew. Without this, every weapon passed within 0.1 seconds
  // would still get its own call.
  cancelLater(&UIWeaponInfoPopup::InvokeShowWeapon);
  callLater(&UIWeaponInfoPopup::InvokeShowWeapon, kDelay);
}

void UIWeaponInfoPopup::onHidden() {
  Super::onHidden();
  cancelLater(&UIWeaponInfoPopup::InvokeShowWeapon);  // the stage is another screen's now
}

void UIWeaponInfoPopup::InvokeShowWeapon() {
  auto* stage = RenderTargetWeapon::Instance();
  // The wait can end in a scene that has no stage, or before anything was read; the picture is
  // then left alone.
  if (!stage || !weapon_) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetWeapon(weapon_->TableID, weapon_->WeaponUID, true);
}

// --- What it shows

bool UIWeaponInfoPopup::Read() {
  weapon_ = OnBoard<WeaponData, EParamType::WeaponUID>();
  return weapon_ != nullptr;
}

void UIWeaponInfoPopup::ShowThing() {
  constexpr int32_t kBelongsTo = 1514;
  const WeaponData& weapon = *weapon_;
  const GameTable::Weapon::Param& row = *weapon.TableData;
  ShowGrowth(weapon);
  setActive(kWidgets->kWakeSpr, IsOwn());
  setActive(kWidgets->kDecompositionBtn, IsOwn() && row.Decomposable == 1);

  const auto* hero = Rows().FindCharacter(row.CharacterID);
  setActive(kCharLabel, hero != nullptr);
  if (hero)
    FLocalizeString::SetLabel(kCharLabel, kBelongsTo, FLocalizeString::Instance()->GetText(hero->Name));

  // Both rules take the same five values in the same order, so one lambda serves both lines and a
  // layout may lack either.
  const auto stat = [&](UIStatusUnit* line, int32_t name, auto valueOf) {
    if (line)
      line->InitStatusUnit(name, valueOf(weapon.Level, weapon.Wake, weapon.SkillLv, weapon.EnchantLv, row));
  };
  stat(kWidgets->kFirstStat, toNumber(eTEXTID::STAT_ATTACK), GameSupport::GetWeaponATK);
  stat(kWidgets->kSecondStat, toNumber(eTEXTID::STAT_CRITICAL), GameSupport::GetWeaponCRI);

  ShowWeaponSkill(weapon, {kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel});
  setActive(kSkillLevelLabel, IsOwn());
  Utility::SetActive(kSocket, IsOwn());
  ShowGemSlots(IsOwn() ? &weapon : nullptr, {kGemSlotLockList, kGemTexList, kGemChangeBtnList});
}

ThingInfoPopup::Places UIWeaponInfoPopup::FindPlaces() const {
  return {.hero = account().GetEquipWeaponCharData(weapon_->WeaponUID),
          .facility = account().GetEquipWeaponFacilityData(weapon_->WeaponUID),
          .isInArmory = GameSupport::GetEquipWeaponDepot(weapon_->WeaponUID)};
}

void UIWeaponInfoPopup::OnClick_GemChangeBtn(int32_t index) {
  // Hiding the sockets is not relied on: ChooseGem gets a reference, so weapon_ must exist here.
  if (weapon_ && IsOwn()) ChooseGem(*weapon_, index, true);
}
