#pragma once
// The lobby's main panels: the screen of each, and what the top bar shows above it.

#include <optional>
#include <string_view>

#include "assets/tables/game_table.h"
#include "core/enums/screens.h"
#include "core/enums/stages.h"
#include "lobby/shell/UITopPanel.h"

namespace lobby_panels {

struct Row {
  std::string_view screen;                   // empty: it has none, and the bar stays as it is
  std::optional<UITopPanel::eTOPSTATE> top;  // none: the bar is closed
  int32_t name = 0;                          // text of the button that leads there; 0: it has no name
};

const Row& Of(ePANELTYPE type);
bool Exists(ePANELTYPE type);  // its screen is in the running scene

// The panel that lists a stage; NULL_ for none. Those of an event are found by EventSet.EventID.
ePANELTYPE OfStage(const GameTable::Stage::Param& stage);
ePANELTYPE OfEvent(int32_t eventId);
// Rooms with one place to work have another panel than those with several; NULL_ for an unknown kind.
ePANELTYPE OfFacility(const GameTable::Facility::Param& facility);

// Doors to screens that don't exist yet: the player is told so, and false means that he stays where he is.
bool IsReady(ePANELTYPE type);
bool IsReady(std::string_view screen);
// Lead there, if it is ready.
void Show(ePANELTYPE type);
void ShowPopup(std::string_view name);

}  // namespace lobby_panels
