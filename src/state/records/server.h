#pragma once
// What the server tells everybody, mails, rewards and linked accounts.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/enums/account.h"
#include "core/enums/items.h"
#include "net/records/mail.h"
#include "net/records/stages.h"
#include "state/records/missions.h"
#include "state/records/store.h"

// The conditions of a secret quest that hold now.
struct SecretQuestOptionData {
  SecretQuestOptionData() = default;
  explicit SecretQuestOptionData(const PktInfoSecretQuestOpt::Piece& option);

  int32_t GroupId = 0;  // stage
  int32_t LevelId = 0;  // SecretQuestLevel.No
  int32_t BoSetId = 0;  // set of battle options
};

class ServerData : public Persistent<ServerData> {
 public:
  void SetPktData(const PktInfoUserReflash& tables);  // replaces what was announced, and the next line
  void SetDayRemainTime();                            // whenever the user's LoginBonusRecentDate changed
  void SetPktSecretQuestData(const PktInfoSecretQuestOpt& options);
  void Persist(Saved& saved);

  int32_t Version = 0;                // 1 after a login
  DateTime LoginTime;                 // server
  DateTime DayRemainTime;             // server: when the next day of login bonuses begins
  DateTime ArenaSeasonEndTime;        // local
  DateTime ArenaNextSeasonStartTime;  // local
  int32_t ArenaState = 0;             // 0: the season runs
  SharedList<GuerrillaCampData> GuerrillaCampList;
  SharedList<GuerrillaMissionData> GuerrillaMissionList;
  SharedList<GachaCategoryData> GachaCategoryList;
  SharedList<StoreSaleData> StoreSaleList;
  SharedList<BannerData> BannerList;
  int32_t ServerTimeGap = 0;  // seconds that the server's clock is ahead of UTC
  SharedList<SecretQuestOptionData> SecretQuestOptionList;
};

class MailData : public Persistent<MailData> {
 public:
  void SetPktData(const PktInfoMail::Piece& mail);
  void Persist(Saved& saved, int32_t n);

  uint64_t MailUID = 0;
  int32_t ProductType = 0;    // eREWARDTYPE
  uint32_t ProductIndex = 0;  // table id, or the eGOODSTYPE of goods
  uint32_t ProductValue = 0;
  DateTime RemainTime;  // local: when it expires
  eMailType MailType{};
  std::string MailTypeValue;  // goes into the text; the text itself or its number for the last two types
};

ENUM(eGRADE, int32_t, GRADE_NONE = 0, GRADE_N = 1, GRADE_R = 2, GRADE_SR = 3, GRADE_UR = 4, COUNT = 5)

// One thing that the player gained, as popups show it.
class RewardData {
 public:
  RewardData() = default;
  RewardData(int32_t type, int32_t index, int32_t value);
  RewardData(int64_t uid, int32_t type, int32_t index, int32_t value, bool changeGrade, bool monthGrade,
             bool favorGrade);

  int32_t GetRewardType() const { return Type; }
  void SetGrade();  // from the row of its table, if it has one

  int64_t UID = 0;    // 0 for what has none
  int32_t Type = 0;   // eREWARDTYPE
  int32_t Index = 0;  // table id, or the eGOODSTYPE of goods
  int32_t Value = 0;
  bool bNew = false;
  bool ChangeGrade = false;  // marks of a bonus that made it drop
  bool MonthGrade = false;
  bool FavorGrade = false;
  eGRADE eGrade = eGRADE::GRADE_NONE;
};

struct AccounLinkData {
  eAccountType Type = eAccountType::DEFAULT;
  std::string LinkID;  // the account's name at that service
};
