#pragma once
// Links that lead through the lobby. Banners, the places where an item can be found, campaigns and facilities
// name a screen by texts:
//
//   kind      screen              first                       second
//   UIPANEL   an ePANELTYPE       tab, stage, event or place  a stage of the event, or a popup
//   UIPOPUP   a screen            tab                         -
//   WEBVIEW   a title's text id   address                     -
//
// Places and tabs count from 1. A link that leads nowhere does nothing; a player who may not go there yet is
// told why and stays.

#include <string>
#include <string_view>

#include "core/LayerHook.h"
#include "core/enums/screens.h"
#include "core/prelude.h"

namespace GameSupport {

void MoveUI(const std::string& strtype, const std::string& strvalue1, const std::string& strvalue2,
            const std::string& strvalue3 = "");
eUIMOVEFUNCTIONTYPE GetGannerFunctionType(std::string_view subject);  // by name; else NONE

void GoToFacility();  // through the door, to the one that stands on the board; without one to the hall

// --- May the player go there? If not, it is told why.
bool IsLockArena();  // a season must have been begun
bool IsLockArenaTower();
bool IsEventOpen(int32_t eventId);  // at least for what can be spent there

void IsShowBannerPopup(bool bnotice);  // shows what the server advertises at a login, if there is something

inline HOOK(void(bool bnotice), ShowBannerPopup);  // for a popup of advertisements, which there isn't

}  // namespace GameSupport
