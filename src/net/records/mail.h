/*
 * Holds the data of factions and of the mailbox. The faction part covers the choice of a faction,
 * the points and members of each, the ranking of players and the rewards for targets and missions.
 * The mail part reads the box page by page, takes what mails contain and names mails to remove.
 * Rewards in mails and missions reuse the product and item records from elsewhere.
 */
#pragma once
// Factions and mail.

#include "core/enums/account.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/growth.h"
#include "net/records/items.h"
#include "net/records/missions.h"

struct PktInfoInfluenceChoice : PktMsgType {
  uint32_t tid_ = 0;  // faction
  RECORD(tid_)
};

struct PktInfoInfluence : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t point_ = 0;
    uint32_t influID_ = 0;
    uint32_t userCnt_ = 0;
    RECORD(point_, influID_, userCnt_)
  };

  std::vector<Piece> infos_;
  uint64_t idInRankTbl_ = 0;  // points of all
  RECORD(infos_, idInRankTbl_)
};

struct PktInfoInfluRankListReq : PktMsgType {
  // Tells the receiver how old the sender's ranking is, to be compared with lastUpTM_ of
  // PktInfoRankInfluence.
  PktInfoTime lastUpTM_;  // of the ranking at hand
  uint64_t reqUuid_ = 0;
  RECORD(lastUpTM_, reqUuid_)
};

struct PktInfoRankInfluence : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoStr name_;
    uint64_t uuid_ = 0;
    uint32_t mark_ = 0;
    uint32_t influPT_ = 0;
    uint8_t rank_ = 0;
    uint8_t lv_ = 0;
    RECORD(name_, uuid_, mark_, influPT_, rank_, lv_)
  };

  std::vector<Piece> infos_;
  PktInfoTime lastUpTM_;
  uint32_t idInRankTbl_ = 0;  // own id in the ranking
  // The player's own place, kept apart from infos_ so that it is known even if the player is not
  // in that list.
  uint8_t nowRank_ = 0;
  RECORD(infos_, lastUpTM_, idInRankTbl_, nowRank_)
};

struct PktInfoRwdInfluenceTgtReq : PktMsgType {
  // Numbers run on across the three groups of targets: the third target of the whole faction, A_2,
  // is 17 and not 2.
  PktInfoUInt8List idxs_;  // by PktInfoMission::Influ::TARGET
  uint8_t rwdTP_ = 0;
  RECORD(idxs_, rwdTP_)
};

struct PktInfoRwdInfluMissionAck : PktMsgType {
  PktInfoRwdItem item_;
  // A set of flags, not a count; the 20 missions of PktInfoMission::Influ fit in its 32 bits.
  uint32_t retRwdFlag_ = 0;  // missions rewarded
  RECORD(item_, retRwdFlag_)
};

struct PktInfoInfluChangeList : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoMission::Influ addInfo_;
    uint64_t uuid_ = 0;
    // Kept for each player, so one entry can fail while others in the list succeed.
    eQornErrNum err_{};  // 0 for none
    RECORD(addInfo_, uuid_, err_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoMail : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime endTime_;
    PktInfoProductOne productInfo_;
    uint64_t mailUID_ = 0;
    uint32_t typeID_ = 0;    // chooses its text
    std::string typeValue_;  // goes into that text
    RECORD(endTime_, productInfo_, mailUID_, typeID_, typeValue_)
  };

  std::vector<Piece> infos_;  // of one page
  // Can be larger than infos_.size(), so use this and not the list to work out how many pages
  // there are.
  uint16_t maxCnt_ = 0;       // in the whole box
  RECORD(infos_, maxCnt_)
};

struct PktInfoMailListReq : PktMsgType {
  uint32_t tutoVal_ = 0;
  // Position of a mail in the box, not a page number, and at most 255.
  uint8_t startIdx_ = 0;
  uint8_t cnt_ = 0;
  RECORD(tutoVal_, startIdx_, cnt_)
};

struct PktInfoMailProductTakeReq : PktMsgType {
  PktInfoUIDList mailIDs_;
  RECORD(mailIDs_)
};

// Names mails to remove and also the range to read, so one request can carry both.
struct PktInfoMailEndTimeList : PktMsgType {
  PktInfoUIDList delList_;
  uint32_t tutoVal_ = 0;
  uint8_t getStartIdx_ = 0;
  uint8_t getCnt_ = 0;
  RECORD(delList_, tutoVal_, getStartIdx_, getCnt_)
};

// Every record above, for the codec and the tests.
#define MAIL_RECORDS                                                                                 \
  PktInfoInfluenceChoice, PktInfoInfluence, PktInfoInfluence::Piece, PktInfoInfluRankListReq,        \
      PktInfoRankInfluence, PktInfoRankInfluence::Piece, PktInfoRwdInfluenceTgtReq,                  \
      PktInfoRwdInfluMissionAck, PktInfoInfluChangeList, PktInfoInfluChangeList::Piece, PktInfoMail, \
      PktInfoMail::Piece, PktInfoMailListReq, PktInfoMailProductTakeReq, PktInfoMailEndTimeList
