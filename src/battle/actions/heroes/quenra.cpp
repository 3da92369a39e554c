// Quinta: slow, heavy, wide. Holds blows back, spins while walking, throws a cargo hook and hauls herself
// there; answers when hit.

#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "engine/effect/trail.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/time/clock.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Defines and registers the moves of a slow, heavy hero: a combo whose next blow can be held back,
// a walking spin, rushes, a counter, a slowing evade and a hook that pulls her to the target. The
// routines count time in physics steps, and input or hits reach a running move through calls such
// as OnUpdating and EndCharging, which change the timer, the clip or m_endUpdate that the routine
// reads on its next step. Bonuses given for one move are taken back on its end and, where needed,
// on its cancel. Two moves can also go on for as long as skill points last.
HERO_MOVE(ActionQuenraUSkill, HeroUltimate, 5301, 50010, 50011)

// --- The combo. While the button is held, the next blow waits, and gets stronger twice.

class ActionQuenraComboAttack : public ActionComboAttack, public ChargedCombo {
  CLASS(ActionQuenraComboAttack, ActionComboAttack)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    superArmor = Unit::eSuperArmor::Lv1;
    attackAnimations = mOriginalAtkAnis = {Attack01, Attack02, Attack03};
  }
  void OnStart(ActionParamPtr param) override {
    // Comes before Super::OnStart, because StartAttack writes this number into the blows and would
    // otherwise use the one from an earlier held blow.
    mAtkRatio = 1;
    Super::OnStart(std::move(param));
  }
  void StartAttack() override;
  Routine UpdateAction() override {
    // Holds the combo in its waiting clip. The loop is left when EndCharging starts a real blow,
    // which changes m_currentAni, or when it sets m_endUpdate.
    for (; !m_endUpdate && IsWaiting(); co_await nextPhysicsStep()) ShowStrength();
    co_await Super::UpdateAction();
  }
  void OnEnd() override {
    Super::OnEnd();
    // A charge may only pass from one blow of this combo to the next. If any other action follows,
    // it is dropped, or the next combo would begin by waiting.
    isCharging_ &= nextAction == actionCommand;
    // Zero takes back the bonus that EndCharging gave, so it counts for one blow.
    ManualExecuteBattleOption(0);
  }
  void OnCancel() override {
    Super::OnCancel();
    isCharging_ = false;
    StopEff();
    ManualExecuteBattleOption(0);
  }
  float GetAtkRange() override {
    // The waiting clips are no blows, so the range is left to the base while one of them plays.
    if (m_currentAni == None || IsWaiting()) return Super::GetAtkRange();
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(m_currentAni);
    return first ? first->visionRange : 0;
  }

  // The last blow has none after it to hold back.
  bool HasNextChargedBlow() const override { return !IsLastAttack(); }
  bool IsCharging() const override { return isCharging_; }
  void StartCharging() override;
  void EndCharging() override;

 private:
  struct Strength {
    double seconds;  // that it was held
    float ratio;
    int32_t burst, glow;  // effects
  };
  // Must stay in rising order of seconds: Reached counts the entries, and the count minus one is
  // used as an index.
  static constexpr Strength kStrengths[] = {{1, 1.2f, 30007, 30008}, {2, 1.5f, 30009, 30010}};

  bool IsWaiting() const { return m_currentAni == Attack02_Loop || m_currentAni == Attack03_Loop; }
  int32_t Reached() const;  // how many of them
  void ShowStrength();
  void StopEff() const;
  void ManualExecuteBattleOption(float value);

  bool isCharging_ = false;
  TimeSpan mTsStart;
  float mAtkRatio = 1;
  int32_t shown_ = 0;
};
REGISTER_CLASS(ActionQuenraComboAttack)

void ActionQuenraComboAttack::StartAttack() {
  // A charge replaces the blow by its waiting loop. Since the held blow is always a later one than
  // the first, two loops are enough.
  if (isCharging_) {
    m_currentAni = GetCurAni() == Attack02 ? Attack02_Loop : Attack03_Loop;
    m_owner->PlayAni(m_currentAni);
    return;
  }
  Super::StartAttack();
  // The ratio is written into the events of the clips themselves and stays there. So every
  // ordinary start writes it again, also when it is 1.
  for (const eAnimation clip : attackAnimations)
    for (const AniEventPtr& blow : m_owner->aniEvent->GetAllAttackEvent(clip)) blow->atkRatio = mAtkRatio;
}

