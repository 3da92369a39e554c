// Mails, login bonuses, missions, achievements, events and the tutorial.

#include "rules/missions.h"

#include "assets/config/game_config.h"
#include "core/enums/campaigns.h"
#include "economy/days.h"
#include "economy/event_boxes.h"
#include "offline/NetLocalSvr.h"
#include "rules/arena_season.h"
#include "rules/progress_checks.h"
#include "rules/requirements.h"
#include "state/times.h"

namespace {

template <class Row>
Shared<RewardData> LineOf(const Row& product) {
  return std::make_shared<RewardData>(product.ProductType, product.ProductIndex, product.ProductValue);
}

// At the very moment of its end a membership no longer counts. The login bonus hands this list on
// to economy::BeginDay.
std::vector<economy::Membership> RunningMemberships() {
  std::vector<economy::Membership> running;
  for (const auto& membership : account().UserMonthlyData->MonthlyDataList)
    if (GameSupport::GetCurrentServerTime() < membership->MonthlyEndTime)
      running.push_back({static_cast<int32_t>(membership->MonthlyTableID), membership->MonthlyEndTime});
  return running;
}

}  // namespace

// For changes after which the account is read anew. The outcome of storing is held back until the
// reload is done, so that `done` finds the account as it will stay; the reload happens even when
// storing failed.
void NetLocalSvr::SaveAndReload(const Done& done) {
  const bool isStored = Store();
  LoadLocalData();
  done(isStored ? 0 : kNotStored, nullptr);
}

// --- Mails

void NetLocalSvr::Proc_ReqMailTakeProductList(const Uids& uids, const Done& done) {
  if (uids.empty()) return done(1, nullptr);
  account().RewardList.clear();
  for (const int64_t uid : uids) {
    const auto mail = account().GetMailData(static_cast<uint64_t>(uid));
    // A mail that is gone is passed over without an error. So a uid named twice pays once: the
    // first round has erased its mail.
    if (!mail) continue;
    const auto type = static_cast<eREWARDTYPE>(mail->ProductType);
    const auto index = static_cast<int32_t>(mail->ProductIndex);
    const auto value = static_cast<int32_t>(mail->ProductValue);
    const bool isGiven = type == eREWARDTYPE::GOODS || type == eREWARDTYPE::WEAPON ||
                         type == eREWARDTYPE::GEM || type == eREWARDTYPE::CARD || type == eREWARDTYPE::ITEM ||
                         type == eREWARDTYPE::BADGE;
    // The mail goes in either case, but what isn't of these types is neither granted nor shown in
    // RewardList.
    if (isGiven) {
      Grant(mail->ProductType, index, value);
      // HardCash is a count of its own beside the goods, so cash from a mail is entered there as
      // well.
      if (type == eREWARDTYPE::GOODS && index == toNumber(eGOODSTYPE::CASH))
        account().UserData->HardCash += value;
      account().RewardList.push_back(std::make_shared<RewardData>(mail->ProductType, index, value));
    }
    std::erase(account().MailList, mail);
    --account().MailTotalCount;
  }
  Save(done);
}

void NetLocalSvr::Proc_ReqMailList(int64_t /*reciveStartIDX*/, int32_t /*viewCount*/, const Done& done) {
  // The range that was asked for plays no part; expired mails are hidden before the list is saved.
  HideExpiredMails();
  Save(done);
}

// --- Login bonuses

void NetLocalSvr::Proc_ReqReflashLoginBonus(const Done& done) {
  UserData& user = *account().UserData;
  // This works on a copy of the calendar and changes nothing itself. When no day begins, the
  // account stays as it was and the answer is 1; otherwise the five values are written back below.
  const auto day = economy::BeginDay(Rows(),
                                     {.group = user.LoginBonusGroupID,
                                      .day = user.LoginBonusGroupCnt,
                                      .last = user.LoginBonusRecentDate,
                                      .days = user.LoginTotalCount,
                                      .daysInARow = user.LoginContinuityCount},
                                     RunningMemberships(), GameSupport::GetCurrentServerTime());
  if (!day) return done(1, nullptr);
  user.LoginBonusGroupID = day->calendar.group;
  user.LoginBonusGroupCnt = day->calendar.day;
  user.LoginBonusRecentDate = day->calendar.last;
  user.LoginTotalCount = day->calendar.days;
  user.LoginContinuityCount = day->calendar.daysInARow;
  // The member without arguments, not economy::BeginDay from above.
  BeginDay();
  for (const economy::Letter& letter : day->letters) Send(letter);
  SetClearMission(eMISSIONTYPE::WM_Con_DailyLogin);
  for (const Shared<CharData>& character : account().CharList) {
    // Set, not added to: what was left of yesterday's presents and entrances is lost.
    character->FavorPreCnt = CurrentGameConfig().DayPresentCount;
    character->SecretQuestCount = CurrentGameConfig().SecretQuestEntranceCount;
  }
  Save(done);
}

