/*
 * Sets what a new record starts with: option data that can be read without a null check, and the
 * usual receiver for attacks, the end of a game and input.
 */
#include "battle/events/battle_events.h"

#include "battle/buffs/battle_option_data.h"

BaseEvent::BaseEvent(std::shared_ptr<sBattleOptionData> data)
    : battleOptionData(data ? std::move(data) : std::make_shared<sBattleOptionData>()) {}

AttackEvent::AttackEvent() { eventSubject = eEventSubject::World; }
EndGameEvent::EndGameEvent() { eventSubject = eEventSubject::World; }
InputEvent::InputEvent() { eventSubject = eEventSubject::Self; }
