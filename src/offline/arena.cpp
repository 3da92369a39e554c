// The arena. The device knows no other players, so the computer's teams play, and nobody is ranked. It builds
// the records that a server would send, and the account takes them as it does theirs.

#include "offline/NetLocalSvr.h"
#include "offline/arena_answers.h"
#include "requests/answers.h"
#include "rules/arena_power.h"
#include "rules/arena_season.h"
#include "state/packet_time.h"
#include "state/times.h"

namespace {

using enum eGOODSTYPE;

// The handler brings the record into the account just as if a server had sent it, so Take has to
// come before Store. The copy is returned because done wants the same answer.
template <class Handler, class Record>
std::shared_ptr<Record> Take(Handler handler, const Record& record) {
  const auto answer = std::make_shared<Record>(record);
  handler(answer);
  return answer;
}

PktInfoTime ToServerTime(DateTime local) { return ToPktTime(GameSupport::GetServerTimeByLocalTime(local)); }

// The grade isn't copied: SetArenaScore derives it from the score, and both users of this record
// go through that function.
PktInfoUserArenaRec RecordOf(const UserBattleData& data) {
  PktInfoUserArenaRec record;
  record.lastRewardTime_ = ToServerTime(data.Now_RewardDate);
  record.nowScore_ = static_cast<uint64_t>(data.Now_Score);
  record.nowWinLoseCnt_ = data.Now_WinLoseCnt;
  record.sr_BestScore_ = static_cast<uint64_t>(data.SR_BestScore);
  record.sr_BestWinCnt_ = static_cast<uint32_t>(data.SR_BestWinningStreak);
  record.sr_TotalCnt_ = static_cast<uint32_t>(data.SR_TotalCnt);
  record.sr_FirstWinCnt_ = static_cast<uint32_t>(data.SR_FirstWinCnt);
  record.sr_SecondWinCnt_ = static_cast<uint32_t>(data.SR_SecondWinCnt);
  record.sr_ThirdWinCnt_ = static_cast<uint32_t>(data.SR_ThirdWinCnt);
  return record;
}

}  // namespace

void NetLocalSvr::PersistArena(Saved& saved) {
  // Fixes the number of places before the loop, so that empty places are saved and loaded too.
  account().TeamcharList.resize(GameSupport::kArenaTeamSize);
  for (size_t i = 0; i < account().TeamcharList.size(); ++i)
    saved("ArenaTeam_", static_cast<int32_t>(i), account().TeamcharList[i]);
  saved("ArenaTeam_CardFormation", account().UserData->ArenaCardFormationID);

  ::UserBattleData& record = *account().UserBattleData;
  saved("Arena_Score", record.Now_Score);
  saved("Arena_Grade", record.Now_GradeId);
  saved("Arena_Streak", record.Now_WinLoseCnt);
  saved("Arena_SeasonEnd", record.Now_RewardDate);
  saved("Arena_BestScore", record.SR_BestScore);
  saved("Arena_BestStreak", record.SR_BestWinningStreak);
  saved("Arena_Matches", record.SR_TotalCnt);
  saved("Arena_FirstWins", record.SR_FirstWinCnt);
  saved("Arena_SecondWins", record.SR_SecondWinCnt);
  saved("Arena_ThirdWins", record.SR_ThirdWinCnt);
}

void NetLocalSvr::Proc_ReqArenaSeasonPlay(const Done& done) {
  const ::UserBattleData& last = *account().UserBattleData;
  const eArenaState state = GameSupport::ArenaPlayFlag();
  if (state == eArenaState::COMBINE) return done(1, nullptr);
  PktInfoUserArenaRec season = RecordOf(last);
  // Taken out now, because the record is emptied below when a season has ended.
  int32_t score = last.Now_Score;
  if (state == eArenaState::REWARD) {
    // Without a reward date no season was played yet: there is nothing to reward, and the score
    // starts at ArenaInitScore.
    const bool isFirst = last.Now_RewardDate.isNone();
    if (!isFirst)
      for (const auto* thing : GameSupport::GetArenaRewardThings(GameSupport::GetSeasonReward()))
        AddMail(eMailType::ArenaReward, "", thing->ProductType, thing->ProductIndex, thing->ProductValue);
    // Wins, streak and best score start over. The account still holds the old season until Take,
    // so the rewards above were worked out from that one.
    season = {};
    season.lastRewardTime_ = ToServerTime(GameSupport::GetCurrentWeekArenaEndTime());
    // May fall below zero: 300 less a deduction of 500 gives -200, which SetArenaScore raises to
    // 0.
    score = isFirst ? CurrentGameConfig().ArenaInitScore : score - CurrentGameConfig().ArenaSubScore;
  }
  SetArenaScore(season, score);
  const auto answer = Take(RecvAckArenaSeasonPlay, season);
  done(Store() ? 0 : kNotStored, answer);
}

