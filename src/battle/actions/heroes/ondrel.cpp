// Osmer, the ferryman: longest reach. He thrusts, whirls, throws spears of water, and what mirrors him stays
// behind and fights on.

#include "battle/player/characters/Ondrel.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"
#include "battle/player/InputController.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"
#include "state/records/equipment.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
// Defines and registers the attacks, evade skills and perfect evades of one hero, most of them
// short subclasses of shared hero moves that differ in clips and effects. The longer moves run as
// routines: OnStart picks a target, UpdateAction waits or counts physics steps, and OnEnd and
// OnCancel give back what was changed for the move. The mValue numbers switch on stronger variants
// or scale them. The teleport and the clone evade both draw on the owner's clones and keep apart
// by index, and the clone evade hands its clone the special attack that is also defined here.
constexpr int32_t kMirror = 50015, kRipples = 50016;  // he splits in two, and one of them goes

HERO_MOVE(ActionOndrelComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04, Attack05_1})
HERO_MOVE(ActionOndrelJumpComboAttack, HeroJumpCombo)
HERO_MOVE(ActionOndrelUSkill, HeroUltimate, 7301, 50013, 50014)

// --- Out of a dash: one thrust for each press, and a last one. It turns away from who has fallen.
class ActionOndrelChainRushAttack : public ActionVelsaChainRushAttack {
  CLASS(ActionOndrelChainRushAttack, ActionVelsaChainRushAttack)
  ActionOndrelChainRushAttack() { reachesFarther_ = true; }  // as far as ever

 protected:
  // A living target is kept, however near another enemy comes; only one without hp is replaced. If
  // nobody is left, target_ becomes null, he keeps his facing, and later calls stop at the first
  // test.
  void WatchTarget() override {
    if (!target_ || target_->curHp > 0) return;
    target_ = NearestEnemy();
    if (target_) m_owner->LookAtTarget(target_->object()->worldPosition());
  }
};
REGISTER_CLASS(ActionOndrelChainRushAttack)

// --- Held: one great blow

class FerryCharge : public HeroCharge {
  // Shared by the two held moves below, which differ only in the clips they pass in. The blow
  // itself comes in Release.
  CLASS(FerryCharge, HeroCharge)
  explicit FerryCharge(eAnimation clip = None, eAnimation strongClip = None)
      : clip_(clip), strongClip_(strongClip) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    // Goes past HeroCharge::Init on purpose. Whatever that one sets up is not there for this
    // class, so check it here when HeroCharge changes.
    ActionChargeAttack::Init(tableId, listAddParam);  // one effect serves the whole time
    m_psStart = GameSupport::CreateParticle("Effect/Character/prf_fx_ondrel_charge", m_owner->object());
  }
  void OnStart(ActionParamPtr param) override {
    // Read before Super::OnStart, since that call may turn him. Put back afterwards, it leaves the
    // first turn to Release.
    const Quat facing = m_owner->object()->worldRotation();
    Super::OnStart(std::move(param));
    m_owner->object()->setWorldRotation(facing);  // he looks for somebody only when he lets go
  }
  float GetAtkRange() override {
    // Reads the range from the clip that will really be played, so the weak and the strong version
    // may differ. A clip without an attack event gives 0.
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(clip());
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    // The setting decides who aims. Without auto targeting the stick gives the direction, if there
    // is an Input at all; with it he turns to the nearest enemy, and with nobody near he strikes
    // the way he already faces.
    if (!FSaveData::Instance()->AutoTargetingSkill) {
      if (m_owner->Input) m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
    } else if (const Unit* target = NearestEnemy()) {
      m_owner->LookAtTarget(target->object()->worldPosition());
    }
    // Comes after the turn, so that the clip starts in the new direction.
    co_await Play(clip());
  }

 private:
  // mValue1 = 0 gives the first clip of the pair, mValue1 = 1 the second: ChargeEnd or ChargeEnd2
  // for the plain charge attack.
  eAnimation clip() const { return mValue1 > 0 ? strongClip_ : clip_; }
  eAnimation clip_, strongClip_;
};
REGISTER_CLASS(FerryCharge)

