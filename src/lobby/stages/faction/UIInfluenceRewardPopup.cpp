/*
 * Lists the reward tiers of the ranking and lets the player claim the reward of the own tier. Each
 * Renewal collects the tiers in order and works out whether rewards can be taken now;
 * UpdateListSlot passes both on to the slots. A press on the button travels through OnReceive to
 * Receive, and a successful answer shows the rewards and renews this popup, which then reads the
 * taken flag again.
 */
#include "lobby/stages/faction/UIInfluenceRewardPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/faction.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIInfluenceRewardListSlot)
REGISTER_CLASS(UIInfluenceRewardPopup)
SCREEN_LAYOUT(UIInfluenceRewardListSlot, {.counts = {{"kItemListSlots", 3}}})
SCREEN_LAYOUT(UIInfluenceRewardPopup, {.depth = 450,
                                       .scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}},
                                       .rows = {{"kRewardList", "UIInfluenceRewardListSlot"}}})

using Tier = GameTable::InfluenceRank::Param;

// The ranking has a single bit for all tiers, as a player is in one tier only. It lies in the same
// TgtRwdFlag as the targets of the event's gauges.
static constexpr uint8_t kRankReward = toNumber(PktInfoMission::Influ::TARGET::R_0_);

static bool isRankRewardTaken() {
  return GameSupport::IsComplateMissionRecive(account().InfluenceMissionData->TgtRwdFlag, kRankReward);
}
static bool isOwn(const Tier& tier) {
  return static_cast<int32_t>(account().InfluenceRankData->IdInRankTable) == tier.RewardOrder;
}

// --- The tiers

void UIInfluenceRewardPopup::onCreated() {
  Super::onCreated();
  if (!kRewardList) return;
  kRewardList->EventUpdate = {this, &UIInfluenceRewardPopup::UpdateListSlot};
  kRewardList->EventGetItemCount = {this, &UIInfluenceRewardPopup::Count};
}

void UIInfluenceRewardPopup::InitComponent() {
  tiers_ = Rows().FindAllInfluenceRank([](const Tier&) { return true; });
  // The order is needed for more than display: UpdateListSlot takes the start of a tier from the
  // one before it.
  std::ranges::stable_sort(tiers_, {}, [](const Tier* tier) { return tier->RewardOrder; });
  const auto* event =
      Rows().FindInfluenceMissionSet(static_cast<int32_t>(account().InfluenceMissionData->GroupID));
  const DateTime now = GameSupport::GetCurrentServerTime();
  // Both ends belong to the period. Without an event it is closed, and the times are not read.
  isReceivePeriod_ = event && GameSupport::GetTimeWithString(event->EndTime, true) <= now &&
                     now <= GameSupport::GetTimeWithString(event->RewardTime, true);
}

void UIInfluenceRewardPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  InitComponent();
  if (kRewardList) kRewardList->UpdateList();
}

void UIInfluenceRewardPopup::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIInfluenceRewardListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  const auto place = static_cast<size_t>(index);
  slot->OnReceive = {this, &UIInfluenceRewardPopup::Receive};
  // The first tier has none above it, so it starts from 0 and its places begin at 1.
  slot->UpdateData(*tiers_[place], place == 0 ? 0 : tiers_[place - 1]->RewardValue, isReceivePeriod_);
}

// --- A tier

std::string UIInfluenceRewardListSlot::PlacesOf(const Tier& tier, int32_t start) {
  enum { kLastPlace = 1, kPercent = 2 };
  const FLocalizeString& texts = *FLocalizeString::Instance();
  constexpr int32_t kBest = 1020028, kAllOthers = 1020029, kAll = 100;
  // A percentage doesn't use start. Below 100 the text is given the number; from 100 on, the tier
  // takes in everybody else and needs none.
  if (tier.RewardType == kPercent)
    return tier.RewardValue < kAll ? texts.GetText(kBest, tier.RewardValue) : texts.GetText(kAllOthers);
  if (tier.RewardType != kLastPlace) return {};
  const std::string last = toText(tier.RewardValue);
  // The tier begins one place after start: a start of 3 with a RewardValue of 10 gives 4–10, while
  // 3 with 4 is a single place and gives just 4.
  return texts.GetText(eTEXTID::PLACE_TEXT,
                       start + 1 == tier.RewardValue ? last : toText(start + 1) + "–" + last);
}

void UIInfluenceRewardListSlot::UpdateData(const Tier& tier, int32_t start, bool isReceivePeriod) {
  FLocalizeString::SetLabel(kLeftLabel, PlacesOf(tier, start));
  const auto rewards =
      Rows().FindAllRandom([&](const auto& row) { return row.GroupID == tier.RewardGroupID; });
  // All or nothing: with three slots, a fourth reward hides them all, so that no shortened list
  // passes for the whole reward.
  const bool doFit = rewards.size() <= kItemListSlots.size();
  for (size_t i = 0; i < kItemListSlots.size(); ++i) {
    setActive(kItemListSlots[i], doFit && i < rewards.size());
    if (doFit && i < rewards.size() && kItemListSlots[i])
      kItemListSlots[i]->UpdateSlot(UIItemListSlot::ePosType::ArenaReward, static_cast<int32_t>(i),
                                    rewards[i], false);
  }
  // Has to follow the loop, because the cells to arrange depend on which slots were just switched
  // on or off.
  if (kItemGrid) kItemGrid->reposition();
  Utility::SetActive(kMeObj, isOwn(tier) && !rewards.empty());
  Utility::SetActive(kReceiveObjObj, isReceivePeriod && isOwn(tier) && !rewards.empty());
  constexpr Color kReady{0.29f, 0.45f, 0.96f, 1}, kTaken{0.2f, 0.24f, 0.43f, 1};
  // Taking the reward changes only the colour; the button itself stays until the period ends.
  if (kReceiveBGSpr) kReceiveBGSpr->setColor(isRankRewardTaken() ? kTaken : kReady);
}

// --- The reward

void UIInfluenceRewardPopup::Receive() {
  constexpr uint8_t kForRank = 3;
  // A press on the button after the reward was taken, or while the claim is still under way, ends
  // here.
  if (isRankRewardTaken() || request_.IsPending()) return;
  request_ = Send_ReqInfluenceTgtRwd({kRankReward}, kForRank,
                                     {this, &UIInfluenceRewardPopup::OnNetAckInfluenceTgtRwd});
}

void UIInfluenceRewardPopup::OnNetAckInfluenceTgtRwd(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The rewards shown are looked up from the own tier, as the answer isn't read for them. If no
  // tier matches, the message is left out but the screens are still renewed.
  const auto own = std::ranges::find_if(tiers_, [](const Tier* tier) { return isOwn(*tier); });
  if (own != tiers_.end())
    MessageRewardListPopup::RewardListMessage(eTEXTID::TITLE_WELL_EARNED, eTEXTID::REWARD_POPUP_TITLE,
                                              GameSupport::GetRewardsOfGroup((*own)->RewardGroupID));
  for (const char* screen : {"InfluenceRewardPopup", "GoodsPopup", "TopPanel"})
    LobbyUIManager::Instance()->Renewal(screen);
}
