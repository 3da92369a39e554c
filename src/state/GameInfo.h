#pragma once
// GameInfo: the client's copy of the account and everything that reads or changes it.
//
// One class for its callers, several files for its authors: the fields stand in GameInfoState, each family of
// operations in a class of its own, one on top of the other. A family calls an earlier one directly and a
// later one through GameInfo::Instance(). Main thread only.

#include "state/requests/GameInfoFaction.h"

class GameInfo : public GameInfoFaction {
  CLASS(GameInfo, GameInfoFaction)

  // Reads the configurations and tables of the bundle "system"; again after a patch.
  void LoadTable();

  void onCreated() override;
};
