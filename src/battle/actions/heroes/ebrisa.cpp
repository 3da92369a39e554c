// Ebbe, the organ grinder: from afar, unhurried, and never the same bar twice. Three turns of the crank give
// three strengths, and whatever he plays, the chorus may join in.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/action_params.h"
#include "battle/actions/attack/ActionRandomAttack.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/InputController.h"
#include "battle/player/PlayerMinion.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "core/util/numbers.h"
#include "engine/math/random.h"

namespace {

using Do = eActionCommand;
using Attr = Projectile::EProjectileAtkAttr;
using enum eAnimation;

// Gives one hero his moves: each class sets its rules in Init from the values of its table row,
// picks a clip, and runs UpdateAction or a like routine step by step with the physics. The held
// charge counts half-second turns and hands the count to the chorus through a parameter object
// that both share, and the chorus picks its clip by it. Simpler moves are one class fed with
// different rules. The two perfect evades make their dancers or their projectile once, in Init,
// and use them again at every evade, so Init must have run before a move starts.
HERO_MOVE(ActionEbrisaUSkill, HeroUltimate, 19301, 50039, 50040)

// One by chance, but another one than before.
class ActionEbrisaBar : public ActionRandomAttack {
  CLASS(ActionEbrisaBar, ActionRandomAttack)

 protected:
  // Strikes the clip now playing from the list and draws among the rest, so with three clips and
  // the second one playing, the first or the third comes next. The base's own pick is used when
  // nothing else is left, as with a list of one.
  eAnimation GetCurAni() override {
    const eAnimation any = Super::GetCurAni();
    // A copy, because the erase below would otherwise shorten the hero's own list for good.
    heroes::Clips others = attackAnimations;
    std::erase(others, m_currentAni);
    const auto count = static_cast<int32_t>(others.size());
    return count == 0 ? any : others[static_cast<size_t>(random::below(0, count))];
  }
};
REGISTER_CLASS(ActionEbrisaBar)

Unit* nearestEnemy(Unit& owner) {
  // Gives null without a world, without an enemy manager or with nobody near, so callers test the
  // result before they turn or fire.
  const World* world = World::Instance();
  return world && world->EnemyMgr ? world->EnemyMgr->GetNearestTarget(&owner, true, false, false, 0)
                                  : nullptr;
}

// The charge tells the chorus how loud it was.
struct ActionParamEbrisaAttackDuringAttack : IActionBaseParam {
  int32_t AttackIndex = 0;  // 1 to 3; 0 out of the combo
};

// --- Held: a turn of the crank each half second, up to three. A short press is a bar like any other.

class ActionEbrisaChargeAttack : public ActionChargeAttack, public FollowedCharge {
  CLASS(ActionEbrisaChargeAttack, ActionChargeAttack)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;  // let go, or the game pauses
  void StartCoolTime() override {}                 // he never has to rest from it
  // Measured by the weakest blow, since nobody knows at the start how long the button will be
  // held.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, kBlows[0]); }
  void SetNextAttackDuringAttackAction() override;

 private:
  // Sizes the list of blows, caps the count while he holds, and is also the number of the closing
  // effect.
  static constexpr int32_t kTurns = 3;
  // Picked by turns less one: one turn plays AttackCharge_2, three play AttackCharge_4.
  // AttackCharge_1 is not a blow but the clip of the cranking itself.
  static constexpr eAnimation kBlows[kTurns] = {AttackCharge_2, AttackCharge_3, AttackCharge_4};
  void Turn();
  void Aim();
  // Writes into the object that a queued chorus already holds, so a count that grows after the
  // queueing still reaches it.
  void PassOn() { chorus_->AttackIndex = m_chargeCount; }
  // The first flag stays set for the life of the action; the other two are cleared at each start.
  bool isPrepared_ = false, isReleased_ = false, isFollowed_ = false;
  // A field and not a local, because a chorus asked for in the middle of the blow shortens it
  // while UpdateAction waits on it.
  float endTime_ = 0;
  std::shared_ptr<ActionParamEbrisaAttackDuringAttack> chorus_ =
      std::make_shared<ActionParamEbrisaAttackDuringAttack>();
};
REGISTER_CLASS(ActionEbrisaChargeAttack)

void ActionEbrisaChargeAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  cancelActionCommand = {Do::TimingHoldAttack};
  superArmor = Unit::eSuperArmor::Lv2;
  IsNormalAttack = true;
  SkipBOExecuteOnStart = false;  // what goes with it begins with the first turn
  // Emptied first, so that a second Init doesn't append to the old effects. The order matters: 0
  // to 2 belong to the turns, 3 to the release.
  m_listPSCharge.clear();
  for (const char* step : {"01", "02", "03", "end"})
    m_listPSCharge.push_back(GameSupport::CreateParticle(
        std::string("Effect/Character/prf_fx_ebrisa_charge_step_") + step, m_owner->object()));
}

