#pragma once
// Web pages that the game opens: in its own screen, or in the system's browser.

#include <string>

#include "core/LayerHook.h"
#include "core/prelude.h"

namespace GameSupport {

void OpenWebView(const std::string& title, const std::string& address);  // nothing but http and https
std::string GetServiceTypeWebAddr(
    const std::string& address);  // of the player's language, where pages have some
// The notice of the move to another server, once in a run of the program; none without an address.
void OpenWebView_ServerRelocate(const std::string& title, const std::string& address);
// Asks to rate the game, once in the life of an installation.
void ShowReviewPopup();
inline HOOK(void(), OpenStorePage);  // the game's page in the store that it came from; set by the title

}  // namespace GameSupport
