// Tavik: a paper ram goes first, and he holds on to it. He butts while one holds, dashes three times in a
// row, tosses all up who stand around him, and they stay down. His ultimate skill is the parade giant.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/heroes/transformation.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/InputController.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/math/random.h"
#include "engine/render/camera.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

HERO_MOVE(ActionTavikComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04, Attack05_1})
HERO_MOVE(ActionTavikAirComboAttack, HeroJumpCombo)
HERO_MOVE(ActionTavikMoveByDirection, ActionMoveByDirection)

class ActionTavikDash : public ActionDash {
  CLASS(ActionTavikDash, ActionDash)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Set after the base Init, so this count and the list below stand whatever the base wrote
    // there.
    cancelDuringSameActionCount = 2;
    conditionActionCommand = {Do::MoveByDirection, Do::Attack01, Do::Hit, Do::Defence};
  }
};
REGISTER_CLASS(ActionTavikDash)

// --- Blows that the right moment cuts short. Whatever ends them, the ram runs on.

class TavikStrike : public HeroStrike {
  // Derived blows get three things here: one command that may cut them, a cancel that goes past
  // HeroStrike, and a wait counted in the owner's own time.
  CLASS(TavikStrike, HeroStrike)
  explicit TavikStrike(const StrikeRules& rules = {}) : Super(rules) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Replaces the whole list, so the base Init has to run first. A derived blow that wants
    // another list must set it after this Init, as ActionTavikTimingHoldAttack does.
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  // Calls the grandparent on purpose: what HeroStrike would do on a cancel is left out. Overrides
  // further down still come through here by Super::OnCancel.
  void OnCancel() override { ActionSelectSkillBase::OnCancel(); }

 protected:
  Routine Wait(float length) {
    // Starts again from zero at each call, so waits can follow one another. It adds the owner's
    // fixedDeltaTime per physics step, so his own pace stretches or shortens the wait: at 0.02 a
    // step, a length of 0.1 takes about five steps.
    for (m_checkTime = 0; !reached(m_checkTime, length); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(TavikStrike)

HERO_MOVE(ActionTavikDashAttack, TavikStrike, {.clip = DashAttack, .isSkill = true})
HERO_MOVE(
    ActionTavikEvadeCharge2Attack, TavikStrike,
    {.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge2, .strongClip = EvadeCharge2_1, .isSkill = true})

class ActionTavikTimingHoldAttack : public TavikStrike {
  CLASS(ActionTavikTimingHoldAttack, TavikStrike)
  ActionTavikTimingHoldAttack() : Super({.command = Do::TimingHoldAttack, .clip = EvadeTiming}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    // TavikStrike::Init would put TimingHoldAttack in the list, which is this blow's own command,
    // and it could then cut itself short. The list as it stood before Init is kept and put back,
    // which also drops anything the bases added to it.
    const std::vector<Do> own = cancelActionCommand;
    Super::Init(tableId, listAddParam);
    cancelActionCommand = own;
    extraCondition = {eActionCondition::Grounded};
  }
};
REGISTER_CLASS(ActionTavikTimingHoldAttack)

// Digs, as often as he has learned to, and jumps on what is left.
class ActionTavikEvadeChargeAttack : public TavikStrike {
  CLASS(ActionTavikEvadeChargeAttack, TavikStrike)
  ActionTavikEvadeChargeAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge, .isSkill = true}) {}
  // Digs before learning adds any; mValue1 is added on top.
  int32_t mMaxAttackCount = 2;
  FIELDS(mMaxAttackCount)

  Routine UpdateAction() override {
    // Waits before it plays anything: the first dig must already be running when this routine
    // begins.
    co_await Wait(m_aniCutFrameLength);
    // One less than the sum, as the first dig is done by now. With mMaxAttackCount 2 and mValue1 1
    // it goes round 2 + 1 - 1 = 2 times, which makes three digs; a sum of 1 or less goes straight
    // to the jump.
    for (int32_t left = mMaxAttackCount + toInt(mValue1) - 1; left > 0; --left) {
      PlayAndFace();
      co_await Wait(m_aniCutFrameLength);
    }
    // The clip has to be changed before PlayAndFace, or he would dig once more instead of jumping.
    // The cut length is read after that call, as in the loop above.
    mCurAni = EvadeCharge_1;
    PlayAndFace();
    co_await seconds(m_aniCutFrameLength);
  }
};
REGISTER_CLASS(ActionTavikEvadeChargeAttack)

// Whirls, and draws all to where he began.
class ActionTavikAttackHoldAttack : public TavikStrike {
  CLASS(ActionTavikAttackHoldAttack, TavikStrike)
  ActionTavikAttackHoldAttack()
      : Super({.command = Do::AttackDuringAttack, .clip = AttackHold, .isSkill = true}) {}

