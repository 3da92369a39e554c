#pragma once
// Requests on friends and the community. With the network off nobody is there to be found.

#include "requests/Request.h"
#include "state/GameInfo.h"

Request Send_ReqCommunityInfoGet(const OnReceiveCallBack& callback);
// The teams of friends: to fight one of them, or for the tower.
Request Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType getType,
                                          const std::vector<uint64_t>& friendUUIDs,
                                          const OnReceiveCallBack& callback);

// --- Finding, asking, answering and leaving
Request Send_ReqFriendSuggestList(const std::string& serachUUID,
                                  const OnReceiveCallBack& callback);  // empty: whom the server suggests
Request Send_ReqFriendAsk(int64_t friendAskUUID, const OnReceiveCallBack& callback);
Request Send_ReqFriendAskDel(const Requests::Uids& uuidList, const OnReceiveCallBack& callback);
Request Send_ReqFriendAnswer(int64_t friendUUID, bool addflag, const OnReceiveCallBack& callback);
Request Send_ReqFriendKick(int64_t kickUUID, const OnReceiveCallBack& callback);

// --- Friend points and rooms
Request Send_ReqFriendPointGive(const OnReceiveCallBack& callback);
Request Send_ReqFriendPointTake(const Requests::Uids& uuidList, const OnReceiveCallBack& callback);
Request Send_ReqFriendRoomVisitFlag(const Requests::Uids& uuidList, bool roomAccept,
                                    const OnReceiveCallBack& callback);
Request Send_ReqFriendRoomInfoGet(const FriendUserData& friendUser, const OnReceiveCallBack& callback);
