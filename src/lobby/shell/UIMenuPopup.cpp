/*
 * Fills the lobby menu with the table rows this build may show and carries out the entry that is
 * tapped. Listed does the filtering, InitComponent keeps the result in menulist_, and the list
 * widget pulls its count and rows from there through callbacks. In each slot the row's ID decides
 * both the red dot and the action. The rows are pointers into the account's client table, so they
 * hold only while that table lives.
 */
#include "lobby/shell/UIMenuPopup.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FGlobalTimer.h"
#include "core/FLocalizeString.h"
#include "engine/engine.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/NetSession.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIMenuPopup)
REGISTER_CLASS(UIMenuListSlot)
SCREEN_LAYOUT(UIMenuPopup, {.scenes = {"Lobby"}})

using Row = GameClientTable::Menu::Param;

// --- The list

void UIMenuPopup::onCreated() {
  Super::onCreated();
  if (!MenuListInstance) return;
  MenuListInstance->EventUpdate = {this, &UIMenuPopup::UpdateMenuListSlot};
  MenuListInstance->EventGetItemCount = {this, &UIMenuPopup::GetMenuElementCount};
  MenuListInstance->InitBottomFixing();
}

void UIMenuPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// Entries that open a page of the web, which not every build has.
static constexpr struct WebEntry {
  UIMenuListSlot::eMENUTYPE entry;
  int32_t title;
  // A pointer to the member rather than a copied text: the address is read from the current
  // configuration each time, both to decide whether the entry is listed and to open it.
  std::string GameConfig::*address;
} kWebEntries[] = {{UIMenuListSlot::eMENUTYPE::NOTICE, 500, &GameConfig::WebNotice},
                   {UIMenuListSlot::eMENUTYPE::HELP, 501, &GameConfig::WebHelp},
                   {UIMenuListSlot::eMENUTYPE::INFO, 502, &GameConfig::WebQuestions}};

// Returns null for rows that do not open a web page from kWebEntries.
static const WebEntry* webEntryOf(const Row& row) {
  const auto* found =
      std::ranges::find(kWebEntries, static_cast<UIMenuListSlot::eMENUTYPE>(row.ID), &WebEntry::entry);
  return found == std::end(kWebEntries) ? nullptr : found;
}

static bool isListed(const Row& row) {
  enum { kEverywhere = 1, kOutsideJapan = 2, kSteam = 3 };
  const WebEntry* page = webEntryOf(row);
  // A missing address hides the entry whatever PreVisible says.
  if (page && (CurrentGameConfig().*page->address).empty()) return false;
  const AppMgr& app = *AppMgr::Instance();
  const auto service = app.config().m_ServiceType;
  switch (row.PreVisible) {
    case kEverywhere: return true;
    // Nocheckdid lists these rows under the Japanese service too.
    case kOutsideJapan: return service != Config::eServiceType::Japan || app.Nocheckdid;
    case kSteam: return service == Config::eServiceType::Steam;
    // Any other value, such as 0, keeps the row out of the menu.
    default: return false;
  }
}

std::vector<const Row*> UIMenuPopup::Listed() {
  const auto& table = account().GameClientTable;
  // Without a loaded table the menu is simply empty.
  return table ? table->Menus.findAll(isListed) : std::vector<const Row*>();
}

void UIMenuPopup::InitComponent() {
  // Must be filled before UpdateList, which asks GetMenuElementCount for the number of rows.
  menulist_ = Listed();
  if (MenuListInstance) MenuListInstance->UpdateList();
}

void UIMenuPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Redraws the slots, red dots included, but does not filter again; menulist_ stays as it was
  // when the popup was shown.
  if (MenuListInstance) MenuListInstance->RefreshNotMove();
}

void UIMenuPopup::UpdateMenuListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIMenuListSlot>();
  if (!row) return;
  row->ParentGO = object();
  const bool isThere = index >= 0 && index < std::ssize(menulist_);
  // An index outside the list passes null, which turns the slot's dot off and makes it ignore
  // taps.
  row->UpdateSlot(index, isThere ? menulist_[static_cast<size_t>(index)] : nullptr);
}

// --- One entry

