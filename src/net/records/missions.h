/*
 * Holds the state of the player's missions and passes, and the requests and answers that change
 * it. PktInfoMission gathers the five kinds, each with its own nested record, while passes have
 * their steps in PktInfoPass, apart from the missions that belong to them. Progress lies in arrays
 * or single values and rewards mostly in flags, both numbered by the enums here. The END_ and MAX_
 * names are one past the last number, so loops must stop before them.
 */
#pragma once
// Missions of all five kinds, and passes.

#include "core/enums/account.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/events.h"

struct PktInfoMission : PktMsgType {
  struct Daily : PktMsgType {
    struct Piece : PktMsgType {
      // names before the bounds that share their numbers
      NESTED_ENUM(ENUM, uint8_t, _0 = 0, _1 = 1, _2 = 2, _3 = 3, _4 = 4, _5 = 5, _6 = 6, _7 = 7, _8 = 8,
                  _9 = 9, DAY_1 = 10, COM_1 = 11, NO_START_ = 0, NO_END_ = 10, DAY_START_ = 10, DAY_END_ = 11,
                  COM_START_ = 11, COM_END_ = 12, MAX_ = 12)

      PktInfoTime startTM_;
      PktInfoTime endTM_;
      uint32_t groupID_ = 0;
      uint32_t rwdFlag_ = 0;
      // Has entries for _0 to _9 only. DAY_1 is 10 and COM_1 is 11, so neither may be used as an
      // index here.
      std::array<uint8_t, 10> noVal_{};  // progress, by ENUM
      uint8_t day_ = 0;
      RECORD(startTM_, endTM_, groupID_, rwdFlag_, noVal_, day_)
    };

    std::vector<Piece> infos_;
    RECORD(infos_)
  };

  struct Weekly : PktMsgType {
    // The seven missions come first and the three extra rewards follow in the same numbering, so
    // EX_1 is 7.
    NESTED_ENUM(ENUM, uint8_t, MSION_1 = 0, MSION_2 = 1, MSION_3 = 2, MSION_4 = 3, MSION_5 = 4, MSION_6 = 5,
                MSION_7 = 6, EX_1 = 7, EX_2 = 8, EX_3 = 9, START_MSION_ = 0, END_MSION_ = 7, START_EX_ = 7,
                END_EX_ = 10, MAX_ = 10)

    PktInfoComWeekMission comInfo_;
    // Uses bits 0 to 9, one for each number below MAX_.
    uint32_t rewardFlag_ = 0;             // taken, by ENUM
    // Covers the MSION_ numbers alone; an EX_ number, 7 or more, would be past the end.
    std::array<uint32_t, 7> condiVal_{};  // left to do, by ENUM
    RECORD(comInfo_, rewardFlag_, condiVal_)

    bool IsOnReward(uint32_t index) const { return IsOnBitIdx(rewardFlag_, index); }
    // Takes the index as it is, with no folding into range, so the caller must keep it below MAX_.
    // Nothing in this record switches a reward off again.
    void DoOnReward(uint32_t index) { DoOnBitIdx(rewardFlag_, index); }
    std::string GetRewardFlagStr() const;
    std::string GetCondiValStr() const;
    std::string GetStr() const;
  };

  // Missions for the faction that the player chose.
  struct Influ : PktMsgType {
    // NO_END_ must stay equal to the size of val_, which is indexed by these numbers.
    NESTED_ENUM(ENUM, uint8_t, NO_START_ = 0, _0 = 0, _1 = 1, _2 = 2, _3 = 3, _4 = 4, _5 = 5, _6 = 6, _7 = 7,
                _8 = 8, _9 = 9, _10 = 10, _11 = 11, _12 = 12, _13 = 13, _14 = 14, _15 = 15, _16 = 16,
                _17 = 17, _18 = 18, _19 = 19, NO_END_ = 20)
    // targets of the player alone, of the whole faction, and the one for the rank
    NESTED_ENUM(TARGET, uint8_t, SINGLE_START_ = 0, S_0 = 0, S_1 = 1, S_2 = 2, S_3 = 3, S_4 = 4, S_5 = 5,
                S_6 = 6, S_7 = 7, S_8 = 8, S_9 = 9, S_10 = 10, S_11 = 11, S_12 = 12, S_13 = 13, S_14 = 14,
                SINGLE_END_ = 15, ALL_START_ = 15, A_0 = 15, A_1 = 16, A_2 = 17, A_3 = 18, A_4 = 19, A_5 = 20,
                A_6 = 21, A_7 = 22, A_8 = 23, A_9 = 24, A_10 = 25, A_11 = 26, A_12 = 27, A_13 = 28, A_14 = 29,
                ALL_END_ = 30, RANK_START_ = 30, R_0_ = 30, RANK_END_ = 31)

