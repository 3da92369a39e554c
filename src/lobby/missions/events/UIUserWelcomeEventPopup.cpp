/*
 * Shows the daily mission events of one target group in a popup where the player picks an event
 * and a day and takes rewards. InitComponent gathers the event IDs, ShowEvent picks one together
 * with its current day, and Renewal rebuilds days and missions from the account's records before
 * it refreshes banner, time and lists. The list callbacks look up days_ and missions_ by index, so
 * both have to be filled before a list is updated. Rewards are asked for through Take, and a
 * successful answer leads back to Renewal.
 */
#include "lobby/missions/events/UIUserWelcomeEventPopup.h"

#include "assets/ResourceMgr.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "engine/time/time_control.h"
#include "lobby/LobbyView.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/missions/UIMissionListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/missions.h"
#include "rules/daily_events.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserWelcomeEventPopup)
SCREEN_LAYOUT(UIUserWelcomeEventPopup, {.scenes = {"Lobby"},
                                        .values = {{"Type", "Popup"}},
                                        .rows = {{"kUserWelcomeTopList", "UIUserWelcomeTopListSlot"},
                                                 {"kUserWelcomeLeftList", "UIUserWelcomeLeftListSlot"},
                                                 {"kUserWelcomeMissionList", "UIMissionListSlot"}},
                                        .tabs = {{"kEventSelectTab", {.buttons = {"Latest", "Earlier"}}}}})

template <class Slot, class Item>
static Slot* slotFor(SceneObject* row, int32_t index, const std::vector<Item>& items) {
  // Checks the index before the caller uses it on the vector: with 7 days, index 6 yields the slot
  // and index 7 null. Callers must test for null before they read items[index].
  return index >= 0 && index < std::ssize(items) ? row->get<Slot>() : nullptr;
}

// --- Opening and closing

void UIUserWelcomeEventPopup::onCreated() {
  using Popup = UIUserWelcomeEventPopup;
  Super::onCreated();
  // The counts are lambdas that read the vectors when the list asks, so connecting once is enough
  // even though days_ and missions_ are refilled later.
  const auto connect = [this](FList* list, void (Popup::*update)(int32_t, SceneObject*), auto count) {
    if (!list) return;
    list->EventUpdate = {this, update};
    list->EventGetItemCount = {this, count};
  };
  const auto days = [this] { return static_cast<int32_t>(days_.size()); };
  connect(kUserWelcomeTopList, &Popup::UpdateWelcomeTopList, days);
  connect(kUserWelcomeLeftList, &Popup::UpdateWelcomeLeftList, days);
  connect(kUserWelcomeMissionList, &Popup::UpdateWelcomeMissionList,
          [this] { return static_cast<int32_t>(missions_.size()); });
  for (FList* list : {kUserWelcomeLeftList.get(), kUserWelcomeMissionList.get()})
    if (list) list->InitBottomFixing();
  if (kEventSelectTab) kEventSelectTab->EventCallBack = {this, &Popup::OnTabEventSelect};
  if (CompleteRewardSlot) CompleteRewardSlot->OnReceive = {this, &Popup::Take};
}

// The events are looked up on showing and not in onCreated, so a popup that is shown again follows
// the DailyEventType that is on the board by then.
void UIUserWelcomeEventPopup::onShown() {
  LobbyView::Instance().SetLobbyBG(false);
  InitComponent();
  Super::onShown();
}

void UIUserWelcomeEventPopup::onHidden() {
  Super::onHidden();
  // Brings back the background that onShown switched off, except while the application quits, when
  // LobbyView is left alone.
  if (!AppMgr::IsQuit()) LobbyView::Instance().SetLobbyBG(true);
}

// --- Events and days

void UIUserWelcomeEventPopup::InitComponent() {
  // A missing value counts as NONE, and the loop below then looks for sets with that target.
  eventTarget_ = UIValue::Instance()->GetValue<EParamType::DailyEventType>().value_or(eEventTarget::NONE);
  events_.clear();
  // Inserting at the front turns the table's order round: passing sets 3, 5 and 8 become 8, 5, 3.
  // This puts the latest first as long as the table lists older sets before newer ones.
  for (const auto& event : Rows().DailyMissionSets)
    if (event.EventTarget == toNumber(eventTarget_) && GameSupport::HasDailyEventState(event))
      events_.insert(events_.begin(), event.ID);
  // Keeps no more events than the tab has buttons, so a button's place can serve as an index into
  // events_. With two buttons and three events the last one in the vector is dropped; min keeps
  // resize from adding empty IDs.
  if (kEventSelectTab) events_.resize(std::min(events_.size(), kEventSelectTab->kBtnList.size()));
  const bool hasChoice = events_.size() > 1;
  setActive(kEventSelectTab, hasChoice);
  // With a choice, ShowEvent is reached through the tab's callback, so the marked button and the
  // shown event agree. Without one it is called directly, even when events_ is empty: days_ then
  // stays empty and Renewal closes the popup.
  if (kEventSelectTab && hasChoice)
    kEventSelectTab->SetTab(0, SelectEvent::Code);
  else
    ShowEvent(0);
}

