#pragma once
// What an option that stacks says of itself: who cast it, and what follows once its stack is full.

#include <string>

#include "assets/tables/battle_sheets.h"
#include "battle/events/battle_events.h"

struct StackEvent : BaseEvent {
  Ref<Unit> caster;
  eBOTimingType timingType = eBOTimingType::None;
  eBOFuncType funcType = eBOFuncType::None;
  const sheets::BattleOptionSet::Param* paramBOSet = nullptr;
  int32_t executeBattleOptionIdOnMaxStack = 0;
  eEventType executeEventOnMaxStack = eEventType::EVENT_NONE;
  std::string stackEffIds;  // effects, as the row lists them
  using BaseEvent::BaseEvent;
};
