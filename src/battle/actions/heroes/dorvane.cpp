// Dorvane: slow near by, strong from afar: shots that seek, balls of lightning. She floats while she shoots.

#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/player/InputController.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/UnitIK.h"
#include "battle/unit/movement.h"
#include "battle/unit/unit_stats.h"
#include "core/FSaveData.h"
#include "engine/physics/physics.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using AniState = AniEvent::eAniPlayingState;

// Her long combos are interrupted easily: so she takes less damage meanwhile.
void guard(Unit& unit, const ActionBase& action, float percent) {
  using Stats = UnitBuffStats;
  // The id is the action's TableId times ten, and endGuard finds the entry by the same sum, so
  // change both together. The percent becomes a share: 30 is stored as 0.3.
  unit.unitBuffStats->AddBuffStat({.type = eBuffDebuffType::Buff,
                                   .id = action.TableId * 10,
                                   .buffStatType = Stats::eBuffStatType::Damage,
                                   .increaseType = Stats::eIncreaseType::Decrease,
                                   .value = percent / 100,
                                   .randomStart = -1,
                                   .actionTableId = action.TableId});
}
void endGuard(Unit& unit, const ActionBase& action) {
  // Called at each end and cancel, even if mValue1 was 0 and guard was never called.
  unit.unitBuffStats->RemoveBuffStat(action.TableId * 10);
}

HERO_MOVE(ActionDorvaneJumpComboAttack, HeroJumpCombo)
HERO_MOVE(ActionDorvaneUSkill, HeroUltimate, 3301, 50005, 50006)

// --- Combos. The second one follows the last blow of the first.

class ActionDorvaneComboAttack : public ActionComboAttack, public ContinuedCombo {
  CLASS(ActionDorvaneComboAttack, ActionComboAttack)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    IsRepeatSkill = true;
    attackAnimations = mOriginalAtkAnis = {Attack01, Attack02, Attack03, Attack04};
  }
  // True from the cut frame of the last blow onwards, the moment when the second combo may take
  // over. It stays false during the earlier blows, however far they have got.
  bool IsAfterLastAttackCutFrame() const override {
    return IsLastAttack() && m_checkTime >= m_aniCutFrameLength;
  }
  void StartAttack() override {
    Super::StartAttack();
    // Goes up with each StartAttack, under the same id each time, and comes down only when the
    // whole action ends or is cancelled. A value of 0 or less puts up no guard.
    if (mValue1 > 0) guard(*m_owner, *this, mValue1);
  }
  Routine UpdateAction() override {
    // Looked up once for the whole run. If there is no such action, a computer-controlled unit
    // just plays its last blow to the end.
    const ActionBase* next = m_owner->actionSystem->GetAction(Do::GroundSkillCombo);
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      // A further blow is already asked for, so this one is left at its cut frame. With a cut at
      // 0.6 in a clip of 1.0 she goes on at 0.6; without a request she stays until 1.0.
      if (CurrentAttackIndex < m_nextAttackIndex) {
        m_endUpdate = reached(m_checkTime, m_aniCutFrameLength);
      } else if (m_owner->AI && next && IsAfterLastAttackCutFrame()) {
        // A unit led by the AI has no button to press, so the second combo is set as the next
        // action here. It has to be set before the loop ends.
        SetNextAction(Do::GroundSkillCombo);
        m_endUpdate = true;
      } else {
        m_endUpdate = reached(m_checkTime, aniLength);
      }
    }
  }
  void OnEnd() override {
    Super::OnEnd();
    endGuard(*m_owner, *this);
  }
  // Ending and being cancelled are two separate ways out, and both have to take the guard down. If
  // one forgot it, she would go on taking less damage afterwards.
  void OnCancel() override {
    Super::OnCancel();
    endGuard(*m_owner, *this);
  }
};
REGISTER_CLASS(ActionDorvaneComboAttack)

struct ShotClips {
  // Played in the order begin, shots, end. The shots in between may be cut off early or left out
  // altogether.
  eAnimation begin = None, end = None;
  heroes::Clips shots;
};

