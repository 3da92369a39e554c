// When each red dot of the lobby is on.

#include "core/CurrentGameConfig.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/shell/NotificationManager.h"
#include "rules/campaigns.h"
#include "rules/character_growth.h"
#include "rules/character_work.h"
#include "rules/daily_events.h"
#include "rules/friends.h"
#include "rules/growth_checks.h"
#include "rules/missions.h"
#include "rules/passes.h"
#include "rules/progress_checks.h"
#include "rules/requirements.h"
#include "rules/store_sales.h"
#include "state/GameInfo.h"
#include "state/times.h"

using eTYPE = NotificationManager::eTYPE;
using enum eTYPE;

// --- Characters

static bool hasCharacterWork() {
  // One CharacterWork serves the whole walk, which stops at the first character with something to
  // do.
  GameSupport::CharacterWork work;
  return std::ranges::any_of(account().CharList,
                             [&](const auto& character) { return work.IsThereFor(*character); });
}

// The character in view may be missing, or be one the account has no record of. Both mean that the
// dot stays off.
static bool viewedCharacterTakesGift() {
  const LobbyPlayer* viewed = RenderTargetChar::Character();
  const auto character = viewed ? account().GetCharDataByTableID(viewed->tableId) : nullptr;
  return character && GameSupport::CharacterWork().TakesGift(*character);
}

// --- Facilities and dispatches

// What a facility is stands in its place in the list. Those that belong together are built and raised as one.
static bool hasFacilityWork(size_t place) {
  const auto& facilities = account().FacilityList;
  // The places are fixed numbers in IsDue, while the list comes from the account. A place beyond
  // its end, or one without a table row, counts as no work.
  if (place >= facilities.size() || !facilities[place]->TableData) return false;
  // If places 2, 3 and 4 shared a ParentsID, asking for place 2 would gather all three, and
  // finished work at place 4 would light the dot of place 2.
  const int32_t parent = facilities[place]->TableData->ParentsID;
  SharedList<FacilityData> group;
  for (const auto& facility : facilities)
    if (facility->TableData && facility->TableData->ParentsID == parent) group.push_back(facility);
  // The group holds at least the facility at `place` itself, so it has a front. That first member
  // in the list's order answers for building and raising, while finished work counts for each
  // member. At level 0 nothing but building is asked about.
  if (facilities[place]->Level == 0) return GameSupport::IsFacilityActive(*group.front());
  return GameSupport::IsFacilityLevelUp(*group.front()) ||
         std::any_of(group.begin(), group.end(),
                     [](const auto& facility) { return GameSupport::IsFacilityComplete(*facility); });
}

static bool hasDispatchWork() {
  const auto& dispatches = account().Dispatches;
  const DateTime now = GameSupport::GetCurrentServerTime();
  // A dispatch without an end time is passed over, since nothing is under way there. One that ends
  // at this very moment isn't over yet.
  const bool isOver = std::any_of(dispatches.begin(), dispatches.end(), [now](const auto& dispatch) {
    return !dispatch->EndTime.isNone() && dispatch->EndTime < now;
  });
  if (isOver) return true;
  const auto& slots = Rows().CardDispatchSlots.rows();
  // The account's dispatches stand for the slots that are open already, so the walk begins at the
  // first one after them: with 2 dispatches, at the row with index 2. It is enough that the
  // player's level reaches what one of the remaining slots needs.
  for (size_t i = dispatches.size(); i < slots.size(); ++i)
    if (account().UserData->Level >= slots[i].NeedRank) return true;
  return false;
}

// --- The faction event

// Rewards in the order of what they ask for; each has a bit from `firstBit` on.
static bool hasTargetReward(int32_t rewardGroup, uint64_t reached, int32_t firstBit) {
  int32_t bit = firstBit;
  for (const auto* reward :
       Rows().FindAllRandom([rewardGroup](const auto& row) { return row.GroupID == rewardGroup; })) {
    // The first reward out of reach ends the search, as those after it ask for more. With 500
    // reached and rewards at 100, 300 and 600, the first two have their bits checked and the third
    // gives false. A Value of 0 or less is always reached; it is tested before the cast, which
    // would turn a negative number into a huge one.
    if (reward->Value > 0 && static_cast<uint64_t>(reward->Value) > reached) return false;
    // The bit moves on with each reward that is reached, claimed or not, and so keeps step with
    // the rows.
    if (!GameSupport::IsComplateMissionRecive(account().InfluenceMissionData->TgtRwdFlag, bit++)) return true;
  }
  return false;
}

