#pragma once
// UITopPanel: the bar at the top of the lobby. Each main panel has its state of it.

#include "core/FComponent.h"

class UITopPanel : public FComponent {
  CLASS(UITopPanel, FComponent)

  NESTED_ENUM(eTOPSTATE, int32_t, MAIN = 0, NORMAL = 1, CHAR = 2, SUPPORTER = 3, STORE = 4, ITEM = 5,
              STAGE = 6, GACHA = 7, ROOM = 8, OUT = 9, FACILITY_IN = 10, FACILITY_OUT = 11, AWAKEN_SKILL = 12,
              ARENA_TOWER = 13)

  eTOPSTATE TopState = eTOPSTATE::MAIN;
  void SetTopStatePlay(eTOPSTATE e);  // plays the clip that leads to its layout
  void OnClick_BackBtn();
  OPERATIONS(OnClick_BackBtn)

 private:
  eTOPSTATE prestate_ = eTOPSTATE::MAIN;
};
