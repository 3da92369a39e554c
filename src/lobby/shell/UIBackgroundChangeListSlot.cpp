/*
 * Fills a row with a lobby theme and handles the tap on it. A theme that differs from the
 * account's goes to the server first, and the background changes only when a good answer has come.
 */
#include "lobby/shell/UIBackgroundChangeListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/LobbyView.h"
#include "lobby/scene/lobby_picture.h"
#include "lobby/shell/UIMainPanel.h"
#include "requests/account.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBackgroundChangeListSlot)

void UIBackgroundChangeListSlot::UpdateSlot(int32_t tableid) {
  TableIndex = tableid;
  // Ids below 1 and unknown ones leave the pointer null; the name is then empty and a tap does
  // nothing.
  LobbyThemeParam = tableid < 1 ? nullptr : Rows().FindLobbyTheme(tableid);
  FLocalizeString::SetLabel(
      kNameLabel, LobbyThemeParam ? FLocalizeString::Instance()->GetText(LobbyThemeParam->Name) : "");
}

void UIBackgroundChangeListSlot::OnClick_Slot() {
  constexpr int32_t kIsChosen = 1649;
  if (!LobbyThemeParam) return;
  if (account().UserData->UserLobbyThemeID != LobbyThemeParam->ID) {
    Send_ReqUserSetLobbyTheme(LobbyThemeParam->ID,
                              {this, &UIBackgroundChangeListSlot::OnNetUserSetLobbyTheme});
  } else if (lobby_picture::IsChosen()) {
    LobbyView::Instance().SetBackGround(LobbyThemeParam->ID);  // in place of the player's own picture
  } else {
    MessageToastPopup::Show(kIsChosen);
  }
}

void UIBackgroundChangeListSlot::OnNetUserSetLobbyTheme(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The theme is read from the account, not from the row.
  LobbyView::Instance().SetBackGround(account().UserData->UserLobbyThemeID);
  if (auto* home = ParentGO ? ParentGO->get<UIMainPanel>() : nullptr) home->OnClick_BackgroundChange();
}