// Each press during one shot gives another one.
class PressedShots : public ActionSelectSkillBase {
  // Runs Start, then Doing once per shot, then End. OnUpdating only notes a press; UpdateAction
  // notices that a clip is over and lets GoOn decide between another shot and the end. Subclasses
  // bring the clips and may hook into each step through Aim.
  CLASS(PressedShots, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Doing = 1, End = 2)
  explicit PressedShots(ShotClips clips = {}) : clips_(std::move(clips)) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    mState.Init();
    mState.Bind(eState::Start, [this](bool) {
      // The action object is used again, so the count of the last series has to be cleared.
      shot_ = 0;
      aniLength = Play(clips_.begin);
      return true;
    });
    mState.Bind(eState::Doing, [this](bool) {
      // Relies on GoOn, which enters this state only while shot_ is a valid index.
      aniLength = Play(clips_.shots[shot_]);
      return true;
    });
    mState.Bind(eState::End, [this](bool) {
      aniLength = Play(clips_.end);
      return true;
    });
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    ShowSkillNames({m_data});
    // Chosen once and kept for the whole series, so she doesn't switch targets between shots. With
    // auto targeting off it stays null, and the stick turns her in OnUpdating instead.
    mTargetCollider =
        FSaveData::Instance()->AutoTargetingSkill ? m_owner->GetMainTargetCollider(true) : nullptr;
    mState.ChangeState(eState::Start, true);
  }
  void OnUpdating(ActionParamPtr) override {
    // Once the closing clip runs no shot can follow, so presses neither count nor turn her.
    if (mState.Is(eState::End)) return;
    if (!FSaveData::Instance()->AutoTargetingSkill && m_owner->Input)
      m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
    // Just a flag, so three presses during one clip still give a single further shot.
    isPressed_ = true;
  }
  Routine UpdateAction() override {
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      // Repeated in each step, since the target moves on while the clips play.
      if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
      m_checkTime += m_owner->fixedDeltaTime();
      if (mState.Is(eState::End))
        m_endUpdate = reached(m_checkTime, aniLength);
      else if (reached(m_checkTime, aniLength))
        GoOn();
      // Comes after the change of state, so in the very step in which End begins a subclass
      // already sees End.
      Aim();
    }
  }

 protected:
  virtual void Aim() {}
  void setShots(heroes::Clips shots) { clips_.shots = std::move(shots); }
  const heroes::Clips& shots() const { return clips_.shots; }
  State mState;
  Ref<UnitCollider> mTargetCollider;

 private:
  // Each clip starts with a fresh clock and no press noted. That is why a press counts only for
  // the clip it fell into.
  float Play(eAnimation clip) {
    m_checkTime = 0;
    isPressed_ = false;
    return m_owner->PlayAniImmediate(clip);
  }
  void GoOn() {
    // Leaving Start doesn't count up, so the first shot is index 0.
    if (mState.Is(eState::Doing)) ++shot_;
    // With four shots and a press in each clip she plays 0, 1, 2, 3; then shot_ is 4 and she ends
    // in spite of the press. Without a press during the opening clip she goes straight to the end
    // and fires nothing. The flag is read before the new state's Play clears it.
    mState.ChangeState(isPressed_ && shot_ < clips_.shots.size() ? eState::Doing : eState::End, true);
  }
  ShotClips clips_;
  size_t shot_ = 0;
  bool isPressed_ = false;
};
REGISTER_CLASS(PressedShots)

class ActionDorvaneGroundSkillCombo : public PressedShots {
  CLASS(ActionDorvaneGroundSkillCombo, PressedShots)
  ActionDorvaneGroundSkillCombo()
      : Super({PrepareGroundSkillCombo,
               FinishGroundSkillCombo,
               {GroundSkillCombo01, GroundSkillCombo02, GroundSkillCombo03, GroundSkillCombo04}}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::GroundSkillCombo;
    // Ties the series to the first combo, ActionDorvaneComboAttack, which hands over after its
    // last blow.
    conditionActionCommand = {Do::Attack01};
    extraCondition = {eActionCondition::Grounded};
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
  }
  void OnStart(ActionParamPtr param) override {
    // The flag lets strengthen run at the first start only, and before Super::OnStart plays the
    // first clip. Later starts of the same object skip it.
    if (!std::exchange(isPrepared_, true)) heroes::strengthen(*m_owner, shots(), mValue1);
    Super::OnStart(std::move(param));
    if (mValue1 > 0) guard(*m_owner, *this, mValue1);
  }
  void OnEnd() override {
    Super::OnEnd();
    endGuard(*m_owner, *this);
  }
  // Same duty as OnEnd: whichever way the series stops, the guard must not outlive it.
  void OnCancel() override {
    Super::OnCancel();
    endGuard(*m_owner, *this);
  }

