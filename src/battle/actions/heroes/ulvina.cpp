// Ulla: fast, near, and gone again. She blinks from one to the next, her letters find their way, and who is
// stamped is hurt more. The right moment for the evade button cuts short whatever she does.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/world/factory.h"
#include "engine/effect/particle_system.h"

namespace {

using Do = eActionCommand;
using If = eActionCondition;
using enum eAnimation;
using Reaction = Projectile::EProjectileAtkAttr;

// Builds one hero's moves as thin layers over shared bases. Init sets which commands may cut a
// move short and when it may start; Choose returns the clip to play and may first change how its
// hits or shots affect the enemy. The numbers mValue1 to mValue3 and SetAddAction decide between
// the plain and the improved form. The second charge and the perfect evade run as coroutines on
// physics steps: the charge puts its list of cancelling commands back when it ends or is
// cancelled, while the evade fires a pool of letters in turn and destroys them itself.
HERO_MOVE(ActionUlvinaJumpComboAttack, HeroJumpCombo)
HERO_MOVE(ActionUlvinaComboAttack, HeroFastCombo, {Attack05, Attack06, Attack07})
HERO_MOVE(ActionUlvinaUSkill, HeroUltimate, 16301, 50033, 50034)

// --- Held

class UlvinaCharge : public HeroCharge {
  CLASS(UlvinaCharge, HeroCharge)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    ActionChargeAttack::Init(tableId, listAddParam);  // one effect is all of hers
    cancelActionCommand = {Do::TimingHoldAttack};
    m_psStart =
        GameSupport::CreateParticle("Effect/Character/prf_fx_ulvina_charge_step_start", m_owner->object());
  }
};
REGISTER_CLASS(UlvinaCharge)

// Letters for everybody.
class ActionUlvinaChargeAttack : public HeroChargeBlow<UlvinaCharge> {
  CLASS(ActionUlvinaChargeAttack, HeroChargeBlow<UlvinaCharge>)
};
REGISTER_CLASS(ActionUlvinaChargeAttack)

// From door to door. With the right weapon for as long as there are skill points to spend; a dash ends it.
class ActionUlvinaCharge2Attack : public UlvinaCharge {
  CLASS(ActionUlvinaCharge2Attack, UlvinaCharge)

  void OnEnd() override {
    Super::OnEnd();
    // GoOn may have left Defence as the one cancelling command. It is put back here and in
    // OnCancel, or the next use would begin with the wrong one.
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  void OnCancel() override {
    // A cancel can stop GoOn before it reaches its own endSpending, so the spending is ended here
    // as well. Without SetAddAction GoOn never ran, and there is nothing to end.
    if (SetAddAction) heroes::endSpending(*m_owner);
    Super::OnCancel();
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, AttackCharge2); }

 protected:
  Routine Release() override {
    FaceMainTarget();
    target_ = nullptr;
    int32_t left = toInt(mValue1);
    // The body runs before the count is looked at, so there is one call at least: an mValue1 of 0
    // or 1 gives one, 3 gives three.
    do co_await Call();
    while (--left > 0);
    if (SetAddAction) co_await GoOn();
  }

 private:
  // Who falls meanwhile gets no more post, but the next one does, also when she needn't go there.
  Routine Call() {
    // Starts empty in each call, so she turns to her target once per call even if it is the same
    // as before, and again when GoToNext picks another.
    const Unit* faced = nullptr;
    FaceNext(faced);
    aniLength = m_owner->PlayAniImmediate(AttackCharge2);
    for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
      co_await nextPhysicsStep();
      FaceNext(faced);
    }
  }
  void FaceNext(const Unit*& faced) {
    if (!GoToNext() || target_ == faced) return;
    faced = target_;
    m_owner->SetMainTarget(target_);
    m_owner->LookAtTarget(target_->object()->worldPosition());
  }
  Routine GoOn() {
    SkipConditionCheck = false;
    if (!mOwnerPlayer || !GoToNext()) co_return;
    m_owner->ExecuteBattleOption(eBOTimingType::OnStartAddAction, TableId, false, false, nullptr);
    // From here the dash ends it. The loop looks at her points between calls, so running low
    // doesn't break off a call once begun; at a rate of 10 per second she goes on with 11 points,
    // but not with exactly 10.
    cancelActionCommand = {Do::Defence};
    while (m_owner->curSp > heroes::pointsPerSecond(*mOwnerPlayer) && GoToNext()) co_await Call();
    heroes::endSpending(*m_owner);
  }
};
REGISTER_CLASS(ActionUlvinaCharge2Attack)

