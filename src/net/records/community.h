/*
 * Describes the player's friends and open friend requests, and the messages that change them.
 * PktInfoCommunity keeps three lists of the same Piece type, so the list an entry stands in tells
 * how that user relates to the player. Requests name their targets by UID lists, and notices carry
 * the one user or value that changed, to be matched with info_.uuid_ in those lists. Flag changes
 * refer to PktInfoFriend::FLAG.
 */
#pragma once
// Friends: finding, asking, visiting and calling them.
//
// reqUuid_ is who acted. In requests it stays 0, but for PktInfoCommuUserArenaInfoReq.

#include "net/records/PktMsgType.h"
#include "net/records/arena.h"
#include "net/records/common.h"

struct PktInfoComCommuUser : PktMsgType {
  struct Piece : PktMsgType {
    std::string nickName_;
    PktInfoTime lastConnTM_;
    uint64_t uuid_ = 0;
    uint32_t mark_ = 0;
    uint32_t arenaTWID_ = 0;  // highest tower floor cleared
    uint16_t dbID_ = 0;       // asked for when visiting
    uint8_t rank_ = 0;
    uint8_t roomSlotNum_ = 0;  // room shown to visitors
    RECORD(nickName_, lastConnTM_, uuid_, mark_, arenaTWID_, dbID_, rank_, roomSlotNum_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoFriend : PktMsgType {
  // The values are bit numbers within Piece::flag_, not masks: CAN_ME_IN_ROOM is 2 and stands for
  // the bit worth 4.
  NESTED_ENUM(FLAG, uint8_t, CAN_TAKE_PT = 0, CHK_CTRL_IN_ROOM_TO_TGT = 1, CAN_ME_IN_ROOM = 2, MAX_ = 3)

  struct Piece : PktMsgType {
    // Everything that a suggested stranger shows as well; the fields after it exist just for
    // friends and friend requests.
    PktInfoComCommuUser::Piece info_;
    uint32_t flag_ = 0;  // by FLAG
    uint16_t callCnt_ = 0;
    bool arena_ = false;  // has an arena team
    RECORD(info_, flag_, callCnt_, arena_)

    bool IsOnFlag(uint32_t index) const { return IsOnBitIdx(flag_, index); }
    // Can turn a flag on but not off, so look at onFlag_ of an update before calling this.
    void DoOnFlag(uint32_t index) { DoOnBitIdx(flag_, index); }
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoCommunity : PktMsgType {
  PktInfoFriend friends_;
  // The direction matters: an answer from someone else concerns this list, while the player's own
  // answers concern friAskFromUser_.
  PktInfoFriend friToAsk_;        // asked by the player
  PktInfoFriend friAskFromUser_;  // who asked the player
  uint64_t uuid_ = 0;             // whose community this is
  RECORD(friends_, friToAsk_, friAskFromUser_, uuid_)
};

struct PktInfoCommuSuggestReq : PktMsgType {
  // Empty has a meaning of its own here, so a search without an account must not be sent as an
  // empty list by mistake.
  PktInfoUIDList sugUids_;  // an account to look for; none for suggestions
  uint64_t reqUuid_ = 0;
  RECORD(sugUids_, reqUuid_)
};

struct PktInfoCommuSuggestAck : PktMsgType {
  std::vector<PktInfoCommunity> commuInfos_;
  PktInfoComCommuUser suggest_;
  RECORD(commuInfos_, suggest_)
};

struct PktInfoCommuAskReq : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  RECORD(tgtUids_, reqUuid_)
};

struct PktInfoFriendAsk : PktMsgType {
  PktInfoFriend addAsk_;
  RECORD(addAsk_)
};

struct PktInfoCommuAskDel : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  RECORD(tgtUids_, reqUuid_)
};

struct PktInfoCommuAnswer : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  // One answer for the whole list. Accepting some users and refusing others takes two requests.
  bool accept_ = false;
  RECORD(tgtUids_, reqUuid_, accept_)
};

struct PktInfoCommuAnswerNoti : PktMsgType {
  // The reverse view of PktInfoCommuAnswer: the player is the one who asked, and this user is
  // found in friToAsk_.
  uint64_t uuidInAsk_ = 0;  // whom the player had asked
  bool accept_ = false;
  RECORD(uuidInAsk_, accept_)
};

struct PktInfoCommuKick : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  RECORD(tgtUids_, reqUuid_)
};

struct PktInfoCommuKickNoti : PktMsgType {
  // For the player who gets the notice this is the entry that leaves friends_, not the player's
  // own id.
  uint64_t reqUuid_ = 0;  // who ended the friendship
  RECORD(reqUuid_)
};

struct PktInfoFriendPointGive : PktMsgType {
  // A moment on the server's clock, so compare it with server time and not with the device's
  // clock.
  PktInfoTime nextFriPTGiveTM_;
  uint64_t userFriPoint_ = 0;
  uint8_t nowFriCnt_ = 0;
  RECORD(nextFriPTGiveTM_, userFriPoint_, nowFriCnt_)
};

struct PktInfoFriendPointTakeReq : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  RECORD(tgtUids_, reqUuid_)
};

