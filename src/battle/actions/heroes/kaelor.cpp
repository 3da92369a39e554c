// Kaelor: steady, middling reach. Lunges again and again; where he evades a blow, a garden grows that heals
// him and holds the others.

#include "assets/config/battle_config.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/player/InputController.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/FSaveData.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Sets up Kaelor's moves: some are declared with a macro and a few settings, the others are
// classes that override hooks of shared hero bases. The values of an action's row choose its clip,
// and where a blow should stun or daze, the reaction is set on that clip. The spade skills share
// one chooser; the last of them runs its own small state machine of wind-up, step and strike. The
// perfect evade lays a floor, checks the enemies against it step by step, and marks those inside
// so that each entry slows only once.
HERO_MOVE(ActionKaelorComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04, Attack05_1})
HERO_MOVE(ActionKaelorJumpComboAttack, HeroJumpCombo)
HERO_MOVE(ActionKaelorEmergencyAttack, HeroStrike, {.command = Do::EmergencyAttack, .clip = EvadeCounter})
HERO_MOVE(ActionKaelorUSkill, HeroUltimate, 17301, 50035, 50036)

// --- Held, and let go

class ActionKaelorChargeAttack : public HeroCharge {
  CLASS(ActionKaelorChargeAttack, HeroCharge)
  ActionKaelorChargeAttack() : Super("kaelor") { cancelActionCommand = {Do::TimingHoldAttack}; }
  // Asks for the reach of the clip that Release() will play, so the range follows mValue1 too.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Clip()); }

 protected:
  bool AimsAtStart() const override { return FSaveData::Instance()->AutoTargetingSkill; }
  // He turns before the clip starts; the clip is then awaited, so the release lasts as long as it
  // does.
  Routine Release() override {
    FaceForRelease();
    co_await Play(Clip());
  }

 private:
  // The limit is a full 1: a value of 0.5 still plays AttackCharge.
  eAnimation Clip() const { return mValue1 >= 1 ? AttackCharge_1 : AttackCharge; }
};
REGISTER_CLASS(ActionKaelorChargeAttack)

// --- Out of a dash

