#pragma once
// What people couldn't read: texts that are too small, that don't fit their label or touch their neighbour in
// one of the languages, or that hardly stand out from what lies below them.

#include "library.h"

namespace pack {

// When the library was checked. Tells what a file states itself, and what it makes smaller or puts on another
// ground; what it copies as it is, is told where that comes from.
void checkLabels(Library& library);

}  // namespace pack
