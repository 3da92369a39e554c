/*
 * Lists the events that the player can join and leads from a touched one to its main panel.
 * InitComponent gathers the events and sorts them, and the list then calls back to fill its slots.
 * Each slot keeps its record, and from it a touch checks that the event is still open, writes its
 * id to UIValue and picks the panel by the kind of event. From a facility the way leads through
 * the door popup first.
 */
#include "lobby/stages/events/UIEventModePopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/RemotePicture.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/screen_links.h"
#include "lobby/stages/events/events.h"
#include "rules/missions.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIEventModeList_SlotSlot)
REGISTER_CLASS(UIEventModePopup)
SCREEN_LAYOUT(UIEventModePopup, {.scenes = {"Lobby"},
                                 .values = {{"Type", "Popup"}},
                                 .rows = {{"_EventModeSetListInstance", "UIEventModeList_SlotSlot"}}})

// --- The list

void UIEventModePopup::onCreated() {
  Super::onCreated();
  if (!EventModeSetListInstance) return;
  EventModeSetListInstance->EventUpdate = {this, &UIEventModePopup::UpdateEventSetListSlot};
  EventModeSetListInstance->EventGetItemCount = {this, &UIEventModePopup::GetEventSetElementCount};
}

void UIEventModePopup::onShown() {
  InitComponent();
  Super::onShown();
}

// Both parts of the pair sort downwards: a later end comes first, and of two events that end
// together the one with the higher TableID.
static bool lastsLonger(const Shared<EventSetData>& a, const Shared<EventSetData>& b) {
  const auto rank = [](const EventSetData& event) {
    return std::pair(GameSupport::GetTimeWithString(event.TableData->EndTime), event.TableID);
  };
  return rank(*a) > rank(*b);
}

// An exchange event has a record for each of its steps.
void UIEventModePopup::InitComponent() {
  eventSetDatas_.clear();
  for (const auto& event : account().EventSetDataList) {
    // Three records with the same TableID, one for each step, give a single row, and the first of
    // them that is met stands for the event.
    const bool isListed = std::ranges::any_of(
        eventSetDatas_, [&event](const auto& other) { return other->TableID == event->TableID; });
    if (!isListed && GameSupport::GetJoinEventState(event->TableID) > 0) eventSetDatas_.push_back(event);
  }
  std::ranges::stable_sort(eventSetDatas_, lastsLonger);
  Utility::SetActive(kNoneObj, eventSetDatas_.empty());
  if (EventModeSetListInstance) EventModeSetListInstance->UpdateList();
}

void UIEventModePopup::UpdateEventSetListSlot(int32_t index, SceneObject* slotObject) {
  auto* slot = slotObject->get<UIEventModeList_SlotSlot>();
  if (!slot || index >= GetEventSetElementCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(eventSetDatas_[static_cast<size_t>(index)]);
}

// --- An event

static void showBanner(Picture* picture, eBannerType type, int32_t eventId) {
  // A slot can be given another event later, so its old picture is cleared before the new one is
  // asked for.
  RemotePicture::Clear(picture);
  events::ShowPicture(picture, type, eventId);
}

void UIEventModeList_SlotSlot::UpdateSlot(const Shared<EventSetData>& eventsetdata) {
  constexpr int32_t kRuns = 1310, kOnlyRewards = 1311;
  eventsetdata_ = eventsetdata;
  const events::Event& event = *eventsetdata->TableData;
  // An event stays in the list when its stages can't be played any more. It then gets the banner
  // of past events, the text about rewards and the off sprite, but it can still be entered.
  const bool isPlayable = events::IsPlayable(event.EventID);
  showBanner(kBannerTex, isPlayable ? eBannerType::EVENT_BANNER_NOW : eBannerType::EVENT_BANNER_PAST,
             event.EventID);
  showBanner(kLogoTex, eBannerType::EVENT_LOGO, event.EventID);
  FLocalizeString::SetLabel(kNameLabel, event.Name);
  FLocalizeString::SetLabel(kstateLabel, isPlayable ? kRuns : kOnlyRewards);
  FLocalizeString::SetLabel(kday, events::EndText(event));
  setActive(kEventOffSpr, !isPlayable);
}

void UIEventModeList_SlotSlot::OnClick_Slot() {
  // Asked again at the touch, since the event may have ended while the list stood open.
  if (!eventsetdata_ || !GameSupport::IsEventOpen(eventsetdata_->TableID)) return;
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.HideUI("EventModePopup");
  const bool isInFacility =
      lobby.PanelType == ePANELTYPE::FACILITY || lobby.PanelType == ePANELTYPE::FACILITYITEM;
  // Outside a facility the panel opens at once. Inside one, the facility's own screen is hidden
  // first, and LeaveFacility, as the callback of the door popup, moves to the lobby before it
  // opens the panel.
  if (!isInFacility) return GoToEventPanel();
  lobby.HideUI(lobby_panels::Of(lobby.PanelType).screen);
  LobbyDoorPopup::Show({this, &UIEventModeList_SlotSlot::LeaveFacility}, true);
}

void UIEventModeList_SlotSlot::LeaveFacility() {
  LobbyView::Instance().MoveToLobby();
  GoToEventPanel();
}

void UIEventModeList_SlotSlot::GoToEventPanel() {
  // This has to be written before a panel is shown, because what opens next learns from it which
  // event is meant; UIEventRulePopup reads the same value.
  UIValue::Instance()->SetValue<EParamType::EventID>(eventsetdata_->TableID);
  switch (static_cast<eEventRewardKind>(eventsetdata_->TableData->EventType)) {
    case eEventRewardKind::RESET_LOTTERY: return lobby_panels::Show(ePANELTYPE::EVENT_STORY_MAIN);
    case eEventRewardKind::EXCHANGE: return lobby_panels::Show(ePANELTYPE::EVENT_CHANGE_MAIN);
    default: return;
  }
}