  // Takes the place of HeroStrike's start and calls ActionSelectSkillBase directly, so the names
  // and the first clip are seen to here.
  void OnStart(ActionParamPtr param) override {
    ActionSelectSkillBase::OnStart(std::move(param));
    ShowSkillNames({m_data});
    aniLength = m_owner->PlayAniImmediate(AttackHold);
    // Whom he draws is settled once, at the start; a unit that comes later is not in the list.
    // With mValue2 at zero or below the list stays empty and he whirls without drawing anybody.
    mListTarget = mValue2 > 0 ? m_owner->GetEnemyList(true) : Unit::Units();
    heroes::beginPull(mListTarget);
    // Kept as a fixed point, so the pull does not wander along if he is moved while he whirls.
    mBlackholePos = m_owner->object()->worldPosition();
  }
  Routine UpdateAction() override {
    // Counting begins at one because OnStart has already played the first whirl.
    for (int32_t mAttackCount = 1; static_cast<float>(mAttackCount) < mValue1; co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (reached(m_checkTime, aniLength)) {
        // The clock goes back to zero with each new whirl, so it is measured against that clip's
        // own length, which is taken anew in the next line.
        m_checkTime = 0;
        aniLength = m_owner->PlayAniImmediate(AttackHold);
        ++mAttackCount;
      }
      // Called in each physics step and not once per whirl, so the pull is steady and does not
      // depend on the clip.
      heroes::pull(mListTarget, mBlackholePos);
    }
  }
  void OnEnd() override {
    Super::OnEnd();
    EndOptions();
  }
  // A cancel and a plain end are separate ways out, and the options that last during the skill
  // must be closed on both, or they would outlive the whirl.
  void OnCancel() override {
    Super::OnCancel();
    EndOptions();
  }

 private:
  void EndOptions() {
    if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
  }
  Unit::Units mListTarget;
  Vec3 mBlackholePos;
};
REGISTER_CLASS(ActionTavikAttackHoldAttack)

// --- Held: he runs until the button is let go or his breath is gone, and tosses whoever is there

class ActionTavikChargeAttack : public HeroCharge {
  // OnStart clears the run, UpdateMove steers and moves him step by step and ends the run when its
  // time is used up, and Release aims anew and plays the toss.
  CLASS(ActionTavikChargeAttack, HeroCharge)
  ActionTavikChargeAttack() : Super("tavik") {}
  float mRunTime = 2;  // seconds, at the most
  // Multiplies the speed handed to UpdateMove: 5 becomes 6.
  float mRunSpeedRatio = 1.2f;
  FIELDS(mRunTime, mRunSpeedRatio)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // The list from the base is kept outside the arena; inside it these three commands replace it.
    if (InArena()) conditionActionCommand = {Do::Idle, Do::MoveByDirection, Do::Attack01};
    cancelActionCommand = {Do::TimingHoldAttack};
    superArmor = Unit::eSuperArmor::Lv2;
  }
  void OnStart(ActionParamPtr param) override {
    SkipShowNames = false;
    Super::OnStart(std::move(param));
    ShowSkillNames({m_data});
    SkipShowNames = true;  // not again when he tosses
    ExecuteStartOptions();
    ran_ = 0;
    // Forgets the target of the last run, since Turn searches only while it has none.
    mTargetCollider = nullptr;
  }
  void UpdateMove(float speed) override;
  // Measured on the toss and not on the run, as the toss is the clip that has to reach somebody.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, AttackCharge_1); }

 protected:
  bool AimsAtStart() const override { return false; }
  void StartChargeAttack() override {
    SkipBOExecuteOnStart = false;  // they have run since he does
    Super::StartChargeAttack();
    SkipBOExecuteOnStart = true;
    SkipConditionCheck = false;
  }
  Routine Release() override {
    // Searches again although the arena run may already hold a target: by now somebody else may be
    // the main one. If nobody is found he tosses the way he faces.
    mTargetCollider = m_owner->GetMainTargetCollider(true);
    if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
    co_await seconds(m_owner->PlayAniImmediate(AttackCharge_1));
  }