static bool hasFactionReward() {
  using Target = PktInfoMission::Influ::TARGET;
  const InfluenceMissionData& data = *account().InfluenceMissionData;
  const auto group = static_cast<int32_t>(data.GroupID);
  // Without a row for the event both kinds of target rewards are skipped, but the missions below
  // are still looked at.
  if (const auto* event = Rows().FindInfluenceMissionSet(group)) {
    // The rewards of the whole event and those of the player's faction keep their claims in the
    // same TgtRwdFlag, each from its own first bit. The first kind is measured by the total of
    // points, the second by how many of the event's items the player holds.
    if (hasTargetReward(event->RewardGroupID, account().InfluenceData->TotalPoint,
                        toNumber(Target::ALL_START_)))
      return true;
    const auto* faction = Rows().FindInfluenceInfo([&](const auto& row) {
      return row.GroupID == group && row.No == static_cast<int32_t>(data.InfluID);
    });
    const auto items =
        static_cast<uint64_t>(account().GetItemIDCount(GameSupport::GetCurrentInfluenceEventItemID()));
    if (faction && hasTargetReward(faction->RewardGroupID, items, toNumber(Target::SINGLE_START_)))
      return true;
  }
  const auto missions =
      Rows().FindAllInfluenceMission([group](const auto& row) { return row.GroupID == group; });
  // Rows and saved values are matched by position, and either side may be longer, so the walk ends
  // with the shorter one.
  const size_t known = std::min(missions.size(), data.Val.size());
  for (size_t i = 0; i < known; ++i)
    if (data.Val[i] == 0 && !GameSupport::IsComplateMissionRecive(data.RwdFlag, static_cast<int32_t>(i)))
      return true;
  return false;
}

// --- Friends, passes and campaigns

static bool canGivePoints() {
  // Without friends there is nobody to give to, whatever the time says. The waiting time must have
  // passed, not just be reached.
  return !account().CommunityData->FriendList.empty() &&
         account().UserData->NextFrientPointGiveTime < GameSupport::GetCurrentServerTime();
}
static bool hasFriendPoints() {
  return canGivePoints() ||
         (!account().CommunityData->FriendList.empty() && GameSupport::GetFriendPointTakeCheck());
}

static bool hasPassReward(ePassSystemType pass) { return GameSupport::GetPassRewardFlag(toNumber(pass)); }
static bool hasAnyPassReward() {
  // Walks the entries of the enum itself, so a new kind of pass counts for the PASS dot without a
  // change here. A tab of its own still needs a case in IsDue.
  return std::ranges::any_of(enumEntries<ePassSystemType>(),
                             [](const auto& pass) { return hasPassReward(pass.value); });
}

static bool hasCampaignReward() {
  const auto& missions = account().ServerData->GuerrillaMissionList;
  return std::any_of(missions.begin(), missions.end(),
                     [](const auto& mission) { return GameSupport::IsGuerrillaMissionComplete(*mission); });
}

static bool hasSale() {
  // A sale in one of the three gacha stores is enough for the dot.
  const GameConfig& config = CurrentGameConfig();
  return GameSupport::IsStoreSaleApply(config.FreeGachaStoreID) ||
         GameSupport::IsStoreSaleApply(config.SalePremiumGachaStoreID) ||
         GameSupport::IsStoreSaleApply(config.SaleGoldGachaStoreID);
}

// --- All of them

static constexpr std::array kFacilityKinds = {FAC_CHAR_EXP,     FAC_CHAR_SP, FAC_WEAPON_EXP,
                                              FAC_ITEM_COMBINE, FAC_TRADE,   FAC_OPERATION_ROOM};

