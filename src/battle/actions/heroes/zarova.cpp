// Zarova: the fastest feet of all. His cuts speed him up, he runs through up to four, and a hoop that has
// struck lies down and cuts on. The right moment for the evade button cuts short whatever he does.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

namespace {

using Do = eActionCommand;
using If = eActionCondition;
using enum eAnimation;
using Reaction = Projectile::EProjectileAtkAttr;

// The layers that stop him. Both the step behind a target and the timed dash cast their rays
// against this mask, so a change here moves both.
constexpr uint32_t kWalls = Utility::bit(eLayer::Wall) | Utility::bit(eLayer::EnvObject);

HERO_MOVE(ActionZarovaUSkill, HeroUltimate, 13301, 50029, 50030)

// --- The attack button

class ActionZarovaComboAttack : public HeroFastCombo {
  CLASS(ActionZarovaComboAttack, HeroFastCombo)
  ActionZarovaComboAttack() : Super({Attack01, Attack06, Attack03, Attack07, Attack08}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // TimingHoldAttack is the command ActionZarovaEvadeTimingAttack answers to. A move gives way
    // to it by naming it in this list, so a new move that leaves it out can't be cut short that
    // way. The list is set after Super::Init so that it stands over whatever the base put there.
    cancelActionCommand = {Do::Defence, Do::Jump, Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(ActionZarovaComboAttack)

// Each further press in time adds a hoop, and the last one comes down by itself.
class ActionZarovaAttackHoldAttack : public ActionSelectSkillBase {
  CLASS(ActionZarovaAttackHoldAttack, ActionSelectSkillBase)
  ActionZarovaAttackHoldAttack() { IsRepeatSkill = true; }
  // Limits of the target search: GetNewTarget hands both to GetNearestTarget as they are.
  float mDist = 12, mLookAtTargetAngle = 180;
  FIELDS(mDist, mLookAtTargetAngle)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::AttackDuringAttack;
    extraCondition = {If::Grounded, If::NoUsingSkill, If::NoUsingQTE, If::NoUsingUSkill};
    cancelActionCommand = {Do::TimingHoldAttack};
    superArmor = Unit::eSuperArmor::Lv1;
    mExtraHitNum = toInt(mValue1);
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    ShowSkillNames({m_data});
    mCurHitCount = 0;
    Play(AttackHold);
    if (FSaveData::Instance()->AutoTargetingSkill) GetNewTarget();
  }
  void OnUpdating(ActionParamPtr) override;
  Routine UpdateAction() override;
  // Asks the reach of AttackHold_1, the clip that further presses play, and not of AttackHold,
  // with which the move opens.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, AttackHold_1); }

 private:
  // Length and cut time belong to the clip that runs, so they change together here. OnUpdating
  // measures a press against the cut, UpdateAction measures the end against the length.
  void Play(eAnimation clip) {
    aniLength = m_owner->PlayAniImmediate(clip);
    m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(clip);
  }
  void GetNewTarget();
  Ref<Unit> mTarget;
  int32_t mExtraHitNum = 0, mCurHitCount = 0;
};
REGISTER_CLASS(ActionZarovaAttackHoldAttack)

void ActionZarovaAttackHoldAttack::GetNewTarget() {
  // Without a world or an enemy manager the target becomes null and he keeps the way he faces. A
  // target that is found also turns him at once.
  const World* world = World::Instance();
  mTarget = world && world->EnemyMgr ? world->EnemyMgr->GetNearestTarget(m_owner, mDist, mLookAtTargetAngle)
                                     : nullptr;
  if (mTarget) m_owner->LookAtTarget(mTarget->object()->worldPosition());
}

// A further press counts only once the running clip is past its cut; an earlier one is dropped,
// not kept for later. With mExtraHitNum 2, the first two presses that count replay AttackHold_1,
// and the third sets m_endUpdate, which lets UpdateAction go on to the last hoop. Below 1 no press
// does anything, and the move ends with its first clip.
void ActionZarovaAttackHoldAttack::OnUpdating(ActionParamPtr) {
  if (mExtraHitNum < 1 || m_endUpdate || m_checkTime <= m_aniCutFrameLength) return;
  if (++mCurHitCount > mExtraHitNum) {
    m_endUpdate = true;
    return;
  }
  Play(AttackHold_1);
  // The new clip is timed from zero. Without this the time of the clip before would count against
  // its length and its cut.
  m_checkTime = 0;
  if (FSaveData::Instance()->AutoTargetingSkill)
    GetNewTarget();
  else
    heroes::aim(*m_owner);
}

// Counts time until the clip is over or OnUpdating has ended it. Each press that adds a hoop sets
// the time back and so prolongs the loop. Whichever way it ends, AttackHold_2 follows and is
// waited out in full.
Routine ActionZarovaAttackHoldAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    // Whoever falls in the middle of the move is replaced at once, so that the hoops still to come
    // have somebody to go to.
    if (mTarget && mTarget->curHp <= 0) GetNewTarget();
    m_checkTime += m_owner->fixedDeltaTime();
    m_endUpdate = reached(m_checkTime, aniLength);
  }
  if (FSaveData::Instance()->AutoTargetingSkill) GetNewTarget();
  co_await seconds(m_owner->PlayAniImmediate(AttackHold_2));
}

// --- Held

class ZarovaCharge : public HeroCharge {
  CLASS(ZarovaCharge, HeroCharge)
  ZarovaCharge() : Super("zarova") {}
  // ActionZarovaCharge2Attack takes over this Init as it is, and with it the way it can be
  // cancelled.
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(ZarovaCharge)

class ActionZarovaChargeAttack : public HeroChargeBlow<ZarovaCharge> {
  CLASS(ActionZarovaChargeAttack, HeroChargeBlow<ZarovaCharge>)
};
REGISTER_CLASS(ActionZarovaChargeAttack)

// Through one after another, whoever stands there. Alone he shows it once.
class ActionZarovaCharge2Attack : public ZarovaCharge {
  CLASS(ActionZarovaCharge2Attack, ZarovaCharge)
  float GetAtkRange() override { return heroes::reachOf(*m_owner, AttackCharge2); }

