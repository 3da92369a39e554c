/*
 * Describes owned badges, cards and card book entries, and the messages that equip, lock, sell,
 * improve or take them apart. PktInfoBadge and PktInfoCard list the pieces in full, while the
 * action records name a piece by its UID and bring just the values that the action concerns. A
 * position is made of kind, value and slot number, and these three recur in the Piece and ApplyPos
 * records. Book states and favourite formations are kept as bits and read through IsOnFlag.
 */
#pragma once
// Badges, cards, collection books, and taking owned things apart.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/growth.h"

struct PktInfoBadge : PktMsgType {
  struct Option : PktMsgType {
    NESTED_ENUM(ENUM, uint8_t, _1 = 0, _2 = 1, _3 = 2)

    uint32_t optID_ = 0;
    uint32_t value_ = 0;
    RECORD(optID_, value_)
  };

  struct Piece : PktMsgType {
    // Indexed by Option::ENUM. Three entries exist for a badge with fewer options too, so the size
    // does not tell how many it has.
    std::array<Option, 3> opt_;
    uint64_t badgeUID_ = 0;
    // Has meaning only together with posKind_, which says what sort of owner the value names;
    // posSlotNum_ is the slot on that owner.
    uint64_t posValue_ = 0;
    eContentsPosKind posKind_{};
    uint8_t posSlotNum_ = 0;
    uint8_t lv_ = 0;
    uint8_t remainLvCnt_ = 0;  // upgrades left
    bool lock_ = false;
    RECORD(opt_, badgeUID_, posValue_, posKind_, posSlotNum_, lv_, remainLvCnt_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Of a request only the badge and its new position are set.
struct PktInfoBadgeApplyPos : PktMsgType {
  uint64_t oldBadgeUID_ = 0;  // what held the slot until now
  uint64_t badgeUID_ = 0;
  uint64_t posValue_ = 0;
  eContentsPosKind posKind_{};
  uint8_t slotNum_ = 0;
  // In a request this stays 0, which is not the mark for nowhere, so read it from a reply. There 1
  // puts the old badge into slot 1, and 3 leaves it without a slot.
  uint8_t oldBadgeChangeSlotNum_ = 0;  // where that one goes; 3: nowhere
  RECORD(oldBadgeUID_, badgeUID_, posValue_, posKind_, slotNum_, oldBadgeChangeSlotNum_)
};

struct PktInfoBadgeComReq : PktMsgType {
  uint64_t badgeUID_ = 0;
  RECORD(badgeUID_)
};

// Laid out like PktInfoBadgeComReq but a type of its own, so one cannot be passed where the other
// is expected.
struct PktInfoBadgeApplyOutPos : PktMsgType {
  uint64_t badgeUID_ = 0;
  RECORD(badgeUID_)
};

struct PktInfoBadgeSell : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t badgeUID_ = 0;
    uint32_t addBTCoin_ = 0;
    RECORD(badgeUID_, addBTCoin_)
  };

