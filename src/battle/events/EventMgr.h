#pragma once
// EventMgr: delivers events to those that their subject names, at once and in a fixed order. It doesn't look
// at what they mean.
//
// Receivers send events themselves, from within: whoever sends must look again afterwards at all that it
// knows. A unit that several subjects name gets the event as often.

#include "battle/events/battle_events.h"
#include "core/Singleton.h"

class EventMgr : public MonoSingleton<EventMgr> {
  CLASS(EventMgr, MonoSingleton<EventMgr>)

  void SendEvent(BaseEvent& evt);
  void SendEvent(eEventSubject eventSubject, eEventType eventType, Unit* sender);  // and nothing else to say
  // After seconds of game time, also when the sender is gone by then.
  void SendEventLater(std::shared_ptr<BaseEvent> evt, float delay);

 private:
  Routine SendLater(std::shared_ptr<BaseEvent> evt, float delay);
};
