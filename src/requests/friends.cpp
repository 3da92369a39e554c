/*
 * Keeps the lists of friends, of users asked and of users asking in step with the server, and
 * fetches friend points, rooms and teams. Acceptance by either side moves a user from one of the
 * two asking lists to FriendList, and a kick by either side takes him out. RecvAck functions
 * handle answers to this player's requests, RecvNoti functions what others have done. Answers
 * about lists and points finish through EndFriendRequest; notices that change a list only refresh
 * the red dots.
 */
#include "requests/friends.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/util/capped.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "rules/arena_opponents.h"
#include "state/KeyIndex.h"
#include "state/times.h"

namespace {

constexpr int32_t kPointsTakenText = 3185;
constexpr int32_t kNobodyToFight = 1;  // a result

using Users = SharedList<FriendUserData>;

// Packets carry unsigned ids and the lists signed ones, so both helpers convert before comparing.
// Callers test the result, since the user may not be in the list.
Shared<FriendUserData> UserIn(const Users& users, uint64_t uuid) {
  return firstOf(users, &FriendUserData::UUID, static_cast<int64_t>(uuid));
}
void Remove(Users& users, uint64_t uuid) {
  removeFirst(users, &FriendUserData::UUID, static_cast<int64_t>(uuid));
}

// The marks are refreshed only while the lobby is the current scene; elsewhere a changed list has
// no effect on them here.
void CheckRedDots() {
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().CheckALLFriend();
}

// The red dots are brought up to date before the answer is passed on. The default serves answers
// that bring no packet.
void EndFriendRequest(const std::shared_ptr<PktMsgType>& answer = nullptr) {
  CheckRedDots();
  RecvProtocolData(answer);
}

// Makes the friend's team the opponent. The team's data has to be in MatchTeam before its badges
// are placed, and TeachOpponents runs once both are done.
void FightFriend(const PktInfoArenaDetail& team) {
  account().MatchTeam->SetPktData(team);
  int32_t slot = 0;
  for (const Shared<BadgeData>& badge : account().MatchTeam->badgelist) {
    // Only badges without a place get one, but the slot counts every badge. With the first and
    // third of three unplaced, they get slots 0 and 2, and the second keeps its own.
    if (badge->PosKind == 0) {
      badge->PosSlotNum = slot;
      badge->PosKind = toNumber(eContentsPosKind::ARENA);
    }
    ++slot;
  }
  GameSupport::TeachOpponents();
}

}  // namespace

// --- Who there is

Request Send_ReqCommunityInfoGet(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqCommunityInfoGet>({}, callback);
}

void RecvAckCommunityInfoGet(const std::shared_ptr<PktInfoCommunity>& community) {
  account().CommunityData->SetCommunityData(*community);
  EndFriendRequest(community);
}

Request Send_ReqFriendSuggestList(const std::string& serachUUID, const OnReceiveCallBack& callback) {
  // Without a search text the packet names nobody. A text that isn't a number gives back an empty
  // Request, and nothing is asked.
  PktInfoCommuSuggestReq wanted;
  if (!serachUUID.empty()) {
    const auto uuid = parseUint64(serachUUID);
    if (!uuid) return {};
    wanted.sugUids_ = UIDList(*uuid);
  }
  return Ask<Requests::ReqFriendSuggestList>(wanted, callback);
}

void RecvAckFriendSuggestList(const std::shared_ptr<PktInfoCommuSuggestAck>& suggested) {
  // The time is taken when the answer comes, so a search that gets none leaves the earlier time
  // standing.
  account().CommunityData->FriendSerachTime = GameSupport::GetCurrentServerTime();
  account().CommunityData->SetFriendSuggestList(*suggested);
  EndFriendRequest(suggested);
}

// --- Asking

Request Send_ReqFriendAsk(int64_t friendAskUUID, const OnReceiveCallBack& callback) {
  PktInfoCommuAskReq asked;
  asked.tgtUids_ = UIDList(friendAskUUID);
  return Ask<Requests::ReqFriendAsk>(asked, callback);
}

void RecvAckFriendAsk(const std::shared_ptr<PktInfoFriendAsk>& asked) {
  account().CommunityData->UpdateFriendToAskList(asked->addAsk_);
  EndFriendRequest(asked);
}

void RecvNotiFriendFromAdd(const std::shared_ptr<PktInfoFriend>& asking) {
  account().CommunityData->UpdateFriendAskFromUserList(*asking);
  CheckRedDots();
}

// Whoever takes a question back isn't asking any more, and can be asked.
void RecvNotiFriendFromDel(const std::shared_ptr<PktInfoUIDList>& uuids) {
  removeEach(account().CommunityData->FriendAskFromUserList, &FriendUserData::UUID, uuids->uids_);
  account().CommunityData->RemoveFriendToAskList(*uuids);
  CheckRedDots();
}

