/*
 * Changes a unit's hit points, skill points, shield and super armour, and passes the outcome to
 * the HUD and the health bar. Shield and super armour hang together: a charge sets Lv2, while a
 * break sets None and starts a timed routine that charges the shield again. SetSuperArmor hands
 * out an id that RestoreSuperArmor expects back, and a forced change resets that count to 0.
 */
#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "assets/effects/HUDResMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/World.h"
#include "engine/effect/particle_system.h"
#include "state/GameInfo.h"

static bool isPlayerSide(const Unit& unit) { return unit.object()->layer() == toNumber(eLayer::Player); }

// --- Life, skill points, shield

static void showRecovery(Unit& unit, float healed) {
  const int32_t shown = toInt(healed);
  HUDResMgr::Instance()->ShowRecovery(&unit, isPlayerSide(unit), shown);
  if (unit.grade != Unit::eGrade::Boss && unit.hpBar) unit.hpBar->AddHp(static_cast<float>(shown));
}

void Unit::AddHp(eToExecuteType toExecuteType, float add) {
  const float healed = unitBuffStats->Calc({.toExecuteType = toExecuteType, .target = this},
                                           UnitBuffStats::eBuffStatType::Heal, add);
  // With curHp at 90 of 100, a heal of 30 ends at 100, yet the HUD is still given the whole 30.
  curHp = std::max(curHp, std::min(curHp + healed, maxHp));  // nobody is hurt by a heal
  showRecovery(*this, healed);
}
void Unit::AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) {
  Unit::AddHp(toExecuteType, maxHp * addPercentage);
}
// Heals a share of what is lost: at 400 of 1000, a share of 0.5 asks for 300 before buffs.
void Unit::AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) {
  Unit::AddHp(toExecuteType, (maxHp - curHp) * addPercentage);
}

void Unit::SubHp(float damage, bool isCritical) {
  const World* world = World::Instance();
  if (!world || world->EnableDamage) curHp = clamp(curHp - damage, 0, maxHp);
  Flash({});
  if (child) child->Flash({});
  // A hit of 0.3 still shows as 1, so that a weak hit does not look like none; the health bar gets
  // the unrounded damage.
  const int32_t shown = damage > 0 ? std::max(1, toInt(damage)) : 0;
  HUDResMgr::Instance()->ShowDamage(this, isPlayerSide(*this), isCritical, shown);
  if (grade != eGrade::Boss && hpBar) hpBar->SubHp(damage);
}

// Returns true when a shield took the hit, even if that emptied it. Damage beyond the shield is
// dropped here: 5 left and a hit of 20 give 0 and true. The effects of a break belong to
// BreakShield.
bool Unit::SubShield(float sub) {
  if (curShield <= 0) return false;
  curShield = clamp(curShield - sub, 0, maxShield);
  return true;
}

void Unit::UseSp(float sp, bool /*decrease*/) { curSp = clamp(curSp - sp, 0, battleConfig().USMaxSP); }

void Unit::BreakShield() {
  using eSoundType = SoundManager::eSoundType;
  curShield = 0;
  ForceSetSuperArmor(eSuperArmor::None);
  // Ends an earlier wait, so that two routines never recharge the same shield.
  m_crRestoreShield_.stop();
  m_crRestoreShield_ = start(CheckRestoreShild());
  PlayShieldEffect(m_psShieldBreak);
  if (charType == eCharacterType::Monster)
    SoundManager::Instance()->PlaySnd(eSoundType::Monster, "ArmorBreak");
  else if (charType == eCharacterType::Character)
    SoundManager::Instance()->PlaySnd(eSoundType::Player, "ArmorBreak");
}

Routine Unit::CheckRestoreShild() {
  for (float waited = 0; waited < stunDuration; waited += time::delta()) co_await nextFrame();
  co_await nextFrame();
  m_crRestoreShield_ = {};
  ChargeShield();
}

void Unit::ChargeShield() {
  curShield = maxShield;
  ForceSetSuperArmor(eSuperArmor::Lv2);
  UpdateShieldGauge();
  PlayShieldEffect(m_psShieldOnHit);
}

void Unit::ChargeShieldImmediate() {
  // A unit without a shield must not get Lv2 from ChargeShield. Stopping the wait keeps a pending
  // routine from charging a second time.
  if (maxShield <= 0) return;
  m_crRestoreShield_.stop();
  ChargeShield();
}

// On the side from which the attacker came.
void Unit::PlayShieldEffect(ParticleSystem* ps) {
  if (!ps || !MainCollider) return;
  ps->object()->setActive(true);
  if (!attacker) return;
  const Vec3 position = object()->worldPosition();
  Vec3 from = attacker->object()->worldPosition();
  // Levels the direction, so that the effect does not tilt towards an attacker who stands higher
  // or lower.
  from.y = position.y;
  const Vec3 side = normalized(from - position);
  // With the unit at the origin, radius 1, height 2 and the attacker at (5, 3, 0), the effect
  // lands at (1, 1, 0).
  ps->object()->setWorldPosition(position + side * MainCollider->radius() +
                                 Vec3{0, MainCollider->height() * 0.5f, 0});
  ps->object()->setWorldRotation(Quat::lookRotation(side));
  ps->play();
}

// --- Super armour

static bool isUpTo2(Unit::eSuperArmor level) { return toNumber(level) <= toNumber(Unit::eSuperArmor::Lv2); }

void Unit::ForceSetSuperArmor(eSuperArmor superArmor) {
  CurrentSuperArmor = superArmor;
  BeforeSuperArmor = eSuperArmor::None;
  mCreatedSuperArmorId_ = 0;
}

uint32_t Unit::SetSuperArmor(eSuperArmor newSuperArmor) {
  if (curShield > 0 && isUpTo2(newSuperArmor)) {
    ForceSetSuperArmor(eSuperArmor::Lv2);
    return 0;
  }
  // An equal level is accepted and gets a new id; a lower one is refused with 0.
  if (toNumber(newSuperArmor) < toNumber(CurrentSuperArmor)) return 0;
  BeforeSuperArmor = std::exchange(CurrentSuperArmor, newSuperArmor);
  return ++mCreatedSuperArmorId_;
}

void Unit::RestoreSuperArmor(uint32_t changedSuperArmorId) {
  if (curShield > 0 && isUpTo2(CurrentSuperArmor)) return ForceSetSuperArmor(eSuperArmor::Lv2);
  // Only the newest change can be undone. After changes 1 and 2, giving back 2 returns to the
  // level of 1 and makes 1 the newest; giving back 1 first leaves the level alone but clears
  // BeforeSuperArmor, so 2 later falls back to None.
  if (changedSuperArmorId == mCreatedSuperArmorId_) {
    CurrentSuperArmor = BeforeSuperArmor;
    // The check for 0 keeps the unsigned id from wrapping round.
    if (changedSuperArmorId != 0) mCreatedSuperArmorId_ = changedSuperArmorId - 1;
  }
  BeforeSuperArmor = eSuperArmor::None;
}
