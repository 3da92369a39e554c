#pragma once
// Which layers of objects collide with which. One table for the whole program: what is set stays until it is
// set again, whatever scenes come and go. At first all collide with all.

#include <cstdint>

namespace engine::physics {

void ignoreLayers(int32_t a, int32_t b, bool ignore);  // nothing for numbers that are no layers
bool layersCollide(int32_t a, int32_t b);
void resetLayers();

}  // namespace engine::physics
