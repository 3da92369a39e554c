#pragma once
// What players may type, the terms they accept, levels and costs as screens write them.

#include <cstdint>
#include <string>
#include <string_view>

namespace GameSupport {

bool CheckSpecialText(std::string_view txt);              // it holds a blank or a special character
bool CheckRegularExpressions(std::string_view inputStr);  // 6 to 14 letters and digits, all of them ASCII

// In the player's language; the edition for Japan has texts of its own.
std::string TermsOfUse();
std::string PrivacyPolicy();

// "Lv.5 / 50"; -1 leaves out the maximum. A part that the next step raises is green.
std::string GetLevelText(int32_t text_id, int32_t now_level, int32_t max_level, bool next_now_level = false,
                         bool next_max_level = false);

// How much of what something takes is there: "2/3" in red, and "3/3" in green, however much more one has.
std::string OwnedOfNeeded(int64_t owned, int64_t needed);

}  // namespace GameSupport
