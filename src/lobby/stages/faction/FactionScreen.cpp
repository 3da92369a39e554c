/*
 * Switches the lobby camera off before a faction screen is shown and on again after it is hidden,
 * and offers the notice whose OK button closes the screen.
 */
#include "lobby/stages/faction/FactionScreen.h"

#include "lobby/LobbyView.h"
#include "lobby/icons.h"
#include "screens/MessagePopup.h"

REGISTER_CLASS(FactionScreen)

Texture* FactionPicture(const std::string& icon) {
  return GameSupport::LoadIcon("Icon/ForceSelection/" + icon + ".png");
}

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