// --- Missions and achievements

void NetLocalSvr::SetWeekMissions(int32_t set) {
  WeekMissionData& week = *account().WeekMissionData;
  // Clears the reward flags and the reset date too, so a caller has to set the date afterwards.
  week = {};
  week.fWeekMissionSetID = static_cast<uint32_t>(set);
  // The slots hold what is still to be done, beginning with the full counts; a set must not have
  // more missions than there are slots. Without a row they stay 0, but then there are no products
  // to claim either.
  if (const auto* row = Rows().FindWeeklyMissionSet(set))
    std::ranges::transform(GameSupport::GetWeeklyMissions(*row), week.fMissionRemainCntSlot.begin(),
                           [](const auto& mission) { return static_cast<uint32_t>(mission.count); });
}

// A new account has its first missions already, but no end for them.
void NetLocalSvr::BeginWeek() {
  WeekMissionData& week = *account().WeekMissionData;
  if (GameSupport::GetCurrentServerTime() < week.fWeekMissionResetDate) return;
  // With no end yet, the first set is kept and just gets its end; otherwise the next set takes
  // over.
  if (!week.fWeekMissionResetDate.isNone())
    SetWeekMissions(economy::NextWeek(Rows(), static_cast<int32_t>(week.fWeekMissionSetID)));
  // Has to come after SetWeekMissions, which wipes the date. Left empty, it would let the next
  // call begin yet another week.
  week.fWeekMissionResetDate = GameSupport::GetCuttentWeekEndTime();
}

void NetLocalSvr::Proc_ReqRewardWeekMission(const Ids& indexlist, const Done& done) {
  WeekMissionData& week = *account().WeekMissionData;
  const auto* set = Rows().FindWeeklyMissionSet(static_cast<int32_t>(week.fWeekMissionSetID));
  const auto products = set ? Rows().FindAllRandom([set](const GameTable::Random::Param& row) {
    return row.GroupID == set->RewardGroupID;
  })
                            : std::vector<const GameTable::Random::Param*>();
  // Bits are set in a copy, so a refusal at a later index leaves the flags untouched. It also
  // catches doubles: for the list 2, 2 the second finds bit 2 set and the whole request is
  // refused.
  uint32_t taken = week.fMissionRewardFlag;
  account().RewardList.clear();
  for (const int32_t n : indexlist) {
    // Products may outnumber the slots. An index behind the slots has no count of its own, so for
    // it the reward bit alone decides.
    const bool isMission = n >= 0 && n < std::ssize(week.fMissionRemainCntSlot);
    if (n < 0 || n >= std::ssize(products) || GameSupport::IsComplateMissionRecive(taken, n) ||
        (isMission && week.fMissionRemainCntSlot[static_cast<size_t>(n)] > 0))
      return done(1, nullptr);
    GameSupport::DoOnOffBitIdx(taken, n, true);
  }

  week.fMissionRewardFlag = taken;
  // A second round, since mails may go out only once the whole list has passed. RewardList merely
  // shows what the mails bring.
  for (const int32_t n : indexlist) {
    const GameTable::Random::Param& product = *products[static_cast<size_t>(n)];
    AddMail(CurrentGameConfig().WeeklyMailTypeID, "1", product.ProductType, product.ProductIndex,
            product.ProductValue);
    account().RewardList.push_back(LineOf(product));
  }
  Save(done);
}