// Works out the answer for one dot from the state at the time of the call and leaves its sprite
// alone. The dot of a whole is on when one of its parts has something, so a new part must be added
// to the whole as well.
bool NotificationManager::IsDue(eTYPE type) const {
  // The local name hides the function account() for the rest of the method, so the call needs the
  // leading `::`.
  const GameInfo& account = ::account();
  switch (type) {
    case MENU: return IsAchievementComplete || account.IsNewYouTubeLink();
    case USERMARK: return IsAchievementComplete || !account.NewIconList.empty();
    case ACHIEVEMENT: return IsAchievementComplete;
    case BOOK: return NewBookTotal() != 0;
    case MAIL: return account.MailTotalCount > 0;

    case CHAR: return hasCharacterWork();
    case ITEM_TAB_FAVOR: return viewedCharacterTakesGift();

    case ITEM:
      return !account.NewCardList.empty() || !account.NewWeaponList.empty() || !account.NewGemList.empty() ||
             !account.NewItemList.empty() || !account.NewBadgeList.empty();
    case ITEM_TAB_WEAPON: return !account.NewWeaponList.empty();
    case ITEM_TAB_GEM: return !account.NewGemList.empty();
    case ITEM_TAB_CARD: return !account.NewCardList.empty();
    case ITEM_TAB_ITEM: return !account.NewItemList.empty();
    case ITEM_TAB_BADGE: return !account.NewBadgeList.empty();
    case GACHA: return hasSale();

    case FACILITY:
      // Asks this same method about each part. None of the parts leads back to FACILITY, so it
      // goes one step deep and no further.
      return std::any_of(kFacilityKinds.begin(), kFacilityKinds.end(),
                         [this](eTYPE part) { return IsDue(part); });
    // These numbers are places in the account's FacilityList, not ids, and must follow the order
    // of that list. Places 3, 4, 6 and 7 have no dot of their own; their finished work shows where
    // they share a ParentsID with one of the places asked for.
    case FAC_CHAR_EXP: return hasFacilityWork(0);
    case FAC_CHAR_SP: return hasFacilityWork(1);
    case FAC_WEAPON_EXP: return hasFacilityWork(2);
    case FAC_ITEM_COMBINE: return hasFacilityWork(5);
    case FAC_TRADE: return hasFacilityWork(8);
    case FAC_OPERATION_ROOM: return hasFacilityWork(9);
    case DISPATCH: return hasDispatchWork();

    case WMISSION: return GameSupport::GetPossibleReciveMissionRewardCount() > 0;
    case CAMPAIGN: return hasCampaignReward();
    case INFLUENCE: return hasFactionReward();
    case WELCOME_EVENT: return GameSupport::IsValidDailyEventState(eEventTarget::WELCOME);
    case COMEBACK_EVENT: return GameSupport::IsValidDailyEventState(eEventTarget::COMEBACK);
    case PUBLIC_EVENT: return GameSupport::IsValidDailyEventState(eEventTarget::PUBLIC);

    case PASS: return hasAnyPassReward() || GameSupport::GetPassMissionFlag();
    case PASS_TAB_MISSION: return GameSupport::GetPassMissionFlag();
    case PASS_TAB_REWARD:
    case PASS_TAB_GOLD: return hasPassReward(ePassSystemType::Gold);
    case PASS_TAB_RANK: return hasPassReward(ePassSystemType::Rank);
    case PASS_TAB_STORY: return hasPassReward(ePassSystemType::Story);

    case FRIEND: return hasFriendPoints() || !account.CommunityData->FriendAskFromUserList.empty();
    case FRIEND_LIST: return hasFriendPoints();
    case FRIEND_APPLY: return !account.CommunityData->FriendAskFromUserList.empty();
    case FRIEND_ALL_CONFIRM: return GameSupport::GetFriendPointTakeCheck();
    case FRIEND_ALL_GIVE: return canGivePoints();

    default: return false;  // whoever shows it decides
  }
}

// Sets all the dots at once. The index of a sprite in kNoticeSprList is the number of its eTYPE,
// so the list and the enum must keep the same order.
void NotificationManager::CheckNotification() {
  for (int32_t type = 0; type < std::ssize(kNoticeSprList); ++type) {
    const auto kind = static_cast<eTYPE>(type);
    // This dot depends on the character in view, so the round over all dots switches it off. A
    // call for this type alone makes no such exception.
    const bool needsItsScreen = kind == ITEM_TAB_FAVOR;
    SetActiveNoticeSpr(type, !needsItsScreen && IsDue(kind));
  }
}

void NotificationManager::CheckNotification(eTYPE type) {
  // Those without a rule, and those that only follow what they belong to.
  constexpr std::array kNotAlone = {
      SHOP,      BATTLE, PRIVATEROOM, SHOP_MPOINT, ARENA, FRIEND_ADD, FRIEND_ALL_CONFIRM, FRIEND_ALL_GIVE,
      FAC_TRADE, BOOK,   NOTICE};
  // A call for one of these does nothing. The parts among them, such as FAC_TRADE or
  // FRIEND_ALL_GIVE, are still set along with FACILITY or FRIEND_LIST below, because those loops
  // call Check directly. Through CheckNotification they would be dropped here.
  if (std::find(kNotAlone.begin(), kNotAlone.end(), type) != kNotAlone.end()) return;
  if (type == FACILITY)
    for (const eTYPE part : kFacilityKinds) Check(part);
  if (type == FRIEND_LIST)
    for (const eTYPE part : {FRIEND_ALL_CONFIRM, FRIEND_ALL_GIVE}) Check(part);
  Check(type);
}

void NotificationManager::CheckALLFriend() {
  // FRIEND_LIST brings its two buttons along, so these three calls check five dots.
  for (const eTYPE type : {FRIEND, FRIEND_LIST, FRIEND_APPLY}) CheckNotification(type);
}

bool NotificationManager::CheckFreeStroe(int32_t) const {
  return GameSupport::IsStoreSaleApply(CurrentGameConfig().FreeGachaStoreID);
}

void NotificationManager::SetActiveNoticeSpr(int32_t type, bool show) {
  // The range is tested while the number is still signed: as a size_t, -1 would become a huge
  // index.
  if (type >= 0 && type < std::ssize(kNoticeSprList))
    setActive(kNoticeSprList[static_cast<size_t>(type)], show);
}