 protected:
  Routine Release() override {
    // ActionHit answers StunAttack with its Stun reaction, where the unit isn't made to stand up
    // afterwards.
    if (mValue2 >= 1) heroes::react(*m_owner, AttackCharge2, eBehaviour::StunAttack);
    mTargetCollider = m_owner->GetMainTargetCollider(true);
    PassEnemies(true);
    const float cut = m_owner->aniEvent->GetCutFrameLength(AttackCharge2);
    // Four passes with mValue1 at 1 or more, otherwise two. Each pass but the last is broken off
    // at the cut time, so that the next lunge follows quickly; the last plays the whole clip. With
    // four and a target throughout, three are cut and the fourth runs out.
    for (int32_t left = mValue1 >= 1 ? 4 : 2; left > 0; --left) {
      LungeAtAnybody(AttackCharge2, /*staysLevel=*/true);
      aniLength = m_owner->PlayAniImmediate(AttackCharge2);
      // Looked at after the lunge, for the target may be gone by now. Without one this pass
      // becomes the last: he plays the clip to its end and stops, which is also how he shows it
      // once when alone.
      const bool isLast = left == 1 || !mTargetCollider;
      for (m_checkTime = 0; !reached(m_checkTime, isLast ? aniLength : cut);
           m_checkTime += m_owner->fixedDeltaTime())
        co_await nextPhysicsStep();
      if (isLast) break;
    }
  }
};
REGISTER_CLASS(ActionZarovaCharge2Attack)

// --- The dash button, and the attack button in a dash

class ActionZarovaDashAttack : public HeroStrike {
  CLASS(ActionZarovaDashAttack, HeroStrike)
  ActionZarovaDashAttack()
      : Super({.clip = DashAttack, .strongClip = DashAttack_1, .dist = 12, .yields = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    extraCondition = {If::Grounded};
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(ActionZarovaDashAttack)

// Turns with its target until the first hoop strikes.
class ActionZarovaEvadeChargeAttack : public HeroStrike {
  CLASS(ActionZarovaEvadeChargeAttack, HeroStrike)
  ActionZarovaEvadeChargeAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge, .isSkill = true, .yields = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  // The groggy blow has to be set before the clip is handed back to be played. ActionHit treats
  // GroggyAttack like StunAttack: both lead to the Stun reaction.
  eAnimation Choose() override {
    if (mValue1 >= 1) heroes::react(*m_owner, EvadeCharge, eBehaviour::GroggyAttack);
    return EvadeCharge;
  }
  // Until the first attack event of the clip he is aimed anew at every physics step. After it his
  // direction stays, and the loop only waits for the end. If that event comes at 0.4 s in a clip
  // of 1 s, he turns for 0.4 s and holds for 0.6 s.
  Routine UpdateAction() override {
    const float first = m_owner->aniEvent->GetFirstAttackEventLength(EvadeCharge);
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (m_checkTime <= first) heroes::aim(*m_owner);
    }
  }
};
REGISTER_CLASS(ActionZarovaEvadeChargeAttack)

// Out of a dash he is gone, and strikes from behind. With a wall there, from the front.
class ActionZarovaEvadeDoubleAttack : public Vanishing<ActionTeleport> {
  CLASS(ActionZarovaEvadeDoubleAttack, Vanishing<ActionTeleport>)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::Defence, Do::TimingHoldAttack};
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    if (nextAction == Do::Defence) ShowSkillNames({m_data});  // there is nobody, and he shows it all the same
  }
  // He is gone for 0.2 s, then picks the nearest enemy and moves, and shows himself 0.1 s later,
  // so the move itself isn't seen. The target is held as a Ref and asked again after the second
  // wait, since it may vanish meanwhile. With nobody there he strikes where he stands.
  Routine UpdateAction() override {
    Vanish();
    co_await Wait(0.2f);
    const Ref<Unit> target = NearestEnemy();
    // He doesn't step behind a unit that is always kinematic: he stays where he vanished and only
    // turns to it.
    if (target && !target->alwaysKinematic) StepBehind(*target);
    co_await Wait(0.1f);
    Restore();
    if (target) m_owner->LookAtTarget(target->object()->worldPosition());
    co_await Wait(m_owner->PlayAniImmediate(EvadeDouble));
  }

