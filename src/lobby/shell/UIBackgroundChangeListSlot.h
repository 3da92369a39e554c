#pragma once
// UIBackgroundChangeListSlot: a theme of the lobby in the home panel's list; a tap chooses it.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "requests/Request.h"

class UIBackgroundChangeListSlot : public FSlot {
  CLASS(UIBackgroundChangeListSlot, FSlot)

  Ref<Label> kNameLabel;
  FIELDS(kNameLabel)

  int32_t TableIndex = 0;  // the theme; 0 for none
  void UpdateSlot(int32_t tableid);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void OnNetUserSetLobbyTheme(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  const GameTable::LobbyTheme::Param* LobbyThemeParam = nullptr;
};