 private:
  bool isPrepared_ = false;
};
REGISTER_CLASS(ActionDorvaneGroundSkillCombo)

// --- Out of a dash, and out of trouble

class ActionDorvaneRushAttack : public HeroStrike {
  CLASS(ActionDorvaneRushAttack, HeroStrike)
  ActionDorvaneRushAttack() : Super({.dist = 15}) {}
  eAnimation Choose() override {
    // Three grades: at 0 the plain RushAttack, at 1 the same clip with its reaction set to
    // GroggyAttack, from 2 on the clip RushAttack2, with no change of reaction.
    if (mValue1 >= 1 && mValue1 < 2) heroes::react(*m_owner, RushAttack, eBehaviour::GroggyAttack, true);
    return mValue1 >= 2 ? RushAttack2 : RushAttack;
  }
};
REGISTER_CLASS(ActionDorvaneRushAttack)

class ActionDorvaneEmergencyAttack : public HeroStrike {
  CLASS(ActionDorvaneEmergencyAttack, HeroStrike)
  ActionDorvaneEmergencyAttack() : Super({.command = Do::EmergencyAttack, .clip = EvadeCounter}) {}
  eAnimation Choose() override {
    // The clip stays the same in either case; from 1 on its hits are given the knock-back reaction
    // instead.
    if (mValue1 >= 1) heroes::react(*m_owner, EvadeCounter, eBehaviour::KnockBackAttack, true);
    return EvadeCounter;
  }
};
REGISTER_CLASS(ActionDorvaneEmergencyAttack)

// --- Held

class ActionDorvaneChargeHomingAttack : public HeroCharge {
  CLASS(ActionDorvaneChargeHomingAttack, HeroCharge)
  ActionDorvaneChargeHomingAttack() : Super("dorvane") {}
  // The range is the vision range of the clip's first attack event. A clip without one gives 0.
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargingAttack);
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    const eAnimation clip = mValue1 > 0 ? ChargingAttack2 : ChargingAttack;
    FaceMainTarget();
    co_await Play(clip);
    if (mValue2 <= 0) co_return;
    for (Projectile* shot : m_owner->aniEvent->GetAllProjectile(clip))
      if (shot) shot->SetProjectileAtkAttr(Projectile::EProjectileAtkAttr::KNOCKBACK);
  }
};
REGISTER_CLASS(ActionDorvaneChargeHomingAttack)

class ActionDorvaneChargeLightningBallAttack : public HeroCharge {
  CLASS(ActionDorvaneChargeLightningBallAttack, HeroCharge)
  ActionDorvaneChargeLightningBallAttack() : Super("dorvane") {}
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(clip());
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    // With auto targeting she turns to the target, otherwise to where the stick points. A unit
    // without Input keeps the direction it has.
    if (FSaveData::Instance()->AutoTargetingSkill)
      FaceMainTarget(true);
    else if (m_owner->Input)
      m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
    co_await Play(clip());
  }

 private:
  // Tested from the highest grade down, so 1.5 gives ChargeEnd2 and 3 or more ChargeEnd4.
  // GetAtkRange and Release both ask here, so the range always belongs to the clip that is really
  // played.
  eAnimation clip() const {
    return mValue1 >= 3 ? ChargeEnd4 : mValue1 >= 2 ? ChargeEnd3 : mValue1 >= 1 ? ChargeEnd2 : ChargeEnd;
  }
};
REGISTER_CLASS(ActionDorvaneChargeLightningBallAttack)

// --- Up, and shots from there

