/*
 * Fills one cell of a character list and routes its touches. Both UpdateSlot overloads start in
 * Begin, which stores place, index, character and table row and clears the marks left by whoever
 * the cell showed before; the code after it switches on what applies now. The touch handlers and
 * the replies to their requests work from those stored values, so a cell has to be updated before
 * it can be touched. Choices go to the CharCellHost found through ParentGO, which the owner of the
 * list sets before it calls UpdateSlot.
 */
#include "lobby/characters/list/UICharListSlot.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/characters.h"
#include "rules/arena_power.h"
#include "rules/character_growth.h"
#include "rules/character_work.h"
#include "rules/friends.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharListSlot)

using enum UICharListSlot::ePos;

// --- Who it is

void UICharListSlot::Begin(ePos pos, int32_t index, const Shared<CharData>& data,
                           const GameTable::Character::Param* row) {
  pos_ = pos;
  index_ = index;
  chardata_ = data;
  tabledata_ = row;
  // These marks are switched on later only under some condition, so without this reset they would
  // stay on from the cell's previous character.
  for (const Widget* mark :
       std::initializer_list<const Widget*>{kSlotbgSpr, kSelSpr, kMainCharSpr, kNoticeSpr})
    setActive(mark, false);
  Utility::SetActive(kGet, false);
  // ShowMissing turns the gradient on; an owned character drawn afterwards in the same cell would
  // stay dark without this.
  if (kIconSpr) kIconSpr->setGradient(false);
}

static Texture* pictureOf(const GameTable::Character::Param& row, int32_t costume) {
  return GameSupport::LoadIcon(fillIn("Icon/Char/ListSlot/ListSlot_{0}_{1}.png", row.Icon, costume));
}

void UICharListSlot::UpdateSlot(ePos pos, int32_t index, const GameTable::Character::Param* tabledata) {
  // The account is searched by table ID, and a null result is what marks the character as not
  // owned from here on.
  Begin(pos, index, tabledata ? account().GetCharDataByTableID(tabledata->ID) : nullptr, tabledata);
  Utility::SetActive(kFavorObj, chardata_ != nullptr);
  // An index past the end of a list arrives as a null row: nothing more is drawn, and OnClick_Slot
  // ignores such a cell.
  if (!tabledata) return;
  chardata_ ? ShowOwned() : ShowMissing();
  // Runs for every place, not only the secret quest, so that a false value also takes the overlay
  // and the button away. They appear for an owned character whose SecretQuestCount is below 1.
  SetSecretStageDisable(pos, pos == SecretQuest && chardata_ && chardata_->SecretQuestCount < 1);
  const CharCellHost* host = Host();
  setActive(kSelSpr, host && index == host->SelectedChar());
  if (pos == SeleteArenaPopup) ShowPlaceInTeam(account().TeamcharList);
}

void UICharListSlot::ShowOwned() {
  if (kIconSpr) {
    kIconSpr->setTexture(pictureOf(*tabledata_, chardata_->EquipCostumeID));
    kIconSpr->setColor({1, 1, 1, 1});
  }
  FLocalizeString::SetLabel(kFavorLabel, fillIn("{0}", chardata_->FavorLevel));
  // The place counts from 0 and -1 means not in the lobby, so place 0 shows ico_Mainchara_number1.
  // Begin has already hidden the mark for the -1 case.
  if (const int32_t place = account().UserData->GetLobbyBgCharSlotIndex(chardata_->CUID); place != -1) {
    setActive(kMainCharSpr, true);
    if (kMainCharSpr) kMainCharSpr->setSpriteName(fillIn("ico_Mainchara_number{0}", place + 1));
  }
  setActive(kNoticeSpr, HasNews());
  setActive(kBGSpr, true);
  setActive(kBGFriend, false);
  setActive(kBGDisSpr, false);
  ShowGrowth(chardata_->Grade, chardata_->Level);
}

