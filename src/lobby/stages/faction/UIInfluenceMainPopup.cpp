/*
 * Shows the account's copy of the faction event and sends the player's claims for rewards. Renewal
 * looks up the event and its missions first, because the gauges, times and list read event_,
 * missions_ and order_. A claim keeps its rewards in rewardList_ and its request in request_;
 * after a successful answer, OnNetReward shows them and draws the screen again from the account.
 * Missions and both gauges share the one request, so another claim is dropped while the first is
 * pending.
 */
#include "lobby/stages/faction/UIInfluenceMainPopup.h"

#include <numeric>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/faction.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIInfluenceGuageUnit)
REGISTER_CLASS(UIInfluenceMissionListSlot)
REGISTER_CLASS(UIInfluenceMainPopup)
SCREEN_LAYOUT(UIInfluenceMainPopup, {.scenes = {"Lobby"},
                                     .values = {{"Type", "Popup"}},
                                     .rows = {{"InfluenceMissionList", "UIInfluenceMissionListSlot"}},
                                     .counts = {{"InfluenceGuages", 4}}})

static const InfluenceMissionData& progress() { return *account().InfluenceMissionData; }

// The stored value is what is still to be done, so 0 means that the mission is complete.
static uint8_t leftOf(size_t mission) {
  return mission < progress().Val.size() ? progress().Val[mission] : uint8_t{0};
}
static bool isTaken(size_t mission) {
  return GameSupport::IsComplateMissionRecive(progress().RwdFlag, static_cast<int32_t>(mission));
}

// A faction's number counts only together with the GroupID of the player's event. Callers have to
// expect null when no row matches.
static const GameTable::InfluenceInfo::Param* factionOf(uint32_t number) {
  return Rows().FindInfluenceInfo([=](const auto& faction) {
    return faction.GroupID == static_cast<int32_t>(progress().GroupID) &&
           faction.No == static_cast<int32_t>(number);
  });
}

// --- The whole screen

void UIInfluenceMainPopup::onCreated() {
  Super::onCreated();
  if (MissionSetGuage) MissionSetGuage->OnTake = {this, &UIInfluenceMainPopup::TakeMissionSetTargets};
  if (InfluenceInfoGuage)
    InfluenceInfoGuage->OnTake = {this, &UIInfluenceMainPopup::TakeInfluenceInfoTargets};
  if (!InfluenceMissionList) return;
  InfluenceMissionList->EventUpdate = {this, &UIInfluenceMainPopup::UpdateListSlot};
  InfluenceMissionList->EventGetItemCount = {this, &UIInfluenceMainPopup::GetInfluenceMissionCount};
  InfluenceMissionList->InitBottomFixing();
}

// What can be taken comes first, what was taken comes last.
void UIInfluenceMainPopup::InitComponent() {
  const auto group = static_cast<int32_t>(progress().GroupID);
  event_ = Rows().FindInfluenceMissionSet(group);
  missions_ = Rows().FindAllInfluenceMission([group](const auto& row) { return row.GroupID == group; });
  std::ranges::stable_sort(missions_, {}, [](const auto* mission) { return mission->No; });
  // order_ holds indices instead of rearranging missions_, because a mission's index also selects
  // its value in Val and its bit in RwdFlag, and is what the server is sent.
  order_.resize(missions_.size());
  std::iota(order_.begin(), order_.end(), size_t{0});
  // Pairs compare the taken flag first, then whether work is left. If mission 0 is unfinished, 1
  // is taken and 2 is ready, the order is 2, 0, 1. The sort is stable, so equal missions stay in
  // the order of their numbers.
  std::ranges::stable_sort(order_, {}, [](size_t i) { return std::pair(isTaken(i), leftOf(i) != 0); });
}

void UIInfluenceMainPopup::Renewal(bool bChildren) {
  constexpr int32_t kOneForAll = 1724, kFactions = 1643;
  Super::Renewal(bChildren);
  InitComponent();
  // Has to come before the steps below, which read event_ without checking it.
  if (!event_) return TellThatNoneRuns();
  FLocalizeString::SetLabel(TitleLabel, event_->Name);
  FLocalizeString::SetLabel(DescLabel, event_->Desc);
  const auto factions =
      Rows().FindAllInfluenceInfo([this](const auto& faction) { return faction.GroupID == event_->ID; });
  FLocalizeString::SetLabel(InfluenceIcoLabel, factions.size() < 2 ? kOneForAll : kFactions);
  SetMissionSetGuage();
  SetInfluenceInfoGuage();
  SetInfluenceGuage();
  ShowTimes();
}