void ActionEbrisaChargeAttack::OnStart(ActionParamPtr param) {
  // At the first start only. Without the flag mValue1 would be applied to the same blows again
  // with every charge.
  if (!std::exchange(isPrepared_, true))
    heroes::strengthen(*m_owner, {std::begin(kBlows), std::end(kBlows)}, mValue1);
  Super::OnStart(std::move(param));
  isReleased_ = isFollowed_ = false;
  const World* world = World::Instance();
  const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  if (controls && controls->btnAtk) controls->btnAtk->m_maxChargeCount = kTurns;
  StopAllEffCharge();
  // Chosen once, here; Aim stays with this target and looks for another only when it has fallen.
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  m_owner->PlayAniImmediate(AttackCharge);
}

// Once the blow has begun, letting go changes nothing. Before that, a pause cancels the whole move
// instead of releasing a half-charged blow, and anything else ends the holding loop at its next
// check.
void ActionEbrisaChargeAttack::OnUpdating(ActionParamPtr) {
  const World* world = World::Instance();
  if (mbStartAttack) return;
  if (world && world->IsPause) return m_owner->actionSystem->CancelCurrentAction();
  isReleased_ = true;
}

// The effect takes the count from before the turn: 0 for the first, 2 for the third. The cranking
// clip starts with the first turn and isn't restarted by the later ones.
void ActionEbrisaChargeAttack::Turn() {
  PlayEffCharge(m_chargeCount);
  if (++m_chargeCount == 1) m_owner->PlayAniImmediate(AttackCharge_1);
}

// At whom he chose when he began, as long as that one stands.
void ActionEbrisaChargeAttack::Aim() {
  if (!FSaveData::Instance()->AutoTargetingSkill) return heroes::aim(*m_owner);
  // With nobody chosen at the start he keeps his direction; no search is made while he holds.
  if (!mTargetCollider) return;
  // The new choice may also be null, hence the second test before he turns.
  if (!mTargetCollider->Owner || mTargetCollider->Owner->curHp <= 0)
    mTargetCollider = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
}

// Three stretches: holding until released, choosing by the count, and the blow up to endTime_.
// Held for 1.2 seconds he makes two turns, at 0.5 and 1.0, and strikes with AttackCharge_3.
Routine ActionEbrisaChargeAttack::UpdateAction() {
  constexpr float kTurn = 0.5f;  // seconds
  for (float turned = 0; !isReleased_; co_await nextPhysicsStep()) {
    // After the third turn the clock rests, but the loop goes on, so he can hold and aim as long
    // as he likes.
    if (m_chargeCount < kTurns) {
      turned += m_owner->fixedDeltaTime();
      if (reached(turned, kTurn)) {
        turned = 0;
        Turn();
      }
    }
    Aim();
  }
  StopAllEffCharge();
  StartChargeAttack();
  SkipConditionCheck = false;  // who is strong enough may still interrupt him
  // Let go before the first turn was full. It must leave here, since a count of 0 would index the
  // blows with -1.
  if (m_chargeCount < 1) {
    SetNextAction(Do::Attack01);
    co_return;
  }
  ShowSkillNames({m_data});
  PlayEffCharge(kTurns);
  aniLength = m_owner->PlayAniImmediate(kBlows[m_chargeCount - 1]);
  // A chorus asked for while he was still holding cuts the blow at its cut frame; otherwise the
  // clip runs out. The clip has to be started first, as the cut frame asked for is that of the
  // current one.
  endTime_ = isFollowed_ ? m_owner->aniEvent->GetCurCutFrameLength() : aniLength;
  // Now the count is final. If the chorus was queued after one turn and he let go after three,
  // this is what makes it 3.
  PassOn();
  // Reads endTime_ anew at each step, so a shortening takes hold at once, even when the time has
  // already passed it.
  for (m_checkTime = 0; !reached(m_checkTime, endTime_); co_await nextPhysicsStep())
    m_checkTime += m_owner->fixedDeltaTime();
}

