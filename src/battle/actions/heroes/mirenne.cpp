// Mirenne: bouncy, near to middling. Rolls on a wheel from one to the next; a tin bear rams, tin sharks fly.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/player/PlayerMinion.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Sets up Mirenne's moves: plain ones by macro, the others as classes that change a step of a
// shared base. The wheel is a routine that rolls from target to target, first a fixed number of
// times and then, with the added option, for as long as skill points last. Sharks and tin animals
// are made ahead, kept in lists and used again once they are inactive. A summoned animal's stay is
// timed on the world, and its end reports back to the evade that called it.
HERO_MOVE(ActionMirenneComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04, Attack05_1})
HERO_MOVE(ActionMirenneRushAttack, HeroStrike, {.strongClip = RushAttack2, .dist = 12})
HERO_MOVE(ActionMirenneBearRushAttack, HeroStrike,
          {.clip = BearRushAttack, .strongClip = BearRushAttack2, .dist = 12})
HERO_MOVE(ActionMirenneTeleport, HeroTeleport)
HERO_MOVE(ActionMirenneUSkill, HeroUltimate, 2301, 50003, 50004)

class ActionMirenneJumpComboAttack : public HeroJumpCombo {
  CLASS(ActionMirenneJumpComboAttack, HeroJumpCombo)
  ActionMirenneJumpComboAttack() : Super(3) {}
  void Land() override { m_state.ChangeState(eState::EndFall, true); }
};
REGISTER_CLASS(ActionMirenneJumpComboAttack)

// Right above the ground it doesn't hop first.
class ActionMirenneAirDownAttack : public ActionAirDownAttack {
  CLASS(ActionMirenneAirDownAttack, ActionAirDownAttack)
  void OnStart(ActionParamPtr param) override {
    constexpr uint32_t kGround =
        1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::Floor) | 1u << toNumber(eLayer::EnvObject);
    // Comes first, because the state chosen below has to replace whatever the base set.
    Super::OnStart(std::move(param));
    // Ground within half a unit below him counts as low. The attack then begins at Doing and
    // leaves out Start, which is the hop.
    const bool isLow =
        physics::ray(m_owner->object()->worldPosition(), {0, -1, 0}, 0.5f, kGround).has_value();
    m_state.ChangeState(isLow ? eState::Doing : eState::Start, true);
  }
};
REGISTER_CLASS(ActionMirenneAirDownAttack)

class ActionMirenneUpperAttack : public ActionUpperAttack {
  CLASS(ActionMirenneUpperAttack, ActionUpperAttack)
  void ToUpperJump() override {
    const auto jump = std::make_shared<ActionParamUpperJump>();
    jump->jumpPower = m_owner->cmptJump->m_jumpPower;
    jump->checkFallingType = ActionParamUpperJump::eCheckFallingType::IsFfalling;
    // Tells the jump which action it came from.
    jump->ExecuteAction = this;
    SetNextAction(Do::UpperJump, jump);
  }
};
REGISTER_CLASS(ActionMirenneUpperAttack)

// --- The wheel

class ActionMirenneChargeAttack : public HeroCharge {
  CLASS(ActionMirenneChargeAttack, HeroCharge)
  ActionMirenneChargeAttack() : Super("mirenne") {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    mEffWheel = GameSupport::CreateParticle("Effect/Character/prf_fx_mirenne_charge_02", m_owner->object());
  }
  void OnEnd() override {
    Super::OnEnd();
    Stop();
  }
  void OnCancel() override {
    // A cancel cuts SpinOn() off before its own endSpending(), so the spending is closed here.
    // Without SetAddAction there was none.
    if (SetAddAction) heroes::endSpending(*m_owner);
    Super::OnCancel();
    Stop();
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargingAttack);
    // The reach of the first blow of a spin, or 0 if the clip has none.
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override;

 private:
  void Stop() {
    ShowWheel(false);
    // SpinOn() lets a dash cancel. Left in place, that would also hold for the next charge from
    // its first moment.
    cancelActionCommand.clear();
  }
  void ShowWheel(bool shown) {
    // The effect may not have been made, and the move works without it.
    if (mEffWheel) mEffWheel->object()->setActive(shown);
  }
  Routine SpinOn();

  Ref<ParticleSystem> mEffWheel;
};
REGISTER_CLASS(ActionMirenneChargeAttack)

