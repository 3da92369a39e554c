#pragma once
// What a command tells its action. An action that gets a record of another kind, or none, does as it usually
// does.
//
// A sender makes a new record for each command. Only enemies and scenery keep the one of their hits and fill
// it again, and the reaction that runs still reads it then.

#include <array>
#include <memory>
#include <vector>

#include "core/enums/actions.h"
#include "core/enums/animation.h"
#include "core/enums/attacks.h"
#include "core/enums/battle.h"
#include "core/prelude.h"

class ActionSelectSkillBase;
class PortalEntry;
class Unit;
struct sBattleOptionData;

struct IActionBaseParam {
  virtual ~IActionBaseParam() = default;
};
using ActionParamPtr = std::shared_ptr<IActionBaseParam>;

// The record when it is of that kind, else null.
template <class T>
T* paramAs(const ActionParamPtr& param) {
  return dynamic_cast<T*>(param.get());
}

struct ActionParamMoveByDirection : IActionBaseParam {
  Vec3 Dir;
  bool SkipRunStop = false;  // it stands at once at the end
  ActionParamMoveByDirection(const Vec3& dir, bool skipRunStop) : Dir(dir), SkipRunStop(skipRunStop) {}
};

struct ActionParamHit : IActionBaseParam {
  Ref<Unit> attacker;
  eBehaviour attackerBehaviour = eBehaviour::None;  // chooses the reaction
  float attackerJumpPower = 0;                      // how high it is thrown
  eHitDirection hitDir = eHitDirection::None;
  int32_t hitEffId = 0;
  bool critical = false;
  float attackerAniCutFrameLength = 0;
  eHitState hitState = eHitState::Success;
  EAttackAttr AtkAttr = EAttackAttr::NONE;
  bool skip = false;  // its effect was shown and its pause held already

  ActionParamHit() = default;
  ActionParamHit(Unit* attacker, eBehaviour behaviour, float jumpPower, eHitDirection dir, int32_t effId,
                 bool isCritical, float aniCutFrameLength, eHitState state, EAttackAttr attr) {
    Set(attacker, behaviour, jumpPower, dir, effId, isCritical, aniCutFrameLength, state, attr);
  }
  void Set(Unit* attacker, eBehaviour behaviour, float jumpPower, eHitDirection dir, int32_t effId,
           bool isCritical, float aniCutFrameLength, eHitState state, EAttackAttr attr);
};

struct ActionParamDie : IActionBaseParam {
  NESTED_ENUM(eState, int32_t, Normal = 0, Down = 1)  // Down: it lies already
  eState state = eState::Normal;
  Ref<Unit> attacker;
  ActionParamDie() = default;
  ActionParamDie(eState state, Unit* attacker) : state(state), attacker(attacker) {}
};

// From a battle option, with its numbers.
struct ActionParamFromBO : IActionBaseParam {
  std::shared_ptr<sBattleOptionData> battleOptionData;
  explicit ActionParamFromBO(std::shared_ptr<sBattleOptionData> data) : battleOptionData(std::move(data)) {}
};

struct ActionParamExtreamEvade : IActionBaseParam {
  eAnimation AniEvade = eAnimation::None;
  float AddedDuration = 0;  // of the effect that some evades leave
  Vec3 ExtraDashDir;        // of the dash that goes on from it
  float ExtraDashSpeedRatio = 0;
};

struct ActionParamUpperJump : IActionBaseParam {
  NESTED_ENUM(eCheckFallingType, int32_t, Animation = 0, IsFfalling = 1)
  float jumpPower = 0;
  eCheckFallingType checkFallingType = eCheckFallingType::Animation;  // what ends the rise
  Ref<ActionSelectSkillBase> ExecuteAction;                           // the skill that threw it up
  bool SlowFalling = false;
  float SlowFallingDuration = 0;
};

struct ActionParamJump : IActionBaseParam {
  float jumpPower = 0;
  Vec3 dir;
  float dist = 0;
};

// Through a portal into another area.
struct ActionParamAcrossJump : IActionBaseParam {
  Ref<::PortalEntry> PortalEntry;
  Vec3 EndPos;
  float Duration = 0;
};

// To a clone.
struct ActionParamAttack : IActionBaseParam {
  int32_t index = 0;
  Ref<Unit> target;
  float atkRatio = 1;  // of its owner's power
  bool HasExtraAttack = false;
};

// To an enemy that a player's skill plays with.
struct ActionParamForPlayerSkill : IActionBaseParam {
  NESTED_ENUM(eState, int32_t, Down = 0, Stun = 1)
  Ref<Unit> attacker;
  eState state = eState::Down;
};

// --- From behaviour trees

struct ActionParamAI : IActionBaseParam {
  eDirection Direction = eDirection::None;
  float minValue = 0;  // between the two lies its duration
  float maxValue = 0;
  eActionCommand distCommand = eActionCommand::None;  // how near: in reach of this one
  bool posByTargetDir = false;                        // beside the target, as that one looks
  bool LookAtByRotate = false;                        // turns bit by bit
};

struct ActionParamHangingAround : IActionBaseParam {
  float minDuration = 0;
  float maxDuration = 0;
  eActionCommand distActionCommand = eActionCommand::None;  // ends it once in reach
  bool randomCheckDist = false;                             // only one time in four
  std::vector<eDirection> directions;
  bool turn = false;
};
