// Corvey: from afar. Strolls while the lamp shoots, glass beads seek, a warm circle heals. The lamp itself is
// a DroneUnit, and Corvey's player class steers it.

#include "battle/player/characters/Corvey.h"

#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/player/DroneUnit.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/util/geometry.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using Attr = Projectile::EProjectileAtkAttr;
using enum eAnimation;

HERO_MOVE(ActionCorveyUSkill, HeroUltimate, 8301, 50017, 50018)

// Never begins: whoever has learned it lets the lamp shoot by itself.
class ActionCorveyAttack : public ActionSelectSkillBase {
  CLASS(ActionCorveyAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::Attack01;
  }
};
REGISTER_CLASS(ActionCorveyAttack)

// --- Out of a dash

// A strike that skills replace.
class CorveyStrike : public HeroStrike {
  CLASS(CorveyStrike, HeroStrike)
  explicit CorveyStrike(const StrikeRules& rules = {}) : Super(rules) {}
  // Every strike built on this can be cut short by a skill, a QTE or an ultimate. The list is set
  // after Super::Init and replaces whatever the base put there.
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
    // A strike with another command, such as Teleport or HoldingDefBtnAttack, leaves here and
    // keeps the conditions the base gave it. Only a RushAttack is tied to Defence and to the
    // ground.
    if (actionCommand != Do::RushAttack) return;
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
  }
};
REGISTER_CLASS(CorveyStrike)

HERO_MOVE(ActionCorveyRushAttack, CorveyStrike, {.dist = 12})
HERO_MOVE(
    ActionCorveyDownAttack, CorveyStrike,
    {.command = Do::HoldingDefBtnAttack, .clip = DownAttack, .strongClip = DownAttack2, .isSkill = true})

class ActionCorveyThrowDrone : public CorveyStrike {
  CLASS(ActionCorveyThrowDrone, CorveyStrike)
  ActionCorveyThrowDrone() : Super({.clip = RushAttack2, .dist = 12}) {}

 protected:
  // Runs when the clip is picked, so the attribute is on the projectiles before RushAttack2 plays.
  // It is written straight into the field, not through SetProjectileAtkAttr as in
  // ActionCorveySummonDrone; the two are not interchangeable here.
  eAnimation Choose() override {
    if (mValue1 > 0)
      for (Projectile* lamp : m_owner->aniEvent->GetAllProjectile(RushAttack2))
        if (lamp) lamp->ProjectileAtkAttr = Attr::UPPER;  // what it leaves behind doesn't
    return Super::Choose();
  }
};
REGISTER_CLASS(ActionCorveyThrowDrone)

class ActionCorveySummonDrone : public CorveyStrike {
  CLASS(ActionCorveySummonDrone, CorveyStrike)
  ActionCorveySummonDrone() : Super({.command = Do::Teleport, .clip = EvadeDouble, .isSkill = true}) {}

 protected:
  // mValue2 outranks mValue1. With mValue1 = 1 and mValue2 = 0 she plays EvadeDouble_1; with both
  // at 1 she is back to EvadeDouble, whose projectiles now knock back.
  eAnimation Choose() override {
    if (mValue2 < 1) return mValue1 >= 1 ? EvadeDouble_1 : EvadeDouble;
    for (Projectile* lamp : m_owner->aniEvent->GetAllProjectile(EvadeDouble))
      if (lamp) lamp->SetProjectileAtkAttr(Attr::KNOCKBACK);
    return EvadeDouble;
  }
};
REGISTER_CLASS(ActionCorveySummonDrone)

HERO_MOVE(ActionCorveyJumpThrowDrone, HeroJumpThrow)