// She stays below and shoots after whom she threw up.
class ActionDorvaneUpperAttack : public ActionUpperAttack {
  CLASS(ActionDorvaneUpperAttack, ActionUpperAttack)
  Routine UpdateAction() override {
    // Not every clip has a cut frame; without one the full length counts. A cut at 0.4 in a clip
    // of 1.2 lets her shoot after 0.4.
    const float end = m_aniCutFrameLength > 0 ? m_aniCutFrameLength : aniLength;
    for (; !reached(m_checkTime, end); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
    // Asked only now, after the blow, because the target may have gone meanwhile. With nobody
    // there the action ends without air shots.
    if (m_owner->GetMainTargetCollider(true)) SetNextAction(Do::AirShotAttack);
  }
};
REGISTER_CLASS(ActionDorvaneUpperAttack)

class ActionDorvaneUpperJump : public ActionUpperJump {
  CLASS(ActionDorvaneUpperJump, ActionUpperJump)
  eAnimation GetStartAni() override { return Jump01; }
};
REGISTER_CLASS(ActionDorvaneUpperJump)

// Hands and body follow the target.
class ActionDorvaneAirShotAttack : public PressedShots {
  CLASS(ActionDorvaneAirShotAttack, PressedShots)
  ActionDorvaneAirShotAttack() : Super({PrepareAirShot, FinishAirShot, {AirShot01, AirShot02, AirShot03}}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::AirShotAttack;
    IsRepeatSkill = ExplicitStartCoolTime = true;
    superArmor = Unit::eSuperArmor::Lv1;
    // May come after Super::Init has bound the states, because their handlers read the clips when
    // they play and not when they are bound.
    if (mValue1 > 0) setShots({AirShot04, AirShot05, AirShot06});
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // After Super::OnStart, which has chosen the target that the limbs are going to follow. OnEnd,
    // OnCancel and the closing clip switch it off again.
    Reach(true);
  }
  void OnEnd() override {
    Super::OnEnd();
    Reach(false);
  }
  void OnCancel() override {
    Super::OnCancel();
    Reach(false);
  }

 protected:
  void Aim() override {
    using enum UnitIK::eBipedIK;
    auto* ik = m_owner->object()->get<UnitIK>();
    // Stands before the early returns, so the limbs are let go even if the target has vanished or
    // was never there.
    if (mState.Is(eState::End)) Reach(false);
    if (!ik || !ik->limbs || !mTargetCollider) return;
    // Each hand is moved by its target point, and a hand without one is passed over.
    for (const UnitIK::eBipedIK hand : {LeftHand, RightHand})
      if (auto* part = ik->GetIKObject(hand); part && part->targetMovement)
        part->targetMovement->setWorldPosition(mTargetCollider->GetCenterPos());
    auto* body = ik->GetIKObject(Body);
    if (!body || !body->targetMovement || !mTargetCollider->Owner) return;
    const Vec3 center = m_owner->GetCenterPos(), forward = m_owner->object()->forward();
    const Vec3 behind = center - forward * 3;
    const Vec3 ahead = heroes::atHeight(center + forward * 1.5f, mTargetCollider->Owner->GetHeadPos(0.9f).y);
    // A point on the line from 3 behind her to 1.5 ahead of her, 55% of the way along. If she
    // looks level, that is 0.45 * -3 + 0.55 * 1.5 = -0.525, so about half a unit behind her
    // centre. The height is mixed likewise: her centre at 2 and the target's head at 4 give 0.9 +
    // 2.2 = 3.1. So she leans back for a high target.
    body->targetMovement->setWorldPosition(lerp(behind, ahead, 0.55f));
  }

 private:
  void Reach(bool enable) {
    // A model without this component or without limbs just plays its clips unaided.
    if (auto* ik = m_owner->object()->get<UnitIK>(); ik && ik->limbs) ik->EnableIK(enable);
  }
};
REGISTER_CLASS(ActionDorvaneAirShotAttack)

// Floats down and shoots as long as it takes.
class ActionDorvaneJumpSlowFallingAttack : public ActionSelectSkillBase {
  // Goes through four states: Jump until she begins to sink, Start for the opening clip, Doing
  // over and over while she is in the air, End near the ground. The handlers bound in Init start
  // clips and movement; UpdateAction decides when to change and moves her in each step.
  CLASS(ActionDorvaneJumpSlowFallingAttack, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, Start = 1, Doing = 2, End = 3)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    m_state.ChangeState(eState::Jump, true);
  }
  Routine UpdateAction() override;
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(PrepareSlowFallingAttack);
    return first ? first->visionRange : 0;
  }

 private:
  State m_state;
  float m_slowFallingGravityRatio = 0.7f;
};
REGISTER_CLASS(ActionDorvaneJumpSlowFallingAttack)

void ActionDorvaneJumpSlowFallingAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  constexpr float kUsual = 0.7f, kMost = 0.903f;
  Super::Init(tableId, listAddParam);
  actionCommand = Do::HoldingDefBtnAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  // mValue1 is a percentage on top of 0.7: 20 gives 0.84, while 50 would give 1.05 and is held at
  // 0.903. The ratio has to stay below 1, or the push upwards would match gravity and she would
  // never come down.
  m_slowFallingGravityRatio = std::clamp(kUsual * (1 + mValue1 / 100), kUsual, kMost);
  // Restarts the clock with each clip and returns true for the handlers. It is local to Init, so
  // they keep a copy; a reference would dangle once Init returns.
  const auto play = [this](eAnimation clip) {
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(clip);
    return true;
  };
  m_state.Init();
  m_state.Bind(eState::Jump, [this, play](bool) {
    PassEnemies(true);
    m_owner->cmptJump->StartJump(m_owner->cmptJump->m_jumpPower, false, 0);
    return play(Jump01);
  });
  m_state.Bind(eState::Start, [this, play](bool) {
    m_owner->cmptJump->StartShortJump(m_owner->cmptJump->m_shortJumpPowerRatio * 0.7f, false, 0);
    ShowSkillNames({m_data});
    return play(PrepareSlowFallingAttack);
  });
  m_state.Bind(eState::Doing, [this, play](bool) {
    // From here on the rigid body carries her, and UpdateAction changes its velocity instead of
    // updating the jump.
    m_owner->SetFallingRigidBody(true);
    // Asked again in each round, because Doing is entered anew whenever its clip runs out. So she
    // can turn to another target on the way down.
    if (const UnitCollider* target = m_owner->GetMainTargetCollider(true))
      m_owner->LookAtTarget(target->GetCenterPos());
    return play(SlowFallingAttack);
  });
  m_state.Bind(eState::End, [play](bool) { return play(FinishSlowFallingAttack); });
}

Routine ActionDorvaneJumpSlowFallingAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // Taken before any change of state, which resets the clock. A clip started in this step is
    // therefore not judged by the time of the one before.
    const bool isOver = reached(m_checkTime, aniLength);
    if (m_state.Is(eState::Jump)) {
      if (m_owner->isFalling || m_owner->isGrounded) m_state.ChangeState(eState::Start, true);
    } else if (m_state.Is(eState::Start)) {
      if (isOver) m_state.ChangeState(eState::Doing, true);
    } else if (m_state.Is(eState::Doing)) {
      // The ground is asked for before the end of the clip, so landing breaks off the shooting at
      // once. The closing clip already starts a little above the ground.
      if (m_owner->isGrounded || m_owner->IsBeforeGround(0.3f))
        m_state.ChangeState(eState::End, true);
      else if (isOver)
        m_state.ChangeState(eState::Doing, true);
    } else {
      m_endUpdate = isOver;
    }
    // Looks at the state after the changes above, so the new way of moving applies from the first
    // step. If gravity were -10 and a step 0.02, a ratio of 0.7 would give 0.14 back of the 0.2
    // lost per step: she still sinks, but at 30% of the usual acceleration. During End neither way
    // is used.
    if (m_state.Is(eState::Doing) && m_owner->rigidBody)
      m_owner->rigidBody->changeVelocity(
          {0, -physics::kGravity.y * m_slowFallingGravityRatio * time::kPhysicsStep, 0});
    else if (!m_state.Is(eState::End))
      m_owner->cmptJump->UpdateJump();
  }
}

