/*
 * Leads on from an exchange event to the trading of its items and to its stories; the ways to
 * stages and rules come from the base class.
 */
#include "lobby/stages/events/UIEventmodeExchangeMainPanel.h"

#include "lobby/shell/lobby_panels.h"

REGISTER_CLASS(UIEventmodeExchangeMainPanel)
SCREEN_LAYOUT(UIEventmodeExchangeMainPanel,
              {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}, .counts = {{"kGoodsUnits", 6}}})

void UIEventmodeExchangeMainPanel::OnClick_EventExchangeBtn() {
  lobby_panels::Show(ePANELTYPE::EVENT_CHANGE_REWARD);
}

void UIEventmodeExchangeMainPanel::OnClick_EventStoryBtn() {
  lobby_panels::ShowPopup("EventmodeExchangeStoryPopup");
}
