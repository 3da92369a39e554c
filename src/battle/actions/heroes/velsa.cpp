// Velsa: quick, a sword long. Each press adds a blow to her dash; copies made of light strike with her.

#include "assets/ResourceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Supplies a quick hero's moves, some by naming clips for shared bases and others as classes of
// their own. The charged ones count their blows or copies as m_chargeCount plus mValue1. Copies
// are borrowed from the hero: an index is asked for, the copy is shown and then given a command,
// and the move keeps a list so that it can put them away later. The perfect evade works without
// copies: it slows the enemies and, for the steered hero alone, changes the picture for the same
// time.
HERO_MOVE(ActionVelsaComboAttack, HeroCombo, {Attack01, Attack06, Attack03, Attack07, Attack05})
HERO_MOVE(ActionVelsaJumpComboAttack, HeroJumpCombo)
HERO_MOVE(ActionVelsaRushAttack, HeroStrike,
          {.strongClip = RushAttack2, .dist = 12, .fromDash = true, .yields = true})
HERO_MOVE(ActionVelsaTeleport, ActionTeleport)
HERO_MOVE(ActionVelsaUpperAttack, ActionUpperAttack)
HERO_MOVE(ActionVelsaUSkill, HeroUltimate, 1301, 50001, 50002)

// All enemies are slow for a while, and the picture tells for how long.
class ActionVelsaExtreamEvade : public HeroEvade {
  CLASS(ActionVelsaExtreamEvade, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    ExtreamEvadeProfile =
        ResourceMgr::LoadFromAssetBundle<PictureProfile>("etc", "Etc/PostProcess/slowmotion_invert.asset");
  }
  void OnCancel() override {
    Super::OnCancel();
    // A cancel may come before the time given to the camera is up, so the picture has to be put
    // back at once.
    if (InGameCamera* camera = Camera()) camera->ResetPostProcess();
  }

  // mValue2 is a percentage: 50 makes a base of 4 seconds into 6.
  float Duration() const override { return Super::Duration() * (1 + mValue2 / 100); }
  void Begin(float duration) override {
    constexpr float kUntaught = 0.5f;
    BuffEvent& slow =
        NewBuff(eEventSubject::ActiveEnemies, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
                EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
    slow.id = TableId;
    slow.value = mValue1 > 0 ? mValue1 : kUntaught;
    slow.duration = duration;
    EventMgr::Instance()->SendEvent(slow);
    if (InGameCamera* camera = Camera()) camera->ChangePostProcessProfile(ExtreamEvadeProfile, duration);
  }

 private:
  // The picture is the user's: it changes with whom he steers.
  InGameCamera* Camera() const {
    const World* world = World::Instance();
    // Null for a hero the user doesn't steer, and then both callers leave the picture alone.
    return world && world->Player == mOwnerPlayer ? world->InGameCamera.get() : nullptr;
  }
  Ref<PictureProfile> ExtreamEvadeProfile;
};
REGISTER_CLASS(ActionVelsaExtreamEvade)

// Strikes one enemy after the other, passing through them.
class ActionVelsaChargeBrandishAttack : public HeroCharge {
  CLASS(ActionVelsaChargeBrandishAttack, HeroCharge)
  ActionVelsaChargeBrandishAttack() : Super("velsa", 2) {}

  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargeBrandish);
    return first ? first->visionRange : 0;
  }
  void OnCancel() override {
    Super::OnCancel();
    m_owner->StopStepForward();
  }

 protected:
  Routine Release() override {
    mTargetCollider = m_owner->GetMainTargetCollider(true);
    PassEnemies(true);
    // Two charge steps and an mValue1 of 1 give three strikes. The lunge is asked for again before
    // each, so the next one can go to another enemy.
    for (int32_t left = m_chargeCount + toInt(mValue1); left > 0; --left) {
      LungeAtAnybody(ChargeBrandish);
      co_await Play(ChargeBrandish);
    }
  }
};
REGISTER_CLASS(ActionVelsaChargeBrandishAttack)

