/*
 * Keeps the lists of friends, of users who ask and of users who were asked in step with the
 * server, and handles friend points, friends' rooms and friends' teams. The lists are changed by
 * answers to the player's own requests and by notices about what others did, never by sending.
 * Most answers end in EndFriendRequest, which checks the red dots before it completes the request;
 * notices check the dots only. For teams the type of the request is kept in
 * CommunityUserInfoGetType, because the answer is read according to it.
 */
#include "state/requests/GameInfoFriends.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/util/capped.h"
#include "rules/GameSupport.h"
#include "state/KeyIndex.h"
#include "state/ask.h"
#include "state/requests/id_lists.h"

namespace {

constexpr int32_t kPointsTakenText = 3185;
// Given to RecvProtocolData in place of its default result when the answer holds no team.
constexpr int32_t kNobodyToFight = 1;  // a result

using Users = SharedList<FriendUserData>;

// Packets carry UUIDs unsigned and the records signed, so the cast is made here once. The result
// is null if nobody in the list has the UUID.
Shared<FriendUserData> UserIn(const Users& users, uint64_t uuid) {
  return firstOf(users, &FriendUserData::UUID, static_cast<int64_t>(uuid));
}
void Remove(Users& users, uint64_t uuid) {
  removeFirst(users, &FriendUserData::UUID, static_cast<int64_t>(uuid));
}

// Outside the lobby nothing is checked, so callers needn't know which scene is showing.
void CheckRedDots() {
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().CheckALLFriend();
}

}  // namespace

// Has to come after the lists are changed, because the dots are checked here first and the request
// is completed second. The answer may be null, as it is for RecvAckFriendAskDel.
void GameInfoFriends::EndFriendRequest(const std::shared_ptr<PktMsgType>& answer) {
  CheckRedDots();
  RecvProtocolData(answer);
}

// --- Who there is

Request GameInfoFriends::Send_ReqCommunityInfoGet(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqCommunityInfoGet>({}, callback);
}

void GameInfoFriends::RecvAckCommunityInfoGet(const std::shared_ptr<PktInfoCommunity>& community) {
  CommunityData->SetCommunityData(*community);
  EndFriendRequest(community);
}

Request GameInfoFriends::Send_ReqFriendSuggestList(const std::string& serachUUID,
                                                   const OnReceiveCallBack& callback) {
  PktInfoCommuSuggestReq wanted;
  // An empty text leaves sugUids_ as it is by default, which asks for the server's own
  // suggestions. Otherwise the text has to be the number of one user.
  if (!serachUUID.empty()) {
    const auto uuid = parseUint64(serachUUID);
    // A text that isn't a number sends nothing: the caller gets an empty Request and the callback
    // isn't used.
    if (!uuid) return {};
    wanted.sugUids_ = UIDList(*uuid);
  }
  return Ask<Requests::ReqFriendSuggestList>(wanted, callback);
}

void GameInfoFriends::RecvAckFriendSuggestList(const std::shared_ptr<PktInfoCommuSuggestAck>& suggested) {
  // Noted when the answer comes and not when it is asked for, so a failed search doesn't move the
  // time.
  CommunityData->FriendSerachTime = GameSupport::GetCurrentServerTime();
  CommunityData->SetFriendSuggestList(*suggested);
  EndFriendRequest(suggested);
}

// --- Asking

Request GameInfoFriends::Send_ReqFriendAsk(int64_t friendAskUUID, const OnReceiveCallBack& callback) {
  PktInfoCommuAskReq asked;
  asked.tgtUids_ = UIDList(friendAskUUID);
  return Ask<Requests::ReqFriendAsk>(asked, callback);
}

void GameInfoFriends::RecvAckFriendAsk(const std::shared_ptr<PktInfoFriendAsk>& asked) {
  CommunityData->UpdateFriendToAskList(asked->addAsk_);
  EndFriendRequest(asked);
}

void GameInfoFriends::RecvNotiFriendFromAdd(const std::shared_ptr<PktInfoFriend>& asking) {
  CommunityData->UpdateFriendAskFromUserList(*asking);
  CheckRedDots();
}

// Whoever takes a question back isn't asking any more, and can be asked.
void GameInfoFriends::RecvNotiFriendFromDel(const std::shared_ptr<PktInfoUIDList>& uuids) {
  removeEach(CommunityData->FriendAskFromUserList, &FriendUserData::UUID, uuids->uids_);
  CommunityData->RemoveFriendToAskList(*uuids);
  CheckRedDots();
}

void GameInfoFriends::RecvNotiFriendFlagUpdate(const std::shared_ptr<PktInfoFriendFlagUpdateNoti>& update) {
  const auto user = UserIn(CommunityData->FriendList, update->reqUuid_);
  // Only friends have their flags updated, and whatever isn't 0 counts as on. The answer to a room
  // visit request relies on this notice for its effect.
  if (user) user->UpdateBitFlag(update->flag_.flagIdx_, update->flag_.onFlag_ != 0);
  CheckRedDots();
}

