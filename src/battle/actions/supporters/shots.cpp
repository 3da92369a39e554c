/*
 * Fires projectiles that an action makes once in Init and uses again for later commands. Begin or
 * Run chooses the targets, and Shoot launches the projectile of a given slot at one of them; later
 * the projectile calls OnProjectileHit, where some kinds send a debuff or a follow-up. A hit may
 * come after the action has ended, so these callbacks rely on the option kept from the last run.
 * SetKind and the count must come before Init, which builds the path and the pool from them.
 */
#include "battle/actions/supporters/shots.h"

#include "battle/events/EventMgr.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"

REGISTER_CLASS(ActionSupporterShot)
REGISTER_CLASS(ActionSupporterPernelRocketAttack)
REGISTER_CLASS(ActionSupporterPernelRocketAttackOnEvade)
REGISTER_CLASS(ActionSupporterFenwyePjtAttack)
REGISTER_CLASS(ActionSupporterYseltIce)
REGISTER_CLASS(ActionSupporterCalvraIce)
REGISTER_CLASS(ActionSupporterThrenlyAttack)
REGISTER_CLASS(ActionSupporterWystanAttack)

using enum eEventType;

// --- What all of them do

void ActionSupporterShot::SetKind(eActionCommand command, const char* projectileName) {
  actionCommand = command;
  mProjectileName = projectileName;
}

void ActionSupporterShot::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  const std::string path = std::string("Projectile/pjt_supporter_") + mProjectileName;
  while (std::ssize(mListProjectile) < mProjectileCount) {
    Projectile* projectile = GameSupport::CreateProjectile(path);
    if (!projectile) return;
    // The method is virtual, so the projectile reaches the override of the kind that made it.
    projectile->OnHitFunc = {this, &ActionSupporterShot::OnProjectileHit};
    mListProjectile.push_back(projectile);
  }
}

void ActionSupporterShot::onDestroyed() {
  for (Projectile* projectile : mListProjectile)
    if (projectile) destroy(projectile->object());
}

void ActionSupporterShot::Begin() {
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(true)) Shoot(0, target->Owner);
}

void ActionSupporterShot::Shoot(size_t index, Unit* target) {
  // An empty slot or a lost target is passed over, so callers needn't test for either.
  Projectile* projectile = index < mListProjectile.size() ? mListProjectile[index].get() : nullptr;
  if (!projectile || !target) return;
  const AniEventPtr attack = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None,
                                                   eAttackDirection::Skip, 0, 0, option().value);
  sProjectileInfo info = AniEvent::CreateProjectileInfo(projectile);
  // The offset from the owner's origin to its middle, such as (0, 0.9, 0) if the middle is 0.9
  // above.
  info.addedPosition = m_owner->GetCenterPos() - m_owner->object()->worldPosition();
  info.followParentRot = mFollowOwnerRot;
  info.notAniEventAtk = !mCountsAsAttack;
  projectile->Fire(m_owner, *attack, info,
                   {.toExecuteType = eToExecuteType::Supporter,
                    .target = target,
                    .ownerActionTableId = mCountsAsAttack ? TableId : -1});
}

Unit* ActionSupporterShot::MainOrNearestTarget() const {
  return IsInPlay(m_owner->mainTarget) ? m_owner->mainTarget.get() : NearestEnemy();
}

// --- Rockets

void ActionSupporterPernelRocketAttack::Begin() {
  const Unit::Units enemies = m_owner->GetEnemyList(true);
  // Each enemy gets its own slot: with five enemies and three rockets the first three are shot at.
  for (size_t i = 0; i < std::min(enemies.size(), mListProjectile.size()); ++i) Shoot(i, enemies[i]);
}

void ActionSupporterPernelRocketAttackOnEvade::Begin() {
  // Set even when the command is refused; CheckCoolTime reads it in each step, so a new `value2`
  // changes a wait under way. 0.05 gives 5 seconds.
  mCoolTime = option().value2 * 100;
  if (!mPossibleToUse) return;
  const UnitCollider* target = m_owner->GetMainTargetCollider(true, option().value3);
  // Without a target in reach the cool time isn't spent.
  if (!target) return;
  mPossibleToUse = false;
  Shoot(0, target->Owner);
  // Started on the world, so that the end of this action doesn't stop the count.
  if (World* world = World::Instance()) world->start(CheckCoolTime(this));
}

Routine ActionSupporterPernelRocketAttackOnEvade::CheckCoolTime(
    Ref<ActionSupporterPernelRocketAttackOnEvade> rocket) {
  for (float passed = 0; passed <= rocket->mCoolTime; passed += rocket->m_owner->fixedDeltaTime()) {
    co_await nextPhysicsStep();
    if (!rocket || !rocket->m_owner) co_return;
  }
  rocket->mPossibleToUse = true;
}

// --- Shots that do something to whom they hit

bool ActionSupporterFenwyePjtAttack::OnProjectileHit(Unit* hitTarget) {
  if (!hitTarget) return false;
  EventMgr::Instance()->SendEvent(NewDebuff(EVENT_DEBUFF_BREAK_SHIELD, hitTarget, eBuffIconType::None, 0));
  return true;
}

bool ActionSupporterYseltIce::OnProjectileHit(Unit* hitTarget) {
  constexpr float mFreezeDuration = 5;
  if (!hitTarget) return false;
  EventMgr::Instance()->SendEvent(
      NewDebuff(EVENT_DEBUFF_FREEZE, hitTarget, eBuffIconType::Debuff_Freeze, mFreezeDuration));
  return true;
}

bool ActionSupporterWystanAttack::OnProjectileHit(Unit* hitTarget) {
  if (!hitTarget) return false;
  BuffEvent& debuff =
      NewDebuff(EVENT_DEBUFF_FREEZE, hitTarget, eBuffIconType::Debuff_Freeze, option().duration);
  // CmptBuffDebuff knows a running debuff by its id, so freezes from the same action don't run
  // side by side.
  debuff.id = TableId;
  debuff.battleOptionData->effType = toNumber(EffectManager::eType::Common);
  EventMgr::Instance()->SendEvent(debuff);
  return true;
}

bool ActionSupporterThrenlyAttack::OnProjectileHit(Unit*) {
  BuffEvent& poison =
      NewDebuff(EVENT_DEBUFF_DOT_DMG, m_owner, eBuffIconType::Debuff_Addiction, option().duration);
  // The sender is the owner here, and this subject turns the poison to those it has hit, whichever
  // unit the projectile struck.
  poison.eventSubject = eEventSubject::HitTargetList;
  poison.value = option().value2;
  poison.value2 = 5;
  poison.tick = option().tick;
  EventMgr::Instance()->SendEvent(poison);
  return true;
}

// --- A burst of ice

Routine ActionSupporterCalvraIce::Run() {
  constexpr float mProjectileFireTerm = 0.15f;
  const Ref<Unit> target = MainOrNearestTarget();
  for (size_t i = 0; target && i < mListProjectile.size(); ++i) {
    // No wait before the first; the five leave at about 0, 0.15, 0.3, 0.45 and 0.6 seconds.
    for (; i > 0 && !reached(m_checkTime, mProjectileFireTerm); m_checkTime += time::kPhysicsStep)
      co_await nextPhysicsStep();
    m_checkTime = 0;
    Shoot(i, target);
  }
}

bool ActionSupporterCalvraIce::OnProjectileHit(Unit*) {
  CallFollowUp(option(), eBOAddCallTiming::OnSend);
  return true;
}
