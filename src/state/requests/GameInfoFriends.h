/*
 * Adds friends and the community to the chain of request classes, on top of missions. Three lists
 * carry most of it: friends, users who asked the player and users the player asked. Answers to the
 * player's own requests and notices about other users both move people between them, but only
 * answers complete a request.
 */
#pragma once
// Requests on friends and the community. With the network off nobody is there to be found.

#include "net/records/community.h"
#include "state/requests/GameInfoMissions.h"

class GameInfoFriends : public GameInfoMissions {
 public:
  Request Send_ReqCommunityInfoGet(const OnReceiveCallBack& callback);
  // The teams of friends: to fight one of them, or for the tower.
  Request Send_ReqCommunityUserArenaInfoGet(eCommunityUserInfoGetType getType,
                                            const std::vector<uint64_t>& friendUUIDs,
                                            const OnReceiveCallBack& callback);

  // --- Finding, asking, answering and leaving
  Request Send_ReqFriendSuggestList(const std::string& serachUUID,
                                    const OnReceiveCallBack& callback);  // empty: whom the server suggests
  // Takes one user, who is sent as a list of one; taking questions back works on several at once.
  Request Send_ReqFriendAsk(int64_t friendAskUUID, const OnReceiveCallBack& callback);
  Request Send_ReqFriendAskDel(const Uids& uuidList, const OnReceiveCallBack& callback);
  // With addflag true the user becomes a friend once the answer is in. With false the user leaves
  // both lists of open questions.
  Request Send_ReqFriendAnswer(int64_t friendUUID, bool addflag, const OnReceiveCallBack& callback);
  Request Send_ReqFriendKick(int64_t kickUUID, const OnReceiveCallBack& callback);

  // --- Friend points and rooms
  Request Send_ReqFriendPointGive(const OnReceiveCallBack& callback);
  // Points are taken from the users listed here. The answer holds the new balance, and the gain
  // that is shown is the difference from the old one.
  Request Send_ReqFriendPointTake(const Uids& uuidList, const OnReceiveCallBack& callback);
  // One value of roomAccept holds for all users in the list, so allowing some and refusing others
  // takes two requests.
  Request Send_ReqFriendRoomVisitFlag(const Uids& uuidList, bool roomAccept,
                                      const OnReceiveCallBack& callback);
  Request Send_ReqFriendRoomInfoGet(const FriendUserData& friendUser, const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckCommunityInfoGet(const std::shared_ptr<PktInfoCommunity>& community);
  void RecvAckCommunityUserArenaInfoGet(const std::shared_ptr<PktInfoCommuUserArenaInfoAck>& teams);
  void RecvAckFriendSuggestList(const std::shared_ptr<PktInfoCommuSuggestAck>& suggested);
  void RecvAckFriendAsk(const std::shared_ptr<PktInfoFriendAsk>& asked);
  void RecvAckCommunityUserUseCallCnt(const std::shared_ptr<PktInfoCommuUseCallCntAck>&) {}
  // The one answer here without a packet; the request is completed with a null answer.
  void RecvAckFriendAskDel();
  void RecvAckFriendAnswer(const std::shared_ptr<PktInfoCommuAnswer>& answer);
  void RecvAckFriendKick(const std::shared_ptr<PktInfoCommuKick>& kicked);
  void RecvAckFriendPointGive(const std::shared_ptr<PktInfoFriendPointGive>& given);
  void RecvAckFriendPointTake(const std::shared_ptr<PktInfoFriendPointTakeAck>& taken);
  void RecvAckFriendRoomVisitFlag(const std::shared_ptr<PktInfoFriendRoomFlag>& flag);
  void RecvAckFriendRoomInfoGet(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room);

  // --- Notices
  void RecvNotiFriendFromAdd(const std::shared_ptr<PktInfoFriend>& asking);
  // Removes the users from both lists of open questions, those who asked and those who were asked.
  void RecvNotiFriendFromDel(const std::shared_ptr<PktInfoUIDList>& uuids);
  void RecvNotiFriendFlagUpdate(const std::shared_ptr<PktInfoFriendFlagUpdateNoti>& update);
  void RecvNotiFriendAnswer(const std::shared_ptr<PktInfoCommuAnswerNoti>& answer);
  void RecvNotiFriendKick(const std::shared_ptr<PktInfoCommuKickNoti>& kick);
  bool RecvNotiCommunityUserArenaOn(uint64_t onArenaUuid);  // false for one who is no friend
  void RecvNotiCommunityUserCallCnt(const std::shared_ptr<PktInfoCommuCallCntNoti>&) {}
  void RecvNotiCommunitySetArenaTowerID(const std::shared_ptr<PktInfoCommuArenaTowerIDNoti>&) {}

 private:
  // The common end of most answers: red dots first, then completion. The default is for an answer
  // that has no packet.
  void EndFriendRequest(const std::shared_ptr<PktMsgType>& answer = nullptr);
  // Makes the given team the opponent in MatchTeam. Only used when the teams were asked for with
  // the type ARENA.
  void FightFriend(const PktInfoArenaDetail& team);
};
