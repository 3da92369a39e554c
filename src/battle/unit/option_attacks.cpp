#include "battle/unit/option_attacks.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"

using enum eEventType;

// --- Projectiles

static void fireAt(Unit& unit, const ProjectileEvent& evt, size_t index, Unit* target) {
  Projectile* projectile = evt.ListProjectile[index];
  if (!projectile || !target) return;
  const AniEventPtr kind = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None,
                                                 eAttackDirection::Skip, 0, 0, evt.value);
  sProjectileInfo info = AniEvent::CreateProjectileInfo(projectile);
  info.addedPosition = unit.GetCenterPos() - unit.object()->worldPosition();
  info.notAniEventAtk = true;
  projectile->Fire(evt.sender, *kind, info,
                   {.toExecuteType = evt.battleOptionData->toExecuteType, .target = target});
}

void optionAttacks::fire(Unit& unit, const ProjectileEvent& evt, bool all) {
  if (!evt.sender || evt.value2 <= 0) return;
  if (evt.value2 <= 1) {
    const UnitCollider* main = evt.sender->GetMainTargetCollider(true);
    if (main && !evt.ListProjectile.empty()) fireAt(unit, evt, 0, main->Owner);
    return;
  }
  const Unit::Colliders targets = evt.sender->GetTargetColliderList(false);
  if (targets.empty()) return;
  const auto wanted = all ? static_cast<size_t>(std::ceil(evt.value2)) : targets.size();
  for (size_t i = 0; i < std::min(wanted, evt.ListProjectile.size()); ++i)
    if (const UnitCollider* target = targets[std::min(i, targets.size() - 1)])
      fireAt(unit, evt, i, target->Owner);
}

Routine optionAttacks::fireRepeatedly(Ref<Unit> unit, std::shared_ptr<ProjectileEvent> evt) {
  constexpr float kRounding = 0.0001f;  // of many steps
  float sinceShot = 0;
  for (float fired = 0; unit && unit->curHp > 0;) {
    sinceShot += time::kPhysicsStep;
    if (evt->Duration > -1 && fired >= evt->Duration - kRounding) co_return;
    if (sinceShot >= evt->Tick - kRounding) {
      fire(*unit, *evt, false);
      fired += std::exchange(sinceShot, 0.0f);
    }
    co_await nextPhysicsStep();
  }
}

// --- Hits

static void playEffect(Unit& unit, int32_t effectId, int32_t type) {
  if (effectId >= 1)
    EffectManager::Instance()->Play(&unit, effectId, static_cast<EffectManager::eType>(type), 0, false,
                                    false);
}

std::shared_ptr<AttackEvent> optionAttacks::directHit(Unit* attacker, const sBattleOptionData& option,
                                                      AniEventPtr kind, float power) {
  auto attack = std::make_shared<AttackEvent>();
  attack->eventType = EVENT_BATTLE_ON_DIRECT_HIT;
  attack->sender = attacker;
  attack->ToExecuteType = option.toExecuteType;
  attack->aniEvent = std::move(kind);
  attack->atkPower = power;
  attack->atkDir = eAttackDirection::Skip;
  attack->notAniEventAtk = true;
  return attack;
}

static eBehaviour behaviourOfAttack(eEventType type) {
  switch (type) {
    case EVENT_ACTION_HIT_UPPER_ATTACK: return eBehaviour::UpperAttack;
    case EVENT_ACTION_HIT_KNOCKBACK_ATTACK: return eBehaviour::KnockBackAttack;
    case EVENT_ACTION_HIT_DOWN_ATTACK: return eBehaviour::DownAttack;
    case EVENT_ACTION_HIT_STUN_ATTACK: return eBehaviour::StunAttack;
    case EVENT_ACTION_HIT_GROGGY_ATTACK: return eBehaviour::GroggyAttack;
    default: return eBehaviour::Attack;
  }
}

