/*
 * Sends the requests of arena fights and tower floors and applies their answers. A fight leans on
 * state that outlives a single request: the search fills MatchTeam, the answer to the start is
 * kept in PktArenaGameStart, and the request for the end reads both. Search, start and end
 * therefore have to follow one another, each after the answer to the one before. The answers
 * change the account first and finish with RecvProtocolData; the notice of season times just
 * stores them.
 */
#include "state/requests/GameInfoMatches.h"

#include "rules/GameSupport.h"
#include "state/ask.h"

using GameSupport::GetLocalTime;

namespace {

// Serves the arena and the tower. The packet has a fixed number of places: characters beyond it
// are left out, and places beyond the list keep their initial value. Two characters fill places 0
// and 1. The order of the list is the order of the places.
PktInfoUserArenaTeam TeamOf(const IOfflineServer::Uids& characters, uint32_t cardFormation) {
  PktInfoUserArenaTeam team;
  for (size_t i = 0; i < std::min(characters.size(), team.CUIDs_.size()); ++i)
    team.CUIDs_[i] = static_cast<uint64_t>(characters[i]);
  team.cardFrmtID_ = cardFormation;
  return team;
}

}  // namespace

// --- The arena

Request GameInfoMatches::Send_ReqArenaSeasonPlay(const OnReceiveCallBack& callback) {
  // The empty braces stand for a request without data of its own.
  return Ask<Requests::ReqArenaSeasonPlay>({}, callback, &IOfflineServer::Proc_ReqArenaSeasonPlay);
}

void GameInfoMatches::RecvAckArenaSeasonPlay(const std::shared_ptr<PktInfoUserArenaRec>& record) {
  UserBattleData->SetPktData(*record);
  RecvProtocolData(record);
}

Request GameInfoMatches::Send_ReqSetArenaTeam(const Uids& teamCharList, uint32_t arenaCardFrmtID,
                                              const OnReceiveCallBack& callback) {
  // The packet holds the team as cut to its places by TeamOf, while the offline method gets the
  // list as it came.
  return Ask<Requests::ReqSetArenaTeam>(TeamOf(teamCharList, arenaCardFrmtID), callback,
                                        &IOfflineServer::Proc_ReqSetArenaTeam, teamCharList,
                                        static_cast<int32_t>(arenaCardFrmtID));
}

void GameInfoMatches::RecvAckSetArenaTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  SetPktInfoUserArenaTeam(*team);
  RecvProtocolData(team);
}

Request GameInfoMatches::Send_ReqArenaEnemySearch(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqArenaEnemySearch>({}, callback, &IOfflineServer::Proc_ReqArenaEnemySearch);
}

void GameInfoMatches::RecvAckArenaEnemySearch(const std::shared_ptr<PktInfoArenaSearchEnemyAck>& found) {
  // A search can change the gold, so its answer brings the balance along with the opponent.
  UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(found->userGold_));
  // Send_ReqArenaGameEnd reads Score from this same object, so it must still describe the opponent
  // when the fight is over.
  MatchTeam->SetPktData(found->enemyInfo_);
  GetArenaEnemyRandomTeam(*found);
  RecvProtocolData(found);
}

Request GameInfoMatches::Send_ReqArenaGameStart(const Uids& buffItemUIDList, int32_t buffBattleCoin,
                                                const OnReceiveCallBack& callback) {
  PktInfoArenaGameStartReq start;
  start.useItemUIDs_.assign(buffItemUIDList.begin(), buffItemUIDList.end());
  // The number serves as a switch: 0 is off and anything else is on, so 1 and 5 send the same.
  start.useBattleCoinBuff_ = buffBattleCoin != 0;
  // Read from the buffs active at this moment; the start of a tower floor gets this flag from its
  // caller instead.
  start.upCharSKBuffFlag_ = GameSupport::IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot);
  return Ask<Requests::ReqArenaGameStart>(start, callback, &IOfflineServer::Proc_ReqArenaGameStart,
                                          buffItemUIDList, start.useBattleCoinBuff_);
}

void GameInfoMatches::RecvAckArenaGameStart(const std::shared_ptr<PktInfoArenaGameStartAck>& start) {
  // Keeps the answer alive after this call, because the end of the fight needs its certifyKey_.
  // The next start replaces it.
  PktArenaGameStart = start;
  UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(start->userGold_));
  ApplyPktInfoMaterItem(start->useItemInfos_);
  RecvProtocolData(start);
}

Request GameInfoMatches::Send_ReqArenaGameEnd(uint8_t result, uint32_t playTimeMs, bool isFriendPVP,
                                              const OnReceiveCallBack& callback) {
  // Checked before bArenaLose is written, so a request that isn't made leaves the outcome of the
  // last fight alone.
  if (IsProtocolData()) return {};
  // A defeat by a friend doesn't count: LOSE with isFriendPVP gives false. A result other than
  // LOSE clears the flag too, so it speaks for the latest fight only.
  bArenaLose = result == toNumber(PktInfoArenaGameEndReq::eRESULT::LOSE) && !isFriendPVP;

  PktInfoArenaGameEndReq end;
  // Before any start was answered there is no key to copy, and the field keeps its initial value.
  if (PktArenaGameStart) end.certifyKey_ = PktArenaGameStart->certifyKey_;
  end.playTime_Ms_ = playTimeMs;
  // These values are worked out when the fight ends, not when it starts, so a change to the team
  // in between would show in them. teamHP_ comes from the card formation and teamAtk_ from the
  // weapon depot, not from the characters.
  end.teamPower_ = static_cast<uint32_t>(GameSupport::GetArenaTeamPower(eContentsPosKind::ARENA));
  end.teamHP_ = GameSupport::GetTotalCardFormationEffectValue();
  end.teamAtk_ = GameSupport::GetTotalWeaponDepotEffectValue();
  end.enemyTeamPower_ = static_cast<uint32_t>(GameSupport::GetArenaEnemyTeamPower());
  end.enemyScore_ = static_cast<uint32_t>(MatchTeam->Score);
  end.result_ = result;
  return Ask<Requests::ReqArenaGameEnd>(end, callback, &IOfflineServer::Proc_ReqArenaGameEnd,
                                        int32_t{result});
}

