/*
 * Draws the ten numbered rewards of the week and sends for the ones the player takes. Numbers 0 to
 * 6 are the missions' own rewards and 7 to 9 those for the count of missions; rewards_, waiting_
 * and the taken flags share this numbering. Renewal fetches rewards_ and waiting_ first, then
 * draws the gauge, the marks and the rows from them. The buttons lead to Take, and OnRefreshPopup
 * shows what came and runs Renewal again.
 */
#include "lobby/missions/weekly/UIWeeklyMissionPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/input/input.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/missions/UIMissionListSlot.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/missions.h"
#include "rules/arena_season.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIWeeklyMissionPopup)
SCREEN_LAYOUT(UIWeeklyMissionPopup, {.scenes = {"Lobby"},
                                     .values = {{"Type", "Popup"}},
                                     .rows = {{"_MissionListInstance", "UIMissionListSlot"}},
                                     .counts = {{"m_misstionCountRewards", 3}}})

constexpr int32_t kMissions = 7;

// A reference, not a copy: onFrame writes through it into the account's own data.
static WeekMissionData& week() { return *account().WeekMissionData; }
static bool isTaken(int32_t reward) {
  return GameSupport::IsComplateMissionRecive(week().fMissionRewardFlag, reward);
}

// --- What it shows

void UIWeeklyMissionPopup::onCreated() {
  Super::onCreated();
  if (!MissionListInstance) return;
  MissionListInstance->EventUpdate = {this, &UIWeeklyMissionPopup::UpdateMissionListSlot};
  MissionListInstance->EventGetItemCount = Callback<int32_t()>([] { return kMissions; });
  MissionListInstance->InitBottomFixing();
}

void UIWeeklyMissionPopup::onShown() {
  Super::onShown();
  if (MissionListInstance) MissionListInstance->UpdateList();
}

void UIWeeklyMissionPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // A week with no set leaves rewards_ empty; SetMissionCountReward and UpdateMissionListSlot then
  // stop at their own checks and draw nothing.
  const auto* set = Rows().FindWeeklyMissionSet(static_cast<int32_t>(week().fWeekMissionSetID));
  rewards_ = set ? GameSupport::GetRewardsOfGroup(set->RewardGroupID) : SharedList<RewardData>();
  waiting_ = GameSupport::GetPossibleWeeklyRewards();
  // The text gets the last second inside the week: for an end at Monday 00:00 it is Sunday
  // 23:59:59.
  FLocalizeString::SetLabel(kWeeklyMissionDescLabel,
                            GameSupport::GetEndTime(GameSupport::GetCuttentWeekEndTime().addSeconds(-1)));
  SetWeeklyMissionProgress();
  SetMissionCountReward();
  Utility::SetActive(kAllreciveDisSpr, waiting_.empty());
  if (MissionListInstance) MissionListInstance->RefreshNotMove();
}

void UIWeeklyMissionPopup::SetWeeklyMissionProgress() {
  int32_t taken = 0;
  // The gauge counts rewards taken, not missions done, and leaves out 7 to 9. Three taken fill it
  // to 3/7, about 0.43.
  for (int32_t mission = 0; mission < kMissions; ++mission) taken += isTaken(mission) ? 1 : 0;
  if (kgaugeSpr) kgaugeSpr->setFill(static_cast<float>(taken) / kMissions);
  FLocalizeString::SetLabel(kcountLabel, eTEXTID::DONE_OF_TEXT, taken, kMissions);
}

void UIWeeklyMissionPopup::SetMissionCountReward() {
  int32_t reward = kMissions;
  for (const MissionCountReward& mark : m_misstionCountRewards) {
    // Rewards 7, 8 and 9 go to the marks in their order. A shorter list ends the loop here, before
    // rewards_ is read past its end.
    if (reward >= std::ssize(rewards_)) return;
    const bool isWaiting = std::ranges::find(waiting_, reward) != waiting_.end();
    Show(mark, *rewards_[static_cast<size_t>(reward)],
         isTaken(reward) ? ReceiveType::Get
         : isWaiting     ? ReceiveType::Recive
                         : ReceiveType::None);
    ++reward;
  }
}

