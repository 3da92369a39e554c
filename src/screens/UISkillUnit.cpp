/*
 * Fills the badge from a skill's table row: its icon names the plate's sprite, and its command
 * index picks the hint to show.
 */
#include "screens/UISkillUnit.h"

#include "core/FLocalizeAtlas.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(UISkillUnit)

void UISkillUnit::UpdateSlot(const ::GameTable::CharacterSkillPassive::Param& skill) {
  if (kTitleSpr) {
    kTitleSpr->setSpriteName(skill.Icon);
    if (auto* localized = kTitleSpr->get<FLocalizeSprite>()) localized->OnLocalize();
    kTitleSpr->makeNaturalSize();
  }
  // An index outside the list hides every hint.
  for (int32_t i = 0; i < std::ssize(kCommands); ++i)
    Utility::SetActive(kCommands[static_cast<size_t>(i)], i == skill.CommandIndex);
}
