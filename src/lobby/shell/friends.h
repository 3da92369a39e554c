#pragma once
// Friends: the way to their list, and whether they sent something.

#include <string>

namespace GameSupport {

// Opens it with new suggestions, which match the text. Searches too short after each other show the last
// ones, and a toast when asked to.
void ShowFriendPopupWithSerachFriendList(const std::string& serachUUID, bool serachFailMsg);

bool GetFriendPointTakeCheck();  // some friend sent points that wait

}  // namespace GameSupport