void UIWeeklyMissionPopup::Show(const MissionCountReward& mark, const RewardData& reward, ReceiveType type) {
  for (Label* label :
       {mark.m_rewardCountOnLabel.get(), mark.m_rewardCountOffLabel.get(), mark.m_rewardCountDisLabel.get()})
    FLocalizeString::SetLabel(label, eTEXTID::STACK_COUNT_TXT, reward.Value);
  Utility::SetActive(mark.m_goOn, type == ReceiveType::Recive);
  Utility::SetActive(mark.m_goOff, type == ReceiveType::Get);
  Utility::SetActive(mark.m_goDis, type == ReceiveType::None);
  if (mark.m_btn) mark.m_btn->setEnabled(type == ReceiveType::Recive);
}

void UIWeeklyMissionPopup::UpdateMissionListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIMissionListSlot>();
  const auto* set = Rows().FindWeeklyMissionSet(static_cast<int32_t>(week().fWeekMissionSetID));
  // The reward list may be shorter than the seven rows, so both limits apply before the index is
  // used.
  if (!slot || !set || index < 0 || index >= std::min<int64_t>(kMissions, std::ssize(rewards_))) return;
  const auto place = static_cast<size_t>(index);
  const auto [type, count] = GameSupport::GetWeeklyMissions(*set)[place];
  slot->OnReceive = {this, &UIWeeklyMissionPopup::ReciveWeekQuestReward};
  slot->UpdateSlot(index, {.title = FLocalizeString::Instance()->GetText(
                               toNumber(eTEXTID::DAILY_MISSION_TEXT_START) + toNumber(type), count),
                           .reward = rewards_[place],
                           .left = static_cast<int32_t>(week().fMissionRemainCntSlot[place]),
                           .count = count,
                           .isTaken = isTaken(index)});
}

// --- Taking rewards

void UIWeeklyMissionPopup::ReciveWeekQuestReward(int32_t reward) { Take({reward}); }

void UIWeeklyMissionPopup::OnClick_ComplateReward(int32_t num) {
  // The buttons count from 1 and these rewards follow those of the missions: button 1 is reward 7,
  // button 3 is reward 9. A number that isn't in waiting_ sends nothing.
  const int32_t reward = kMissions + num - 1;
  if (std::ranges::find(waiting_, reward) != waiting_.end()) Take({reward});
}

void UIWeeklyMissionPopup::OnClick_ComplateAllreciveBtn() {
  if (!waiting_.empty()) Take(waiting_);
}

void UIWeeklyMissionPopup::Take(const std::vector<int32_t>& rewards) {
  Send_ReqRewardWeekMission(rewards, {this, &UIWeeklyMissionPopup::OnRefreshPopup});
}

void UIWeeklyMissionPopup::OnRefreshPopup(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTitle = 1272, kInYourMail = 1273;
  const SharedList<RewardData> taken = account().RewardList;
  // One reward gets a popup of its own; any other number, even none, goes to the list popup. A
  // failed request shows neither, but the screen and the notices are still brought up to date.
  if (result == 0 && taken.size() == 1)
    MessageRewardSpecialPopup::RewardSpecialMessage(kTitle, kInYourMail, taken.front());
  else if (result == 0)
    MessageRewardListPopup::RewardListMessage(kTitle, kInYourMail, taken);
  Renewal(true);
  if (auto* dots = NotificationManager::Instance())
    for (const auto dot : {NotificationManager::eTYPE::WMISSION, NotificationManager::eTYPE::MAIL})
      dots->CheckNotification(dot);
}

// For trying out rewards: the keypad finishes missions on this device. A server still knows better.
void UIWeeklyMissionPopup::onFrame() {
  constexpr int32_t kKeypad0 = 256;
  Super::onFrame();
  for (const int32_t mission : {1, 2, 3, 4, 5, 6, 0}) {
    if (!input::keyDown(kKeypad0 + mission)) continue;
    // The key's digit is the mission's index, so keypad 1 finishes the second mission and keypad 0
    // the first. Renewal then asks for waiting_ anew and redraws the screen.
    week().fMissionRemainCntSlot[static_cast<size_t>(mission)] = 0;
    Renewal(true);
  }
}
