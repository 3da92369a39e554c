/*
 * Joins the book's table with the account's records and opens pages from them. A page gets its id
 * through the board, and an entry not yet marked as seen is reported to the server. Groups other
 * than weapons, supporters and monsters have neither an entry nor a page here, so calls for them
 * end without effect.
 */
#include "lobby/book/book_entries.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/cards.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum eBookGroup;

std::vector<const BookRow*> BookRowsOf(eBookGroup group) {
  return account().GameClientTable->FindAllBook(
      [=](const BookRow& row) { return row.Group == toNumber(group); });
}

Shared<BookData> FindBookEntry(eBookGroup group, int32_t itemId) {
  switch (group) {
    case Weapon: return account().GetWeaponBookData(itemId);
    case Supporter: return account().GetCardBookData(itemId);
    case Monster: return account().GetMonsterBookData(itemId);
    default: return nullptr;
  }
}

void ConfirmBookEntry(eBookGroup group, int32_t itemId, const OnReceiveCallBack& onSeen) {
  const auto entry = FindBookEntry(group, itemId);
  // Without a request there is no answer either: onSeen isn't called for an entry that is missing
  // or already has NEW_CHK.
  if (entry && !entry->IsOnFlag(eBookStateFlag::NEW_CHK))
    Send_ReqBookNewConfirm(toNumber(group), itemId, onSeen);
}

void ShowBookPage(eBookGroup group, int32_t itemId, const OnReceiveCallBack& onSeen) {
  const char* page = group == Weapon      ? "BookWeaponInfoPopup"
                     : group == Supporter ? "BookCardInfoPopup"
                     : group == Monster   ? "BookMonsterInfoPopup"
                                          : nullptr;
  FManager* screens = FManager::Current();
  if (!page || !screens) return;
  // The id has to be on the board before ShowUI, since the page reads it from there while it sets
  // itself up.
  UIValue::Instance()->SetValue<EParamType::BookItemID>(itemId);
  screens->ShowUI(page);
  ConfirmBookEntry(group, itemId, onSeen);
}

void RenewBookCover() {
  // Notices are counted before the cover is renewed, so that it doesn't draw the old state.
  NotificationManager::InitAll();
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->Renewal("BookMainPopup");
}

bool IsBookOpenToAll() { return CurrentGameConfig().TestMode || AppMgr::Instance()->Review; }
