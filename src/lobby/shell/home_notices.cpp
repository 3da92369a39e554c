// The notice board of the home panel: what can be done now, the account's boosts, and the jobs that run.

#include "core/FLocalizeString.h"
#include "lobby/facility/UIMainNoticeFacilityListSlot.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/notice_rows.h"
#include "state/GameInfo.h"

// These numbers are places in the array of lists in OnTabkNoticeSelect, where 1 is the list of
// boosts. Both must change together.
enum { kNotices = 0, kRunningJobs = 2 };  // tabs

void UIMainPanel::ConnectNotices() {
  if (kNoticeTab) kNoticeTab->EventCallBack = {this, &UIMainPanel::OnTabkNoticeSelect};
  // The lists ask for their rows and their number through these callbacks, so they must be
  // connected before UpdateList can fill anything. A list that the layout lacks is skipped.
  const auto connect = [this](FList* list, auto update, auto count) {
    if (!list) return;
    list->EventUpdate = {this, update};
    list->EventGetItemCount = {this, count};
  };
  connect(NoticeBaseListInstance, &UIMainPanel::UpdateNoticeBaseListSlot,
          &UIMainPanel::GetNoticeBaseElementCount);
  connect(NoticeBuffListInstance, &UIMainPanel::UpdateNoticeBuffListSlot,
          &UIMainPanel::GetNoticeBuffElementCount);
  connect(NoticeFacilityListInstance, &UIMainPanel::UpdateNoticeFacilityListSlot,
          &UIMainPanel::GetNoticeFacilityElementCount);
}

// --- Open and closed

void UIMainPanel::OnClick_NoticeBtn() {
  // Clicks during an animation are ignored, so that the board doesn't turn round halfway.
  if (IsPlayAnimtion()) return;
  StopCoroutineAni();
  if (bnoticeopen_)
    HideNotice();
  else
    ShowNotice();
}

void UIMainPanel::ShowNotice() {
  // The board takes over from an open facility menu: one queue holds both animations, and the
  // menu's mark goes off.
  if (kFacility && kFacility->activeSelf()) {
    restart("animations", PlayAnimQue(nullptr, kNoticeIn, kFacilityOut));
    ShowMenuMark(false);
  } else {
    PlayAnimtion(kNoticeIn);
  }
  bnoticeopen_ = true;
}

void UIMainPanel::HideNotice() {
  PlayAnimtion(kNoticeOut);
  // Set as soon as the animation starts, so the flag tells where the board is heading and not what
  // is on screen yet.
  bnoticeopen_ = false;
}

// The tab that the board opens with on arrival; none when there is nothing to tell.
static std::optional<int32_t> tabOnArrival() {
  const NotificationManager* notices = NotificationManager::Instance();
  // A finished job goes before notices: with one job done and two notices, the board opens with
  // the tab of the jobs.
  if (notices && notices->IsFailityComplete) return kRunningJobs;
  if (notices && !notices->NoticeBaseList.empty()) return kNotices;
  return std::nullopt;
}

void UIMainPanel::OnUIOpen() {
  Super::OnUIOpen();
  const std::optional<int32_t> tab = tabOnArrival();
  const bool opens = tab.has_value();
  // The tab is set before the test below, so that a board that is already open changes to it as
  // well.
  if (opens && kNoticeTab) kNoticeTab->SetTab(*tab, SelectEvent::Code);
  if (opens == bnoticeopen_) return;
  const auto change = opens ? &UIMainPanel::ShowNotice : &UIMainPanel::HideNotice;
  // An earlier change that still waits is dropped, so that a delayed show and a delayed hide don't
  // follow each other.
  cancelLater(&UIMainPanel::ShowNotice);
  cancelLater(&UIMainPanel::HideNotice);
  // The panel's own opening animation has to end first. If it takes 1 second, the board moves
  // after 1.2.
  if (IsPlayAnimtion(kShow))
    callLater(change, GetOpenAniTime() + 0.2f);
  else
    (this->*change)();
}

// --- Tabs and lists

bool UIMainPanel::OnTabkNoticeSelect(int32_t nSelect, SelectEvent) {
  constexpr int32_t kNothing = 1596;
  const std::array<FList*, 3> lists = {NoticeBaseListInstance, NoticeBuffListInstance,
                                       NoticeFacilityListInstance};
  // A number without a list leaves the board as it is, but the tab is still accepted.
  if (nSelect < 0 || nSelect >= std::ssize(lists)) return true;
  const auto chosen = static_cast<size_t>(nSelect);
  for (size_t i = 0; i < lists.size(); ++i) setActive(lists[i], i == chosen);
  // A list that is missing counts as empty and shows the label too.
  const bool isEmpty = !lists[chosen] || lists[chosen]->TotalItemCount() < 1;
  setActive(kNoneLabel, isEmpty);
  if (isEmpty) FLocalizeString::SetLabel(kNoneLabel, kNothing);
  return true;
}

