/*
 * Runs the friend popup with its three pages: friends, finding somebody, and requests from others.
 * Choosing a tab sets page_ and calls Renewal, which shows that page's parts and updates its
 * lists. The rows are read straight from the account's CommunityData through the callbacks that
 * Connect sets up, so the popup keeps no copy of the users. Friend points are given and taken on
 * the first page, where onPhysicsStep keeps the waiting time current.
 */
#include "lobby/missions/friends/UIFriendPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/missions/friends/UIFriendListSlot.h"
#include "lobby/missions/friends/friend_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/friends.h"
#include "requests/friends.h"
#include "rules/friends.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIFriendPopup)
SCREEN_LAYOUT(UIFriendPopup, {.depth = 300,
                              .scenes = {"Lobby"},
                              .values = {{"Type", "Popup"}},
                              .rows = {{"_FriendListInstance", "UIFriendDetailListSlot"},
                                       {"_FriendPushListInstance", "UIFriendListSlot"},
                                       {"_FriendWaitingListInstance", "UIFriendListSlot"},
                                       {"_FriendApplyListInstance", "UIFriendDetailListSlot"}},
                              .tabs = {{"kFriendTab", {.buttons = {"Friends", "Find", "Requests"}}}}})

static constexpr float kGiveTimeRefresh = 0.5f;
static constexpr int32_t kGiveToAll = 1525;

// --- The pages

template <class Row, class... Mode>
void UIFriendPopup::Connect(FList* list, Users CommunityData::*users, Mode... mode) {
  // Binds a list to one of the user lists in CommunityData. The member pointer is resolved through
  // account() at each call, so the callbacks follow the data when it is replaced.
  if (!list) return;
  list->EventGetItemCount = Callback<int32_t()>(
      this, [users] { return static_cast<int32_t>(((*account().CommunityData).*users).size()); });
  list->EventUpdate = Callback<void(int32_t, SceneObject*)>(this, [=, this](int32_t index, SceneObject* row) {
    const Users& shown = (*account().CommunityData).*users;
    auto* slot = row->get<Row>();
    // Checked against the present size, as the list of users may have become shorter since the row
    // was asked for.
    if (!slot || index < 0 || index >= std::ssize(shown)) return;
    slot->ParentGO = object();
    slot->UpdateSlot(shown[static_cast<size_t>(index)], mode...);
  });
  list->InitBottomFixing();
}

void UIFriendPopup::onCreated() {
  Super::onCreated();
  if (kFriendTab) kFriendTab->EventCallBack = {this, &UIFriendPopup::OnFriendTabSelect};
  // Names for the bare flags that Connect passes on to UpdateSlot, where the row's type decides
  // what they mean.
  constexpr bool kIsFriend = true, kCanBeAsked = true, kHasNoButton = true;
  Connect<UIFriendDetailListSlot>(FriendListInstance, &CommunityData::FriendList, kIsFriend);
  Connect<UIFriendDetailListSlot>(FriendApplyListInstance, &CommunityData::FriendAskFromUserList, !kIsFriend);
  Connect<UIFriendListSlot>(FriendPushListInstance, &CommunityData::FriendSuggestList, kCanBeAsked,
                            !kHasNoButton);
  Connect<UIFriendListSlot>(FriendWaitingListInstance, &CommunityData::FriendToAskList, !kCanBeAsked,
                            !kHasNoButton);
}

void UIFriendPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIFriendPopup::InitComponent() {
  constexpr int32_t kSearchHint = 1531;
  // Choosing the tab by code runs OnFriendTabSelect, so the popup opens on the list of friends
  // whichever page was shown last.
  if (kFriendTab) kFriendTab->SetTab(toNumber(eFriendTabType::FriendListTab), SelectEvent::Code);
  if (kSerachUUIDLb) kSerachUUIDLb->setHint(FLocalizeString::Instance()->GetText(kSearchHint));
}

bool UIFriendPopup::OnFriendTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return false;
  // Works because the tab's buttons stand in the order of eFriendTabType; a new button needs its
  // value at the same place.
  page_ = static_cast<eFriendTabType>(nSelect);
  // Has to be set before Renewal, which reads it through ShowUsers and clears it at the end.
  isPageNew_ = true;
  if (page_ == eFriendTabType::FriendAddTab && kSerachUUIDLb) kSerachUUIDLb->set("");
  Renewal(true);
  return true;
}

