#pragma once
// sExecute: one effect that runs on a unit. Each kind derives from it and says what it does when:
//
//   Begin   once, at its start
//   Lasts   in each physics step: whether it goes on
//   Step    in each step in which it does, the first one included
//   End     when it ended by itself, just before it is gone
//   Undo    whenever and however it ends, after that: the unit is as before, or as Remaining() still has it
//
// Each of these may call out, and the effect may be gone when the call returns. Times are seconds of physics
// steps.

#include <map>
#include <span>

#include "battle/events/battle_events.h"
#include "battle/unit/Unit.h"
#include "battle/unit/unit_stats.h"

class ActionSelectSkillBase;
struct sActiveIconInfo;
struct sExecute;

// How an event's duration counts.
enum class BuffTime {
  Open,       // 0 or less: for ever
  Bounded,    // 0 or less: not at all
  Fixed,      // the same, and nobody lengthens it
  WithSkill,  // kWithSkill: as long as the skill in which it began; else as Open, until that skill ends it
};

// What an event starts. Several may share a class, which reads the rest of its row.
struct BuffKind {
  eEventType type;
  std::shared_ptr<sExecute> (*make)();
  UnitBuffStats::eBuffStatType stat = UnitBuffStats::eBuffStatType::None;
  UnitBuffStats::eIncreaseType increaseType = UnitBuffStats::eIncreaseType::None;
  BuffTime time = BuffTime::Open;
};
template <class Kind>
std::shared_ptr<sExecute> makeBuff() {
  return std::make_shared<Kind>();
}

const BuffKind* FindBuffKind(eEventType type);  // null for events that start nothing
std::span<const BuffKind> StatBuffs();
std::span<const BuffKind> ArmourBuffs();
std::span<const BuffKind> LifeBuffs();
std::span<const BuffKind> SpeedBuffs();
std::span<const BuffKind> AnswerBuffs();
std::span<const BuffKind> AuraBuffs();
std::span<const BuffKind> SkillBuffs();
std::span<const BuffKind> ControlBuffs();

struct sExecute {
  static constexpr float kWithSkill = -2;  // a duration

  const BuffKind* kind = nullptr;
  Ref<Unit> owner;
  int32_t id = 0;
  std::shared_ptr<BuffEvent> buffEvt;
  float value = 0;           // of the event at its start
  double checkDuration = 0;  // how much of its time has passed
  double checkTick = 0;      // since the last tick
  int32_t curStackCount = 1;
  bool changeStackCount = false;  // until the effect has taken note
  float AddDuration = 0;
  bool keepsEffects = false;                    // at its own end what is seen of it plays on
  Ref<ActionSelectSkillBase> StartOwnerAction;  // what its unit did then, if that is a skill
  Callback<void()> OnEnd;
  std::shared_ptr<sActiveIconInfo> uiIconInfo;  // null when nothing is shown

  virtual ~sExecute();
  virtual bool CanRun() const { return true; }  // else it is there, and does nothing until it is removed
  virtual void Begin() {}
  virtual bool Lasts() { return IsAlive() && IsInTime(kind->time); }
  virtual void Step() {}
  virtual void End() {}
  virtual void Undo() {}

  const sBattleOptionData& option() const { return *buffEvt->battleOptionData; }
  void StopEffect(int32_t effectId);  // the one that it played, not those of other units

 protected:
  static bool reached(double time, double length);
  bool IsAlive() const { return owner->curHp > 0; }
  // For Undo: of the others of its kind on its unit the event of the last one; null when there is none.
  std::shared_ptr<const BuffEvent> Remaining() const;
  bool IsInTime(BuffTime time);  // counts a step
  // When a tick is due, the time since the last one; else 0.
  double Tick(float interval);

  // Options may bind an effect to a place that its unit must not leave.
  bool HasLeftBox() const;
  bool HasLeftArea() const;  // asked of those without a time of their own

  void PlayEffect(int32_t effectId) { PlayEffect(owner, effectId); }
  // None for 0 and less. An endless one plays until it is stopped, however long it is itself.
  void PlayEffect(Unit* unit, int32_t effectId, bool isEndless = false);
  // The option that goes with this one, when that is to be sent at once.
  const std::shared_ptr<sBattleOptionData>& FollowUp() const;
  void SendFollowUp() const;

 private:
  std::map<int32_t, uint32_t> plays_;  // the last one of each effect
};