// Switches a single bit of a friend's flags. This is also how the player's own change of room
// visits reaches the list, as the answer to that request leaves it alone.
void RecvNotiFriendFlagUpdate(const std::shared_ptr<PktInfoFriendFlagUpdateNoti>& update) {
  const auto user = UserIn(account().CommunityData->FriendList, update->reqUuid_);
  if (user) user->UpdateBitFlag(update->flag_.flagIdx_, update->flag_.onFlag_ != 0);
  CheckRedDots();
}

Request Send_ReqFriendAskDel(const Requests::Uids& uuidList, const OnReceiveCallBack& callback) {
  PktInfoCommuAskDel asked;
  asked.tgtUids_ = UIDList(uuidList);
  return Ask<Requests::ReqFriendAskDel>(asked, callback);
}

// This answer has no packet, so it says nothing about which users were meant, and the lists are
// left as they are.
void RecvAckFriendAskDel() { EndFriendRequest(); }

// --- Answering

Request Send_ReqFriendAnswer(int64_t friendUUID, bool addflag, const OnReceiveCallBack& callback) {
  PktInfoCommuAnswer answer;
  answer.accept_ = addflag;
  answer.tgtUids_ = UIDList(friendUUID);
  return Ask<Requests::ReqFriendAnswer>(answer, callback);
}

void RecvAckFriendAnswer(const std::shared_ptr<PktInfoCommuAnswer>& answer) {
  const std::vector<uint64_t>& uuids = answer->tgtUids_.uids_;
  // The removed records are kept, because acceptance moves these same objects to the friends. With
  // 5, 8 and 9 asking and 8 accepted, 5 and 9 remain and 8 becomes a friend. An id that wasn't
  // asking adds nobody.
  const Users answered =
      removeEach(account().CommunityData->FriendAskFromUserList, &FriendUserData::UUID, uuids);
  Users& friends = account().CommunityData->FriendList;
  // A refusal also drops the users from those whom this player has asked; an acceptance leaves
  // that list alone.
  if (answer->accept_)
    friends.insert(friends.end(), answered.begin(), answered.end());
  else
    removeEach(account().CommunityData->FriendToAskList, &FriendUserData::UUID, uuids);
  EndFriendRequest(answer);
}

// The other direction: somebody answers this player's question. The user is looked up before the
// removal, since his record is needed for FriendList. Accepted or not, the question is then over.
void RecvNotiFriendAnswer(const std::shared_ptr<PktInfoCommuAnswerNoti>& answer) {
  const auto user = UserIn(account().CommunityData->FriendToAskList, answer->uuidInAsk_);
  if (answer->accept_ && user) account().CommunityData->FriendList.push_back(user);
  Remove(account().CommunityData->FriendToAskList, answer->uuidInAsk_);
  CheckRedDots();
}

// --- Leaving

Request Send_ReqFriendKick(int64_t kickUUID, const OnReceiveCallBack& callback) {
  PktInfoCommuKick kicked;
  kicked.tgtUids_ = UIDList(kickUUID);
  return Ask<Requests::ReqFriendKick>(kicked, callback);
}

void RecvAckFriendKick(const std::shared_ptr<PktInfoCommuKick>& kicked) {
  removeEach(account().CommunityData->FriendList, &FriendUserData::UUID, kicked->tgtUids_.uids_);
  EndFriendRequest(kicked);
}

// The friend ended it, and the notice names just him; the player's own kick above can name
// several.
void RecvNotiFriendKick(const std::shared_ptr<PktInfoCommuKickNoti>& kick) {
  Remove(account().CommunityData->FriendList, kick->reqUuid_);
  CheckRedDots();
}

// --- Friend points

Request Send_ReqFriendPointGive(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFriendPointGive>({}, callback);
}

void RecvAckFriendPointGive(const std::shared_ptr<PktInfoFriendPointGive>& given) {
  account().UserData->SetGoods(eGOODSTYPE::FRIENDPOINT, static_cast<int64_t>(given->userFriPoint_));
  // The server's time for the next gift is turned into local time before it is stored.
  account().UserData->NextFrientPointGiveTime = GameSupport::GetLocalTime(given->nextFriPTGiveTM_);
  EndFriendRequest(given);
}

Request Send_ReqFriendPointTake(const Requests::Uids& uuidList, const OnReceiveCallBack& callback) {
  PktInfoFriendPointTakeReq givers;
  givers.tgtUids_ = UIDList(uuidList);
  return Ask<Requests::ReqFriendPointTake>(givers, callback);
}