// --- One animation each

class UlvinaStrike : public HeroStrike {
  CLASS(UlvinaStrike, HeroStrike)
  explicit UlvinaStrike(const StrikeRules& rules = {}) : Super(rules) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(UlvinaStrike)

class ActionUlvinaDashAttack : public UlvinaStrike {
  CLASS(ActionUlvinaDashAttack, UlvinaStrike)
  ActionUlvinaDashAttack() : Super({.clip = DashAttack, .dist = 12, .fromDash = true, .yields = true}) {}

 protected:
  eAnimation Choose() override {
    if (mValue1 > 0) heroes::react(*m_owner, DashAttack, eBehaviour::DownAttack);
    return DashAttack;
  }
};
REGISTER_CLASS(ActionUlvinaDashAttack)

// Turns with its target until the bag strikes.
class ActionUlvinaEvadeChargeAttack : public UlvinaStrike {
  CLASS(ActionUlvinaEvadeChargeAttack, UlvinaStrike)
  ActionUlvinaEvadeChargeAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge, .isSkill = true, .yields = true}) {}

  Routine UpdateAction() override {
    // Asked of mCurAni, so it fits whichever clip Choose picked. With a first blow at 0.4 s in a
    // clip of 1.2 s she turns for 0.4 s and keeps her direction for the remaining 0.8.
    const float first = m_owner->aniEvent->GetFirstAttackEventLength(mCurAni);
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (m_checkTime <= first) heroes::aim(*m_owner);
    }
  }

 protected:
  eAnimation Choose() override { return mValue1 >= 1 ? EvadeCharge_1 : EvadeCharge; }
};
REGISTER_CLASS(ActionUlvinaEvadeChargeAttack)

class ActionUlvinaEvadeDoubleAttack : public HeroStrike {
  CLASS(ActionUlvinaEvadeDoubleAttack, HeroStrike)
  ActionUlvinaEvadeDoubleAttack()
      : Super({.command = Do::Teleport, .clip = EvadeDouble, .isSkill = true, .yields = true}) {}

 protected:
  eAnimation Choose() override {
    const eAnimation clip = mValue1 >= 1 ? EvadeDouble_1 : EvadeDouble;
    if (mValue2 >= 1) heroes::reactToShots(*m_owner, {clip}, Reaction::UPPER);
    return clip;
  }
};
REGISTER_CLASS(ActionUlvinaEvadeDoubleAttack)

// --- At the right moment

class UlvinaTimingStrike : public HeroStrike {
  // Stands on HeroStrike, not on UlvinaStrike, which names this very command as the one that
  // cancels it.
  CLASS(UlvinaTimingStrike, HeroStrike)
  explicit UlvinaTimingStrike(eAnimation clip = EvadeTiming)
      : Super({.command = Do::TimingHoldAttack, .clip = clip}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    extraCondition = {If::Grounded, If::NoUsingUSkill};
  }
};
REGISTER_CLASS(UlvinaTimingStrike)

class ActionUlvinaTimingHoldAttack : public UlvinaTimingStrike {
  CLASS(ActionUlvinaTimingHoldAttack, UlvinaTimingStrike)

 protected:
  eAnimation Choose() override {
    if (mValue1 > 0)
      for (Projectile* mark : m_owner->aniEvent->GetAllProjectile(EvadeTiming))
        if (mark) mark->ProjectileAtkAttr = Reaction::STUN;  // what it leaves behind doesn't
    return EvadeTiming;
  }
};
REGISTER_CLASS(ActionUlvinaTimingHoldAttack)

HERO_MOVE(ActionUlvinaTimingHold2Attack, UlvinaTimingStrike, EvadeTiming2)

// --- A perfect evade: all enemies are stamped, and letters find their way to them