HERO_MOVE(ActionOndrelChargeAttack, FerryCharge, ChargeEnd, ChargeEnd2)
HERO_MOVE(ActionOndrelChargeSummonAttack, FerryCharge, ChargeBrandish, ChargeBrandish2)

// --- Skills of the evade button

class FerrySkill : public HeroStrike {
  CLASS(FerrySkill, HeroStrike)
  explicit FerrySkill(eActionCommand command = Do::HoldingDefBtnAttack, eAnimation clip = None,
                      eAnimation strongClip = None)
      : Super({.command = command, .clip = clip, .strongClip = strongClip, .isSkill = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Assigned after Super::Init, so this list replaces whatever the base put there instead of
    // adding to it.
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
  }
};
REGISTER_CLASS(FerrySkill)

HERO_MOVE(ActionOndrelTornadoAttack, FerrySkill, Do::HoldingDefBtnAttack, EvadeCharge2)

// A spear of water leaves the pole, and with one weapon a great pike.
class ActionOndrelSpearAttack : public FerrySkill {
  CLASS(ActionOndrelSpearAttack, FerrySkill)
  ActionOndrelSpearAttack() : Super(Do::HoldingDefBtnAttack, DownAttack, DownAttack2) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Without the upgrade both slots of mPjt stay null. The thrust is still played, and Fire
    // returns when it finds no spear.
    if (mValue1 <= 0) return;
    // The slot number has a meaning: Fire takes 1 for the one special weapon and 0 for everything
    // else. Keep the order of the names in step with it.
    for (size_t i = 0; i < mPjt.size(); ++i)
      mPjt[i] = GameSupport::CreateProjectile(i == 0 ? "Projectile/pjt_character_ondrel_sting_skill"
                                                     : "Projectile/pjt_character_ondrel_sting_tiger");
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // Chosen once. Fire aims at this unit and OnEnd asks it about the hit, so both speak of the
    // same target even if another enemy comes nearer meanwhile.
    mTarget = NearestEnemy();
  }
  Routine UpdateAction() override {
    // The clip runs to its full length, but the spear leaves at the cut frame. isFired lives as
    // long as the loop, because the time test stays true on every later step and would fire again
    // each time.
    for (bool isFired = false; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (reached(m_checkTime, m_aniCutFrameLength) && !std::exchange(isFired, true)) Fire();
    }
  }
  // What waits for the end of a skill only comes when it has hit.
  void OnEnd() override {
    // The target remembers which action hit it. If that is this one, the skill ends in full; with
    // no target, a miss, or another action noted there, the short ending below is taken.
    if (mTarget && mTarget->AttackerActionOnHit == this) return Super::OnEnd();
    // Jumps over the OnEnd of the classes between, so what they would have cleaned up has to be
    // done by hand here: the two flags, and the collision with enemies. A new step in one of those
    // classes may be needed here too.
    ActionBase::OnEnd();
    SetAddAction = false;
    IsSkillEnd = true;
    PassEnemies(false);
  }
  void onDestroyed() override {
    // The spears are made once in Init and used again for each shot, so they live until the action
    // itself goes.
    for (Projectile* spear : mPjt)
      if (spear) destroy(spear->object());
  }

 private:
  void Fire() {
    constexpr int32_t kPikeSpear = 7025;
    constexpr float kRatio = 1.3f;
    // Without a player there is no weapon to ask for, and slot 0 is used.
    const WeaponData* weapon = mOwnerPlayer ? mOwnerPlayer->GetCurrentWeaponDataOrNull() : nullptr;
    Projectile* spear = mPjt[weapon && weapon->TableID == kPikeSpear ? 1 : 0];
    if (!spear) return;
    // Built by hand instead of being read from the clip, so the strength of the spear is kRatio
    // and not a value of the animation.
    const AniEventPtr hit = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None,
                                                  eAttackDirection::Skip, 0, 0, kRatio);
    const Quat facing = m_owner->object()->worldRotation();
    sProjectileInfo info = AniEvent::CreateProjectileInfo(spear);
    info.boneName = "Bip001 Prop1";  // from where it is, but as he looks: the bone turns with the pole
    // The offset turns with him. Looking along z he gets {0, 0.3, 1.5}; after a quarter turn about
    // y the same offset is {1.5, 0.3, 0}, still in front of him and just as high.
    info.addedPosition = facing * Vec3{0, 0.3f, 1.5f};
    info.addedRotation = facing.toEuler();
    info.ignoreYAxis = true;
    spear->Fire(m_owner, *hit, info, {.target = mTarget, .ownerActionTableId = TableId});
  }
  Ref<Unit> mTarget;
  std::array<Ref<Projectile>, 2> mPjt;
};
REGISTER_CLASS(ActionOndrelSpearAttack)

