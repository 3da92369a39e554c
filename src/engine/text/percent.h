#pragma once
// Text inside web addresses and file names, where "%20" stands for a blank.

#include <string>
#include <string_view>

namespace engine {

// Letters, digits and the `kept` characters stay; every other byte becomes %XX.
std::string percentEncoded(std::string_view text, std::string_view kept);
// A "%" that no two hexadecimal digits follow stays.
std::string percentDecoded(std::string_view text);

}  // namespace engine
