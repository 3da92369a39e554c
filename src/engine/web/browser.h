#pragma once
// The system's browser as a process of its own. Callers use web::openBrowser, which checks the address.

#include <string>

namespace engine {

bool startBrowser(const std::string& address);
void reapBrowsers();  // once a frame, so that none that ended stays behind as a process

}  // namespace engine