void ActionQuenraComboAttack::StartCharging() {
  isCharging_ = m_reserved = true;
  // The hold applies to the blow after the present one: begun during Attack01, at index 0, it
  // waits in Attack02_Loop.
  m_nextAttackIndex = CurrentAttackIndex + 1;
  // A steady clock, so a change of the system time can't make a hold longer or shorter.
  mTsStart = clock::monotonic();
  shown_ = 0;
}

int32_t ActionQuenraComboAttack::Reached() const {
  // Held for 0.5 seconds this gives 0, for 1.4 it gives 1, and from 2 on it gives 2.
  const double held = clock::monotonic().totalSeconds() - mTsStart.totalSeconds();
  return static_cast<int32_t>(std::ranges::count_if(
      kStrengths, [held](const Strength& strength) { return held >= strength.seconds; }));
}

void ActionQuenraComboAttack::ShowStrength() {
  const int32_t reached = Reached();
  // Compares and stores in one go, so the effects change once per level. shown_ starts at 0 and
  // time only grows, so past this line reached is at least 1 and the index below is valid.
  if (reached == std::exchange(shown_, reached)) return;
  StopEff();
  const Strength& strength = kStrengths[reached - 1];
  for (const int32_t effect : {strength.burst, strength.glow})
    EffectManager::Instance()->Play(m_owner, effect, kCommonEffects, 0, true, false);
}

void ActionQuenraComboAttack::StopEff() const {
  // Stops the effects of both levels without asking which one is showing, so callers needn't know.
  for (const Strength& strength : kStrengths)
    for (const int32_t effect : {strength.burst, strength.glow})
      EffectManager::Instance()->StopEffImmediate(effect, kCommonEffects, m_owner->object());
}

// Let go, or the game pauses. What wasn't held for long is an ordinary blow.
void ActionQuenraComboAttack::EndCharging() {
  // Must be cleared before StartAttack below, which would otherwise go back into the waiting loop.
  isCharging_ = m_reserved = false;
  // On a pause the hold is given up: the routine ends and no strong blow is struck.
  if (World::Instance() && World::Instance()->IsPause) {
    m_endUpdate = true;
    return StopEff();
  }
  const int32_t reached = Reached();
  if (reached > 0) {
    const Strength& strength = kStrengths[reached - 1];
    mAtkRatio = strength.ratio;
    // The value is a percentage: 30 becomes 0.3. The second level uses mValue2, the first mValue1.
    ManualExecuteBattleOption((reached > 1 ? mValue2 : mValue1) / 100);
    StopEff();
    // The time spent waiting must not count for the blow, or it would be over too soon.
    m_checkTime = 0;
    StartAttack();
    FaceTarget();
  } else if (IsWaiting()) {
    // Too short for a strong blow, so the combo steps back to let the same one come as usual:
    // waiting at index 1, the present index becomes 0 and the next one 1.
    m_nextAttackIndex = CurrentAttackIndex;
    CurrentAttackIndex = std::max(0, CurrentAttackIndex - 1);
    m_endUpdate = true;
  }
}

// What the row gives to held blows, for as long as one lasts.
void ActionQuenraComboAttack::ManualExecuteBattleOption(float value) {
  if (!m_data) return;
  // Only the value is changed here; the option takes effect through the call below. Passing 0 is
  // how it is taken back.
  if (BOCharSkill) BOCharSkill->ChangeBattleOptionValue1(m_data->CharAddBOSetID2, TableId, value);
  m_owner->ExecuteBattleOption(eBOTimingType::ManualCall, TableId, false, false, nullptr);
}

// --- The capstan: spins on and on, and walks meanwhile

