/*
 * The cover of the book: five gauges of what the player has, and the ways into the lists. Renewal
 * sets the owned count against the total of each part and lights a notice where
 * NotificationManager counts something new. The buttons prepare what the next popup reads as it
 * opens, then show it. Closing refreshes the menu and the character panel beneath.
 */
#include "lobby/book/UIBookMainPopup.h"

#include "lobby/book/UIBookCharListPopup.h"
#include "lobby/book/book_entries.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookMainPopup)
SCREEN_LAYOUT(UIBookMainPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static void show(UIGaugeUnit* gauge, Sprite* notice, size_t owned, size_t all, int32_t news) {
  // Comes before the check of the gauge, so a layout without that gauge still gets its notice.
  setActive(notice, news != 0);
  if (!gauge) return;
  // 30 of 120 fill a quarter. An empty table gives 0 instead of a division by zero.
  gauge->InitGaugeUnit(all == 0 ? 0 : static_cast<float>(owned) / static_cast<float>(all), 0);
  gauge->SetText(fillIn("{0:#,##0}/{1:#,##0}", static_cast<int64_t>(owned), static_cast<int64_t>(all)));
}

// What is new was counted when the last page closed.
void UIBookMainPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto inBook = [](eBookGroup group) { return BookRowsOf(group).size(); };
  // May be null; then no part shows a notice, but the gauges are still filled.
  const NotificationManager* news = NotificationManager::Instance();
  // The total of heroes comes from their own table, while the other four parts count rows of the
  // book.
  show(kCharBookGaugeUnit, kCharBookNoticeSpr, account().CharList.size(), Rows().Characters.rows().size(),
       news ? news->NewCharBookCount + news->NewFavorCharBookCount : 0);
  show(kCostumeBookGaugeUnit, kCostumeBookNoticeSpr, account().CostumeList.size(),
       inBook(eBookGroup::Costume), news ? news->NewCostumeBookCount : 0);
  show(kWeaponBookGaugeUnit, kWeaponBookNoticeSpr, account().WeaponBookList.size(),
       inBook(eBookGroup::Weapon), news ? news->NewWeaponBookCount : 0);
  show(kCardBookGaugeUnit, kCardBookNoticeSpr, account().CardBookList.size(), inBook(eBookGroup::Supporter),
       news ? news->NewCardBookCount + news->NewFavorCardBookCount : 0);
  show(kMonsterBookGaugeUnit, kMonsterBookNoticeSpr, account().MonsterBookList.size(),
       inBook(eBookGroup::Monster), news ? news->NewMonsterBookCount : 0);
}

// --- Its parts

void UIBookMainPopup::OnClick_CharBookBtn() {
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  // Cleared before the list is shown, since the list applies its last filter again on opening. If
  // it doesn't exist yet, there is no earlier filter to clear.
  if (auto* list = lobby.GetUI<UIBookCharListPopup>("BookCharListPopup")) list->SetCharDefaultFilter();
  lobby.ShowUI("BookCharListPopup");
}

void UIBookMainPopup::OnClick_CostumeBookBtn() { LobbyUIManager::Instance()->ShowUI("BookCostumeListPopup"); }

static void showList(eBookGroup group) {
  // Has to be set first: weapons, cards and monsters share one popup, which reads the group when
  // it is shown.
  UIValue::Instance()->SetValue<EParamType::BookItemListType>(toNumber(group));
  LobbyUIManager::Instance()->ShowUI("BookItemListPopup");
}

void UIBookMainPopup::OnClick_WeaponBookBtn() { showList(eBookGroup::Weapon); }
void UIBookMainPopup::OnClick_CardBookBtn() { showList(eBookGroup::Supporter); }
void UIBookMainPopup::OnClick_MonsterBookBtn() { showList(eBookGroup::Monster); }

// The pages have taken the hero off the stage that the character's panel shows.
void UIBookMainPopup::OnClickClose() {
  const LobbyUIManager& lobby = *LobbyUIManager::Instance();
  LobbyUIManager::Instance()->Renewal("MenuPopup");
  if (FComponent* panel = lobby.GetActiveUI("CharInfoPanel")) {
    // The panel is set up again from scratch, as Renewal alone may not bring its hero back to the
    // stage.
    panel->InitComponent();
    panel->Renewal(true);
    for (FComponent* page : panel->TabList()) {
      // Tabs that are switched off are left alone, so they don't take part in setting up the
      // stage.
      if (!page || !page->object()->activeSelf()) continue;
      page->InitComponent();
      page->Renewal(true);
    }
  }
  Super::OnClickClose();
}
