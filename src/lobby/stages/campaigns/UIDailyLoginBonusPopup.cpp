/*
 * Shows the rewards of a run of login days and lets today's stamp fall. Each Init method collects
 * the rewards, sets stamps_ and calls Begin, which clears what an earlier showing left and starts
 * the stamp routine; only then does it show its board or list, since Begin hides them all.
 * Update30DaysItemSlotList fills the cells of both and remembers today's, which StampToday and
 * onFrame work on. A touch either cuts the routine short or closes the popup.
 */
#include "lobby/stages/campaigns/UIDailyLoginBonusPopup.h"

#include "assets/audio/SoundManager.h"
#include "core/FLocalizeString.h"
#include "core/localize_texture.h"
#include "core/util/scene_objects.h"
#include "engine/ui/clip_player.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/LoginBonuses.h"
#include "lobby/shell/RemotePicture.h"
#include "rules/campaigns.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIDailyLoginBonusPopup)
SCREEN_LAYOUT(UIDailyLoginBonusPopup, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                                       .rows = {{"_30DaysItemSlotList", "UIRewardListSlot"}},
                                       .counts = {{"kBoards", 4}}})

static constexpr const char* kOtherBoards = "LoginBonus_Special";  // where the server has no picture

// --- For the lobby's start

namespace {

// Looks the popup up at each call instead of holding it, so a call that finds no lobby or no popup
// does nothing.
class Bonuses : public LoginBonuses {
  static UIDailyLoginBonusPopup* popup() {
    LobbyUIManager* lobby = LobbyUIManager::Instance();
    return lobby ? lobby->GetUI<UIDailyLoginBonusPopup>("DailyLoginBonusPopup") : nullptr;
  }
  void OpenDailyLoginPopup() override {
    if (auto* board = popup()) board->InitDailyLoginPopup();
  }
  void OpenGuerrillaLoginPopup(int32_t groupId) override {
    if (auto* board = popup()) board->InitGuerrillaLoginPopup(groupId);
  }
  void OpenLoginEventPopup(int32_t index) override {
    if (auto* board = popup()) board->InitLoginEventPopup(index);
  }
};

// Points into the server data at the first banner that fits, or is null. The callers use it at
// once and don't keep it.
const std::string* bannerOf(eBannerType type, int32_t value) {
  for (const auto& banner : account().ServerData->BannerList)
    if (banner->BannerType == toNumber(type) && banner->BannerTypeValue == value) return &banner->UrlImage;
  return nullptr;
}

// The lowest count bits: 3 gives (1 << 3) - 1 = 7, which is days one to three. The clamp is needed
// because a shift by a negative number or by 64 and more is undefined.
uint64_t firstDays(int32_t count) { return (uint64_t{1} << std::clamp(count, 0, 63)) - 1; }

}  // namespace

void DailyLoginBonusPopup::Connect() { LoginBonuses::Use(std::make_unique<Bonuses>()); }

// --- Days in a row

void UIDailyLoginBonusPopup::InitDailyLoginPopup() {
  constexpr size_t kWeek = 7;
  const UserData& user = *account().UserData;
  const auto days =
      Rows().FindAllLoginBonus([&](const auto& day) { return day.LoginGroupID == user.LoginBonusGroupID; });
  // Leaves before Begin, so nothing is opened for a group without rows.
  if (days.empty()) return;
  // Today is found by its LoginCnt, but the cells go by position, so the rows have to come in the
  // order of their days.
  const auto today =
      std::ranges::find_if(days, [&](const auto* day) { return day->LoginCnt == user.LoginBonusGroupCnt; });

  SharedList<RewardData> rewards;
  for (size_t i = 0; i < std::min(days.size(), kWeek); ++i)
    rewards.push_back(GameSupport::GetFirstReward(days[i]->RewardGroupID));
  // Today's bit is set as well: a count of 3 marks cells 0 to 2 as attended. That the newest stamp
  // is still to fall is told by isStamped_, not by these bits.
  stamps_ = firstDays(user.LoginBonusGroupCnt);
  Begin(std::move(rewards), user.LoginBonusGroupCnt,
        today == days.end() ? nullptr : GameSupport::GetFirstReward((*today)->RewardGroupID));
  // A whole week is asked for even if the group has fewer rows; ShowBoard hides the cells that are
  // left over.
  ShowBoard(kWeek);
  if (today != days.end()) ShowPicture((*today)->BGimg);
}

// --- Login missions of the server

