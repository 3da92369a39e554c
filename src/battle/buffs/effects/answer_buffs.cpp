// Answers to hits, and marks that strike at their end.
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/option_attacks.h"
#include "engine/math/random.h"

namespace {

using enum eEventType;
constexpr int32_t kHitEffect = 1;

// Answers each hit reaction once. After so many answers one is stronger.
struct Reflection : sExecute {
  // Looks at the current action at each step instead of being told of hits. The flag is cleared
  // only by a step that finds no hit action, so hits that follow without such a step between them
  // get one answer together.
  void Step() override {
    const ActionBase* action = owner->actionSystem ? owner->actionSystem->peek() : nullptr;
    if (!action || action->actionCommand != eActionCommand::Hit) {
      isAnswered_ = false;
      return;
    }
    // Without a known attacker the reaction stays open, and a later step of it may still answer.
    if (isAnswered_ || !owner->attacker) return;
    // Set before the roll, so that a failed roll uses up this reaction. Otherwise each further
    // step of it would roll again, and the chance would grow with its length.
    isAnswered_ = true;
    const int32_t chance = option().randomStart;
    // Zero or less means no roll at all; with 30, rolls from 0 to 29 answer.
    if (chance > 0 && random::below(0, 100) >= chance) return;

    // With a value3 of 3, two answers are plain and the third is strong, then counting starts
    // anew. Answers lost to the roll don't count, and without a value3 nothing is counted.
    const bool isStrong = buffEvt->value3 > 0 && static_cast<float>(++count_) >= buffEvt->value3;
    if (isStrong) count_ = 0;
    const bool isOnOwner = option().effType == toNumber(EffectManager::eType::Common);
    PlayEffect(isOnOwner ? owner : owner->attacker, isStrong ? buffEvt->effId2 : buffEvt->effId);
    // A strong answer takes its behaviour from value2 and doubles the ratio: 0.5 becomes 1.
    Strike(isStrong ? static_cast<eBehaviour>(toInt(buffEvt->value2)) : eBehaviour::Attack,
           isStrong ? 2 * value : value);
  }
  // Needs owner->attacker, which Step has checked. The list holds just the attacker's main
  // collider, so nobody else is struck.
  virtual void Strike(eBehaviour behaviour, float ratio) {
    const auto attack = optionAttacks::directHit(
        owner, option(),
        AniEvent::CreateEvent(behaviour, kHitEffect, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1),
        owner->attackPower * ratio);
    attack->listTargetCollider = {owner->attacker->MainCollider};
    EventMgr::Instance()->SendEvent(*attack);
  }

 private:
  bool isAnswered_ = false;
  int32_t count_ = 0;
};

AniEventPtr blowAround(eBehaviour behaviour, float range) {
  return AniEvent::CreateEvent(behaviour, kHitEffect, eHitDirection::None, eAttackDirection::Around, 360,
                               range, 1);
}

// Shares when and how strongly to answer with Reflection and replaces only the blow: it goes out
// around the owner, as far as targetValue, and each answer also sends the follow-up.
struct ReflectionAround : Reflection {
  void Strike(eBehaviour behaviour, float ratio) override {
    owner->OnAttack(blowAround(behaviour, option().targetValue), ratio, true);
    SendFollowUp();
  }
};

struct RandomKnockback : sExecute {
  // Asks only whether it is alive, so its duration doesn't end it.
  bool Lasts() override { return IsAlive(); }
  void Step() override {
    if (Tick(buffEvt->tick) > 0 && random::below(0, 100) <= toInt(value))
      owner->OnAttack(blowAround(eBehaviour::KnockBackAttack, option().targetValue), 1, false);
  }
};

// Two kinds strike when their time is over: the marked one, or those around it, with the marker's power.
struct Marking : sExecute {
  using Type = Unit::eMarkingType;

  void Begin() override {
    type_ = TypeOf(*buffEvt);
    // Also serves End as the sign that this kind strikes.
    keepsEffects = type_ == Type::EndOfMarkingAttack || type_ == Type::EndOfMarkingRangeAttack;
    Mark(*buffEvt);
  }
  // Leaving the box ends the mark early, but only one that has a duration.
  bool Lasts() override { return sExecute::Lasts() && !(buffEvt->duration > 0 && HasLeftBox()); }
  void End() override {
    if (!keepsEffects) return;
    const bool isAround = type_ == Type::EndOfMarkingRangeAttack;
    const auto blow = std::make_shared<BuffEvent>();
    blow->battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
    blow->battleOptionData->effId2 = -1;
    blow->battleOptionData->value3 = 0.2f;  // seconds until it strikes
    blow->id = option().battleOptionSetId;
    blow->eventSubject = isAround ? eEventSubject::ActiveEnemiesInRange : eEventSubject::Self;
    blow->eventType = EVENT_ACTION_HIT_ATTACK;
    // The blow comes from the marked unit itself, so the marker's power has to travel along in
    // ExtraValue. It is read now, not when the mark was set, and is 0 without a sender.
    blow->sender = owner;
    blow->value = buffEvt->value;
    blow->value2 = isAround ? option().targetValue : 0;
    blow->ExtraValue = buffEvt->sender ? buffEvt->sender->attackPower : 0;
    blow->ExtraValue2 = isAround ? 1 : 0;
    if (option().effId1 > 0)
      EffectManager::Instance()->Play(owner, option().effId1, EffectManager::eType::Each_Monster_Normal_Hit,
                                      0, false, false);
    EventMgr::Instance()->SendEvent(*blow);
  }
  // The unit carries one mark at a time, and a later one has overwritten the earlier. If another
  // is left, its mark is set again; only otherwise is the unit unmarked.
  void Undo() override {
    if (const auto other = Remaining()) return Mark(*other);
    owner->SetMarkingType(Type::None, 0, 0, 0, 0);
  }

 private:
  static Type TypeOf(const BuffEvent& evt) { return static_cast<Type>(toInt(evt.value2)); }
  void Mark(const BuffEvent& evt) { owner->SetMarkingType(TypeOf(evt), evt.value, evt.value3, 0, evt.effId); }
  Type type_ = Type::None;
};

// The two None entries in the last row are there only to reach the time field behind them; the
// other rows keep the defaults.
constexpr BuffKind kAnswerBuffs[] = {
    {EVENT_BUFF_REFLECTION, makeBuff<Reflection>},
    {EVENT_BUFF_REFLECTION_AROUND, makeBuff<ReflectionAround>},
    {EVENT_BUFF_RANDOM_KNOCKBACK, makeBuff<RandomKnockback>},
    {EVENT_DEBUFF_MARKING, makeBuff<Marking>, UnitBuffStats::eBuffStatType::None,
     UnitBuffStats::eIncreaseType::None, BuffTime::WithSkill},
};

}  // namespace

std::span<const BuffKind> AnswerBuffs() { return kAnswerBuffs; }
