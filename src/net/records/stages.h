/*
 * Carries a stage from its start to its result, and the time attack rankings. A start request
 * names character and stage, and its answer repeats both; the result request and the failure
 * record name neither, so they make sense only after a start. The result answer then brings what
 * playing changed, with flags for the parts that hold. Rankings go by header: a list of headers
 * tells which state of each stage is already held, and each ranking comes with a header of its
 * own.
 */
#pragma once
// Playing a stage from its start to its result; records and rankings of time attack.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/arena.h"
#include "net/records/cards.h"
#include "net/records/common.h"
#include "net/records/weapons.h"

struct PktInfoStage : PktMsgType {
  struct Special : PktMsgType {
    PktInfoTime nextTime_;  // when it can be played again
    uint32_t tableID_ = 0;  // stage that comes next
    RECORD(nextTime_, tableID_)
  };

  // A type of its own because PktInfoUseItemStageSpecialAck carries it alone, without arenaProc_.
  Special special_;
  uint8_t arenaProc_ = 0;  // how far the arena's prologue was played
  RECORD(special_, arenaProc_)
};

struct PktInfoStageClear : PktMsgType {
  struct Piece : PktMsgType {
    NESTED_ENUM(REWARD, uint8_t, MISSION_1 = 0, MISSION_2 = 1, MISSION_3 = 2, MAX_ = 3)

    uint32_t tableID_ = 0;
    uint32_t rewardFlag_ = 0;  // by REWARD
    RECORD(tableID_, rewardFlag_)