 private:
  void Turn();
  float ran_ = 0;
};
REGISTER_CLASS(ActionTavikChargeAttack)

// Where the stick leads, or in the arena after the other one.
void ActionTavikChargeAttack::Turn() {
  if (InArena()) {
    // Once found, the target is kept for the rest of the run. While there is none, each step
    // searches again and he runs straight on.
    if (!mTargetCollider) mTargetCollider = m_owner->GetMainTargetCollider(true);
    if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
    return;
  }
  const Vec2 stick = m_owner->Input ? m_owner->Input->GetRawDirection() : Vec2{};
  const Camera* camera = Camera::main();
  // With the stick at rest or without a camera he keeps his heading, so letting go of the stick
  // does not stop the run.
  if (stick == Vec2{} || !camera) return;
  // The stick is read as the player sees it: (0, 1) leads away from the camera, (1, 0) to its
  // right. The height is set to 0 because a camera that looks down would otherwise send him into
  // the ground.
  mDir = heroes::atHeight(camera->object()->right() * stick.x + camera->object()->forward() * stick.y, 0);
  m_owner->cmptRotate->UpdateRotation(mDir, true, 1);
}

void ActionTavikChargeAttack::UpdateMove(float speed) {
  // Starts the clip again whenever it is not playing, so a run longer than the clip does not end
  // in a frozen pose.
  if (m_owner->aniEvent->IsAniPlaying(AttackCharge) != AniEvent::eAniPlayingState::Playing)
    m_owner->PlayAniImmediate(AttackCharge);
  // Must come before the move, which follows forward(); the other way round he would lag one step
  // behind the stick.
  Turn();
  m_owner->cmptMovement->UpdatePosition(m_owner->object()->forward(), speed * mRunSpeedRatio, false);
  ran_ += m_owner->fixedDeltaTime();
  // Learning lengthens the run: with mRunTime 2 and mValue1 1 he has three seconds.
  if (reached(ran_, mRunTime + mValue1)) OnUpdating(nullptr);
}

// --- Away from a blow

// Up with all around him. Who comes down lies for a while.
class ActionTavikExtreamEvade : public HeroEvade {
  CLASS(ActionTavikExtreamEvade, HeroEvade)
  void OnStart(ActionParamPtr param) override {
    const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(Do::Defence);
    // Only a parameter of this type is replaced, and only if the dash is there to give its clip;
    // otherwise the caller's goes through untouched. A new object is made so that the caller's own
    // is not written to.
    if (const auto* evade = paramAs<ActionParamExtreamEvade>(param); evade && dash) {
      const auto own = std::make_shared<ActionParamExtreamEvade>();  // whoever calls it, his dash goes on
      own->AniEvade = dash->CurAni;
      param = own;
    }
    Super::OnStart(std::move(param));
  }
  void ForceEnd() override {
    Super::ForceEnd();
    // The evade may be ended from outside, and the options bound to its duration have to go with
    // it.
    if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
  }

 protected:
  void Begin(float /*duration*/) override {
    constexpr float kNear = 3;
    BuffEvent& toss = NewBuff(eEventSubject::ActiveEnemiesInRange, eEventType::EVENT_ACTION_HIT_UPPER_ATTACK,
                              eBuffDebuffType::Debuff, EffectManager::eType::Each_Monster_Normal_Hit);
    toss.id = TableId;
    toss.value = mValue1;
    toss.value2 = mValue2;
    // A radius of exactly 3 still takes the first effect, 30021; anything above it takes 30022.
    toss.effId = mValue2 > kNear ? 30022 : 30021;
    // Gathered before the event is sent, while they still stand where they stood. Last goes
    // through this list again.
    tossed_ = Around(m_owner->object()->worldPosition(), mValue2);
    EventMgr::Instance()->SendEvent(toss);
  }
  Routine Last(float /*duration*/) override {
    constexpr float kLying = 5;
    for (const Ref<UnitCollider>& collider : tossed_) {
      const Unit* target = collider ? collider->Owner.get() : nullptr;
      // Being near was not enough: a unit may be gone by now, or may not have been lifted. Only
      // one whose current action is a hit in its floating state gets the longer time on the
      // ground.
      const auto* hit = target ? dynamic_cast<const ActionHit*>(target->actionSystem->peek()) : nullptr;
      if (!hit || hit->State != ActionHit::eState::Float) continue;
      if (HitFloat* flight = hit->GetCurrentFloatHitOrNull()) flight->SetDownIdleTime(kLying);
    }
    co_return;
  }