  std::vector<Piece> infos_;
  // Stands once for the account, while addBTCoin_ stands with each badge in the list.
  uint64_t userBTCoin_ = 0;
  RECORD(infos_, userBTCoin_)
};

struct PktInfoBadgeLock : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t badgeUID_ = 0;
    bool lock_ = false;
    RECORD(badgeUID_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoBadgeUpgrade : PktMsgType {
  PktInfoConsumeItem maters_;
  uint64_t badgeUID_ = 0;
  uint64_t userGold_ = 0;
  // This and the next field match lv_ and remainLvCnt_ of PktInfoBadge::Piece, for the badge named
  // by badgeUID_.
  uint8_t retLv_ = 0;
  uint8_t retRemainLvUpCnt_ = 0;
  RECORD(maters_, badgeUID_, userGold_, retLv_, retRemainLvUpCnt_)
};

struct PktInfoCard : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t cardUID_ = 0;
    uint64_t posValue_ = 0;
    uint32_t tableID_ = 0;
    uint32_t exp_ = 0;
    uint8_t lv_ = 0;
    eContentsPosKind posKind_{};
    uint8_t posSlotNum_ = 0;
    uint8_t skillLv_ = 0;
    uint8_t wake_ = 0;
    uint8_t encLv_ = 0;
    uint8_t type_ = 0;
    bool lock_ = false;
    RECORD(cardUID_, posValue_, tableID_, exp_, lv_, posKind_, posSlotNum_, skillLv_, wake_, encLv_, type_,
           lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Of a request only the card, its new position and tutoVal_ are set.
struct PktInfoCardApplyPos : PktMsgType {
  uint64_t oldCardUID_ = 0;  // what held the slot until now
  uint64_t cardUID_ = 0;
  uint64_t posValue_ = 0;
  uint32_t tutoVal_ = 0;
  eContentsPosKind posKind_{};
  uint8_t slotNum_ = 0;
  // The mark for nowhere differs from that of badges, which use 3, so code for both records must
  // not share one constant.
  uint8_t oldCardChangeSlotNum_ = 0;  // where that one goes; 5: nowhere
  RECORD(oldCardUID_, cardUID_, posValue_, tutoVal_, posKind_, slotNum_, oldCardChangeSlotNum_)
};

struct PktInfoCardApplyOutPos : PktMsgType {
  uint64_t cardUID_ = 0;
  RECORD(cardUID_)
};

struct PktInfoCardSell : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t cardUID_ = 0;
    uint32_t addGold_ = 0;
    uint32_t addSP_ = 0;
    RECORD(cardUID_, addGold_, addSP_)
  };

  std::vector<Piece> infos_;
  uint64_t userGold_ = 0;
  // Selling a card can bring two currencies, so both sums appear here and both gains in each
  // Piece.
  uint64_t userSP_ = 0;
  RECORD(infos_, userGold_, userSP_)
};

struct PktInfoCardLock : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t cardUID_ = 0;
    bool lock_ = false;
    RECORD(cardUID_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoCardTypeChangeReq : PktMsgType {
  uint64_t cardUID_ = 0;
  uint8_t type_ = 0;
  eGOODSTYPE goodsTP_{};  // what pays for it
  RECORD(cardUID_, type_, goodsTP_)
};

struct PktInfoCardTypeChangeAck : PktMsgType {
  // Holds totals of the changed currencies, not the price: a value_ of 900 means that 900 are
  // left, and nothing is to be subtracted.
  PktInfoGoods goods_;
  uint64_t cardUID_ = 0;
  uint8_t type_ = 0;
  RECORD(goods_, cardUID_, type_)
};

// The favourite card formations; formation n is flag n - 1.
struct PktInfoCardFormaFavi : PktMsgType {
  // Counts the 64-bit words of flags_, not the flags. 4 words hold 256 flags, for formations 1 to
  // 256; formation 65 is flag 64, the first bit of word 1.
  NESTED_ENUM(FLAG, uint8_t, MAX_ = 4)

  std::array<uint64_t, 4> flags_{};
  RECORD(flags_)

  bool IsOnFlag(uint32_t index) const;
};

struct PktInfoCardBook : PktMsgType {
  struct Piece : PktMsgType {
    // The favour rewards form a half-open range: START_FAVOR_RWD_ equals the first reward and
    // END_FAVOR_RWD_ lies one past the last. Reward n, counted from 1, is START_FAVOR_RWD_ + n -
    // 1, so reward 3 is 13. Values 3 to 10 have no name. MAX_ must not grow past 32, the width of
    // stateFlag_.
    NESTED_ENUM(STATE, uint8_t, NEW_CHK = 0, MAX_WAKE_AND_LV = 1, MAX_FAVOR_LV = 2, START_FAVOR_RWD_ = 11,
                FAVOR_RWD_GET_1 = 11, FAVOR_RWD_GET_2 = 12, FAVOR_RWD_GET_3 = 13, FAVOR_RWD_GET_4 = 14,
                FAVOR_RWD_GET_5 = 15, END_FAVOR_RWD_ = 16, MAX_ = 17)

    uint32_t tableID_ = 0;
    uint32_t stateFlag_ = 0;  // by STATE
    uint32_t favorExp_ = 0;
    uint8_t favorLv_ = 0;
    RECORD(tableID_, stateFlag_, favorExp_, favorLv_)

    bool IsOnFlag(uint32_t index) const { return IsOnBitIdx(stateFlag_, index); }
    // Turns a flag on and leaves the others as they were; the same limit on index applies.
    void DoOnFlag(uint32_t index) { DoOnBitIdx(stateFlag_, index); }
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoCardGrow : PktMsgType {
  PktInfoProductComGrowAck comGrow_;
  // A list of book entries beside the grown card, since growth can reach a book state such as
  // MAX_WAKE_AND_LV.
  PktInfoCardBook bookStates_;
  uint32_t tutoVal_ = 0;
  uint8_t retSkillLv_ = 0;
  uint8_t retWake_ = 0;
  uint8_t retEnc_ = 0;
  eGrowState growState_{};
  RECORD(comGrow_, bookStates_, tutoVal_, retSkillLv_, retWake_, retEnc_, growState_)
};

// A new entry of a collection book was seen.
struct PktInfoBookNewConfirm : PktMsgType {
  uint32_t retStateFlag_ = 0;
  uint32_t bookTID_ = 0;
  // Says which book is meant; bookTID_ alone names an entry within it.
  eBookGroup bookGroup_{};
  RECORD(retStateFlag_, bookTID_, bookGroup_)
};

struct PktInfoBookOnStateReq : PktMsgType {
  PktInfoComRwd idxs_;  // favour rewards
  uint32_t tid_ = 0;    // book entry
  RECORD(idxs_, tid_)
};

struct PktInfoBookChangeState : PktMsgType {
  uint32_t tid_ = 0;  // book entry
  uint32_t stateFlag_ = 0;
  RECORD(tid_, stateFlag_)
};

struct PktInfoDecompositionReq : PktMsgType {
  // One kind holds for the whole list, so badges and cards to be taken apart need a request each.
  eContentsPosKind kind_{};
  PktInfoUIDList decompositionList_;
  RECORD(kind_, decompositionList_)
};

// Every record above, for the codec and the tests.
#define CARDS_RECORDS                                                                                     \
  PktInfoBadge, PktInfoBadge::Option, PktInfoBadge::Piece, PktInfoBadgeApplyPos, PktInfoBadgeComReq,      \
      PktInfoBadgeApplyOutPos, PktInfoBadgeSell, PktInfoBadgeSell::Piece, PktInfoBadgeLock,               \
      PktInfoBadgeLock::Piece, PktInfoBadgeUpgrade, PktInfoCard, PktInfoCard::Piece, PktInfoCardApplyPos, \
      PktInfoCardApplyOutPos, PktInfoCardSell, PktInfoCardSell::Piece, PktInfoCardLock,                   \
      PktInfoCardLock::Piece, PktInfoCardTypeChangeReq, PktInfoCardTypeChangeAck, PktInfoCardFormaFavi,   \
      PktInfoCardBook, PktInfoCardBook::Piece, PktInfoCardGrow, PktInfoBookNewConfirm,                    \
      PktInfoBookOnStateReq, PktInfoBookChangeState, PktInfoDecompositionReq
