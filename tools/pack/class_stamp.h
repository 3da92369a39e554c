#pragma once
// What the program's classes let content say: their fields and operations, and what generated screens hold.
// Code that changes none of it leaves all content as it is.

#include <string>

namespace pack {

std::string describeClasses();

}  // namespace pack