    bool IsOnClear(uint32_t index) const { return IsOnBitIdx(rewardFlag_, index); }
    // index is a REWARD value from 0 to 2, a range left to the caller. MISSION_1 and MISSION_3
    // together make rewardFlag_ 1 + 4 = 5.
    void DoOnClear(uint32_t index) { DoOnBitIdx(rewardFlag_, index); }
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoStageGameStartReq : PktMsgType {
  // a skill-slot buff is on, a fast-quest ticket is used, several AP are played at once
  NESTED_ENUM(OPT, uint8_t, SK_BUF = 0, FAST_QUEST = 1, MULTI_AP = 2, MAX_ = 3)

  uint64_t cuid_ = 0;
  uint32_t stageTID_ = 0;
  uint8_t ticketMultipleIdx_ = 0;
  uint8_t optFlag_ = 0;  // by OPT
  RECORD(cuid_, stageTID_, ticketMultipleIdx_, optFlag_)

  void DoOnOpt(OPT option) {
    // MAX_ is a count, not an option: let through, it would set bit 3, which no OPT names.
    // FAST_QUEST and then MULTI_AP give 2 + 4 = 6.
    if (option < OPT::MAX_) DoOnBitIdx(optFlag_, toNumber(option));
  }
};

struct PktInfoStageGameStartAck : PktMsgType {
  uint64_t cuid_ = 0;
  uint32_t stageTID_ = 0;
  uint8_t nBoxMaxCnt_ = 0;  // boxes that may drop
  RECORD(cuid_, stageTID_, nBoxMaxCnt_)
};

struct PktInfoStageGameResultReq : PktMsgType {
  uint32_t tutoVal_ = 0;
  uint32_t clearTime_Ms = 0;
  uint16_t dropGoldItemCnt_ = 0;
  uint8_t nTakeBoxCnt_ = 0;                                      // boxes taken
  // Numbered from 0 like the values of REWARD, whose names start at 1: mission0_ goes with
  // MISSION_1.
  bool mission0_ = false, mission1_ = false, mission2_ = false;  // fulfilled
  RECORD(tutoVal_, clearTime_Ms, dropGoldItemCnt_, nTakeBoxCnt_, mission0_, mission1_, mission2_)
};

struct PktInfoStageGameEndFail : PktMsgType {
  Guid certifyKey_{};
  uint32_t playTime_Ms_ = 0;
  RECORD(certifyKey_, playTime_Ms_)
};

struct PktInfoUseItemStageSpecialAck : PktMsgType {
  PktInfoConsumeItem useItem_;
  PktInfoStage::Special special_;
  uint8_t subItemType_ = 0;
  RECORD(useItem_, special_, subItemType_)
};

struct PktInfoSecretQuestOpt : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t groupID_ = 0;
    uint16_t boSet_ = 0;  // battle options
    uint8_t lvNo_ = 0;
    RECORD(groupID_, boSet_, lvNo_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTimeAtkStageRec : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime delTime_;  // when it expires
    uint64_t charUID_ = 0;
    uint32_t stageTID_ = 0;
    uint32_t timeRecord_Ms_ = 0;
    RECORD(delTime_, charUID_, stageTID_, timeRecord_Ms_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoStageGameResultAck : PktMsgType {
  NESTED_ENUM(STATE, uint8_t, NONE_ = 0, FIRST = 1, MISSION = 2, MAX_ = 3)

  PktInfoMonsterBook monsterBooks_;
  PktInfoCardBook cardBook_;
  PktInfoStage info_;
  PktInfoTimeAtkStageRec timeRecord_;
  PktInfoTime ticketNextTime_;  // next point of ticketType
  PktInfoExpLv userExpLv_;
  PktInfoExpLv charExpLv_;
  PktInfoConsumeItem useItem_;
  uint64_t charUID_ = 0;
  uint32_t tutoVal_ = 0;
  uint32_t clearStageTID_ = 0;
  uint32_t missionRewardFlag_ = 0;  // by PktInfoStageClear::Piece::REWARD
  uint32_t charSkillPT_ = 0;
  // One value, not a set of bits: compare it whole, unlike missionRewardFlag_ above.
  uint8_t stageClearState_ = 0;  // a STATE
  // Signed to leave room for "unchanged", as 0 is a real count. The default therefore reports a
  // count of 0, not "unchanged".
  int8_t charSecretCnt_ = 0;     // negative: unchanged
  // Tells whether ticketNextTime_ belongs to ticketRemainTM_ or to BPNextTM_ of PktInfoUser.
  eGOODSTYPE ticketType{};       // AP or BP
  // While false, userExpLv_ says nothing and the level known before stays.
  bool isChangeUser_ = false;    // userExpLv_ holds
  bool isChangeChar_ = false;    // charExpLv_ and charSkillPT_ hold
  RECORD(monsterBooks_, cardBook_, info_, timeRecord_, ticketNextTime_, userExpLv_, charExpLv_, useItem_,
         charUID_, tutoVal_, clearStageTID_, missionRewardFlag_, charSkillPT_, stageClearState_,
         charSecretCnt_, ticketType, isChangeUser_, isChangeChar_)
};

// Lists what is already held: 0 marks a stage whose ranking never came, another value the state in
// which it was received.
struct PktInfoTimeAtkRankingHeader : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t updateTM_ = 0;  // as last received, 0 for never
    uint32_t stageID_ = 0;
    RECORD(updateTM_, stageID_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTimeAtkRankStage : PktMsgType {
  struct Piece : PktMsgType {
    std::string nickName_;
    PktInfoTime delTime_;  // when it expires
    uint64_t uuid_ = 0;
    uint32_t timeRecord_Ms_ = 0;
    uint32_t markID_ = 0;
    uint32_t costumeID_ = 0;
    uint32_t charID_ = 0;
    uint8_t userLv_ = 0;
    uint8_t charLv_ = 0;
    uint8_t charGrade_ = 0;
    RECORD(nickName_, delTime_, uuid_, timeRecord_Ms_, markID_, costumeID_, charID_, userLv_, charLv_,
           charGrade_)
  };

  // size() counts the empty places too, so the number of ranked players is that of the pieces
  // whose uuid_ isn't 0.
  std::vector<Piece> infos_;  // best first; uuid_ 0 is an empty place
  // The pieces don't name their stage; stageID_ in here does, and updateTM_ is the stamp to keep
  // for the next PktInfoTimeAtkRankingHeader.
  PktInfoTimeAtkRankingHeader::Piece header_;
  RECORD(infos_, header_)
};

struct PktInfoTimeAtkRankStageList : PktMsgType {
  std::vector<PktInfoTimeAtkRankStage> infos_;
  RECORD(infos_)
};

// Both keys are needed, as one player can stand in the rankings of several stages. The answer
// returns them as simpleInfo_.uuid_ and stageID_.
struct PktInfoTimeAtkRankerDetailReq : PktMsgType {
  uint64_t uuid_ = 0;
  uint32_t stageID_ = 0;
  RECORD(uuid_, stageID_)
};

struct PktInfoTimeAtkRankerDetailAck : PktMsgType {
  PktInfoConPosCharDetail charInfo_;
  PktInfoTimeAtkRankStage::Piece simpleInfo_;
  uint32_t stageID_ = 0;
  RECORD(charInfo_, simpleInfo_, stageID_)
};

// Every record above, for the codec and the tests.
#define STAGES_RECORDS                                                                            \
  PktInfoStage, PktInfoStage::Special, PktInfoStageClear, PktInfoStageClear::Piece,               \
      PktInfoStageGameStartReq, PktInfoStageGameStartAck, PktInfoStageGameResultReq,              \
      PktInfoStageGameEndFail, PktInfoUseItemStageSpecialAck, PktInfoSecretQuestOpt,              \
      PktInfoSecretQuestOpt::Piece, PktInfoTimeAtkStageRec, PktInfoTimeAtkStageRec::Piece,        \
      PktInfoStageGameResultAck, PktInfoTimeAtkRankingHeader, PktInfoTimeAtkRankingHeader::Piece, \
      PktInfoTimeAtkRankStage, PktInfoTimeAtkRankStage::Piece, PktInfoTimeAtkRankStageList,       \
      PktInfoTimeAtkRankerDetailReq, PktInfoTimeAtkRankerDetailAck