void UIInfluenceMainPopup::ShowTimes() {
  constexpr int32_t kRewardsUntil = 1642;
  const DateTime end = GameSupport::GetTimeWithString(event_->EndTime, true);
  const DateTime rewardEnd = GameSupport::GetTimeWithString(event_->RewardTime, true);
  FLocalizeString::SetLabel(EndDateLabel, GameSupport::GetEndTime(end));
  FLocalizeString::SetLabel(RewardEndDateLabel, kRewardsUntil, GameSupport::GetEndTime(rewardEnd, false));
  // A remaining time of exactly zero already counts as over. The finished sign then replaces the
  // list, which is not updated either.
  const bool isOver = GameSupport::GetRemainTime(end) <= TimeSpan();
  Utility::SetActive(InfluenceMissionFinishSpr, isOver);
  setActive(InfluenceMissionList, !isOver);
  if (InfluenceMissionList && !isOver) InfluenceMissionList->UpdateList();
}

void UIInfluenceMainPopup::OnClickClose() {
  Super::OnClickClose();
  // Destroys the copied marks; the next Renewal builds them anew through Show.
  if (MissionSetGuage) MissionSetGuage->Clear();
  if (InfluenceInfoGuage) InfluenceInfoGuage->Clear();
}

// --- Gauges

void UIInfluenceMainPopup::SetMissionSetGuage() {
  // Both gauges read the same TgtRwdFlag. Their start values keep the bits apart: this one counts
  // from ALL_START_, the player's from SINGLE_START_.
  if (MissionSetGuage)
    MissionSetGuage->Show({event_->RewardGroupID, account().InfluenceData->TotalPoint, progress().TgtRwdFlag,
                           toNumber(Target::ALL_START_)});
}

void UIInfluenceMainPopup::SetInfluenceInfoGuage() {
  const auto* own = factionOf(progress().InfluID);
  // The player's own progress is the number of event items held. A negative count is raised to 0
  // below, before it becomes unsigned.
  const int32_t items = account().GetItemIDCount(GameSupport::GetCurrentInfluenceEventItemID());
  if (InfluenceInfoGuage)
    InfluenceInfoGuage->Show({own ? own->RewardGroupID : 0, static_cast<uint64_t>(std::max(items, 0)),
                              progress().TgtRwdFlag, toNumber(Target::SINGLE_START_)});
}

void UIInfluenceMainPopup::SetInfluenceGuage() {
  // Hides all gauges first, so that one left without a faction doesn't keep showing an earlier
  // one.
  for (const auto& gauge : InfluenceGuages) setActive(gauge, false);
  const InfluenceData& totals = *account().InfluenceData;
  Utility::SetActive(NoneInfluenceTotalInfoObj, totals.Infos.empty());
  SharedList<InfluenceData::Piece> factions = totals.Infos;
  // The highest points come first, so when there are more factions than gauges, the weakest ones
  // are left out.
  std::ranges::stable_sort(factions, std::greater(), &InfluenceData::Piece::Point);
  for (size_t i = 0; i < std::min(factions.size(), InfluenceGuages.size()); ++i) {
    const InfluenceData::Piece& faction = *factions[i];
    const auto* row = factionOf(faction.InfluID);
    // A faction without a row leaves its gauge hidden; the next ones keep their positions and
    // don't move up.
    if (!row || !InfluenceGuages[i]) continue;
    // 300 of 1200 points give 0.25. Before anyone has points the share is 0, which avoids dividing
    // by zero.
    const float share = totals.TotalPoint == 0
                            ? 0
                            : static_cast<float>(faction.Point) / static_cast<float>(totals.TotalPoint);
    InfluenceGuages[i]->SetActive(true);
    InfluenceGuages[i]->SetData(*row, share, faction.InfluID == progress().InfluID);
  }
}

void UIInfluenceGuageUnit::SetData(const GameTable::InfluenceInfo::Param& faction, float ratio, bool isMe) {
  const float share = clamp01(ratio);
  Utility::SetActive(kMeObj, isMe);
  if (kTexture) kTexture->setTexture(FactionPicture(faction.Icon));
  FLocalizeString::SetLabel(kTitle, faction.Name);
  if (!kGuage) return;
  kGuage->InitGaugeUnit(share, 1);
  // Rounds down to a tenth of a percent: 0.33378 becomes 333 and then 33.3%, and 0.9999 shows as
  // 99.9%, so a share short of the whole doesn't appear as 100%.
  kGuage->SetText(fillIn("{0:0.#}%", std::floor(share * 1000) * 0.1f));
}

// --- Missions

void UIInfluenceMainPopup::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIInfluenceMissionListSlot>();
  if (!slot || index < 0 || index >= std::ssize(order_)) return;
  // The list counts places on the screen. From here on the mission's own index is used, which the
  // slot keeps and hands back through OnReceive.
  const size_t mission = order_[static_cast<size_t>(index)];
  slot->OnReceive = {this, &UIInfluenceMainPopup::TakeMission};
  slot->UpdateSlot(*missions_[mission], leftOf(mission), static_cast<uint8_t>(mission));
}

