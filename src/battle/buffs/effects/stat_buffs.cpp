// Changes of the numbers that a fight reckons with.
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"

namespace {

using enum eEventType;
using enum UnitBuffStats::eBuffStatType;
constexpr auto kUp = UnitBuffStats::eIncreaseType::Increase;
constexpr auto kDown = UnitBuffStats::eIncreaseType::Decrease;

// Keeps one entry in the unit's stats: the kind gives the stat and the direction, the event's
// value the size. The entry goes by this effect's id, so that Undo takes away its own share and
// leaves that of others.
struct StatBuff : sExecute {
  void Begin() override {
    Change(-1);
    PlayEffect(buffEvt->effId);
  }
  void Step() override {
    // Clearing the flag while reading it applies each change of stacks once and not in every step.
    if (std::exchange(changeStackCount, false)) Change(curStackCount);
  }
  void Undo() override { owner->unitBuffStats->RemoveBuffStat(id); }

 private:
  void Change(int32_t stacks) {
    owner->unitBuffStats->AddBuffStatAndStackOnExecute(*buffEvt, kind->stat, kind->increaseType, id, value,
                                                       stacks, false, false);
  }
};

struct DamageBuff : StatBuff {
  bool Lasts() override {
    // An option may demand that the unit be held in place. The buff then ends at the first step in
    // which no HoldPosition effect counts on the unit any more.
    const bool isHeld =
        option().preConditionType != eBOConditionType::HoldPosition || owner->holdPositionRef > 0;
    // The base is asked first, so the step is counted even when the hold or the place then ends
    // the buff. One that lasts with its skill skips the places, but not the hold.
    return StatBuff::Lasts() && isHeld && (buffEvt->duration == kWithSkill || !HasLeft());
  }
  // Virtual, so that a derived buff can choose which places bind it.
  virtual bool HasLeft() const { return HasLeftArea() || HasLeftBox(); }
};

// Remembers what it spared its unit, for the option that follows.
struct AccumulatingBuff : DamageBuff {
  void Begin() override {
    // The unit is marked before the reduction takes hold; End later reads the sum from that mark.
    owner->SetMarkingType(Unit::eMarkingType::AccumDamageDown, 0, 0, 0, 0);
    StatBuff::Begin();
  }
  // Leaving the box doesn't end this one, unlike its base.
  bool HasLeft() const override { return HasLeftArea(); }
  void End() override {
    // The sum must be read here, because Undo runs afterwards and may clear the mark. It goes into
    // the follow-up option before that is sent. A buff that is removed early never comes here and
    // sends nothing.
    if (const auto& next = FollowUp()) next->value = owner->MarkingInfo.AccumValue;
    SendFollowUp();
  }
  void Undo() override {
    StatBuff::Undo();
    // The unit has a single mark for all buffs of this kind, so it stays until the last of them is
    // gone.
    if (!Remaining()) owner->SetMarkingType(Unit::eMarkingType::None, 0, 0, 0, 0);
  }
};

// Resistance and defence against critical hits act on the attacker's numbers: more of them means less there.
constexpr auto kStat = makeBuff<StatBuff>;
// The time rule matters for durations of 0 or less. With a duration of 0 and no added time, an
// attack power row, being Open, lasts until the unit dies or the buff is removed, while a heal
// row, being Bounded, ends at its first check. Only the WithSkill rows heed kWithSkill: in an Open
// row it means for ever, in a Bounded one not at all.
constexpr BuffKind kStatBuffs[] = {
    {EVENT_BUFF_DMG_RATE_DOWN, makeBuff<DamageBuff>, Damage, kDown, BuffTime::WithSkill},
    {EVENT_DEBUFF_DMG_RATE_UP, makeBuff<DamageBuff>, Damage, kUp, BuffTime::WithSkill},
    {EVENT_BUFF_DMG_RATE_DOWN_WITH_ACCUM_DAMAGE, makeBuff<AccumulatingBuff>, Damage, kDown,
     BuffTime::WithSkill},
    {EVENT_BUFF_ATKPOWER_RATE_UP, kStat, AttackPower, kUp, BuffTime::Open},
    {EVENT_DEBUFF_ATKPOWER_RATE_DOWN, kStat, AttackPower, kDown, BuffTime::Open},
    {EVENT_BUFF_ATKPOWER_TO_SHIELD_RATE_UP, kStat, AttackPowerToShield, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_ATKPOWER_TO_SHIELD_RATE_DOWN, kStat, AttackPowerToShield, kDown, BuffTime::Bounded},
    {EVENT_BUFF_ULTIMATESKILL_ATKPOWER_RATE_UP, kStat, UltimateSkillAtkPower, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_ULTIMATESKILL_ATKPOWER_RATE_DOWN, kStat, UltimateSkillAtkPower, kDown, BuffTime::Bounded},
    {EVENT_BUFF_HEAL_RATE_UP, kStat, Heal, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_HEAL_RATE_DOWN, kStat, Heal, kDown, BuffTime::Bounded},
    {EVENT_BUFF_CRITICAL_RATE_UP, kStat, CriticalRate, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_CRITICAL_RATE_DOWN, kStat, CriticalRate, kDown, BuffTime::Bounded},
    {EVENT_BUFF_CRITICAL_DMG_UP, kStat, CriticalDmg, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_CRITICAL_DMG_DOWN, kStat, CriticalDmg, kDown, BuffTime::Bounded},
    {EVENT_BUFF_CRITICAL_RESIST_UP, kStat, CriticalResist, kDown, BuffTime::Bounded},
    {EVENT_DEBUFF_CRITICAL_RESIST_DOWN, kStat, CriticalResist, kUp, BuffTime::Bounded},
    {EVENT_BUFF_CRITICAL_DEF_UP, kStat, CriticalDef, kDown, BuffTime::Bounded},
    {EVENT_DEBUFF_CRITICAL_DEF_DOWN, kStat, CriticalDef, kUp, BuffTime::Bounded},
    {EVENT_BUFF_TIME_DEBUFF_REDUCE, kStat, DebuffDurTime, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_TIME_DEBUFF_PROMOTE, kStat, DebuffDurTime, kDown, BuffTime::Bounded},
    {EVENT_BUFF_SP_ADD_INC_RATE, kStat, AddSPRate, kUp, BuffTime::Bounded},
    {EVENT_DEBUFF_SP_ADD_DEC_RATE, kStat, AddSPRate, kDown, BuffTime::Bounded},
};

}  // namespace

std::span<const BuffKind> StatBuffs() { return kStatBuffs; }
