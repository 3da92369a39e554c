/*
 * Picks who stands at one place of the tower's team, from the account's own characters or from
 * those of friends. On opening, the place is read from UIValue and decides which tab is selected;
 * the tab fills listed_, and the selection is an index into it. Friends' characters are drawn in
 * one row per friend, yet numbered through as in listed_. OnBtnSelect works out the changed team,
 * keeps the lent part on the account and sends the own part, unless a friend's character left that
 * unchanged.
 */
#include "lobby/arena/tower/UIArenaCharSelectPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/arena.h"
#include "rules/arena_teams.h"
#include "rules/combat_stats.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaTowerSelectFriendCharSlot)
REGISTER_CLASS(UIArenaCharSelectPopup)

static bool isSomebody(const Shared<TeamCharData>& member) {
  // A null entry, missing CharData and a TableID of 0 all count as an empty place. Drawing and
  // numbering share this test, so that cells and row offsets skip the same entries.
  return member && member->CharData && member->CharData->TableID != 0;
}

// --- A friend

void UIArenaTowerSelectFriendCharSlot::UpdateSlot(int32_t first, const TeamData& team,
                                                  int32_t selectedFriendCharIndex, int32_t selectCharIndex) {
  if (TexUserMark) TexUserMark->setTexture(GameSupport::GetUserMarkIconTexture(team.UserMark));
  FLocalizeString::SetLabel(LbRank, eTEXTID::RANK_TXT_NOW_LV, team.UserLv);
  FLocalizeString::SetLabel(LbName, team.UserNickName);
  constexpr int32_t kId = 1255;
  FLocalizeString::SetLabel(LbId, kId, team.UUID);
  for (size_t i = 0; i < ListCharSlot.size(); ++i) {
    UIUserCharListSlot* cell = ListCharSlot[i];
    // Cells past the team's end or at an empty place are hidden and use up no number: with `first`
    // 4 and the second of three places empty, the two cells shown get 4 and 5.
    const bool isThere = i < team.charlist.size() && isSomebody(team.charlist[i]);
    if (!cell) continue;
    cell->SetActive(isThere);
    if (!isThere) continue;
    cell->ParentGO = object();
    cell->CharSelectFlag = eCharSelectFlag::ARENATOWER;
    cell->UpdateArenaTowerFriendCharSlot(first, team.charlist[i]->CharData, first == selectedFriendCharIndex,
                                         selectCharIndex);
    ++first;
  }
}

// --- Opening

void UIArenaCharSelectPopup::onCreated() {
  Super::onCreated();
  if (TabType) TabType->EventCallBack = {this, &UIArenaCharSelectPopup::OnTabType};
  if (FListChar) {
    FListChar->EventUpdate = {this, &UIArenaCharSelectPopup::UpdateCharListSlot};
    FListChar->EventGetItemCount = {this, &UIArenaCharSelectPopup::GetCharListCount};
  }
  if (FListFriendChar) {
    FListFriendChar->EventUpdate = {this, &UIArenaCharSelectPopup::UpdateFriendCharListSlot};
    FListFriendChar->EventGetItemCount = {this, &UIArenaCharSelectPopup::GetFriendCharListCount};
  }
}

void UIArenaCharSelectPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIArenaCharSelectPopup::InitComponent() {
  constexpr int32_t kOwn = 0, kFriends = 1;
  const std::vector<int64_t> team = GameSupport::GetArenaTowerTeamCharList();
  const int32_t place = UIValue::Instance()->GetValue<EParamType::ArenaTowerTeamCharSlot>().value_or(0);
  // A place outside the team is pulled to its nearest end: with three places, 5 becomes 2 and -1
  // becomes 0. The lookup below therefore stays within the team, which must have at least one
  // place.
  place_ = std::clamp(place, 0, static_cast<int32_t>(team.size()) - 1);
  member_ = team[static_cast<size_t>(place_)];
  int64_t lent = 0;
  account().ArenaTowerFriendContainer->TryGetValue(place_, lent);
  // Opens the tab on which the present member can be found: the friends' one if a lent character
  // stands here, otherwise the account's own, also for an empty place.
  if (TabType) TabType->SetTab(lent > 0 ? kFriends : kOwn, SelectEvent::Code);
}

bool UIArenaCharSelectPopup::OnTabType(int32_t nSelect, SelectEvent type) {
  // Enable events are turned away before any state changes, so the list and the selection outlast
  // them.
  if (type == SelectEvent::Enable) return false;
  isForFriends_ = nSelect == 1;
  // An index means nothing in another list, so the old selection goes before listed_ is replaced.
  // Once the new list is drawn, SelectChar picks the present member, or nobody if that list lacks
  // it.
  selected_ = -1;
  listed_ = account().GetArenaTowerCharList(!isForFriends_, isForFriends_);
  setActive(FListChar, !isForFriends_);
  setActive(FListFriendChar, isForFriends_);
  setActive(LbEmpty, isForFriends_ && listed_.empty());
  if (OpenList()) OpenList()->UpdateList();
  SelectChar(CurrentMember());
  return true;
}

