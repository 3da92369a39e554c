/*
 * Carries a hit on a unit from the first checks to what the player sees. OnHit leads: it settles
 * whether the hit counts, runs the options that answer it, lets CalcDamage find the damage and
 * TakeDamage apply it, and then handles shield break, armour and display. hitState goes in as the
 * caller's wish and comes out as what became of the hit. The options may strike back or end a
 * unit, so the attacker and this unit are checked again after them. The last part holds animations
 * still for a few frames and makes sure that they run on.
 */
#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/geometry.h"
#include "engine/math/random.h"
#include "engine/render/screen.h"
#include "state/GameInfo.h"

using Stat = UnitBuffStats::eBuffStatType;

// --- Damage

// What changes of stats ask about an attack of that one.
static UnitBuffStats::Use useOf(const Unit& attacker, eToExecuteType toExecuteType, bool isRangeAttack,
                                const Projectile* projectile, bool isUltimateSkill) {
  ActionSystem* actions = attacker.actionSystem;
  // A projectile can land when its shooter is already busy with something else, so the action that
  // fired it is asked as well as the current one.
  const ActionBase* shooter = projectile ? projectile->OwnerAction.get() : nullptr;
  // An attacker without an action system counts as making a normal attack.
  return {.toExecuteType = toExecuteType,
          .isRangeAttack = isRangeAttack,
          .isNormalAttck = !actions || actions->IsCurrentNormalAttackAction(),
          .isUltimateSkill = isUltimateSkill,
          .isWeaponSkill = (actions && actions->IsCurrentWeaponSkillAction()) ||
                           (shooter && ActionSystem::IsWeaponSkillAction(shooter->actionCommand))};
}

// Raised and lowered by what acts on `unit`, in a fight against `other`.
static float changed(const Unit& unit, Stat stat, float value, UnitBuffStats::Use use, Unit* other) {
  // The record is passed by value, so setting the target here does not disturb the caller, who
  // uses one record for both sides of the fight.
  use.target = other;
  return unit.unitBuffStats ? unit.unitBuffStats->Calc(use, stat, value) : value;
}

// Skills with a cool time hit harder.
static float withSkillRatio(const Unit& attacker, const Projectile* projectile, float damage) {
  if (!attacker.actionSystem) return damage;
  // A projectile is traced to its skill by table id; a direct blow belongs to the action now
  // running.
  const auto* skill = projectile ? attacker.actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(
                                       projectile->OwnerActionTableId)
                                 : dynamic_cast<const ActionSelectSkillBase*>(attacker.actionSystem->peek());
  // A normal attack is no skill, and a skill without a cool time earns nothing extra.
  if (!skill || skill->MaxCoolTime <= 0) return damage;
  damage *= 1 + attacker.IncreaseSkillAtkValue;
  // The two bonuses multiply: 100 damage with 0.2 and 0.5 becomes 100 * 1.2 * 1.5 = 180.
  return damage * (1 + battleConfig().CharSkillDmgRatio);
}

// Runs on the unit that is hit. It overwrites isCritical instead of adding to it, and leaves the
// result in the attacker's lastAttackPower as well. The steps multiply on each other, and defence
// comes last, after the critical bonus and the random spread.
float Unit::CalcDamage(Unit* attacker, eToExecuteType toExecuteType, float damage, bool& isCritical,
                       bool isRangeAttack, bool skipCritical, Projectile* projectile, bool isUltimateSkill) {
  // A clone's blow is reckoned with the stats and changes of its owner, who also receives
  // lastAttackPower. The clone's own strength has to be in the damage passed in.
  if (attacker->isClone && attacker->cloneOwner) attacker = attacker->cloneOwner;
  Unit* target = this;
  attacker->LastProjectile = projectile;

  damage = attacker->unit2ndStats->CalcAttackPower(attacker, target, damage);
  damage = unit2ndStats->CalcDamageDown(attacker, target, damage);
  if (toExecuteType == eToExecuteType::Unit) damage = withSkillRatio(*attacker, projectile, damage);

  const auto use = useOf(*attacker, toExecuteType, isRangeAttack, projectile, isUltimateSkill);
  damage = changed(*attacker, Stat::AttackPower, damage, use, target);
  damage = changed(*target, Stat::Damage, damage, use, attacker);

  // A critical hit decided beforehand stands even when skipCritical is set; that flag just
  // prevents the roll.
  isCritical = attacker->decideCritical;
  if (!isCritical && !skipCritical) {
    float chance = attacker->unit2ndStats->CalcCriticalProbability(attacker->criticalRate);
    chance = changed(*attacker, Stat::CriticalRate, chance, use, target);
    chance = changed(*target, Stat::CriticalResist, chance, use, attacker);
    // Chances are in ten-thousandths: 2500 with a fixCriticalRate of 1 wins about one roll in
    // four.
    isCritical = chance * attacker->fixCriticalRate > static_cast<float>(random::below(0, 10000));
  }
  if (isCritical) {
    damage *= attacker->unit2ndStats->CalcCriticalRatio();
    damage = changed(*attacker, Stat::CriticalDmg, damage, use, target);
    damage = changed(*target, Stat::CriticalDef, damage, use, attacker);
  }

  damage *= random::inclusive(battleConfig().MinDmgRndRatio, battleConfig().MaxDmgRndRatio);
  // Defence is in ten-thousandths, too: a rate of 2500 turns 200 damage into 150. From 10000 on
  // nothing is left, and the cap keeps the result from going below zero.
  damage -= damage * std::min(1.0f, defenceRate / 10000);
  return attacker->lastAttackPower = std::max(0.0f, damage);
}