 private:
  Unit::Colliders tossed_;
};
REGISTER_CLASS(ActionTavikExtreamEvade)

// Rings his bells, and paper lambs come.
class ActionTavikEvadeDoubleSummon : public ActionTeleport {
  CLASS(ActionTavikEvadeDoubleSummon, ActionTeleport)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::Defence, Do::TimingHoldAttack};
  }
  void LoadAfterEnemyMgrInit() override {
    Super::LoadAfterEnemyMgrInit();
    const int32_t kind = m_data && m_data->IncValue1 > 0 ? 15 : 14;
    // Fills the list up to mValue3 and counts what is there, so a second call adds only the
    // missing ones. The lambs are made once and then used again for each summoning.
    while (std::ssize(mListMinion) < toInt(mValue3))
      mListMinion.push_back(GameSupport::CreatePlayerMinion(kind, m_owner));
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    aniLength = m_owner->PlayAniImmediate(EvadeDouble);
    m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(EvadeDouble);
  }
  Routine UpdateAction() override {
    // Goes on until the clip is over and the lambs are called, whichever is later. With a length
    // of 1 and a cut at 0.4 they come at 0.4 and he is free at 1; a cut past the end would hold
    // him until then. The exchange lets the call through just once.
    for (bool called = false; !reached(m_checkTime, aniLength) || !called; co_await nextPhysicsStep()) {
      m_checkTime += time::kPhysicsStep;
      if (reached(m_checkTime, m_aniCutFrameLength) && !std::exchange(called, true)) StartSummon();
    }
  }
  // The AI waits until the last lamb has gone. StartSummon does not rely on that and sends home
  // those still out.
  bool PossibleToUseInAI() override { return PossibleToUse && MaxCoolTime > 0 && IsAllMinionDeactivate(); }
  void onDestroyed() override { leave_.stop(); }

 private:
  bool IsAllMinionDeactivate() const {
    return std::ranges::none_of(mListMinion, [](const auto& lamb) { return lamb && lamb->IsActivate(); });
  }
  static void Send(const std::vector<Ref<PlayerMinion>>& lambs) {
    for (const Ref<PlayerMinion>& lamb : lambs) {
      if (!lamb) continue;
      lamb->StopBT();
      lamb->Deactivate();
    }
  }
  void StartSummon();
  static Routine UpdateMinion(std::vector<Ref<PlayerMinion>> lambs, float duration);
  std::vector<Ref<PlayerMinion>> mListMinion;
  RoutineHandle leave_;
};
REGISTER_CLASS(ActionTavikEvadeDoubleSummon)

void ActionTavikEvadeDoubleSummon::StartSummon() {
  // Comes first: the routine of the last summoning would otherwise run out in the middle of this
  // one and send the new lambs away.
  leave_.stop();
  Send(mListMinion);
  World* world = World::Instance();
  if (!world) return;
  const SceneObject& body = *m_owner->object();
  const auto about = [](int32_t least, int32_t most) {
    // Whole tenths: about(-5, 5) gives -0.5 to 0.5, about(0, 3) gives 0 to 0.3. The lambs are
    // scattered closely around him and not below his height.
    return static_cast<float>(random::inclusive(least, most)) / 10;
  };
  for (const Ref<PlayerMinion>& lamb : mListMinion) {
    if (!lamb) continue;
    const float x = about(-5, 5), y = about(0, 3), z = about(-5, 5);
    lamb->SetInitialPosition(body.worldPosition() + Vec3{x, y, z}, body.worldRotation(), 1);
    // Taken at this moment: with an attack power of 200 and mValue2 0.5 a lamb gets 100, and what
    // he gains later is not passed on here.
    lamb->SetMinionAttackPower(body.layer(), m_owner->attackPower * mValue2);
    lamb->Activate();
    lamb->StartBT();
    lamb->Appear();
  }
  // The routine gets its own copy of the list, so it does not need this action to stay alive.
  leave_ = world->start(UpdateMinion(mListMinion, mValue1));
}