bool UIUserWelcomeEventPopup::OnTabEventSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return false;
  ShowEvent(static_cast<size_t>(nSelect));
  return true;
}

// The order matters: CollectDays reads event_, and Today needs the days it collects. The day lists
// get a full update here because another event may have another number of days.
void UIUserWelcomeEventPopup::ShowEvent(size_t event) {
  event_ = event;
  CollectDays();
  // The test for empty days also guards Today, which must not be called without days.
  selectedDay_ = days_.empty() ? 1 : days_[Today()]->Day;
  for (FList* list : {kUserWelcomeTopList.get(), kUserWelcomeLeftList.get()})
    if (list) list->UpdateList();
  Renewal(true);
}

// Anew each time: notices of the server replace the records.
void UIUserWelcomeEventPopup::CollectDays() {
  days_.clear();
  // Without events both event_ and the size are 0, so days_ stays empty, which Renewal takes as
  // the sign to close.
  if (event_ >= events_.size()) return;
  for (const auto& day : account().DailyMissionData->Infos)
    if (static_cast<int32_t>(day->GroupID) == events_[event_]) days_.push_back(day);
  // Records that arrive as days 3, 1, 2 become 1, 2, 3. UpdateRemainTime relies on this when it
  // takes back() for the end of the event, and the lists show the days in this order.
  std::ranges::stable_sort(days_, {}, [](const auto& day) { return day->Day; });
}

// Both ends of a day count as inside it, and the earlier day wins if two share a moment. Needs at
// least one day: size() - 1 would wrap round to a huge index on an empty list.
size_t UIUserWelcomeEventPopup::Today() const {
  const auto today = std::ranges::find_if(days_, [now = account().GetNetworkTime()](const auto& day) {
    return day->StartTime <= now && now <= day->EndTime;
  });
  return today == days_.end() ? days_.size() - 1 : static_cast<size_t>(today - days_.begin());
}

// Takes the day's number, not its place in days_, so the choice survives when Renewal collects the
// days anew.
void UIUserWelcomeEventPopup::SetSelectDay(int32_t day) {
  selectedDay_ = day;
  Renewal();
}

// --- What it shows

void UIUserWelcomeEventPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  CollectDays();
  missions_.clear();
  // Renewal can run from onShown before Super::onShown was called, so closing is put off with
  // callLater. Returning here also protects the calls below, which use days_.front() and
  // days_[Today()].
  if (days_.empty()) return callLater(&UIUserWelcomeEventPopup::OnClickClose, 0);
  for (const auto& day : days_)
    if (day->Day == selectedDay_) missions_ = GameSupport::GetDailyMissions(*day);
  SetTopBannerData();
  UpdateRemainTime();
  // The day lists are just refreshed, while the mission list is updated in full, since another day
  // can have another number of missions.
  for (FList* list : {kUserWelcomeTopList.get(), kUserWelcomeLeftList.get()})
    if (list) list->RefreshNotMove();
  if (kUserWelcomeMissionList) kUserWelcomeMissionList->UpdateList();
}

// The picture's name joins kind and language; a target other than WELCOME and COMEBACK, NONE
// included, falls back to "Public".
void UIUserWelcomeEventPopup::SetTopBannerData() {
  const char* kind = eventTarget_ == eEventTarget::WELCOME    ? "Welcome"
                     : eventTarget_ == eEventTarget::COMEBACK ? "Comeback"
                                                              : "Public";
  if (kBannerTex)
    kBannerTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(
        "ui", fillIn("UI/UITexture/Event/Event_{0}-{1}.png", kind, enumName(FLocalizeString::Language()))));
  // The reward for all days is kept with the first day: its RwdFlag tells whether it was taken,
  // and its Day is what the slot hands to Take.
  if (CompleteRewardSlot) CompleteRewardSlot->UpdateSlot(days_, *days_.front(), true);
}

