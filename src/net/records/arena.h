/*
 * Describes achievements and the arena's messages as plain data. A battle begins with a start
 * request, whose answer brings a key that the end request returns. Opponents come in two sizes: a
 * simple form for ranking lists, and a detailed one that nests gems in weapons, weapons in
 * characters and characters in a team. The tower's start answer carries such detailed teams as
 * helpers. Inner records are shared, so a change to one moves the bytes of those that hold it.
 */
#pragma once
// Achievements; arena battles, seasons, rankings and the teams shown in them.

#include "net/records/PktMsgType.h"
#include "net/records/cards.h"
#include "net/records/characters.h"
#include "net/records/common.h"
#include "net/records/growth.h"

struct PktInfoAchieve : PktMsgType {
  // A nested record needs its own entry in ARENA_RECORDS: RECORD only declares its functions, and
  // the codec macro defines them.
  struct Piece : PktMsgType {
    uint32_t groupID_ = 0;
    uint32_t condiVal_ = 0;  // progress in the step
    uint8_t nowStep_ = 0;
    RECORD(groupID_, condiVal_, nowStep_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoAchieveReward : PktMsgType {
  PktInfoGoodsAll rewardGoods_;
  PktInfoAchieve achieve_;
  RECORD(rewardGoods_, achieve_)
};

struct PktInfoArenaGameStartReq : PktMsgType {
  std::vector<uint64_t> useItemUIDs_;
  bool useBattleCoinBuff_ = false;
  bool upCharSKBuffFlag_ = false;  // the account's skill-slot buff is on
  RECORD(useItemUIDs_, useBattleCoinBuff_, upCharSKBuffFlag_)
};

struct PktInfoArenaGameStartAck : PktMsgType {
  // The end request must carry this same value, so it has to be kept for the whole battle.
  Guid certifyKey_{};  // goes back when the battle ends
  PktInfoConsumeItem useItemInfos_;
  uint64_t userGold_ = 0;
  RECORD(certifyKey_, useItemInfos_, userGold_)
};

struct PktInfoArenaGameEndReq : PktMsgType {
  NESTED_ENUM(eRESULT, uint8_t, LOSE = 0, FIRST_WIN = 1, SECOND_WIN = 2, THIRD_WIN = 3, MAX_ = 4)

  Guid certifyKey_{};
  uint32_t playTime_Ms_ = 0;
  uint32_t teamPower_ = 0;
  float teamHP_ = 0;   // bonus of the card formation
  float teamAtk_ = 0;  // bonus of the weapon depot
  uint32_t enemyTeamPower_ = 0;
  uint32_t enemyScore_ = 0;
  // Kept as a bare number, and reading doesn't check it against eRESULT, so a value of MAX_ or
  // more can arrive.
  uint8_t result_ = 0;  // an eRESULT
  RECORD(certifyKey_, playTime_Ms_, teamPower_, teamHP_, teamAtk_, enemyTeamPower_, enemyScore_, result_)
};

struct PktInfoArenaSeasonTime : PktMsgType {
  NESTED_ENUM(STATE, uint8_t, START = 0, END = 1, MAX_ = 2)

  PktInfoTime endTime_;
  PktInfoTime nextStartTime_;
  // Also a bare number, with no check of its range when it is read.
  uint8_t seasonState_ = 0;  // a STATE
  RECORD(endTime_, nextStartTime_, seasonState_)

  std::string GetStr() const;
};

struct PktInfoArenaTowerGameStartReq : PktMsgType {
  uint64_t useCommuUuid_ = 0;  // whose team helps
  uint32_t towerID_ = 0;       // stage id of the floor
  bool upCharSKBuffFlag_ = false;
  RECORD(useCommuUuid_, towerID_, upCharSKBuffFlag_)
};

// Unlike the end of an arena battle, this names neither a key nor the floor.
struct PktInfoArenaTowerGameEndReq : PktMsgType {
  uint32_t playTime_Ms_ = 0;
  bool successFlag_ = false;
  RECORD(playTime_Ms_, successFlag_)
};

// Stands first in PktInfoArenaSimple but last in PktInfoArenaDetail, so a field added here changes
// both, and the ranking and tower answers with them.
struct PktInfoArenaUserSimple : PktMsgType {
  std::string nickName_;
  uint64_t uuid_ = 0;  // below 10000: a computer opponent
  uint64_t score_ = 0;
  uint32_t markID_ = 0;
  uint32_t cardFrmtID_ = 0;
  uint32_t teamPower_ = 0;
  float teamHP_ = 0;
  float teamAtk_ = 0;
  uint8_t grade_ = 0;
  uint8_t tier_ = 0;
  uint8_t userLv_ = 0;
  uint8_t rank_ = 0;
  RECORD(nickName_, uuid_, score_, markID_, cardFrmtID_, teamPower_, teamHP_, teamAtk_, grade_, tier_,
         userLv_, rank_)
};

// The three options have no count in front; unused ones travel too.
struct PktInfoArenaUserBadge : PktMsgType {
  std::array<PktInfoBadge::Option, 3> opt_;
  uint8_t lv_ = 0;
  RECORD(opt_, lv_)
};

// A team always travels as three characters and three badges: one with two members still sends a
// third CharInfo, zeros if nobody filled it.
struct PktInfoArenaSimple : PktMsgType {
  struct CharInfo : PktMsgType {
    uint32_t charID_ = 0;
    uint32_t costumeID_ = 0;
    uint8_t charLv_ = 0;
    uint8_t charGrade_ = 0;
    RECORD(charID_, costumeID_, charLv_, charGrade_)
  };

  PktInfoArenaUserSimple userInfo_;
  std::array<CharInfo, 3> charInfos_;
  std::array<PktInfoArenaUserBadge, 3> badgeInfos_;
  RECORD(userInfo_, charInfos_, badgeInfos_)
};

struct PktInfoArenaRankList : PktMsgType {
  std::vector<PktInfoArenaSimple> infos_;  // best first
  // Lies behind the whole list, so it can't be known before all the teams have been read.
  uint64_t updateTM_ = 0;                  // changes with the ranking
  uint8_t userExSeasonRank_ = 0;           // own rank in the season before
  RECORD(infos_, updateTM_, userExSeasonRank_)
};

// A team member with all that it wears and can.
struct PktInfoConPosCharDetail : PktMsgType {
  struct CSkill : PktMsgType {
    uint32_t id_ = 0;
    uint8_t lv_ = 0;
    RECORD(id_, lv_)
  };

  // Differs from CSkill in the width of its id, one byte instead of four, so the two can't stand
  // in for each other and an id here ends at 255.
  struct ASkill : PktMsgType {
    uint8_t id_ = 0;
    uint8_t lv_ = 0;
    RECORD(id_, lv_)
  };

  // Shared by gems, weapons and cards. Look at ID_ first: the other values of an empty slot still
  // travel but describe nothing.
  struct ComInfo : PktMsgType {
    uint32_t ID_ = 0;  // 0: the slot is empty
    uint8_t lv_ = 0;
    uint8_t skilLv_ = 0;
    uint8_t wake_ = 0;
    uint8_t enc_ = 0;
    RECORD(ID_, lv_, skilLv_, wake_, enc_)
  };

  // The options come before the id, so an empty slot can be told only after its five options have
  // been read. A team in PktInfoArenaDetail always sends 3 characters * 2 weapons * 4 gems * 5
  // options = 120 of them, whatever is worn.
  struct GemInfo : PktMsgType {
    std::array<PktInfoGem::Option, 5> opt_;
    ComInfo info_;
    RECORD(opt_, info_)
  };

  struct WpnInfo : PktMsgType {
    std::array<GemInfo, 4> gems_;
    ComInfo info_;
    RECORD(gems_, info_)
  };

  struct CardInfo : PktMsgType {
    ComInfo info_;
    uint8_t type_ = 0;  // 0: as its table row says
    RECORD(info_, type_)
  };

  struct CostumeDyeing : PktMsgType {
    bool isFirstDyeing_ = false;
    PktInfoColor part1_, part2_, part3_;
    RECORD(isFirstDyeing_, part1_, part2_, part3_)
  };

  std::vector<CSkill> cskls_;    // passive
  std::vector<ASkill> askls_;    // awakening
  std::array<WpnInfo, 2> wpns_;  // main, second
  std::array<CardInfo, 3> cards_;
  // The braces set the plain numbers to 0; without them they would start with chance values. The
  // arrays of records above don't need this, as their members have initial values.
  std::array<uint32_t, 4> sklIDs_{};  // by PktInfoChar::SkillSlot
  uint32_t charID_ = 0;
  uint32_t skinStateFlag_ = 0;
  uint32_t costumeID_ = 0;
  uint8_t costumeClr_ = 0;
  uint8_t lv_ = 0;
  uint8_t grade_ = 0;
  CostumeDyeing costumeDyeing_;
  // The two skill lists vary in length, so nothing behind them has a fixed place; a reader has to
  // go through the fields in order.
  RECORD(cskls_, askls_, wpns_, cards_, sklIDs_, charID_, skinStateFlag_, costumeID_, costumeClr_, lv_,
         grade_, costumeDyeing_)
};

// Members are found by position, so an absent one must keep its place instead of letting the next
// move up.
struct PktInfoArenaDetail : PktMsgType {
  NESTED_ENUM(eCHAR, uint8_t, FIRST = 0, SECOND = 1, THIRD = 2)

  std::array<PktInfoConPosCharDetail, 3> charInfos_;  // by eCHAR
  std::array<PktInfoArenaUserBadge, 3> badgeInfos_;
  PktInfoArenaUserSimple userInfo_;
  RECORD(charInfos_, badgeInfos_, userInfo_)
};

struct PktInfoArenaTowerGameStartAck : PktMsgType {
  // The count comes first, and one too large for the rest of the message fails before memory is
  // taken for these big records.
  std::vector<PktInfoArenaDetail> commuInfo_;  // the teams that help
  PktInfoConsumeItem useItem_;
  uint64_t useCommuUuid_ = 0;
  uint32_t towerID_ = 0;
  RECORD(commuInfo_, useItem_, useCommuUuid_, towerID_)
};

// Every record above, for the codec and the tests.
#define ARENA_RECORDS                                                                                       \
  PktInfoAchieve, PktInfoAchieve::Piece, PktInfoAchieveReward, PktInfoArenaGameStartReq,                    \
      PktInfoArenaGameStartAck, PktInfoArenaGameEndReq, PktInfoArenaSeasonTime,                             \
      PktInfoArenaTowerGameStartReq, PktInfoArenaTowerGameEndReq, PktInfoArenaUserSimple,                   \
      PktInfoArenaUserBadge, PktInfoArenaSimple, PktInfoArenaSimple::CharInfo, PktInfoArenaRankList,        \
      PktInfoConPosCharDetail, PktInfoConPosCharDetail::CSkill, PktInfoConPosCharDetail::ASkill,            \
      PktInfoConPosCharDetail::ComInfo, PktInfoConPosCharDetail::GemInfo, PktInfoConPosCharDetail::WpnInfo, \
      PktInfoConPosCharDetail::CardInfo, PktInfoConPosCharDetail::CostumeDyeing, PktInfoArenaDetail,        \
      PktInfoArenaTowerGameStartAck
