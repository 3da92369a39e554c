// Gromel: a stream of hot glass while one holds, and she walks on through whatever comes. Glass snakes seek
// her target meanwhile, discs circle her, newts help. Her player class begins and ends the stream.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/player/MinionGroup.h"
#include "battle/player/Player.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "core/util/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using If = eActionCondition;
using enum eAnimation;

HERO_MOVE(ActionGromelUSkill, HeroUltimate, 15301, 50031, 50032)

// --- The stream, as long as the button is held. No usual blow makes her flinch meanwhile.

class ActionGromelTargetingAttack : public ActionTargetingAttack {
  CLASS(ActionGromelTargetingAttack, ActionTargetingAttack)
  ActionGromelTargetingAttack() { superArmor = Unit::eSuperArmor::Lv1; }
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Set after the base Init, so these three clips replace whatever list it left.
    AttackAnimations = {Attack04, Attack05, Attack06};
  }
  void OnStart(ActionParamPtr param) override {
    // strengthen multiplies the blows of the clips in place, so it may run once per action. With
    // mValue1 at 20 a ratio of 1 becomes 1.2, and a second run would make it 1.44. It comes before
    // the base start so that the first stream already has it.
    if (!std::exchange(isPrepared_, true)) heroes::strengthen(*m_owner, AttackAnimations, mValue1);
    Super::OnStart(std::move(param));
  }

 private:
  bool isPrepared_ = false;
};
REGISTER_CLASS(ActionGromelTargetingAttack)

// Short breaths: all of her is faster while they last.
class ActionGromelTargeting2Attack : public ActionTargetingAttack {
  CLASS(ActionGromelTargeting2Attack, ActionTargetingAttack)
  ActionGromelTargeting2Attack() { superArmor = Unit::eSuperArmor::Lv1; }
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    AttackAnimations = {Attack07, Attack08, Attack09};
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // mValue1 is a percentage and the rate a fraction: 30 gives 0.3. Both ways out, OnEnd and
    // OnCancel, must set the rate back to 0, or she would stay fast after the breath.
    m_owner->SetSpeedRate(mValue1 / 100, true, true);
  }
  void OnEnd() override {
    Super::OnEnd();
    m_owner->SetSpeedRate(0, true, true);
  }
  void OnCancel() override {
    Super::OnCancel();
    m_owner->SetSpeedRate(0, true, true);
  }
};
REGISTER_CLASS(ActionGromelTargeting2Attack)

// Glass snakes crawl out of her sleeves, whenever they are ready while she blows. It never runs by itself.
class ActionGromelAttackHoldAttack : public ActionSelectSkillBase, public AttackBeside {
  CLASS(ActionGromelAttackHoldAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void ManuallyStart() override;
  void onDestroyed() override { Clear(); }
  float GetAtkRange() override { return 20; }

 private:
  // A projectile made in Init and fired again with each volley, with the launch data that belongs
  // to it.
  struct Snake {
    Ref<Projectile> projectile;
    sProjectileInfo info;
  };
  // Destroys the snakes that still exist and forgets them all. Init calls it before it makes new
  // ones, so a second Init does not leave the first set behind.
  void Clear() {
    for (const Snake& snake : snakes_)
      if (snake.projectile) destroy(snake.projectile->object());
    snakes_.clear();
  }
  std::vector<Snake> snakes_;
  // One event for all snakes, made in Init. ManuallyStart dereferences it, so Init has to come
  // first.
  AniEventPtr mAniEvt;
};
REGISTER_CLASS(ActionGromelAttackHoldAttack)

AniEventPtr shotOf(float ratio) {
  // Snakes and discs share this bare projectile event, in which nothing but the ratio varies.
  return AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0, 0,
                               ratio);
}

void ActionGromelAttackHoldAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  actionCommand = Do::AttackDuringAttack;
  conditionActionCommand = {Do::Attack01};
  extraCondition = {If::Grounded, If::NoUsingSkill, If::NoUsingQTE, If::NoUsingUSkill, If::None};
  cancelActionCommand = {Do::TimingHoldAttack};
  mAniEvt = shotOf(mValue2);
  Clear();
  // mValue1 is the number of snakes: 3 makes three, 0 or less makes none. If one cannot be
  // created, the loop stops and those already made stay in use.
  for (int32_t count = toInt(mValue1); count > 0; --count) {
    Projectile* snake = GameSupport::CreateProjectile("Projectile/pjt_character_gromel_firesnake");
    if (!snake) return;
    sProjectileInfo info = AniEvent::CreateProjectileInfo(snake);
    info.followParentRot = true;
    // The hand is drawn once per snake, here and not at each shot, so a snake keeps to the same
    // sleeve until the next Init.
    info.boneName = random::inclusive(0, 1) == 0 ? "Bip001 L Hand" : "Bip001 R Hand";
    snakes_.push_back({snake, info});
  }
}

// Sends the whole set at her main target. Without a target it returns before anything is spent: no
// options run, the player is not told and the cooldown does not start.
void ActionGromelAttackHoldAttack::ManuallyStart() {
  const UnitCollider* collider = m_owner->GetMainTargetCollider(true);
  if (!collider || !collider->Owner) return;
  // Held as a Ref and tested again before each shot, as is the snake itself, because either may be
  // gone by the time its turn comes.
  const Ref<Unit> target = collider->Owner;
  for (Snake& snake : snakes_) {
    if (!snake.projectile || !target) continue;
    // A new offset for each snake and volley, up to 0.3 in x and 0.5 in y, so that those from one
    // hand do not leave from a single point. It overwrites the offset of the last volley.
    snake.info.addedPosition = {Utility::GetRandom(0, 0.3f, 10), Utility::GetRandom(0, 0.5f, 10), 0};
    snake.projectile->Fire(m_owner, *mAniEvt, snake.info, {.target = target, .ownerActionTableId = TableId});
  }
  // The action is started by hand, so its options, the notice to the player and the cooldown are
  // seen to here.
  if (!SkipBOExecuteOnStart) ExecuteStartOptions();
  if (mOwnerPlayer) mOwnerPlayer->OnStartSkill(this);
  StartCoolTime();
}

// --- One blow each, which hardly anything interrupts

class GromelStrike : public HeroStrike {
  CLASS(GromelStrike, HeroStrike)
  explicit GromelStrike(const StrikeRules& rules = {}) : Super(rules) {}
  // The base Init sets its own armour from the strike rules, so the stronger Lv2 and the single
  // cancelling command must be set after it.
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
    superArmor = Unit::eSuperArmor::Lv2;
  }
  // Goes past HeroStrike::OnCancel, which would call StopStepForward and halt her halfway.
  void OnCancel() override { ActionSelectSkillBase::OnCancel(); }  // a step that she takes she finishes
};
REGISTER_CLASS(GromelStrike)

HERO_MOVE(ActionGromelDashAttack, GromelStrike, {.clip = DashAttack, .isSkill = true})
HERO_MOVE(
    ActionGromelEvadeChargeAttack, GromelStrike,
    {.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge, .strongClip = EvadeCharge_1, .isSkill = true})
HERO_MOVE(
    ActionGromelEvadeCharge2Attack, GromelStrike,
    {.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge2, .strongClip = EvadeCharge2_1, .isSkill = true})

HERO_MOVE(ActionGromelEmergencyAttack, HeroBreakFree)

// --- Out of a dash: gone in a bubble, and behind them. With a wall there, before them.

