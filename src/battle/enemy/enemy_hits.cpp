// What a hit leads to: a reaction, a broken shield, a new target, death.

#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/Enemy.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "state/GameInfo.h"

using HitState = ActionHit::eState;

// A unit without data counts as one that is stunned.
bool Enemy::StunsWhenBroken() const {
  return !data || data->ShieldBreakEffect != toNumber(eShieldBreakEffectType::Nothing);
}

// Returns true only when the blow broke the shield and this unit itself is to be stunned by that;
// the early returns give false even for a broken shield. Super::OnHit has to come first, since
// hitState, curHp and curShield are judged after it.
bool Enemy::OnHit(Unit* attackerNow, eToExecuteType toExecuteType, AniEventPtr blow, float damage,
                  bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  const Ref<Unit> from = attackerNow;
  const bool isBroken = Super::OnHit(attackerNow, toExecuteType, blow, damage, isCritical, hitState,
                                     projectile, isUltimateSkill) &&
                        StunsWhenBroken();
  if (parent) return false;  // that one reacts
  ShowOnGauge();
  if (hitState == eHitState::OnlyEffect || !from || !actionSystem) return false;

  // One object serves all hits and is overwritten by each, so an action that still holds it sees
  // the newest blow. It must be filled before React, which hands it on.
  if (!mActionParamHit_) mActionParamHit_ = std::make_shared<ActionParamHit>();
  mActionParamHit_->Set(from, blow->behaviour, from->GetAirAttackJumpPower() * floatingJumpPowerRatio,
                        blow->hitDir, blow->hitEffectId, isCritical,
                        from->aniEvent ? from->aniEvent->GetCurCutFrameLength() : 0, hitState, blow->atkAttr);
  React(*blow, *from, isBroken, hitState);

  // With maxHp 500 and AggroHpPercentage 0.6, a blow that leaves 250 hp (0.5) turns the enemy on
  // its attacker. The old routine is stopped first; otherwise it would take the target away again
  // before the new time is over.
  if (curHp <= 0) {
    mCrAggro_.stop();
  } else if (AI && AI->CheckAggro && maxHp > 0 && curHp / maxHp <= AI->AggroHpPercentage) {
    mCrAggro_.stop();
    mCrAggro_ = start(UpdateAggro(from));
  }
  if (data && !data->HitSnd.empty())
    SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::Monster, "HitSnd");
  return isBroken;
}

// The first case that fits takes the blow, so their order matters. A counter guard comes before
// everything, even a broken shield. Past the first three cases only OnlyDamage is left, and there
// the stun goes before death, and death before the recharge of the shield.
void Enemy::React(const sAniEvent& blow, Unit& from, bool isBroken, eHitState hitState) {
  if (auto* guard = dynamic_cast<ActionEnemyCounterAttackBase*>(actionSystem->peek()))
    return guard->OnUpdating(nullptr);
  if (hitState == eHitState::Success && from.actionSystem) return Flinch(from);
  if (hitState != eHitState::OnlyDamage) {
    if (ActionBase* action = actionSystem->currentAction()) action->OnUpdating(mActionParamHit_);
    return;
  }
  if (isBroken) {
    // An animation that stands still gets its speed back first, so that the stun can be seen to
    // play.
    if (aniEvent && aniEvent->aniSpeed() <= 0) RestoreSpeed();
    Stun(&from, blow.hitEffectId, mActionParamHit_->attackerAniCutFrameLength, hitState, blow.atkAttr,
         mActionParamHit_->critical);
  } else if (curHp <= 0) {
    DieAtOnce();
  } else if (curShield > 0) {
    ChargeShieldAgain();
  }
}

// A reaction that runs takes a light blow as one more; skills and heavy blows begin a new one.
void Enemy::Flinch(Unit& from) {
  // The tree must be still during the reaction, or it would go on commanding actions.
  StopBT();
  auto* hit = actionSystem->GetCurrentAction<ActionHit>();
  if (from.actionSystem->IsCurrentSkillAction()) {
    reserveStun = false;
    if (hit && hit->State != HitState::Stun) hit = nullptr;
  }
  const bool isLight = mActionParamHit_->attackerBehaviour == eBehaviour::Attack;
  // While State is Normal, an Attack joins the running reaction and a heavier blow begins a new
  // one. In the other states but StandUp, a heavier blow joins as well. From StandUp a new one
  // always begins, and a skill joins only a Stun, because hit was cleared above for the rest.
  if (hit && hit->State != HitState::StandUp && (hit->State != HitState::Normal || isLight))
    return hit->OnUpdating(mActionParamHit_);
  actionSystem->CancelCurrentAction();
  BeginHit();
}

// Whoever is frozen can't react. Then its tree begins anew, or it would stand there for ever.
void Enemy::BeginHit() {
  if (!CommandAction(eActionCommand::Hit, mActionParamHit_) && curHp > 0) StartBT();
}

// Under super armour nothing shows that it was hit, so it falls where it is.
void Enemy::DieAtOnce() {
  // The state is read before the cancelling below, which may end this very reaction.
  const auto* hit = actionSystem->GetAction<ActionHit>(eActionCommand::Hit);
  const bool lies = hit && (hit->State == HitState::Float || hit->State == HitState::Down);
  const auto param =
      lies ? std::make_shared<ActionParamDie>(ActionParamDie::eState::Down, attacker.get()) : nullptr;
  actionSystem->CancelCurrentAction();
  CommandAction(eActionCommand::Die, param);
}

// --- The shield

