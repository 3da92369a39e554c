#pragma once
// Projectile::Flight: what a projectile knows of its present flight, for this folder alone.

#include "assets/effects/EffectManager.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "engine/audio/audio_clip.h"
#include "engine/ui/clip_player.h"

struct Projectile::Flight {
  // --- What it is made of; found once. All but the body may be missing.
  Ref<RigidBody> body;
  Ref<BoxCollider> box;
  Ref<ParticleSystem> particles;  // on `main` itself: with them, no hit ends it
  Ref<ClipPlayer> animation;
  Ref<AudioClip> fxSndFire;
  Ref<AudioClip> fxSndHit;
  EffectManager::sAniEffect hitEffect;

  // --- From where, and at whom. Stays as it was where the next shot says nothing of it.
  sProjectileInfo info;
  Vec3 rootPos;
  Vec3 parentRot;  // degrees
  Ref<UnitCollider> target;

  // --- How far it has come
  uint32_t number = 0;  // another one for each flight
  float time = 0;       // the share of its way, and the same eased
  float t = 0;
  Vec3 sweptTo;                            // up to here it has looked for whom it hits
  std::vector<Ref<UnitCollider>> targets;  // of one that goes from target to target

  // --- Whom it has hit
  bool hasHit = false;
  bool firesChildOnHit = false;
  std::vector<Ref<SceneObject>> struck;

  // --- Who is in it, when it hits again and again
  std::vector<Ref<SceneObject>> inside;
  bool hadFirst = false;  // since it can hit
  bool isTicking = false;
  float sinceTick = 0;  // seconds
};