void GameInfoMatches::RecvAckArenaGameEnd(const std::shared_ptr<PktInfoArenaGameEndAck>& end) {
  UserData->SetPktData(end->userGoods_);
  // A time of zero means that the answer has none to give, and BPRemainTime keeps its value.
  if (end->BPNextTime_.time_ != 0) UserData->BPRemainTime = GetLocalTime(end->BPNextTime_);
  UserBattleData->SetPktData(end->record_);
  // Raised before RecvProtocolData, so it already holds when that call is made.
  ArenaGameEnd_Flag = true;
  RecvProtocolData(end);
}

Request GameInfoMatches::Send_ReqArenaRankingList(int64_t updateTM, const OnReceiveCallBack& callback) {
  // The time goes into the packet only; the offline method is called without it.
  return Ask<Requests::ReqArenaRankingList>(static_cast<uint64_t>(updateTM), callback,
                                            &IOfflineServer::Proc_ReqArenaRankingList);
}

void GameInfoMatches::RecvAckArenaRankingList(const std::shared_ptr<PktInfoArenaRankList>& ranking) {
  ArenaRankingList->SetPktData(*ranking);
  // The player's own rank is looked up in the list just received. If the player isn't in it,
  // Now_Rank stays as it was.
  if (const auto own = firstOf(ArenaRankingList->RankingSimpleList, &TeamData::UUID, UserData->UUID))
    UserBattleData->Now_Rank = own->Rank;
  RecvProtocolData(ranking);
}

Request GameInfoMatches::Send_ReqArenaRankerDetail(int64_t rankUID, const OnReceiveCallBack& callback) {
  // No offline method is named here, unlike in the other requests that go through Ask.
  return Ask<Requests::ReqArenaRankerDetail>(static_cast<uint64_t>(rankUID), callback);
}

void GameInfoMatches::RecvAckArenaRankerDetail(const std::shared_ptr<PktInfoArenaDetail>& ranker) {
  ArenaRankerDetialData->SetPktData(*ranker);
  RecvProtocolData(ranker);
}

void GameInfoMatches::RecvNotiUpdateArenaTime(const std::shared_ptr<PktInfoArenaSeasonTime>& season) {
  // A notice answers no request, so RecvProtocolData isn't called. Both times are stored as local
  // times.
  ServerData->ArenaSeasonEndTime = GetLocalTime(season->endTime_);
  ServerData->ArenaNextSeasonStartTime = GetLocalTime(season->nextStartTime_);
  ServerData->ArenaState = season->seasonState_;
}

// --- The tower

Request GameInfoMatches::Send_ReqSetArenaTowerTeam(const Uids& teamCharList, uint32_t cardFrmtID,
                                                   const OnReceiveCallBack& callback) {
  // The account itself is passed along, which plain Ask doesn't need. The team is packed by TeamOf
  // under the same rules as for the arena.
  return AskConnectedOrDevice<Requests::ReqSetArenaTowerTeam>(
      *this, TeamOf(teamCharList, cardFrmtID), callback, &IOfflineServer::Proc_ReqSetArenaTowerTeam,
      teamCharList, static_cast<int32_t>(cardFrmtID));
}

void GameInfoMatches::RecvAckSetArenaTowerTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  SetPktInfoUserArenaTowerTeam(*team);
  RecvProtocolData(team);
}

Request GameInfoMatches::Send_ReqArenaTowerGameStart(uint64_t uuid, uint32_t stageid, bool charskillbuffFlag,
                                                     const OnReceiveCallBack& callback) {
  PktInfoArenaTowerGameStartReq start;
  start.useCommuUuid_ = uuid;
  start.towerID_ = stageid;
  // This flag reaches the packet only; the offline method gets the uuid, as a signed number, and
  // the floor.
  start.upCharSKBuffFlag_ = charskillbuffFlag;
  return AskConnectedOrDevice<Requests::ReqArenaTowerGameStart>(
      *this, start, callback, &IOfflineServer::Proc_ReqArenaTowerGameStart, static_cast<int64_t>(uuid),
      static_cast<int32_t>(stageid));
}

void GameInfoMatches::RecvAckArenaTowerGameStart(
    const std::shared_ptr<PktInfoArenaTowerGameStartAck>& start) {
  // Only the items used are booked at the start; nothing of the answer is kept for the end, whose
  // request needs no key.
  ApplyPktInfoMaterItem(start->useItem_);
  RecvProtocolData(start);
}

Request GameInfoMatches::Send_PktInfoArenaTowerGameEndReq(uint32_t playTimeMs, bool bSuccess,
                                                          const OnReceiveCallBack& callback) {
  PktInfoArenaTowerGameEndReq end;
  end.playTime_Ms_ = playTimeMs;
  end.successFlag_ = bSuccess;
  // The offline method is told just whether the floor was won, not the time it took.
  return Ask<Requests::ReqArenaTowerGameEnd>(end, callback, &IOfflineServer::Proc_ReqArenaTowerGameEnd,
                                             bSuccess);
}

// Its floor applies it, with what it shows of the result.
void GameInfoMatches::RecvAckArenaTowerGameEnd(const std::shared_ptr<PktInfoArenaTowerGameEndAck>& end) {
  RecvProtocolData(end);
}
