/*
 * Carries an arena fight and a tower floor from team choice to result, and keeps what the server
 * answers in the shared account() state. The arena steps build on each other: the search fills
 * MatchTeam, the start leaves its answer in PktArenaGameStart, and the end reads both to report
 * the fight. A tower floor needs no such record between its start and its end. Receivers store
 * their values first and call RecvProtocolData last, since the callback runs inside it and may ask
 * the next step at once.
 */
#include "requests/arena.h"

#include "requests/ask.h"
#include "requests/offline/arena.h"
#include "rules/arena_opponents.h"
#include "rules/arena_power.h"
#include "rules/collection_bonuses.h"
#include "rules/user_buffs.h"
#include "state/times.h"

using GameSupport::GetLocalTime;

namespace {

PktInfoUserArenaTeam TeamOf(const Requests::Uids& characters, uint32_t cardFormation) {
  PktInfoUserArenaTeam team;
  // Bounded by both sizes: characters beyond the slots of the record are left out, and with fewer,
  // say two, slots 0 and 1 are filled and the rest keep the values of a new record. The order of
  // the list is the order of the slots.
  for (size_t i = 0; i < std::min(characters.size(), team.CUIDs_.size()); ++i)
    team.CUIDs_[i] = static_cast<uint64_t>(characters[i]);
  team.cardFrmtID_ = cardFormation;
  return team;
}

}  // namespace

// --- The arena

Request Send_ReqArenaSeasonPlay(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqArenaSeasonPlay>({}, callback, &IArenaOffline::Proc_ReqArenaSeasonPlay);
}

void RecvAckArenaSeasonPlay(const std::shared_ptr<PktInfoUserArenaRec>& record) {
  account().UserBattleData->SetPktData(*record);
  RecvProtocolData(record);
}

// The server gets the record built by TeamOf, while the offline operation gets the list as it was
// passed, not cut to the record's slots.
Request Send_ReqSetArenaTeam(const Requests::Uids& teamCharList, uint32_t arenaCardFrmtID,
                             const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSetArenaTeam>(TeamOf(teamCharList, arenaCardFrmtID), callback,
                                        &IArenaOffline::Proc_ReqSetArenaTeam, teamCharList,
                                        static_cast<int32_t>(arenaCardFrmtID));
}

void RecvAckSetArenaTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  account().SetPktInfoUserArenaTeam(*team);
  RecvProtocolData(team);
}

Request Send_ReqArenaEnemySearch(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqArenaEnemySearch>({}, callback, &IArenaOffline::Proc_ReqArenaEnemySearch);
}

void RecvAckArenaEnemySearch(const std::shared_ptr<PktInfoArenaSearchEnemyAck>& found) {
  // The amount comes from the answer and is set as it is; no price is subtracted here.
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(found->userGold_));
  // The end of the fight later reads the opponent's score from MatchTeam, so it has to hold this
  // opponent until then.
  account().MatchTeam->SetPktData(found->enemyInfo_);
  GameSupport::GetArenaEnemyRandomTeam(*found);
  RecvProtocolData(found);
}

Request Send_ReqArenaGameStart(const Requests::Uids& buffItemUIDList, int32_t buffBattleCoin,
                               const OnReceiveCallBack& callback) {
  PktInfoArenaGameStartReq start;
  start.useItemUIDs_.assign(buffItemUIDList.begin(), buffItemUIDList.end());
  // The number counts only as yes or no: 0 means without the buff, and 1 or 3 alike mean with it.
  start.useBattleCoinBuff_ = buffBattleCoin != 0;
  // Looked up when asking, so it tells whether the buff is active at the start of the fight. The
  // offline operation isn't given it.
  start.upCharSKBuffFlag_ = GameSupport::IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot);
  return Ask<Requests::ReqArenaGameStart>(start, callback, &IArenaOffline::Proc_ReqArenaGameStart,
                                          buffItemUIDList, start.useBattleCoinBuff_);
}

void RecvAckArenaGameStart(const std::shared_ptr<PktInfoArenaGameStartAck>& start) {
  // Keeps the whole answer alive beyond this call, because the request for the end takes
  // certifyKey_ from it.
  account().PktArenaGameStart = start;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(start->userGold_));
  account().ApplyPktInfoMaterItem(start->useItemInfos_);
  RecvProtocolData(start);
}

Request Send_ReqArenaGameEnd(uint8_t result, uint32_t playTimeMs, bool isFriendPVP,
                             const OnReceiveCallBack& callback) {
  // Comes before bArenaLose is changed, so that a request which would be dropped leaves no trace
  // in the account.
  if (IsProtocolData()) return {};
  // A defeat against a friend does not count as lost; a win resets the flag from an earlier fight.
  account().bArenaLose = result == toNumber(PktInfoArenaGameEndReq::eRESULT::LOSE) && !isFriendPVP;

  PktInfoArenaGameEndReq end;
  // Without a stored start the key keeps the value of a new record, and the end is still asked.
  if (account().PktArenaGameStart) end.certifyKey_ = account().PktArenaGameStart->certifyKey_;
  end.playTime_Ms_ = playTimeMs;
  end.teamPower_ = static_cast<uint32_t>(GameSupport::GetArenaTeamPower(eContentsPosKind::ARENA));
  // These two carry the total effects of the card formation and the weapon depot, not health and
  // attack added up over the team's characters.
  end.teamHP_ = GameSupport::GetTotalCardFormationEffectValue();
  end.teamAtk_ = GameSupport::GetTotalWeaponDepotEffectValue();
  end.enemyTeamPower_ = static_cast<uint32_t>(GameSupport::GetArenaEnemyTeamPower());
  end.enemyScore_ = static_cast<uint32_t>(account().MatchTeam->Score);
  end.result_ = result;
  return Ask<Requests::ReqArenaGameEnd>(end, callback, &IArenaOffline::Proc_ReqArenaGameEnd, int32_t{result});
}