// --- Being hit

// Effects that begin and end with a hit.
constexpr int32_t kShatterId = 9999999;
constexpr int32_t kGiveHpId = 9999998;

// The facts of one hit, handed from step to step. Attacker and projectile are held as Ref and
// tested again before use, since either can end while the hit is handled. The kind is a plain
// reference, so a Hit must not outlive the call that made it.
struct Unit::Hit {
  Ref<Unit> attacker;
  eToExecuteType toExecuteType;
  const sAniEvent& kind;
  Ref<Projectile> projectile;
  bool isUltimateSkill;
  bool isMelee() const { return !kind.isRangeAttack && !projectile; }
  // A blow holds its attacker, too.
  void holdAttacker() const {
    // Ranged hits are left out, as their attacker is not in touch with the target.
    if (attacker && isMelee()) attacker->StartPauseFrame(false, kind.pauseFrame, true);
  }
};

// Where skills are practised, nothing else hurts.
static bool isSpared(const Unit& target, const Unit& attacker, eToExecuteType toExecuteType) {
  // Applies to enemies and their gates in a world with OnlySkills. Supporters and normal attacks
  // are the ones made harmless; OnHit sets their damage to 0 but lets the hit go on.
  const int32_t layer = target.object()->layer();
  if (layer != toNumber(eLayer::Enemy) && layer != toNumber(eLayer::EnemyGate)) return false;
  const World* world = World::Instance();
  if (!world || !world->OnlySkills) return false;
  return toExecuteType == eToExecuteType::Supporter ||
         (attacker.actionSystem && attacker.actionSystem->IsCurrentNormalAttackAction());
}

bool Unit::IsBlocked(const Hit& hit) const {
  // An ultimate skill gets through invincibility, except in the arena.
  if (CurrentSuperArmor == eSuperArmor::Invincible && (!hit.isUltimateSkill || InArena())) return true;
  const EAttackAttr attribute = hit.kind.atkAttr;
  // Immunity to an attribute does not stop an ultimate skill, and a hit without an attribute is
  // not looked up at all.
  return attribute != EAttackAttr::NONE && !hit.isUltimateSkill &&
         std::find(ListImmuneAtkAttr.begin(), ListImmuneAtkAttr.end(), attribute) != ListImmuneAtkAttr.end();
}

void Unit::RunHitOptions(eBOTimingType timingType) {
  // An option run here may lead to another hit on this unit, which would come back to this method.
  // The flag makes the inner call do nothing and so ends the circle.
  if (runsHitOptions_) return;
  runsHitOptions_ = true;
  ExecuteBattleOption(timingType, 0, false, false, nullptr);
  runsHitOptions_ = false;
}

// Ice breaks under the next hit, which hurts the more.
bool Unit::Shatter(const Hit& hit) {
  if (!cmptBuffDebuff || !cmptBuffDebuff->HasDebuff(eEventType::EVENT_DEBUFF_FREEZE)) return false;
  // The freeze goes first, so one freeze raises the damage of one hit.
  cmptBuffDebuff->RemoveDebuff(eEventType::EVENT_DEBUFF_FREEZE);
  const auto evt = std::make_shared<BuffEvent>();
  // OnHit takes the debuff off by this id as soon as the damage is reckoned, so the duration below
  // is just an upper limit.
  evt->id = kShatterId;
  evt->eventType = eEventType::EVENT_DEBUFF_DMG_RATE_UP;
  evt->eventSubject = eEventSubject::SelectTarget;
  evt->SelectTarget = this;
  evt->sender = hit.attacker;
  evt->value = 0.3f;
  evt->duration = 1;
  evt->battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
  EventMgr::Instance()->SendEvent(*evt);
  return true;
}

