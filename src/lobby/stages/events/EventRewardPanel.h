#pragma once
// EventRewardPanel: base of the panels where an event's items are spent. Derived ones check what the player
// can pay; the server decides what comes.

#include "core/FComponent.h"
#include "lobby/stages/events/events.h"
#include "requests/Request.h"

class EventRewardPanel : public FComponent {
  CLASS(EventRewardPanel, FComponent)

  Ref<Picture> kBGTex;
  FIELDS(kBGTex)

  void InitComponent() override;
  void onShown() override;

 protected:
  int32_t EventID() const { return event_ ? event_->EventID : 0; }
  void Take(int32_t count, int32_t step, int32_t reward);
  virtual void ShowRewards();  // that have come; afterwards GreetCards
  void GreetCards();

  const events::Event* event_ = nullptr;
  Request request_;

 private:
  void OnNetEventRewardTake(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  SharedList<CardBookData> precardbooklist_;
};
