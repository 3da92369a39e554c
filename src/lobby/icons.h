#pragma once
// Textures of what the account has or can get. Null for what has no row in its table.

#include <cstdint>
#include <string>

#include "assets/tables/game_table.h"
#include "engine/render/texture.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

namespace GameSupport {

engine::Texture* LoadIcon(const std::string& path);  // from the bundle of icons

// As large as a screen; fully grown ones have a second one.
engine::Texture* GetCardPicture(const GameTable::Card::Param& card, bool isFullyGrown);

// The small one in a place for a card, on the colour of its grade; both are hidden without a card.
void ShowCardIn(engine::Picture* picture, engine::Sprite* grade, const GameTable::Card::Param* card);

engine::Texture* GetUserMarkIconTexture(int32_t markTID);
engine::Texture* GetUserMarkIconTexture();  // the account's own

engine::Texture* GetBadgeIcon(const GameTable::BadgeOpt::Param* badge);
engine::Texture* GetBadgeIcon(const Shared<BadgeData>& badge);  // looks like its first option

}  // namespace GameSupport
