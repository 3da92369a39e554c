/*
 * Tells where the account stands in the weekly season and what its result brings. ArenaPlayFlag
 * compares the season's end, taken from the server or from nextEnd, with the date in the battle
 * record. The other functions turn scores, promotion games and ranks into grades, marks and reward
 * rows; they only read the account and the tables.
 */
#include "rules/arena_season.h"

#include "core/CurrentGameConfig.h"
#include "economy/days.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

constexpr int32_t kWeek = 7;

DateTime endOfSettlement(DateTime seasonEnd) {
  return seasonEnd.addHours(CurrentGameConfig().ArenaEndResultHour);
}

// The device's own calendar, where no server has one.
DateTime nextEnd(DateTime now) {
  const GameConfig& config = CurrentGameConfig();
  // The remainder can be negative. With end day 0 and today being day 3 it is -3, so the search
  // starts 10 days back, steps to 3 days back and, if that settlement is over, to 4 days ahead.
  // Starting a week early keeps an end that has passed but is still being settled.
  const int32_t day = (config.ArenaEndDay - now.dayOfWeek()) % kWeek;
  DateTime end = now.date().addDays(day - kWeek).addHours(config.ArenaEndTime);
  while (endOfSettlement(end) <= now) end = end.addDays(kWeek);
  return end;
}

}  // namespace

DateTime GetCurrentWeekArenaEndTime() {
  return account().IsConnect() ? account().ServerData->ArenaSeasonEndTime : nextEnd(GetCurrentServerTime());
}

DateTime GetCuttentWeekEndTime() { return economy::EndOfWeek(CurrentGameConfig(), GetCurrentServerTime()); }

eArenaState ArenaPlayFlag() {
  if (account().ServerData->ArenaState != 0) return eArenaState::COMBINE;
  const DateTime end = GetCurrentWeekArenaEndTime(), now = GetCurrentServerTime();
  // Tested before the settlement hours, so a record with another season's date gives REWARD even
  // during them.
  if (end != account().UserBattleData->Now_RewardDate) return eArenaState::REWARD;
  const bool isSettled = now.day() == end.day() && end <= now && now <= endOfSettlement(end);
  return isSettled ? eArenaState::COMBINE : eArenaState::PLAYING;
}

int32_t GetArenaGradeWithNowPoint(int64_t score, eArenaGradeFlag flag) {
  const GameTable::ArenaGrade::Param* reached = nullptr;
  for (const auto& row : Rows().ArenaGrades) {
    // Relies on rows in rising order of ReqScore: with 0, 100 and 200, a score of 150 stops at the
    // third row and keeps the second.
    if (score < row.ReqScore) break;
    reached = &row;
  }
  if (!reached || flag == eArenaGradeFlag::NONE) return 0;
  return flag == eArenaGradeFlag::GRADE ? reached->Grade : reached->GradeID;
}

std::vector<eArenaGradeUpFlag> IsArenaGradeUpWinLoseFlags() {
  const ::UserBattleData& record = *account().UserBattleData;
  const int32_t games = CurrentGameConfig().ArenaPromotionCnt;
  std::vector<eArenaGradeUpFlag> marks(static_cast<size_t>(std::max(games, 0)), eArenaGradeUpFlag::NONE);
  // Each bit of Now_PromotionWinCnt stands for a game, the lowest for the first. Five games with
  // two remaining and a value of 5, binary 101, give WIN, LOSE, WIN, NONE, NONE.
  for (int32_t game = 0; game < std::min(games, games - record.Now_PromotionRemainCnt); ++game)
    marks[static_cast<size_t>(game)] =
        record.Now_PromotionWinCnt >> game & 1 ? eArenaGradeUpFlag::WIN : eArenaGradeUpFlag::LOSE;
  return marks;
}

const GameTable::ArenaReward::Param* FindArenaReward(eArenaRewardType type, int32_t rankOrGrade) {
  return Rows().FindArenaReward([=](const auto& row) {
    return row.RewardType == toNumber(type) &&
           (type == eArenaRewardType::RANK ? row.RewardValue >= rankOrGrade : row.RewardValue == rankOrGrade);
  });
}

const GameTable::ArenaReward::Param* GetSeasonReward() {
  const ::UserBattleData& record = *account().UserBattleData;
  // A rank below 1 means no rank, and then the grade's id decides.
  return record.SR_Rank < 1 ? FindArenaReward(eArenaRewardType::GRADE, record.Now_GradeId)
                            : FindArenaReward(eArenaRewardType::RANK, record.SR_Rank);
}

std::vector<const GameTable::Random::Param*> GetArenaRewardThings(
    const GameTable::ArenaReward::Param* reward) {
  // Null is accepted, so the result of FindArenaReward or GetSeasonReward can be passed on
  // untested.
  if (!reward) return {};
  return Rows().FindAllRandom([reward](const auto& row) { return row.GroupID == reward->RewardGroupID; });
}

}  // namespace GameSupport
