#pragma once
// What people read on a generated screen, made from the names in the code.

#include <string>
#include <string_view>

namespace pack {

std::string caption(std::string_view name);  // "kMailTitleLabel" -> "Mail title", "OnClick_Start" -> "Start"
std::string title(std::string_view screen);  // "MailPopup" -> "Mail"
std::string controlName(std::string_view name);  // equal for "OnClick_Start", "kStartBtn" and "kStartBtnList"
std::string screenName(std::string_view className);  // "UIMailPopup" -> "MailPopup"

}  // namespace pack
