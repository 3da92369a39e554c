#include "battle/events/EventMgr.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(EventMgr)
void EventMgr::SendEvent(BaseEvent& evt) {}
void EventMgr::SendEvent(eEventSubject eventSubject, eEventType eventType, Unit* sender) {}
