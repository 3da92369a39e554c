/*
 * Gathers the running campaigns and one mission for each mission group into entries_, and shows
 * them as rows of one list. InitComponent builds the entries anew whenever the popup is shown and
 * after a reward is received. An entry holds either a campaign or a mission, and the pointer that
 * is set decides how the row looks and what a touch does. A finished mission goes through
 * OnReceive to Receive, which asks the server for the reward; a campaign's button looks up the
 * panel for its type and moves there.
 */
#include "lobby/stages/campaigns/UIGuerrillaCampaignPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/screen_links.h"
#include "requests/missions.h"
#include "rules/campaigns.h"
#include "rules/time_texts.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIGuerrillaCampaignListSlot)
REGISTER_CLASS(UIGuerrillaCampaignPopup)
SCREEN_LAYOUT(UIGuerrillaCampaignPopup,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Popup"}},
               .rows = {{"_GuerrillaCampaignListInstance", "UIGuerrillaCampaignListSlot"}}})

static Shared<GllaMissionData> progressOf(int32_t group) {
  // Null when the account has no entry for the group, which is taken as not begun.
  return firstOf(account().GllaMissionList, &GllaMissionData::GroupID, group);
}

// --- What runs

void UIGuerrillaCampaignPopup::onCreated() {
  Super::onCreated();
  if (!GuerrillaCampaignListInstance) return;
  GuerrillaCampaignListInstance->EventUpdate = {this, &UIGuerrillaCampaignPopup::UpdateListSlot};
  GuerrillaCampaignListInstance->EventGetItemCount = {this, &UIGuerrillaCampaignPopup::Count};
}

void UIGuerrillaCampaignPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIGuerrillaCampaignPopup::InitComponent() {
  entries_.clear();
  const ServerData& server = *account().ServerData;
  for (const auto& campaign : server.GuerrillaCampList)
    if (GameSupport::IsGuerrillaCampaign(*campaign)) entries_.push_back({campaign, nullptr});
  // From the last mission to the first. The test comes before the decrement, so three missions
  // give 2, 1, 0 and an empty list gives none, though size_t can't go below 0.
  for (size_t i = server.GuerrillaMissionList.size(); i-- > 0;)
    if (GameSupport::IsGuerrillaMission(*server.GuerrillaMissionList[i]))
      AddMission(server.GuerrillaMissionList[i]);
  if (GuerrillaCampaignListInstance) GuerrillaCampaignListInstance->UpdateList();
}

// A group shows the mission that the player is at; before the first one is begun, the lowest.
void UIGuerrillaCampaignPopup::AddMission(const Shared<GuerrillaMissionData>& mission) {
  Shared<GuerrillaMissionData> current = mission;
  // With progress, every mission of a group leads to the same step, so the first call adds the row
  // and later ones change nothing. The step is looked for in the whole list, not only among the
  // missions that passed the check in InitComponent.
  if (const auto progress = progressOf(mission->GroupID)) {
    const auto& all = account().ServerData->GuerrillaMissionList;
    const auto step = std::ranges::find_if(all, [&](const auto& m) {
      return m->GroupID == mission->GroupID && m->GroupOrder == progress->Step;
    });
    // No mission has the player's step, so this call adds no row for the group.
    if (step == all.end()) return;
    current = *step;
  }
  const auto known = std::ranges::find_if(entries_, [&](const GuerrillaSlotItem& entry) {
    return entry.mission && entry.mission->GroupID == current->GroupID;
  });
  // Without progress the lowest order wins, whatever the order of the calls: 3, 1, 2 adds the
  // mission of order 3, replaces it by 1 and leaves it at 2.
  if (known == entries_.end())
    entries_.push_back({nullptr, current});
  else if (current->GroupOrder < known->mission->GroupOrder)
    known->mission = current;
}

void UIGuerrillaCampaignPopup::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIGuerrillaCampaignListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  slot->OnReceive = {this, &UIGuerrillaCampaignPopup::Receive};
  slot->UpdateSlot(entries_[static_cast<size_t>(index)]);
}

void UIGuerrillaCampaignPopup::Receive(int32_t group) {
  Send_ReqRewardGllaMission(group, {this, &UIGuerrillaCampaignPopup::OnRewardGuerrillMission});
}

void UIGuerrillaCampaignPopup::OnRewardGuerrillMission(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  MessageToastPopup::Show(eTEXTID::EARNED_THIS);
  // Reads the progress again, so that a group whose step has moved on shows its next mission.
  InitComponent();
}

void UIGuerrillaCampaignPopup::OnClickClose() {
  // A reward received here can change what there is to notify of, so this is checked on the way
  // out.
  if (auto* dots = NotificationManager::Instance())
    dots->CheckNotification(NotificationManager::eTYPE::CAMPAIGN);
  Super::OnClickClose();
}

// --- One of them

static std::string timeLeft(DateTime end) {
  constexpr int32_t kNoEnd = 1716, kFarAway = 730;  // days
  const DateTime now = GameSupport::GetCurrentServerTime();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // An end more than 730 days off gets a fixed text instead of a countdown. Both branches go by
  // the same now.
  return (end - now).days() > kFarAway
             ? texts.GetText(kNoEnd)
             : texts.GetText(eTEXTID::TIME_LEFT_TEXT, GameSupport::GetRemainTimeString(end, now));
}