// --- What mirrors him

// Whoever strikes him strikes his reflection; he comes up behind them.
class ActionOndrelTeleportAttack : public ActionSelectSkillBase {
  CLASS(ActionOndrelTeleportAttack, ActionSelectSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::EmergencyAttack;
    conditionActionCommand = {Do::Defence};
    superArmor = Unit::eSuperArmor::Lv2;
    // Null when the owner is no Ondrel. UpdateAction then leaves the shader of the clone alone,
    // and the rest works as before.
    mOndrel = dynamic_cast<Ondrel*>(m_owner.get());
  }
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    // PrepareTeleport turned this off for the jump through others. OnCancel has to do the same,
    // since a cancel can come between the two.
    m_owner->checkRayCollision = true;
    if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
  }
  void OnCancel() override {
    Super::OnCancel();
    m_owner->checkRayCollision = true;
    // A full run hides the reflection at the end of UpdateAction. A cancelled one never gets
    // there, so it is hidden here.
    m_owner->HideClone(kReflection);
  }
  float GetAtkRange() override { return 20; }

 private:
  // The clone evade starts its search at index 1, so it can't take this reflection away while the
  // teleport needs it.
  static constexpr int32_t kReflection = 0;
  static constexpr uint32_t kWalls = Utility::bit(eLayer::Wall) | Utility::bit(eLayer::EnvObject);
  // Hides him first and moves him afterwards, if he can be moved. When a test fails he simply
  // appears again where he stood, and the strike still follows.
  void PrepareTeleport();
  bool HasRoomBehind() const;
  // Empty when no hit belongs to the target; the caller then stays where it is.
  std::optional<Vec3> Surface(const Vec3& side) const;
  bool MayStand(const Vec3& place) const;

  Ref<Ondrel> mOndrel;
  float mDuration = 0.15f;  // seconds between the two places
  Ref<UnitCollider> mTargetCollider;
};
REGISTER_CLASS(ActionOndrelTeleportAttack)

void ActionOndrelTeleportAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (mValue1 > 0) heroes::react(*m_owner, TeleportAttack, eBehaviour::StunAttack);
  PassEnemies(true);
  const Unit* from = m_owner->attacker;
  // Whoever struck him comes first, as long as that unit is still active; otherwise his main
  // target is used.
  mTargetCollider =
      from && from->IsActivate() ? from->MainCollider.get() : m_owner->GetMainTargetCollider(true);
  // Leaves before the name and the clip are shown. UpdateAction sees the same null and cancels the
  // action.
  if (!mTargetCollider) return;
  ShowSkillNames({m_data});
  aniLength = m_owner->PlayAniImmediate(Teleport);
}

Routine ActionOndrelTeleportAttack::UpdateAction() {
  if (!mTargetCollider) {
    m_owner->actionSystem->CancelCurrentAction();
    co_return;
  }
  co_await seconds(aniLength);
  const SceneObject& body = *m_owner->object();
  if (mOndrel) m_owner->SetCloneShader(kReflection, mOndrel->CloneShader);
  // The reflection has to be placed before PrepareTeleport, while his own position is still the
  // one where he was struck.
  m_owner->ShowClone(kReflection, body.worldPosition(), body.worldRotation());
  PassEnemies(true);  // whoever appears gives all layers back
  PrepareTeleport();
  co_await seconds(mDuration);

  m_owner->ShowMesh(true);
  // Tested again because the target may have gone during the waits above.
  if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
  aniLength = m_owner->PlayAniImmediate(TeleportAttack);
  co_await seconds(aniLength);
  // The clone can still be asked for once hidden, and its last position says where the effect
  // belongs.
  m_owner->HideClone(kReflection);
  if (const Unit* reflection = m_owner->GetClone(kReflection))
    EffectManager::Instance()->Play(reflection->object()->worldPosition(), kMirror, kCommonEffects);
}