class ActionQuenraChargeAttack : public HeroCharge {
  CLASS(ActionQuenraChargeAttack, HeroCharge)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    ActionChargeAttack::Init(tableId, listAddParam);  // its effects are called otherwise than others'
    superArmor = Unit::eSuperArmor::Lv2;
    // Release narrows the list while points are being spent, and Stop puts this copy back.
    mOriginalCancelCommand = cancelActionCommand;
    const auto effect = [this] {
      return GameSupport::CreateParticle("Effect/Character/prf_fx_quenra_charge", m_owner->object());
    };
    m_psStart = effect();
    m_listPSCharge = {effect()};
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // Only the closing clip is changed, so the turns before it keep their own reactions.
    if (mValue2 >= 1) heroes::react(*m_owner, ChargeEnd, eBehaviour::KnockBackAttack, true);
  }
  void OnEnd() override {
    // Before the base, which may clear the SetAddAction flag that Stop still has to read.
    Stop();
    Super::OnEnd();
  }
  void OnCancel() override {
    Stop();
    Super::OnCancel();
  }
  float GetAtkRange() override {
    // Taken from the opening clip, since that is the first one to meet anybody.
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargingStart);
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override;

 private:
  void Stop() {
    if (SetAddAction) heroes::endSpending(*m_owner);
    cancelActionCommand = mOriginalCancelCommand;
  }
  // Sets the timer and the length together. Count compares the two, so a clip started without this
  // would be measured by the old time.
  void Begin(eAnimation clip) {
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(clip);
  }
  bool Count();  // whether the present turn is over
  std::vector<Do> mOriginalCancelCommand;
};
REGISTER_CLASS(ActionQuenraChargeAttack)

Routine ActionQuenraChargeAttack::Release() {
  Begin(ChargingStart);
  for (int32_t left = toInt(mValue1); left > 0; co_await nextPhysicsStep()) {
    if (!Count()) continue;
    Begin(ChargingAttack);
    --left;
  }
  if (SetAddAction && mOwnerPlayer) {  // for as long as there are skill points to spend; a dash ends it
    SkipConditionCheck = false;
    // While points are being spent nothing but a dash may break in. Stop restores the full list on
    // either way out.
    cancelActionCommand = {Do::Defence};
    m_owner->ExecuteBattleOption(eBOTimingType::OnStartAddAction, TableId, false, false, nullptr);
    // Ends while there is still something left: at a cost of 10 points a second, it stops once she
    // has 10 or fewer.
    for (; m_owner->curSp > heroes::pointsPerSecond(*mOwnerPlayer); co_await nextPhysicsStep())
      if (Count()) Begin(ChargingAttack);
  }
  co_await Play(ChargeEnd);
}

bool ActionQuenraChargeAttack::Count() {
  m_checkTime += m_owner->fixedDeltaTime();
  // She walks only during the turns, not during the opening clip. mValue3 scales her usual speed,
  // so 0.5 is half of it.
  if (m_owner->aniEvent->curAniType == ChargingAttack) UpdateMoveOnAttack(m_owner->speed * mValue3);
  return reached(m_checkTime, aniLength);
}

// --- Out of a dash

class QuenraRush : public HeroStrike {
  // Gives both rushes the same entry rule: out of a dash, and with her feet on the ground. The
  // lists are set after Super::Init so that they replace those of the base.
  CLASS(QuenraRush, HeroStrike)
  explicit QuenraRush(const StrikeRules& rules = {.dist = 12, .yields = true}) : Super(rules) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
  }
};
REGISTER_CLASS(QuenraRush)

HERO_MOVE(ActionQuenraRushAttack, QuenraRush,
          {.clip = RushAttack2, .strongClip = RushAttack3, .dist = 12, .yields = true})