class ActionGromelEvadeDoubleAttack : public ActionTeleport {
  // Runs through Teleport, Turn and Attack in that order. Each state sets its own length through
  // Wait, and UpdateAction moves on when that has passed. From Teleport until Attack begins she
  // passes through enemies, with the ray check off.
  CLASS(ActionGromelEvadeDoubleAttack, ActionTeleport)
  NESTED_ENUM(eState, int32_t, Teleport = 0, Turn = 1, Attack = 2)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    mState.ChangeState(eState::Teleport, true);
  }
  Routine UpdateAction() override;
  // Both ways out restore contact. A cancel during Teleport or Turn would otherwise leave her
  // passing through enemies.
  void OnEnd() override {
    Super::OnEnd();
    Touch(true);
  }
  void OnCancel() override {
    Super::OnCancel();
    Touch(true);
  }

 private:
  // Starts the clock of a state anew and gives the length that UpdateAction measures it against.
  // It returns true because the bound functions return its result.
  bool Wait(float length) {
    m_checkTime = 0;
    aniLength = length;
    return true;
  }
  void Touch(bool does) {  // enemies and walls
    m_owner->checkRayCollision = does;
    PassEnemies(!does);
  }
  void StepBehind();
  State mState;
  // Picked in Turn and used again in Attack. It may be null, and then she strikes in the direction
  // she already faces.
  Ref<Unit> mTarget;
};
REGISTER_CLASS(ActionGromelEvadeDoubleAttack)

void ActionGromelEvadeDoubleAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  cancelActionCommand = {Do::Defence, Do::TimingHoldAttack};
  superArmor = Unit::eSuperArmor::Lv2;
  mState.Init();
  mState.Bind(eState::Teleport, [this](bool) {
    Touch(false);
    return Wait(m_owner->PlayAniImmediate(EvadeDouble));
  });
  mState.Bind(eState::Turn, [this](bool) {
    const World* world = World::Instance();
    mTarget = world && world->EnemyMgr ? world->EnemyMgr->GetNearestTarget(m_owner, true, false, false, 0)
                                       : nullptr;
    // A target that is always kinematic is not stepped behind: she stays where she is and merely
    // turns to it in Attack.
    if (mTarget && !mTarget->alwaysKinematic) StepBehind();
    // Turn plays no clip whose length could be used, so it gets a fixed tenth of a second.
    return Wait(0.1f);
  });
  mState.Bind(eState::Attack, [this](bool) {
    Touch(true);
    // She may now stand on the other side of the target, so her old facing no longer fits.
    if (mTarget) m_owner->LookAtTarget(mTarget->object()->worldPosition());
    return Wait(m_owner->PlayAniImmediate(EvadeDouble_1));
  });
}

// Moves her 1.5 behind the target, or 1.5 before it if a wall is behind. With the target at z = 0
// facing +z, that is z = -1.5, or +1.5 with a wall behind. If both sides are blocked she does not
// move.
void ActionGromelEvadeDoubleAttack::StepBehind() {
  constexpr float kAway = 1.5f;
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  const Vec3 there = mTarget->object()->worldPosition(), forward = mTarget->object()->forward();
  const auto isFree = [&](const Vec3& way) { return !physics::ray(there, way, kAway, kWalls); };
  const bool isBehindFree = isFree(-forward);
  if (!isBehindFree && !isFree(forward)) return;
  const Vec3 goal = there + forward * (isBehindFree ? -kAway : kAway);
  // The higher of the two heights: a goal at 0.2 with her ground at 0.5 puts her at 0.5, not below
  // her floor.
  m_owner->MoveTo(heroes::atHeight(goal, std::max(goal.y, m_owner->posOnGround.y)));
}

Routine ActionGromelEvadeDoubleAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (!reached(m_checkTime, aniLength)) continue;
    if (mState.Is(eState::Attack))
      m_endUpdate = true;
    else
      mState.ChangeState(mState.Is(eState::Teleport) ? eState::Turn : eState::Attack, true);
  }
}

// --- Perfect evades

// Goes on as the dash itself would, wherever the evade came from.
class GromelEvade : public HeroEvade {
  CLASS(GromelEvade, HeroEvade)

 protected:
  // With a BuffDuration of 5 and mValue1 of 2 this gives 7. It leaves out the AddedDuration that
  // HeroEvade::Duration reads from the parameter.
  float Duration() const override { return battleConfig().BuffDuration + mValue1; }
  // Builds a fresh parameter with the clip of the Defence dash and puts it in place before the
  // base routine runs. HeroEvade::OnStart has worked out the duration by then, so the swap cannot
  // change it. Without a dash this part ends at once and the effect still lasts its time.
  Routine ContinueDash() override {
    const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(Do::Defence);
    if (!dash) co_return;
    auto param = std::make_shared<ActionParamExtreamEvade>();
    param->AniEvade = dash->CurAni;
    m_param = param;
    co_await Super::ContinueDash();
  }
};
REGISTER_CLASS(GromelEvade)

