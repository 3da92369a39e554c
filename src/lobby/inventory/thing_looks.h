#pragma once
// How things that can be owned look in cells, by their rows in the tables. A row that is missing has no look.

#include <optional>
#include <string>

#include "assets/tables/game_table.h"
#include "engine/render/texture.h"

struct ThingLook {
  std::string frame, background;  // sprites; empty: as the cell has it
  std::string count;
  engine::Texture* icon = nullptr;
  std::string iconSprite;  // in place of the icon
  int32_t grade = 0;       // 0: not shown
  int32_t cardType = 0;
  bool isInactive = false;  // the player has it already, or can't use it
};
using ThingLookOrNone = std::optional<ThingLook>;

ThingLookOrNone LookOf(const GameTable::Character::Param* character);
ThingLookOrNone LookOf(const GameTable::Costume::Param* costume);
ThingLookOrNone LookOf(const GameTable::Weapon::Param* weapon, int32_t level = 1);
ThingLookOrNone LookOf(const GameTable::Card::Param* card, int32_t level = 1);
ThingLookOrNone LookOf(const GameTable::Gem::Param* gem, int32_t level = 1);
ThingLookOrNone LookOf(const GameTable::Item::Param* item, int32_t count);
ThingLookOrNone LookOf(const GameTable::UserMark::Param* mark);
ThingLookOrNone LookOf(const GameTable::BadgeOpt::Param* badge);
ThingLookOrNone LookOf(const GameTable::LobbyTheme::Param* theme);
ThingLookOrNone LookOf(const GameTable::LobbyAnimation::Param* animation, int32_t count);

std::string LevelText(int32_t level);
std::string CountText(int64_t count);