 private:
  // Starts m_checkTime from zero each time, so the waits of UpdateAction follow one another
  // without adding up. It goes by physics steps and the owner's own delta time.
  Routine Wait(float length) {
    for (m_checkTime = 0; !reached(m_checkTime, length); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
  void StepBehind(const Unit& target);
};
REGISTER_CLASS(ActionZarovaEvadeDoubleAttack)

void ActionZarovaEvadeDoubleAttack::StepBehind(const Unit& target) {
  // Both rays start at the target and are as long as the step, so a way counts as free only if the
  // whole step fits. For a target at z 5 that looks along +z, he lands at z 3.5, or at 6.5 if a
  // wall is behind it. With both ways blocked he stays where he is.
  constexpr float kAway = 1.5f;
  const Vec3 there = target.object()->worldPosition(), forward = target.object()->forward();
  const auto isFree = [&](const Vec3& way) { return !physics::ray(there, way, kAway, kWalls); };
  const bool isBehindFree = isFree(-forward);
  if (!isBehindFree && !isFree(forward)) return;
  const Vec3 goal = there + forward * (isBehindFree ? -kAway : kAway);
  // The height is the greater of the target's and that of his own ground, so a target that stands
  // lower doesn't pull him under it.
  m_owner->MoveTo(heroes::atHeight(goal, std::max(goal.y, m_owner->posOnGround.y)));
}

// At the right moment: on with the dance, wherever the stick leads, and hoops fly.
class ActionZarovaEvadeTimingAttack : public ActionSelectSkillBase {
  CLASS(ActionZarovaEvadeTimingAttack, ActionSelectSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::TimingHoldAttack;
    extraCondition = {If::Grounded, If::NoUsingUSkill};
    superArmor = Unit::eSuperArmor::Lv1;
  }
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  // OnStart lets him pass through enemies, and both ways out, this and OnCancel, have to take that
  // back.
  void OnEnd() override {
    Super::OnEnd();
    PassEnemies(false);
  }
  void OnCancel() override {
    Super::OnCancel();
    // A cancel can come in the middle of the dash, so the movement is set to zero here.
    m_owner->cmptMovement->UpdatePosition({}, 0, false);
    PassEnemies(false);
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Clip()); }

 private:
  // The clip that is played, the one whose shots get their reaction and the one asked for its
  // reach must be the same, so all three come from here.
  eAnimation Clip() const { return mValue2 >= 1 ? EvadeTiming_1 : EvadeTiming; }
  float mCurDashSpeedRatio = 0;
  bool mNoDir = false;
};
REGISTER_CLASS(ActionZarovaEvadeTimingAttack)

void ActionZarovaEvadeTimingAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  if (mValue1 >= 1) heroes::reactToShots(*m_owner, {Clip()}, Reaction::DOWN);
  PassEnemies(true);
  // Without input, or with the stick at rest, the direction is zero. Then he goes backwards, and
  // mNoDir keeps UpdateAction from turning him, so he slides back with his face to the front.
  mDir = m_owner->Input ? m_owner->Input->GetDirection() : Vec3{};
  mNoDir = mDir == Vec3{};
  if (mNoDir) mDir = -m_owner->object()->forward();
  const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(Do::Defence);
  mCurDashSpeedRatio = dash ? dash->DashSpeedRatio : 0;
  // The ratio serves both as the length of the ray and as the factor of his speed, so a wall in
  // the way slows the dash. With a ratio of 4, a wall at 2.5 leaves 2.5, and one at 1 or nearer
  // leaves 0: he performs on the spot. Without an ActionDash it is 0 from the start.
  if (const auto wall = physics::ray(m_owner->GetCenterPos(), mDir, mCurDashSpeedRatio, kWalls))
    mCurDashSpeedRatio = wall->distance <= 1 ? 0 : wall->distance;
  mDir.y = 0;
  m_owner->StopStepForward();
  aniLength = m_owner->PlayAniImmediate(Clip());
}

// Moves for the dash time, then stands until the clip is over. With a dash time of 0.3 s and a
// clip of 0.8 s he moves for 0.3 s and stays for 0.5 s. The end of the clip is looked at only
// after the dash, so the move never ends before the dash time.
Routine ActionZarovaEvadeTimingAttack::UpdateAction() {
  const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(Do::Defence);
  const float dashTime = dash ? dash->DashTime : 0;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    if (!mNoDir) m_owner->cmptRotate->UpdateRotation(mDir, true, 1);
    m_checkTime += m_owner->fixedDeltaTime();
    if (!reached(m_checkTime, dashTime))
      m_owner->cmptMovement->UpdatePosition(mDir, m_owner->originalSpeed * mCurDashSpeedRatio, true);
    else
      m_endUpdate = reached(m_checkTime, aniLength);
  }
}

// --- Perfect evades: what he had in the air comes down

class ZarovaEvade : public HeroEvade {
  CLASS(ZarovaEvade, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Fire wants an animation event, but these hoops are fired by code and not by a clip. So one
    // is made by hand here, and both evades below use it for all their shots.
    mAniEvt = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0,
                                    0, 1);
  }

