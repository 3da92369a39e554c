/*
 * Lists the stories of the chosen event and plays those that are open. InitComponent picks the
 * event's stories, and the list fills a slot for each. The slot looks up the rewards that are the
 * story's keys and opens it once one of them is used up. A touch goes to Tell, which hides the
 * screens behind and starts the scenario; OnStoryEnd brings them back.
 */
#include "lobby/stages/events/UIEventmodeExchangeStoryPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/events/events.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventmodeExchangeStoryListSlot)
REGISTER_CLASS(UIEventmodeExchangeStoryPopup)
SCREEN_LAYOUT(UIEventmodeExchangeStoryPopup,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Popup"}},
               .rows = {{"_EventmodeExchangeStoryListInstance", "UIEventmodeExchangeStoryListSlot"}}})

using Reward = GameTable::EventExchangeReward::Param;

// --- One story

static std::vector<const Reward*> keysOf(const EventStoryValues& story) {
  // A reward is a key if its step and index match one of the story's conditions. It comes up once
  // even if two conditions name it, and the keys follow the order of the reward table, not that of
  // the conditions.
  return Rows().FindAllEventExchangeReward([&story](const Reward& row) {
    return row.EventID == story.EventID &&
           std::ranges::any_of(story.ListOpenCondition, [&row](const sEventStoryOpenCondition& condition) {
             return condition.ItemRewardStepIndex == row.RewardStep && condition.ItemIndexID == row.IndexID;
           });
  });
}

static bool isUsedUp(const Reward& row) {
  const auto record = account().GetEventSetData(row.EventID, row.RewardStep);
  // IndexID counts from 1 and LeftOf from 0, so the reward with IndexID 3 is looked up at 2.
  // Taking a reward once isn't enough if more are left: with a limit of 3, one still left keeps
  // the story closed. A reward without a limit is never used up, so it can't open a story.
  return row.ExchangeCnt != 0 && events::LeftOf(record, row.IndexID - 1, row.ExchangeCnt) == 0;
}

static std::string lockText(const std::vector<const Reward*>& keys) {
  constexpr int32_t kNeedsOne = 1516, kNeedsEither = 3244, kNeedsSome = 3245;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto name = [&keys](size_t i) {
    return GameSupport::GetProductName({keys[i]->ProductType, keys[i]->ProductIndex, keys[i]->ProductValue});
  };
  // One or two keys are named in the text; any other number gets a general one without names.
  switch (keys.size()) {
    case 1: return texts.GetText(kNeedsOne, name(0));
    case 2: return texts.GetText(kNeedsEither, name(0), name(1));
    default: return texts.GetText(kNeedsSome);
  }
}

void UIEventmodeExchangeStoryListSlot::UpdateSlot(const EventStoryValues& story) {
  const std::vector<const Reward*> keys = keysOf(story);
  scenarioGroupID_ = story.ScenarioGroupID;
  // Any one of the keys is enough. A story for which no key is found stays locked.
  isOpen_ = std::ranges::any_of(keys, [](const Reward* row) { return isUsedUp(*row); });
  Utility::SetActive(kLockObj, !isOpen_);
  FLocalizeString::SetLabel(knameLabel, story.ItemString);
  FLocalizeString::SetLabel(kLockDescLabel, lockText(keys));
}

void UIEventmodeExchangeStoryListSlot::OnClick_Slot() {
  auto* popup = ParentGO ? ParentGO->get<UIEventmodeExchangeStoryPopup>() : nullptr;
  // The slot only passes the touch on, since the popup has to hide the screens and get the call
  // when the story ends.
  if (popup && isOpen_) popup->Tell(scenarioGroupID_);
}

// --- All of the event

void UIEventmodeExchangeStoryPopup::onCreated() {
  Super::onCreated();
  if (!EventmodeExchangeStoryListInstance) return;
  EventmodeExchangeStoryListInstance->EventUpdate = {this, &UIEventmodeExchangeStoryPopup::UpdateRow};
  EventmodeExchangeStoryListInstance->EventGetItemCount = {this, &UIEventmodeExchangeStoryPopup::RowCount};
}

void UIEventmodeExchangeStoryPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIEventmodeExchangeStoryPopup::InitComponent() {
  const events::Event* event = events::Chosen();
  // Taken afresh from the full list at each opening, because another event may have been chosen
  // since. Without a chosen event no story is left.
  stories_ = kEventStoryList;
  std::erase_if(stories_, [event](const auto& story) { return !event || story.EventID != event->EventID; });
}

void UIEventmodeExchangeStoryPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (EventmodeExchangeStoryListInstance) EventmodeExchangeStoryListInstance->UpdateList();
}

void UIEventmodeExchangeStoryPopup::UpdateRow(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIEventmodeExchangeStoryListSlot>();
  // The list may hold cells beyond the number of stories; those are left alone.
  if (!slot || index >= RowCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(stories_[static_cast<size_t>(index)]);
}

// --- Telling one

static constexpr const char* kBehindTheStory[] = {"EventmodeExchangeMainPanel", "TopPanel"};

void UIEventmodeExchangeStoryPopup::Tell(int32_t scenarioGroup) {
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  // Tell and OnStoryEnd go through the same list, so that each screen hidden here is shown again
  // at the end.
  for (const char* screen : kBehindTheStory) lobby.HideUI(screen, false);
  ScenarioMgr::Instance()->Open(scenarioGroup, {this, &UIEventmodeExchangeStoryPopup::OnStoryEnd});
  // The popup isn't among the screens that OnStoryEnd shows again, so after the story the player
  // is back at the main panel and not in this list.
  lobby.HideUI("EventmodeExchangeStoryPopup");
}

// Other stories follow later, whose end has nothing to do with this event.
void UIEventmodeExchangeStoryPopup::OnStoryEnd() {
  ScenarioMgr::Instance()->InitOnEndAction();
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    for (const char* screen : kBehindTheStory) lobby->ShowUI(screen, false);
}
