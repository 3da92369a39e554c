// What the heroes do in their own way, where it takes a few lines: their ultimate skills, and Velsa's moves.

#include "assets/config/battle_config.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/actions/attack/upper_attacks.h"
#include "battle/actions/move/ActionExtreamEvade.h"
#include "battle/actions/move/ActionTeleport.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/effect/particle_system.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

namespace {

// --- Ultimate skills: each has its row and two effects, before the camera and on the ground

#define ULTIMATE(Class, Row, CameraEffect, GroundEffect)                 \
  class Class : public ActionUSkillBase {                                \
    CLASS(Class, ActionUSkillBase)                                       \
    void Init(int32_t tableId, const SkillRows& listAddParam) override { \
      mTableId = Row;                                                    \
      Super::Init(tableId, listAddParam);                                \
    }                                                                    \
    void LoadEffect() override {                                         \
      mCameraEffId = CameraEffect;                                       \
      mGroundEffId = GroundEffect;                                       \
    }                                                                    \
  };                                                                     \
  REGISTER_CLASS(Class)

// ActionVelsaUSkill, for example, sets mTableId to 1301 before the base Init runs, while the
// tableId it was given goes on to the base unchanged.
ULTIMATE(ActionVelsaUSkill, 1301, 50001, 50002)
ULTIMATE(ActionMirenneUSkill, 2301, 50003, 50004)
ULTIMATE(ActionDorvaneUSkill, 3301, 50005, 50006)
ULTIMATE(ActionBrivetUSkill, 4301, 50008, 50009)

// --- Velsa

class ActionVelsaTeleport : public ActionTeleport {
  // Adds nothing to ActionTeleport but a name of its own, the one that Velsa gives as its blink.
  CLASS(ActionVelsaTeleport, ActionTeleport)
};
REGISTER_CLASS(ActionVelsaTeleport)

class ActionVelsaUpperAttack : public ActionUpperAttack {
  // Differs from ActionUpperAttack in its registered name alone.
  CLASS(ActionVelsaUpperAttack, ActionUpperAttack)
};
REGISTER_CLASS(ActionVelsaUpperAttack)

// All enemies are slow for a while.
class ActionVelsaExtreamEvade : public ActionExtreamEvade {
  CLASS(ActionVelsaExtreamEvade, ActionExtreamEvade)

  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    const float usual = GameInfo::Instance()->BattleConfig->BuffDuration;
    // mValue2 is a percentage on top of the usual time: with 4 seconds and a value of 50, this
    // gives 4 + 4 * 50 / 100 = 6.
    const float duration = usual + usual * mValue2 / 100;
    if (mOwnerPlayer) mOwnerPlayer->ExtreamEvading = true;
    SlowEnemies(duration);
    // The routine gets the same duration as the debuff, but starts to count only after
    // ContinueDash is done.
    restart("EndEvadingBuff", EndEvadingBuff(duration));
  }
  void OnEnd() override {
    Super::OnEnd();
    // Set after the base has run, so that nothing the base does to it can win.
    IsSkillEnd = false;  // it lasts until the enemies are free
  }

 private:
  void SlowEnemies(float duration) {
    constexpr float kUntaught = 0.5f;
    using enum eEventType;
    BuffEvent& slow = NewBuff(eEventSubject::ActiveEnemies, EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
                              EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
    slow.id = TableId;
    // A value of zero or less falls back to 0.5; a value of 0.3 is sent as it is.
    slow.value = mValue1 > 0 ? mValue1 : kUntaught;
    slow.duration = duration;
    EventMgr::Instance()->SendEvent(slow);
  }
  Routine EndEvadingBuff(float duration) {
    co_await ContinueDash();
    // Steps during a pause add nothing to passed, so a pause puts off the end by its own length.
    // Without a world, time goes on.
    for (float passed = 0; passed < duration; co_await nextPhysicsStep())
      if (!World::Instance() || !World::Instance()->IsPause) passed += time::kPhysicsStep;
    ForceEnd();
  }
};
REGISTER_CLASS(ActionVelsaExtreamEvade)

// Gathers strength while it walks on, and then strikes one enemy after the other, passing through them.
class ActionVelsaChargeBrandishAttack : public ActionChargeAttack {
  CLASS(ActionVelsaChargeBrandishAttack, ActionChargeAttack)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    const auto effect = [this](const char* name) {
      return GameSupport::CreateParticle(std::string("Effect/Character/prf_fx_velsa_charge_") + name,
                                         m_owner->object());
    };
    m_psStart = effect("step01");
    // Two entries, as many as kMostLevels, because Gather asks for effect 0 at level 1 and effect
    // 1 at level 2.
    m_listPSCharge = {effect("step02"), effect("step02")};
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // Must be cleared at each start; otherwise the mark from the last release would end the
    // gathering before its first step.
    isReleased_ = false;
    if (UIButtonPressing* button = attackButton()) button->m_maxChargeCount = kMostLevels;
    mTargetCollider = m_owner->GetMainTargetCollider(true);
    if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
    if (m_psStart) m_psStart->object()->setActive(true);
  }
  // An update stands for letting go of the button. It is ignored once the strikes have begun,
  // cancels during a pause, and otherwise ends the gathering loop when that next tests
  // isReleased_.
  void OnUpdating(ActionParamPtr) override {
    const World* world = World::Instance();
    if (mbStartAttack) return;
    if (world && world->IsPause) return OnCancel();
    isReleased_ = true;
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(eAnimation::ChargeBrandish);
    // Without an attack event in the animation, the range is 0.
    return first ? first->visionRange : 0;
  }
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    // Undoes the PassEnemies(true) of UpdateAction. OnCancel does the same, so that neither way
    // out leaves the character passing through enemies.
    PassEnemies(false);
  }
  void OnCancel() override {
    Super::OnCancel();
    // A cancel can come in the middle of a strike, while the step forward is still going on.
    m_owner->StopStepForward();
    PassEnemies(false);
  }

 private:
  static constexpr int32_t kMostLevels = 2;
  // Null as soon as the world, its panel or the controls are missing, so both callers test the
  // result.
  static UIButtonPressing* attackButton() {
    const World* world = World::Instance();
    const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
    return controls ? controls->btnAtk.get() : nullptr;
  }
  void Gather(float held);
  float Aim();  // the way to beyond the next target; 0 for a blow where it stands
  bool isReleased_ = false;
};
REGISTER_CLASS(ActionVelsaChargeBrandishAttack)