// Favour boosts work while the character that they belong to stands in the lobby.
static bool standsInLobby(const BuffEffectData& boost) {
  const auto& places = account().UserData->ArrLobbyBgCharUid;
  // The places hold character UIDs, and 0 or less stands for a place without a character.
  return std::any_of(places.begin(), places.end(), [&](int64_t uid) {
    const auto character = uid > 0 ? account().GetCharData(uid) : nullptr;
    return character && character->TableData && character->TableData->PreferenceBuff == boost.BuffTableID;
  });
}

void UIMainPanel::UpdateNoticeLists() {
  enum { kOfAccount = 0, kOfFavour = 1 };
  // Both vectors are built anew before the lists are updated, because the callbacks for boosts
  // read them. An update in between would show half of them.
  userBuffEffectList_.clear();
  favorBuffEffectList_.clear();
  for (const auto& boost : account().UserBuffEffectData->BuffEffectDataList) {
    // A boost without a row gets -1, which fits neither kind, and is left out.
    const int32_t use = boost->TableData ? boost->TableData->UseType : -1;
    if (use == kOfAccount) userBuffEffectList_.push_back(boost);
    if (use == kOfFavour && standsInLobby(*boost)) favorBuffEffectList_.push_back(boost);
  }
  for (FList* list :
       {NoticeBaseListInstance.get(), NoticeFacilityListInstance.get(), NoticeBuffListInstance.get()})
    if (list) list->UpdateList();
}

// Null for a row past the end.
template <class Item>
static const Item* itemAt(const std::vector<Item>& items, int64_t index) {
  // The index is signed on purpose. Callers subtract the size of a first list from it, and a row
  // of that first list then gives a negative number and null.
  return index >= 0 && index < std::ssize(items) ? &items[static_cast<size_t>(index)] : nullptr;
}

void UIMainPanel::UpdateNoticeBaseListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIMainNoticeListSlot>();
  const NotificationManager* notices = NotificationManager::Instance();
  if (!row || !notices) return;
  row->ParentGO = object();
  const NoticeBaseData* notice = itemAt(notices->NoticeBaseList, index);
  // A row past the end gets an empty notice, so that a reused row doesn't go on showing its old
  // one.
  row->UpdateSlot(index, notice ? *notice : NoticeBaseData());
}
int32_t UIMainPanel::GetNoticeBaseElementCount() {
  const NotificationManager* notices = NotificationManager::Instance();
  return notices ? static_cast<int32_t>(notices->NoticeBaseList.size()) : 0;
}

// Boosts of the account come before those of its characters.
void UIMainPanel::UpdateNoticeBuffListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIMainNoticeBuffListSlot>();
  if (!row) return;
  row->ParentGO = object();
  const auto* boost = itemAt(userBuffEffectList_, index);
  // With 2 boosts of the account and 1 of a character, row 2 is past the first list and becomes
  // place 0 of the second.
  if (!boost) boost = itemAt(favorBuffEffectList_, index - std::ssize(userBuffEffectList_));
  row->UpdateSlot(boost ? *boost : nullptr);
}
int32_t UIMainPanel::GetNoticeBuffElementCount() {
  // Must count the same two vectors that the rows are taken from.
  return static_cast<int32_t>(userBuffEffectList_.size() + favorBuffEffectList_.size());
}

// Facilities come before dispatches.
void UIMainPanel::UpdateNoticeFacilityListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIMainNoticeFacilityListSlot>();
  const NotificationManager* notices = NotificationManager::Instance();
  if (!row || !notices) return;
  row->ParentGO = object();
  // With 3 facilities, row 4 is dispatch 1. Row 1 comes to -2 here, which gives null, and is found
  // among the facilities.
  const auto* dispatch = itemAt(notices->NoticeDispatchList, index - std::ssize(notices->NoticeFailityList));
  if (const auto* facility = itemAt(notices->NoticeFailityList, index))
    row->UpdateSlot(index, *facility);
  else if (dispatch)
    row->UpdateSlot(index, *dispatch);
}
int32_t UIMainPanel::GetNoticeFacilityElementCount() {
  const NotificationManager* notices = NotificationManager::Instance();
  return notices
             ? static_cast<int32_t>(notices->NoticeFailityList.size() + notices->NoticeDispatchList.size())
             : 0;
}
