#pragma once
// The records of what happens in a battle. A sender fills one, names its receivers by `eventSubject` and
// gives it to the EventMgr; each receiver has dealt with it when the call returns. Whoever sends often keeps
// a record and fills it again. What the numbers mean belongs to the event's type. Times are seconds of game
// time.
//
// Whoever needs a record after the call, such as an effect that lasts, keeps it with `shared`.

#include <memory>
#include <vector>

#include "assets/effects/EffectManager.h"
#include "core/enums/actions.h"
#include "core/enums/attacks.h"
#include "core/enums/battle_events.h"
#include "core/enums/battle_options.h"

class Projectile;
class Unit;
class UnitCollider;
struct sAniEvent;
struct sBattleOptionData;

struct BaseEvent : std::enable_shared_from_this<BaseEvent> {
  eEventType eventType = eEventType::EVENT_NONE;
  eEventSubject eventSubject = eEventSubject::None;
  Ref<Unit> sender;
  Ref<Unit> CompareUnit;   // ranges are measured around it, else around the sender
  Ref<Unit> SelectTarget;  // of the subject of that name
  float value = 0;
  float value2 = 0;
  float value3 = 0;
  // The option that it comes from. Events without one have an empty record of their own, never none.
  std::shared_ptr<sBattleOptionData> battleOptionData;

  explicit BaseEvent(std::shared_ptr<sBattleOptionData> data = nullptr);
  virtual ~BaseEvent() = default;
};

// The record itself when somebody shares it, so that later changes are seen; else a copy.
template <class E>
std::shared_ptr<E> shared(E& evt) {
  if (const auto known = evt.weak_from_this().lock()) return std::static_pointer_cast<E>(known);
  return std::make_shared<E>(evt);
}

// A hit for the world to resolve.
struct AttackEvent : BaseEvent {
  Ref<Projectile> projectile;
  bool SkipCheckOwnerAction = false;  // no skill counts as its cause
  eToExecuteType ToExecuteType = eToExecuteType::Unit;
  std::shared_ptr<sAniEvent> aniEvent;  // what kind of attack it is
  float atkPower = 0;
  eAttackDirection atkDir = eAttackDirection::Front;
  bool isCritical = false;
  int32_t attackerEffId = 0;
  EffectManager::eType attackerEffType = EffectManager::eType::None;
  std::vector<Ref<UnitCollider>> listTargetCollider;
  float delay = 0;
  bool notAniEventAtk = false;  // no frame of an animation caused it
  bool isUltimateSkill = false;
  bool onlyDamageHit = false;
  int32_t ActionTableId = 0;  // the skill that caused it, where the attacker's action doesn't tell
  bool IsProjectile = false;

  AttackEvent();
};

struct BuffEvent : BaseEvent {
  int32_t id = 0;  // a second one of the same id adds to the effect or takes its place
  float duration = 0;
  float tick = 0;
  int32_t effId = 0;
  int32_t effId2 = 0;
  eBuffIconType buffIconType = eBuffIconType::None;
  float ExtraValue = 0;
  float ExtraValue2 = 0;  // 1 or more: those in range, but not the main target
  using BaseEvent::BaseEvent;
};

struct ActionEvent : BaseEvent {
  eActionCommand ActionCommand = eActionCommand::None;
  int32_t EffId = 0;
  using BaseEvent::BaseEvent;
};

struct EndGameEvent : BaseEvent {
  float duration = 0;  // of the cut-scene that the world waits for
  EndGameEvent();
};

// From a stick or a button to the fighter who owns it.
struct InputEvent : BaseEvent {
  Vec3 dir;
  Vec3 beforeDir;
  bool SkipRunStop = false;
  InputEvent();
};

struct ProjectileEvent : BaseEvent {
  std::vector<Ref<Projectile>> ListProjectile;
  float Duration = 0;
  float Tick = 0;
  using BaseEvent::BaseEvent;
};