// Dark, as far as one can guess who it is.
void UICharListSlot::ShowMissing() {
  constexpr int32_t kGetIt = 1051;
  // There is no CharData to name a worn costume, so the picture comes from a costume row that
  // belongs to the character. If none is found, the icon keeps its former picture.
  const auto* costume =
      Rows().FindCostume([this](const auto& row) { return row.CharacterID == tabledata_->ID; });
  if (kIconSpr && costume) {
    kIconSpr->setTexture(pictureOf(*tabledata_, costume->ID));
    kIconSpr->setColor({1, 1, 1, 1});
    kIconSpr->setGradient(true, {0.05f, 0.054f, 0.074f, 1}, {0.556f, 0.556f, 0.556f, 0});
  }
  Utility::SetActive(kGet, true);
  FLocalizeString::SetLabel(kGetLabel, kGetIt, FLocalizeString::Instance()->GetText(tabledata_->Name));
  // ShowGrowth switches the grade, level and name widgets on, so the loop that hides them must
  // come after it. The grade and level of 1 are therefore not seen.
  ShowGrowth(1, 1);
  for (const Widget* hidden :
       std::initializer_list<const Widget*>{kBGSpr, kBGFriend, kGradeSpr, kLevelLabel, kNameSpr, kNameLabel})
    setActive(hidden, false);
  setActive(kBGDisSpr, true);
}

void UICharListSlot::ShowGrowth(int32_t grade, int32_t level) {
  for (const Widget* shown :
       std::initializer_list<const Widget*>{kGradeSpr, kLevelLabel, kNameSpr, kNameLabel})
    setActive(shown, true);
  if (kGradeSpr) {
    // The grade is padded to two digits, so grade 3 gives grade_03. The sprite takes the size of
    // its new picture first, and the object is then scaled to half of that.
    kGradeSpr->setSpriteName(fillIn("grade_{0:D2}", grade));
    kGradeSpr->makeNaturalSize();
    kGradeSpr->object()->setScale({0.5f, 0.5f, 1});
  }
  FLocalizeString::SetLabel(kLevelLabel, eTEXTID::LEVEL_TEXT, level);
  FLocalizeString::SetLabel(kNameLabel, tabledata_->Name);
  if (kNameSpr)
    kNameSpr->setSpriteName(
        fillIn("Name_Vertical_{0}", enumName(static_cast<ePlayerCharType>(tabledata_->ID))));
}

void UICharListSlot::UpdateSlot(ePos pos, int32_t index, const Shared<CharData>& data,
                                int32_t selectedCharIndex, bool withoutFriendChar) {
  // The row comes from the character itself, with no search of the account, so somebody lent by a
  // friend can be drawn as well.
  Begin(pos, index, data, data ? data->TableData : nullptr);
  if (!tabledata_) return;
  if (kIconSpr) {
    kIconSpr->setTexture(pictureOf(*tabledata_, data->EquipCostumeID));
    kIconSpr->setColor({1, 1, 1, 1});
  }
  // Here the mark stands for the one main character, not for a numbered lobby place, and
  // withoutFriendChar keeps it off altogether.
  setActive(kMainCharSpr, !withoutFriendChar && data->CUID == account().UserData->MainCharUID);
  const bool isLent = GameSupport::IsFriend(data->CUID);
  // The three backgrounds exclude each other, so each of them is set on every update.
  setActive(kBGFriend, isLent);
  setActive(kBGSpr, !isLent);
  setActive(kBGDisSpr, false);
  ShowGrowth(data->Grade, data->Level);
  setActive(kSelSpr, index == selectedCharIndex);
  ShowPlaceInTeam(GameSupport::GetArenaTowerTeamCharList());
}

// --- Marks

bool UICharListSlot::HasNews() const {
  // Needs chardata_, which holds because ShowOwned is the caller. The main list asks about work;
  // the book wants both the favour terms met and a stored setting, such as NCharBook_Favor_5 for
  // table ID 5. Other places have no news.
  if (pos_ == Main) return GameSupport::CharacterWork().IsThereFor(*chardata_);
  return pos_ == BookCharList && GameSupport::IsCharOpenTerms_Favor(*chardata_) &&
         settings::has(fillIn("NCharBook_Favor_{0}", chardata_->TableID));
}

