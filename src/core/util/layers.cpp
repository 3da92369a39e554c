/*
 * Answers who stands with or against whom from one table, sideOf, which gives a layer three masks;
 * the questions test a bit of one mask or hand a mask out. The relation isn't always mutual, so
 * the order of the arguments matters. The two physics calls leave the table aside and switch the
 * collisions of a pair of layers in the engine.
 */
#include "core/util/layers.h"

#include <initializer_list>

#include "engine/physics/layers.h"

namespace Utility {

namespace {

using enum eLayer;

constexpr uint32_t mask(std::initializer_list<eLayer> layers) {
  uint32_t bits = 0;
  for (const eLayer layer : layers) bits |= 1u << engine::toNumber(layer);
  return bits;
}

// What a layer's objects stand with and against. Targets are what they look for; an object of the scenery
// looks for more than it harms.
struct Side {
  uint32_t mine = 0;
  uint32_t enemies = 0;
  uint32_t targets = mask({Default});
};

// PlayerClone and EnemyClone belong to a side but stand in no list of enemies: to Player,
// EnemyClone is no enemy, while to EnemyClone, Player is one.
Side sideOf(int32_t layer) {
  constexpr uint32_t players = mask({Player, PlayerClone});
  constexpr uint32_t monsters = mask({Enemy, EnemyClone, EnemyGate});
  constexpr uint32_t againstPlayers = mask({Enemy, EnvObject, EnemyGate});
  constexpr uint32_t againstMonsters = mask({Player, EnvObject, OtherObject});
  switch (static_cast<eLayer>(layer)) {
    case Player:
    case PlayerClone: return {players, againstPlayers, againstPlayers};
    case Enemy:
    case EnemyClone: return {monsters, againstMonsters, againstMonsters};
    case EnemyGate: return {monsters};
    case EnvObject: return {0, mask({Player}), againstMonsters};
    default: return {};
  }
}

bool contains(uint32_t layers, Layer layer) {
  // The range is tested first because a shift by a negative number, or by 32 and more, is
  // undefined.
  return layer.number >= 0 && layer.number < 32 && (layers >> layer.number & 1) != 0;
}

}  // namespace

bool IsMySideLayer(Layer myLayer, Layer compareLayer) {
  return contains(sideOf(myLayer.number).mine, compareLayer);
}
bool IsEnemyLayer(Layer myLayer, Layer targetLayer) {
  return contains(sideOf(myLayer.number).enemies, targetLayer);
}
uint32_t GetEnemyLayer(Layer myLayer) { return sideOf(myLayer.number).targets; }

void IgnorePhysics(Layer subjectLayer, Layer layer) {
  engine::physics::ignoreLayers(subjectLayer.number, layer.number, true);
}
void SetPhysicsLayerCollision(Layer subjectLayer, Layer layer) {
  engine::physics::ignoreLayers(subjectLayer.number, layer.number, false);
}

}  // namespace Utility