void Unit::FreezeBy(const sAniEvent& kind) {
  // The value is the length of the freeze, so zero or less means there is none.
  if (kind.atkAttr != EAttackAttr::Freeze || kind.AtkAttrValue1 <= 0) return;
  const auto evt = std::make_shared<BuffEvent>();
  evt->eventType = eEventType::EVENT_DEBUFF_FREEZE;
  evt->eventSubject = eEventSubject::Self;
  evt->sender = this;
  evt->duration = kind.AtkAttrValue1;
  evt->buffIconType = eBuffIconType::Debuff_Freeze;
  evt->battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
  EventMgr::Instance()->SendEvent(*evt);
}

// The same hit takes from shield and life.
void Unit::TakeDamage(const Hit& hit, float damage, bool isCritical) {
  const World* world = World::Instance();
  if (isCritical && world && world->InGameCamera)
    world->InGameCamera->PlayShake(0.2f, battleConfig().ShakePower, 2, 0.2f);
  // In training neither shield nor life drops, while the shake and the rest of the hit still
  // happen.
  if (!world || world->StageType != eSTAGETYPE::STAGE_TRAINING) {
    const auto use =
        useOf(*hit.attacker, hit.toExecuteType, hit.kind.isRangeAttack, hit.projectile, hit.isUltimateSkill);
    // Shield and life are charged separately and nothing carries over. If 100 damage counts as 150
    // against a shield of 120, the shield ends at 0 and SubHp still gets the full 100.
    const float fromShield = changed(*hit.attacker, Stat::AttackPowerToShield, damage, use, this);
    // The inner limit keeps a negative amount from refilling the shield, the outer one keeps the
    // shield from going below zero.
    curShield = std::max(0.0f, curShield - std::max(0.0f, fromShield));
    SubHp(damage, isCritical);
  }
  // A rest below 1 counts as dead, so 0.4 becomes 0. On the Player layer in a lesson it becomes 1
  // instead, and the player lives on.
  if (curHp < 1)
    curHp = object()->layer() == toNumber(eLayer::Player) && world && world->IsLesson ? 1.0f : 0.0f;
}

// Uses the attacker that OnHit has stored. The unit does not turn to a dead attacker or to a
// player's clone, nor in the middle of its own normal attack.
void Unit::TurnToAttacker() {
  if (!lookTargetOnHit || !attacker || attacker->curHp <= 0 ||
      attacker->object()->layer() == toNumber(eLayer::PlayerClone) ||
      (actionSystem && actionSystem->IsCurrentNormalAttackAction()))
    return;
  LookAtTarget(attacker->object()->worldPosition());
}

// A mark that heals whoever hits it.
void Unit::GiveHpToAttacker(const Hit& hit, float damage) {
  if (!hit.attacker) return;
  const auto evt = std::make_shared<BuffEvent>();
  evt->id = kGiveHpId;
  evt->eventType = eEventType::EVENT_BUFF_HEAL_ABS;
  // With the attacker as sender, Self means that the attacker is healed and not the marked unit.
  evt->eventSubject = eEventSubject::Self;
  evt->sender = hit.attacker;
  evt->value = damage * MarkingInfo.Value1;
  evt->battleOptionData->buffDebuffType = eBuffDebuffType::Buff;
  // Without a positive Value2 the healing comes at once; otherwise it travels with an effect.
  if (MarkingInfo.Value2 <= 0) return EventMgr::Instance()->SendEvent(*evt);

  constexpr int32_t kArrivalEffect = 30030;
  const float flight = EffectManager::Instance()->Play(this, hit.attacker, MarkingInfo.EffId,
                                                       EffectManager::eType::Each_Monster_Normal_Hit,
                                                       kArrivalEffect, EffectManager::eType::Common);
  // The healing is sent at nine tenths of the flight, shortly before the effect arrives. A flight
  // of 1 second gives 0.9.
  EventMgr::Instance()->SendEventLater(evt, flight * 0.9f);
}

static bool holds(const Unit::sConditionalSuperArmor& armour, const Unit& attacker) {
  using enum Unit::ESuperArmorConditionType;
  // No armour means nothing to hold, whatever the condition says. A condition type other than the
  // two below does not hold either.
  if (armour.superArmor == Unit::eSuperArmor::None) return false;
  return (armour.conditionType == GRADE && toNumber(attacker.grade) == armour.compareValue) ||
         (armour.conditionType == MON_TYPE && toNumber(attacker.monType) == armour.compareValue);
}