Request GameInfoFriends::Send_ReqFriendAskDel(const Uids& uuidList, const OnReceiveCallBack& callback) {
  PktInfoCommuAskDel asked;
  asked.tgtUids_ = UIDList(uuidList);
  return Ask<Requests::ReqFriendAskDel>(asked, callback);
}

// Comes without a packet, so there are no UUIDs to remove here.
void GameInfoFriends::RecvAckFriendAskDel() { EndFriendRequest(); }

// --- Answering

Request GameInfoFriends::Send_ReqFriendAnswer(int64_t friendUUID, bool addflag,
                                              const OnReceiveCallBack& callback) {
  PktInfoCommuAnswer answer;
  answer.accept_ = addflag;
  answer.tgtUids_ = UIDList(friendUUID);
  return Ask<Requests::ReqFriendAnswer>(answer, callback);
}

void GameInfoFriends::RecvAckFriendAnswer(const std::shared_ptr<PktInfoCommuAnswer>& answer) {
  const std::vector<uint64_t>& uuids = answer->tgtUids_.uids_;
  // removeEach hands back the records it took out, so an accepted user moves over with the same
  // record. Example: with 5, 7 and 9 asking, accepting 7 leaves 5 and 9 and puts 7 at the end of
  // the friends.
  const Users answered = removeEach(CommunityData->FriendAskFromUserList, &FriendUserData::UUID, uuids);
  Users& friends = CommunityData->FriendList;
  // A refusal also removes these users from those the player has asked, so no question stays open
  // between them.
  if (answer->accept_)
    friends.insert(friends.end(), answered.begin(), answered.end());
  else
    removeEach(CommunityData->FriendToAskList, &FriendUserData::UUID, uuids);
  EndFriendRequest(answer);
}

void GameInfoFriends::RecvNotiFriendAnswer(const std::shared_ptr<PktInfoCommuAnswerNoti>& answer) {
  // Found before the removal below, which would otherwise leave no record to add to the friends.
  // The shared pointer keeps it alive. An acceptance by somebody who isn't in the list adds
  // nobody.
  const auto user = UserIn(CommunityData->FriendToAskList, answer->uuidInAsk_);
  if (answer->accept_ && user) CommunityData->FriendList.push_back(user);
  Remove(CommunityData->FriendToAskList, answer->uuidInAsk_);
  CheckRedDots();
}

// --- Leaving

Request GameInfoFriends::Send_ReqFriendKick(int64_t kickUUID, const OnReceiveCallBack& callback) {
  PktInfoCommuKick kicked;
  kicked.tgtUids_ = UIDList(kickUUID);
  return Ask<Requests::ReqFriendKick>(kicked, callback);
}

void GameInfoFriends::RecvAckFriendKick(const std::shared_ptr<PktInfoCommuKick>& kicked) {
  removeEach(CommunityData->FriendList, &FriendUserData::UUID, kicked->tgtUids_.uids_);
  EndFriendRequest(kicked);
}

void GameInfoFriends::RecvNotiFriendKick(const std::shared_ptr<PktInfoCommuKickNoti>& kick) {
  // Here the other user ended the friendship, so there is a notice with one UUID and no request to
  // complete.
  Remove(CommunityData->FriendList, kick->reqUuid_);
  CheckRedDots();
}

// --- Friend points

Request GameInfoFriends::Send_ReqFriendPointGive(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFriendPointGive>({}, callback);
}

void GameInfoFriends::RecvAckFriendPointGive(const std::shared_ptr<PktInfoFriendPointGive>& given) {
  UserData->SetGoods(eGOODSTYPE::FRIENDPOINT, static_cast<int64_t>(given->userFriPoint_));
  UserData->NextFrientPointGiveTime = GameSupport::GetLocalTime(given->nextFriPTGiveTM_);
  EndFriendRequest(given);
}

Request GameInfoFriends::Send_ReqFriendPointTake(const Uids& uuidList, const OnReceiveCallBack& callback) {
  PktInfoFriendPointTakeReq givers;
  givers.tgtUids_ = UIDList(uuidList);
  return Ask<Requests::ReqFriendPointTake>(givers, callback);
}

void GameInfoFriends::RecvAckFriendPointTake(const std::shared_ptr<PktInfoFriendPointTakeAck>& taken) {
  const auto points = static_cast<int64_t>(taken->userFriPoint_);
  // Has to be worked out before SetGoods, or the old balance is gone. Example: with 120 points
  // before and 150 in the answer, the toast names 30.
  const int64_t gained = cappedDifference(points, UserData->GetGoods(eGOODSTYPE::FRIENDPOINT));
  UserData->SetGoods(eGOODSTYPE::FRIENDPOINT, points);
  Screens::Instance().ShowToast(FLocalizeString::Instance()->GetText(kPointsTakenText, gained));
  EndFriendRequest(taken);
}