void Enemy::Stun(Unit* from, int32_t hitEffectId, float cutFrameLength, eHitState hitState,
                 EAttackAttr attribute, bool isCritical) {
  // Stopped even when there is no action system, so the shield doesn't refill behind a stun.
  m_crChargeShield_.stop();
  if (!actionSystem) return;
  actionSystem->CancelCurrentAction();
  StopBT();
  const float jumpPower = from ? from->GetAirAttackJumpPower() * FLOATING_JUMP_POWER_RATIO : 0;
  if (!mActionParamHit_) mActionParamHit_ = std::make_shared<ActionParamHit>();
  // React passes in fields of this same object. The arguments are copies, so overwriting it here
  // doesn't harm them.
  mActionParamHit_->Set(from, eBehaviour::StunAttack, jumpPower, eHitDirection::Up, hitEffectId, isCritical,
                        cutFrameLength, hitState, attribute);
  BeginHit();
}

void Enemy::StunAfterShieldBreak() {
  Stun(attacker, attackerAniEvt ? attackerAniEvt->hitEffectId : 0, 0, eHitState::Success, EAttackAttr::NORMAL,
       false);
}

void Enemy::EndDotShieldDmg() {
  if (curHp <= 0 || !IsActivate()) return;  // the effect ends because its unit does
  // Without a stun to come, an empty shield simply starts to charge, like one that has something
  // left.
  if (curShield > 0 || !StunsWhenBroken()) return ChargeShieldAgain();
  BreakShield();
  StunAfterShieldBreak();
}

// Both routines are stopped so that only one raises the shield. Each call also begins the delay
// anew, so steady blows keep putting the recharge off.
void Enemy::ChargeShieldAgain() {
  m_crRestoreShield_.stop();
  m_crChargeShield_.stop();
  m_crChargeShield_ = start(ChargingShield());
}

Routine Enemy::ChargingShield() {
  co_await seconds(battleConfig().SuperArmorRegenStartTime);
  // With maxShield 300 and SuperArmorRegenSpeedTime 3, the shield gains 100 a second: an empty one
  // is full after 3 seconds, one at 150 after 1.5. The last step may go too far, hence the plain
  // maxShield behind the loop.
  const float rate = maxShield / battleConfig().SuperArmorRegenSpeedTime;
  while (curShield < maxShield && curHp > 0) {
    // Gives way to the effect that drains the shield and leaves curShield where it is;
    // EndDotShieldDmg can start the charging again.
    if (cmptBuffDebuff && cmptBuffDebuff->IsExecution(eEventType::EVENT_DEBUFF_DOT_SHIELD_DMG)) co_return;
    curShield += rate * time::delta();
    UpdateShieldGauge();
    co_await nextFrame();
  }
  curShield = maxShield;
  UpdateShieldGauge();
}

// --- Whom it turns on

Routine Enemy::UpdateAggro(Ref<Unit> from) {
  SetMainTarget(from);
  for (float passed = 0; passed < AI->AggroEndTime; passed += time::delta()) co_await nextFrame();
  const World* world = World::Instance();
  // Once the time is over the target is the other object again, or null when there is none,
  // whoever was the target before.
  SetMainTarget(world && world->EnemyMgr ? world->EnemyMgr->otherObject.get() : nullptr);
}

bool Enemy::IsAttackImpossible() const { return AI && m_atkImpossibleTime_ > 0; }

// --- Life, as it is shown

void Enemy::ShowOnGauge() {
  const World* world = World::Instance();
  if (grade == eGrade::Boss && world && world->Player) world->Player->UpdateTargetHp(this);
}

void Enemy::UpdateShieldGauge() {
  const World* world = World::Instance();
  if (!world || !world->Player) return;
  if (grade == eGrade::Epic && hpBar) hpBar->UpdateShield(curShield, maxShield);
  // The boss shows its shield on the player's gauge instead of a bar of its own, and ShowOnGauge
  // still asks for the Boss grade.
  if (world->Boss == this) ShowOnGauge();
}

// This and the overrides below let the base change the values first, as the gauge is drawn from
// the new ones. A change of hp needs it, too, because the boss's gauge shows both.
void Enemy::AddHp(eToExecuteType toExecuteType, float add) {
  Super::AddHp(toExecuteType, add);
  UpdateShieldGauge();
}
void Enemy::AddHpPercentage(eToExecuteType toExecuteType, float add) {
  Super::AddHpPercentage(toExecuteType, add);
  UpdateShieldGauge();
}
void Enemy::AddHpPerCost(eToExecuteType toExecuteType, float add) {
  Super::AddHpPerCost(toExecuteType, add);
  UpdateShieldGauge();
}
void Enemy::SubHp(float damage, bool isCritical) {
  Super::SubHp(damage, isCritical);
  UpdateShieldGauge();
}
bool Enemy::SubShield(float sub) {
  // Nothing is redrawn when the base refuses.
  if (!Super::SubShield(sub)) return false;
  UpdateShieldGauge();
  return true;
}

// --- What it shrugs off

bool Enemy::IsImmuneFloat() const { return data && data->Immune_Fly; }
// Without data a unit is immune to none of these.
bool Enemy::IsImmuneDown() const { return data && data->Immune_Down; }
bool Enemy::IsImmuneKnockback() const { return data && data->Immune_KnockBack; }
bool Enemy::IsImmunePulling() const { return data && data->Immune_Pulling; }
Unit::eKnockBackType Enemy::GetKnockBackType() const {
  return data ? static_cast<eKnockBackType>(data->KnockBack_Type) : eKnockBackType::None;
}