class ActionKaelorDashAttack : public HeroStrike {
  CLASS(ActionKaelorDashAttack, HeroStrike)
  ActionKaelorDashAttack() : Super({.clip = DashAttack, .dist = 12, .fromDash = true, .yields = true}) {
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(ActionKaelorDashAttack)

// One more lunge for each press, and then he turns the soil.
class ActionKaelorDash2Attack : public ActionVelsaChainRushAttack {
  CLASS(ActionKaelorDash2Attack, ActionVelsaChainRushAttack)
  ActionKaelorDash2Attack() {
    clips_ = {DashAttack2, DashAttack2_1, DashAttack2_2};
    reachesFarther_ = true;  // as far as ever
    endsByPress_ = true;
  }
};
REGISTER_CLASS(ActionKaelorDash2Attack)

// --- The evade button, held or pressed again

// One of two animations, by the first value of its row.
class SpadeSkill : public HeroStrike {
  // The defaults let it be built without arguments, and ActionKaelorEvadeDoubleAttack relies on
  // them; the other two skills pass their own command and clips.
  CLASS(SpadeSkill, HeroStrike)
  explicit SpadeSkill(eActionCommand command = Do::Teleport, eAnimation clip = EvadeDouble,
                      eAnimation better = EvadeDouble_1)
      : Super({.command = command, .clip = clip, .isSkill = true, .yields = true}),
        clip_(clip),
        better_(better) {}

 protected:
  eAnimation Choose() override { return mValue1 >= 1 ? better_ : clip_; }

 private:
  eAnimation clip_, better_;
};
REGISTER_CLASS(SpadeSkill)

// Until the first seeds fly, he follows whom they are meant for.
class ActionKaelorEvadeChargeAttack : public SpadeSkill {
  CLASS(ActionKaelorEvadeChargeAttack, SpadeSkill)
  ActionKaelorEvadeChargeAttack() : Super(Do::HoldingDefBtnAttack, EvadeCharge, EvadeCharge_1) {
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  Routine UpdateAction() override {
    // Aiming stops at the first attack event. If that lies at 0.4 s of a 1.2 s clip, he turns for
    // 0.4 s and keeps that facing for the other 0.8 s, so the seeds can be dodged once they fly.
    const float firstBlow = m_owner->aniEvent->GetFirstAttackEventLength(mCurAni);
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (m_checkTime <= firstBlow) heroes::aim(*m_owner);
    }
  }
};
REGISTER_CLASS(ActionKaelorEvadeChargeAttack)

class ActionKaelorEvadeDoubleAttack : public SpadeSkill {
  CLASS(ActionKaelorEvadeDoubleAttack, SpadeSkill)

 protected:
  eAnimation Choose() override {
    // The reaction has to go on the clip that is really played, so the choice comes first: with
    // mValue1 and mValue2 both 1, EvadeDouble_1 is the one that dazes.
    const eAnimation clip = Super::Choose();
    if (mValue2 >= 1) heroes::react(*m_owner, clip, eBehaviour::GroggyAttack);
    return clip;
  }
};
REGISTER_CLASS(ActionKaelorEvadeDoubleAttack)

// Winds up, is there, and strikes. With nobody to go to, the wind-up is all.
class ActionKaelorEvadeDouble2Attack : public SpadeSkill {
  CLASS(ActionKaelorEvadeDouble2Attack, SpadeSkill)
  NESTED_ENUM(eState, int32_t, StartAttack = 0, Move = 1, EndAttack = 2)
  ActionKaelorEvadeDouble2Attack() : Super(Do::Teleport, EvadeDouble2, EvadeDouble2) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  // The clock must go back to zero with each clip, because UpdateAction() compares it with the cut
  // frame of the clip now playing.
  void Begin(eAnimation clip) {
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(clip);
    m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(clip);
  }
  Vec3 GetDestPos() const;
  bool IsThere() const;

  State mState;
  // Picked when the wind-up starts and kept through the step. It may be empty, so it is tested
  // before each use.
  Ref<Unit> mTarget;
};
REGISTER_CLASS(ActionKaelorEvadeDouble2Attack)

constexpr float kMoveTime = 0.1f;

void ActionKaelorEvadeDouble2Attack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  mState.Init();
  mState.Bind(eState::StartAttack, [this](bool) {
    Begin(EvadeDouble2);
    mTarget = NearestEnemy();
    // With auto-targeting he faces the enemy. Without it, or with no enemy near, the player's
    // input decides, and a unit without input keeps its facing.
    if (mTarget && FSaveData::Instance()->AutoTargetingSkill)
      m_owner->LookAtTarget(mTarget->object()->worldPosition());
    else if (m_owner->Input)
      m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
    return true;
  });
  // The clock restarts here so that IsThere() measures kMoveTime from the start of the step, not
  // of the wind-up.
  mState.Bind(eState::Move, [this](bool) {
    m_checkTime = 0;
    m_owner->StartStepForward(kMoveTime, GetDestPos(), {});
    return true;
  });
  // Begin() returns nothing; the comma makes true the handler's result.
  mState.Bind(eState::EndAttack, [this](bool) { return Begin(EvadeDouble2_1), true; });
}

void ActionKaelorEvadeDouble2Attack::OnStart(ActionParamPtr param) {
  // Goes directly to ActionSelectSkillBase, past the nearer bases, because the StartAttack handler
  // plays the clip itself.
  ActionSelectSkillBase::OnStart(std::move(param));
  ShowSkillNames({m_data});
  // Set on the clip of the strike, not of the wind-up, and before either is played.
  if (mValue1 >= 1) heroes::react(*m_owner, EvadeDouble2_1, eBehaviour::StunAttack);
  mState.ChangeState(eState::StartAttack, true);
}

// So near that they touch, or as far as the wall in between.
Vec3 ActionKaelorEvadeDouble2Attack::GetDestPos() const {
  const Vec3 here = m_owner->object()->worldPosition();
  // Without a target or a collider the goal is his own place, so IsThere() is true at the next
  // check and he strikes where he stands.
  if (!mTarget || !mTarget->GetNearestColliderFromPos(here)) return here;
  // Kept at his own height, so a taller or floating target doesn't lift him.
  Vec3 goal = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(mTarget), here.y);
  const Vec3 way = normalized(goal - here);
  if (const auto wall = physics::ray(here, way, length(goal - here), 1u << toNumber(eLayer::Wall)))
    goal = heroes::atHeight(wall->point, here.y);
  // Stops one body radius short. From 0 to an edge at 5 with radius 0.4 he ends at 4.6; with a
  // wall at 3, at 2.6. At a distance of 0.3 the smaller number is taken, so he stays put instead
  // of stepping back.
  return goal - way * std::min(m_owner->GetColliderRadius(), length(goal - here));
}

