#pragma once
// What the server announces to everybody, rankings, cleared stages, mails and reward lines.

#include <array>
#include <cstdint>
#include <string>

#include "core/enums/account.h"
#include "core/enums/items.h"
#include "state/records/missions.h"
#include "state/records/store.h"
#include "state/records/teams.h"

struct SecretQuestOptionData {
  int32_t GroupId = 0;
  int32_t LevelId = 0;
  int32_t BoSetId = 0;
};
class ServerData {
 public:
  int32_t Version = 0;
  DateTime LoginTime;                 // server
  DateTime DayRemainTime;             // server
  DateTime ArenaSeasonEndTime;        // local
  DateTime ArenaNextSeasonStartTime;  // local
  int32_t ArenaState = 0;
  SharedList<GuerrillaCampData> GuerrillaCampList;
  SharedList<GuerrillaMissionData> GuerrillaMissionList;
  SharedList<GachaCategoryData> GachaCategoryList;
  SharedList<StoreSaleData> StoreSaleList;
  SharedList<BannerData> BannerList;
  int32_t ServerTimeGap = 0;  // the server's zone, as the server says it
  SharedList<SecretQuestOptionData> SecretQuestOptionList;
};
class StageClearData {
 public:
  int32_t TableID = -1;
  std::array<int32_t, 3> Mission{};
  const GameTable::Stage::Param* TableData = nullptr;
  static inline bool SortUp = true;
};
struct TimeAttackClearData {
  int32_t TableID = 0;
  int32_t HighestScore = 0;
  int64_t CharCUID = 0;
  DateTime HighestScoreRemainTime;  // local
  const GameTable::Stage::Param* TableData = nullptr;
};
class TimeAttackRankUserData {
 public:
  int64_t UUID = 0;
  int32_t Rank = 0;
  int32_t HighestScore = 0;
  std::string UserNickName;
  int32_t UserMark = 0;
  int32_t UserRank = 0;
  bool bDetail = false;
  Shared<::CharData> CharData;
  SharedList<CardData> CardList;  // entries may be null
  Shared<::WeaponData> WeaponData;
  SharedList<GemData> MainGemList;
  Shared<::WeaponData> SubWeaponData;
  SharedList<GemData> SubGemList;
};
struct TimeAttackRankData {
  int32_t TableID = 0;
  int64_t UpdateTM = 0;
  SharedList<TimeAttackRankUserData> RankUserList;
  const GameTable::Stage::Param* TableData = nullptr;
};
ENUM(eMailType, int32_t, Rank = 1, Login = 2, Weekly = 3, InitReward = 4, ArenaReward = 5, Pass_N = 6,
     Pass_S = 7, MonthlyFee = 8, MonthlyFee_P = 9, LoginEvent = 12, RankPass_N = 13, RankPass_S = 14,
     StoryPass_N = 15, StoryPass_S = 16, Message = 99, StringNumber = 100)
struct MailData {
  uint64_t MailUID = 0;
  int32_t ProductType = 0;
  uint32_t ProductIndex = 0;
  uint32_t ProductValue = 0;
  DateTime RemainTime;  // local
  eMailType MailType{};
  std::string MailTypeValue;
};
ENUM(eGRADE, int32_t, GRADE_NONE = 0, GRADE_N = 1, GRADE_R = 2, GRADE_SR = 3, GRADE_UR = 4, COUNT = 5)
class RewardData {
 public:
  int64_t UID = 0;
  int32_t Type = 0;   // eREWARDTYPE
  int32_t Index = 0;  // the table id, or the eGOODSTYPE of goods
  int32_t Value = 0;
  bool bNew = false;
  bool ChangeGrade = false;
  bool MonthGrade = false;
  bool FavorGrade = false;
  eGRADE eGrade = eGRADE::GRADE_NONE;
};
struct AccounLinkData {
  eAccountType Type = eAccountType::DEFAULT;
  std::string LinkID;
};
// The account before and after the last stage.
struct GameResultData {
  int32_t StageID = 0;
  int32_t UserBeforeLevel = 0, UserAfterLevel = 0, UserBeforeExp = 0, UserAfterExp = 0;
  int64_t CharUID = 0;
  int32_t CharBeforeGrade = 0;
  int32_t CharBeforeLevel = 0, CharAfterLevel = 0, CharBeforeExp = 0, CharAfterExp = 0;
  std::array<int64_t, 3> CardUID{};
  std::array<int32_t, 3> CardFavorBeforeLevel{}, CardFavorAfterLevel{}, CardFavorBeforeExp{},
      CardFavorAfterExp{};
  std::array<int64_t, 10> Goods{};  // by eGOODSTYPE
  std::vector<int32_t> ClearMissionIDList;
  void Init() { *this = {}; }
};