void UIInfluenceMissionListSlot::UpdateSlot(const GameTable::InfluenceMission::Param& mission, uint8_t left,
                                            uint8_t index) {
  choiceBit_ = index;
  const Shared<RewardData> reward = GameSupport::GetFirstReward(mission.RewardGroupID);
  if (RewardSlot) RewardSlot->UpdateSlot(reward, true, false);
  FLocalizeString::SetLabel(TitleLabel, mission.Desc, mission.MissionValue);
  FLocalizeString::SetLabel(DescLabel, reward ? GameSupport::GetProductName(*reward) : "");
  // While work is left, the count is shown and both objects below are hidden. At 0 exactly one of
  // them applies, depending on whether the reward was taken.
  setActive(CountLabel, left != 0);
  // With a MissionValue of 10 and 3 left, the label is given 7 and 10.
  FLocalizeString::SetLabel(CountLabel, eTEXTID::DONE_OF_TEXT, mission.MissionValue - left,
                            mission.MissionValue);
  Utility::SetActive(CompleteObj, left == 0 && isTaken(index));
  Utility::SetActive(ReceBtn, left == 0 && !isTaken(index));
}

void UIInfluenceMainPopup::TakeMission(uint8_t mission) {
  constexpr int32_t kFirstTodaysBonus = 3247;
  // Checks the account again, as the slot only knows the index it was drawn with. The range check
  // also protects the access to missions_ below.
  if (request_.IsPending() || mission >= missions_.size() || leftOf(mission) != 0 || isTaken(mission)) return;
  // As long as a login bonus is possible, nothing is claimed, and OK on the notice closes this
  // screen.
  if (GameSupport::IsPossibleLoginBonus())
    return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kFirstTodaysBonus,
                            {this, &UIInfluenceMainPopup::OnClickClose});
  // Remembered before sending, because OnNetReward doesn't read the rewards from the answer but
  // shows this list.
  rewardList_ = {GameSupport::GetFirstReward(missions_[mission]->RewardGroupID)};
  request_ = Send_ReqRewardInfluMission({mission}, {this, &UIInfluenceMainPopup::OnNetReward});
}

// --- Targets

enum : uint8_t { kOwnTargets = 1, kCommonTargets = 2 };

void UIInfluenceMainPopup::TakeMissionSetTargets(RewardGauge::Targets targets,
                                                 SharedList<RewardData> rewards) {
  if (request_.IsPending()) return;
  rewardList_ = std::move(rewards);
  // The bits already include the gauge's start value; kCommonTargets goes with them to tell these
  // targets from the player's own.
  request_ = Send_ReqInfluenceTgtRwd(targets, kCommonTargets, {this, &UIInfluenceMainPopup::OnNetReward});
}

void UIInfluenceMainPopup::TakeInfluenceInfoTargets(RewardGauge::Targets targets,
                                                    SharedList<RewardData> rewards) {
  if (request_.IsPending()) return;
  rewardList_ = std::move(rewards);
  request_ = Send_ReqInfluenceTgtRwd(targets, kOwnTargets, {this, &UIInfluenceMainPopup::OnNetReward});
}

void UIInfluenceMainPopup::OnNetReward(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure rewardList_ keeps its old content, which is harmless to the next claim, since
  // each claim replaces it before sending.
  if (result != 0) return;
  MessageRewardListPopup::RewardListMessage(eTEXTID::TITLE_WELL_EARNED, eTEXTID::REWARD_POPUP_TITLE,
                                            std::exchange(rewardList_, {}));
  for (const char* screen : {"GoodsPopup", "TopPanel"}) LobbyUIManager::Instance()->Renewal(screen);
  Renewal();
}

// --- The ranking

void UIInfluenceMainPopup::OnClick_RankingUI() {
  // The ranking popup only reads the account's ranking, so it is opened from the answer and not
  // right here.
  Send_ReqGetInfluenceRankInfo({this, &UIInfluenceMainPopup::OnNetRanking});
}
void UIInfluenceMainPopup::OnNetRanking(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // An answer without places gets a short message in place of an empty list.
  if (account().InfluenceRankData->Infos.empty()) return MessageToastPopup::Show(eTEXTID::NO_PLACES_YET);
  LobbyUIManager::Instance()->ShowUI("InfluenceRankingPopup");
}

void UIInfluenceMainPopup::OnClick_RewardUI() {
  Send_ReqGetInfluenceRankInfo({this, &UIInfluenceMainPopup::OnNetRankingRewards});
}
void UIInfluenceMainPopup::OnNetRankingRewards(int32_t result, std::shared_ptr<PktMsgType>) {
  // Opens with an empty ranking too, since the tiers come from the game's tables. The request is
  // still needed first, because the player's own tier is found through InfluenceRankData.
  if (result == 0) LobbyUIManager::Instance()->ShowUI("InfluenceRewardPopup");
}
