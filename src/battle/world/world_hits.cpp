#include "battle/world/World.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

void World::OnMeleeAttack(AttackEvent& evt) {}
void World::OnProjectileAttack(AttackEvent& evt) {}
void World::OnDirectHit(AttackEvent& evt) {}
