#pragma once
// Projectile: one shot of a unit: a bullet, a thrown blade, a ground that burns. It is made once from its
// template, lies hidden, and is fired again and again; a new flight ends the old one.
//
// Its object carries a body, and `main` below it what one sees and the box that hits. It flies in its owner's
// time and ends with its owner's life. How each kind moves stands in projectile_motions.cpp, whom it hits in
// projectile_hits.cpp.
//
// A hit may bring anything about, also that the projectile is fired again from within.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/enums/attacks.h"
#include "core/enums/battle_options.h"
#include "core/prelude.h"
#include "engine/math/curves.h"

namespace engine {
class AudioClip;
class ParticleSystem;
}  // namespace engine
class ActionBase;
class ProjectileParticle;
class Unit;
class UnitCollider;
struct sAniEvent;
struct sProjectileInfo;

class Projectile : public Component {
  CLASS(Projectile, Component)

  NESTED_ENUM(eType, int32_t, Forward = 0, Parabola = 1, Zigzag = 2, Effect = 3, AnimationOnTarget = 4,
              Homing = 5, TargetListHoming = 6, Stay = 7)
  NESTED_ENUM(eDamageType, int32_t, None = 0, Once = 1, Dot = 2)  // once a flight, or again and again
  NESTED_ENUM(eStartChildType, int32_t, ParentHit = 0, Delay = 1)
  NESTED_ENUM(EProjectileAtkAttr, int32_t, NORMAL = 0, KNOCKBACK = 1, DOWN = 2, UPPER = 3, STUN = 4,
              GROGGY = 5, ONLY_DAMAGE = 6)

  // --- Set in its template: what it does to whom
  Ref<SceneObject> main;
  eDamageType damageType = eDamageType::None;
  float atkRatio = 1;  // times the power of the attack that fires it
  EAttackAttr AttackAttr = EAttackAttr::NONE;
  EProjectileAtkAttr ProjectileAtkAttr = EProjectileAtkAttr::NORMAL;  // forces a reaction
  bool enableLayerEnemy = true;
  bool enableLayerFloor = false;
  bool enableLayerWall = false;
  bool passEnemy = false;
  float tick = 0;            // seconds between the hits of a Dot
  float collisionDelay = 0;  // until it can hit
  bool DontDestroyOnPlayDirector = false;

  // --- How it flies. What the values mean is told with each kind.
  eType type = eType::Forward;
  float value1 = 0;
  float value2 = 0;
  float accel = 0;
  float duration = 0;  // seconds
  Curve ease = Curve::Linear;
  bool prepareHoming = true;       // swerves at first
  bool homingRandomTarget = true;  // whomever it was fired at
  bool ToTarget = false;           // flies where its owner looks, not the bone
  bool onGround = true;
  bool addRandomPos = false;
  float delayedHide = 0;  // it is seen so long after its end

  // --- What is seen and heard of it
  std::string audioPath;
  float volume = 0.4f;
  std::string audioHitPath;
  float volumeHit = 0.4f;
  Ref<ParticleSystem> psHit;
  Ref<ProjectileParticle> m_projectileParticle;  // of one that plays in its owner's time
  float ShakeDuration = 0;
  float ShakePower = 1;
  float ShakeSpeed = 1;

  // --- What it fires itself
  Ref<Projectile> child;
  eStartChildType startChildType = eStartChildType::ParentHit;
  float startChildDelay = 0;
  bool childIgnoreY = false;
  FIELDS(main, damageType, atkRatio, AttackAttr, ProjectileAtkAttr, enableLayerEnemy, enableLayerFloor,
         enableLayerWall, passEnemy, tick, collisionDelay, DontDestroyOnPlayDirector, type, value1, value2,
         accel, duration, ease, prepareHoming, homingRandomTarget, ToTarget, onGround, addRandomPos,
         delayedHide, audioPath, volume, audioHitPath, volumeHit, psHit, m_projectileParticle, ShakeDuration,
         ShakePower, ShakeSpeed, child, startChildType, startChildDelay, childIgnoreY)

  // Where a shot begins, and at whom it goes.
  struct Shot {
    eToExecuteType toExecuteType = eToExecuteType::Unit;
    Unit* target = nullptr;
    int32_t ownerActionTableId = -1;
    Projectile* parent = nullptr;
    ActionBase* ownerCurrentAction = nullptr;
    bool rootPosOnTarget = false;
    bool rootPosIsParentPos = false;
  };
  void Fire(Unit* owner, const sAniEvent& evt, const sProjectileInfo& info, const Shot& shot);
  void Hide(bool init, bool hideImmediate);  // without `init`, others hear of it
  void End();                                // in its next step
  bool IsActivate() const;                   // in flight, and has hit nothing yet; or what it fired is
  void SetProjectileAtkAttr(EProjectileAtkAttr atkAttr);  // and of all that it fires

  Callback<bool(Unit*)> OnHitFunc;  // others; whom it has hit
  Callback<void()> OnHideFunc;      // others

  // --- Who fired it, and with what
  Ref<Unit> owner;
  std::shared_ptr<sAniEvent> evt;  // a copy of its own
  Ref<ActionBase> OwnerAction;
  int32_t OwnerActionTableId = 0;
  eToExecuteType ToExecuteType = eToExecuteType::Unit;
  float OriginalAtkRatio = 0;

  void onCreated() override;
  void onDestroyed() override;
  void onPhysicsStep() override;
  void onTriggerBegin(Collider& other) override;
  void onTriggerStay(Collider& other) override;
  void onTriggerEnd(Collider& other) override;

  Projectile();
  ~Projectile() override;

 private:
  struct Flight;  // projectile_flight.h
  std::unique_ptr<Flight> flight_;
  bool m_endUpdate = false;
  bool IsOwnerAlive() const;
  Vec3 position() const { return object()->worldPosition(); }

  // --- A flight
  void Place(const Shot& shot);
  void StartProjectile();
  void Init();
  void Show();
  void Vanish();
  Routine DelayedHide();
  Routine EnableCollider(float delay);
  Routine DisableCollider(float delay);
  Routine OwnTime(float seconds);
  void PlaySnd(AudioClip* sound, float loudness);

  // --- What it fires itself
  sProjectileInfo GetChildInfo() const;
  void FireChild();
  Routine DelayedFireChild();

  // --- Its ways. Each puts it where it begins and gives what a step does; nothing when there is nobody to
  // fly to.
  using Step = std::function<void(float)>;  // seconds of the owner's time
  Step BeginFlight();
  Step UpdateForward();
  Step UpdateParabola();
  Step UpdateZigzag();
  Step UpdateEffect();
  Step UpdateAnimationOnTarget();
  Step UpdateHoming();
  Step UpdateTargetListHoming();
  Routine Fly(Step step);
  bool GoesOn() const;
  SceneObject* LaunchBone() const;
  Vec3 AimedPoint() const;
  void Advance(float seconds, float wholeTime);
  void PlaceAt(const Vec3& place);
  void MoveTo(const Vec3& place);

  // --- Whom it hits
  void CheckRaycastCollision();
  bool CheckLayer(uint32_t enemyLayer, int32_t colliderLayer) const;
  bool Meets(const Collider& other) const;
  bool Touch(Collider& other);
  void OnHit(SceneObject* hitObj);
  void OnDotHit(SceneObject* hitObj);
  UnitCollider* Victim(const SceneObject& hitObj) const;
  void PlayHitEffect();
  void LeaveAll();
};
