/*
 * Keeps what differs between the kinds of owned things in one table, and does the common jobs by
 * it: opening a thing's screen, renewing screens after a change, locking, and telling why a thing
 * is refused. `ThingKindOf` finds the row, and the others take screen names and nouns from it.
 * Only the lock requests are chosen by a switch, as each kind has its own. The screens learn which
 * thing is meant through `UIValue`, so that is set before a screen opens.
 */
#include "lobby/inventory/thing_kinds.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/badges.h"
#include "requests/cards.h"
#include "requests/gems.h"
#include "requests/weapons.h"
#include "rules/rewards.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

using enum eContentsPosKind;
using GameSupport::ThingUse;

// The columns are those of `ThingKind`. The order of the rows matters, because `ThingKindOf` falls
// back on one by its index.
static constexpr ThingKind kKinds[] = {
    {WEAPON, &UIValue::SetValue<EParamType::WeaponUID>, "WeaponInfoPopup", "CharWeaponSeletePopup", 1069,
     1089},
    {GEM, &UIValue::SetValue<EParamType::GemUID>, "GemInfoPopup", "WeaponGemSeletePopup", 1070, 1090},
    {CARD, &UIValue::SetValue<EParamType::CardUID>, "CardInfoPopup", "CharCardSeletePopup", 1071, 1091},
    {ITEM, &UIValue::SetValue<EParamType::ItemUID>, "ItemInfoPopup", nullptr, 0, 1092},
    {BADGE, &UIValue::SetValue<EParamType::BadgeUID>, "BadgeInfoPopup", "BadgeSelectPopup", 1464, 1467}};

const ThingKind& ThingKindOf(eContentsPosKind kind) {
  for (const ThingKind& row : kKinds)
    if (row.kind == kind) return row;
  // A kind without a row is treated as an item; ITEM has to stay the fourth row for this.
  return kKinds[3];
}

void ShowThing(eContentsPosKind kind, int64_t uid) {
  const ThingKind& row = ThingKindOf(kind);
  (UIValue::Instance()->*row.name)(uid);
  // Only items are looked up, since only they can be packages, which have an info screen of their
  // own. An item that isn't found, or has no table row, opens the plain one.
  const auto item = kind == ITEM ? account().GetItemData(uid) : nullptr;
  const bool holdsOthers = item && item->TableData && GameSupport::IsPackageInfoPopupItem(*item->TableData);
  LobbyUIManager::Instance()->ShowUI(holdsOthers ? "ItemPackageInfoPopup" : row.info);
}

void RefreshAfter(eContentsPosKind kind) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  const ThingKind& row = ThingKindOf(kind);
  // The picker and the list of things are initialised again before they are renewed; for the other
  // screens a renewal is enough.
  const auto readAnew = [lobby](const char* screen) {
    lobby->InitComponent(screen);
    lobby->Renewal(screen);
  };
  for (const char* screen : {"TopPanel", "GoodsPopup", row.info}) lobby->Renewal(screen);
  if (lobby->PanelType == ePANELTYPE::CHARINFO) lobby->Renewal("CharInfoPanel");
  // Items have no picker, and a null name must not reach the manager.
  if (row.picker) readAnew(row.picker);
  readAnew("ItemPanel");
}

void SetLocks(eContentsPosKind kind, const std::vector<int64_t>& uids, const std::vector<bool>& locks,
              const OnReceiveCallBack& answer) {
  switch (kind) {
    case WEAPON: Send_ReqSetLockWeaponList(uids, locks, answer); return;
    case GEM: Send_ReqSetLockGemList(uids, locks, answer); return;
    case CARD: Send_ReqSetLockCardList(uids, locks, answer); return;
    case BADGE: Send_ReqSetLockBadge(uids, locks, answer); return;
    // Items have no lock request: nothing is sent, and `answer` isn't called.
    default: return;
  }
}

// A card in use is told in one way, wherever it is.
bool RefuseInUse(eContentsPosKind kind, ThingUse use) {
  constexpr int32_t kLocked = 3057, kInDepot = 3231;
  if (use == ThingUse::None) return false;
  // The depot comes first because its text is the same for all kinds and takes no noun.
  if (use == ThingUse::Depot) {
    MessageToastPopup::Show(kInDepot);
    return true;
  }
  const bool isAtWork = kind == CARD || use == ThingUse::Facility || use == ThingUse::Dispatch;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // A lock outranks the rest: a locked card is told as locked, although `isAtWork` holds for every
  // card. Otherwise a weapon in a facility is "at work", and one with another use, such as being
  // worn, is "in use". The noun of the kind is filled into the text.
  MessageToastPopup::Show(texts.GetText(use == ThingUse::Locked ? kLocked
                                        : isAtWork              ? toNumber(eTEXTID::IS_AT_WORK)
                                                                : toNumber(eTEXTID::IS_IN_USE),
                                        texts.GetText(ThingKindOf(kind).noun)));
  return true;
}

void TellOnlyDearOnesLeft() {
  constexpr int32_t kOnlyDearOnesLeft = 1049027;
  MessageToastPopup::Show(kOnlyDearOnesLeft);
}