void UIMenuListSlot::UpdateSlot(int32_t index, const Row* tabledata) {
  index_ = index;
  // Set before HasNews, which reads the ID through this field. With a null row the && below stops
  // before that call.
  tabledata_ = tabledata;
  setActive(kNoticeSpr, tabledata && HasNews());
  if (!tabledata) return;
  FLocalizeString::SetLabel(kTextLabel, tabledata->Name);
  if (!kIconSpr) return;
  kIconSpr->setSpriteName(tabledata->Icon);
  // Follows the change of sprite, since the natural size is that of the icon now set.
  kIconSpr->makeNaturalSize();
}

bool UIMenuListSlot::HasNews() const {
  const NotificationManager* notices = NotificationManager::Instance();
  switch (static_cast<eMENUTYPE>(tabledata_->ID)) {
    case eMENUTYPE::NOTICE: return account().IsNewYouTubeLink();
    case eMENUTYPE::USER:
      // Without a NotificationManager, new icons alone can still light the dot.
      return (notices && notices->IsAchievementComplete) || !account().NewIconList.empty();
    case eMENUTYPE::BOOK: return notices && notices->NewBookTotal() != 0;
    default: return false;
  }
}

static void showWebPage(int32_t title, const std::string& address) {
  GameSupport::OpenWebView(FLocalizeString::Instance()->GetText(title),
                           GameSupport::GetServiceTypeWebAddr(address));
}

void UIMenuListSlot::OnClick_Slot() {
  using enum eMENUTYPE;
  constexpr int32_t kTerms = 503;
  constexpr int32_t kAskForTitle = 3030;
  if (!tabledata_) return;
  const ::GameConfig& config = CurrentGameConfig();
  // Web entries are dealt with here, which is why NOTICE, HELP and INFO have no case in the switch
  // below.
  if (const WebEntry* page = webEntryOf(*tabledata_)) {
    // Only this slot's dot goes out; the next UpdateSlot asks HasNews again.
    if (page->entry == NOTICE) setActive(kNoticeSpr, false);
    return showWebPage(page->title, config.*page->address);
  }
  switch (static_cast<eMENUTYPE>(tabledata_->ID)) {
    case BOOK: return lobby_panels::ShowPopup("BookMainPopup");
    case USER:
      // The value is left in UIValue before the popup opens, so that it is there when the popup
      // starts.
      UIValue::Instance()->SetValue<EParamType::UserInfoPopup>(0);  // its first page
      return lobby_panels::ShowPopup("UserInfoPopup");
    case LOGIN:
      if (lobby_panels::IsReady("DailyLoginBonusPopup"))
        LobbyUIManager::Instance()->ShowDailyLoginPopup(false);
      return;
    case HOWTOBESTRONG:
      UIValue::Instance()->SetValue<EParamType::HowToBeStrongCUID>(account().GetMainCharUID());
      return lobby_panels::ShowPopup("HowToBeStrongV2Popup");
    case SETUP: return lobby_panels::ShowPopup("OptionPopup");
    case ACCOUNTLINKING: return lobby_panels::ShowPopup("AccountLinkingPopup");
    case USE:
      // With a web address the page opens; otherwise the terms and the privacy policy are joined
      // by a blank line and shown in a message.
      if (!config.WebTermsofservice.empty()) return showWebPage(kTerms, config.WebTermsofservice);
      return MessagePopup::TextLong(kTerms,
                                    GameSupport::TermsOfUse() + "\n\n" + GameSupport::PrivacyPolicy());
    case LANGUAGE: return lobby_panels::ShowPopup("LanguageSeletePopup");
    case TOTITLE:
      return MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kAskForTitle, eTEXTID::YES, eTEXTID::NO,
                               {this, &UIMenuListSlot::OnMsg_ToTitle});
    case EXIT:
      return MessagePopup::CYN(eTEXTID::TITLE_NOTICE, eTEXTID::ASK_QUIT, eTEXTID::YES, eTEXTID::NO,
                               {this, &UIMenuListSlot::OnMsg_Exit});
    default: return;
  }
}

void UIMenuListSlot::OnMsg_ToTitle() {
  // Timers go first, so none of them fires while the account data is being reset and the lobby
  // left.
  if (FGlobalTimer* timers = FGlobalTimer::Instance()) timers->RemoveAllTimer();
  account().SetPktInitData();
  NetSession::Instance()->MoveLobbyToTitle();
}

void UIMenuListSlot::OnMsg_Exit() { program::quit(); }