void RecvAckArenaGameEnd(const std::shared_ptr<PktInfoArenaGameEndAck>& end) {
  account().UserData->SetPktData(end->userGoods_);
  // A time of 0 is not converted; BPRemainTime then keeps its earlier value.
  if (end->BPNextTime_.time_ != 0) account().UserData->BPRemainTime = GetLocalTime(end->BPNextTime_);
  account().UserBattleData->SetPktData(end->record_);
  // Raised before the request completes, so the callback already finds the fight marked as ended.
  account().ArenaGameEnd_Flag = true;
  RecvProtocolData(end);
}

// The time goes to the server; the offline operation takes nothing but the callback.
Request Send_ReqArenaRankingList(int64_t updateTM, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqArenaRankingList>(static_cast<uint64_t>(updateTM), callback,
                                            &IArenaOffline::Proc_ReqArenaRankingList);
}

void RecvAckArenaRankingList(const std::shared_ptr<PktInfoArenaRankList>& ranking) {
  account().ArenaRankingList->SetPktData(*ranking);
  // Searches the list that was just filled, so it must follow SetPktData. A player who is not in
  // the ranking keeps the earlier Now_Rank.
  if (const auto own =
          firstOf(account().ArenaRankingList->RankingSimpleList, &TeamData::UUID, account().UserData->UUID))
    account().UserBattleData->Now_Rank = own->Rank;
  RecvProtocolData(ranking);
}

// Has no offline operation, as it concerns another player: with the network off the player is told
// so and the request ends.
Request Send_ReqArenaRankerDetail(int64_t rankUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqArenaRankerDetail>(static_cast<uint64_t>(rankUID), callback);
}

void RecvAckArenaRankerDetail(const std::shared_ptr<PktInfoArenaDetail>& ranker) {
  account().ArenaRankerDetialData->SetPktData(*ranker);
  RecvProtocolData(ranker);
}

// A notice, so it completes no request. Both times are converted to local time before they are
// stored, and code that compares them must use local time too.
void RecvNotiUpdateArenaTime(const std::shared_ptr<PktInfoArenaSeasonTime>& season) {
  account().ServerData->ArenaSeasonEndTime = GetLocalTime(season->endTime_);
  account().ServerData->ArenaNextSeasonStartTime = GetLocalTime(season->nextStartTime_);
  account().ServerData->ArenaState = season->seasonState_;
}

// --- The tower

Request Send_ReqSetArenaTowerTeam(const Requests::Uids& teamCharList, uint32_t cardFrmtID,
                                  const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqSetArenaTowerTeam>(TeamOf(teamCharList, cardFrmtID), callback,
                                                              &IArenaOffline::Proc_ReqSetArenaTowerTeam,
                                                              teamCharList, static_cast<int32_t>(cardFrmtID));
}

// The tower's team is stored apart from the arena's, so setting one leaves the other alone.
void RecvAckSetArenaTowerTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  account().SetPktInfoUserArenaTowerTeam(*team);
  RecvProtocolData(team);
}

Request Send_ReqArenaTowerGameStart(uint64_t uuid, uint32_t stageid, bool charskillbuffFlag,
                                    const OnReceiveCallBack& callback) {
  PktInfoArenaTowerGameStartReq start;
  start.useCommuUuid_ = uuid;
  start.towerID_ = stageid;
  // Here the caller decides on the buff, whereas the arena's start looks it up itself. The offline
  // operation gets just the helper's uuid and the floor.
  start.upCharSKBuffFlag_ = charskillbuffFlag;
  return AskConnectedOrDevice<Requests::ReqArenaTowerGameStart>(
      start, callback, &IArenaOffline::Proc_ReqArenaTowerGameStart, static_cast<int64_t>(uuid),
      static_cast<int32_t>(stageid));
}

// Applies the items that were used and keeps nothing else of the answer; unlike in the arena, the
// end carries no key from it.
void RecvAckArenaTowerGameStart(const std::shared_ptr<PktInfoArenaTowerGameStartAck>& start) {
  account().ApplyPktInfoMaterItem(start->useItem_);
  RecvProtocolData(start);
}

Request Send_PktInfoArenaTowerGameEndReq(uint32_t playTimeMs, bool bSuccess,
                                         const OnReceiveCallBack& callback) {
  PktInfoArenaTowerGameEndReq end;
  end.playTime_Ms_ = playTimeMs;
  end.successFlag_ = bSuccess;
  // Uses Ask, so the result waits for a lost connection where the tower's other two requests would
  // be dropped. The device is told of success or failure, but not of the playing time.
  return Ask<Requests::ReqArenaTowerGameEnd>(end, callback, &IArenaOffline::Proc_ReqArenaTowerGameEnd,
                                             bSuccess);
}

// Its floor applies it, with what it shows of the result.
void RecvAckArenaTowerGameEnd(const std::shared_ptr<PktInfoArenaTowerGameEndAck>& end) {
  // The record is handed on whole, because the callback is where its values are read; the account
  // is not touched here.
  RecvProtocolData(end);
}
