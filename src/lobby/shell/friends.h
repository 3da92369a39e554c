#pragma once
// Friends: the way to their list.

#include <string>

namespace GameSupport {

// Opens it with new suggestions, which match the text. Searches too short after each other show the last
// ones, and a toast when asked to.
void ShowFriendPopupWithSerachFriendList(const std::string& serachUUID, bool serachFailMsg);

}  // namespace GameSupport