// Each press hands on one more blow, from the cut frame of the one before it on.
class ActionQuenraChainRushAttack : public QuenraRush {
  CLASS(ActionQuenraChainRushAttack, QuenraRush)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    IsRepeatSkill = true;
    superArmor = Unit::eSuperArmor::Lv2;
    mExtraHitNum += toInt(mValue1);
  }
  void OnStart(ActionParamPtr param) override {
    // Goes past the OnStart of HeroStrike, so the name and the first clip, which that one might
    // handle, are done here.
    ActionSelectSkillBase::OnStart(std::move(param));
    ShowSkillNames({m_data});
    mCurHitCount = 0;
    PlayStraight(RushAttack);
  }
  void OnUpdating(ActionParamPtr param) override;
  Routine UpdateAction() override {
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      m_endUpdate = reached(m_checkTime, aniLength);
    }
    // The points stop flowing before the closing clip, so that it costs nothing more. OnCancel
    // does the same for a rush that never gets here.
    if (SetAddAction) heroes::endSpending(*m_owner);
    PlayStraight(RushAttackRepeatFinish);
    co_await seconds(aniLength);
  }
  void OnCancel() override {
    if (SetAddAction) heroes::endSpending(*m_owner);
    Super::OnCancel();
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(RushAttack);
    return first ? first->visionRange : 0;
  }

 private:
  // The stick turns her between the first and the last one alone.
  void PlayStraight(eAnimation clip) {
    // With auto targeting she turns to her target as usual. Without it the clip is played with no
    // turn at all, and the cut frame has to be noted by hand, because OnUpdating waits for it.
    mCurAni = clip;
    if (FSaveData::Instance()->AutoTargetingSkill) return PlayAndFace();
    aniLength = m_owner->PlayAniImmediate(clip);
    m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(clip);
  }
  int32_t mExtraHitNum = 0, mCurHitCount = 0;
  bool isSecond_ = false;  // of the two that take turns
};
REGISTER_CLASS(ActionQuenraChainRushAttack)

void ActionQuenraChainRushAttack::OnUpdating(ActionParamPtr) {
  // A press does nothing when no extra blows are allowed, when the rush is already ending, or
  // before the present blow has reached its cut frame. Such a press is not remembered.
  if (mExtraHitNum < 1 || m_endUpdate || m_checkTime <= m_aniCutFrameLength) return;
  // Spending begins with the first extra blow, so a rush without any is free.
  if (mCurHitCount == 0 && SetAddAction)
    m_owner->ExecuteBattleOption(eBOTimingType::OnStartAddAction, TableId, false, false, nullptr);
  // The old flag picks the clip and the new one is its opposite, so two blows in a row never look
  // the same.
  mCurAni = std::exchange(isSecond_, !isSecond_) ? RushAttackRepeat2 : RushAttackRepeat;
  PlayAndFace();
  // Each blow gets its own full time and its own cut frame for the next press.
  m_checkTime = 0;
  ++mCurHitCount;
  // Two limits, and one of them applies. Usually it is the number of blows: with 3 allowed, the
  // third press ends it. While points are being spent the count no longer matters, and it ends
  // when they don't last for another second.
  m_endUpdate = SetAddAction && mOwnerPlayer ? m_owner->curSp <= heroes::pointsPerSecond(*mOwnerPlayer)
                                             : mCurHitCount >= mExtraHitNum;
}

// --- Up, and down with the post

class ActionQuenraUpperJump : public ActionUpperJump {
  CLASS(ActionQuenraUpperJump, ActionUpperJump)
  Routine UpdateAction() override {
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      // Over at the top of the jump, or on the ground if she never got up.
      m_endUpdate = m_owner->isFalling || m_owner->isGrounded;
      m_owner->cmptJump->UpdateJump();
      // Keeps the upward speed and removes the rest in each step, so she goes straight up whatever
      // pushed her.
      if (RigidBody* body = m_owner->rigidBody) body->velocity = {0, body->velocity.y, 0};
    }
  }
  void OnEnd() override {
    Super::OnEnd();
    // The blow downward needs height. If she is already on the ground, nothing follows.
    if (!m_owner->isGrounded) SetNextAction(Do::AirDownAttack);
  }
};
REGISTER_CLASS(ActionQuenraUpperJump)

class ActionQuenraAirDownAttack : public ActionAirDownAttack {
  CLASS(ActionQuenraAirDownAttack, ActionAirDownAttack)
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    if (mValue1 > 0) heroes::react(*m_owner, GestureSkill03, eBehaviour::DownAttack, true);
  }
};
REGISTER_CLASS(ActionQuenraAirDownAttack)

