#pragma once
// The screens of a scene that its file only hints at.
//
// Among its objects, {"screens": "Lobby"} stands for the screens that belong into that scene and that the
// file doesn't place itself, inactive. As a field's value, {"otherScreens": true} names the templates of all
// that are not in the scene.

#include <vector>

#include "library.h"

namespace pack {

void placeScreens(Item& scene, const std::vector<const engine::ClassInfo*>& screens, Library& library);

}  // namespace pack
