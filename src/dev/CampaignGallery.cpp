/*
 * Fills the account with made-up campaigns, missions, event standings and daily events, then opens
 * the screens that present such things. onFrame does the filling once, as soon as the account has
 * characters; nearly all of it is appended to lists, so a second run would double the entries. The
 * buttons come after that: some write a last value to the account or to UIValue, then set up or
 * show a popup.
 */
#include "dev/CampaignGallery.h"

#include "core/enums/campaigns.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/campaigns/UIDailyLoginBonusPopup.h"
#include "offline/NetLocalSvr.h"
#include "rules/daily_events.h"
#include "rules/missions.h"
#include "screens/MessageEventPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UICampaignGallery)
SCREEN_LAYOUT(UICampaignGallery, {.scenes = {"CampaignGallery"}, .leftOut = {"OnClickClose"}})

// --- What a server would tell

static void addCampaign(const char* type, int32_t text, double days) {
  const DateTime now = GameSupport::GetCurrentServerTime();
  GuerrillaCampData& campaign =
      *account().ServerData->GuerrillaCampList.emplace_back(std::make_shared<GuerrillaCampData>());
  campaign.Type = type;
  campaign.Name = text;
  // The description is the text right after the name, so texts have to come in pairs.
  campaign.Desc = text + 1;
  // Began a day ago, so it is already running; days may be a fraction, such as 0.5 for twelve
  // hours.
  campaign.StartDate = now.addDays(-1);
  campaign.EndDate = now.addDays(days);
}

static void addMission(const char* type, int32_t group, int32_t order, int32_t count) {
  const DateTime now = GameSupport::GetCurrentServerTime();
  GuerrillaMissionData& mission =
      *account().ServerData->GuerrillaMissionList.emplace_back(std::make_shared<GuerrillaMissionData>());
  mission.Type = type;
  mission.Name = 1020056;
  mission.Desc = 1020057;
  mission.StartDate = now.addDays(-1);
  mission.EndDate = now.addDays(9);
  mission.GroupID = group;
  mission.GroupOrder = order;
  mission.Count = count;
  mission.RewardType = toNumber(eREWARDTYPE::GOODS);
  // Each third mission pays CASH and the others GOLD: order 3 gives 30 CASH, order 4 gives 4000
  // GOLD.
  mission.RewardIndex = toNumber(order % 3 == 0 ? eGOODSTYPE::CASH : eGOODSTYPE::GOLD);
  mission.RewardValue = order % 3 == 0 ? 10 * order : 1000 * order;
}

static void addProgress(int32_t group, int32_t count, int32_t step) {
  GllaMissionData& progress = *account().GllaMissionList.emplace_back(std::make_shared<GllaMissionData>());
  progress.GroupID = group;
  progress.Count = count;
  progress.Step = step;
}

static void announce() {
  addCampaign("GC_StageClear_ExpRateUP", 1020050, 3);
  addCampaign("GC_Rotation_OpenCashSale", 1020052, 0.5);
  addCampaign("GC_Upgrade_PriceRateDown", 1020054, 2000);
  constexpr int32_t kStages = 1000, kDone = 1001;
  for (int32_t step = 1; step <= 3; ++step) {
    addMission("GM_StageClear_Cnt", kStages, step, 10 * step);
    addMission("GM_StageClear_Cnt", kDone, step, 5 * step);
  }
  // The missions of kStages ask for 10, 20 and 30, so 12 at step 2 is past the first and on the
  // way to the second. In kDone the count of 5 just reaches the first mission, with the step still
  // at 1.
  addProgress(kStages, 12, 2);
  addProgress(kDone, 5, 1);
  for (const int32_t days : {3, 4, 5, 7, 15}) {
    // The number of days is also the group's ID, which has to differ from kStages and kDone. Each
    // day is a mission of its own, and progress stands just past the middle: day 4 of 7, day 8 of
    // 15.
    for (int32_t day = 1; day <= days; ++day) addMission("GM_LoginBonus", days, day, day);
    addProgress(days, days / 2 + 1, days / 2 + 1);
  }
}

