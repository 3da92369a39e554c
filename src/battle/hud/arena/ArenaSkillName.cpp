/*
 * Puts a skill's name on the ribbon and takes it away after a moment. SetFighter loads the
 * pictures of supporter and weapon, and Show only looks at whether they are there, so it has to be
 * called first and again when the weapon changes. The HideSkillName routine times the ribbon.
 */
#include "battle/hud/arena/ArenaSkillName.h"

#include "battle/buffs/options/option_sources.h"
#include "battle/hud/hero_part.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(ArenaSkillName)

static constexpr Color kColours[] = {{0.945f, 0, 0, 1}, {0.968f, 0, 1, 1}, {0.988f, 0.697f, 0.078f, 1}};

void ArenaSkillName::SetFighter(const Player& fighter) {
  const auto* card =
      fighter.boSupporter && fighter.boSupporter->data ? fighter.boSupporter->data->TableData : nullptr;
  const WeaponData* weapon = fighter.GetCurrentWeaponDataOrNull();
  showIcon(TexSupporter, card ? "Icon/Item/" + card->Icon : "");
  showIcon(TexWeapon, weapon && weapon->TableData ? "Icon/Set/Set_" + weapon->TableData->Icon : "");
}

void ArenaSkillName::Show(const std::string& name, eSkillNameType type) {
  using enum eSkillNameType;
  const bool isCharacter = type == Character;
  FLocalizeString::SetLabel(isCharacter ? LbCharSkillName : LbSkillName, name);
  setActive(LbCharSkillName, isCharacter);
  setActive(LbSkillName, !isCharacter);
  // A picture that could not be loaded, or that the fighter lacks, leaves its icon hidden and not
  // as an empty frame.
  Utility::SetActive(IconSupporterObj, type == Supporter && TexSupporter && TexSupporter->texture());
  Utility::SetActive(IconWeaponObj, type == Weapon && TexWeapon && TexWeapon->texture());
  // The type is the index, so the order of kColours has to match the enum, and a new type needs a
  // colour.
  if (SprSkillName) SprSkillName->setColor(kColours[toNumber(type)]);
  // Starting anew keeps the wait of an earlier name from taking this one away too soon.
  restart("HideSkillName", HideSkillName());
}

Routine ArenaSkillName::HideSkillName() {
  constexpr float kRead = 1;  // seconds
  if (!AniSkillName) co_return;
  setActive(AniSkillName, true);
  AniSkillName->play(0);
  co_await seconds(kRead);
  AniSkillName->play(1);
  // Waits for the clip's whole length; switched off earlier, the ribbon would vanish midway.
  co_await seconds(AniSkillName->length(1));
  setActive(AniSkillName, false);
}

void ArenaSkillName::Hide() {
  // Stopped first, so the routine doesn't go on to play clips on a hidden ribbon.
  stop("HideSkillName");
  setActive(AniSkillName, false);
}
