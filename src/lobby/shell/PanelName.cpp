/*
 * Looks up the panel's text id in lobby_panels and writes that text on the label of its own
 * object; id 0 empties it.
 */
#include "lobby/shell/PanelName.h"

#include "core/FLocalizeString.h"
#include "engine/ui/label.h"
#include "lobby/shell/lobby_panels.h"

REGISTER_CLASS(PanelName)

void PanelName::Show(ePANELTYPE panel) {
  const int32_t name = lobby_panels::Of(panel).name;
  FLocalizeString::SetLabel(object()->get<Label>(), name ? FLocalizeString::Instance()->GetText(name) : "");
}