// Sends a copy at each of the nearest.
class ActionVelsaChargeAttack : public HeroCharge {
  CLASS(ActionVelsaChargeAttack, HeroCharge)
  ActionVelsaChargeAttack() : Super("velsa", 2) {}

  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(CloneRushAttack);
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    // Copies of the last release are put away before new ones are asked for. exchange empties the
    // list, which SendClones then fills afresh.
    for (const int32_t index : std::exchange(mListUseCloneIndex, {})) m_owner->HideClone(index);
    const float cut = m_owner->aniEvent->GetCutFrameLength(ChargeEnd);
    FaceMainTarget();
    aniLength = m_owner->PlayAniImmediate(ChargeEnd);
    // The copies leave at the clip's cut, and the rest is waited out afterwards: 0.4 s and 0.6 s
    // for a clip of 1 s, so the move lasts no longer than its animation.
    co_await seconds(cut);
    SendClones();
    co_await seconds(aniLength - cut);
  }

 private:
  void SendClones() {
    BaseEnemyMgr* enemies = BattleEnemies();
    if (!enemies) return;
    Unit::Units left = enemies->GetActiveEnemies(m_owner);
    for (int32_t i = 0; i < m_chargeCount + toInt(mValue1); ++i) {
      const Ref<Unit> target = enemies->GetNearestTarget(m_owner, left);
      // Taken out of the local list, so the next copy gets a different enemy.
      std::erase(left, target);
      // The same question can yield another index because the copy before has been shown by now,
      // so asking and showing must stay together in the loop.
      const int32_t index = m_owner->GetDeactivateCloneIndex(0);
      Unit* clone = m_owner->GetClone(index);
      if (!clone || !clone->actionSystem->HasAction(Do::CloneHomingAttack)) continue;
      m_owner->ShowClone(index, m_owner->object()->worldPosition(), m_owner->object()->worldRotation());
      const auto attack = std::make_shared<ActionParamAttack>();
      attack->index = index;
      attack->target = target;
      attack->atkRatio = AddActionValue1;
      attack->HasExtraAttack = SetAddAction;
      clone->CommandAction(Do::CloneHomingAttack, attack);
      mListUseCloneIndex.push_back(index);
    }
  }
  std::vector<int32_t> mListUseCloneIndex;
};
REGISTER_CLASS(ActionVelsaChargeAttack)

// A ring of copies that strikes outward.
class ActionVelsaCloneAttack : public ActionSelectSkillBase {
  CLASS(ActionVelsaCloneAttack, ActionSelectSkillBase)
  int32_t mCloneCount = 5;
  FIELDS(mCloneCount)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    actionCommand = Do::HoldingDefBtnAttack;
    extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill,
                      eActionCondition::NoUsingQTE, eActionCondition::NoUsingUSkill};
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
    superArmor = Unit::eSuperArmor::Lv1;
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    ShowSkillNames({m_data});
    mListClone.clear();
    for (int32_t i = 0; i < mCloneCount; ++i) Place(m_owner->GetDeactivateCloneIndex(0));
    // With no copy to show, UpdateAction leaves at once, before any animation.
    m_endUpdate = mListClone.empty();
  }
  Routine UpdateAction() override {
    if (m_endUpdate) co_return;
    aniLength = m_owner->PlayAniImmediate(EvadeCharge2);
    const float cut = m_owner->aniEvent->GetCutFrameLength(EvadeCharge2);
    for (bool strikes = false; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += time::kPhysicsStep;
      // exchange is reached only when the cut has come, and turns the flag at that moment, so the
      // copies strike one time however many steps follow.
      if (reached(m_checkTime, cut) && !std::exchange(strikes, true)) Strike();
    }
  }
  void OnCancel() override {
    Super::OnCancel();
    for (Unit* clone : std::exchange(mListClone, {})) {
      if (!clone) continue;
      clone->StopPauseFrame();
      clone->StopBT();
      clone->Deactivate();
    }
  }
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(EvadeCharge2);
    return first ? first->visionRange : 0;
  }

 private:
  void Place(int32_t index) {
    constexpr float kAway = 0.8f;
    Unit* clone = m_owner->GetClone(index);
    if (!clone) return;
    // Counted by the copies already placed: with five they stand at 0, 72, 144, 216 and 288
    // degrees. If one is missing, the others close up and the last place stays empty.
    const float angle = 360.0f / static_cast<float>(mCloneCount) * static_cast<float>(mListClone.size());
    const SceneObject& body = *m_owner->object();
    // The turn also carries the offset below, so a copy stands in the direction it looks, which is
    // outward.
    const Quat facing = Quat::euler({0, angle, 0}) * body.worldRotation();
    m_owner->ShowClone(index, body.worldPosition() + facing * Vec3{0, 0, kAway}, facing);
    if (mValue1 >= 1) heroes::react(*clone, CloneAttack01, eBehaviour::KnockBackAttack, true);
    mListClone.push_back(clone);
  }
  void Strike() {
    // Goes through a copy of the list, so the loop holds even if a command should lead to
    // OnCancel, which empties the original.
    for (Unit* clone : Unit::Units(mListClone)) {
      if (!clone) continue;
      // Must come before the command, so that the attack begins with this skill's id.
      if (ActionBase* attack = clone->actionSystem->GetAction(Do::CloneAttack)) attack->TableId = TableId;
      clone->CommandAction(Do::CloneAttack);
    }
  }
  Unit::Units mListClone;
};
REGISTER_CLASS(ActionVelsaCloneAttack)

class ActionVelsaJumpDownAttack : public HeroJumpDown {
  CLASS(ActionVelsaJumpDownAttack, HeroJumpDown)
  ActionVelsaJumpDownAttack() : Super("velsa") {}
  bool Homes() const override { return mValue1 > 0; }
};
REGISTER_CLASS(ActionVelsaJumpDownAttack)

}  // namespace