// --- Skills of the evade button

// Waits behind her post, and answers the first one who hits her.
class ActionQuenraCounterAttack : public HeroCounter {
  // One timer serves both halves. It first measures the wait; a hit sets it back and gives it the
  // length of the answer instead, so UpdateAction needn't know which half is running.
  CLASS(ActionQuenraCounterAttack, HeroCounter)
  float EndTime = 3;  // seconds that she waits
  FIELDS(EndTime)

  void OnStart(ActionParamPtr param) override {
    // Done once for the life of the action. Repeated at each start, the increase could pile up. A
    // value of 0.2 is passed on as 20.
    if (!std::exchange(isPrepared_, true)) heroes::strengthen(*m_owner, {CounterAttack}, mValue3 * 100);
    if (mValue2 > 0 && BOCharSkill && m_data)
      BOCharSkill->ChangeBattleOptionValue1(m_data->CharAddBOSetID2, TableId, mValue2);
    Super::OnStart(std::move(param));
    // After Super::OnStart, which may set the length of a clip; the wait should last EndTime
    // seconds instead.
    aniLength = EndTime;
  }
  Routine UpdateAction() override {
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep())
      m_checkTime += m_owner->fixedDeltaTime();
  }
  void OnUpdating(ActionParamPtr) override {
    // The first hit is answered, and further ones during the answer are ignored, or they would
    // start it again and again.
    if (std::exchange(mAttack, true)) return;
    // Hit after 1.2 seconds with an answer of 0.9, the timer goes back to 0 and the action ends
    // 0.9 seconds later, not at the third second.
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(answer());
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(answer());
    return first ? first->visionRange : 0;
  }

 private:
  eAnimation answer() const { return mValue1 > 0 ? CounterAttack2 : CounterAttack; }
  bool isPrepared_ = false;
};
REGISTER_CLASS(ActionQuenraCounterAttack)

HERO_MOVE(ActionQuenraDownAttack, HeroStrike,
          {.command = Do::HoldingDefBtnAttack,
           .clip = DownAttack,
           .strongClip = DownAttack2,
           .isSkill = true,
           .yields = true})

// Once around.
class ActionQuenraEvadeDoubleAttack : public HeroStrike {
  CLASS(ActionQuenraEvadeDoubleAttack, HeroStrike)
  ActionQuenraEvadeDoubleAttack()
      : Super({.command = Do::Teleport, .clip = EvadeDouble2, .isSkill = true, .yields = true}) {}
  eAnimation Choose() override {
    // Has to happen before the clip is chosen and played, so that its blows already carry the new
    // reaction.
    if (mValue1 >= 1) heroes::react(*m_owner, EvadeDouble2, eBehaviour::GroggyAttack, true);
    return Super::Choose();
  }
};
REGISTER_CLASS(ActionQuenraEvadeDoubleAttack)

// All enemies are slower than she is.
class ActionQuenraExtreamEvade : public HeroEvade {
  CLASS(ActionQuenraExtreamEvade, HeroEvade)
  void OnStart(ActionParamPtr param) override {
    // Told before the evade starts, so that the option and the slowness last equally long. Last
    // ends the option again.
    if (BOCharSkill) BOCharSkill->ChangeBattleOptionDuration(eBOTimingType::DuringSkill, TableId, Duration());
    Super::OnStart(std::move(param));
  }