Routine ActionMirenneChargeAttack::Release() {
  FaceMainTarget();
  ShowWheel(true);
  // Forgets the last charge's target, so the search starts afresh.
  target_ = nullptr;
  GoToNext();
  // One roll comes before the loop and one after each spin: an mValue1 of 2 gives two spins and
  // three rolls, 0 gives one roll and no spin.
  for (int32_t spins = toInt(mValue1); spins > 0; --spins) {
    co_await Play(ChargingAttack);
    GoToNext();
  }
  if (SetAddAction) co_await SpinOn();
  // Gone before the closing clip, which is played without the wheel.
  ShowWheel(false);
  co_await seconds(m_owner->PlayAni(mValue2 > 0 ? ChargeEnd2 : ChargeEnd));
}

// For as long as there are skill points to spend; a dash ends it.
Routine ActionMirenneChargeAttack::SpinOn() {
  SkipConditionCheck = false;
  // Leaves before the option is set off or a cancel allowed, so nothing has to be undone.
  if (!mOwnerPlayer || !GoToNext()) co_return;
  m_owner->ExecuteBattleOption(eBOTimingType::OnStartAddAction, TableId, false, false, nullptr);
  // Each further spin needs more points than one second costs: at 10 a second, 10.5 is enough and
  // 10 isn't. The points are tested before GoToNext(), so she doesn't roll on without being able
  // to spin.
  cancelActionCommand = {Do::Defence};
  while (m_owner->curSp > heroes::pointsPerSecond(*mOwnerPlayer) && GoToNext()) co_await Play(ChargingAttack);
  // Reached when points or targets run out; OnCancel() does it for a dash.
  heroes::endSpending(*m_owner);
}

// --- Skills of the evade button

HERO_MOVE(ActionMirenneBearDownAttack, HeroStrike,
          {.command = Do::HoldingDefBtnAttack,
           .clip = DownAttack,
           .strongClip = DownAttack2,
           .isSkill = true,
           .yields = true})

// Her sharks bring others with them.
class ActionMirenneJumpThrowAttack : public HeroJumpThrow {
  CLASS(ActionMirenneJumpThrowAttack, HeroJumpThrow)

  void OnStart(ActionParamPtr param) override;
  void onDestroyed() override {
    for (Projectile* shark : sharks_)
      if (shark) destroy(shark->object());
  }

 protected:
  void Aim() override {
    if (const UnitCollider* target = m_owner->GetMainTargetCollider(true))
      m_owner->LookAtTarget(target->GetCenterPos());
  }

 private:
  bool OnProjectileHit(Unit* target);
  // Grows to the largest number needed so far and is kept between throws.
  std::vector<Ref<Projectile>> sharks_;
};
REGISTER_CLASS(ActionMirenneJumpThrowAttack)

void ActionMirenneJumpThrowAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  size_t needed = 0;
  for (Projectile* thrown : m_owner->aniEvent->GetAllProjectile(clip())) {
    if (!thrown) continue;
    // Set at every start, also to an empty callback, so that one from an earlier throw with the
    // option doesn't remain.
    thrown->OnHitFunc =
        SetAddAction ? Callback<bool(Unit*)>(this, &Self::OnProjectileHit) : Callback<bool(Unit*)>();
    // One shark for each thrown projectile, as each may hit: with three thrown and one shark in
    // the list, two are made, and none the next time.
    if (SetAddAction) ++needed;
  }
  while (sharks_.size() < needed)
    sharks_.push_back(GameSupport::CreateProjectile("Projectile/pjt_character_mirenne_shark"));
}

// One that still flies isn't thrown again.
bool ActionMirenneJumpThrowAttack::OnProjectileHit(Unit* target) {
  const auto free = std::ranges::find_if(
      sharks_, [](const Ref<Projectile>& shark) { return shark && !shark->object()->activeSelf(); });
  // With all sharks in the air, this hit simply brings none.
  if (free == sharks_.end() || !target) return true;
  const AniEventPtr bite = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None,
                                                 eAttackDirection::Skip, 0, 0, AddActionValue1);
  (*free)->Fire(m_owner, *bite, AniEvent::CreateProjectileInfo(*free),
                {.target = target, .ownerActionTableId = TableId, .rootPosOnTarget = true});
  return true;
}

// --- Perfect evades