// Returns true only if this hit broke the shield and the unit was not finished by it; how the hit
// ended is in hitState.
bool Unit::OnHit(Unit* attackerNow, eToExecuteType toExecuteType, AniEventPtr attackerEvt, float damage,
                 bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  if (ignoreHit || !IsActivate() || curHp <= 0 || !attackerNow) return false;
  // A part passes the whole hit to its parent and takes no damage itself. The caller still gets
  // isCritical and hitState through the references, but not the parent's result.
  if (parent) {
    parent->OnHit(attackerNow, toExecuteType, attackerEvt, damage, isCritical, hitState, projectile,
                  isUltimateSkill);
    return false;
  }
  const Hit hit{attackerNow, toExecuteType, *attackerEvt, projectile, isUltimateSkill};
  if (isSpared(*this, *attackerNow, toExecuteType)) damage = 0;
  if (MarkingInfo.MarkingType == eMarkingType::ConnectingAttack) damage *= MarkingInfo.DmgRatio;
  // Overrides whatever state the caller asked for.
  if (IsBlocked(hit)) hitState = eHitState::OnlyEffect;

  if (grade != eGrade::Boss && isVisible && hpBar) hpBar->object()->setActive(true);
  ShowMesh(true);
  attacker = attackerNow;
  attackerAniEvt = attackerEvt;
  if (ActionBase* action = attackerNow->actionSystem ? attackerNow->actionSystem->peek() : nullptr)
    AttackerActionOnHit = action;

  if (hitState == eHitState::OnlyEffect) {
    // No damage was reckoned, so the figure from an earlier hit must not remain.
    attackerNow->lastAttackPower = 0;
    hit.holdAttacker();
    ShowHit(hitState, false);
    return false;
  }

  // Run before the damage is reckoned, so that what the options change counts for this very hit.
  RunHitOptions(eBOTimingType::OnHit);
  // Has to come before FreezeBy, or a freezing hit would at once break its own ice.
  const bool isShattered = Shatter(hit);
  FreezeBy(hit.kind);
  // What it answered with may have come back to it, or ended its attacker.
  if (!hit.attacker || !IsActivate() || curHp <= 0) {
    hitState = eHitState::Fail;
    return false;
  }

  // A flag of its own, because CalcDamage overwrites it and a critical hit already set by the
  // caller must stand.
  bool isRolled = false;
  damage = CalcDamage(hit.attacker, toExecuteType, damage, isRolled, hit.kind.isRangeAttack, false,
                      hit.projectile, isUltimateSkill);
  if (isShattered) cmptBuffDebuff->RemoveDebuffById(kShatterId);
  isCritical |= isRolled;

  // Kept so that the break is seen as a step from above zero to zero; later hits on an empty
  // shield do not break it again.
  const float shieldBefore = curShield;
  TakeDamage(hit, damage, isCritical);
  TurnToAttacker();
  if (MarkingInfo.MarkingType == eMarkingType::GiveHp) GiveHpToAttacker(hit, damage);
  // A fatal hit ends here, without shake, drag or shield break. A unit with isLockDie goes on even
  // at zero life.
  if (curHp <= 0 && !isLockDie) {
    hitState = eHitState::Success;
    return false;
  }

  // Comes before the conditional armour is looked at, so a hit that armour turns into OnlyDamage
  // does not hold its attacker here.
  if (hitState == eHitState::OnlyDamage) hit.holdAttacker();
  if (hitState == eHitState::Success && hit.attacker && holds(ConditionalSuperArmor, *hit.attacker))
    hitState = eHitState::OnlyDamage;
  const bool isBroken = shieldBefore > 0 && maxShield > 0 && curShield <= 0;
  if (isBroken) BreakShield();

  // A unit without animation events cannot flash, so it shakes instead.
  const bool isShaken = (hitState == eHitState::OnlyDamage || !aniEvent) && curHp > 0;
  if (isShaken) {
    if (hit.kind.hitEffectId >= 1)
      EffectManager::Instance()->Play(this, hit.kind.hitEffectId,
                                      EffectManager::eType::Each_Monster_DamageOnly_Hit, 0, false, false);
    Shake();
  }
  if (hit.kind.IsDragAtk && hit.attacker) Dragged(hit.attacker, hit.kind.DragAttackSpeed);
  // A hit that armour has lowered to OnlyDamage does not count as a success for the attacker.
  if (hitState == eHitState::Success) {
    if (hit.attacker) hit.attacker->curSuccessAttack = true;
    RunHitOptions(eBOTimingType::OnHitAction);
  }
  ShowHit(hitState, isShaken);
  return isBroken;
}