 protected:
  // mValue2 is a percentage on top: with a BuffDuration of 4 and a value of 50 it lasts 6 seconds.
  float Duration() const override { return battleConfig().BuffDuration * (1 + mValue2 / 100); }
  void Begin(float duration) override {
    // A reference, not a copy: the event is filled in place and then sent, so all fields must be
    // set before SendEvent.
    BuffEvent& slow =
        NewBuff(eEventSubject::ActiveEnemies, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
                EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
    slow.id = TableId;
    slow.value = mValue1;
    slow.duration = duration;
    slow.effId = 131;
    EventMgr::Instance()->SendEvent(slow);
  }
  Routine Last(float duration) override {
    // Waits for the whole duration first, so the option isn't ended before the slowness is.
    co_await Super::Last(duration);
    if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
  }
};
REGISTER_CLASS(ActionQuenraExtreamEvade)

// --- The cargo hook

class ActionQuenraHookAttack : public ActionTeleport {
  // Start throws the hook, Move pulls her along, and then comes either MoveEnd or Attack.
  // UpdateAction decides when to change; the handlers bound in Init start the clip or the movement
  // of the new state.
  CLASS(ActionQuenraHookAttack, ActionTeleport)
  NESTED_ENUM(eState, int32_t, Start = 0, Move = 1, MoveEnd = 2, Attack = 3)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    ShowHook(false);
  }
  void OnCancel() override {
    Super::OnCancel();
    ShowHook(false);
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(EvadeDouble_2);
    return first ? first->visionRange : 0;
  }
  void onDestroyed() override {
    // The hook was made without a parent, so it doesn't go when she does and is destroyed here.
    if (mEffHook) destroy(mEffHook->object());
  }

 private:
  bool ChangeStartState();
  bool ChangeMoveState();
  bool Finish(eAnimation clip) {
    aniLength = m_owner->PlayAniImmediate(clip);
    return true;
  }
  // mValue1 decides whether the pull ends in a blow or just in a stop.
  void EndStepForward() { mState.ChangeState(mValue1 > 0 ? eState::Attack : eState::MoveEnd, true); }
  Vec3 GetDestPos() const;
  void FlyHook();
  void ShowHook(bool show);
  void SlowTarget();

  State mState;
  Ref<ParticleSystem> mEffHook;
  Ref<SceneObject> mTrStartBone;
  Ref<UnitCollider> target_;
  float mMoveTime = 0;
};
REGISTER_CLASS(ActionQuenraHookAttack)

void ActionQuenraHookAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  mState.Init();
  mState.Bind(eState::Start, [this](bool) { return ChangeStartState(); });
  mState.Bind(eState::Move, [this](bool) { return ChangeMoveState(); });
  mState.Bind(eState::MoveEnd, [this](bool) { return Finish(EvadeDouble_1); });
  mState.Bind(eState::Attack, [this](bool) {
    m_checkTime = 0;
    // She may have been turned or the target may have moved during the pull, so she faces it again
    // before the blow.
    if (target_) m_owner->LookAtTarget(target_->GetCenterPos());
    return Finish(EvadeDouble_2);
  });
  mEffHook = GameSupport::CreateParticle("Effect/Character/prf_fx_quenra_attack_hook", nullptr);
}

void ActionQuenraHookAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  mTrStartBone = m_owner->object()->findInTree("Bip001 L Hand");  // a costume brings its own
  target_ = m_owner->GetMainTargetCollider(true);
  if (target_) {
    m_owner->LookAtTarget(target_->GetCenterPos());
    // SlowTarget later sends its event to the main target, so that has to be the one the hook was
    // thrown at.
    m_owner->SetMainTarget(target_->Owner);
  }
  mState.ChangeState(eState::Start, true);
}

bool ActionQuenraHookAttack::ChangeStartState() {
  m_checkTime = 0;
  // Without a target the loop in UpdateAction doesn't run at all, and the action is over at once.
  m_endUpdate = !target_;
  if (!target_) return false;
  aniLength = m_owner->PlayAniImmediate(EvadeDouble);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(EvadeDouble);
  return true;
}

Routine ActionQuenraHookAttack::UpdateAction() {
  constexpr float kThere = 1.5f, kThrown = 0.7f;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += time::kPhysicsStep;
    if (mState.Is(eState::Start)) {
      // The hook flies during the last part before the cut frame: with that at 0.5 seconds, it
      // leaves at 0.35 and she follows at 0.5. The later time is tested first, or the throw would
      // hide it.
      if (reached(m_checkTime, m_aniCutFrameLength))
        mState.ChangeState(eState::Move, true);
      else if (reached(m_checkTime, m_aniCutFrameLength * kThrown))
        FlyHook();
    } else if (mState.Is(eState::Move)) {
      // Three ways to arrive: something holds her in place, half as much time again as planned has
      // passed, or she is near enough. The first two keep her from pulling forever at a place she
      // can't reach.
      if (m_owner->holdPositionRef > 0 || m_checkTime > mMoveTime * 1.5f ||
          length(GetDestPos() - m_owner->object()->worldPosition()) <= kThere)
        EndStepForward();
    } else {
      m_endUpdate = reached(m_checkTime, aniLength);
    }
  }
}