// Nobody leaves his place for a while.
class ActionMirenneExtreamEvade : public HeroEvade {
  CLASS(ActionMirenneExtreamEvade, HeroEvade)
  void Begin(float duration) override {
    // One event for all active enemies, so those who come later aren't held.
    BuffEvent& hold =
        NewBuff(eEventSubject::ActiveEnemies, eEventType::EVENT_DEBUFF_HOLD_POSITION, eBuffDebuffType::Debuff,
                EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Nomove);
    hold.id = TableId;
    hold.duration = duration;
    hold.effId = 129;
    hold.effId2 = 130;
    EventMgr::Instance()->SendEvent(hold);
  }
};
REGISTER_CLASS(ActionMirenneExtreamEvade)

// A tin animal comes out of her bag, each time another one. Only while all of them are out she can't call
// another one.
class ActionMirenneExtreamEvadeSummon : public ActionExtreamEvade {
  CLASS(ActionMirenneExtreamEvadeSummon, ActionExtreamEvade)
  std::vector<int32_t> mArrEnemyTableId{18, 19, 20};
  int32_t mMaxMinionCount = 3;
  FIELDS(mArrEnemyTableId, mMaxMinionCount)

  void LoadAfterEnemyMgrInit() override {
    Super::LoadAfterEnemyMgrInit();
    // Says which animal comes first: 1 gives 19, 20, 18. A negative value would turn into a huge
    // index, so it is raised to 0.
    const auto first = static_cast<size_t>(std::max(0, toInt(mValue1)));
    // The test for an empty list also keeps the remainder below from dividing by zero. Minions
    // already made count, so loading again adds none.
    while (!mArrEnemyTableId.empty() && std::ssize(mListMinion) < mMaxMinionCount)
      mListMinion.push_back(GameSupport::CreatePlayerMinion(
          mArrEnemyTableId[(first + mListMinion.size()) % mArrEnemyTableId.size()], m_owner));
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    const auto free = std::ranges::find_if(
        mListMinion, [](const Ref<PlayerMinion>& minion) { return minion && !minion->IsActivate(); });
    World* world = World::Instance();
    if (!world) return;
    if (free != mListMinion.end()) {
      // Has to come before the rotation, after which free points to another animal. From 18, 19,
      // 20 the first call sends 18 and leaves 19, 20, 18.
      Summon(**free);
      std::rotate(free, free + 1, mListMinion.end());  // the next time it is another one's turn
    }
    restart("GoOn", GoOn());
  }
  void OnEnd() override {
    Super::OnEnd();
    IsSkillEnd = false;
  }

 private:
  void Summon(PlayerMinion& minion) {
    const SceneObject& body = *m_owner->object();
    minion.SetInitialPosition(body.worldPosition(), body.worldRotation(), 1);
    // mValue2 is a factor: 1.5 makes 150 out of 100, and 0 or less leaves the power as it is.
    minion.SetMinionAttackPower(body.layer(), m_owner->attackPower * (mValue2 > 0 ? mValue2 : 1));
    minion.Activate();
    minion.Appear();
    minion.ResetBT();
    World::Instance()->start(EndSummon(this, &minion));
  }
  Routine GoOn() {
    // The count waits until the dash is over and includes the animal just called.
    co_await ContinueDash();
    const auto out = std::ranges::count_if(
        mListMinion, [](const Ref<PlayerMinion>& minion) { return minion && minion->IsActivate(); });
    // With two of three out the action ends and can be used again. With all three it stays open
    // until an EndSummon() ends it.
    if (out < mMaxMinionCount)
      ForceEnd();
    else if (mOwnerPlayer)
      mOwnerPlayer->ExtreamEvading = true;
  }
  // On the world: it has to leave also when its owner is away by then.
  static Routine EndSummon(Ref<ActionMirenneExtreamEvadeSummon> summon, Ref<PlayerMinion> minion) {
    const float duration = battleConfig().BuffDuration * 3;
    const World* world = World::Instance();
    for (float passed = 0; !reached(passed, duration); passed += time::kPhysicsStep) {
      // Stops waiting early if the evade is gone, its owner has fallen or the battle is over.
      if (!summon || summon->m_owner->curHp <= 0 || world->IsOver()) break;
      co_await nextPhysicsStep();
    }
    // The farewell is skipped once the battle is over; the animal is then put away at once.
    if (minion && minion->IsActivate() && !world->IsOver()) co_await seconds(minion->Vanish());
    // Tested again, since it may have gone during the wait above.
    if (minion) {
      minion->StopBT();
      minion->Deactivate();
    }
    // Frees the evade that GoOn() kept open, as a place is empty now.
    if (summon) summon->ForceEnd();
  }
  std::vector<Ref<PlayerMinion>> mListMinion;
};
REGISTER_CLASS(ActionMirenneExtreamEvadeSummon)

}  // namespace
