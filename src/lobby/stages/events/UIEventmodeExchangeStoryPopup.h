#pragma once
// UIEventmodeExchangeStoryPopup: the stories of an exchange event. Each can be heard, as often as one likes,
// once a reward that belongs to it has been taken as often as that is possible.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"

// A reward that opens a story, by its step and its number there, from 1.
struct sEventStoryOpenCondition {
  int32_t ItemRewardStepIndex = 0;
  int32_t ItemIndexID = 0;
  FIELDS(ItemRewardStepIndex, ItemIndexID)
};

struct EventStoryValues {
  int32_t EventID = 0;
  std::vector<sEventStoryOpenCondition> ListOpenCondition;  // one of them is enough
  int32_t ItemString = 0;                                   // text id of its title
  int32_t ScenarioGroupID = 0;
  FIELDS(EventID, ListOpenCondition, ItemString, ScenarioGroupID)
};

class UIEventmodeExchangeStoryListSlot : public FSlot {
  CLASS(UIEventmodeExchangeStoryListSlot, FSlot)

  Ref<Label> knameLabel;
  Ref<SceneObject> kLockObj;
  Ref<Label> kLockDescLabel;  // what opens it
  FIELDS(knameLabel, kLockObj, kLockDescLabel)

  void UpdateSlot(const EventStoryValues& story);
  bool IsOpen() const { return isOpen_; }

  void OnClick_Slot();  // tells it
  OPERATIONS(OnClick_Slot)

 private:
  int32_t scenarioGroupID_ = 0;
  bool isOpen_ = false;
};

class UIEventmodeExchangeStoryPopup : public FComponent {
  CLASS(UIEventmodeExchangeStoryPopup, FComponent)

  Ref<FList> EventmodeExchangeStoryListInstance;
  std::vector<EventStoryValues> kEventStoryList;  // of all events
  FIELDS((EventmodeExchangeStoryListInstance, "_EventmodeExchangeStoryListInstance"), kEventStoryList)

  void Tell(int32_t scenarioGroup);

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateRow(int32_t index, SceneObject* cell);
  int32_t RowCount() { return static_cast<int32_t>(stories_.size()); }
  void OnStoryEnd();

  std::vector<EventStoryValues> stories_;  // of the chosen event
};