void UIFriendPopup::ShowUsers(FList* list, Label* none, const Users& users) {
  setActive(none, users.empty());
  if (!list) return;
  // On a page that is already open the focus is saved before the update and restored after it, so
  // new data does not throw the player back. A newly chosen page skips both and does not take up
  // an old focus.
  if (!isPageNew_) list->SaveCurrentFocus();
  list->UpdateList();
  if (!isPageNew_) list->LoadSavedFocus();
}

// The count is first put into a text of its own and then set beside the limit, as with 12 friends
// of at most 50.
static void showCount(Label* label, size_t count, int32_t limit) {
  FLocalizeString::SetLabel(label, eTEXTID::DONE_OF_TEXT,
                            FLocalizeString::Instance()->GetText(eTEXTID::COUNT_TEXT_COLOR, count), limit);
}

void UIFriendPopup::Renewal(bool bChildren) {
  using enum eFriendTabType;
  constexpr int32_t kOwnId = 1540;
  Super::Renewal(bChildren);
  const GameConfig& config = CurrentGameConfig();
  // Parts of the other pages are switched off in the same pass, so the page left behind needs no
  // cleaning up.
  for (SceneObject* part : {kFriendListObj.get(), kFirendListBottomObjs.get()})
    Utility::SetActive(part, page_ == FriendListTab);
  for (SceneObject* part : {kFriendAddObj.get(), kFriendAddBottomObjs.get()})
    Utility::SetActive(part, page_ == FriendAddTab);
  for (SceneObject* part : {kFriendApplyObj.get(), kFriendApplyBottomObjs.get()})
    Utility::SetActive(part, page_ == FriendApplyTab);

  if (page_ == FriendListTab) {
    ShowFriends();
  } else if (page_ == FriendAddTab) {
    ShowUsers(FriendPushListInstance, kNoneSearchFriendLb, account().CommunityData->FriendSuggestList);
    ShowUsers(FriendWaitingListInstance, kNoneRecommendFriendLb, account().CommunityData->FriendToAskList);
    showCount(kWaitingCountLb, account().CommunityData->FriendToAskList.size(), config.FriendAskMaxNumber);
    FLocalizeString::SetLabel(kMyUUIDLb, kOwnId, account().UserData->UUID);
    // Hidden while the number is 0, which means that no server has given one yet.
    setActive(kMyUUIDLb, account().UserData->UUID != 0);  // servers give it
  } else {
    ShowUsers(FriendApplyListInstance, kNoneApplyFriendLb, account().CommunityData->FriendAskFromUserList);
    showCount(kApplyCountLb, account().CommunityData->FriendAskFromUserList.size(),
              config.FriendReadyMaxNumber);
  }
  // From here on a Renewal counts as a refresh of the same page, until a tab is chosen again.
  isPageNew_ = false;
}

void UIFriendPopup::ShowFriends() {
  const GameConfig& config = CurrentGameConfig();
  // A reference on purpose: the rows look up the account's own list by index, so sorting a copy
  // would not change what they show.
  Users& friends = account().CommunityData->FriendList;
  // Puts those who were here last at the top; friends with the same time keep their order. It must
  // come before ShowUsers, which updates the rows.
  std::ranges::stable_sort(friends, std::greater(), &FriendUserData::LastConnectTime);
  ShowUsers(FriendListInstance, kNoneFriendListLb, friends);
  showCount(kFriendCountLb, friends.size(), config.FriendAddMaxNumber);
  if (kFriendPointUnit)
    kFriendPointUnit->InitGoodsUnitNowMax(eGOODSTYPE::FRIENDPOINT,
                                          account().UserData->GetGoods(eGOODSTYPE::FRIENDPOINT),
                                          config.LimitMaxFriendPoint);
  ShowGiveButton();
  ShowTakeButton();
}

// --- Friend points

