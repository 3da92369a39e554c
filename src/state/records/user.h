#pragma once
// The player: name, rank, currencies, progress, passes and buffs. One of each for the whole process; a login
// fills them anew.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "net/records/account.h"
#include "state/Persist.h"
#include "state/records/characters.h"
#include "state/records/server.h"

class UserData : public Persistent<UserData> {
 public:
  // --- Currencies. Amounts may fall below 0; a type that isn't counted is never owned and stays unchanged.
  int64_t GetGoods(eGOODSTYPE type) const;  // -1 when it isn't counted
  void SetGoods(eGOODSTYPE type, int64_t num);
  bool IsGoods(eGOODSTYPE type, int64_t num) const;
  void AddGoods(eGOODSTYPE type, int64_t num);
  void SubGoods(eGOODSTYPE type, int64_t num);  // cash is taken from the paid cash too
  void UpdateAP(int64_t ticketNum, DateTime nextServerTime);
  void UpdateBP(int64_t ticketNum, DateTime nextServerTime);

  // --- Tutorials
  std::array<uint8_t, 4> GetTutorialByte() const;
  int32_t GetTutorialState() const { return GetTutorialByte()[0]; }
  int32_t GetTutorialStep() const { return GetTutorialByte()[1]; }
  void SetTutorial(int32_t state, int32_t step);
  void DoOnTutorialFlag(int32_t flag);
  void DoOffTutorialFlag(int32_t flag);
  bool IsOnTutorialFlag(int32_t flag) const;

  bool HasAwakenSkill() const;
  bool HasLoginEvent() const;
  int32_t GetLobbyBgCharSlotIndex(int64_t uid) const;  // -1 when it stands in none

  // --- Answers
  void SetPktData(const PktInfoUser& user);  // empties the lobby's places
  void SetPktData(const PktInfoGoodsAll& goods);
  void SetPktData(const PktInfoGoods& goods);
  void SetPktData(const PktInfoUserSklLvUpAck& skill);
  void SetPktData(const PktInfoTIDList& lostSkills);
  void SetPktData(const std::vector<PktInfoChar>& chars);  // who stands where in the lobby
  bool SetPktData(const PktInfoUIDValue& chars);           // the same; false and no further at an unknown one
  bool SetPktEvtLoginData(const PktInfoEvtLogin& events);

  void Persist(Saved& saved);  // what the device keeps when it plays without a server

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
  std::array<int64_t, toNumber(eGOODSTYPE::COUNT)> Goods{};  // by eGOODSTYPE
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

 private:
  void ClearLobbyBgChars();
  void PlaceLobbyBgChar(int64_t uid, uint64_t number);  // places are numbered from 1, the main character's
};

// The arena: Now_ of this season, SR_ the records.
struct UserBattleData {
  int32_t Now_Score = 0, Now_Rank = 0, Now_WinLoseCnt = 0, Now_RewardFalg = 0, Now_GradeId = 0;
  DateTime Now_RewardDate;  // local
  int32_t Now_PromotionRemainCnt = 0, Now_PromotionWinCnt = 0;
  int32_t SR_BestScore = 0, SR_BestWinningStreak = 0, SR_TotalCnt = 0, SR_FirstWinCnt = 0,
          SR_SecondWinCnt = 0, SR_ThirdWinCnt = 0, SR_Rank = 0;

  void SetPktData(const PktInfoUserArenaRec& record);
  void UpdatePktData(const PktInfoUserArenaRec& record) { SetPktData(record); }
};
struct UserBuffEffectData {
  SharedList<BuffEffectData> BuffEffectDataList;

  void SetUserBuffEffectData(const PktInfoEffect& buffs);     // replaces all, equal ones stay apart
  void UpdateUserBuffEffectData(const PktInfoEffect& buffs);  // merges by table id
};
struct UserMonthlyData {
  SharedList<MonthlyData> MonthlyDataList;

  void SetUserMonthlyData(const PktInfoMonthlyFee& fees);     // replaces all
  void UpdateUserMonthlyData(const PktInfoMonthlyFee& fees);  // merges by table id
  Shared<MonthlyData> GetMonthlyDataWithStoreID(int32_t tableID) const;
};