bool ActionKaelorEvadeDouble2Attack::IsThere() const {
  constexpr float kNear = 0.5f;
  // A unit that is held can't arrive, so it counts as there. The time limit does the same for a
  // target that keeps moving away, as the goal is worked out anew each time.
  return m_owner->holdPositionRef > 0 || reached(m_checkTime, kMoveTime) ||
         length(GetDestPos() - m_owner->object()->worldPosition()) <= kNear;
}

Routine ActionKaelorEvadeDouble2Attack::UpdateAction() {
  // Wind-up to its cut frame, step until IsThere(), strike to its cut frame, end. The step has no
  // clip of its own, so the cut frame isn't looked at meanwhile.
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (mState.Is(eState::Move)) {
      if (IsThere()) mState.ChangeState(eState::EndAttack, true);
    } else if (reached(m_checkTime, m_aniCutFrameLength)) {
      // If the target is gone by the end of the wind-up, the action ends here without a strike.
      if (mState.Is(eState::StartAttack) && mTarget)
        mState.ChangeState(eState::Move, true);
      else
        m_endUpdate = true;
    }
  }
}

// --- A perfect evade: a garden, in which others don't get on

class ActionKaelorExtreamEvade : public HeroEvadeFloor {
  CLASS(ActionKaelorExtreamEvade, HeroEvadeFloor)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Anything above 0 counts here, unlike the limit of 1 in the skills above.
    Make(mValue1 > 0 ? "prf_fx_kaelor_plant_floor_skill" : "prf_fx_kaelor_plant_floor");
  }
  void onHidden() override {
    Super::onHidden();
    LetGo();
  }

 protected:
  // Also the length of the slowness: a BuffDuration of 5 gives 7 seconds.
  float Duration() const override { return battleConfig().BuffDuration + 2; }
  void OnStep() override {
    if (!mBoxFloor) return;
    for (Unit* enemy : m_owner->GetEnemyList(true))
      if (enemy && enemy->curHp > 0) Check(*enemy);
  }
  void RemoveFloor() override {
    Super::RemoveFloor();
    LetGo();
  }

 private:
  void Check(Unit& enemy);
  void LetGo() {
    // The list is emptied first, so a second call finds nothing to do. A mark that belongs to
    // another floor is left alone.
    for (Unit* enemy : std::exchange(mListStayOnBoxColliderEnemy, {}))
      if (enemy && enemy->StayOnBoxCollider == mBoxFloor) enemy->StayOnBoxCollider = nullptr;
  }
  Unit::Units mListStayOnBoxColliderEnemy;
};
REGISTER_CLASS(ActionKaelorExtreamEvade)

// Slow for as long as it stands there.
void ActionKaelorExtreamEvade::Check(Unit& enemy) {
  if (!mBoxFloor->boundsContain(enemy.object()->worldPosition())) {
    // Only this floor's own mark is taken away; an enemy standing on another one keeps his.
    if (enemy.StayOnBoxCollider != mBoxFloor) return;
    enemy.StayOnBoxCollider = nullptr;
    std::erase(mListStayOnBoxColliderEnemy, &enemy);
    return;
  }
  // Already marked, by this floor or another: no new slowness. Without this the event would go out
  // at every step.
  if (enemy.StayOnBoxCollider) return;
  enemy.StayOnBoxCollider = mBoxFloor;
  mListStayOnBoxColliderEnemy.push_back(&enemy);
  BuffEvent& slow = NewBuff(eEventSubject::Self, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
                            EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
  // The subject is Self, so the sender has to be the enemy who is slowed, not Kaelor.
  slow.sender = &enemy;
  slow.id = TableId;
  // The row holds percent: 30 becomes 0.3.
  slow.value = mValue3 / 100;
  slow.duration = Duration();
  slow.battleOptionData->conditionType = eBOConditionType::StayOnBoxCollider;
  slow.battleOptionData->buffIconFlash = false;
  EventMgr::Instance()->SendEvent(slow);
}

}  // namespace