// Can come at either stage. While he holds, it leaves a mark for UpdateAction to find; during the
// blow it moves the end itself. A hero without the chorus skill is left as he is.
void ActionEbrisaChargeAttack::SetNextAttackDuringAttackAction() {
  if (!m_owner->actionSystem->HasAction(Do::AttackDuringAttack)) return;
  isFollowed_ = true;
  PassOn();
  if (mbStartAttack) endTime_ = m_owner->aniEvent->GetCurCutFrameLength();
  SetNextAction(Do::AttackDuringAttack, chorus_);
}

// --- One animation each

struct PieceRules {
  StrikeRules strike;
  // None means that the piece has no stronger clip, whatever the row says.
  eAnimation better = None;      // of a row that says so
  // 1 reads mValue1, any other number mValue2.
  int32_t betterBy = 1;          // with which of its values
  // NORMAL switches this off. It hangs on mValue1 even where the better clip hangs on mValue2, so
  // the two can come separately.
  Attr reaction = Attr::NORMAL;  // of whom its sounds hit, when the first value says so
};

// Turns a set of rules into a move, so that most pieces need no code of their own. The rules are
// copied, because those handed to the constructor may be temporary.
class EbrisaPiece : public HeroStrike {
  CLASS(EbrisaPiece, HeroStrike)
  explicit EbrisaPiece(const PieceRules& rules = {}) : Super(rules.strike), piece_(rules) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Emergency and teleport pieces keep what the base has set; for the others this replaces the
    // whole list, so it has to follow Super::Init.
    if (actionCommand != Do::EmergencyAttack && actionCommand != Do::Teleport)
      cancelActionCommand = {Do::TimingHoldAttack};
  }

 protected:
  // For EvadeCharge2 with values 1 and 0, the plain clip plays but its sounds already knock down;
  // with 0 and 1 the better clip plays without that.
  eAnimation Choose() override {
    const bool isBetter = piece_.better != None && (piece_.betterBy == 1 ? mValue1 : mValue2) >= 1;
    const eAnimation clip = isBetter ? piece_.better : piece_.strike.clip;
    // Given to the clip just chosen, so that the reaction follows to the better one.
    if (piece_.reaction != Attr::NORMAL && mValue1 >= 1)
      heroes::reactToShots(*m_owner, {clip}, piece_.reaction);
    return clip;
  }

 private:
  PieceRules piece_;
};
REGISTER_CLASS(EbrisaPiece)

HERO_MOVE(ActionEbrisaDashAttack, EbrisaPiece,
          {.strike = {.clip = DashAttack, .dist = 12, .fromDash = true, .yields = true}})
HERO_MOVE(ActionEbrisaEvadeDouble2Attack, EbrisaPiece,
          {.strike = {.command = Do::Teleport, .clip = EvadeDouble2, .isSkill = true, .yields = true},
           .better = EvadeDouble2_1})
HERO_MOVE(
    ActionEbrisaEvadeChargeAttack, EbrisaPiece,
    {.strike = {.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge, .isSkill = true, .yields = true},
     .better = EvadeCharge_1})
HERO_MOVE(
    ActionEbrisaEvadeCharge2Attack, EbrisaPiece,
    {.strike = {.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge2, .isSkill = true, .yields = true},
     .better = EvadeCharge2_1,
     .betterBy = 2,
     .reaction = Attr::DOWN})
HERO_MOVE(ActionEbrisaEmergencyAttack, EbrisaPiece,
          {.strike = {.command = Do::EmergencyAttack, .clip = EvadeCounter},
           .better = EvadeCounter_1,
           .betterBy = 2,
           .reaction = Attr::GROGGY})

// The chorus: as many voices as the charge before it had turns.
class ActionEbrisaAttackHoldAttack : public EbrisaPiece {
  CLASS(ActionEbrisaAttackHoldAttack, EbrisaPiece)
  ActionEbrisaAttackHoldAttack()
      : Super({.strike = {.command = Do::AttackDuringAttack, .clip = AttackHold, .isSkill = true}}) {}