void UIDailyLoginBonusPopup::InitGuerrillaLoginPopup(int32_t groupId) {
  SharedList<GuerrillaMissionData> missions;
  GameSupport::GetGuerrillaMissionListWithTimeByGroupId(missions, groupId);
  const auto progress = firstOf(account().GllaMissionList, &GllaMissionData::GroupID, groupId);
  if (missions.empty() || !progress) return;

  SharedList<RewardData> rewards;
  for (const auto& mission : missions)
    rewards.push_back(
        std::make_shared<RewardData>(mission->RewardType, mission->RewardIndex, mission->RewardValue));
  const int32_t today = progress->Count;
  // The count may be 0 or lie beyond the missions found. The board is shown then too, but no
  // reward is named.
  const bool isListed = today > 0 && today <= std::ssize(rewards);
  stamps_ = firstDays(today);
  // Taken out before the call: the order in which arguments are evaluated isn't fixed, so reading
  // the list beside its std::move could find it empty.
  const Shared<RewardData> reward = isListed ? rewards[static_cast<size_t>(today - 1)] : nullptr;
  Begin(std::move(rewards), today, reward);
  ShowBoard(missions.size());
  Utility::SetActive(kDate, true);
  // A second earlier, so that an end at 00:00:00 is given as 23:59:59 of the day before, the last
  // one on which the mission runs.
  FLocalizeString::SetLabel(kDateLabel, GameSupport::GetEndTime(missions.front()->EndDate.addSeconds(-1)));
  if (const std::string* url = bannerOf(eBannerType::GLLA_MISSION_LOGIN, groupId))
    RemotePicture::Show(kloginbonusTex, *url, /*platform=*/true, /*language=*/true);
  else
    ShowPicture(kOtherBoards);
}

// --- Login events

void UIDailyLoginBonusPopup::InitLoginEventPopup(int32_t loginEventInfoIndex) {
  const auto& events = account().UserData->ListLoginEventInfo;
  if (loginEventInfoIndex < 0 || loginEventInfoIndex >= std::ssize(events)) return;
  const UserData::sLoginEventInfo& event = events[static_cast<size_t>(loginEventInfoIndex)];
  const auto* row = Rows().FindLoginEvent(event.TableId);
  SharedList<RewardData> rewards =
      row ? GameSupport::GetRewardsOfGroup(row->RewardGroupID) : SharedList<RewardData>();
  // Days count from 1. An event without a row has an empty list and so ends here too, before
  // anything is shown.
  if (event.LatestRewardDay < 1 || event.LatestRewardDay > std::ssize(rewards)) return;

  // Taken as the server keeps it, a bit for each day from the lowest up. Unlike firstDays it can
  // have gaps, for days that were missed.
  stamps_ = event.RewardInfoFlag;
  const Shared<RewardData> reward = rewards[static_cast<size_t>(event.LatestRewardDay - 1)];
  Begin(std::move(rewards), event.LatestRewardDay, reward);
  Utility::SetActive(ThirtyDaysItemObj, true);
  if (ThirtyDaysItemSlotList) ThirtyDaysItemSlotList->UpdateList();
  if (const std::string* url = bannerOf(eBannerType::LOGIN_EVENT_BG, event.TableId))
    RemotePicture::Show(kloginbonusTex, *url, /*platform=*/false, /*language=*/true);
  else if (kloginbonusTex && !kloginbonusTex->texture())
    ShowPicture(kOtherBoards);
}

// --- All of them

void UIDailyLoginBonusPopup::onCreated() {
  Super::onCreated();
  if (!ThirtyDaysItemSlotList) return;
  ThirtyDaysItemSlotList->EventUpdate = {this, &UIDailyLoginBonusPopup::Update30DaysItemSlotList};
  ThirtyDaysItemSlotList->EventGetItemCount = {this, &UIDailyLoginBonusPopup::Count};
}

void UIDailyLoginBonusPopup::Begin(SharedList<RewardData> rewards, int32_t today,
                                   const Shared<RewardData>& todaysReward) {
  constexpr int32_t kToday = 3040;
  rewards_ = std::move(rewards);
  today_ = today;
  // A cell from the last showing must not get the new stamp; filling the cells sets it again.
  todaysCell_ = nullptr;
  isStamped_ = isClickClose_ = false;
  SetUIActive(true, true);
  for (const Ref<SceneObject>& board : kBoards) Utility::SetActive(board, false);
  Utility::SetActive(ThirtyDaysItemObj, false);
  Utility::SetActive(kDate, false);
  Utility::SetActive(kEFF, false);
  setActive(kloginbonusLabel, false);
  FLocalizeString::SetLabel(
      kloginbonusLabel,
      todaysReward ? FLocalizeString::Instance()->GetText(kToday, GameSupport::GetProductName(*todaysReward))
                   : std::string());
  // Can start before the cells are filled, since the routine waits a second before it needs
  // today's cell. OnClick_BGBtn stops it by the same name.
  restart("stamp", StartDirection());
}

