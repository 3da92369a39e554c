#pragma once
// The player's profile, marks, lobby themes, skills and dyes.

#include "net/records/PktMsgType.h"
#include "net/records/characters.h"
#include "net/records/common.h"

struct PktInfoUserMark : PktMsgType {
  NESTED_ENUM(FLAG, uint8_t, _0 = 0, _1 = 1, MAX_ = 2)

  uint64_t sysMarkFlag_ = 0;
  std::array<uint64_t, 2> flags_{};  // owned, one bit each
  RECORD(sysMarkFlag_, flags_)
};

struct PktInfoUserMarkTake : PktMsgType {
  PktInfoUserMark info_;
  PktInfoTIDList tids_;  // new ones
  RECORD(info_, tids_)
};

struct PktInfoLobbyTheme : PktMsgType {
  NESTED_ENUM(FLAG, uint8_t, _0 = 0, _1 = 1, MAX_ = 2)

  uint64_t sysFlag_ = 0;
  std::array<uint64_t, 2> flags_{};  // owned, one bit each
  RECORD(sysFlag_, flags_)
};

struct PktInfoLobbyThemeTake : PktMsgType {
  PktInfoLobbyTheme info_;
  PktInfoTIDList tids_;  // new ones
  RECORD(info_, tids_)
};

struct PktInfoUserSkill : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    uint8_t lv_ = 0;
    RECORD(tableID_, lv_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoUserSklLvUpReq : PktMsgType {
  uint32_t tid_ = 0;
  RECORD(tid_)
};

struct PktInfoUserSklLvUpAck : PktMsgType {
  PktInfoConsumeItem maters_;
  PktInfoGoods goods_;
  uint32_t tid_ = 0;
  uint8_t resultLv_ = 0;
  RECORD(maters_, goods_, tid_, resultLv_)
};

struct PktInfoUserSklReset : PktMsgType {
  PktInfoConsumeItemAndGoods consume_;
  PktInfoTIDList tids_;
  RECORD(consume_, tids_)
};

struct PktInfoSkillLvUpReq : PktMsgType {
  uint64_t cuid_ = 0;
  uint32_t tutoVal_ = 0;
  uint32_t skillTID_ = 0;
  RECORD(cuid_, tutoVal_, skillTID_)
};

struct PktInfoSkillLvUp : PktMsgType {
  PktInfoConsumeItem maters_;
  uint64_t cuid_ = 0;
  uint64_t userGold_ = 0;
  uint32_t tutoVal_ = 0;
  uint32_t skillPT_ = 0;  // left
  uint32_t skillTID_ = 0;
  uint8_t resultLv_ = 0;
  RECORD(maters_, cuid_, userGold_, tutoVal_, skillPT_, skillTID_, resultLv_)
};

struct PktInfoUserCostumeColor : PktMsgType {
  struct Piece : PktMsgType {
    uint8_t partIndex_ = 0;
    uint8_t colorIndex_ = 0;
    PktInfoColor color_;
    RECORD(partIndex_, colorIndex_, color_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoSetCostumeDyeingReq : PktMsgType {
  struct Piece : PktMsgType {
    uint8_t partIndex_ = 0;
    uint8_t colorIndex_ = 0;
    RECORD(partIndex_, colorIndex_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoRandomCostumeDyeing : PktMsgType {
  PktInfoCostume::Piece costume_;
  PktInfoUserCostumeColor userCostumeColor_;  // colours drawn
  PktInfoConsumeItem useItem_;
  RECORD(costume_, userCostumeColor_, useItem_)
};

struct PktInfoCountryLangCode : PktMsgType {
  PktInfoStr country_;  // region name
  PktInfoStr lang_;     // language name
  RECORD(country_, lang_)
};

struct PktInfoUser : PktMsgType {
  std::string nickName_;
  std::string comment_;
  PktInfoCountryLangCode coLangCode_;
  PktInfoTime ticketRemainTM_;    // next AP
  PktInfoTime BPNextTM_;          // next BP
  PktInfoTime lastLoginBonusTM_;  // by the server's clock, as it stays
  PktInfoTime nextFriPTGiveTM_;   // friend points can be given again
  PktInfoExpLv expLv_;
  uint64_t uuid_ = 0;
  uint64_t hardCash_ = 0;     // paid cash
  uint32_t tutoValue_ = 0;    // tutorial step reached
  uint64_t tutoFlag_ = 0;     // tutorials done, one bit each
  uint32_t roomSlotNum_ = 0;  // how many room themes fit
  uint32_t loginGroupID_ = 0;
  uint32_t markID_ = 0;
  uint32_t lobbyThemeID_ = 0;
  uint32_t cardFrmtID_ = 0;
  uint16_t totalLoginCnt_ = 0;     // days
  uint16_t continueLoginCnt_ = 0;  // days in a row
  uint16_t itemSlotCnt_ = 0;
  uint8_t badgeSlotCnt_ = 0;
  uint8_t loginGroupCnt_ = 0;  // days in loginGroupID_
  uint8_t pkgShow_ = 0;        // not 0: the popup with packages is due
  bool accountCodeReward_ = false;
  bool accountLinkReward_ = false;
  uint32_t dyeingCostumeID_ = 0;  // random dyeing waits for the player's choice; 0 for none
  RECORD(nickName_, comment_, coLangCode_, ticketRemainTM_, BPNextTM_, lastLoginBonusTM_, nextFriPTGiveTM_,
         expLv_, uuid_, hardCash_, tutoValue_, tutoFlag_, roomSlotNum_, loginGroupID_, markID_, lobbyThemeID_,
         cardFrmtID_, totalLoginCnt_, continueLoginCnt_, itemSlotCnt_, badgeSlotCnt_, loginGroupCnt_,
         pkgShow_, accountCodeReward_, accountLinkReward_, dyeingCostumeID_)
};

// Every record above, for the codec and the tests.
#define USER_RECORDS                                                                                  \
  PktInfoUserMark, PktInfoUserMarkTake, PktInfoLobbyTheme, PktInfoLobbyThemeTake, PktInfoUserSkill,   \
      PktInfoUserSkill::Piece, PktInfoUserSklLvUpReq, PktInfoUserSklLvUpAck, PktInfoUserSklReset,     \
      PktInfoSkillLvUpReq, PktInfoSkillLvUp, PktInfoUserCostumeColor, PktInfoUserCostumeColor::Piece, \
      PktInfoSetCostumeDyeingReq, PktInfoSetCostumeDyeingReq::Piece, PktInfoRandomCostumeDyeing,      \
      PktInfoCountryLangCode, PktInfoUser
