#pragma once
// PanelName: the name of the lobby's main panel, on the label beside the way back. Those without a name of
// their own leave it empty.

#include "core/enums/screens.h"
#include "engine/object/component.h"

class PanelName : public Component {
  CLASS(PanelName, Component)

  void Show(ePANELTYPE panel);
};
