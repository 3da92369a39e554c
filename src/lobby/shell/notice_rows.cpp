/*
 * Fills the rows of the home panel's notice board and leads a tap on one to the place where its
 * work can be done. A notice row keeps its own copy of the data; on a tap the data's Type picks
 * the way, and ids for the next screen are left on the shared UIValue board before that screen
 * opens. A boost row shares its record with the account, refreshes the time left on each frame and
 * takes the boost out of the account's list once its end has passed.
 */
#include "lobby/shell/notice_rows.h"

#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/enums/items.h"
#include "lobby/book/book_entries.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIMainNoticeListSlot)
REGISTER_CLASS(UIMainNoticeBuffListSlot)

using lobby_panels::ShowPopup;

// --- What can be done now

void UIMainNoticeListSlot::UpdateSlot(int32_t index, const NoticeBaseData& data) {
  index_ = index;
  // Copied, since the tap comes later and works from data_ alone, whatever has become of the
  // caller's object by then.
  data_ = data;
  setActive(kBGSpr, false);
  setActive(kSelSpr, false);
  FLocalizeString::SetLabel(kTextLabel, std::string_view(data.Text));
}

void UIMainNoticeListSlot::OnClick_Slot() {
  using enum NoticeBaseData::eTYPE;
  enum { kStatus = 0, kSkill = 2, kSupporter = 3 };  // tabs of the character's panel
  UIValue& values = *UIValue::Instance();
  auto* home = ParentGO ? ParentGO->get<UIMainPanel>() : nullptr;
  switch (data_.Type) {
    case NONE: return;
    case USER_ACHIEVEMENT: values.SetValue<EParamType::UserInfoPopup>(1); return ShowPopup("UserInfoPopup");
    case CHAR_FAVOR:
      // Asked before anything opens, so that a book that isn't ready leaves no half-opened chain
      // of popups. The character's id is on the board before the last popup, which is the one
      // about that character.
      if (!lobby_panels::IsReady("BookMainPopup")) return;
      for (const char* popup : {"MenuPopup", "BookMainPopup", "BookCharListPopup"}) ShowPopup(popup);
      values.SetValue<EParamType::BookItemID>(static_cast<int32_t>(data_.Value1));
      return ShowPopup("BookCharInfoPopup");
    case CHAR_GRADEUP:
    case CHAR_AWAKEN: return ShowCharInfo(kStatus);
    case CHAR_SKILLOPEN:
    case CHAR_SkLLSLOTOPEN: return ShowCharInfo(kSkill);
    case CHAR_CARDSLOTOPEN: return ShowCharInfo(kSupporter);
    case FACILITY_OPEN:
      // The home panel does the work for this and the next two cases, so a row whose ParentGO is
      // missing or carries no UIMainPanel ignores the tap.
      if (home) home->OnClick_FacilityBtn(static_cast<int32_t>(data_.Value1));
      return;
    case DISPATCH_OPEN:
      if (home) home->OnClick_CardDispatch();
      return;
    case MAIL:
      if (home) home->OnClick_MailBox();
      return;
    case BOOK_OPEN:
    case CARD_FAVOR: return ShowBookEntry();
    case WMISSION_COMPLATE: return ShowPopup("WeeklyMissionPopup");
    case CARD_WAKE: return ShowCard("CardGradeUpPopup");
    case CARD_SKILLLEVELUP: return ShowCard("CardSkillLevelUpPopup");
    case WEAPON_WAKE: return ShowWeapon("WeaponGradeUpPopup");
    case WEAPON_SKILLLEVELUP: return ShowWeapon("WeaponSkillLevelUpPopup");
    case BOOK_OPEN_COUNT_CHAR:
    case BOOK_OPEN_COUNT_CARD:
    case BOOK_OPEN_COUNT_WEAPON:
    case BOOK_OPEN_COUNT_MONSTER:
    case BOOK_OPEN_COUNT_COSTUME: return ShowPopup("BookMainPopup");
  }
}

