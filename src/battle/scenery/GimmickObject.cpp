/*
 * Makes a breakable object strike units that touch it, and the one whose blow uses up its hits.
 * Contacts and triggers lead to OnEnter, which checks the layer, while OnHit counts blows with the
 * inherited CountHit; both end in Strike. That sends the damage as an event before the object may
 * deactivate itself. The base OnHit isn't called, so Break plays no part here.
 */
#include "battle/scenery/GimmickObject.h"

#include "assets/audio/SoundManager.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"

REGISTER_CLASS(GimmickObject)

void GimmickObject::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  // Cleared before Super::Init, which would otherwise make a copy to fire.
  projectile = nullptr;
  Super::Init(id, type, faceAniControllerPath);
  // Has to follow Super::Init, which sets attackPower from power.
  attackPower = Damage;
}

void GimmickObject::Activate() {
  Super::Activate();
  mCheckTime_ = Tick;  // the first strike comes at once
}

void GimmickObject::onPhysicsStep() {
  const World* world = World::Instance();
  // The clock stands still during a pause, so no strike builds up meanwhile.
  if (AttackTiming == eAttackTiming::OnStay && !(world && world->IsPause)) mCheckTime_ += time::kPhysicsStep;
}

static Unit* unitOf(const Collider& other) { return other.object()->get<Unit>(); }

void GimmickObject::onContactBegin(const Contact& contact) { onTriggerBegin(contact.other); }
void GimmickObject::onTriggerBegin(Collider& other) {
  if (AttackTiming == eAttackTiming::OnEnter) OnEnter(unitOf(other));
}

void GimmickObject::onContactStay(const Contact& contact) {
  if (AttackTiming != eAttackTiming::OnStay || mCheckTime_ < Tick || !unitOf(contact.other)) return;
  OnEnter(unitOf(contact.other));
  mCheckTime_ = 0;
}
void GimmickObject::onTriggerStay(Collider& other) {
  // Only a strike resets the clock, and all units share it: with Tick 1, a second unit reported in
  // the same step finds it at 0 and waits.
  if (AttackTiming == eAttackTiming::OnStay && mCheckTime_ >= Tick && OnEnter(unitOf(other))) mCheckTime_ = 0;
}

bool GimmickObject::OnEnter(Unit* target) {
  if (!target || curHp <= 0) return false;
  const int32_t layer = target->object()->layer();
  const bool isPlayer = layer == toNumber(eLayer::Player), isEnemy = layer == toNumber(eLayer::Enemy);
  using enum eCollisionCheckLayer;
  const bool strikes = (isPlayer && (ColCheckLayer == Player || ColCheckLayer == All)) ||
                       (isEnemy && (ColCheckLayer == Enemy || ColCheckLayer == All));
  if (strikes) Strike(*target);
  return strikes;
}

bool GimmickObject::OnHit(Unit* from, eToExecuteType /*toExecuteType*/, AniEventPtr /*attackerAniEvt*/,
                          float /*damage*/, bool& /*isCritical*/, eHitState& /*hitState*/,
                          Projectile* /*projectile*/, bool /*isUltimateSkill*/) {
  if (AttackTiming == eAttackTiming::None || curHp <= 0 || maxHitCount <= 0) return false;
  // With KeepAlive the count stays at its limit, so each later blow is answered too.
  if (CountHit() && from) Strike(*from);
  RemoveHitTarget();
  return true;
}

void GimmickObject::Strike(Unit& target) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, sndDie, 1);
  AttackEvent attack;
  attack.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  attack.sender = this;
  attack.aniEvent =
      AniEvent::CreateEvent(eBehaviour::Attack, 0, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1);
  // Relative with Damage 0.25 takes 50 from a target whose maxHp is 200, whatever its current
  // life.
  attack.atkPower = DamageType == eDamageType::Relative ? target.maxHp * Damage : attackPower;
  attack.atkDir = eAttackDirection::Skip;
  attack.onlyDamageHit = OnlyDamage;
  attack.listTargetCollider = {target.MainCollider};
  EventMgr::Instance()->SendEvent(attack);

  if (HoldsItems()) DropItem();
  if (KeepAlive) return;
  PlayDeath();
  Deactivate();
}