    uint32_t groupID_ = 0;
    uint32_t influID_ = 0;
    uint32_t rwdFlag_ = 0;
    // The 31 targets take bits 0 to 30: S_0 is bit 0, A_0 is bit 15 and R_0_ is bit 30. One more
    // target would still fit, a second would need a wider field.
    uint32_t tgtRwdFlag_ = 0;        // by TARGET
    // Each counter has 8 bits and so cannot go above 255.
    std::array<uint8_t, 20> val_{};  // progress, by ENUM
    RECORD(groupID_, influID_, rwdFlag_, tgtRwdFlag_, val_)
  };

  // Progress is kept by group, with step_ telling how far into the group it is.
  struct Guerrilla : PktMsgType {
    struct Piece : PktMsgType {
      uint32_t groupID_ = 0;
      uint32_t count_ = 0;
      uint8_t step_ = 0;
      RECORD(groupID_, count_, step_)
    };

    std::vector<Piece> infos_;
    RECORD(infos_)
  };

  // Only the missions of passes; the rewards reached are in PktInfoPass.
  struct Pass : PktMsgType {
    struct Piece : PktMsgType {
      uint32_t missionID_ = 0;
      uint32_t value_ = 0;
      uint8_t state_ = 0;
      RECORD(missionID_, value_, state_)
    };

    std::vector<Piece> infos_;
    RECORD(infos_)
  };

  // The daily, guerrilla and pass parts are lists and may be empty, while the weekly and faction
  // parts are single records that are always there, with zeros until filled.
  Daily daily_;
  Weekly weekly_;
  Influ influ_;
  Guerrilla guerrilla_;
  Pass pass_;
  RECORD(daily_, weekly_, influ_, guerrilla_, pass_)
};

struct PktInfoRwdDailyMissionReq : PktMsgType {
  PktInfoComRwd idxs_;
  // Needed together with day_, since Daily holds a list of pieces and idxs_ alone would not say
  // which one is meant.
  uint32_t groupID_ = 0;
  uint8_t day_ = 0;
  RECORD(idxs_, groupID_, day_)
};

// Reports progress by type of mission, not by group as Guerrilla::Piece does, so one entry is not
// tied to a certain groupID_.
struct PktInfoUpdateGllaMission : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t count_ = 0;
    uint8_t type_ = 0;  // an eGuerrillaMissionType
    RECORD(count_, type_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoRwdGllaMission : PktMsgType {
  PktInfoTIDList groupIDs_;
  RECORD(groupIDs_)
};

struct PktInfoPass : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime rwdSEndTM_;  // of the special rewards; none without them
    uint32_t tid_ = 0;
    // Counted apart from stepS_, so the normal and special rewards can stand at different steps of
    // the same pass.
    uint8_t stepN_ = 0;  // normal steps rewarded
    uint8_t stepS_ = 0;  // special steps rewarded
    RECORD(rwdSEndTM_, tid_, stepN_, stepS_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// One piece for each player: pass missions that end, the passes, and missions that are added. Each
// piece has its own error, so check err_ before using the rest.
struct PktInfoPassChangeList : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTIDList endMsionList_;
    PktInfoPass pass_;
    PktInfoMission::Pass addMsion_;
    uint64_t uuid_ = 0;
    eQornErrNum err_{};  // 0 for none
    RECORD(endMsionList_, pass_, addMsion_, uuid_, err_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoRwdPassReq : PktMsgType {
  uint32_t passID_ = 0;
  // Normal and special rewards each have their own end point, matching the separate stepN_ and
  // stepS_.
  uint8_t rwdEndPT_N_ = 0;
  uint8_t rwdEndPT_S_ = 0;
  RECORD(passID_, rwdEndPT_N_, rwdEndPT_S_)
};

struct PktInfoRwdPassAck : PktMsgType {
  // A list, even though the request names a single pass, so look up the entry by tid_.
  PktInfoPass pass_;
  RECORD(pass_)
};

struct PktInfoRwdPassMission : PktMsgType {
  // Ids of missions, as in missionID_ of PktInfoMission::Pass::Piece, not of passes.
  PktInfoTIDList ids_;
  RECORD(ids_)
};

// Every record above, for the codec and the tests.
#define MISSIONS_RECORDS                                                                             \
  PktInfoMission, PktInfoMission::Daily, PktInfoMission::Daily::Piece, PktInfoMission::Weekly,       \
      PktInfoMission::Influ, PktInfoMission::Guerrilla, PktInfoMission::Guerrilla::Piece,            \
      PktInfoMission::Pass, PktInfoMission::Pass::Piece, PktInfoRwdDailyMissionReq,                  \
      PktInfoUpdateGllaMission, PktInfoUpdateGllaMission::Piece, PktInfoRwdGllaMission, PktInfoPass, \
      PktInfoPass::Piece, PktInfoPassChangeList, PktInfoPassChangeList::Piece, PktInfoRwdPassReq,    \
      PktInfoRwdPassAck, PktInfoRwdPassMission