void UIMainNoticeListSlot::ShowCharInfo(int32_t tab) const {
  UIValue& values = *UIValue::Instance();
  // All three values must be on the board before the panel is shown. The uid names the player's
  // own character, Value1 its table row.
  values.SetValue<EParamType::CharSelUID>(data_.uuid);
  values.SetValue<EParamType::CharSelTableID>(static_cast<int32_t>(data_.Value1));
  values.SetValue<EParamType::CharInfoTab>(tab);
  lobby_panels::Show(ePANELTYPE::CHARINFO);
}

// What can be done with a thing lies over all that is told about it.
static void showOver(std::string_view info, std::string_view popup) {
  ShowPopup(info);
  ShowPopup(popup);
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // Raised only when it is really up: without a lobby manager, or when GetActiveUI finds no such
  // popup, the order of the screens stays as it is.
  if (FComponent* shown = lobby ? lobby->GetActiveUI(popup) : nullptr) lobby->StandOnTop(*shown);
}

void UIMainNoticeListSlot::ShowCard(std::string_view popup) const {
  // A notice can outlive its card. Then the tap does nothing, and the board keeps the CardUID it
  // had.
  if (!account().GetCardData(data_.uuid)) return;
  UIValue::Instance()->SetValue<EParamType::CardUID>(data_.uuid);
  showOver("CardInfoPopup", popup);
}

void UIMainNoticeListSlot::ShowWeapon(std::string_view popup) const {
  if (!account().GetWeaponData(data_.uuid)) return;
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(data_.uuid);
  showOver("WeaponInfoPopup", popup);
}

// First the list of its book, then its page.
void UIMainNoticeListSlot::ShowBookEntry() const {
  if (!lobby_panels::IsReady("BookMainPopup")) return;
  const auto book = static_cast<eBookGroup>(data_.Value1);
  ShowPopup("BookMainPopup");
  UIValue::Instance()->SetValue<EParamType::BookItemListType>(toNumber(book));
  ShowPopup("BookItemListPopup");
  // Value2 names the entry within the group that Value1 gives. When the group has no such entry,
  // the player ends at the list.
  if (FindBookEntry(book, data_.Value2)) ShowBookPage(book, data_.Value2, nullptr);
}

// --- Boosts

void UIMainNoticeBuffListSlot::UpdateSlot(Shared<BuffEffectData> data) {
  data_ = std::move(data);
  // Null empties the row: both labels go, and the calls from onFrame return at once. The labels
  // are switched on before SetUserBuffEndTime, which may hide the time again.
  setActive(kBuffNameLabel, data_ != nullptr);
  setActive(kBuffEndTimeLabel, data_ != nullptr);
  if (!data_) return;
  FLocalizeString::SetLabel(kBuffNameLabel, data_->TableData ? data_->TableData->Name : 0);
  SetUserBuffEndTime();
}

void UIMainNoticeBuffListSlot::SetUserBuffEndTime() {
  if (!data_) return;
  const DateTime now = GameSupport::GetCurrentServerTime();
  const DateTime end = data_->BuffEndTime;
  // An end equal to the server's present time isn't over yet; the boost goes with the first call
  // after it.
  if (end < now) {
    // The exchange empties data_ while erase gets the old pointer, so later frames stop at the
    // first check even when no manager is there to fill the row. The removal comes before Renewal,
    // so that the panel no longer finds the boost in the list. The return is needed too: Renewal
    // may have given this row another boost, while `end` belongs to the old one.
    std::erase(account().UserBuffEffectData->BuffEffectDataList, std::exchange(data_, nullptr));
    if (FManager* manager = FManager::Current()) manager->Renewal("MainPanel");  // it fills this row again
    return;
  }
  // An end at the largest time there is means no end, and no time left is shown for it.
  setActive(kBuffEndTimeLabel, end < DateTime(DateTime::kMaxTicks));
  FLocalizeString::SetLabel(kBuffEndTimeLabel,
                            std::string_view(GameSupport::GetRemainTimeString_DayAndHours(end, now)));
}
