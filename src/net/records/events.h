/*
 * Describes dispatched cards, running buffs, and reward and login events with their changes. A
 * dispatch starts with PktInfoDispatchOperReq, and its answer brings both the new card positions
 * and the slot with its end time. Event state lives in PktInfoEvent; resets and change lists then
 * bring reward or login pieces of the same types, to be matched by table id.
 */
#pragma once
// Dispatched cards, buffs and events.

#include "core/enums/account.h"
#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"

struct PktInfoDispatch : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime operEndTime_;  // none when nothing runs
    uint32_t tableID_ = 0;     // dispatch slot
    // Set in both cases, so it does not tell whether the mission runs; operEndTime_ does, being 0
    // while nothing runs.
    uint32_t missionID_ = 0;   // offered or running
    RECORD(operEndTime_, tableID_, missionID_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoDispatchOpen : PktMsgType {
  PktInfoDispatch opens_;
  PktInfoGoods goods_;
  RECORD(opens_, goods_)
};

struct PktInfoDispatchChange : PktMsgType {
  PktInfoDispatch changes_;
  PktInfoGoods goods_;
  RECORD(changes_, goods_)
};

struct PktInfoDispatchOperReq : PktMsgType {
  // Several cards go to one dispatch slot in a request.
  PktInfoUIDList cardUIDs_;
  uint32_t dispatchTID_ = 0;
  RECORD(cardUIDs_, dispatchTID_)
};

struct PktInfoDispatchOperConfirmReq : PktMsgType {
  uint32_t dispatchTID_ = 0;
  RECORD(dispatchTID_)
};

struct PktInfoContentsSlotPos : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t uid_ = 0;
    // Which sort of owner it is depends on kind_. Together with slotNum_ they form the same
    // position as posKind_, posValue_ and posSlotNum_ of a card.
    uint64_t value_ = 0;  // the owner's id
    eContentsPosKind kind_{};
    uint8_t slotNum_ = 0;
    RECORD(uid_, value_, kind_, slotNum_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoDispatchOperAck : PktMsgType {
  PktInfoContentsSlotPos cards_;
  PktInfoDispatch opers_;
  RECORD(cards_, opers_)
};

struct PktInfoEffect : PktMsgType {
  struct Buff : PktMsgType {
    PktInfoTime endTM_;
    uint32_t tableID_ = 0;
    RECORD(endTM_, tableID_)
  };

  struct BuffP : PktMsgType {
    uint32_t tableID_ = 0;
    RECORD(tableID_)
  };

  std::vector<Buff> bufs_;    // with an end
  // Kept apart from bufs_ so that a lasting buff needs no special end time. To learn whether a
  // buff is active, search both lists.
  std::vector<BuffP> bufSs_;  // lasting
  RECORD(bufs_, bufSs_)
};

struct PktInfoEventReward : PktMsgType {
  // The names count from 1 and the values from 0, so _20 is 19, the last index of cnts_. A further
  // reward needs a new name and a larger array.
  NESTED_ENUM(ENUM, uint8_t, _1 = 0, _2 = 1, _3 = 2, _4 = 3, _5 = 4, _6 = 5, _7 = 6, _8 = 7, _9 = 8, _10 = 9,
              _11 = 10, _12 = 11, _13 = 12, _14 = 13, _15 = 14, _16 = 15, _17 = 16, _18 = 17, _19 = 18,
              _20 = 19)

  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;  // event set
    uint32_t value_ = 0;
    uint8_t step_ = 0;
    // A count is one byte and wraps to 0 after 255.
    std::array<uint8_t, 20> cnts_{};  // how often each reward was taken, by ENUM
    RECORD(tableID_, value_, step_, cnts_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  std::string GetStr() const;
};

struct PktInfoEvtLogin : PktMsgType {
  struct Piece : PktMsgType {
    // A bare number and not a PktInfoTime, so put it into PktInfoTime::time_ before asking for a
    // date. 20240131235959000 is the last second of 31 January 2024.
    uint64_t endTM_ = 0;  // digits as of PktInfoTime
    // Room for 64 rewards. Test a bit with a 64-bit one, since shifting a plain int cannot reach
    // the upper half.
    uint64_t rwds_ = 0;   // rewards taken, one bit each
    uint32_t tid_ = 0;
    uint8_t day_ = 0;  // login day reached
    RECORD(endTM_, rwds_, tid_, day_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoEvent : PktMsgType {
  PktInfoEventReward reward_;
  PktInfoEvtLogin login_;
  RECORD(reward_, login_)
};

struct PktInfoEventRewardReq : PktMsgType {
  uint32_t eventID_ = 0;
  // Not to be mixed up with PktInfoEventReward::Piece::step_ without checking how that one counts.
  uint8_t step_ = 0;  // as the player sees it
  uint8_t idx_ = 0;
  uint8_t cnt_ = 0;
  RECORD(eventID_, step_, idx_, cnt_)
};

struct PktInfoEventRewardReset : PktMsgType {
  std::vector<uint8_t> del_;   // unused
  // Both this and update_ are lists that may be empty, so check infos_ before reading its first
  // piece.
  PktInfoEventReward add_;     // the event starts anew with its first piece
  PktInfoEventReward update_;  // its first piece changes the event
  uint32_t eventID_ = 0;
  RECORD(del_, add_, update_, eventID_)
};

struct PktInfoEventChangeList : PktMsgType {
  struct Piece : PktMsgType {
    // Table ids alone are enough for events that ended, while those that started come with their
    // full state.
    PktInfoTIDList endList_;
    PktInfoEventReward addEvtRwds_;  // event sets that started
    PktInfoEvtLogin lgnStarts_;      // login events that started
    uint64_t uuid_ = 0;
    // Belongs to this piece, so one piece can fail while others in the list hold good changes.
    eQornErrNum err_{};  // 0 for none
    RECORD(endList_, addEvtRwds_, lgnStarts_, uuid_, err_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoComWeekMission : PktMsgType {
  // On the server's clock, like other PktInfoTime values.
  PktInfoTime resetTime_;
  uint32_t tableID_ = 0;
  RECORD(resetTime_, tableID_)

  std::string GetStr() const;
};

// Every record above, for the codec and the tests.
#define EVENTS_RECORDS                                                                           \
  PktInfoDispatch, PktInfoDispatch::Piece, PktInfoDispatchOpen, PktInfoDispatchChange,           \
      PktInfoDispatchOperReq, PktInfoDispatchOperConfirmReq, PktInfoContentsSlotPos,             \
      PktInfoContentsSlotPos::Piece, PktInfoDispatchOperAck, PktInfoEffect, PktInfoEffect::Buff, \
      PktInfoEffect::BuffP, PktInfoEventReward, PktInfoEventReward::Piece, PktInfoEvtLogin,      \
      PktInfoEvtLogin::Piece, PktInfoEvent, PktInfoEventRewardReq, PktInfoEventRewardReset,      \
      PktInfoEventChangeList, PktInfoEventChangeList::Piece, PktInfoComWeekMission
