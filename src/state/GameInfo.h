#pragma once
// GameInfo: the client's copy of the account, with what finds its records and applies what servers tell.
//
// One class for its callers, several files for its authors: the fields stand in GameInfoState, each family of
// operations in a class of its own, one on top of the other. A family calls an earlier one directly and a
// later one through GameInfo::Instance(). What is asked of a server is the matter of src/requests/. Main
// thread only.

#include "state/GameInfoProducts.h"

class GameInfo : public GameInfoProducts {
  CLASS(GameInfo, GameInfoProducts)

  // Reads the configurations and tables of the bundle "system"; again after a patch.
  void LoadTable();

  void onCreated() override;
};

inline GameInfo& account() { return *GameInfo::Instance(); }
inline const BattleConfig& battleConfig() { return *account().BattleConfig; }
