// The second page of the profile: achievements and their rewards.

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/missions/profile/UIUserInfoPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/missions.h"
#include "rules/progress_checks.h"
#include "state/GameInfo.h"

using GameSupport::IsAchievementComplete;

// --- The list

bool UIUserInfoPopup::OnAchievementTabSelect(int32_t, SelectEvent) {
  ListAchievements();
  return true;
}

// Rewards that wait come first, what is done for good comes last.
void UIUserInfoPopup::ListAchievements() {
  // This one group is drawn by ShowAchievements in kAchievementScore, so the list leaves it out.
  // Achievements with no table row are skipped as well, and without kAchievementTab nothing passes
  // the test below and the list ends up empty.
  const int32_t score = CurrentGameConfig().AchieveContributionGroupID;
  SharedList<AchieveData> begun, finished;
  achievements_.clear();
  for (const auto& achievement : account().AchieveList) {
    const auto* row = achievement->TableData;
    if (!row || achievement->GroupID == score || !kAchievementTab ||
        row->AchieveKind != kAchievementTab->kSelectTab)
      continue;
    // bTotalComplete is asked first, so a finished achievement can't land among the waiting ones.
    // Waiting ones are put in at the front, which turns their order round: with A and C waiting, B
    // begun and D finished, the account's A, B, C, D becomes C, A, B, D.
    if (achievement->bTotalComplete)
      finished.push_back(achievement);
    else if (IsAchievementComplete(*achievement))
      achievements_.insert(achievements_.begin(), achievement);
    else
      begun.push_back(achievement);
  }
  for (const auto& others : {begun, finished})
    achievements_.insert(achievements_.end(), others.begin(), others.end());
  if (AchievementListInstance) AchievementListInstance->UpdateList();
  Renewal(true);
}

void UIUserInfoPopup::UpdateAchievementListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIAchievementListSlot>();
  if (!slot || index < 0 || index >= GetAchievementElementCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(achievements_[static_cast<size_t>(index)]);
}

void UIUserInfoPopup::ShowAchievements() {
  const auto isWaiting = [](const auto& achievement) { return IsAchievementComplete(*achievement); };
  const auto& all = account().AchieveList;
  // The whole account is searched, whatever tab is chosen, because the button for taking
  // everything also works on the whole account.
  const bool isAnyWaiting = std::ranges::any_of(all, isWaiting);
  setActive(kAchievementNoticeSpr, isAnyWaiting);
  setActive(kAllGetBtn, isAnyWaiting);
  Utility::SetActive(kDisAllGet, !isAnyWaiting);
  // A notice's place in the list is the AchieveKind it stands for: place 2 lights up when a
  // waiting achievement has kind 2.
  for (int32_t kind = 0; kind < std::ssize(AchievementTabNoticeList); ++kind)
    setActive(AchievementTabNoticeList[static_cast<size_t>(kind)],
              std::ranges::any_of(all, [&](const auto& achievement) {
                return isWaiting(achievement) && achievement->TableData->AchieveKind == kind;
              }));

  const auto score = account().GetAchieveData(CurrentGameConfig().AchieveContributionGroupID);
  setActive(kAchievementScore, score && score->TableData);
  if (kAchievementScore && score && score->TableData) {
    kAchievementScore->ParentGO = object();
    kAchievementScore->UpdateSlot(score);
  }
  if (AchievementListInstance) AchievementListInstance->RefreshNotMove();
}

// --- Rewards

void UIUserInfoPopup::OnClick_GetBtn(int32_t groupid) {
  // One achievement goes the same way as many. Take tests it again, so a press on one that isn't
  // complete sends nothing.
  if (const auto achievement = account().GetAchieveData(groupid)) Take({achievement});
}
void UIUserInfoPopup::OnClick_AllGetBtn() { Take(account().AchieveList); }

void UIUserInfoPopup::Take(const SharedList<AchieveData>& achievements) {
  // rewardGoods_ belongs to the request under way until its answer comes. Going on here would
  // clear the sums that OnNetRewardTakeAchieve is about to show.
  if (claim_.IsPending()) return;
  Requests::Ids groups;
  rewardGoods_.fill(0);
  for (const auto& achievement : achievements) {
    if (!IsAchievementComplete(*achievement)) continue;
    // A negative kind becomes a huge number in this cast, so the one comparison below keeps out
    // both ends. Such an achievement is still claimed; its reward is just not summed.
    const auto goods = static_cast<size_t>(achievement->TableData->RewardGoods);
    groups.push_back(achievement->GroupID);
    if (goods < rewardGoods_.size()) rewardGoods_[goods] += achievement->TableData->RewardValue;
  }
  if (groups.empty()) return;
  claim_ = Send_ReqRewardTakeAchieve(groups, {this, &UIUserInfoPopup::OnNetRewardTakeAchieve});
}

void UIUserInfoPopup::OnNetRewardTakeAchieve(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTitle = 1142, kText = 1336;
  if (result != 0) return;
  SharedList<RewardData> rewards;
  // Take has summed the goods by kind, so two achievements with 100 and 50 of the same kind make
  // one entry of 150. Kinds with a sum of 0 get no entry.
  for (size_t goods = 0; goods < rewardGoods_.size(); ++goods)
    if (rewardGoods_[goods] != 0)
      rewards.push_back(std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS),
                                                     static_cast<int32_t>(goods),
                                                     static_cast<int32_t>(rewardGoods_[goods])));
  MessageRewardListPopup::RewardListMessage(kTitle, kText, rewards);

  if (auto* notices = NotificationManager::Instance()) notices->Init();
  ListAchievements();
  for (const char* screen : {"TopPanel", "GoodsPopup"}) LobbyUIManager::Instance()->Renewal(screen);
}