 protected:
  bool EndsWithDash() const override { return true; }
  AniEventPtr mAniEvt;
};
REGISTER_CLASS(ZarovaEvade)

// A hoop falls on the nearest, lies down and cuts on.
class ActionZarovaExtreamEvade : public ZarovaEvade {
  CLASS(ActionZarovaExtreamEvade, ZarovaEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  // Init calls this too, before it makes new hoops, so that a second Init doesn't leave the old
  // ones in the world. At the first call both are still null and nothing happens.
  void onDestroyed() override {
    for (const Ref<Projectile>& hoop : {mPjtBlade, mPjtPad})
      if (hoop) destroy(hoop->object());
  }

 protected:
  // Only the falling hoop is fired here. The one that lies down follows when this one hides,
  // through OnProjectileHide. Without an enemy neither flies.
  Routine Last(float) override {
    Unit* target = NearestEnemy();
    if (target && mPjtBlade)
      mPjtBlade->Fire(m_owner, *mAniEvt, AniEvent::CreateProjectileInfo(mPjtBlade),
                      {.target = target, .ownerActionTableId = TableId, .rootPosOnTarget = true});
    co_return;
  }

 private:
  void OnProjectileHide();
  Ref<Projectile> mPjtBlade, mPjtPad;
};
REGISTER_CLASS(ActionZarovaExtreamEvade)

void ActionZarovaExtreamEvade::Init(int32_t tableId, const SkillRows& listAddParam) {
  const std::string blade = "Projectile/pjt_character_zarova_evade";
  Super::Init(tableId, listAddParam);
  onDestroyed();
  mPjtBlade = GameSupport::CreateProjectile(blade);
  // mValue2 goes before mValue1: with both at 1 or more the pad is "_floor_01", while the falling
  // hoop is still given the stun below.
  mPjtPad = GameSupport::CreateProjectile(blade + (mValue2 >= 1   ? "_floor_01"
                                                   : mValue1 >= 1 ? "_floor_stun"
                                                                  : "_floor"));
  // This links the two hoops: the pad is fired from nowhere else.
  if (mPjtBlade) mPjtBlade->OnHideFunc = {this, &Self::OnProjectileHide};
  if (mPjtBlade && mValue1 >= 1) mPjtBlade->SetProjectileAtkAttr(Reaction::STUN);
  if (mPjtPad && mValue3 >= 1) mPjtPad->tick = 0.3f;
}

// Asks for the nearest enemy anew, as the one the hoop fell on may be dead or further off by now.
// The place doesn't depend on that: the pad lies where its parent, the falling hoop, is.
void ActionZarovaExtreamEvade::OnProjectileHide() {
  const World* world = World::Instance();
  if (!world || !world->IsFighting()) return;  // all shots are called off then
  Unit* target = NearestEnemy();
  if (target && mPjtPad && mPjtBlade)
    mPjtPad->Fire(
        m_owner, *mAniEvt, AniEvent::CreateProjectileInfo(mPjtPad),
        {.target = target, .ownerActionTableId = TableId, .parent = mPjtBlade, .rootPosIsParentPos = true});
}

// All that he juggles flies at one.
class ActionZarovaExtreamEvade2 : public ZarovaEvade {
  CLASS(ActionZarovaExtreamEvade2, ZarovaEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    onDestroyed();
    // Makes hoops until there are as many as mValue1 says: 3 gives three, 2.5 would give three as
    // well. If one can't be made the loop has to stop, as the list would no longer grow.
    while (static_cast<float>(mListPjtBlade.size()) < mValue1) {
      Projectile* hoop = GameSupport::CreateProjectile("Projectile/pjt_character_zarova_evade_2");
      if (!hoop) break;
      mListPjtBlade.push_back(hoop);
    }
  }
  void onDestroyed() override {
    // The list is emptied before its hoops are destroyed. Init needs that, since it counts from
    // the size of the list and would otherwise make no new ones.
    for (const Ref<Projectile>& hoop : std::exchange(mListPjtBlade, {}))
      if (hoop) destroy(hoop->object());
  }

 protected:
  Routine Last(float) override {
    const Ref<Unit> target = NearestEnemy();
    for (const Ref<Projectile>& hoop : mListPjtBlade) {
      // One target is chosen for all of them, before the loop. Without it, or for a hoop that is
      // gone, nothing is fired, and the hoops stay in the list for the next evade.
      if (!target || !hoop) continue;
      sProjectileInfo info = AniEvent::CreateProjectileInfo(hoop);
      info.attach = true;
      info.boneName = "Bip001 Head";
      hoop->Fire(m_owner, *mAniEvt, info, {.target = target, .ownerActionTableId = TableId});
    }
    co_return;
  }

 private:
  std::vector<Ref<Projectile>> mListPjtBlade;
};
REGISTER_CLASS(ActionZarovaExtreamEvade2)

}  // namespace
