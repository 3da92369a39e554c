/*
 * Keeps a square table of bits in which both halves are written together, so that the order of two
 * layers makes no difference; numbers out of range are never looked up.
 */
#include "engine/physics/layers.h"

#include <array>
#include <bitset>

#include "engine/object/scene_object.h"

namespace engine::physics {

namespace {
constexpr int32_t kCount = SceneObject::kLayerCount;
std::array<std::bitset<kCount>, kCount> ignored;
bool isLayer(int32_t layer) { return layer >= 0 && layer < kCount; }
}  // namespace

void ignoreLayers(int32_t a, int32_t b, bool ignore) {
  if (!isLayer(a) || !isLayer(b)) return;
  ignored[a][b] = ignored[b][a] = ignore;
}

bool layersCollide(int32_t a, int32_t b) { return isLayer(a) && isLayer(b) && !ignored[a][b]; }

void resetLayers() { ignored = {}; }

}  // namespace engine::physics
