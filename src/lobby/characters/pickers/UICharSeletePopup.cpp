/*
 * Lets one of the account's characters be chosen for a purpose read from the UIValue board, which
 * decides who is listed, which widgets appear and who is chosen at first. InitComponent runs these
 * steps in order, and the cells then read charlist_ and report touches through SetSeleteIndex. The
 * choice is kept as an index into charlist_, so each new listing or sorting has to set it again.
 * While somebody is chosen for a grade item, the panels are also raised above the popup that
 * opened this one.
 */
#include "lobby/characters/pickers/UICharSeletePopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/arena_power.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharSeletePopup)
SCREEN_LAYOUT(UICharSeletePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum eCharSelectFlag;

// Yields an optional, which is empty when nobody has put that value on the board.
template <EParamType key>
static auto onBoard() {
  return UIValue::Instance()->GetValue<key>();
}

void UICharSeletePopup::onCreated() {
  Super::onCreated();
  layouts_ = {CharListInstance, SmallCharListInstance, "CharSeletePopup_Alignment"};
  for (FList* list : {CharListInstance.get(), SmallCharListInstance.get()}) {
    if (!list) continue;
    list->EventUpdate = {this, &UICharSeletePopup::UpdateCharListSlot};
    list->EventGetItemCount = {this, &UICharSeletePopup::GetCharElementCount};
  }
  if (ToggleAlignment) ToggleAlignment->EventCallBack = {this, &UICharSeletePopup::OnToggleAlignment};
}

void UICharSeletePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UICharSeletePopup::onHidden() {
  Super::onHidden();
  // Takes back any raise, so the popup has its usual depth when it opens for another purpose.
  StandAbove(nullptr);
}

void UICharSeletePopup::InitComponent() {
  const auto purpose = onBoard<EParamType::CharSeletePopupType>();
  // Without a purpose there is nothing to list, and the earlier state is left as it was.
  if (!purpose) return;
  type_ = static_cast<eCharSelectFlag>(*purpose);
  arenaSelectSlotIdx_ = onBoard<EParamType::ArenaTeamCharSlot>().value_or(0);
  charlist_.clear();
  layouts_.Rebuild();
  // The order matters from here: FirstChoice picks an index into the finished list, ShowWidgets
  // checks whether it is empty, and the layouts open last, when cells can be filled.
  ListCharacters();
  seleteindex_ = FirstChoice();
  ShowWidgets();
  layouts_.Open(ToggleAlignment);
}

// --- Who is listed

void UICharSeletePopup::ListCharacters() {
  // Appends to charlist_, which InitComponent has emptied beforehand.
  const auto addThose = [this](const auto& suits) {
    std::ranges::copy_if(account().CharList, std::back_inserter(charlist_), suits);
  };
  switch (type_) {
    case FACILITY:
      facilitydata_ = account().GetFacilityData(onBoard<EParamType::FacilityID>().value_or(0));
      // An unknown facility leaves the list empty; otherwise everybody who isn't placed in a
      // facility yet is offered.
      if (facilitydata_)
        addThose([](const auto& character) { return !account().GetEquipCharFacilityData(character->CUID); });
      return;
    case STAGE:
    case ARENA: return account().GetCharList(charlist_);
    case USE_CHAR_GRADE_UP_ITEM: {
      const int32_t grade = onBoard<EParamType::GradeUpValue>().value_or(0);
      // Strictly below the value: for 4, grades up to 3 are listed.
      return addThose([grade](const auto& character) { return character->Grade < grade; });
    }
    case SECRET_QUEST: return SetAllChar();
    default: return;
  }
}

void UICharSeletePopup::SetAllChar() {
  // Replaces the list with a copy of the account's, so sorting doesn't disturb the order there.
  charlist_ = account().CharList;
  Sort();
}

void UICharSeletePopup::Sort() {
  const auto valueOf = [this](const CharData& character) -> int64_t {
    if (sortType_ == eCharSortType::Get) return character.CUID;
    if (sortType_ == eCharSortType::Level) return character.Level;
    return GameSupport::GetCombatPower(character, eWeaponSlot::MAIN, eContentsPosKind::NONE_);
  };
  // Each key is computed once per character, which spares working out the combat power at every
  // comparison.
  std::vector<std::pair<int64_t, Shared<CharData>>> sorted;
  // The direction is applied by sign: going down, levels 3, 7, 5 become -3, -7, -5, and sorting
  // upwards yields 7, 5, 3. Equal values keep their order in both directions.
  const bool isUp = sortOrder_ == eCharSortOrder::SortOrder_Up;
  for (const auto& character : charlist_)
    sorted.emplace_back(valueOf(*character) * (isUp ? 1 : -1), character);
  std::ranges::stable_sort(sorted, {}, [](const auto& entry) { return entry.first; });
  std::ranges::transform(sorted, charlist_.begin(), [](const auto& entry) { return entry.second; });
}

// The index of the first character with a try left for the secret quest, or -1 if nobody has one.
int32_t UICharSeletePopup::FirstWithTries() const {
  const auto found =
      std::ranges::find_if(charlist_, [](const auto& who) { return who->SecretQuestCount > 0; });
  return found == charlist_.end() ? -1 : static_cast<int32_t>(found - charlist_.begin());
}

int32_t UICharSeletePopup::FirstChoice() const {
  if (charlist_.empty()) return -1;
  if (type_ == FACILITY || type_ == USE_CHAR_GRADE_UP_ITEM) return 0;
  // For the arena, whoever already holds the selected place is chosen first. A negative place is
  // read as an empty one with UID 0, and so falls through to the choices below.
  if (const auto& team = account().TeamcharList; type_ == ARENA && arenaSelectSlotIdx_ < std::ssize(team)) {
    const int64_t there = arenaSelectSlotIdx_ < 0 ? 0 : team[static_cast<size_t>(arenaSelectSlotIdx_)];
    const auto found = std::ranges::find(charlist_, there, [](const auto& who) { return who->CUID; });
    if (there != 0 && found != charlist_.end()) return static_cast<int32_t>(found - charlist_.begin());
  }
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  const int32_t before = lobby ? lobby->JoinCharSeleteIndex : -1;  // whom a look at the character interrupted
  // The remembered index may stem from a longer list, so it counts only while it lies within this
  // one.
  if (before >= 0 && before < std::ssize(charlist_)) return before;
  return type_ == SECRET_QUEST ? FirstWithTries() : 0;
}

Shared<CharData> UICharSeletePopup::Chosen() const {
  // Null for -1 and for an index past the end, so callers must check before they use it.
  const bool isThere = seleteindex_ >= 0 && seleteindex_ < std::ssize(charlist_);
  return isThere ? charlist_[static_cast<size_t>(seleteindex_)] : nullptr;
}

void UICharSeletePopup::SetSeleteIndex(int32_t index) {
  seleteindex_ = index;
  // Passing true refreshes the cells too, since the mark of the chosen one has to move.
  Renewal(true);
}

void UICharSeletePopup::OnSecretTriesBack(int32_t index) {
  // Copies and sorts the list again before choosing, so the index refers to the new order.
  SetAllChar();
  SetSeleteIndex(index);
}

void UICharSeletePopup::SortAnew() {
  Sort();
  // After sorting, the old index names somebody else. An empty list gets -1, the secret quest goes
  // through FirstChoice, and other purposes take the first entry.
  SetSeleteIndex(charlist_.empty() ? -1 : type_ == SECRET_QUEST ? FirstChoice() : 0);
}

void UICharSeletePopup::OnClick_SortBtn() {
  using enum eCharSortType;
  // Steps round in a circle: Get, Level, MainStat and back to Get.
  sortType_ = sortType_ == Get ? Level : sortType_ == Level ? MainStat : Get;
  SortAnew();
}

void UICharSeletePopup::OnClick_OrdrtBtn() {
  using enum eCharSortOrder;
  sortOrder_ = sortOrder_ == SortOrder_Up ? SortOrder_Down : SortOrder_Up;
  SortAnew();
}

// --- The lists

void UICharSeletePopup::UpdateCharListSlot(int32_t index, SceneObject* cell) {
  auto* character = cell->getInChildren<UICharListSlot>();  // small ones lie in a cell of their own
  if (!character) return;
  using enum UICharListSlot::ePos;
  // Must precede UpdateSlot, which asks the host behind ParentGO for the chosen index to set the
  // cell's mark.
  character->ParentGO = object();
  character->UpdateSlot(type_ == ARENA          ? SeleteArenaPopup
                        : type_ == SECRET_QUEST ? SecretQuest
                                                : SeletePopup,
                        index,
                        index >= 0 && index < GetCharElementCount()
                            ? charlist_[static_cast<size_t>(index)]->TableData
                            : nullptr);
}

bool UICharSeletePopup::OnToggleAlignment(int32_t nSelect, SelectEvent type) {
  if (!layouts_.Choose(nSelect, type)) return false;
  // The other list has its own scroll position, so the chosen character has to be brought into
  // view again.
  BringIntoView();
  return true;
}

void UICharSeletePopup::BringIntoView() {
  constexpr int32_t kSmallRows = 2;
  FList* list = layouts_.Shown();
  // Applies to the secret quest alone and needs a choice. Large cells stand in 1 row and small
  // ones in 2, which the list needs to find the column.
  if (type_ == SECRET_QUEST && list && seleteindex_ >= 0)
    list->OnlyHorizontalSetFocus(seleteindex_, layouts_.IsLarge() ? 1 : kSmallRows, true);
}

// --- What it shows

void UICharSeletePopup::ShowWidgets() {
  constexpr int32_t kUpToGrade = 3271;
  setActive(kCharInfoBtn, IsFor(STAGE));
  setActive(kFacilitySelectDescLb, IsFor(FACILITY));
  setActive(kArenaSelectBtn, IsFor(ARENA));
  Utility::SetActive(kSecretObj, IsFor(SECRET_QUEST));
  Utility::SetActive(kSeleteBtn, !IsFor(ARENA) && !IsFor(SECRET_QUEST));
  Utility::SetActive(kCombatPowerObj, IsFor(STAGE) || IsFor(ARENA) || IsFor(SECRET_QUEST));
  Utility::SetActive(kCharListNoneObj, charlist_.empty());
  const bool isForGrade = IsFor(USE_CHAR_GRADE_UP_ITEM);
  setActive(SprGradeIcon, isForGrade);
  setActive(LbUseCharGradeUpItem, isForGrade);
  // The other purposes have no opener to rise above, so an earlier raise is undone.
  if (!isForGrade) return StandAbove(nullptr);
  const int32_t grade = onBoard<EParamType::GradeUpValue>().value_or(0);
  if (SprGradeIcon) SprGradeIcon->setSpriteName(fillIn("grade_{0:D2}", grade));
  FLocalizeString::SetLabel(LbUseCharGradeUpItem, kUpToGrade, grade);
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  StandAbove(lobby ? lobby->GetActiveUI("ItemInfoPopup") : nullptr);
}

// The popup of a thing lies above others, and stays open while somebody is chosen for it.
void UICharSeletePopup::StandAbove(const FComponent* opener) {
  constexpr int32_t kGap = 10;
  // The present raise is subtracted first, so repeated calls don't add up. With a depth of 20 and
  // an opener at 25, the rise is 25 + 10 - 20 = 15; a second call again finds 35 - 15 = 20 and the
  // same rise. An opener at 5 would give -5, which is cut to 0.
  const int32_t usual = GetPanelDepth() - raised_;
  const int32_t rise = opener ? std::max(opener->GetPanelDepth() + kGap - usual, 0) : 0;
  // Shifts all panels by the same amount, which keeps their order among themselves.
  for (Panel* panel : object()->getAllInChildren<Panel>()) panel->setDepth(panel->depth() - raised_ + rise);
  raised_ = rise;
}

void UICharSeletePopup::Renewal(bool bChildren) {
  constexpr int32_t kByTime = 1250, kByLevel = 1247;
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kOrderLabel, sortType_ == eCharSortType::Get     ? kByTime
                                         : sortType_ == eCharSortType::Level ? kByLevel
                                                                             : toNumber(eTEXTID::STAT_POWER));
  if (kOrderSpr)
    kOrderSpr->setSpriteName(sortOrder_ == eCharSortOrder::SortOrder_Up ? "ico_Filter1" : "ico_Filter2");
  // Without children only the labels and the button below are redrawn, and the lists stay where
  // they are.
  if (bChildren) {
    layouts_.Refresh();
    BringIntoView();
  }
  const auto chosen = Chosen();
  FLocalizeString::SetLabel(kCombatPowerLb, chosen ? GameSupport::GetCombatPowerString(
                                                         *chosen, eWeaponSlot::MAIN, eContentsPosKind::NONE_)
                                                   : std::string("0"));
  if (type_ == ARENA) ShowTeamButton();
  if (type_ == SECRET_QUEST) ShowQuestCost();
}

