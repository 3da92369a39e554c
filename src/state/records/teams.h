#pragma once
// Teams and people: the arena's opponents and rankings, the tower's helpers, friends.

#include <cstdint>
#include <map>
#include <string>

#include "net/records/arena_user.h"
#include "net/records/community.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

struct TeamCharData {
  // Everything it had before goes; the records are its own, none is the account's.
  void SetPktData(const PktInfoConPosCharDetail& detail);
  void SetPktData(const PktinfoArenaEnemy::CharInfo& enemy);    // without gems and learned passives
  void SetPktData(const PktInfoArenaSimple::CharInfo& simple);  // the character alone

  Shared<::CardData> GetCardData(int32_t index) const;  // null outside the list, as below
  Shared<GemData> GetMainGemData(int32_t index) const;
  void CreateCUID(int64_t uuid);  // tells apart the characters of one owner, unless it has an id

  Shared<::CharData> CharData;
  Shared<WeaponData> MainWeaponData;
  Shared<WeaponData> SubWeaponData;
  SharedList<CardData> CardList;  // entries may be null
  SharedList<GemData> MainGemList;
  SharedList<GemData> SubGemList;
  SharedList<AwakenSkillInfo> ListAwakenSkillInfo;
};

class TeamData {
 public:
  void SetPktData(const PktInfoArenaDetail& team);
  void SetPktData(const PktInfoArenaSimple& team);  // of a ranking: formation, HP and ATK stay
  void SetPktData(const PktinfoArenaEnemy& team);

  std::string UserNickName;
  int64_t UUID = 0;
  int64_t Score = 0;
  int32_t UserMark = 0;
  int32_t Grade = 0;
  int32_t Tier = 0;
  int32_t UserLv = 0;
  int32_t Rank = 0;
  int32_t TeamPower = 0;
  bool bDetail = false;
  SharedList<TeamCharData> charlist;  // entries may be null
  SharedList<BadgeData> badgelist;
  float TeamHP = 0;
  float TeamATK = 0;
  int32_t CardFormtaionID = 0;

 private:
  void SetUser(const PktInfoArenaUserSimple& user);
  void SetBadges(const std::array<PktInfoArenaUserBadge, 3>& badges);
};

struct ArenaRankingListData {
  void SetPktData(const PktInfoArenaRankList& ranking);  // nothing changes when the stamp is the same

  SharedList<TeamData> RankingSimpleList;
  int64_t UpdateTM = 0;  // the server's stamp of this list
};

// The friend's character that was borrowed into each slot of the tower team; 0 for none.
struct ArenaTowerFriendContainer {
  int32_t Count() const { return static_cast<int32_t>(Container.size()); }
  void Clear();
  void Add(int32_t key, int64_t value);
  bool TryGetValue(int32_t key, int64_t& value) const;
  void Modify(int32_t key, int64_t value);  // only a slot that is there
  void Remove(int32_t key);
  void SwapReplace(int32_t key,
                   int64_t value);          // moves a borrowed character, and what stood there to its slot
  void Assign(int32_t key, int64_t value);  // choosing the same character again takes it out
  int32_t ValidCount() const;
  bool HasValue(int64_t value) const { return GetKeyByValue(value) >= 0; }
  void AllRemoveByValue(int64_t value);
  int64_t GetValidValue() const;               // the first character, 0 for none
  int32_t GetKeyByValue(int64_t value) const;  // -1 for none

  std::map<int32_t, int64_t> Container;
};

struct AllyPlayerData {
  AllyPlayerData(Shared<CharData> mine, Shared<TeamCharData> ofFriend)
      : MyCharData(std::move(mine)), FriendCharData(std::move(ofFriend)) {}
  bool IsEmpty() const { return !MyCharData && !FriendCharData; }
  Shared<CharData> GetCharDataOrNull() const;

  Shared<CharData> MyCharData;
  Shared<TeamCharData> FriendCharData;
};

class FriendUserData {
 public:
  NESTED_ENUM(eFriendFlag, int32_t, TAKE_FP = 0, MY_ROOM_VISIT = 1, FRIEND_ROOM_VISIT = 2, MAX_ = 3)

  FriendUserData() = default;
  explicit FriendUserData(const PktInfoFriend::Piece& user);
  explicit FriendUserData(const PktInfoComCommuUser::Piece& user);  // who is no friend
  void UpdateBitFlag();                                             // the three flags below, from their bits
  void UpdateBitFlag(int32_t flag, bool flagValue);

  std::string NickName;
  DateTime LastConnectTime;
  int64_t UUID = 0;
  int32_t UserMark = 0;
  uint64_t DBID = 0;
  int32_t Rank = 0;
  int32_t RoomSlotNum = 0;
  int32_t ClearArenaTowerID = 0;
  uint32_t FriendTotalFlag = 0;
  bool FriendPointTakeFlag = false;
  bool FriendRoomFlagWithMyRoom = false;
  bool FriendRoomFlagWithFriendRoom = false;
  bool HasArenaInfo = false;
};

struct CommunityData {
  void SetCommunityData(const PktInfoCommunity& community);            // but for the suggestions
  void SetFriendSuggestList(const PktInfoCommuSuggestAck& suggested);  // without those who are known
  void UpdateFriendToAskList(const PktInfoFriend& asked);
  void RemoveFriendToAskList(const PktInfoUIDList& uuids);
  void UpdateFriendAskFromUserList(const PktInfoFriend& asking);

  SharedList<FriendUserData> FriendList;
  SharedList<FriendUserData> FriendToAskList;
  SharedList<FriendUserData> FriendAskFromUserList;
  SharedList<FriendUserData> FriendSuggestList;
  DateTime FriendSerachTime;
};