void ActionOndrelTeleportAttack::PrepareTeleport() {
  constexpr float kAway = 1.2f;
  m_owner->ShowMesh(false);
  m_owner->checkRayCollision = false;
  if (!mTargetCollider || !mTargetCollider->Owner || !m_owner->rigidBody) return;
  const Vec3 forward = mTargetCollider->Owner->object()->forward();
  // Behind the target if there is room, otherwise before it. For a target that looks along z, side
  // is {0, 0, -1}; with its surface at z = -0.5 he lands at z = -1.7.
  const Vec3 side = HasRoomBehind() ? -forward : forward;
  const auto surface = Surface(side);
  if (!surface || !MayStand(*surface + side * kAway)) return;
  // Only the place on the ground changes. His own height is kept, whatever height the surface was
  // hit at.
  m_owner->MoveTo(heroes::atHeight(*surface + side * kAway, m_owner->object()->worldPosition().y));
}

bool ActionOndrelTeleportAttack::HasRoomBehind() const {
  constexpr float kRoom = 1.5f;
  const Unit& target = *mTargetCollider->Owner;
  // Some targets forbid their back altogether. For the others a ray of 1.5 must meet neither wall
  // nor object.
  return !target.noBack && !physics::ray(target.object()->worldPosition() + Vec3{0, 0.1f, 0},
                                         -target.object()->forward(), kRoom, kWalls);
}

// Where one who comes from that side meets the target, whoever else stands on the way.
std::optional<Vec3> ActionOndrelTeleportAttack::Surface(const Vec3& side) const {
  // The ray starts far outside and runs back toward the target, so it meets the face that looks to
  // the wanted side. The way is made level first.
  constexpr float kFar = 50;
  const Vec3 way = heroes::atHeight(side, 0);
  for (const physics::Hit& hit :
       physics::rayAll(mTargetCollider->GetCenterPos() + way * kFar, -way, physics::kEndless,
                       Utility::GetEnemyLayer(m_owner->object()->layer()))) {
    const auto* collider = hit.collider->get<UnitCollider>();
    // Compares owners, not colliders, so any collider of the same unit counts.
    if (collider && collider->Owner == mTargetCollider->Owner) return hit.point;
  }
  return {};
}

bool ActionOndrelTeleportAttack::MayStand(const Vec3& place) const {
  constexpr float kHalf = 0.6f, kDeep = 1;
  // Two things must hold: a box of 0.6 each way around the place is free of walls, and there is
  // floor within 1 below the height of his middle. The second keeps him from standing over a gap.
  const Vec3 middle = heroes::atHeight(place, m_owner->GetCenterPos().y);
  return physics::inBox(place, {kHalf, kHalf, kHalf}, {}, kWalls).empty() &&
         physics::ray(middle, {0, -1, 0}, kDeep, Utility::bit(eLayer::Floor));
}

// The strong blow of a reflection, with its owner's own strength.
class ActionCloneOndrelSpecialAttack : public FerrySkill {
  CLASS(ActionCloneOndrelSpecialAttack, FerrySkill)
  ActionCloneOndrelSpecialAttack() : Super(Do::Attack02, ChargeBrandish) {}

  void OnStart(ActionParamPtr param) override {
    // Zero means not noted yet. It is taken at the first start only, so a later start can't
    // mistake a borrowed strength for the clone's own.
    if (mOriginalAttackPower == 0) mOriginalAttackPower = m_owner->attackPower;
    // With an owner at 200 and an increase of 1.5 the blow has 300, and Restore then gives the
    // clone its own number back.
    if (m_owner->cloneOwner)
      m_owner->SetAttackPower(m_owner->cloneOwner->attackPower * m_owner->IncreaseSkillAtkValue);
    Super::OnStart(std::move(param));
    if (const Unit* target = NearestEnemy()) m_owner->LookAtTarget(target->object()->worldPosition());
  }
  void OnEnd() override {
    Super::OnEnd();
    Restore();
  }
  void OnCancel() override {
    Super::OnCancel();
    Restore();
  }

 private:
  // Called from the end and from a cancel, so the borrowed strength never outlasts the blow.
  void Restore() {
    m_owner->UseAttack02 = false;
    if (mOriginalAttackPower != 0) m_owner->SetAttackPower(mOriginalAttackPower);
  }
  float mOriginalAttackPower = 0;
};
REGISTER_CLASS(ActionCloneOndrelSpecialAttack)