// Numbers the cell by its position in the team: with a team of 11, 22, 33 and a character whose
// CUID is 22, the offset is 1 and the label reads 2.
void UICharListSlot::ShowPlaceInTeam(const std::vector<int64_t>& team) {
  const auto place = std::ranges::find(team, chardata_ ? chardata_->CUID : -1);
  // A CUID of 0 counts as nobody, even when the team holds such an entry, so no number is shown
  // for it.
  if (place == team.end() || *place == 0) return;
  setActive(kSlotbgSpr, true);
  FLocalizeString::SetLabel(kSlotLabel, fillIn("{0}", place - team.begin() + 1));
}

void UICharListSlot::SetSecretStageDisable(ePos pos, bool disable) {
  // The button depends on the place as well, while the overlay follows the flag alone;
  // OnClick_Slot later reads the overlay's state.
  setActive(kSecretStageBtn, disable && pos == SecretQuest);
  setActive(kSecretDisSpr, disable);
}

// --- Touches

CharCellHost* UICharListSlot::Host() const {
  if (!ParentGO) return nullptr;
  // Takes the first component that implements CharCellHost. Panels without one are allowed, so
  // callers must check for null.
  for (const auto& component : ParentGO->components())
    if (auto* host = dynamic_cast<CharCellHost*>(component.get())) return host;
  return nullptr;
}

void UICharListSlot::OnClick_Slot() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!ParentGO || !tabledata_ || !lobby) return;
  UIValue& board = *UIValue::Instance();
  switch (pos_) {
    case Main:
      // A character that isn't owned has no info to open, so the touch leads to the store with tab
      // 0 preset.
      if (!chardata_) {
        board.SetValue<EParamType::StoreTab>(0);
        return lobby_panels::Show(ePANELTYPE::STORE);
      }
      board.SetValue<EParamType::CharSelUID>(chardata_->CUID);
      board.SetValue<EParamType::CharSelTableID>(tabledata_->ID);
      return lobby->SetPanelType(ePANELTYPE::CHARINFO);
    case BookCharList:
      board.SetValue<EParamType::BookItemID>(tabledata_->ID);
      lobby->ShowUI("BookCharInfoPopup");
      return;
    case SecretQuest:
      // The overlay doubles as the record that no tries are left, and while it is on the character
      // can't be chosen.
      if (kSecretDisSpr && kSecretDisSpr->object()->activeSelf()) return;
      break;
    default: break;
  }
  if (CharCellHost* host = Host()) host->SelectChar(index_);
}

void UICharListSlot::OnClick_Retry() {
  constexpr int32_t kTitle = 1816, kQuestion = 1817;
  const ::GameConfig& config = CurrentGameConfig();
  // Only asks; nothing is sent until the question is confirmed and OnMsg_Retry runs.
  MessagePopup::CYNItem(kTitle, kQuestion, eTEXTID::OK, eTEXTID::CANCEL, config.SecretResetTicketID,
                        config.SecretResetTicketCount, {this, &UICharListSlot::OnMsg_Retry});
}

void UICharListSlot::OnMsg_Retry() {
  constexpr int32_t kTooFew = 110901;
  const ::GameConfig& config = CurrentGameConfig();
  // The tickets are counted at the moment of confirming. With 2 required and 1 held, a toast
  // appears and no request goes out.
  const auto ticket = account().GetItemData(config.SecretResetTicketID);
  if (!ticket || ticket->Count < config.SecretResetTicketCount) return MessageToastPopup::Show(kTooFew);
  if (chardata_) Send_ReqResetSecretCntChar({chardata_->CUID}, {this, &UICharListSlot::OnNetRetry});
}

void UICharListSlot::OnNetRetry(int32_t result, std::shared_ptr<PktMsgType>) {
  // A result other than 0 leaves the host untouched, since no tries were given back.
  CharCellHost* host = result == 0 ? Host() : nullptr;
  if (host) host->OnSecretTriesBack(index_);
}
