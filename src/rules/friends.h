#pragma once
// Small facts about the player's friends.

#include <string>

#include "engine/time/date_time.h"

namespace GameSupport {

std::string GetFriendLastConnectTimeString(engine::DateTime lastConnectTime);  // how long ago
bool IsFriendRoom();             // a friend's figure room is being visited
bool GetFriendPointTakeCheck();  // a friend's points can be taken

}  // namespace GameSupport
