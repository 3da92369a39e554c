#pragma once
// How people write numbers. fillIn() uses these marks where a number has a picture, as those for people have;
// what programs read, such as stored texts, has none and is the same in every language.

#include <string_view>

namespace engine {

// What stands between thousands, and before decimals: ",." at first.
void setNumberMarks(std::string_view marks);

}  // namespace engine
