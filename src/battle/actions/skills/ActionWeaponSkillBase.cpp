/*
 * Runs a weapon's skill from the battle option that started it. OnStart stores the option, asks
 * MayBegin, pays and calls Begin, where a kind starts its animation and sets aniLength and
 * m_aniCutFrameLength. UpdateAction measures its clock against these two and calls Cast at most
 * once. The helpers at the end read the same option and mCurAni.
 */
#include "battle/actions/skills/ActionWeaponSkillBase.h"

#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "state/records/equipment.h"

REGISTER_CLASS(ActionWeaponSkillBase)

ActionWeaponSkillBase::ActionWeaponSkillBase() {
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Invincible;
}

void ActionWeaponSkillBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  constexpr size_t kPrefix = std::string_view("Action").size();
  // The class name without "Action" has to be a name in eActionCommand: ActionWpnFreeze gives
  // WpnFreeze. A name that isn't there gives None.
  actionCommand = enumValue(classInfo().name.substr(kPrefix), eActionCommand::None);
  mOwnerPlayer = dynamic_cast<Player*>(m_owner.get());
}

// --- How it goes

void ActionWeaponSkillBase::OnStart(ActionParamPtr param) {
  // Passed as a copy, not moved, because the option is read from it below.
  Super::OnStart(param);
  const auto* given = paramAs<ActionParamFromBO>(param);
  m_endUpdate = !given || !given->battleOptionData;
  // Stored before MayBegin and Begin so that both can read option(), which thus never points at
  // nothing.
  option_ = m_endUpdate ? std::make_shared<sBattleOptionData>() : given->battleOptionData;
  if (m_endUpdate || !MayBegin()) return;
  Pay();
  Begin();
}

// For the weapon in hand, also when the skill is the other one's.
void ActionWeaponSkillBase::Pay() {
  const WeaponData* weapon = mOwnerPlayer ? mOwnerPlayer->GetCurrentWeaponDataOrNull() : nullptr;
  // Without a player or a weapon row nothing is paid, yet Begin still follows.
  if (!weapon || !weapon->TableData) return;
  if (weapon->TableData->UseSP > 0) mOwnerPlayer->UseSp(static_cast<float>(weapon->TableData->UseSP), false);
  const World* world = World::Instance();
  if (SkipShowNames || !world || !world->UIPlay) return;
  world->UIPlay->ShowSkillName(m_owner, {TextOf(weapon->TableData->Name)}, eSkillNameType::Weapon);
}

Routine ActionWeaponSkillBase::UpdateAction() {
  // With no clip there is no length to wait for: the action lasts one frame, and Cast isn't
  // called.
  if (mCurAni == eAnimation::None) {
    co_await nextFrame();
    co_return;
  }
  for (bool hasCast = false; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // The end is looked at first. With a length of 1 s and a cut frame at 0.4 s Cast comes at 0.4
    // s; with both at 1 s it doesn't come.
    if (reached(m_checkTime, aniLength)) {
      m_endUpdate = true;
    } else if (!hasCast && reached(m_checkTime, m_aniCutFrameLength)) {
      hasCast = true;
      Cast();
    }
  }
}

float ActionWeaponSkillBase::GetAtkRange() {
  const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(mCurAni);
  return first ? first->visionRange : 0;
}

// --- What they share

void ActionWeaponSkillBase::ScaleAttacks(float more) {
  for (const AniEventPtr& attack : m_owner->aniEvent->GetAllAttackEvent(mCurAni))
    attack->atkRatio *= option().value * more;
}

void ActionWeaponSkillBase::TurnToTarget(bool onlyEnemy) {
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(onlyEnemy)) LookAtTarget(target->Owner);
}

// Without an enemy both the facing and the main target stay as they were.
void ActionWeaponSkillBase::AimAtTarget() {
  const UnitCollider* target = m_owner->GetMainTargetCollider(true);
  if (!target) return;
  m_owner->LookAtTarget(target->GetCenterPos());
  m_owner->SetMainTarget(target->Owner);
}

void ActionWeaponSkillBase::PlayOptionEffect() {
  const auto kind = static_cast<EffectManager::eType>(option().effType);
  EffectManager::Instance()->Play(m_owner, option().effId1, kind, 0, false, false);
}