class ActionUlvinaExtreamEvade : public HeroEvade {
  CLASS(ActionUlvinaExtreamEvade, HeroEvade)
  int32_t mPjtCount = 3;
  float mFireTerm = 0.7f;
  FIELDS(mPjtCount, mFireTerm)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void ForceEnd() override {
    Super::ForceEnd();
    if (mPsStart) mPsStart->object()->setActive(false);
  }
  void onDestroyed() override {
    for (const Ref<Projectile>& letter : std::exchange(mListPjt, {}))
      if (letter) destroy(letter->object());
  }

 protected:
  // Six seconds without mValue3, 9 at 0.5 and 12 at 1.
  float Duration() const override { return 6 + 6 * mValue3; }
  void Begin(float duration) override;
  Routine Last(float duration) override;

 private:
  void Post();
  Ref<ParticleSystem> mPsStart;
  std::vector<Ref<Projectile>> mListPjt;
  size_t mCurPjtIndex = 0;
  sProjectileInfo mPjtInfo;
  AniEventPtr mAniEvt;
};
REGISTER_CLASS(ActionUlvinaExtreamEvade)

void ActionUlvinaExtreamEvade::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  // Init may run again: the old letters go first, or the pool would grow by mPjtCount each time.
  // The effect is made once and kept.
  onDestroyed();
  if (!mPsStart)
    mPsStart = GameSupport::CreateParticle("Effect/Character/prf_fx_ulvina_buff", m_owner->object());
  for (int32_t i = 0; i < mPjtCount; ++i)
    if (Projectile* letter = GameSupport::CreateProjectile("Projectile/pjt_character_ulvina_kunai_nohit"))
      mListPjt.push_back(letter);
  mCurPjtIndex = 0;
  // front() needs a letter. The two settings below come after this, as the assignment replaces the
  // whole struct.
  if (!mListPjt.empty()) mPjtInfo = AniEvent::CreateProjectileInfo(mListPjt.front());
  mPjtInfo.attach = true;
  mPjtInfo.boneName = "Bip001 R Hand";
  // One event serves all letters. mValue2 is worked in here, giving 0.2 at 0 and 0.4 at 1, so a
  // later change of it takes effect with the next Init.
  mAniEvt = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0,
                                  0, 0.2f + 0.2f * mValue2);
}

void ActionUlvinaExtreamEvade::Begin(float duration) {
  if (mPsStart) mPsStart->object()->setActive(true);
  BuffEvent& stamp =
      NewBuff(eEventSubject::ActiveEnemies, eEventType::EVENT_DEBUFF_DMG_RATE_UP, eBuffDebuffType::Debuff,
              EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Def);
  stamp.id = -TableId;  // no row's, so it adds to no other weakness
  stamp.value = 0.5f + 0.5f * mValue1;
  stamp.duration = duration;
  EventMgr::Instance()->SendEvent(stamp);
}

// The dash counts, too.
Routine ActionUlvinaExtreamEvade::Last(float duration) {
  // Starting at a full term lets the first letter go in the first step. Over 6 seconds at 0.7 that
  // makes about nine of them.
  for (float sinceLetter = mFireTerm; !reached(m_checkTime, duration) && !IsSkillEnd;
       co_await nextPhysicsStep()) {
    m_checkTime += time::kPhysicsStep;
    sinceLetter += time::kPhysicsStep;
    if (!reached(sinceLetter, mFireTerm)) continue;
    sinceLetter = 0;
    Post();
  }
}

void ActionUlvinaExtreamEvade::Post() {
  Unit* target = NearestEnemy();
  // The check for an empty pool also keeps the remainder below from dividing by zero.
  if (!target || mListPjt.empty()) return;
  if (Projectile* letter = mListPjt[mCurPjtIndex])
    letter->Fire(m_owner, *mAniEvt, mPjtInfo, {.target = target, .ownerActionTableId = TableId});
  // A missing letter is passed over, and the turn still moves on. Three letters at 0.7 s give each
  // one 2.1 s before it is fired again.
  mCurPjtIndex = (mCurPjtIndex + 1) % mListPjt.size();
}

}  // namespace
