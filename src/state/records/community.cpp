/*
 * Keeps the lists of friends, of requests in both directions and of suggested users. A full
 * community packet replaces the first three lists; smaller packets then add or remove users by
 * UUID. Suggestions are filtered against those lists as they stand at that moment, so the lists
 * have to be filled first.
 */
#include "core/util/flag_bits.h"
#include "state/KeyIndex.h"
#include "state/records/teams.h"
#include "state/times.h"

namespace {

using Users = SharedList<FriendUserData>;

using Known = KeyIndex<FriendUserData, &FriendUserData::UUID>;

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

// The three bools are copies of bits in FriendTotalFlag. Whoever changes that field must call this
// afterwards, or they go stale.
void FriendUserData::UpdateBitFlag() {
  const auto isOn = [this](eFriendFlag flag) {
    return GameSupport::IsOnBitIdx(FriendTotalFlag, toNumber(flag));
  };
  FriendPointTakeFlag = isOn(eFriendFlag::TAKE_FP);
  FriendRoomFlagWithMyRoom = isOn(eFriendFlag::MY_ROOM_VISIT);
  FriendRoomFlagWithFriendRoom = isOn(eFriendFlag::FRIEND_ROOM_VISIT);
}

// The flag is a bit's index, not a mask: 2 means the bit worth 4.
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
  Known friends, asked, asking;
  for (const PktInfoComCommuUser::Piece& user : suggested.suggest_.infos_) {
    const auto uuid = static_cast<int64_t>(user.uuid_);
    // One match in any of the three lists is enough to leave a user out.
    if (!friends.find(FriendList, uuid) && !asked.find(FriendToAskList, uuid) &&
        !asking.find(FriendAskFromUserList, uuid))
      FriendSuggestList.push_back(std::make_shared<FriendUserData>(user));
  }
}

void CommunityData::UpdateFriendToAskList(const PktInfoFriend& asked) {
  Users added;
  Known known;
  for (const auto& user : usersOf(asked)) {
    // With users 5 and 6 sent and 5 already listed, 6 alone is added and taken from the
    // suggestions. The old record of 5 stays, without the packet's newer values.
    if (known.find(FriendToAskList, user->UUID)) continue;
    FriendToAskList.push_back(user);
    added.push_back(user);
  }
  removeEach(FriendSuggestList, &FriendUserData::UUID, added, &FriendUserData::UUID);
}

void CommunityData::RemoveFriendToAskList(const PktInfoUIDList& uuids) {
  removeEach(FriendToAskList, &FriendUserData::UUID, uuids.uids_);
}

void CommunityData::UpdateFriendAskFromUserList(const PktInfoFriend& asking) {
  Known known;
  for (const auto& user : usersOf(asking))
    if (!known.find(FriendAskFromUserList, user->UUID)) FriendAskFromUserList.push_back(user);
}
