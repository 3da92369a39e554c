#pragma once
// The player: name, rank, currencies, progress, passes and buffs.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "state/records/server.h"

class UserData {
 public:
  struct sLoginEventInfo {
    int32_t TableId = 0;
    uint64_t RewardInfoFlag = 0;  // bits of the rewards already taken
    int32_t LatestRewardDay = 0;
    DateTime EndTime;  // server
  };

  int32_t PlatformType = 0;
  std::string PlatformID;
  std::string PID;
  int64_t UUID = 0;
  std::string NickName;
  int64_t MainCharUID = 0;
  int32_t RoomThemeSlot = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  std::array<int64_t, 10> Goods{};  // by eGOODSTYPE
  int64_t HardCash = 0;
  int32_t UserMarkID = 1;
  int32_t UserLobbyThemeID = 1;
  std::string UserWord;
  int32_t ItemSlotCnt = 0;
  int32_t LoginTotalCount = 0;
  int32_t LoginContinuityCount = 0;
  int32_t TutorialNum = 0;   // state in byte 0, step in byte 1
  int64_t TutorialFlag = 0;  // bits of the finished tutorials of features
  DateTime APRemainTime;     // local: when the next ticket recovers
  DateTime BPRemainTime;     // local
  int32_t LoginBonusGroupID = 0;
  int32_t LoginBonusGroupCnt = 0;
  DateTime PrevLoginTime;            // server
  DateTime LoginBonusRecentDate;     // server
  DateTime LastPlaySpecialModeTime;  // local
  int32_t NextPlaySpecialModeTableID = 0;
  std::string AccountCode;
  bool PasswordSet = false;
  SharedList<AccounLinkData> AccountLinkList;
  int32_t ArenaPrologueValue = 0;
  DateTime NextFrientPointGiveTime;  // local
  SharedList<PassSetData> PassSetDataList;
  int32_t CardFormationID = 0;
  int32_t ArenaCardFormationID = 0;
  int32_t ArenaTowerCardFormationID = 0;
  bool AccountCodeReward = false;
  bool AccountLinkReward = false;
  SharedList<AwakenSkillInfo> ListAwakenSkillData;
  bool ShowPkgPopup = false;
  std::vector<int64_t> ArrLobbyBgCharUid;  // empty before the first login; 0 for an empty slot
  int64_t DyeingCostumeId = 0;
  std::vector<sLoginEventInfo> ListLoginEventInfo;
};

struct UserBattleData {
  int32_t Now_Score = 0, Now_Rank = 0, Now_WinLoseCnt = 0, Now_RewardFalg = 0, Now_GradeId = 0;
  DateTime Now_RewardDate;  // local
  int32_t Now_PromotionRemainCnt = 0, Now_PromotionWinCnt = 0;
  int32_t SR_BestScore = 0, SR_BestWinningStreak = 0, SR_TotalCnt = 0, SR_FirstWinCnt = 0,
          SR_SecondWinCnt = 0, SR_ThirdWinCnt = 0, SR_Rank = 0;
};
struct UserBuffEffectData {
  SharedList<BuffEffectData> BuffEffectDataList;
};
struct UserMonthlyData {
  SharedList<MonthlyData> MonthlyDataList;
};