void RecvAckFriendPointTake(const std::shared_ptr<PktInfoFriendPointTakeAck>& taken) {
  const auto points = static_cast<int64_t>(taken->userFriPoint_);
  // The answer holds the new total, so the gain must be worked out before that total is stored.
  // With 120 points held and 150 in the answer, the message says 30.
  const int64_t gained = cappedDifference(points, account().UserData->GetGoods(eGOODSTYPE::FRIENDPOINT));
  account().UserData->SetGoods(eGOODSTYPE::FRIENDPOINT, points);
  Screens::Instance().ShowToast(FLocalizeString::Instance()->GetText(kPointsTakenText, gained));
  EndFriendRequest(taken);
}

// --- Rooms

Request Send_ReqFriendRoomVisitFlag(const Requests::Uids& uuidList, bool roomAccept,
                                    const OnReceiveCallBack& callback) {
  PktInfoFriendRoomFlag visitors;
  visitors.tgtUids_ = UIDList(uuidList);
  visitors.accept_ = roomAccept;
  return Ask<Requests::ReqFriendRoomVisitFlag>(visitors, callback);
}

// The lists change by RecvNotiFriendFlagUpdate.
void RecvAckFriendRoomVisitFlag(const std::shared_ptr<PktInfoFriendRoomFlag>& flag) {
  EndFriendRequest(flag);
}

// Takes the friend's record, not just an id, because the packet also needs DBID and RoomSlotNum.
// The slot is sent in 8 bits.
Request Send_ReqFriendRoomInfoGet(const FriendUserData& friendUser, const OnReceiveCallBack& callback) {
  PktInfoCommuRoomInfoGet room;
  room.tgtUuid_ = static_cast<uint64_t>(friendUser.UUID);
  room.dbID_ = friendUser.DBID;
  room.roomSlotNum_ = static_cast<uint8_t>(friendUser.RoomSlotNum);
  return Ask<Requests::ReqFriendRoomInfoGet>(room, callback);
}

// The account has one place for a friend's room, so each visit takes the place of the one before.
void RecvAckFriendRoomInfoGet(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room) {
  account().FriendRoomSlotData->SetPktData(room->themeSlot_);
  refill(account().FriendRoomFigureSlotList, room->figureSlot_.infos_);
  RecvProtocolData(room);
}

// --- Teams

Request Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType getType,
                                          const std::vector<uint64_t>& friendUUIDs,
                                          const OnReceiveCallBack& callback) {
  // The answer doesn't say what it was asked for; its handler goes by the type stored here.
  // Leaving early while IsProtocolData() holds keeps a second call from changing that type under a
  // pending answer.
  if (IsProtocolData()) return {};
  account().CommunityUserInfoGetType = getType;
  PktInfoCommuUserArenaInfoReq friends;
  friends.uids_ = UIDList(friendUUIDs);
  friends.reqUuid_ = static_cast<uint64_t>(account().UserData->UUID);
  return Ask<Requests::ReqCommunityUserArenaInfoGet>(friends, callback);
}

void RecvAckCommunityUserArenaInfoGet(const std::shared_ptr<PktInfoCommuUserArenaInfoAck>& teams) {
  if (account().CommunityUserInfoGetType == GameInfo::eCommunityUserInfoGetType::ARENATOWER) {
    // Teams for the tower are collected over several answers. A user whose team is already there
    // is skipped and keeps the data from before.
    KeyIndex<TeamData, &TeamData::UUID> lent;
    for (const PktInfoArenaDetail& team : teams->infos_)
      if (!lent.find(account().TowerFriendTeamData, static_cast<int64_t>(team.userInfo_.uuid_)))
        account().TowerFriendTeamData.emplace_back(std::make_shared<TeamData>())->SetPktData(team);
  } else if (account().CommunityUserInfoGetType == GameInfo::eCommunityUserInfoGetType::ARENA) {
    // With no team in the answer MatchTeam stays untouched, and the caller learns of it by the
    // result. Otherwise only the first team is fought.
    if (teams->infos_.empty()) return RecvProtocolData(teams, kNobodyToFight);
    FightFriend(teams->infos_[0]);
  }
  RecvProtocolData(teams);
}

// Only ever switches the mark on, and only for somebody in the list of friends.
void RecvNotiCommunityUserArenaOn(uint64_t onArenaUuid) {
  const auto user = UserIn(account().CommunityData->FriendList, onArenaUuid);
  if (user) user->HasArenaInfo = true;
}

// Nobody shows these yet.
void RecvAckCommunityUserUseCallCnt(const std::shared_ptr<PktInfoCommuUseCallCntAck>&) {}
void RecvNotiCommunityUserCallCnt(const std::shared_ptr<PktInfoCommuCallCntNoti>&) {}
void RecvNotiCommunitySetArenaTowerID(const std::shared_ptr<PktInfoCommuArenaTowerIDNoti>&) {}
