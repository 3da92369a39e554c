#pragma once
// Who stands in the lobby: up to three characters of the account, the main one first. These give the places
// as they would be; nothing is stored. 0 is an empty place.

#include <cstdint>
#include <vector>

namespace GameSupport {

// Who stands in another place changes with the one that was here.
std::vector<int64_t> WithCharacterAt(std::vector<int64_t> places, int32_t place, int64_t characterUid);
std::vector<int64_t> WithoutCharacterAt(std::vector<int64_t> places, int32_t place);

}  // namespace GameSupport
