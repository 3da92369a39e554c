/*
 * Shows a weapon's skill and its places for gems on whatever widgets a screen has, and answers a
 * touch on such a place. How many places are open depends on the weapon's grade and wake.
 * `ShowGemSlots` hides the buttons of places that the weapon can never have, and `ChooseGem`
 * counts on that, as it compares the place with the open ones only.
 */
#include "lobby/inventory/weapon_details.h"

#include "core/FLocalizeString.h"
#include "core/widgets/label_places.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/gem_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

void ShowWeaponSkill(const WeaponData& weapon, const WeaponSkillWidgets& widgets) {
  constexpr int32_t kPerBubble = 100;
  const GameTable::Weapon::Param& row = *weapon.TableData;
  const bool has = row.SkillEffectName >= 1;
  // A weapon without a skill has its texts emptied, so that a reused screen doesn't keep those of
  // the last weapon.
  FLocalizeString::SetLabel(widgets.name, has ? row.SkillEffectName : 0);
  FLocalizeString::SetLabel(widgets.description,
                            has ? GameSupport::GetWeaponSkillDesc(row, weapon.SkillLv) : "");
  FLocalizeString::SetLabel(
      widgets.level, has ? GameSupport::GetLevelText(toNumber(eTEXTID::SKILL_LEVEL_TEXT), weapon.SkillLv,
                                                     GameSupport::GetMaxSkillLevelWeapon())
                         : "");
  // Has to follow the new name, as the level stands behind it.
  PlaceBehind(widgets.level, widgets.name);
  setActive(widgets.pointsIcon, row.UseSP >= 1);
  setActive(widgets.points, row.UseSP >= 1);
  // Whole bubbles only: a cost of 300 shows 3.
  FLocalizeString::SetLabel(widgets.points, eTEXTID::STACK_COUNT_TXT, row.UseSP / kPerBubble);
}

void ShowGemSlots(const WeaponData* weapon, const GemSlotWidgets& widgets) {
  constexpr int32_t kFullyAwake = 2;
  // Without a weapon both numbers are 0, which hides every button, lock and gem below.
  const auto open = weapon ? GameSupport::GetWeaponGradeSlotCount(weapon->TableData->Grade, weapon->Wake) : 0;
  const auto most = weapon ? GameSupport::GetWeaponGradeSlotCount(weapon->TableData->Grade, kFullyAwake) : 0;
  for (size_t i = 0; i < widgets.buttons.size(); ++i) {
    const auto place = static_cast<int32_t>(i);
    setActive(widgets.buttons[i], place < most);
    // With 1 place open of 3, place 0 is free, 1 and 2 show locks, and a button for place 3 is
    // hidden.
    if (i < widgets.locks.size()) setActive(widgets.locks[i], place < most && place >= open);
    // An empty place has no gem data, so its picture is hidden below. The list of gems may be
    // shorter than the row of buttons.
    const auto gem = weapon && place < most && i < weapon->SlotGemUID.size()
                         ? account().GetGemData(weapon->SlotGemUID[i])
                         : nullptr;
    if (i >= widgets.gems.size()) continue;
    setActive(widgets.gems[i], gem != nullptr);
    if (gem && widgets.gems[i])
      widgets.gems[i]->setTexture(GameSupport::LoadIcon("Icon/Item/" + gem->TableData->Icon));
  }
}

void ChooseGem(const WeaponData& weapon, int32_t place, bool needsGem) {
  constexpr int32_t kNoGem = 1597, kNextWake = 3114, kLastWake = 3115;
  const int32_t open = GameSupport::GetWeaponGradeSlotCount(weapon.TableData->Grade, weapon.Wake);
  // Each further wake is taken to open one place. With 1 open, place 0 goes on to the gems, place
  // 1 tells of the next wake, place 2 of the last, and anything beyond is ignored.
  if (place == open) return MessageToastPopup::Show(kNextWake);
  if (place == open + 1) return MessageToastPopup::Show(kLastWake);
  if (place > open) return;
  if (needsGem && GameSupport::IsWeaponEquipGemCount(weapon.WeaponUID) <= 0)
    return MessageToastPopup::Show(kNoGem);
  // The popup is told the weapon and the place through `UIValue`, so both are set before it opens.
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(weapon.WeaponUID);
  UIValue::Instance()->SetValue<EParamType::WeaponGemIndex>(place);
  LobbyUIManager::Instance()->ShowUI("WeaponGemSeletePopup");
}