// Level, and fast. Whoever it meets on its way, it holds on to its target.
void ActionQuenraHookAttack::FlyHook() {
  constexpr float kSpeed = 50;
  constexpr uint32_t kEnemies = 1u << toNumber(eLayer::Enemy) | 1u << toNumber(eLayer::EnemyGate);
  if (!mEffHook || !mTrStartBone || !target_) return;
  SceneObject& hook = *mEffHook->object();
  const Vec3 hand = mTrStartBone->worldPosition(), goal = target_->GetCenterPos();
  // Being hidden marks the first step of the throw. Only then is the hook put into her hand;
  // afterwards it goes on from where it is.
  if (!hook.activeSelf()) {
    hook.setWorldPosition(hand);
    hook.setWorldRotation(m_owner->object()->worldRotation());
    ShowHook(true);
  }
  const auto* box = hook.get<BoxCollider>();
  const bool meets =
      box &&
      !physics::inBox(hook.worldPosition(), box->size() * 0.5f, hook.worldRotation(), kEnemies).empty();
  // Made level, so the hook keeps the height of her hand until it catches.
  const Vec3 way = normalized(heroes::atHeight(goal - hand, 0));
  // At steps of 0.02 seconds it moves by 1 each time. As soon as its box touches an enemy it jumps
  // to the middle of the target.
  hook.setWorldPosition(meets ? goal : hook.worldPosition() + way * (kSpeed * time::kPhysicsStep));
}

void ActionQuenraHookAttack::ShowHook(bool show) {
  if (!mEffHook) return;
  // Cleared on showing and on hiding, or a trail would be drawn from where the last throw ended to
  // her hand.
  for (Trail* trail : mEffHook->object()->getAllInChildren<Trail>()) trail->clear();
  mEffHook->stop();
  mEffHook->object()->setActive(show);
}

bool ActionQuenraHookAttack::ChangeMoveState() {
  m_checkTime = 0;
  // The pull takes what is left of the clip after the cut frame: 1.1 seconds with a cut at 0.5
  // leaves 0.6.
  mMoveTime = aniLength - m_aniCutFrameLength;
  ShowHook(false);
  m_owner->StartStepForward(mMoveTime, GetDestPos(), {});
  if (mValue3 > 0) SlowTarget();
  return true;
}

void ActionQuenraHookAttack::SlowTarget() {
  BuffEvent& slow =
      NewBuff(eEventSubject::MainTarget, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
              EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
  slow.id = TableId;
  // The strength comes from mValue2 and the time from mValue3, which is why the caller asks
  // whether mValue3 is above 0.
  slow.value = mValue2;
  slow.duration = mValue3;
  EventMgr::Instance()->SendEvent(slow);
}

// As far before its edge as her post reaches, or before the wall on the way; never backward.
Vec3 ActionQuenraHookAttack::GetDestPos() const {
  constexpr float kReach = 1.5f;
  const Vec3 here = m_owner->object()->worldPosition();
  // Without a target she stays where she is, and the distance is 0, which UpdateAction takes as
  // having arrived.
  if (!target_ || !target_->Owner) return here;
  Vec3 goal = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(target_->Owner), here.y);
  // Only walls count here. One on the way takes the place of the target, and the same gap is kept
  // before it.
  if (const auto wall = physics::ray(here, goal - here, length(goal - here), 1u << toNumber(eLayer::Wall)))
    goal = heroes::atHeight(wall->point, here.y);
  // From 4 away she goes 2.5 and stops 1.5 short. From 1 away the smaller of the two is taken, so
  // she stays put instead of being pushed back.
  return goal - normalized(goal - here) * std::min(kReach, length(goal - here));
}

}  // namespace
