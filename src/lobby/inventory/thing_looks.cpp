/*
 * Turns table rows into the sprites, texts and icons that a cell shows. Each `LookOf` answers a
 * missing row with no look, so callers can pass on the result of a lookup unchecked. Weapons and
 * cards share `equipment`, gems and items share `framed`, and the rest fill in a `ThingLook`
 * themselves. Fields that aren't named keep their defaults, such as an empty count or a grade of
 * 0. For things that can be had only once, the account decides whether the cell is inactive.
 */
#include "lobby/inventory/thing_looks.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "state/GameInfo.h"

using GameSupport::LoadIcon;

static constexpr const char* kPlainFrame = "goodsfrm_1";
static constexpr const char* kPlainBackground = "goodsbgSlot_1";

std::string LevelText(int32_t level) {
  return FLocalizeString::Instance()->GetText(eTEXTID::LEVEL_TEXT, level);
}

std::string CountText(int64_t count) {
  return FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT, count);
}

// Characters and costumes share these icons: the file is named by the character's icon and the
// costume's ID.
static Texture* characterIcon(const GameTable::Character::Param& character, int32_t costume) {
  return LoadIcon(fillIn("Icon/Char/MainSlot/MainSlot_{0}_{1}.png", character.Icon, costume));
}

ThingLookOrNone LookOf(const GameTable::Character::Param* character) {
  // Sets the background alone, giving "itembgSlot_weapon_4" for every character; `grade` in the
  // look stays 0, so no grade is shown.
  constexpr int32_t kGrade = 4;
  if (!character) return {};
  // The character is drawn in its first costume, whatever the player has it wear, and is inactive
  // once owned.
  return ThingLook{.frame = kPlainFrame,
                   .background = fillIn("itembgSlot_weapon_{0}", kGrade),
                   .icon = characterIcon(*character, character->InitCostume),
                   .isInactive = account().GetCharDataByTableID(character->ID) != nullptr};
}

ThingLookOrNone LookOf(const GameTable::Costume::Param* costume) {
  if (!costume) return {};
  const auto* character = Rows().FindCharacter(costume->CharacterID);
  // Inactive for two opposite reasons: the character who would wear it isn't owned yet, or the
  // costume is owned already. If the character's row is missing the look still comes, without an
  // icon.
  return ThingLook{.frame = kPlainFrame,
                   .background = fillIn("itembgSlot_{0}", costume->Grade),
                   .icon = character ? characterIcon(*character, costume->ID) : nullptr,
                   .isInactive = !account().GetCharDataByTableID(costume->CharacterID) ||
                                 account().HasCostume(costume->ID)};
}

// Grade 3 gives "itemfrm_weapon_3" and "itembgSlot_weapon_3". `icon` has to bring its file
// extension along, as nothing is added to it here.
static ThingLook equipment(int32_t grade, const std::string& icon, int32_t level) {
  return {.frame = fillIn("itemfrm_weapon_{0}", grade),
          .background = fillIn("itembgSlot_weapon_{0}", grade),
          .count = LevelText(level),
          .icon = LoadIcon("Icon/Item/" + icon),
          .grade = grade};
}

ThingLookOrNone LookOf(const GameTable::Weapon::Param* weapon, int32_t level) {
  if (!weapon) return {};
  return equipment(weapon->Grade, weapon->Icon, level);
}

ThingLookOrNone LookOf(const GameTable::Card::Param* card, int32_t level) {
  if (!card) return {};
  // Unlike a weapon's, a card's icon is completed with ".png" here. The null check has to come
  // first, since the arguments already read the row.
  ThingLook look = equipment(card->Grade, card->Icon + ".png", level);
  look.cardType = card->Type;
  return look;
}

// Fits any row with a `Grade` and an `Icon`. The caller makes the count, because a gem shows its
// level there and an item its number. The grade goes into the sprite names only, so the look's own
// `grade` stays 0.
template <class Row>
static ThingLookOrNone framed(const Row* row, const std::string& count) {
  if (!row) return {};
  return ThingLook{.frame = fillIn("itemfrm_{0}", row->Grade),
                   .background = fillIn("itembgSlot_{0}", row->Grade),
                   .count = count,
                   .icon = LoadIcon("Icon/Item/" + row->Icon)};
}
ThingLookOrNone LookOf(const GameTable::Gem::Param* gem, int32_t level) {
  return framed(gem, LevelText(level));
}
ThingLookOrNone LookOf(const GameTable::Item::Param* item, int32_t count) {
  return framed(item, CountText(count));
}

ThingLookOrNone LookOf(const GameTable::UserMark::Param* mark) {
  if (!mark) return {};
  return ThingLook{.frame = kPlainFrame,
                   .background = kPlainBackground,
                   .icon = GameSupport::GetUserMarkIconTexture(mark->ID),
                   .isInactive = account().IsUserMark(mark->ID)};
}

ThingLookOrNone LookOf(const GameTable::BadgeOpt::Param* badge) {
  if (!badge) return {};
  // The row describes an option and no owned badge, so the level shown is always 0.
  return ThingLook{.frame = kPlainFrame,
                   .background = kPlainBackground,
                   .count = LevelText(0),
                   .icon = GameSupport::GetBadgeIcon(badge)};
}

ThingLookOrNone LookOf(const GameTable::LobbyTheme::Param* theme) {
  if (!theme) return {};
  const auto& owned = account().UserLobbyThemeList;
  // The background is left empty, so the cell keeps its own.
  return ThingLook{.frame = kPlainFrame,
                   .icon = LoadIcon("Icon/" + theme->Icon),
                   .isInactive = std::find(owned.begin(), owned.end(), theme->ID) != owned.end()};
}

ThingLookOrNone LookOf(const GameTable::LobbyAnimation::Param* animation, int32_t count) {
  if (!animation) return {};
  // The icon is named as a sprite here, so no texture is loaded and `icon` stays null.
  return ThingLook{.frame = kPlainFrame,
                   .background = kPlainBackground,
                   .count = CountText(count),
                   .iconSprite = animation->Icon};
}
