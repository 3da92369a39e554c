/*
 * Works out the score, grade, streak and coins that a match of the arena leaves behind.
 * CountArenaMatch changes the record it is given and passes the new score to SetArenaScore, so
 * that best score and grade follow it. GetArenaCoins only returns a number, which the caller adds
 * to the goods.
 */
#include "offline/arena_answers.h"

#include "core/CurrentGameConfig.h"
#include "rules/arena_season.h"
#include "rules/growth.h"

using GameSupport::valueAt;

void SetArenaScore(PktInfoUserArenaRec& record, int64_t score) {
  // Raised to 0 before the cast: 20 - 50 would otherwise become a huge unsigned score.
  record.nowScore_ = static_cast<uint64_t>(std::max<int64_t>(score, 0));
  record.sr_BestScore_ = std::max(record.sr_BestScore_, record.nowScore_);
  record.nowGradeID_ = static_cast<uint32_t>(GameSupport::GetArenaGradeWithNowPoint(
      static_cast<int64_t>(record.nowScore_), eArenaGradeFlag::GRADE_ID));
}

// Each kind of win has its place in the configuration's lists; a loss counts as the first one.
void CountArenaMatch(PktInfoUserArenaRec& record, int32_t result) {
  const ::GameConfig& config = CurrentGameConfig();
  const bool isWon = result > 0;
  const int32_t kind = isWon ? result - 1 : 0;
  const int32_t base = valueAt(config.ArenaBaseScore, kind, "ArenaBaseScore");
  const float lost =
      static_cast<float>(base) * valueAt(config.ArenaLoseScoreRate, kind, "ArenaLoseScoreRate");
  SetArenaScore(record, static_cast<int64_t>(record.nowScore_) + (isWon ? base : -toInt(lost)));

  int32_t& streak = record.nowWinLoseCnt_;
  // A turn of luck starts at one: after 4 wins a loss gives min(4, 0) - 1 = -1, and a win after
  // that max(-1, 0) + 1 = 1.
  streak = isWon ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1;
  record.sr_BestWinCnt_ = std::max(record.sr_BestWinCnt_, static_cast<uint32_t>(std::max(streak, 0)));
  ++record.sr_TotalCnt_;
  uint32_t* const wins[] = {&record.sr_FirstWinCnt_, &record.sr_SecondWinCnt_, &record.sr_ThirdWinCnt_};
  if (isWon) ++*wins[kind];
}

int32_t GetArenaCoins(int32_t result, bool hasCoinBuff) {
  if (result <= 0) return 0;
  const ::GameConfig& config = CurrentGameConfig();
  const float rate = hasCoinBuff ? 1 + config.ArenaCoinBuffRate : 1;
  return toInt(static_cast<float>(valueAt(config.ArenaBaseCoin, result - 1, "ArenaBaseCoin")) * rate);
}
