#pragma once
// The text that the player cut or copied, here or in another program.
//
// Without a window the program keeps it to itself.

#include <string>

namespace engine::clipboard {

std::string text();  // empty when there is none
void setText(const std::string& text);

}  // namespace engine::clipboard