// On the world: they leave also when he is away by then.
Routine ActionTavikEvadeDoubleSummon::UpdateMinion(std::vector<Ref<PlayerMinion>> lambs, float duration) {
  for (float passed = 0; !reached(passed, duration); passed += time::kPhysicsStep) co_await nextPhysicsStep();
  float longest = 0;
  // They vanish together and the longest clip decides: with 0.8 and 1.2 the wait is 1.2. Send
  // comes after it, as it would cut off lambs still fading. When the world is over there is no
  // farewell and they go at once.
  if (!World::Instance()->IsOver())
    for (const Ref<PlayerMinion>& lamb : lambs)
      if (lamb && lamb->IsActivate()) longest = std::max(longest, lamb->Vanish());
  if (longest > 0) co_await seconds(longest);
  Send(lambs);
}

// --- The parade giant

class ActionTavikUSkill : public HeroTransformation {
  CLASS(ActionTavikUSkill, HeroTransformation)
  ActionTavikUSkill()
      : Super({.row = 14301,
               .blows = {USkillAttack01, USkillAttack02, USkillAttack01, USkillAttack02, USkillAttack01,
                         USkillAttack02},
               .addedSpeed = -0.3f}) {}

 protected:
  void TakeShape() override { SetShape(kGiant); }
  // The base's test has to stay in: it is what stops the countdown once the world is gone.
  bool IsOver() const override { return Super::IsOver() || IsWayOpen(); }
  float Passing() const override { return time::delta(); }  // also while a blow holds him
  Routine Close() override;
  void GiveBack() override {
    // Close shrinks him only outside the arena, and a forced end skips Close, so the size is put
    // right here on each way out.
    SetShape(1);
    Super::GiveBack();
  }

 private:
  static constexpr float kGiant = 2.8f;

  // He leads the parade on: nobody is left for a last blow.
  static bool IsWayOpen() {
    const World* world = World::Instance();
    // With another kind of enemy manager the cast gives null, and then only ProcessingEnd counts.
    const auto* areas = world ? dynamic_cast<const BattleAreaManager*>(world->EnemyMgr.get()) : nullptr;
    return world && (world->ProcessingEnd || (areas && areas->IsPortalOrPathOpen()));
  }
  // Mask and mantle belong to the giant. He is a lantern of paper: whom he covers shines through.
  void SetShape(float size) {
    // One switch for both ways: any size above 1 means half transparent and the parade shown, 1
    // means opaque and the parade hidden.
    constexpr float kPaper = 0.5f;
    SceneObject* body = m_owner->object();
    if (AniEvent* looks = m_owner->aniEvent) {
      looks->SetShaderAlpha("_Color", size > 1 ? kPaper : 1);
      looks->BackupOriginalShaderProperties(true);  // each clip begins with what was kept
    }
    body->setScale({size, size, size});
    if (SceneObject* parade = body->findInTree("parade")) parade->setActive(size > 1);
  }
};
REGISTER_CLASS(ActionTavikUSkill)

Routine ActionTavikUSkill::Close() {
  // From 2.8 down to 1 is 1.8, so it takes him about a quarter of a second.
  constexpr float kShrinking = 7;  // a second
  const bool inArena = InArena();
  // He must not act on his own during the last blow. The pause of the input is lifted again in
  // GiveBack, the stopped tree is started again below.
  if (inArena)
    m_owner->StopBT();
  else if (m_owner->Input)
    m_owner->Input->Pause(true);
  if (const Unit* target = NearestEnemy()) m_owner->LookAtTarget(target->object()->worldPosition());
  if (!IsWayOpen()) co_await seconds(m_owner->PlayAniImmediate(USkillAttack03));
  // The fight goes on in the arena, so the closing clip is not waited for and GiveBack follows at
  // once.
  if (inArena) {
    m_owner->PlayAniImmediate(USkillEnd, 0, /*backToIdle=*/true);
    if (m_owner->AI) m_owner->ResetBT();
    co_return;
  }
  // The base's closing also pauses the enemies, and they stay so while he shrinks, until GiveBack
  // wakes them.
  co_await Super::Close();
  for (float size = kGiant; size > 1; co_await nextPhysicsStep()) {
    // Held at 1, so a long step cannot make him smaller than he was, and the loop ends on the
    // exact size.
    size = std::max(1.0f, size - kShrinking * m_owner->deltaTime());
    m_owner->object()->setScale({size, size, size});
  }
}

}  // namespace
