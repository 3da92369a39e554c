#pragma once
// Textures of what the account has.

#include <cstdint>

#include "engine/render/texture.h"

namespace GameSupport {

engine::Texture* GetUserMarkIconTexture(int32_t markTID);  // null for no such mark
engine::Texture* GetUserMarkIconTexture();                 // the account's own

}  // namespace GameSupport