void UIUserWelcomeEventPopup::UpdateRemainTime() {
  constexpr int32_t kIsOver = 1759, kToday = 1758;
  // Reset before the early returns; otherwise onPhysicsStep would call this again on each step
  // once a minute had passed.
  sinceTime_ = 0;
  const DateTime now = account().GetNetworkTime();
  if (days_.empty()) return;
  if (now >= days_.back()->EndTime) return FLocalizeString::SetLabel(LbDate, kIsOver);
  // If day 2 runs until midnight and it is 21:00, the label joins the text for day 2 with a
  // remaining time of three hours.
  const DailyMissionDay& today = *days_[Today()];
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(
      LbDate, texts.GetText(kToday, today.Day) + " · " +
                  texts.GetText(eTEXTID::TIME_TO_GO, GameSupport::GetRemainTimeString(today.EndTime, now)));
}

void UIUserWelcomeEventPopup::onPhysicsStep() {
  constexpr float kMinute = 60;
  sinceTime_ += engine::time::delta();
  if (sinceTime_ >= kMinute) UpdateRemainTime();
}

void UIUserWelcomeEventPopup::UpdateWelcomeTopList(int32_t index, SceneObject* row) {
  auto* slot = slotFor<UIUserWelcomeTopListSlot>(row, index, days_);
  if (!slot) return;
  slot->OnReceive = {this, &UIUserWelcomeEventPopup::Take};
  slot->UpdateSlot(days_, *days_[static_cast<size_t>(index)], false);
}

void UIUserWelcomeEventPopup::UpdateWelcomeLeftList(int32_t index, SceneObject* row) {
  auto* slot = slotFor<UIUserWelcomeLeftListSlot>(row, index, days_);
  if (!slot) return;
  const DailyMissionDay& day = *days_[static_cast<size_t>(index)];
  slot->OnSelect = {this, &UIUserWelcomeEventPopup::SetSelectDay};
  slot->UpdateSlot(day, day.Day == selectedDay_);
}

void UIUserWelcomeEventPopup::UpdateWelcomeMissionList(int32_t index, SceneObject* row) {
  auto* slot = slotFor<UIMissionListSlot>(row, index, missions_);
  if (!slot) return;
  const auto& mission = *missions_[static_cast<size_t>(index)];
  // missions_ holds rows of the game table without progress, so the player's own record of the day
  // is needed for it.
  const auto day = std::ranges::find(days_, selectedDay_, [](const auto& d) { return d->Day; });
  if (day == days_.end()) return;
  slot->OnReceive = {this, &UIUserWelcomeEventPopup::TakeMission};
  // The mission's No is both its index in NoVal, which counts down to 0, and its place in RwdFlag.
  // A mission is still coming when the event's current day is 2 and day 4 is selected.
  slot->UpdateSlot(mission.No,
                   {.title = FLocalizeString::Instance()->GetText(mission.Desc, mission.MissionValue),
                    .reward = GameSupport::GetFirstReward(mission.RewardGroupID),
                    .left = (*day)->NoVal[static_cast<size_t>(mission.No)],
                    .count = mission.MissionValue,
                    .isTaken = GameSupport::IsComplateMissionRecive((*day)->RwdFlag, mission.No),
                    .isComing = GameSupport::GetCurrentDailyEventDay(mission.GroupID) < selectedDay_});
}

// --- Taking rewards

void UIUserWelcomeEventPopup::Take(int32_t reward, int32_t day) {
  // Mission rewards, day rewards and the reward for all days share this request; the reward number
  // tells them apart, and TakeMission passes the mission's No as that number.
  if (event_ < events_.size())
    Send_ReqRewardDailyMission({reward}, events_[event_], day,
                               {this, &UIUserWelcomeEventPopup::OnNetAckRewardDailyMission});
}

void UIUserWelcomeEventPopup::OnNetAckRewardDailyMission(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT,
                                            account().RewardList);
  // Collects the records again, so that slots and missions show what has been taken since.
  Renewal();
  for (const char* screen : {"MainPanel", "TopPanel", "GoodsPopup"})
    LobbyUIManager::Instance()->Renewal(screen);
  using enum NotificationManager::eTYPE;
  if (auto* dots = NotificationManager::Instance())
    for (const auto dot : {WELCOME_EVENT, COMEBACK_EVENT, PUBLIC_EVENT}) dots->CheckNotification(dot);
}