void ActionVelsaChargeBrandishAttack::Gather(float held) {
  const UIButtonPressing* button = attackButton();
  const float perLevel = button && button->m_chargeTime > 0 ? button->m_chargeTime : 0.8f;
  // The clamp gives level 1 from the first step and stops at 2. At 0.8 seconds per level, 0.1
  // seconds give 0, raised to 1; 1.6 seconds give 2; 4 seconds give 5, cut to 2.
  m_chargeCount = std::clamp(toInt(held / perLevel), 1, kMostLevels);
  // Only a change of level plays an effect; otherwise it would start anew at each step.
  if (m_chargeCount != m_beforeChargeCount) PlayEffCharge(m_chargeCount - 1);
  m_beforeChargeCount = m_chargeCount;
}

Routine ActionVelsaChargeBrandishAttack::UpdateAction() {
  for (float held = 0; !isReleased_; co_await nextPhysicsStep()) {
    held += m_owner->fixedDeltaTime();
    Gather(held);
    UpdateMove(m_owner->speed);
  }
  StopAllEffCharge();
  // Gather never leaves less than 1, so a lower count means that the button was let go before the
  // first pass of the loop, and there is no strike.
  if (m_chargeCount < 1) co_return;
  StartChargeAttack();
  ShowSkillNames({m_data});
  PassEnemies(true);
  // The level and mValue1 add up to the number of strikes: level 2 with a value of 1 makes three.
  for (int32_t left = m_chargeCount + toInt(mValue1); left > 0; --left) {
    // Aim also turns the character, so it comes before the animation and the step that follow that
    // direction.
    const float way = Aim();
    const float cut = m_owner->aniEvent->GetCutFrameLength(eAnimation::ChargeBrandish);
    aniLength = m_owner->PlayAniImmediate(eAnimation::ChargeBrandish);
    // The step covers the whole way in the time up to the cut frame. With a way of 0 the blow is
    // struck on the spot.
    if (way > 0) m_owner->OnStepForward(cut, way, true, 0, false);
    // Each strike waits for its animation to end before the next target is chosen.
    for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
}

float ActionVelsaChargeBrandishAttack::Aim() {
  constexpr float kBeyond = 2;
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  // A new target is drawn for each strike, so the one from OnStart only tells whether there was
  // any. Once this is null it stays null, and the remaining blows are struck on the spot.
  mTargetCollider = mTargetCollider ? m_owner->GetRandomTargetCollider(false) : nullptr;
  if (!mTargetCollider) return 0;
  const Vec3 here = m_owner->object()->worldPosition();
  const Vec3 there = mTargetCollider->Owner->object()->worldPosition();
  const Vec3 goal = there + normalized(there - here) * kBeyond;
  m_owner->LookAtTarget(goal);
  const auto wall = physics::ray(here, normalized(there - here), length(goal - here), kWalls);
  // With an enemy 5 away, the goal is 7 away. With no wall the way is 7, with a wall at 4 it is 4,
  // and with a wall at 1 or nearer it is 0.
  return !wall ? length(goal - here) : wall->distance <= 1 ? 0 : wall->distance;
}

}  // namespace
