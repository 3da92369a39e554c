#pragma once
// Teams and people: the arena's opponents and rankings, the tower's helpers, friends.

#include <cstdint>
#include <map>
#include <string>

#include "state/records/characters.h"
#include "state/records/equipment.h"

struct TeamCharData {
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
};

struct ArenaRankingListData {
  SharedList<TeamData> RankingSimpleList;
  int64_t UpdateTM = 0;  // the server's stamp of this list
};

// The friend's character that was borrowed into each slot of the tower team; 0 for none.
struct ArenaTowerFriendContainer {
  std::map<int32_t, int64_t> Container;
};

struct AllyPlayerData {
  Shared<CharData> MyCharData;
  Shared<TeamCharData> FriendCharData;
};

class FriendUserData {
 public:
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
  SharedList<FriendUserData> FriendList;
  SharedList<FriendUserData> FriendToAskList;
  SharedList<FriendUserData> FriendAskFromUserList;
  SharedList<FriendUserData> FriendSuggestList;
  DateTime FriendSerachTime;
};
