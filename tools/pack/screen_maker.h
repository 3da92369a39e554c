#pragma once
// Makes the templates of screens that nobody has drawn yet, from their fields, operations and layout notes.

#include <vector>

#include "library.h"

namespace pack {

// Adds a template and its clips to the bundle "ui" for every screen class that has no template, and puts the
// screens of a scene where its file says {"screens": "Lobby"}. A class without layout notes is a problem,
// unless others derive from it.
void makeScreens(const std::vector<const engine::ClassInfo*>& screens, Library& library);

}  // namespace pack