int32_t UIArenaCharSelectPopup::CurrentMember() const {
  // An empty place has member_ 0, which is ruled out separately so that it cannot match a listed
  // CUID of 0.
  const auto found = std::ranges::find(listed_, member_, [](const auto& who) { return who->CUID; });
  return member_ == 0 || found == listed_.end() ? -1 : static_cast<int32_t>(found - listed_.begin());
}

// --- The lists

void UIArenaCharSelectPopup::UpdateCharListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UICharListSlot>();
  if (!slot || index < 0 || index >= GetCharListCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(UICharListSlot::ePos::SeleteArenaTowerPopup, index, listed_[static_cast<size_t>(index)],
                   selected_, true);
}

int32_t UIArenaCharSelectPopup::GetFriendCharListCount() {
  return static_cast<int32_t>(account().TowerFriendTeamData.size());
}

void UIArenaCharSelectPopup::UpdateFriendCharListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIArenaTowerSelectFriendCharSlot>();
  if (!slot || index < 0 || index >= GetFriendCharListCount()) return;
  const auto team = account().TowerFriendTeamData.begin() + index;
  int32_t first = 0;
  // Adds up the characters of the friends above, which gives the number of this row's first cell.
  // With friends who have 3, 2 and 3 characters, the third row starts at 5. This holds only while
  // listed_ keeps the same characters in the same order as TowerFriendTeamData.
  for (auto before = account().TowerFriendTeamData.begin(); before != team; ++before)
    first += static_cast<int32_t>(std::ranges::count_if((*before)->charlist, isSomebody));
  slot->ParentGO = object();
  slot->UpdateSlot(first, **team, CurrentMember(), selected_);
}

void UIArenaCharSelectPopup::SelectChar(int32_t index) {
  // An index outside the open list, -1 included, clears the selection. The button then reads
  // ASSIGN and the combat power is hidden; TAKE_OUT appears only for the character who already
  // stands at this place.
  const bool isThere = index >= 0 && index < GetCharListCount();
  selected_ = isThere ? index : -1;
  if (OpenList()) OpenList()->RefreshNotMove();
  FLocalizeString::SetLabel(LbSelectBtn,
                            isThere && index == CurrentMember() ? eTEXTID::TAKE_OUT : eTEXTID::ASSIGN);
  Utility::SetActive(CombatPowerObj, isThere);
  FLocalizeString::SetLabel(LbCombatPower, isThere ? GameSupport::GetCombatPowerString(
                                                         *listed_[static_cast<size_t>(index)],
                                                         eWeaponSlot::MAIN, eContentsPosKind::ARENA_TOWER)
                                                   : std::string());
}

// --- The choice

// Borrowed characters live on this device alone, so a server only hears of changes to the account's own ones.
void UIArenaCharSelectPopup::OnBtnSelect() {
  constexpr int32_t kOneIsLent = 1626;
  if (selected_ < 0) return;
  GameSupport::TowerTeam now{account().TowercharList, *account().ArenaTowerFriendContainer};
  // The team is brought to full length before the change, so that the comparison with chosen->own
  // below is not upset by missing places.
  now.own.resize(GameSupport::kArenaTeamSize);
  const auto chosen = GameSupport::ArenaTowerCharChange(now, listed_[static_cast<size_t>(selected_)]->CUID,
                                                        place_, isForFriends_);
  // No result means that the change is refused: the player gets a message, and neither the lent
  // characters nor the team are touched.
  if (!chosen) return MessageToastPopup::Show(kOneIsLent);
  *account().ArenaTowerFriendContainer = chosen->lent;
  // If the own team stays the same there is nothing to send, so the reply handler is called
  // directly with result 0, which renews the panels and closes the popup as after a real answer.
  if (isForFriends_ && chosen->own == now.own) return OnReqSetArenaTowerTeam(0, nullptr);
  Send_ReqSetArenaTowerTeam(chosen->own, static_cast<uint32_t>(account().UserData->ArenaTowerCardFormationID),
                            {this, &UIArenaCharSelectPopup::OnReqSetArenaTowerTeam});
}

void UIArenaCharSelectPopup::OnReqSetArenaTowerTeam(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // Both panels redraw the team in their Renewal, so they are renewed before the popup goes. A
  // failed request leaves the popup open for another try.
  for (const char* screen : {"ArenaTowerMainPanel", "ArenaTowerStagePanel"})
    LobbyUIManager::Instance()->Renewal(screen);
  OnClickClose();
}
