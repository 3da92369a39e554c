// The weapon skills without an animation: two hand over to a skill of the character, one lets a blade go with
// it, one slows enemies down at every so many uses.

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/skills/ActionWeaponSkillBase.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/InputController.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"

namespace {

// Starts whatever goes on, on the ground or not.
class WeaponHandOver : public ActionWeaponSkillBase {
  CLASS(WeaponHandOver, ActionWeaponSkillBase)
  WeaponHandOver() {
    extraCondition.clear();
    superArmor = Unit::eSuperArmor::None;
  }

 protected:
  // False also when the owner has no ActionSelectSkillBase under this command, so MayBegin in the
  // subclasses turns the weapon skill down before Begin asks for an action that isn't there.
  bool IsUsable(eActionCommand command) const {
    const auto* skill = m_owner->actionSystem->GetAction<ActionSelectSkillBase>(command);
    return skill && skill->PossibleToUse;
  }
};
REGISTER_CLASS(WeaponHandOver)

class ActionWpnRushAttack : public WeaponHandOver {
  CLASS(ActionWpnRushAttack, WeaponHandOver)
  bool MayBegin() override { return IsUsable(eActionCommand::RushAttack); }
  void Begin() override { SetNextAction(eActionCommand::RushAttack); }
};
REGISTER_CLASS(ActionWpnRushAttack)

// The perfect evade without an attack, and with a dash after it.
class ActionWpnExtreamEvade : public WeaponHandOver {
  CLASS(ActionWpnExtreamEvade, WeaponHandOver)
  bool MayBegin() override {
    // Picked here and kept for Begin, which hands the same enemy on as the evaded one; so MayBegin
    // has to run before Begin. Without an enemy the skill is refused.
    mTarget = NearestEnemy();
    return mTarget && IsUsable(eActionCommand::ExtreamEvade);
  }
  void Begin() override;

 private:
  Ref<Unit> mTarget;
};
REGISTER_CLASS(ActionWpnExtreamEvade)

void ActionWpnExtreamEvade::Begin() {
  PlayOptionEffect();
  m_owner->SetEvadedTarget(mTarget);
  ActionDash::SlowDown(*m_owner, eAnimation::BackDash);

  // A unit without Input counts as a stick at rest. At rest he dashes backwards with the BackDash
  // clip; any other direction gives the Dash clip along the stick.
  const Vec3 stick = m_owner->Input ? m_owner->Input->GetDirection() : Vec3{};
  const bool isForward = stick != Vec3{};
  auto evade = std::make_shared<ActionParamExtreamEvade>();
  evade->AniEvade = isForward ? eAnimation::Dash : eAnimation::BackDash;
  evade->ExtraDashDir = isForward ? stick : -m_owner->object()->forward();
  // The option holds a hundredth of it: a stored 0.5 gives 50.
  evade->AddedDuration = option().value * 100;
  // Without a dash on the Defence command the ratio stays as ActionParamExtreamEvade has it.
  if (const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(eActionCommand::Defence))
    evade->ExtraDashSpeedRatio = isForward ? dash->DashSpeedRatio : dash->BackDashSpeedRatio;
  SetNextAction(eActionCommand::ExtreamEvade, evade);
}

// At every so many uses, all around the first one it has hit.
class ActionWpnDorvaneStackParalysis : public WeaponHandOver {
  CLASS(ActionWpnDorvaneStackParalysis, WeaponHandOver)
  ActionWpnDorvaneStackParalysis() { SkipShowNames = true; }
  void Begin() override;

 private:
  void SlowDown();
  // Uses since the last slow-down. It belongs to the skill object, so it lasts from one use to the
  // next.
  int32_t mStack = 0;
};
REGISTER_CLASS(ActionWpnDorvaneStackParalysis)

void ActionWpnDorvaneStackParalysis::Begin() {
  const int32_t uses = toInt(option().value * 100 + 0.01f);  // a stored 0.03 is a little less
  // With uses = 3 the count goes 1, 2, and the third use sets it back to 0 and slows down. With 1
  // or less each use does.
  if (++mStack >= uses) {
    mStack = 0;
    SlowDown();
  }
  const World* world = World::Instance();
  // Comes after the reset, so the panel gets 0 on the use that slows down and not the full count.
  if (world && world->UIPlay && !world->IsArena()) world->UIPlay->UpdateWeaponReferenceBattleOption(mStack);
}

void ActionWpnDorvaneStackParalysis::SlowDown() {
  BuffEvent& slow = NewBuff(eEventSubject::ActiveEnemiesInRange,
                            eEventType::EVENT_DEBUFF_SPEED_DOWN_AND_SKIP_CUR_ANI, eBuffDebuffType::Debuff,
                            EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
  slow.value = 10;
  // Stored as a hundredth: 0.05 gives 5.
  slow.value2 = option().value2 * 100;  // metres
  slow.value3 = option().value3;        // how many; 0 for all
  slow.duration = option().duration;
  slow.effId = 20063;
  // The check comes first because front() needs a list that isn't empty. Without a hit,
  // CompareUnit stays as NewBuff left it.
  if (m_owner->HasHitTarget()) slow.CompareUnit = m_owner->listHitTarget.front();
  EventMgr::Instance()->SendEvent(slow);
}

// --- The blade

class ActionWpnLisvane17 : public ActionWeaponSkillBase {
  CLASS(ActionWpnLisvane17, ActionWeaponSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void Begin() override;

 private:
  Ref<Projectile> mPjtBlade;
  AniEventPtr mAniEvt;
  sProjectileInfo mPjtInfo;
};
REGISTER_CLASS(ActionWpnLisvane17)

void ActionWpnLisvane17::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // Kept if Init runs again, so that there is one blade for each skill object.
  if (!mPjtBlade) mPjtBlade = GameSupport::CreateProjectile("Projectile/pjt_character_lisvane_wskill_17_01");
  mAniEvt =
      AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1);
  mPjtInfo = AniEvent::CreateProjectileInfo(mPjtBlade);
  mPjtInfo.attach = mPjtInfo.followParentRot = true;
  mPjtInfo.boneName = "root";
}

// Blade, event and projectile info are made in Init and shared by all uses; only duration and
// power are read from the option anew each time. Init must have run, as mAniEvt is used unchecked.
// Without an enemy or a blade nothing is fired.
void ActionWpnLisvane17::Begin() {
  Unit* target = NearestEnemy();
  if (!target || !mPjtBlade) return;
  mPjtBlade->duration = option().duration;
  mAniEvt->atkRatio = option().value;
  mPjtBlade->Fire(m_owner, *mAniEvt, mPjtInfo, {.target = target, .ownerActionTableId = TableId});
}

}  // namespace
