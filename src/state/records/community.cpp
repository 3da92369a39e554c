#include "rules/requirements.h"
#include "state/records/teams.h"
#include "state/times.h"

namespace {

using Users = SharedList<FriendUserData>;

auto find(const Users& users, uint64_t uuid) {
  return std::find_if(users.begin(), users.end(),
                      [uuid](const auto& user) { return user->UUID == static_cast<int64_t>(uuid); });
}
bool isIn(const Users& users, uint64_t uuid) { return find(users, uuid) != users.end(); }

void remove(Users& users, uint64_t uuid) {
  if (const auto found = find(users, uuid); found != users.end()) users.erase(found);
}

Users usersOf(const PktInfoFriend& record) {
  Users users;
  for (const PktInfoFriend::Piece& piece : record.infos_)
    users.push_back(std::make_shared<FriendUserData>(piece));
  return users;
}

}  // namespace

FriendUserData::FriendUserData(const PktInfoComCommuUser::Piece& user)
    : NickName(user.nickName_),
      LastConnectTime(GameSupport::GetLocalTime(user.lastConnTM_)),
      UUID(static_cast<int64_t>(user.uuid_)),
      UserMark(static_cast<int32_t>(user.mark_)),
      DBID(user.dbID_),
      Rank(user.rank_),
      RoomSlotNum(user.roomSlotNum_),
      ClearArenaTowerID(static_cast<int32_t>(user.arenaTWID_)) {}

FriendUserData::FriendUserData(const PktInfoFriend::Piece& user) : FriendUserData(user.info_) {
  FriendTotalFlag = user.flag_;
  HasArenaInfo = user.arena_;
  UpdateBitFlag();
}

void FriendUserData::UpdateBitFlag() {
  const auto isOn = [this](eFriendFlag flag) {
    return GameSupport::IsOnBitIdx(FriendTotalFlag, toNumber(flag));
  };
  FriendPointTakeFlag = isOn(eFriendFlag::TAKE_FP);
  FriendRoomFlagWithMyRoom = isOn(eFriendFlag::MY_ROOM_VISIT);
  FriendRoomFlagWithFriendRoom = isOn(eFriendFlag::FRIEND_ROOM_VISIT);
}

void FriendUserData::UpdateBitFlag(int32_t flag, bool flagValue) {
  GameSupport::DoOnOffBitIdx(FriendTotalFlag, flag, flagValue);
  UpdateBitFlag();
}

void CommunityData::SetCommunityData(const PktInfoCommunity& community) {
  FriendList = usersOf(community.friends_);
  FriendToAskList = usersOf(community.friToAsk_);
  FriendAskFromUserList = usersOf(community.friAskFromUser_);
}

void CommunityData::SetFriendSuggestList(const PktInfoCommuSuggestAck& suggested) {
  FriendSuggestList.clear();
  for (const PktInfoComCommuUser::Piece& user : suggested.suggest_.infos_)
    if (!isIn(FriendList, user.uuid_) && !isIn(FriendToAskList, user.uuid_) &&
        !isIn(FriendAskFromUserList, user.uuid_))
      FriendSuggestList.push_back(std::make_shared<FriendUserData>(user));
}

void CommunityData::UpdateFriendToAskList(const PktInfoFriend& asked) {
  for (const auto& user : usersOf(asked)) {
    const auto uuid = static_cast<uint64_t>(user->UUID);
    if (isIn(FriendToAskList, uuid)) continue;
    FriendToAskList.push_back(user);
    remove(FriendSuggestList, uuid);
  }
}

void CommunityData::RemoveFriendToAskList(const PktInfoUIDList& uuids) {
  for (const uint64_t uuid : uuids.uids_) remove(FriendToAskList, uuid);
}

void CommunityData::UpdateFriendAskFromUserList(const PktInfoFriend& asking) {
  for (const auto& user : usersOf(asking))
    if (!isIn(FriendAskFromUserList, static_cast<uint64_t>(user->UUID)))
      FriendAskFromUserList.push_back(user);
}