// The smallest one that has room for all of them.
void UIDailyLoginBonusPopup::ShowBoard(size_t days) {
  for (const Ref<SceneObject>& board : kBoards) {
    if (!board) continue;
    const auto cells = board->getAllInChildren<UIRewardListSlot>();
    // If the boards had 7, 10, 14 and 28 cells, 12 days would pass over two and take the third.
    // The last one is taken even when it is too small, and the days beyond its cells aren't shown.
    if (cells.size() < days && board != kBoards.back()) continue;
    board->setActive(true);
    for (size_t i = 0; i < cells.size(); ++i) {
      cells[i]->SetActive(i < rewards_.size());
      if (i < rewards_.size()) Update30DaysItemSlotList(static_cast<int32_t>(i), cells[i]->object());
    }
    return;
  }
}

void UIDailyLoginBonusPopup::Update30DaysItemSlotList(int32_t index, SceneObject* cell) {
  using enum UIRewardListSlot::eDay;
  auto* slot = cell->get<UIRewardListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  // index counts from 0 and today_ from 1, so day 5 is the cell with index 4.
  const bool isToday = index + 1 == today_;
  if (isToday)
    todaysCell_ = slot;
  else if (todaysCell_ == slot)
    todaysCell_ = nullptr;  // the list has moved on
  // Count() keeps index below 30, so the shift stays within the 64 bits.
  const bool isStamped = (stamps_ >> index & 1) != 0;
  // With today_ at 5 and the bits 10011, cells 0, 1 and 4 are attended, 2 and 3 missed, and those
  // from 5 on still to come. The last argument is true only for today's cell, until StampToday has
  // run.
  slot->UpdateSlot(index, rewards_[static_cast<size_t>(index)],
                   isStamped        ? Attended
                   : index < today_ ? Missed
                                    : Coming,
                   isToday && !isStamped_);
}

// In the player's language, where there is such a picture.
void UIDailyLoginBonusPopup::ShowPicture(const std::string& name) {
  if (!kloginbonusTex) return;
  // Whether the picture has a texture tells the loop if a load has worked. One left from before
  // would keep both from being tried.
  RemotePicture::Clear(kloginbonusTex);
  for (const bool isLocalized : {true, false})
    if (!kloginbonusTex->texture())
      GameSupport::LoadLocalizeTexture(kloginbonusTex, "icon", "Icon/LoginBonus/" + name + ".png",
                                       isLocalized);
}

// --- The stamp

Routine UIDailyLoginBonusPopup::StartDirection() {
  constexpr int32_t kStampSound = 16;
  co_await seconds(1);
  PlayUISound(kStampSound);
  StampToday();
  co_await seconds(1);
  setActive(kloginbonusLabel, true);
  co_await seconds(1);
  isClickClose_ = true;
}

void UIDailyLoginBonusPopup::StampToday() {
  // Set even when today's cell isn't there, so that a cell filled later is shown as already
  // stamped and a touch doesn't stamp again.
  isStamped_ = true;
  if (!todaysCell_) return;
  todaysCell_->ShowAttendance(true);
  const Sprite* stamp = todaysCell_->SprAttendance;
  if (auto* fall = stamp ? stamp->get<ClipPlayer>() : nullptr) fall->play(0);
}

void UIDailyLoginBonusPopup::onFrame() {
  Super::onFrame();
  // Asked in each frame, because the cell can move with its list, leave the view or be given to
  // another day.
  const bool isLit = isStamped_ && todaysCell_ && todaysCell_->IsVisible();
  if (isLit && kEFF) {
    const SceneObject& cell = *todaysCell_->object();
    // Scale is relative to the parent: a cell at 0.5 in the world under a parent at 0.25 needs 2
    // to come out at the same size.
    const float size = cell.worldScale().x / kEFF->parent()->worldScale().x;
    kEFF->setWorldPosition(cell.worldPosition());
    kEFF->setScale({size, size, 1});
  }
  Utility::SetActive(kEFF, isLit);
}

void UIDailyLoginBonusPopup::OnClick_BGBtn() {
  if (isClickClose_) return OnClickClose();
  // Stopped first, or the routine would go on to stamp after the touch has done so. If the stamp
  // has fallen already, only the label and the right to close are left to catch up on.
  stop("stamp");
  if (!isStamped_) StampToday();
  setActive(kloginbonusLabel, true);
  isClickClose_ = true;
}
