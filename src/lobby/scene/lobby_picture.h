#pragma once
// Whether home lies before a picture that the player took in a room, in place of a theme.

#include "core/prelude.h"
#include "engine/store/settings.h"

namespace lobby_picture {

inline constexpr std::string_view kSetting = "LobbyBGWithScreenShot";

inline bool IsChosen() { return lowerCase(settings::getText(kSetting)) == "true"; }
inline void Choose(bool isChosen) { settings::setText(kSetting, isChosen ? "true" : "false"); }

}  // namespace lobby_picture