// All around, so there is nobody to face.
class ActionCorveyEmergencyAttack : public ActionSelectSkillBase {
  CLASS(ActionCorveyEmergencyAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::EmergencyAttack;
    conditionActionCommand = {Do::Defence};
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    ShowSkillNames({m_data});
    // The length of the clip just started is what UpdateAction waits for, so it has to be stored
    // before that loop runs.
    aniLength = m_owner->PlayAniImmediate(mValue1 > 0 ? CounterAttack2 : CounterAttack);
  }
  // Tests before it waits, so a clip of length 0 ends the action without a single physics step.
  // Nothing else closes it: the action is over when the routine runs out.
  Routine UpdateAction() override {
    for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(ActionCorveyEmergencyAttack)

// --- Glass beads, whenever they are ready while the lamp shoots

class ActionCorveyHomingAttack : public ActionSelectSkillBase {
  // Holds two sets of ready-made projectiles. Init creates them once, each OnStart picks a set by
  // the weapon in hand and fires it, and Clear destroys both sets when Init runs again or the
  // action goes away.
  CLASS(ActionCorveyHomingAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  void onDestroyed() override { Clear(); }
  // Points at the member vector itself and not at its contents, so the pointer stays good when
  // Init refills the lists. Any index but 0 means the second set.
  void ChangeProjectile(int32_t index) { mListCurPjtData_ = index != 0 ? &mListPjtData2_ : &mListPjtData_; }

 private:
  struct sPjtData {
    // Can be empty by the time it is needed, so Clear and OnStart both test it first.
    Ref<Projectile> Pjt;
    sProjectileInfo Info;
  };
  using Beads = std::vector<sPjtData>;
  Beads Make(int32_t count, const char* what);
  void Clear();
  Beads mListPjtData_, mListPjtData2_;  // usual ones, and those of her best lamp
  Beads* mListCurPjtData_ = &mListPjtData_;
  AniEventPtr mAniEvt_;
  // The ratio as the table gave it. OnStart works from this copy, so the weapon's factor can't
  // pile up in the shared event from one volley to the next.
  float mOriginalValue2_ = 0;
};
REGISTER_CLASS(ActionCorveyHomingAttack)

void ActionCorveyHomingAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  actionCommand = Do::AttackDuringAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  mOriginalValue2_ = mValue2;
  // A negative value counts as none. With mValue1 = 3 there are 3 usual beads and 4 for the best
  // lamp; with 0 the best lamp still has 1.
  const int32_t count = std::max(0, toInt(mValue1));
  // Has to come before the lists are filled again: assigning over them would only drop the
  // references and leave the old beads in the world.
  Clear();
  mListPjtData_ = Make(count, "homing");
  mListPjtData2_ = Make(count + 1, "homing_wskill");
  // One event serves the beads of both sets. Its atkRatio is only a start value, since OnStart
  // writes it anew before each volley.
  mAniEvt_ = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0,
                                   0, mValue2);
}

auto ActionCorveyHomingAttack::Make(int32_t count, const char* what) -> Beads {
  Beads beads;
  for (int32_t i = 0; i < count; ++i) {
    Projectile* bead = GameSupport::CreateProjectile(std::string("Projectile/pjt_character_corvey_") + what);
    // The name is the same for the whole set, so one failure ends the making. The list is then
    // shorter or empty, which Clear and OnStart cope with because they just walk through it.
    if (!bead) break;
    sProjectileInfo info = AniEvent::CreateProjectileInfo(bead);
    info.boneName = "bone_armor";
    info.attach = info.followParentRot = true;
    beads.push_back({bead, info});
  }
  return beads;
}

void ActionCorveyHomingAttack::Clear() {
  for (Beads* beads : {&mListPjtData_, &mListPjtData2_}) {
    for (const sPjtData& bead : *beads)
      if (bead.Pjt) destroy(bead.Pjt->object());
    beads->clear();
  }
}

void ActionCorveyHomingAttack::OnStart(ActionParamPtr param) {
  constexpr int32_t kFourEyes = 8017;
  const WeaponData* weapon = mOwnerPlayer ? mOwnerPlayer->GetCurrentWeaponDataOrNull() : nullptr;
  const bool isBest = weapon && weapon->TableID == kFourEyes;
  // The bool arrives as 0 or 1 and so selects the usual set or the second one.
  ChangeProjectile(isBest);
  // A table value of 2 gives 3 with the best lamp and 2 again as soon as she holds another one.
  mAniEvt_->atkRatio = mOriginalValue2_ * (isBest ? 1.5f : 1);
  // Written at each start, so the shorter cooldown doesn't linger after a change of weapon. It
  // stands before Super::OnStart, so the base already finds the value for this weapon.
  DecreaseSkillCoolTimeValueRatio = isBest ? 0.5f : 0;
  Super::OnStart(std::move(param));

  const UnitCollider* collider = m_owner->GetMainTargetCollider(true);
  // Without a target there is no sound, no volley and no next action, though Super::OnStart has
  // already run.
  if (!collider || !collider->Owner) return;
  const Ref<Unit> target = collider->Owner;
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, "DroneHomingAttack");
  // The target is tested again for each bead, so the rest stay unfired if it is gone midway.
  // TableId goes along as the action the hits belong to.
  for (const sPjtData& bead : *mListCurPjtData_)
    if (bead.Pjt && target)
      bead.Pjt->Fire(m_owner, *mAniEvt_, bead.Info, {.target = target, .ownerActionTableId = TableId});
  SetNextAction(Do::Nothing);  // she goes on pointing
}

// --- Perfect evades

