/*
 * Turns attack events into hits on units and tells the attacker what came of them. OnAttack sorts
 * events by type and hands each to the melee, projectile or direct check, or to the delayed
 * DamageOnce. The three checks let the armour rules choose a state for each target, pass it to
 * Hit, and report through TellAttacker; no state means a miss. They share ListHitTarget, which
 * gathers the units hit and is given to the attacker before it is told. Units can vanish in the
 * middle of an attack, so attacker and targets are tested again between the steps.
 */
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/geometry.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"
#include "screens/Director.h"

using Colliders = Unit::Colliders;
using State = std::optional<eHitState>;  // what a hit will be; none: it misses

// One attack, and what came of it.
struct World::Attack {
  // Only a reference: an Attack lives as long as the call to OnAttack, so no routine may keep one.
  AttackEvent& evt;
  // Turns null if the attacker is destroyed by what its own blow sets off, which is why the checks
  // ask for it again after each hit.
  Ref<Unit> attacker;
  AniEventPtr kind;
  bool any = false;        // somebody was hit
  bool succeeded = false;  // in full
  bool critical = false;
};

namespace {

using eSuperArmor = Unit::eSuperArmor;

bool canBeHit(const Unit* unit) {
  if (!unit || !unit->IsActivate() || !unit->IsShowMesh || unit->isDying) return false;
  const ActionBase* action = unit->actionSystem ? unit->actionSystem->peek() : nullptr;
  // A unit in the midst of a QTE or ultimate action can't be hit; one without an action can.
  return !action || (!ActionSystem::IsQTEAction(action->actionCommand) &&
                     !ActionSystem::IsUSkillAction(action->actionCommand));
}

bool isInvincible(const Unit& target) {
  return target.CurrentSuperArmor == eSuperArmor::Invincible || target.TemporaryInvincible;
}

// What the target's armour leaves of a hit. One that is about to be stunned isn't hit in full.
State hitStateOf(const Unit& target, const AttackEvent& evt, bool isSpecial, bool onlyDamage) {
  if (isInvincible(target)) return eHitState::OnlyEffect;
  // Lv1 holds off ordinary blows, and special ones too if notAniEventAtk is set. On Lv1 an
  // ordinary blow thus comes to OnlyDamage and a special one can come to Success, while Lv2 leaves
  // OnlyDamage of both.
  const bool isHeld = target.CurrentSuperArmor == eSuperArmor::Lv1 && (!isSpecial || evt.notAniEventAtk);
  if (onlyDamage || isHeld || target.CurrentSuperArmor == eSuperArmor::Lv2) return eHitState::OnlyDamage;
  // Asked last, so a stun in reserve turns only a would-be Success into a miss; an armoured target
  // still takes its damage.
  return target.reserveStun ? State() : eHitState::Success;
}

State stateOfProjectile(const Unit& target, const AttackEvent& evt, const Projectile* projectile) {
  using enum Projectile::EProjectileAtkAttr;
  const auto attribute = projectile ? projectile->ProjectileAtkAttr : NORMAL;
  // Relies on the order of eSuperArmor: whatever stands at or below Lv1 is broken. This is decided
  // ahead of hitStateOf, so it gives Success even to an ONLY_DAMAGE projectile.
  const bool breaksArmour = evt.aniEvent->behaviour == eBehaviour::GroggyAttack &&
                            toNumber(target.CurrentSuperArmor) <= toNumber(eSuperArmor::Lv1);
  if (breaksArmour && !isInvincible(target)) return eHitState::Success;
  // A missing projectile also reads as NORMAL, hence the test for one. A NORMAL projectile is
  // never special; without a projectile the behaviour decides.
  const bool isPlain = projectile && attribute == NORMAL;
  const bool isSpecial = !isPlain && Utility::IsSpecialAttack(evt.aniEvent->behaviour, projectile);
  return hitStateOf(target, evt, isSpecial, attribute == ONLY_DAMAGE);
}

State stateOfDirectHit(const Unit& target, const AttackEvent& evt, bool isArena) {
  // Outside an arena an ultimate goes through armour and invincibility alike. In an arena an
  // invincible target is passed on to hitStateOf and comes out as OnlyEffect.
  if (evt.isUltimateSkill && !(isArena && isInvincible(target)))
    return target.reserveStun ? State() : eHitState::Success;
  return hitStateOf(target, evt, Utility::IsSpecialAttack(evt.aniEvent->behaviour), evt.onlyDamageHit);
}

// --- Whom a blow reaches

bool isCandidate(const UnitCollider* collider) {
  return collider && collider->Owner && collider->Owner->IsMeleeTarget();
}
bool contains(const Colliders& colliders, const Unit* owner) {
  return std::any_of(colliders.begin(), colliders.end(),
                     [&](const UnitCollider* collider) { return collider->Owner == owner; });
}

uint32_t layersHitBy(int32_t layer) {
  const auto mask = [](auto... layers) { return (... | (1u << toNumber(layers))); };
  using enum eLayer;
  // No mask holds a clone's layer: clones strike as their own side does, but a hit box doesn't
  // look for them.
  switch (static_cast<eLayer>(layer)) {
    case eLayer::Player:
    case PlayerClone: return mask(Enemy, EnvObject, EnemyGate);
    case Enemy:
    case EnvObject:
    case EnemyClone: return mask(eLayer::Player, EnvObject, OtherObject);
    default: return mask(Default, EnvObject);
  }
}

// All that lies in the attack's box, as often as it has colliders there.
Colliders inHitBox(const Unit& attacker, const sAniEvent& kind) {
  const Quat facing = attacker.object()->worldRotation();
  Vec3 position = attacker.object()->worldPosition();
  Vec3 angles = kind.hitBoxRotation;
  const SceneObject* bone =
      attacker.aniEvent ? attacker.aniEvent->GetBoneByName(kind.hitBoxBoneName) : nullptr;
  if (bone) position = bone->worldPosition();
  // Without the bone's rotation the box follows only the attacker's heading about y: a box angle
  // of 30 at a heading of 90 gives 120. Otherwise it takes on all the angles of the bone.
  if (!kind.useBoneRot) {
    angles.y += facing.toEuler().y;
  } else if (bone) {
    // Moves the centre half a length along the bone, so that the box begins at the bone: with a z
    // size of 2 the centre lies 1 ahead.
    position += bone->forward() * (kind.hitBoxSize.z * 0.5f);
    angles += bone->worldRotation().toEuler();
  }

  Colliders found;
  for (const Collider* collider :
       physics::inBox(position + facing * kind.hitBoxPosition, kind.hitBoxSize * 0.5f, Quat::euler(angles),
                      layersHitBy(attacker.object()->layer())))
    if (auto* unitCollider = collider->get<UnitCollider>(); isCandidate(unitCollider))
      found.push_back(unitCollider);
  return found;
}

// Each unit once, by its first collider in reach.
Colliders inReach(Unit& attacker, const AttackEvent& evt) {
  Colliders found;
  const sAniEvent& kind = *evt.aniEvent;
  for (UnitCollider* collider : attacker.GetTargetColliderList(false))
    if (isCandidate(collider) && !contains(found, collider->Owner) &&
        attacker.IsTargetInAttackRange(collider, evt.atkDir, kind.atkDirAngle, kind.atkRange))
      found.push_back(collider);
  return found;
}

// On the attacker, or among those whom it hits.
void playAttackerEffect(const AttackEvent& evt) {
  using enum EffectManager::eType;
  if (!evt.sender) return;
  if (evt.attackerEffType == Common) {
    EffectManager::Instance()->Play(evt.sender, evt.attackerEffId, Common, 0, false, false);
  } else if (evt.attackerEffType == Common_Show_CenterOfEnemies) {
    Vec3 sum;
    for (const UnitCollider* collider : evt.listTargetCollider)
      if (collider && collider->Owner && collider->Owner->IsActivate())
        sum += collider->Owner->object()->worldPosition();
    Vec3 center = sum * (1 / static_cast<float>(evt.listTargetCollider.size()));
    center.y = evt.sender->object()->worldPosition().y;
    EffectManager::Instance()->Play(center, evt.attackerEffId, Common_Show_CenterOfEnemies);
  }
}

int32_t skillIdOf(const Unit& attacker) {
  const ActionBase* action = attacker.actionSystem ? attacker.actionSystem->peek() : nullptr;
  const auto* skill = dynamic_cast<const ActionSelectSkillBase*>(action);
  // 0 means that no skill is running; CheckDirectHit then falls back on the event's own number.
  return skill ? skill->TableId : 0;
}

}  // namespace