// --- Perfect evades

// His reflection stays where he was missed, and fights on for a while.
class ActionOndrelEvadeClone : public ActionExtreamEvade {
  CLASS(ActionOndrelEvadeClone, ActionExtreamEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    IsCommandCloneAttack2 = true;
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    restart("MakeClone", MakeClone());
  }

 private:
  static constexpr int32_t kFirst = 1;  // the one before it belongs to his teleport
  // Lets the dash finish and ends the evade before it looks for a clone, so the evade itself
  // doesn't depend on one being free.
  Routine MakeClone() {
    co_await ContinueDash();
    ForceEnd();
    const int32_t index = m_owner->GetDeactivateCloneIndex(kFirst);
    World* world = World::Instance();
    // An index below kFirst means that no clone is free.
    if (index < kFirst || !world) co_return;
    m_owner->SetCloneAttackPowerRate(index, mValue2);
    world->start(Stay(m_owner, index, mValue1));
  }
  // On the world: it has to leave also when he is away by then.
  static Routine Stay(Ref<Unit> owner, int32_t index, float duration);
  static void Appear(Unit& owner, int32_t index, const Vec3& place, const Quat& facing);
};
REGISTER_CLASS(ActionOndrelEvadeClone)

Routine ActionOndrelEvadeClone::Stay(Ref<Unit> owner, int32_t index, float duration) {
  constexpr float kSplit = 0.3f;  // of the effect
  // Place and facing are read before the wait, because he may be somewhere else when the clone
  // appears.
  const Vec3 place = owner->object()->worldPosition();
  const Quat facing = owner->object()->worldRotation();
  const Ref<Unit> clone = owner->GetClone(index);
  co_await seconds(EffectManager::Instance()->Play(owner, kMirror, kCommonEffects, 0, false, false) * kSplit);
  // Either of them may be gone after the wait, so both are tested again, here and after the loop.
  if (!owner || !clone) co_return;

  Appear(*owner, index, place, facing);
  const World* world = World::Instance();
  // The time is up, or something ends it early: the clone was switched off, its owner fell, or the
  // battle is over.
  for (float passed = 0; !reached(passed, duration); passed += time::kPhysicsStep) {
    if (!owner || !clone || !clone->IsActivate() || owner->curHp <= 0 || world->IsOver()) break;
    co_await nextPhysicsStep();
  }
  if (!owner || !clone) co_return;
  owner->HideClone(index);
  EffectManager::Instance()->Play(clone->object()->worldPosition(), kRipples, kCommonEffects);
}

void ActionOndrelEvadeClone::Appear(Unit& owner, int32_t index, const Vec3& place, const Quat& facing) {
  Unit& clone = *owner.GetClone(index);
  // Clones are used again. Without this test each evade would add the same attack once more.
  if (!clone.actionSystem->HasAction(Do::Attack02))
    clone.actionSystem->AddAction(clone.object()->add<ActionCloneOndrelSpecialAttack>());
  owner.ShowClone(index, place, facing);
  if (const auto* ondrel = dynamic_cast<const Ondrel*>(&owner))
    owner.SetCloneShader(index, ondrel->CloneShader);
  owner.AddAIToClone(index, "CharacterClone");
  clone.SetLockAxis(InArena() ? Unit::eAxisType::Z : Unit::eAxisType::None);
  // Starts cleared, so a request left from an earlier stay doesn't carry over.
  clone.UseAttack02 = false;
}

// Still water strikes all who wade in it.
class ActionOndrelEvadeSummon : public HeroStaticField {
  CLASS(ActionOndrelEvadeSummon, HeroStaticField)
  ActionOndrelEvadeSummon() : Super({.field = 50012, .spark = 205, .ratio = 0.7f}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // The three values are added after Super::Init, on top of what it leaves there. Before it,
    // they could be overwritten.
    ElectrostaticDamageRatio += mValue1;
    ElectrostaticRange += mValue2;
    ElectrostaticInterval += mValue3;
  }
};
REGISTER_CLASS(ActionOndrelEvadeSummon)

}  // namespace