  // The armour is set after Super::Init, from the second value: Lv2 from 1 on, Lv1 below.
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Attack01};
    superArmor = mValue2 >= 1 ? Unit::eSuperArmor::Lv2 : Unit::eSuperArmor::Lv1;
  }
  Routine UpdateAction() override {
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      // In the arena he follows the nearest enemy at each step; elsewhere he keeps the direction
      // he began with.
      const Unit* opponent = InArena() ? nearestEnemy(*m_owner) : nullptr;
      if (opponent) m_owner->LookAtTarget(opponent->object()->worldPosition());
    }
  }

 protected:
  // Replaces the choice by PieceRules. Three turns give AttackHold_2, one or two AttackHold_1.
  // Without the charge's parameter, or with a count of 0, the plain clip plays.
  eAnimation Choose() override {
    const auto* charge = paramAs<ActionParamEbrisaAttackDuringAttack>(m_param);
    const int32_t turns = charge ? charge->AttackIndex : 0;
    const eAnimation clip = turns == 3 ? AttackHold_2 : turns > 0 ? AttackHold_1 : AttackHold;
    if (mValue1 > 0) heroes::reactToShots(*m_owner, {clip}, Attr::STUN);
    return clip;
  }
};
REGISTER_CLASS(ActionEbrisaAttackHoldAttack)

// --- Two dashes: one long chord, and he steers it

class ActionEbrisaEvadeDoubleAttack : public HeroStrike {
  CLASS(ActionEbrisaEvadeDoubleAttack, HeroStrike)
  ActionEbrisaEvadeDoubleAttack()
      : Super({.command = Do::Teleport, .clip = EvadeDouble, .isSkill = true, .yields = true}) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    superArmor = Unit::eSuperArmor::Lv2;
  }
  Routine UpdateAction() override;
  // The held middle clip sets the range, not the opening one.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, EvadeDouble_1); }

 private:
  void Steer();
};
REGISTER_CLASS(ActionEbrisaEvadeDoubleAttack)

Routine ActionEbrisaEvadeDoubleAttack::UpdateAction() {
  // mValue1 is the length in seconds up to the closing clip. With an opening of 0.6 and a value of
  // 2, the held clip runs from 0.6 to 2. If the value is no longer than the opening, the held clip
  // is left out.
  for (bool holds = false; !reached(m_checkTime, mValue1); co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // The flag keeps the held clip from being restarted at every step, and the last test keeps it
    // from starting in the very step that ends the loop.
    if (!holds && reached(m_checkTime, aniLength) && !reached(m_checkTime, mValue1)) {
      holds = true;
      m_owner->PlayAniImmediate(EvadeDouble_1);
    }
    Steer();
  }
  m_owner->PlayAniImmediate(EvadeDouble_2);
  // Waits up to the cut frame of the closing clip; he no longer steers here.
  co_await seconds(m_owner->aniEvent->GetCutFrameLength(EvadeDouble_2));
}

// With the stick, also where the game aims for the player. Only in the arena nobody steers.
void ActionEbrisaEvadeDoubleAttack::Steer() {
  if (!InArena()) {
    if (m_owner->Input) m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
  } else if (const Unit* opponent = nearestEnemy(*m_owner)) {
    m_owner->LookAtTarget(opponent->object()->worldPosition());
  }
}

// --- A perfect evade calls tin dancers

class ActionEbrisaExtreamEvade : public HeroEvade {
  CLASS(ActionEbrisaExtreamEvade, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    constexpr int32_t kTinDancer = 22;
    Super::Init(tableId, listAddParam);
    // Only tops up: a second Init that goes from two to three makes one more, and a smaller value
    // takes none away.
    while (std::ssize(dancers_) < toInt(mValue1))
      dancers_.push_back(GameSupport::CreatePlayerMinion(kTinDancer, m_owner));
  }
  // Goes past HeroEvade's own ending straight to ActionExtreamEvade's.
  void OnEnd() override { ActionExtreamEvade::OnEnd(); }

 protected:
  bool BlocksNext() const override { return false; }
  // The same value also sets how long the dancers stay before they vanish.
  float Duration() const override { return mValue3; }
  Routine Last(float duration) override;  // counts from the beginning of the dash

 private:
  using Dancers = std::vector<Ref<PlayerMinion>>;
  void Summon();
  Vec3 PlaceOf(size_t dancer) const;
  static void SendAway(const Dancers& dancers);
  // Static, with its own copy of the list, so it can run on without touching this action.
  static Routine Dance(Dancers dancers, float duration);
  Dancers dancers_;
  // Kept so that the next summons can stop a dance still running.
  RoutineHandle dance_;
};
REGISTER_CLASS(ActionEbrisaExtreamEvade)

Routine ActionEbrisaExtreamEvade::Last(float duration) {
  Summon();
  const World* world = World::Instance();
  for (; !reached(m_checkTime, duration); co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // In the arena the evade ends early when the fight is over or he has fallen. The dancers keep
    // their own time.
    if (InArena() && (!world->IsFighting() || m_owner->curHp <= 0)) co_return;
  }
}