void World::AddHitTargetList(Unit* target) {
  if (std::find(ListHitTarget.begin(), ListHitTarget.end(), target) == ListHitTarget.end())
    ListHitTarget.push_back(target);
}

void World::RemoveHitTarget(Unit* target) {
  if (std::erase(ListHitTarget, target) > 0 && Player) Player->RemoveTarget(target);
}

// Those marked to suffer with others count as hit.
void World::AddMarkedEnemies() {
  if (!EnemyMgr) return;
  for (Unit* enemy : EnemyMgr->GetMarkingEnemies(Unit::eMarkingType::ConnectingAttack))
    AddHitTargetList(enemy);
}

void World::OnAttack(AttackEvent& evt) {
  if (!evt.sender || !evt.aniEvent) return;
  if (evt.eventType == eEventType::EVENT_BATTLE_DAMAGE_ONCE) {
    mCrDamageOnce_.stop();  // one at a time, whoever sends it
    // The routine takes the event by value, because it goes on after this call has returned.
    mCrDamageOnce_ = start(DamageOnce(evt));
    return;
  }
  // While a director plays, hits are dropped, except for EVENT_BATTLE_DAMAGE_ONCE, which has
  // branched off above.
  if (Director::IsPlaying()) return;
  Attack attack{evt, evt.sender, evt.aniEvent};
  if (evt.eventType == eEventType::EVENT_BATTLE_ON_DIRECT_HIT) return CheckDirectHit(attack);
  // Direct hits have already gone their way, so this stops only melee and projectile hits after
  // the end.
  if (IsEndGame || (ClearMode == eClearMode::BossDie && IsBossDead)) return;
  if (evt.eventType == eEventType::EVENT_BATTLE_ON_MELEE_ATTACK) return CheckMeleeAttack(attack);
  CheckProjectileHit(attack);
}