static bool isFloating(const Unit& unit) {
  const auto* hit = unit.actionSystem ? dynamic_cast<const ActionHit*>(unit.actionSystem->peek()) : nullptr;
  return hit && hit->State == ActionHit::eState::Float;
}

void optionAttacks::takeHit(Unit& unit, const BaseEvent& evt) {
  const sBattleOptionData& option = *evt.battleOptionData;
  if (!GameSupport::IsBOConditionCheck(option.conditionType, &unit, nullptr, -1, false)) return;
  float power = evt.sender ? evt.sender->attackPower : 0, ratio = 0;
  int32_t effectId = 0;
  if (const auto* action = dynamic_cast<const ActionEvent*>(&evt)) {
    effectId = action->EffId;
    ratio = option.value;
  } else if (const auto* buff = dynamic_cast<const BuffEvent*>(&evt)) {
    effectId = buff->effId;
    ratio = buff->value;
    if (buff->ExtraValue > 0) power = buff->ExtraValue;
  }
  playEffect(unit, effectId, option.effType);

  const auto kind = std::make_shared<sAniEvent>();
  kind->behaviour = behaviourOfAttack(evt.eventType);
  kind->hitEffectId = option.effId2 != 0 ? option.effId2 : 1;
  const auto attack = directHit(evt.sender, option, kind, power * ratio);
  attack->SkipCheckOwnerAction = option.value2 >= 1;
  attack->isCritical = evt.eventType == EVENT_ACTION_HIT_ATTACK_CRITICAL;
  attack->onlyDamageHit = option.value2 >= 1 || isFloating(unit);
  attack->listTargetCollider = {unit.MainCollider};
  if (option.value3 > 0) return EventMgr::Instance()->SendEventLater(attack, option.value3);
  EventMgr::Instance()->SendEvent(*attack);
}

void optionAttacks::reflect(Unit& unit, const BaseEvent& evt) {
  if (!unit.attacker) return;
  const sBattleOptionData& option = *evt.battleOptionData;
  const bool isAround = evt.eventType == EVENT_ACTION_REFLECTION_AROUND;
  playEffect(unit, option.effId1, option.effType);
  const auto attack =
      directHit(&unit, option,
                AniEvent::CreateEvent(eBehaviour::Attack, 1, eHitDirection::None, eAttackDirection::Skip, 0,
                                      isAround ? option.targetValue : 0, 1),
                unit.attacker->attackPower * option.value);
  if (isAround)
    attack->listTargetCollider = unit.GetEnemyColliderList();
  else
    attack->listTargetCollider = {unit.attacker->MainCollider};
  EventMgr::Instance()->SendEvent(*attack);
}

void optionAttacks::takeAccumulatedDamage(Unit& unit, const BaseEvent& evt) {
  const sBattleOptionData& option = *evt.battleOptionData;
  playEffect(unit, option.effId1, option.effType);
  const auto attack = directHit(evt.sender, option,
                                AniEvent::CreateEvent(eBehaviour::Attack, 1, eHitDirection::None,
                                                      eAttackDirection::Skip, 0, option.targetValue, 1),
                                option.value);
  attack->listTargetCollider = {unit.MainCollider};
  EventMgr::Instance()->SendEvent(*attack);
}

void optionAttacks::addToSkill(Unit& unit, const BaseEvent& evt) {
  const sBattleOptionData& option = *evt.battleOptionData;
  ActionSelectSkillBase* skill = GameSupport::FindSkillOfCondition(&unit, option.conditionType);
  if (!skill) return;
  skill->SetAddAction = false;
  const ActionBase* current = unit.actionSystem->peek();
  if (option.timingType != eBOTimingType::AddCall && (!current || current->TableId != skill->TableId)) return;
  skill->SetAddAction = true;
  skill->AddActionValue1 = evt.value;
  skill->AddActionValue2 = evt.value2;
  skill->AddActionValue3 = evt.value3;
}
