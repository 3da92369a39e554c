#pragma once
// FactionScreen: base of the large screens of the faction event. They cover the lobby, and close when there
// is no event for them.

#include "core/FComponent.h"

Texture* FactionPicture(const std::string& icon);  // of an event, or of one of its factions

class FactionScreen : public FComponent {
  CLASS(FactionScreen, FComponent)

  void onShown() override;
  void onHidden() override;

 protected:
  void TellThatNoneRuns();  // and closes
};