// One target; gives what the hit came to.
eHitState World::Hit(Attack& attack, UnitCollider& collider, eHitState state, ::Projectile* projectile) {
  // OnHit may destroy the collider; the Ref then turns null and the count is skipped.
  const Ref<UnitCollider> place = &collider;
  const AttackEvent& evt = attack.evt;
  attack.any = true;
  attack.succeeded |= state == eHitState::Success;
  // Listed before OnHit, so that RemoveHitTarget can take the unit off again if the hit fells it.
  // The other way round, a fallen unit would be put on the list afterwards.
  AddHitTargetList(collider.Owner);
  if (attack.kind->IsCritical && dynamic_cast<::Player*>(attack.attacker.get()))
    attack.attacker->decideCritical = true;
  bool isCritical = evt.isCritical || attack.kind->IsCritical;
  collider.Owner->OnHit(attack.attacker, evt.ToExecuteType, attack.kind, evt.atkPower, isCritical, state,
                        projectile, evt.isUltimateSkill);
  attack.critical |= isCritical;
  if (place) ++place->HitCount;
  return state;
}

void World::CheckMeleeAttack(Attack& attack) {
  const AttackEvent& evt = attack.evt;
  const sAniEvent& kind = *attack.kind;
  // An attack without a box of its own is judged by range and angle instead.
  Colliders candidates =
      kind.hitBoxSize == Vec3() ? inReach(*attack.attacker, evt) : inHitBox(*attack.attacker, kind);
  // Marked enemies become candidates here and take the blow themselves. In the projectile and
  // direct checks AddMarkedEnemies only puts them on ListHitTarget.
  if (EnemyMgr)
    for (Unit* enemy : EnemyMgr->GetMarkingEnemies(Unit::eMarkingType::ConnectingAttack))
      if (enemy && enemy->MainCollider && !contains(candidates, enemy))
        candidates.push_back(enemy->MainCollider);
  if (candidates.empty()) return;

  const bool isSpecial = Utility::IsSpecialAttack(kind.behaviour);
  for (UnitCollider* collider : candidates) {
    if (!attack.attacker) return;
    if (!collider || !canBeHit(collider->Owner)) continue;
    if (const State state = hitStateOf(*collider->Owner, evt, isSpecial, kind.IsOnlyDamage))
      Hit(attack, *collider, *state, nullptr);
  }
  if (!attack.attacker || (ListHitTarget.empty() && !attack.any)) return;
  if (!ListHitTarget.empty()) attack.attacker->SetListTarget(ListHitTarget);
  TellAttacker(attack, attack.succeeded, skillIdOf(*attack.attacker), false, nullptr);
}

