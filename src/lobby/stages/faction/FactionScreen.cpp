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
  constexpr int32_t kNoEvent = 100012;
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, kNoEvent, {this, &FactionScreen::OnClickClose});
}
