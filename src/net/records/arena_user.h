/*
 * Holds the player's arena and tower state as plain records, with the replies that carry it back
 * after a search or a battle. The team record serves both modes, but arena and tower hold it by
 * value, so changing one team leaves the other alone. The end-of-battle replies bring a full
 * record_ or info_ rather than a difference to add up.
 */
#pragma once
// The player's own side of the arena and its tower.

#include "net/records/PktMsgType.h"
#include "net/records/arena.h"
#include "net/records/common.h"
#include "net/records/product_pack.h"

struct PktInfoUserArenaTeam : PktMsgType {
  NESTED_ENUM(eCHAR, uint8_t, FIRST = 0, SECOND = 1, THIRD = 2, MAX_ = 3)

  std::array<uint64_t, 3> CUIDs_{};  // by eCHAR, 0 for an empty place
  uint32_t cardFrmtID_ = 0;
  RECORD(CUIDs_, cardFrmtID_)
};

struct PktInfoUserArenaRec : PktMsgType {
  PktInfoTime lastRewardTime_;
  uint64_t nowScore_ = 0;
  uint64_t sr_BestScore_ = 0;
  uint32_t sr_BestWinCnt_ = 0;  // wins in a row
  uint32_t sr_TotalCnt_ = 0;
  uint32_t sr_FirstWinCnt_ = 0, sr_SecondWinCnt_ = 0, sr_ThirdWinCnt_ = 0;  // wins by eRESULT
  uint32_t nowGradeID_ = 0;
  // Signed, so that one field tells both kinds of run: 3 stands for three wins in a row, -2 for
  // two losses.
  int32_t nowWinLoseCnt_ = 0;       // in a row, losses below 0
  uint8_t promotionRemainCnt_ = 0;  // battles left of the promotion series
  uint8_t promotionWinCnt_ = 0;
  uint8_t exSeasonRank_ = 0;  // in the season before
  RECORD(lastRewardTime_, nowScore_, sr_BestScore_, sr_BestWinCnt_, sr_TotalCnt_, sr_FirstWinCnt_,
         sr_SecondWinCnt_, sr_ThirdWinCnt_, nowGradeID_, nowWinLoseCnt_, promotionRemainCnt_,
         promotionWinCnt_, exSeasonRank_)
};

struct PktInfoUserArena : PktMsgType {
  PktInfoUserArenaTeam team_;
  PktInfoUserArenaRec record_;
  RECORD(team_, record_)
};

struct PktInfoUserArenaTower : PktMsgType {
  struct Info : PktMsgType {
    uint32_t claerID_ = 0;  // highest floor cleared
    RECORD(claerID_)
  };

  PktInfoUserArenaTeam team_;
  Info info_;
  RECORD(team_, info_)
};

struct PktinfoArenaEnemy : PktMsgType {
  struct CharInfo : PktMsgType {
    std::vector<PktInfoConPosCharDetail::ASkill> askls_;
    PktInfoConPosCharDetail::ComInfo weapon_;
    // Three places exist even when fewer cards are worn, unlike askls_, whose length varies. An
    // empty place has to be told by its contents.
    std::array<PktInfoConPosCharDetail::CardInfo, 3> card_;
    std::array<uint32_t, 4> skillIDs_{};
    uint32_t charID_ = 0;
    uint32_t costumeID_ = 0;
    uint8_t charLv_ = 0;
    uint8_t charGrade_ = 0;
    uint8_t costumeClr_ = 0;
    PktInfoConPosCharDetail::CostumeDyeing costumeDyeing_;
    RECORD(askls_, weapon_, card_, skillIDs_, charID_, costumeID_, charLv_, charGrade_, costumeClr_,
           costumeDyeing_)
  };

  PktInfoArenaUserSimple userInfo_;
  // As many places as PktInfoUserArenaTeam::CUIDs_ has.
  std::array<CharInfo, 3> charInfos_;
  std::array<PktInfoArenaUserBadge, 3> badgeInfos_;
  RECORD(userInfo_, charInfos_, badgeInfos_)
};

struct PktInfoArenaGameEndAck : PktMsgType {
  PktInfoUserArenaRec record_;
  PktInfoGoodsAll userGoods_;
  PktInfoTime BPNextTime_;  // 0 for none
  RECORD(record_, userGoods_, BPNextTime_)
};

struct PktInfoArenaSearchEnemyAck : PktMsgType {
  PktinfoArenaEnemy enemyInfo_;
  uint64_t userGold_ = 0;
  RECORD(enemyInfo_, userGold_)
};

struct PktInfoArenaTowerGameEndAck : PktMsgType {
  PktInfoProductPack products_;
  // Brings the tower team along with the cleared floor, since it is the same record that holds the
  // tower state.
  PktInfoUserArenaTower info_;
  RECORD(products_, info_)
};

// Every record above, for the codec and the tests.
#define ARENA_USER_RECORDS                                                                                 \
  PktInfoUserArenaTeam, PktInfoUserArenaRec, PktInfoUserArena, PktInfoUserArenaTower,                      \
      PktInfoUserArenaTower::Info, PktinfoArenaEnemy, PktinfoArenaEnemy::CharInfo, PktInfoArenaGameEndAck, \
      PktInfoArenaSearchEnemyAck, PktInfoArenaTowerGameEndAck
