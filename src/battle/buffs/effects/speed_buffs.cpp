// Faster, slower, frozen, held where one is.
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/unit/AniEvent.h"
#include "screens/Director.h"

namespace {

using enum eEventType;
constexpr auto kSpeed = UnitBuffStats::eBuffStatType::Speed;
constexpr auto kFaster = UnitBuffStats::eIncreaseType::Increase;
constexpr auto kSlower = UnitBuffStats::eIncreaseType::Decrease;

// The change is kept in the unit's stats under this effect's id, and the unit's speed is then
// worked out anew. Each change needs both steps, or the unit keeps its old speed.
struct SpeedBuff : sExecute {
  void Begin() override {
    Change(-1, true);
    PlayEffect(buffEvt->effId);
  }
  bool Lasts() override {
    if (!sExecute::Lasts()) return false;
    // A buff that lasts with its skill isn't tied to any place, whatever its option says.
    if (buffEvt->duration != kWithSkill && (HasLeftBox() || HasLeftArea())) return false;
    if (!changeStackCount || option().value3 <= 0) return true;
    // These stacks don't slow any further: the last one sets off what follows.
    changeStackCount = false;
    // With a maxStack of 3, stacks 1 and 2 let it go on, and the third sends the follow-up and
    // ends it. Without a follow-up it simply runs out its time.
    if (curStackCount < option().maxStack || !FollowUp()) return true;
    SendFollowUp();
    return false;
  }
  void Step() override {
    // Lasts runs before this and has already cleared the flag when the stacks only count towards a
    // follow-up, so those never reach Change here.
    if (std::exchange(changeStackCount, false)) Change(curStackCount, false);
  }
  void Undo() override {
    // The entry must go before the speed is worked out, or the old change would still count.
    owner->unitBuffStats->RemoveBuffStat(id);
    owner->SetSpeedRateByCalcBuff(option().toExecuteType, true, true);
  }

 private:
  void Change(int32_t stacks, bool ignoreRandom) {
    owner->unitBuffStats->AddBuffStatAndStackOnExecute(*buffEvt, kSpeed, kind->increaseType, id, value,
                                                       stacks, false, ignoreRandom);
    owner->SetSpeedRateByCalcBuff(option().toExecuteType, true, true);
  }
};

// When its time is over, its unit starts afresh, at its own speed again.
struct InterruptingSlow : SpeedBuff {
  // Undo runs for a removal too; this note lets it tell that the time ran out by itself.
  void End() override { isOver_ = true; }
  void Undo() override {
    // The speed comes back first, so that the fresh start happens at the unit's own pace.
    SpeedBuff::Undo();
    if (!isOver_ || !IsAlive()) return;
    owner->SkipCurrentAni();
    owner->ResetBT();
  }

 private:
  bool isOver_ = false;
};

constexpr Color kIce{0.6f, 0.85f, 0.92f, 1};
constexpr float kIceMin = 0, kIceMax = 0.2f;
constexpr int32_t kIceEffect = 8001;

struct Freeze : sExecute {
  void Begin() override {
    EffectManager::Instance()->Play(owner, kIceEffect, EffectManager::eType::Common, 0, true, false);
    // Must follow the Play directly, since any other play in between would leave a different
    // number here and Undo would stop the wrong one.
    ice_ = EffectManager::Instance()->GetLastPlay();
    Change(-1);
    if (owner->aniEvent) owner->aniEvent->SetFlash(kIce, kIceMin, kIceMax, buffEvt->duration);
  }
  void Step() override {
    if (std::exchange(changeStackCount, false)) Change(curStackCount);
    AniEvent* looks = owner->aniEvent;
    // The colours belong to the unit, not to this effect: another freeze that ends puts the
    // original ones back. So they are checked in each step and painted again when they differ.
    if (!looks || looks->GetShaderColor("_RimColor", 0) == kIce) return;
    looks->SetShaderColor("_RimColor", kIce);
    looks->SetShaderFloat("_RimMin", kIceMin);
    looks->SetShaderFloat("_RimMax", kIceMax);
  }
  void Undo() override {
    EffectManager::Instance()->StopPlay(ice_);
    owner->unitBuffStats->RemoveBuffStat(id);
    owner->SetSpeedRateByCalcBuff(option().toExecuteType, true, false);
    if (owner->aniEvent) owner->aniEvent->SetOriginalShaderColor();
  }

 private:
  void Change(int32_t stacks) {
    // Takes the place of the event's own value, which a freeze doesn't use.
    constexpr float kToAStandstill = 10;
    owner->unitBuffStats->AddBuffStatAndStackOnExecute(*buffEvt, kSpeed, kSlower, id, kToAStandstill, stacks,
                                                       false, false);
    owner->SetSpeedRateByCalcBuff(option().toExecuteType, true, false);
  }
  uint32_t ice_ = 0;
};

// Whoever is held in the air comes down first.
struct HoldPosition : sExecute {
  void Begin() override {
    keepsEffects = true;
    // Counts the holds on the unit, so that only the last to end lets the body go. DamageBuff
    // reads the same count.
    ++owner->holdPositionRef;
    isFalling_ = !owner->isGrounded;
    // A kinematic body no longer falls. A unit in the air is therefore left alone here, and Step
    // pins it once it has landed, provided that the hold has a duration above 0.
    if (!isFalling_) owner->SetKinematicRigidBody(true, false);
    PlayEffect(buffEvt->effId);
  }
  void Step() override {
    if (!isFalling_ || buffEvt->duration <= 0 || !owner->isGrounded) return;
    isFalling_ = false;
    owner->SetKinematicRigidBody(true, false);
  }
  void Undo() override {
    // keepsEffects is set, so this effect is stopped here by hand, however the hold ends.
    StopEffect(buffEvt->effId);
    owner->holdPositionRef = std::max(0, owner->holdPositionRef - 1);
    if (owner->holdPositionRef > 0) return;  // by another one
    // During a cut-scene the body stays kinematic; this hold doesn't release it later.
    if (!Director::IsPlaying()) owner->SetKinematicRigidBody(false, false);
    PlayEffect(buffEvt->effId2);
  }

 private:
  bool isFalling_ = false;
};

// The speed kinds last with their skill when their duration says so; the hold has no rule of its
// own and is Open.
constexpr BuffKind kSpeedBuffs[] = {
    {EVENT_BUFF_SPEED_UP, makeBuff<SpeedBuff>, kSpeed, kFaster, BuffTime::WithSkill},
    {EVENT_DEBUFF_SPEED_DOWN, makeBuff<SpeedBuff>, kSpeed, kSlower, BuffTime::WithSkill},
    {EVENT_DEBUFF_SPEED_DOWN_AND_SKIP_CUR_ANI, makeBuff<InterruptingSlow>, kSpeed, kSlower,
     BuffTime::WithSkill},
    {EVENT_DEBUFF_FREEZE, makeBuff<Freeze>, kSpeed, kSlower, BuffTime::WithSkill},
    {EVENT_DEBUFF_HOLD_POSITION, makeBuff<HoldPosition>},
};

}  // namespace

std::span<const BuffKind> SpeedBuffs() { return kSpeedBuffs; }