void NetLocalSvr::Proc_ReqSetArenaTeam(const Uids& teamCharList, int32_t cardFormation, const Done& done) {
  PktInfoUserArenaTeam team;
  // Heroes beyond the team's places are dropped; places without a hero keep the record's initial
  // value.
  std::copy_n(teamCharList.begin(), std::min(teamCharList.size(), team.CUIDs_.size()), team.CUIDs_.begin());
  team.cardFrmtID_ = static_cast<uint32_t>(cardFormation);
  const auto answer = Take(RecvAckSetArenaTeam, team);
  done(Store() ? 0 : kNotStored, answer);
}

void NetLocalSvr::Proc_ReqArenaEnemySearch(const Done& done) {
  constexpr uint64_t kComputer = 1;
  const auto* grade = Rows().FindArenaGrade(account().UserBattleData->Now_GradeId);
  // An unknown grade makes the search free.
  const int32_t price = grade ? grade->MatchPrice : 0;
  if (!GameSupport::IsArenaPlaying() || !account().UserData->IsGoods(GOLD, price)) return done(1, nullptr);
  PktInfoArenaSearchEnemyAck found;
  found.enemyInfo_.userInfo_.uuid_ = kComputer;
  // The answer carries the gold that is left, not the price. IsGoods was asked first, so the
  // difference isn't negative when it is cast to unsigned.
  found.userGold_ = static_cast<uint64_t>(account().UserData->GetGoods(GOLD) - price);
  const auto answer = Take(RecvAckArenaEnemySearch, found);
  done(Store() ? 0 : kNotStored, answer);
}

void NetLocalSvr::Proc_ReqArenaGameStart(const Uids& buffItems, bool hasCoinBuff, const Done& done) {
  UserData& user = *account().UserData;
  const int32_t battlePoints = CurrentGameConfig().ArenaUseBP;
  const int32_t price = hasCoinBuff ? GameSupport::GetArenaCoinBuffPrice() : 0;
  if (!GameSupport::IsArenaPlaying() || !user.IsGoods(BP, battlePoints) || !user.IsGoods(GOLD, price))
    return done(1, nullptr);
  PktInfoArenaGameStartAck start;
  // Items are only noted in the answer here, so that a missing one can still refuse the match with
  // nothing spent. A stack of 3 is noted with 2 remaining; a stack of 1 with 0 and the flag for
  // deletion.
  for (const int64_t uid : buffItems) {
    const auto stack = firstOf(account().ItemList, &ItemData::ItemUID, uid);
    if (!stack || stack->Count < 1) return done(1, nullptr);
    PktInfoConsumeItem::Piece& used = start.useItemInfos_.infos_.emplace_back();
    used.uid_ = static_cast<uint64_t>(uid);
    used.delCnt_ = 1;
    used.remainCnt_ = static_cast<uint32_t>(stack->Count - 1);
    used.delFlag_ = stack->Count == 1;
  }
  start.userGold_ = static_cast<uint64_t>(user.GetGoods(GOLD) - price);
  // Battle points are taken directly, while gold and items go through the answer. This stands
  // after the last refusal.
  user.SubGoods(BP, battlePoints);
  // Remembered for Proc_ReqArenaGameEnd, which pays the coins.
  hasArenaCoinBuff_ = hasCoinBuff;
  const auto answer = Take(RecvAckArenaGameStart, start);
  done(Store() ? 0 : kNotStored, answer);
}

void NetLocalSvr::Proc_ReqArenaGameEnd(int32_t result, const Done& done) {
  // The result becomes an index into lists in CountArenaMatch and GetArenaCoins, so its range is
  // checked before anything is counted.
  if (result < 0 || result >= toNumber(PktInfoArenaGameEndReq::eRESULT::MAX_)) return done(1, nullptr);
  const UserData& user = *account().UserData;
  PktInfoArenaGameEndAck end;
  end.record_ = RecordOf(*account().UserBattleData);
  CountArenaMatch(end.record_, result);

  // The answer holds whole amounts of all goods, so they are copied first and the coins added on
  // top.
  std::copy(user.Goods.begin(), user.Goods.end(), end.userGoods_.goodsValues_.begin());
  end.userGoods_.goodsValues_[toNumber(BATTLECOIN)] +=
      static_cast<uint64_t>(GetArenaCoins(result, std::exchange(hasArenaCoinBuff_, false)));
  const auto answer = Take(RecvAckArenaGameEnd, end);
  account().ArenaGameEnd_Flag = Store();  // else there is no result to show
  done(account().ArenaGameEnd_Flag ? 0 : kNotStored, answer);
}