void NetLocalSvr::BeginAchievements() {
  // A group enters at its first step with a value of 0. Groups that are present keep their
  // progress, so this can run again, for instance after rows were added.
  for (const auto& row : Rows().Achieves)
    if (row.GroupOrder == 1 && !account().GetAchieveData(row.GroupID))
      account().AchieveList.push_back(std::make_shared<AchieveData>(row.GroupID, row.GroupOrder, 0));
}

void NetLocalSvr::Proc_ReqRewardTakeAchieve(const Ids& groups, const Done& done) {
  // The shared record that gathers the points; without it no reward is given at all.
  const auto points = account().GetAchieveData(CurrentGameConfig().AchieveContributionGroupID);
  Rewards won;
  for (const int32_t group : groups) {
    const auto achieve = account().GetAchieveData(group);
    // Unlike weekly missions, a group that isn't ready is skipped and the others still pay. A
    // group named twice pays a second time if its next step is complete as well.
    if (!points || !achieve || !GameSupport::IsAchievementComplete(*achieve)) continue;
    const GameTable::Achieve::Param& reward = *achieve->TableData;
    won.push_back(
        std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS), reward.RewardGoods, reward.RewardValue));
    points->Value += reward.RewardAchievePoint;
    account().UserData->AddGoods(static_cast<eGOODSTYPE>(reward.RewardGoods), reward.RewardValue);
    // The row must be looked up again after the step, or the achievement would go on being
    // measured by the old one. `reward` still refers to the old row.
    ++achieve->GroupOrder;
    achieve->SetTable();
  }
  if (won.empty()) return done(2, nullptr);
  account().RewardList = won;
  Save(done);
}

// --- Events

// Trades have a record for each step, boxes one for the box that is open.
void NetLocalSvr::BeginEvents() {
  for (const economy::EventSet& event : Rows().EventSets) {
    const bool isTrade = static_cast<eEventRewardKind>(event.EventType) == eEventRewardKind::EXCHANGE;
    const int32_t steps = isTrade ? economy::StepCount(Rows(), event) : 1;
    for (int32_t step = 1; step <= steps; ++step) {
      // A box is looked for without its step, because a reset moves that on: with box 3 open,
      // asking for step 1 could find nothing and add a second record.
      if (isTrade ? account().GetEventSetData(event.EventID, step) : account().GetEventSetData(event.EventID))
        continue;
      const auto record = std::make_shared<EventSetData>(event.EventID, step);
      record->RewardItemCount = economy::FullBox(Rows(), event, step);
      account().EventSetDataList.push_back(record);
    }
  }
}

void NetLocalSvr::Proc_ReqEventRewardReset(int32_t eventID, const Done& done) {
  const auto record = account().GetEventSetData(eventID);
  if (!record || !record->TableData) return done(1, nullptr);
  // The step comes first, as the new filling depends on it.
  record->RewardStep = economy::NextBox(Rows(), *record->TableData, record->RewardStep);
  ++record->Count;
  record->RewardItemCount = economy::FullBox(Rows(), *record->TableData, record->RewardStep);
  SaveAndReload(done);
}

void NetLocalSvr::Proc_ReqEventRewardTake(int32_t eventID, int32_t cnt, int32_t eventresetstep, int32_t idx,
                                          const Done& done) {
  const auto record = account().GetEventSetData(eventID, eventresetstep);
  if (!record || !record->TableData) return done(1, nullptr);
  const auto deal =
      economy::TakeEventReward(Rows(), *record->TableData, eventresetstep, record->RewardItemCount, cnt, idx);
  Rewards won;
  // What is left is written only after the deal is closed, so a refusal takes nothing out of the
  // box.
  if (!deal || !Close(*deal, won)) return done(1, nullptr);
  record->RewardItemCount = deal->left;
  account().RewardList = won;
  SaveAndReload(done);
}

// --- The tutorial

void NetLocalSvr::Proc_ReqSetTutorialVal(int32_t state, int32_t step, const Done& done) {
  account().UserData->SetTutorial(state, step);
  SaveAndReload(done);
}
void NetLocalSvr::Proc_ReqSetTutorialFlag(int64_t flags, const Done& done) {
  // Replaces the whole set of flags: the caller has to pass the old ones along with the new.
  account().UserData->TutorialFlag = flags;
  SaveAndReload(done);
}