// --- Rooms

Request GameInfoFriends::Send_ReqFriendRoomVisitFlag(const Uids& uuidList, bool roomAccept,
                                                     const OnReceiveCallBack& callback) {
  PktInfoFriendRoomFlag visitors;
  visitors.tgtUids_ = UIDList(uuidList);
  visitors.accept_ = roomAccept;
  return Ask<Requests::ReqFriendRoomVisitFlag>(visitors, callback);
}

// The lists change by RecvNotiFriendFlagUpdate.
void GameInfoFriends::RecvAckFriendRoomVisitFlag(const std::shared_ptr<PktInfoFriendRoomFlag>& flag) {
  EndFriendRequest(flag);
}

// Takes the friend's record and not just a UUID, because the packet also needs the DBID and the
// room slot.
Request GameInfoFriends::Send_ReqFriendRoomInfoGet(const FriendUserData& friendUser,
                                                   const OnReceiveCallBack& callback) {
  PktInfoCommuRoomInfoGet room;
  room.tgtUuid_ = static_cast<uint64_t>(friendUser.UUID);
  room.dbID_ = friendUser.DBID;
  room.roomSlotNum_ = static_cast<uint8_t>(friendUser.RoomSlotNum);
  return Ask<Requests::ReqFriendRoomInfoGet>(room, callback);
}

void GameInfoFriends::RecvAckFriendRoomInfoGet(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room) {
  FriendRoomSlotData->SetPktData(room->themeSlot_);
  refill(FriendRoomFigureSlotList, room->figureSlot_.infos_);
  // Calls RecvProtocolData directly: a visit changes no friend list, so the red dots needn't be
  // checked.
  RecvProtocolData(room);
}

// --- Teams

Request GameInfoFriends::Send_ReqCommunityUserArenaInfoGet(eCommunityUserInfoGetType getType,
                                                           const std::vector<uint64_t>& friendUUIDs,
                                                           const OnReceiveCallBack& callback) {
  // CommunityUserInfoGetType is one field for the whole object. Changing it while another request
  // is under way could make that answer be read as the wrong type, so nothing is sent and an empty
  // Request comes back.
  if (IsProtocolData()) return {};
  CommunityUserInfoGetType = getType;
  PktInfoCommuUserArenaInfoReq friends;
  friends.uids_ = UIDList(friendUUIDs);
  friends.reqUuid_ = static_cast<uint64_t>(UserData->UUID);
  return Ask<Requests::ReqCommunityUserArenaInfoGet>(friends, callback);
}

void GameInfoFriends::RecvAckCommunityUserArenaInfoGet(
    const std::shared_ptr<PktInfoCommuUserArenaInfoAck>& teams) {
  // For the tower, teams are collected: a user whose team is already held keeps that one, and only
  // new users are added. Example: with user 5 held and an answer for 5 and 8, only the team of 8
  // is appended.
  if (CommunityUserInfoGetType == eCommunityUserInfoGetType::ARENATOWER) {
    KeyIndex<TeamData, &TeamData::UUID> lent;
    for (const PktInfoArenaDetail& team : teams->infos_)
      if (!lent.find(TowerFriendTeamData, static_cast<int64_t>(team.userInfo_.uuid_)))
        TowerFriendTeamData.emplace_back(std::make_shared<TeamData>())->SetPktData(team);
  } else if (CommunityUserInfoGetType == eCommunityUserInfoGetType::ARENA) {
    // This check has to stay ahead of infos_[0], which doesn't exist in an empty answer.
    if (teams->infos_.empty()) return RecvProtocolData(teams, kNobodyToFight);
    // One opponent is fought, so only the first team counts, however many come.
    FightFriend(teams->infos_[0]);
  }
  RecvProtocolData(teams);
}

void GameInfoFriends::FightFriend(const PktInfoArenaDetail& team) {
  MatchTeam->SetPktData(team);
  int32_t slot = 0;
  // Badges that come without a place get their position in the list as slot; the others keep
  // theirs. The count goes on for both: if only the second of three badges has a place, the first
  // gets slot 0 and the third slot 2.
  for (const Shared<BadgeData>& badge : MatchTeam->badgelist) {
    if (badge->PosKind == 0) {
      badge->PosSlotNum = slot;
      badge->PosKind = toNumber(eContentsPosKind::ARENA);
    }
    ++slot;
  }
  // Comes last, when MatchTeam has its badges in place.
  TeachOpponents();
}

// The result tells the caller whether the user was found among the friends; for others nothing is
// changed.
bool GameInfoFriends::RecvNotiCommunityUserArenaOn(uint64_t onArenaUuid) {
  const auto user = UserIn(CommunityData->FriendList, onArenaUuid);
  if (user) user->HasArenaInfo = true;
  return user != nullptr;
}