void UIFriendPopup::ShowGiveButton() {
  const bool canGive = account().UserData->NextFrientPointGiveTime < GameSupport::GetCurrentServerTime();
  isGiveTimeRunning_ = !canGive;
  // Makes the counter full, so the next onPhysicsStep writes the waiting time at once instead of
  // up to half a second later.
  sinceGiveTime_ = kGiveTimeRefresh;
  if (kFriendAllGivePointBtn) kFriendAllGivePointBtn->setEnabled(canGive);
  // While the player has to wait, the label is left to onPhysicsStep, which adds the remaining
  // time.
  if (canGive) FLocalizeString::SetLabel(kFriendGiveTimeLb, kGiveToAll);
}

void UIFriendPopup::ShowTakeButton() {
  const bool canTake = GameSupport::GetFriendPointTakeCheck();
  if (kFriendAllGetPointBtn) kFriendAllGetPointBtn->setEnabled(canTake);
}

void UIFriendPopup::onPhysicsStep() {
  sinceGiveTime_ += time::delta();
  if (sinceGiveTime_ < kGiveTimeRefresh) return;
  // Reset before the page is checked, so other pages also do this check just twice a second.
  sinceGiveTime_ = 0;
  if (page_ != eFriendTabType::FriendListTab || !isGiveTimeRunning_) return;
  FLocalizeString::SetLabel(kFriendGiveTimeLb, "{0}\n{1}", FLocalizeString::Instance()->GetText(kGiveToAll),
                            GameSupport::GetRemainTimeString(account().UserData->NextFrientPointGiveTime,
                                                             GameSupport::GetCurrentServerTime()));
}

void UIFriendPopup::OnClick_AllGiveBtn() {
  constexpr int32_t kQuestion = 3191;
  const size_t count = account().CommunityData->FriendList.size();
  // Without friends there is nobody to give to, so a toast replaces the question.
  if (count == 0) return MessageToastPopup::Show(eTEXTID::NO_FRIENDS);
  MessagePopup::OKCANCEL(
      eTEXTID::TITLE_NOTICE,
      FLocalizeString::Instance()->GetText(kQuestion, count, CurrentGameConfig().FriendSendFPCoolHour),
      {this, &UIFriendPopup::OnFriendGiveOK});
}

void UIFriendPopup::OnFriendGiveOK() {
  Send_ReqFriendPointGive({this, &UIFriendPopup::OnAckFriendPointGive});
}

void UIFriendPopup::OnAckFriendPointGive(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kGiven = 3188;
  if (result != 0) return;
  MessageToastPopup::Show(
      FLocalizeString::Instance()->GetText(kGiven, account().CommunityData->FriendList.size()));
  // Goes through ShowFriends to ShowGiveButton, which reads the next giving time again and locks
  // the button if that lies ahead.
  Renewal(true);
}

void UIFriendPopup::OnClick_AllConfirmBtn() {
  Requests::Uids givers;
  // Gathers the friends whose points are waiting, so one request covers them together; a row's own
  // button passes a single UUID to the same TakePoints.
  for (const auto& user : account().CommunityData->FriendList)
    if (user->FriendPointTakeFlag) givers.push_back(user->UUID);
  // Nobody has points to take, so no request is sent and the button is merely brought up to date.
  if (givers.empty()) return ShowTakeButton();
  FriendWays::TakePoints(givers);
}

void UIFriendPopup::OnClick_FriendShopBtn() {
  constexpr int32_t kFriendPointStore = 4;
  OnClickClose();
  // Set before the panel changes, so the wanted tab is already on the board when the store opens.
  UIValue::Instance()->SetValue<EParamType::StoreTab>(kFriendPointStore);
  LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::STORE, false);
}

// --- Finding somebody

void UIFriendPopup::OnClick_SearchBtn() {
  constexpr int32_t kNothingTyped = 3179;
  // A missing input field is treated like an empty one and ends in the same message.
  const std::string text = kSerachUUIDLb ? kSerachUUIDLb->value() : "";
  if (text.empty()) return MessageToastPopup::Show(kNothingTyped);
  const auto uuid = parseInt64(text);
  // The parsed number is turned back into text, so the search gets a plain number and not what was
  // typed. Text that is no number, or a negative one, starts no search.
  if (uuid && *uuid >= 0) GameSupport::ShowFriendPopupWithSerachFriendList(toText(*uuid), false);
}

void UIFriendPopup::OnClick_ResetBtn() { GameSupport::ShowFriendPopupWithSerachFriendList("", true); }
