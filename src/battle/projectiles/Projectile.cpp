#include "battle/projectiles/Projectile.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

struct Projectile::Flight {};
REGISTER_CLASS(Projectile)
void Projectile::Fire(Unit* owner, const sAniEvent& evt, const sProjectileInfo& info, const Shot& shot) {}
void Projectile::Hide(bool init, bool hideImmediate) {}
auto Projectile::IsActivate() const -> bool { return {}; }
void Projectile::SetProjectileAtkAttr(EProjectileAtkAttr atkAttr) {}
void Projectile::onCreated() {}
void Projectile::onTriggerBegin(Collider& other) {}
void Projectile::onTriggerEnd(Collider& other) {}
void Projectile::onPhysicsStep() {}
Projectile::~Projectile() = default;