class ActionDorvaneAirDownAttack : public ActionAirDownAttack {
  CLASS(ActionDorvaneAirDownAttack, ActionAirDownAttack)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    m_curAni = GestureSkill03_1;
  }
  // mValue2 only picks the clip of the landing; the one set in Init stays the same.
  eAnimation GetEndStateAni() override { return mValue2 > 0 ? GestureSkill03_2 : GestureSkill03_1; }
};
REGISTER_CLASS(ActionDorvaneAirDownAttack)

// --- Perfect evades

class ActionDorvaneEvadeElectrostatic : public HeroStaticField {
  CLASS(ActionDorvaneEvadeElectrostatic, HeroStaticField)
  ActionDorvaneEvadeElectrostatic() : Super({.field = 50007, .spark = 203, .ratio = 1.6f, .targets = 1}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // The table's values are added to what the field already has, so zeros leave it as the
    // constructor described it. The number of targets has to be whole, hence toInt.
    ElectrostaticDamageRatio += mValue1;
    ElectrostaticRange += mValue2;
    ElectrostaticTargetCount += toInt(mValue3);
  }
};
REGISTER_CLASS(ActionDorvaneEvadeElectrostatic)

// Whoever struck at her becomes the rod for all who stand near him.
class ActionDorvaneEvadeLightningRod : public HeroEvade {
  // Last does the work: it fixes a place at the start and then strikes around it at even
  // intervals, leaving out those who are still stunned. The table widens the range and raises the
  // damage.
  CLASS(ActionDorvaneEvadeLightningRod, HeroEvade)
  float StunRange = 4;
  FIELDS(StunRange)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    StunRange += mValue1;
    mLightningRodDamageRatio += mValue2;
    mEffId = mValue1 > 0 ? 204 : 202;
  }

 protected:
  Routine Last(float duration) override {
    constexpr float kInterval = 0.4f;
    const Unit* rod = m_owner->evadedTarget;
    const Vec3 here = m_owner->object()->worldPosition();
    // Worked out once, so the place stays where the attacker stood even if he walks away or dies.
    // Without an attacker it is her own position. The height is hers in both cases, so an attacker
    // in the air doesn't lift it.
    const Vec3 place = heroes::atHeight(rod ? rod->object()->worldPosition() : here, here.y);
    const AniEventPtr bolt =
        AniEvent::CreateEvent(eBehaviour::StunAttack, 0, eHitDirection::None, "", {}, {}, {});
    bolt->isRangeAttack = true;
    bool isShown = false;
    // sinceBolt begins with a full interval, so the first strike comes in the first step and not
    // 0.4 later.
    for (float passed = 0, sinceBolt = kInterval; !reached(passed, duration); co_await nextPhysicsStep()) {
      passed += m_owner->fixedDeltaTime();
      sinceBolt += m_owner->fixedDeltaTime();
      if (!reached(sinceBolt, kInterval)) continue;
      // Reset before anyone is looked for, so a round that finds nobody still costs a full
      // interval.
      sinceBolt = 0;
      Unit::Colliders targets = Around(place, StunRange);
      // Whoever is still stunned is left out, so the stun isn't renewed while it lasts. He is
      // struck again in the first round after it is over.
      std::erase_if(targets, [](const Ref<UnitCollider>& target) { return IsStunned(*target->Owner); });
      if (targets.empty()) continue;
      // Shown once, on the first one struck, and only for the time that is left: a first hit at 2
      // of 5 seconds shows it for 3.
      if (!std::exchange(isShown, true))
        EffectManager::Instance()->Play(targets.front()->Owner, mEffId, kCommonEffects, duration - passed,
                                        false, false);
      Strike(bolt, targets, m_owner->attackPower * mLightningRodDamageRatio);
    }
    EffectManager::Instance()->StopEffImmediate(mEffId, kCommonEffects, nullptr);
  }

 private:
  // A unit without an action system, or one busy with anything but a hit, counts as not stunned.
  static bool IsStunned(const Unit& unit) {
    const auto* hit = unit.actionSystem ? unit.actionSystem->GetCurrentAction<ActionHit>() : nullptr;
    return hit && hit->State == ActionHit::eState::Stun;
  }
  float mLightningRodDamageRatio = 0.3f;
  int32_t mEffId = 202;
};
REGISTER_CLASS(ActionDorvaneEvadeLightningRod)

}  // namespace