// Three discs of glass circle her.
class ActionGromelExtreamEvade : public GromelEvade {
  CLASS(ActionGromelExtreamEvade, GromelEvade)
  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void onDestroyed() override { Clear(); }

 protected:
  // The duration is not needed here, because the discs were given theirs in Init.
  void Begin(float /*duration*/) override {
    for (size_t i = 0; i < mArrPjt.size(); ++i)
      if (mArrPjt[i])
        mArrPjt[i]->Fire(m_owner, *mAniEvt, mArrPjtInfo[i],
                         {.target = m_owner->evadedTarget, .ownerActionTableId = TableId});
  }

 private:
  void Clear() {
    for (const Ref<Projectile>& disc : mArrPjt)
      if (disc) destroy(disc->object());
    mArrPjt = {};
  }
  // This array and the next go by the same index: a disc is fired with the info at its own place.
  std::array<Ref<Projectile>, 3> mArrPjt;
  std::array<sProjectileInfo, 3> mArrPjtInfo;
  AniEventPtr mAniEvt;
};
REGISTER_CLASS(ActionGromelExtreamEvade)

void ActionGromelExtreamEvade::Init(int32_t tableId, const SkillRows& listAddParam) {
  constexpr float kLonger = 4;  // they still turn when she can evade again
  Super::Init(tableId, listAddParam);
  mAniEvt = shotOf(mValue2);
  Clear();
  for (size_t i = 0; i < mArrPjt.size(); ++i) {
    Projectile* disc = GameSupport::CreateProjectile("Projectile/pjt_character_gromel_evade");
    if (!disc) return;
    // Needs mValue1, so it comes after the base Init. If Duration() is 7, the discs turn for 11.
    disc->duration = Duration() + kLonger;
    sProjectileInfo& info = mArrPjtInfo[i] = AniEvent::CreateProjectileInfo(disc);
    info.boneName = "Bip001 Pelvis";
    info.attach = info.followParentRot = true;
    // Spreads them evenly around her, at 0, 120 and 240 degrees.
    info.addedRotation = {0, 120 * static_cast<float>(i), 0};
    mArrPjt[i] = disc;
  }
}

// Newts of glass come out among the enemies.
class ActionGromelExtreamEvade2 : public GromelEvade {
  CLASS(ActionGromelExtreamEvade2, GromelEvade)
  void LoadAfterEnemyMgrInit() override {
    constexpr int32_t kNewt = 16, kLargeNewt = 17;
    Super::LoadAfterEnemyMgrInit();
    // One newt, and more by IncValue1: 2 gives three in all. Without a data row it stays at one.
    mMinionCount = 1 + (m_data ? toInt(m_data->IncValue1) : 0);
    mListMinion.Make(mMinionCount, mValue2 > 0 ? kLargeNewt : kNewt, m_owner);
  }
  void OnCancel() override {
    Super::OnCancel();
    mListMinion.Deactivate();
  }
  void onHidden() override {
    Super::onHidden();
    mListMinion.Deactivate();
  }

 protected:
  void Begin(float /*duration*/) override {
    // The newts strike with a share of her power as it is now: 200 with mValue3 at 0.5 gives 100.
    mListMinion.Appear(*m_owner, mMinionCount, m_owner->attackPower * mValue3);
  }
  // Once the time is up the action is ended first, and then the newts get the length of their
  // vanishing before they are put away. If the battle is over they are put away without it.
  Routine Last(float duration) override {
    co_await Super::Last(duration);
    ForceEnd();
    const World* world = World::Instance();
    if (world && !world->IsOver())
      if (const float length = mListMinion.Vanish(); length > 0) co_await seconds(length);
    mListMinion.Deactivate();
  }

 private:
  MinionGroup mListMinion;
  int32_t mMinionCount = 1;
};
REGISTER_CLASS(ActionGromelExtreamEvade2)

}  // namespace