struct PktInfoFriendPointTakeAck : PktMsgType {
  uint64_t userFriPoint_ = 0;
  RECORD(userFriPoint_)
};

struct PktInfoFriendRoomFlag : PktMsgType {
  PktInfoUIDList tgtUids_;
  uint64_t reqUuid_ = 0;
  // Holds for every user in tgtUids_, so allowing some and barring others takes separate requests.
  bool accept_ = false;  // may visit
  RECORD(tgtUids_, reqUuid_, accept_)
};

struct PktInfoCommuRoomInfoGet : PktMsgType {
  uint64_t tgtUuid_ = 0;
  uint64_t reqUuid_ = 0;
  // Comes from dbID_ of the friend's PktInfoComCommuUser::Piece. It is 16 bits there and 64 here,
  // so the value always fits.
  uint64_t dbID_ = 0;  // that of the friend
  uint8_t roomSlotNum_ = 0;
  RECORD(tgtUuid_, reqUuid_, dbID_, roomSlotNum_)
};

struct PktInfoFlagUpdate : PktMsgType {
  // A bit number, such as 1 for CHK_CTRL_IN_ROOM_TO_TGT, and not the whole flag_ word; the other
  // flags stay as they are.
  uint32_t flagIdx_ = 0;  // by PktInfoFriend::FLAG
  bool onFlag_ = false;
  RECORD(flagIdx_, onFlag_)

  std::string GetExpLvStr() const;
};

struct PktInfoFriendFlagUpdateNoti : PktMsgType {
  PktInfoFlagUpdate flag_;
  uint64_t reqUuid_ = 0;  // whose flags changed
  RECORD(flag_, reqUuid_)
};

struct PktInfoCommuUseCallCntReq : PktMsgType {
  PktInfoUIDList uids_;
  uint64_t reqUuid_ = 0;
  RECORD(uids_, reqUuid_)
};

struct PktInfoCommuUseCallCntAck : PktMsgType {
  uint64_t userFriPoint_ = 0;
  RECORD(userFriPoint_)
};

// How often friends were called.
struct PktInfoCommuCallCntNoti : PktMsgType {
  struct Piece : PktMsgType {
    // Matches info_.uuid_ of a PktInfoFriend::Piece, whose callCnt_ has the same width as the
    // count here.
    uint64_t uuid_ = 0;
    uint16_t callCnt_ = 0;
    RECORD(uuid_, callCnt_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoCommuArenaTowerIDNoti : PktMsgType {
  uint64_t tgtUuid_ = 0;
  // The same value as arenaTWID_ in PktInfoComCommuUser::Piece, for the user tgtUuid_.
  uint32_t arenaTWID_ = 0;
  RECORD(tgtUuid_, arenaTWID_)
};

struct PktInfoCommuUserArenaInfoReq : PktMsgType {
  PktInfoUIDList uids_;
  // Has to be filled in here, unlike in the other requests; left at 0 it names nobody.
  uint64_t reqUuid_ = 0;
  RECORD(uids_, reqUuid_)
};

struct PktInfoCommuUserArenaInfoAck : PktMsgType {
  // A list of its own length, so do not take entry i for uids_[i] of the request without checking.
  std::vector<PktInfoArenaDetail> infos_;
  RECORD(infos_)
};

// Every record above, for the codec and the tests.
#define COMMUNITY_RECORDS                                                                                 \
  PktInfoComCommuUser, PktInfoComCommuUser::Piece, PktInfoFriend, PktInfoFriend::Piece, PktInfoCommunity, \
      PktInfoCommuSuggestReq, PktInfoCommuSuggestAck, PktInfoCommuAskReq, PktInfoFriendAsk,               \
      PktInfoCommuAskDel, PktInfoCommuAnswer, PktInfoCommuAnswerNoti, PktInfoCommuKick,                   \
      PktInfoCommuKickNoti, PktInfoFriendPointGive, PktInfoFriendPointTakeReq, PktInfoFriendPointTakeAck, \
      PktInfoFriendRoomFlag, PktInfoCommuRoomInfoGet, PktInfoFlagUpdate, PktInfoFriendFlagUpdateNoti,     \
      PktInfoCommuUseCallCntReq, PktInfoCommuUseCallCntAck, PktInfoCommuCallCntNoti,                      \
      PktInfoCommuCallCntNoti::Piece, PktInfoCommuArenaTowerIDNoti, PktInfoCommuUserArenaInfoReq,         \
      PktInfoCommuUserArenaInfoAck