// Only the first collider counts.
void World::CheckProjectileHit(Attack& attack) {
  const AttackEvent& evt = attack.evt;
  const Ref<Projectile> projectile = evt.projectile;
  UnitCollider* collider = evt.listTargetCollider.empty() ? nullptr : evt.listTargetCollider.front().get();
  if (!collider || !canBeHit(collider->Owner)) return;

  State state = stateOfProjectile(*collider->Owner, evt, projectile);
  // A miss leaves attack.any false, so the attacker isn't told below, though the marked enemies
  // are listed all the same.
  if (state) state = Hit(attack, *collider, *state, projectile);
  AddMarkedEnemies();
  if (!attack.any || !attack.attacker) return;

  // Taken from the projectile and not from the attacker's current action, which may be another one
  // by the time it lands.
  const int32_t actionTableId = projectile ? projectile->OwnerActionTableId : 0;
  // Its target has left the hit behind it already: it counts as a blow.
  if (ListHitTarget.empty()) return TellAttacker(attack, attack.succeeded, actionTableId, false, nullptr);
  attack.attacker->SetListTarget(ListHitTarget);
  if (state == eHitState::Success || state == eHitState::OnlyDamage)
    TellAttacker(attack, state == eHitState::Success, actionTableId, true, projectile);
}

// On targets that the attacker chose.
void World::CheckDirectHit(Attack& attack) {
  const AttackEvent& evt = attack.evt;
  if (evt.listTargetCollider.empty()) return;
  for (UnitCollider* collider : std::vector(evt.listTargetCollider)) {
    if (!attack.attacker) return;
    if (!collider || !canBeHit(collider->Owner)) continue;
    if (const State state = stateOfDirectHit(*collider->Owner, evt, IsArena()))
      Hit(attack, *collider, *state, nullptr);
  }
  AddMarkedEnemies();
  if (ListHitTarget.empty() || !attack.attacker) return;
  attack.attacker->SetListTarget(ListHitTarget);

  int32_t actionTableId = 0;
  if (!evt.SkipCheckOwnerAction && attack.attacker->actionSystem) {
    actionTableId = skillIdOf(*attack.attacker);
    // A negative number from the event becomes 0, the same value that stands for no skill.
    if (actionTableId == 0) actionTableId = std::max(0, evt.ActionTableId);
  }
  TellAttacker(attack, attack.succeeded, actionTableId, evt.IsProjectile, nullptr);
}

void World::TellAttacker(const Attack& attack, bool succeeded, int32_t actionTableId, bool isProjectile,
                         ::Projectile* projectile) {
  // Both methods take the same arguments, so one call serves for either. The attacker isn't tested
  // here: the callers have to make sure that it still exists.
  const auto told = succeeded ? &Unit::OnSuccessAttack : &Unit::OnOnlyDamageAttack;
  (attack.attacker->*told)(attack.kind, attack.evt.notAniEventAtk, actionTableId, isProjectile,
                           attack.critical, projectile);
}

// Hits all at once who are being hit when the time has come.
Routine World::DamageOnce(AttackEvent evt) {
  if (IsEndGame || evt.listTargetCollider.empty()) co_return;
  playAttackerEffect(evt);
  for (const UnitCollider* collider : evt.listTargetCollider)
    if (Unit* unit = collider ? collider->Owner.get() : nullptr;
        canBeHit(unit) && unit->curHp > 0 && !isInvincible(*unit))
      AddHitTargetList(unit);
  if (evt.sender && !ListHitTarget.empty()) evt.sender->SetListTarget(ListHitTarget);

  co_await seconds(evt.delay);
  // Walks a copy, since a hit can lead to RemoveHitTarget, which erases from the list.
  for (Unit* target : std::vector(ListHitTarget)) {
    if (!evt.sender) co_return;
    if (!target) continue;
    bool isCritical = evt.isCritical;
    auto state = eHitState::Success;
    target->OnHit(evt.sender, evt.ToExecuteType, evt.aniEvent, evt.atkPower, isCritical, state, nullptr,
                  evt.isUltimateSkill);
  }
}
