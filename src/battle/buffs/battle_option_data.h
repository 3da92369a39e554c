#pragma once
// sBattleOptionData: one effect that the tables give to a unit: when it fires, on whom, and what it does. The
// words are those of core/enums/battle_options.h; times are seconds.
//
// The same record and its event are used at every firing, and running effects see what is changed in them. So
// they live as long as the battle: whoever holds one holds it all.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/enums/battle_options.h"
#include "core/prelude.h"

struct BaseEvent;

struct sBattleOptionData {
  eToExecuteType toExecuteType = eToExecuteType::Unit;
  int32_t battleOptionSetId = 0;
  eBOTimingType timingType = eBOTimingType::None;
  eBOFuncType funcType = eBOFuncType::None;
  eBuffDebuffType buffDebuffType = eBuffDebuffType::None;
  int32_t actionTableId = 0;  // the skill that it belongs to; -1 for none

  // --- What must be so: for the receiver to take it, for it to act, and of the attack that it counts for
  eBOConditionType preConditionType = eBOConditionType::None;
  eBOConditionType conditionType = eBOConditionType::None;
  eBOAtkConditionType atkConditionType = eBOAtkConditionType::None;

  // --- Its numbers
  float targetValue = 0;  // how many receivers, or how far they may be
  float value = 0;
  float value2 = 0;
  float value3 = 0;
  float duration = 0;
  float originalDuration = 0;
  float tick = 0;
  int32_t maxStack = 0;
  int32_t referenceBattleOptionSetId = 0;
  std::string projectileName;
  std::vector<int32_t> MinionIds;

  // --- When it fires
  float startDelay = 0;
  int32_t randomStart = 0;  // percent
  bool useOnce = false;
  bool repeat = false;
  float repeatDelay = 0;
  float CoolTime = -1;  // -1 for none

  // --- What is seen: rows of CommonEffect, all of one kind
  int32_t effType = 0;
  int32_t noDelayStartEffId = 0;
  int32_t startEffId = 0;
  int32_t endEffId = 0;
  int32_t effId1 = 0;
  int32_t effId2 = 0;
  bool buffIconFlash = true;

  // --- What goes with it
  eBOAddCallTiming addCallTiming = eBOAddCallTiming::None;
  std::shared_ptr<sBattleOptionData> dataOnEndCall;  // the follow-up, sent at that timing
  BaseEvent* evt = nullptr;                          // made ready once; owned by the battle

  // --- Of the last firing
  int32_t CheckActionTableId = 0;  // the skill concerned; -1 for none
  bool IsProjectile = false;
  std::optional<double> sentAt;  // World::BattleTime
  bool isSending = false;
};