static void beginEvent() {
  const auto* event = GameSupport::GetCurrentInfluenceMissionSet(true);
  if (!event) return;
  constexpr int32_t kSpoons = 52;
  // Asks for the difference only, so the stock comes to 52 however many there were: with 20 in
  // hand, 32 are added.
  NetLocalSvr::Instance().AddItem(event->EventItemID, kSpoons - account().GetItemIDCount(event->EventItemID));
  InfluenceMissionData& own = *account().InfluenceMissionData;
  own.GroupID = static_cast<uint32_t>(event->ID);
  own.InfluID = 2;
  own.Val = {0, 3, 0, 12, 0, 4, 17};
  own.RwdFlag = 1 << 2;
  own.TgtRwdFlag = 1 << 0 | 1 << 15;

  InfluenceData& totals = *account().InfluenceData;
  // The sum of the two factions' points below; change them together.
  totals.TotalPoint = 6'201'300;
  for (const auto& [faction, points] : {std::pair{1u, 3'012'200ull}, {2u, 3'189'100ull}}) {
    InfluenceData::Piece& piece = *totals.Infos.emplace_back(std::make_shared<InfluenceData::Piece>());
    piece.InfluID = faction;
    piece.Point = points;
  }

  constexpr const char* kNames[] = {"Oda",      "Berta", "[FF0000]Anselm", "Ruprecht", "Wendel",
                                    "Adelheid", "Jost"};
  InfluenceRankData& ranking = *account().InfluenceRankData;
  ranking.IdInRankTable = 3;
  for (uint8_t i = 0; i < std::size(kNames); ++i) {
    InfluenceRankData::Piece& user =
        *ranking.Infos.emplace_back(std::make_shared<InfluenceRankData::Piece>());
    user.Name = kNames[i];
    user.Rank = i + 1;
    user.MarkID = i % 4 + 1u;
    user.Level = 61 - 5 * i;
    // Falls from 18450 to 5748 over the seven names. The numbers are unsigned, so with more than
    // nine names the last would wrap around to a huge value.
    user.InfluencePoint = 18'450u - 2'117u * i;
    // The fifth place goes to the account's own user; the others get IDs from 1000 on.
    user.UUID = i == 4 ? static_cast<uint64_t>(account().UserData->UUID) : i + 1000u;
  }
}

// On the third day of every event, with some of the first two done. Of the one for everybody only the reward
// for all days is left.
static void beginDailyEvents() {
  constexpr uint32_t kAllOfTheDay = 0b11111111111;
  for (const auto& event : Rows().DailyMissionSets) {
    const bool isDone = event.EventTarget == toNumber(eEventTarget::PUBLIC);
    // For the public event today is the last day, so that the six before it are over.
    const int32_t today = isDone ? 7 : 3;
    for (uint8_t number = 1; number <= 7; ++number) {
      auto day = std::make_shared<DailyMissionData::Piece>();
      day->GroupID = static_cast<uint32_t>(event.ID);
      day->Day = number;
      // Looks the missions up by what was set so far, so group and day have to come first. An
      // event with fewer than seven days ends at the first one without missions.
      const auto missions = GameSupport::GetDailyMissions(*day);
      if (missions.empty()) break;
      // Today began 0.4 days ago and ends in 0.6. With today at 3, day 1 ran from 2.4 to 1.4 days
      // ago and day 5 begins in 1.6 days.
      day->StartTime = GameSupport::GetCurrentServerTime().addDays(number - today - 0.4);
      day->EndTime = day->StartTime.addDays(1);
      // Counts down: 0 stands for a mission that is done, the full value for one not yet begun.
      // The value has to fit into a byte.
      for (const auto* mission : missions)
        day->NoVal[static_cast<size_t>(mission->No)] =
            static_cast<uint8_t>(isDone || number < today ? 0 : mission->MissionValue);
      // Day 1 has all eleven bits set and day 2 only the lowest, though the missions of both are
      // done. From day 3 on the flag isn't touched, except in the public event.
      if (isDone || number == 1) day->RwdFlag = kAllOfTheDay;
      if (!isDone && number == 2) day->RwdFlag = 0b1;
      account().DailyMissionData->Infos.push_back(std::move(day));
    }
  }
}

void UICampaignGallery::onFrame() {
  Super::onFrame();
  // Until the characters are there it tries again in each frame.
  if (hasBegun_ || account().CharList.empty()) return;
  hasBegun_ = true;
  announce();
  beginEvent();
  beginDailyEvents();
}

// --- The screens

static UIDailyLoginBonusPopup& board() {
  return *LobbyUIManager::Instance()->GetUI<UIDailyLoginBonusPopup>("DailyLoginBonusPopup");
}

void UICampaignGallery::OnClick_Week() {
  account().UserData->LoginBonusGroupCnt = 3;
  board().InitDailyLoginPopup();
}
void UICampaignGallery::OnClick_Mission(int32_t days) { board().InitGuerrillaLoginPopup(days); }
void UICampaignGallery::OnClick_Month() {
  // Thirteen bits, one for each day, of which only bit 2 is clear.
  constexpr uint64_t kAllButTheThird = 0b1111111111011;
  // Replaces the list, so pressing the button again leaves a single entry.
  account().UserData->ListLoginEventInfo = {{1, kAllButTheThird, 13, {}}};
  board().InitLoginEventPopup(0);
}

void UICampaignGallery::OnClick_Days(int32_t audience) {
  // Set before the popup is shown, since ShowUI gets only its name, which is the same for every
  // audience.
  UIValue::Instance()->SetValue<EParamType::DailyEventType>(static_cast<eEventTarget>(audience));
  LobbyUIManager::Instance()->ShowUI("UserWelcomeEventPopup");
}

void UICampaignGallery::OnClick_Show(const std::string& screen) {
  LobbyUIManager::Instance()->ShowUI(screen);
}

void UICampaignGallery::OnClick_News() {
  for (const char* news : {"A lamp came on in the alley.", "A ship has come in."})
    MessageEventPopup::AddMessageEventText(news);
}
