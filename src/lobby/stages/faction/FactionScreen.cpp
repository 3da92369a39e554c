#include "lobby/stages/faction/FactionScreen.h"

#include "lobby/LobbyView.h"
#include "screens/MessagePopup.h"

REGISTER_CLASS(FactionScreen)

void FactionScreen::onShown() {
  LobbyView::Instance().EnableCamera(false);
  Super::onShown();
}

void FactionScreen::onHidden() {
  Super::onHidden();
  LobbyView::Instance().EnableCamera(true);
}

void FactionScreen::TellThatNoneRuns() {
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::NO_FACTION_EVENT, {this, &FactionScreen::OnClickClose});
}
