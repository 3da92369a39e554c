#pragma once
// Utility: who fights whom, by layer, and what kinds of attack there are. A mask has bit n set for layer n.

#include <cstdint>

#include "core/enums/battle.h"
#include "core/enums/stages.h"

namespace Utility {

// A layer by name or, as objects have it, by number.
struct Layer {
  int32_t number;
  Layer(int32_t n) : number(n) {}
  Layer(eLayer layer) : number(engine::toNumber(layer)) {}
};

constexpr uint32_t bit(eLayer layer) { return 1u << engine::toNumber(layer); }

bool IsMySideLayer(Layer myLayer, Layer compareLayer);
bool IsEnemyLayer(Layer myLayer, Layer targetLayer);
uint32_t GetEnemyLayer(Layer myLayer);  // a mask

// Between all objects of the two layers, until it is set again.
void IgnorePhysics(Layer subjectLayer, Layer layer);
void SetPhysicsLayerCollision(Layer subjectLayer, Layer layer);

constexpr bool IsAnyMeleeAttack(eBehaviour behaviour) {
  return behaviour >= eBehaviour::Attack && behaviour <= eBehaviour::GroggyAttack;
}
constexpr bool IsRangeAttack(eBehaviour behaviour) { return behaviour == eBehaviour::Projectile; }
constexpr bool IsAnyAttack(eBehaviour behaviour) {
  return IsAnyMeleeAttack(behaviour) || IsRangeAttack(behaviour);
}
constexpr bool IsSpecialAttack(eBehaviour behaviour) {
  return IsAnyMeleeAttack(behaviour) && behaviour != eBehaviour::Attack;
}
// A projectile's hit is special when its attack attribute is more than the normal one, which is 0.
template <class P>
bool IsSpecialAttack(eBehaviour behaviour, const P* projectile) {
  if (!IsRangeAttack(behaviour)) return IsSpecialAttack(behaviour);
  return projectile && engine::toNumber(projectile->ProjectileAtkAttr) != 0;
}

}  // namespace Utility