// --- What a hit shows

void Unit::Flash(Callback<void()> callbackOnEnd) {
  if (!aniEvent) return;
  // The flash lasts nine frames at the target rate, 0.15 seconds at 60. A rate of zero or less
  // counts as 1, which avoids dividing by zero.
  const float frames = static_cast<float>(std::max(1, screen::targetFrameRate()));
  aniEvent->SetFlash(rimColorOnHit, rimMinOnHit, rimMaxOnHit, 9 / frames, std::move(callbackOnEnd));
}

void Unit::ShowHit(eHitState hitState, bool isShaken) {
  // Armour of these two levels shows no flash, so no flash end can take the unit off the hit
  // targets; unless it is shaking, that is done at once.
  const bool isArmoured = CurrentSuperArmor == eSuperArmor::Lv1 || CurrentSuperArmor == eSuperArmor::Lv2;
  if (isArmoured) {
    if (!isShaken) RemoveHitTarget();
  } else if (aniEvent) {
    const Callback<void()> onEnd = hitState == eHitState::OnlyEffect
                                       ? Callback<void()>(this, &Unit::RemoveHitTarget)
                                       : Callback<void()>();
    Flash(onEnd);
    if (child) child->Flash(onEnd);
  }
  PlayHitEffect();
}

void Unit::PlayHitEffect() {
  if (!m_psHit) return;
  m_psHit->object()->setActive(true);
  EffectManager::Instance()->RegisterStopEff(m_psHit, object(), {});
}

void Unit::RemoveHitTarget() {
  if (World* world = World::Instance()) world->RemoveHitTarget(this);
}

eAnimation Unit::GetHitAni(eHitDirection hitDir) const {
  // Directions count from 1 and the list from 0, so direction 1 takes entry 0. None and directions
  // without an entry fall back on the plain Hit.
  const auto index = static_cast<size_t>(toNumber(hitDir)) - 1;
  return hitDir != eHitDirection::None && index < m_listAniHit.size() ? m_listAniHit[index] : eAnimation::Hit;
}

void Unit::UpdateTargetHp(Unit* target) {
  const World* world = World::Instance();
  BattlePanel* panel = world ? world->UIPlay : nullptr;
  // The gauge belongs to bosses, and clones do not drive it. A null target passes this line so
  // that the next one can hide the gauge.
  if (!panel || isClone || (target && target->grade != eGrade::Boss)) return;
  if (!target || target->curHp <= 0) return panel->ActiveTargetGauge(false, target);
  panel->UpdateTargetHp(target, target->tableName, target->curHp, target->maxHp);
  if (target->maxShield > 0) panel->UpdateTargetShield(target->curShield, target->maxShield);
}

// --- Hit pauses

void Unit::StartPauseFrame(bool isCritical, float pauseFrame, bool isAttacker) {
  if (withoutAniEvent || curHp <= 0 || !IsActivate()) return;
  // The one hit has the pause scaled by this ratio, the attacker only if the settings ask for
  // equal pauses: 10 frames at 0.5 become 5.
  if (battleConfig().SamePauseFrameOnHit || !isAttacker) pauseFrame *= battleConfig().PauseFrameGapRatio;
  if (isCritical) pauseFrame *= battleConfig().CriticalPauseFrameRatio;
  // Ends a pause still running, or its routine would release the animation in the middle of the
  // new one. It also clears isPauseFrame, so the flag is set after it.
  StopPauseFrame();
  isPauseFrame = true;
  m_crPauseFrame_ = start(PauseFrame(pauseFrame));
}

void Unit::StopPauseFrame() {
  if (withoutAniEvent || curHp <= 0) return;
  m_crPauseFrame_.stop();
  // A stopped routine does not reach its own last step, so it is done here.
  EndPauseFrame();
}

// Whom something else holds stays held.
void Unit::EndPauseFrame() {
  if (aniEvent && !isPause) aniEvent->Resume();
  isPauseFrame = false;
}

Routine Unit::PauseFrame(float frames) {
  aniEvent->PauseFrame();
  // Frames count as thirtieths of a second: 6 frames give 0.2 at a time scale of 1, and 0.1 at
  // 0.5.
  co_await seconds(frames / 30 * time::scale());
  EndPauseFrame();
}