void UICharSeletePopup::ShowTeamButton() {
  constexpr Color kRed{0.86f, 0.26f, 0.34f}, kAccent{0.29f, 0.45f, 0.96f};
  const auto chosen = Chosen();
  const auto& team = account().TeamcharList;
  // A negative place turns into a huge unsigned number, so the comparison with the team's size
  // rejects it as well.
  const auto place = static_cast<size_t>(arenaSelectSlotIdx_);
  // The button takes the character out only if the chosen one holds this very place; being
  // elsewhere in the team still offers to assign.
  const bool isThere = chosen && place < team.size() && team[place] == chosen->CUID;
  FLocalizeString::SetLabel(kArenaSelectLb, isThere ? eTEXTID::TAKE_OUT : eTEXTID::ASSIGN);
  if (Sprite* face = kArenaSelectBtn ? kArenaSelectBtn->get<Sprite>() : nullptr)
    face->setColor(isThere ? kRed : kAccent);
}

void UICharSeletePopup::ShowQuestCost() {
  const auto* stage = Rows().FindStage(onBoard<EParamType::StageID>().value_or(0));
  const int32_t cost = stage ? stage->Ticket : 0;
  // An unknown stage costs 0 yet never counts as affordable, so its 0 appears in the red text.
  const bool isEnough = stage && account().UserData->IsGoods(eGOODSTYPE::AP, cost);
  FLocalizeString::SetLabel(kSecretApLabel, isEnough ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                            cost);
}
