/*
 * Shows the chosen event with its pictures, texts and end, and leads into its stages while it can
 * be played. The event isn't kept: showing and entering each ask events::Chosen again, and do
 * nothing without one. EventMainPanel does what is common and leaves ShowItems to the derived
 * panel, which here shows the icon and count of the event's first item.
 */
#include "lobby/stages/events/EventMainPanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/thing_looks.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/tutorial_steps.h"
#include "rules/stage_suggestions.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(EventMainPanel)
REGISTER_CLASS(UIEventmodeStoryMainPanel)
SCREEN_LAYOUT(UIEventmodeStoryMainPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

void EventMainPanel::onShown() {
  // Done at each showing, so the closed mark and the item count are up to date.
  InitComponent();
  Super::onShown();
}

void EventMainPanel::InitComponent() {
  const events::Event* event = events::Chosen();
  if (!event) return;
  events::ShowPicture(kBGTex, eBannerType::EVENT_MAINBG, event->EventID);
  events::ShowPicture(kLogoTex, eBannerType::EVENT_LOGO, event->EventID);
  FLocalizeString::SetLabel(kEventNameLabel, event->Name);
  FLocalizeString::SetLabel(kEventDescLabel, event->Desc);
  FLocalizeString::SetLabel(kDayLabel, events::EndText(*event));
  Utility::SetActive(closedMark_, !events::IsPlayable(event->EventID));
  ShowItems(*event);
  GameSupport::ShowTutorialFlag(eTutorialFlag::EVENT);
}

void EventMainPanel::OnClick_EventEnterBtn() {
  constexpr int32_t kHasClosed = 1299;
  const events::Event* event = events::Chosen();
  if (!event) return;
  // Asked again at the touch, since the event may have closed while the panel was open.
  if (!events::IsPlayable(event->EventID)) return MessageToastPopup::Show(kHasClosed);
  UIValue& board = *UIValue::Instance();
  // Both values have to be on the board before the event's panel is shown, as Show is given only
  // the panel.
  board.SetValue<EParamType::EventStageID>(GameSupport::GetEventSuitableStageID(event->EventID));
  board.SetValue<EParamType::EventStagePopupType>(0);
  lobby_panels::Show(lobby_panels::OfEvent(event->EventID));
}

// --- A story event

void UIEventmodeStoryMainPanel::ShowItems(const events::Event& event) {
  if (kGoodUnitTex) kGoodUnitTex->setTexture(events::ItemIcon(event.EventItemID1));
  FLocalizeString::SetLabel(kGoodUnitLb, CountText(account().GetItemIDCount(event.EventItemID1)));
}

void UIEventmodeStoryMainPanel::OnClick_EventGachaBtn() { lobby_panels::Show(ePANELTYPE::EVENT_STORY_GACHA); }