// A blade of glass goes with her.
class ActionCorveyEvadeBlade : public HeroEvadeBlade {
  CLASS(ActionCorveyEvadeBlade, HeroEvadeBlade)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    Make(mValue1 > 0 ? "pjt_character_corvey_blade_2" : "pjt_character_corvey_blade", "Bip001 Spine", 0.6f);
  }

 protected:
  // mValue2 is added to the common buff time: with a BuffDuration of 8 and mValue2 = 2 the blade
  // stays for 10. The healing circle below keeps the bare time.
  float Duration() const override { return battleConfig().BuffDuration + mValue2; }
};
REGISTER_CLASS(ActionCorveyEvadeBlade)

// Warm light on the ground, that heals who stands in it.
class ActionCorveyEvadeHealing : public HeroEvadeFloor {
  CLASS(ActionCorveyEvadeHealing, HeroEvadeFloor)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    Make(mValue1 > 0 ? "prf_fx_corvey_evade_skill_2" : "prf_fx_corvey_evade_skill_1");
  }

 protected:
  float Duration() const override { return battleConfig().BuffDuration; }
  float HealsEvery() const override { return mValue3; }
};
REGISTER_CLASS(ActionCorveyEvadeHealing)

// --- Strolling while the lamp shoots: she goes on pointing, and looks where it shoots

class ActionCorveyMoveByDirection : public ActionMoveByDirection {
  CLASS(ActionCorveyMoveByDirection, ActionMoveByDirection)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Null if the owner is no Corvey. IsPointing is false then, and the action walks like its base
    // class.
    mOwnerCorvey_ = dynamic_cast<Corvey*>(m_owner.get());
  }

 protected:
  void Begin() override {}  // the first step tells what she plays
  float SetDirection(const Vec3& stick) override;
  Vec3 Facing() const override;

 private:
  // True only with an owner, a shooting lamp and at least one clip. SetDirection relies on all
  // three: it dereferences the owner unchecked, and an empty list would make its last index -1.
  bool IsPointing() const {
    return mOwnerCorvey_ && mOwnerCorvey_->IsDroneDefaultAttack && !mOwnerCorvey_->DefaultAttackAnis.empty();
  }
  Ref<Corvey> mOwnerCorvey_;
};
REGISTER_CLASS(ActionCorveyMoveByDirection)

float ActionCorveyMoveByDirection::SetDirection(const Vec3& stick) {
  const AniEvent& animations = *m_owner->aniEvent;
  if (!IsPointing()) {
    // The next time the lamp shoots, pointing begins with the first clip again.
    if (mOwnerCorvey_) mOwnerCorvey_->CurAtkAniIndex = 0;
    // After pointing, some other clip than the walk may be running. A length of 0 marks the clip
    // as one to be started, which is also how the branch below reads it.
    if (!isSprint && animations.IsAniPlaying(walkAni) != AniEvent::eAniPlayingState::Playing) aniLength = 0;
    return Super::SetDirection(stick);
  }
  Steer(stick);
  Corvey& corvey = *mOwnerCorvey_;
  const auto last = static_cast<int32_t>(corvey.DefaultAttackAnis.size()) - 1;
  corvey.CheckTime += m_owner->fixedDeltaTime();
  // The test for a positive length matters: a length of 0 would count as played to the end, and
  // the first clip would be skipped.
  const bool isNext = aniLength > 0 && reached(corvey.CheckTime, aniLength);
  if (isNext) {
    // Stays on the last clip once it gets there: three clips run 0, 1, 2, 2, 2. The index and the
    // clock live on Corvey, so they outlast this action.
    corvey.CurAtkAniIndex = std::min(corvey.CurAtkAniIndex + 1, last);
    corvey.CheckTime = 0;
  }
  const eAnimation pointing = corvey.DefaultAttackAnis[static_cast<size_t>(corvey.CurAtkAniIndex)];
  // Starts the clip when it is its turn, when none has been started yet, or when something else
  // has taken over the body. Otherwise the running clip is left alone, as a restart in each step
  // would freeze it on its first frame.
  if (isNext || aniLength <= 0 || animations.curAniType != pointing) aniLength = m_owner->PlayAni(pointing);
  isSprint = false;
  return battleConfig().CorveySpeedAtAttack;
}

// Looks along the way she walks unless the lamp has a target. IsPointing comes first because it
// proves the owner is there before Drone is read.
Vec3 ActionCorveyMoveByDirection::Facing() const {
  const DroneUnit* lamp = IsPointing() ? mOwnerCorvey_->Drone.get() : nullptr;
  if (!lamp || !lamp->mainTarget) return mDir;
  // The height is dropped, so she doesn't tilt towards a target above or below her.
  return Utility::GetDirWithoutY(lamp->mainTarget->object()->worldPosition(),
                                 m_owner->object()->worldPosition());
}

}  // namespace
