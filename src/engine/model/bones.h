#pragma once
// Finding the bones of a figure by name.
//
// A figure may carry others, in a hand or on its back, and their bones have the same names. Whoever is
// animated by itself is such a figure: the bones of the one that is asked come before those of what it
// carries.

#include <string_view>

namespace engine {

class SceneObject;

// The first of that name, the figure itself and hidden ones included; null for none.
SceneObject* findBone(const SceneObject& figure, std::string_view name);

}  // namespace engine