// One at either side; more than two come as they like.
Vec3 ActionEbrisaExtreamEvade::PlaceOf(size_t dancer) const {
  const SceneObject& body = *m_owner->object();
  // The first stands two units to the right, the second two to the left, turned with him.
  if (dancer < 2) return body.worldPosition() + body.right() * (dancer == 0 ? 2.0f : -2.0f);
  // Whole tenths: up to 0.5 to either side and 0 to 0.3 up, so the third and later ones appear
  // close around him.
  const auto tenths = [](int32_t least, int32_t most) {
    return static_cast<float>(random::inclusive(least, most)) / 10;
  };
  return body.worldPosition() + Vec3{tenths(-5, 5), tenths(0, 3), tenths(-5, 5)};
}

void ActionEbrisaExtreamEvade::Summon() {
  // The old dance must stop first, or it would send the newly called dancers away when its time is
  // up. Those still out are then withdrawn before they are placed again.
  dance_.stop();
  SendAway(dancers_);
  World* world = World::Instance();
  if (!world) return;
  for (size_t i = 0; i < dancers_.size(); ++i) {
    if (!dancers_[i]) continue;
    PlayerMinion& dancer = *dancers_[i];
    dancer.SetInitialPosition(PlaceOf(i), m_owner->object()->worldRotation(), 1);
    // A share of his attack power as it is at this moment: with 0.5 they get half.
    dancer.SetMinionAttackPower(m_owner->object()->layer(), m_owner->attackPower * mValue2);
    dancer.Activate();
    dancer.StartBT();
    dancer.Appear();
  }
  dance_ = world->start(Dance(dancers_, mValue3));
}

// Passes over empty places and those already gone, so it may be called at any time, also twice.
void ActionEbrisaExtreamEvade::SendAway(const Dancers& dancers) {
  for (PlayerMinion* dancer : dancers) {
    if (!dancer || !dancer->IsActivate()) continue;
    dancer->StopBT();
    dancer->Deactivate();
  }
}

// On the world: they also leave when he is away by then.
Routine ActionEbrisaExtreamEvade::Dance(Dancers dancers, float duration) {
  for (float passed = 0; !reached(passed, duration); passed += time::kPhysicsStep) co_await nextPhysicsStep();
  // When the world is over or gone, nobody waits for a farewell and they are put away at once.
  if (const World* world = World::Instance(); world && !world->IsOver()) {
    // All vanish together and the slowest sets the wait: with 0.4 and 0.7 seconds it is 0.7, so no
    // farewell is cut off.
    float longest = 0;
    for (PlayerMinion* dancer : dancers)
      if (dancer && dancer->IsActivate()) longest = std::max(longest, dancer->Vanish());
    if (longest > 0) co_await seconds(longest);
  }
  SendAway(dancers);
}

// --- Or the bell falls on whoever missed him

class ActionEbrisaExtreamEvade2 : public HeroEvade {
  CLASS(ActionEbrisaExtreamEvade2, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Called by hand to remove the projectile of an earlier Init before a new one takes its place.
    onDestroyed();
    // The third value is asked first, so with both at 1 the bell is _skill_02.
    const char* size = mValue3 >= 1 ? "_skill_02" : mValue2 >= 1 ? "_skill_01" : "";
    mPjt = GameSupport::CreateProjectile(std::string("Projectile/pjt_character_ebrisa_airstrike") + size);
    mAniEvt = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0,
                                    0, 0.6f);
    mPjtInfo = AniEvent::CreateProjectileInfo(mPjt);
    mPjtInfo.followParentRot = true;
  }
  // The projectile is an object of its own and wouldn't go with the action unless destroyed here.
  void onDestroyed() override {
    if (mPjt) destroy(mPjt->object());
  }

 protected:
  float Duration() const override { return mValue1; }
  void Begin(float) override {
    Unit* nearest = nearestEnemy(*m_owner);
    // With nobody near, the bell falls on the one whose blow he evaded; without that one too,
    // nothing is fired.
    Unit* target = nearest ? nearest : m_owner->evadedTarget.get();
    if (mPjt && target)
      mPjt->Fire(m_owner, *mAniEvt, mPjtInfo,
                 {.target = target, .ownerActionTableId = TableId, .rootPosOnTarget = true});
  }

 private:
  Ref<Projectile> mPjt;
  AniEventPtr mAniEvt;
  sProjectileInfo mPjtInfo;
};
REGISTER_CLASS(ActionEbrisaExtreamEvade2)

}  // namespace