void UIGuerrillaCampaignListSlot::UpdateSlot(const GuerrillaSlotItem& entry) {
  // Kept for the two click methods, which get no argument. Both looks are switched each time, so a
  // row that showed the other kind before doesn't keep its parts.
  entry_ = entry;
  Utility::SetActive(kNotReward, entry.campaign != nullptr);
  Utility::SetActive(kReward, entry.mission != nullptr);
  if (entry.campaign) ShowCampaign(*entry.campaign);
  if (entry.mission) ShowMission(*entry.mission);
}

void UIGuerrillaCampaignListSlot::ShowMission(const GuerrillaMissionData& mission) {
  FLocalizeString::SetLabel(kRewardNameLabel, mission.Name);
  FLocalizeString::SetLabel(kRewardDesclabel, mission.Desc);
  FLocalizeString::SetLabel(kRewardTimeLabel, timeLeft(mission.EndDate));
  if (kRewardListSlot)
    kRewardListSlot->UpdateSlot(
        std::make_shared<RewardData>(mission.RewardType, mission.RewardIndex, mission.RewardValue), true,
        false);
  const auto progress = progressOf(mission.GroupID);
  const int32_t count = progress ? progress->Count : 0;
  // Progress itself is asked for, not only the count: with a mission.Count of 0, a group that
  // isn't begun would pass as done.
  Utility::SetActive(kGetBtn, progress && count >= mission.Count);
  if (!kGaugeUnit) return;
  // 3 of 4 fills the gauge to 0.75 and reads "3/4". A mission.Count of 0 leaves it empty instead
  // of dividing by it.
  kGaugeUnit->InitGaugeUnit(
      mission.Count > 0 ? static_cast<float>(count) / static_cast<float>(mission.Count) : 0, 1);
  kGaugeUnit->SetText(fillIn("{0}/{1}", count, mission.Count));
}

void UIGuerrillaCampaignListSlot::OnClick_Slot() {
  // The touch doesn't depend on kGetBtn being shown, so the same condition is tested here, with
  // the progress as it is now.
  const auto progress = entry_.mission ? progressOf(entry_.mission->GroupID) : nullptr;
  if (progress && progress->Count >= entry_.mission->Count) OnReceive(progress->GroupID);
}

// --- Campaigns lead to where they count.

struct Way {
  ePANELTYPE panel;
  const char* place;
};

// The single place that ties a type to a panel. ShowCampaign shows the button only for types with
// a way, and OnClick_NotWarpBtn follows it; a type not listed has neither.
static std::optional<Way> wayTo(eGuerrillaCampaignType type) {
  using enum eGuerrillaCampaignType;
  switch (type) {
    case GC_StageClear_ExpRateUP:
    case GC_StageClear_GoldRateUP:
    case GC_StageClear_ItemCntUP:
    case GC_StageClear_APRateDown:
    case GC_StageClear_FavorRateUP:
    case GC_Stage_Multiple: return Way{ePANELTYPE::STORYMAIN, ""};
    case GC_Upgrade_ExpRateUP:
    case GC_Upgrade_PriceRateDown:
    case GC_Upgrade_SucNorRateDown:
    case GC_ItemSell_PriceRateUp: return Way{ePANELTYPE::ITEM, "0"};
    case GC_Arena_CoinRateUP: return Way{ePANELTYPE::ARENA, ""};
    case GC_Rotation_OpenCashSale: return Way{ePANELTYPE::GACHA, "ROTATION"};
    default: return std::nullopt;
  }
}

void UIGuerrillaCampaignListSlot::ShowCampaign(const GuerrillaCampData& campaign) {
  FLocalizeString::SetLabel(kNotNameLabel, campaign.Name);
  FLocalizeString::SetLabel(kNotDecsLabel, campaign.Desc);
  FLocalizeString::SetLabel(kNotTimeLabel, timeLeft(campaign.EndDate));
  Utility::SetActive(kNotWarpBtn, wayTo(GameSupport::GetGuerrillaCampaignType(campaign.Type)).has_value());
  Sprite* sign = kCampaignMarkUnit ? kCampaignMarkUnit->kCampaignTextSpr.get() : nullptr;
  if (!sign) return;
  sign->setSpriteName(GameSupport::GetGuerrillaCampaignSprName(campaign.Type));
  // After the name, since the natural size is that of the sprite now set.
  sign->makeNaturalSize();
}

void UIGuerrillaCampaignListSlot::OnClick_NotWarpBtn() {
  const auto way =
      entry_.campaign ? wayTo(GameSupport::GetGuerrillaCampaignType(entry_.campaign->Type)) : std::nullopt;
  if (!way) return;
  const int32_t rank = CurrentGameConfig().ArenaOpenRank;
  // With a needed rank of 10, level 9 gets the message and level 10 goes on. The other panels
  // aren't checked here.
  if (way->panel == ePANELTYPE::ARENA && account().UserData->Level < rank)
    return MessageToastPopup::Show(FLocalizeString::Instance()->GetText(eTEXTID::NEEDS_RANK, rank));
  // The panel goes by the name of its enumerator, so renaming one changes what is asked for here.
  GameSupport::MoveUI("UIPANEL", std::string(enumName(way->panel)), way->place);
}
