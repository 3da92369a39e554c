#pragma once
// Levelling up and awakening of any thing, and gems.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/items.h"

// One reward.
struct PktInfoProductOne : PktMsgType {
  uint32_t index_ = 0;  // table row, or currency
  uint32_t value_ = 0;
  eREWARDTYPE type_{};
  RECORD(index_, value_, type_)

  std::string GetStr() const;
};

// Levels up, awakens or enchants a card, gem or weapon.
struct PktInfoProductComGrowReq : PktMsgType {
  PktInfoUIDList maters_;  // things of its own kind
  PktInfoItemCnt materItems_;
  uint64_t targetUID_ = 0;
  uint32_t tutoVal_ = 0;
  RECORD(maters_, materItems_, targetUID_, tutoVal_)

  std::string GetStr() const;
};

struct PktInfoProductComGrowAck : PktMsgType {
  PktInfoUIDList maters_;
  PktInfoConsumeItem materItems_;
  PktInfoExpLv expLv_;
  uint64_t targetUID_ = 0;
  uint64_t userGold_ = 0;
  RECORD(maters_, materItems_, expLv_, targetUID_, userGold_)

  std::string GetStr() const;
};

struct PktInfoGem : PktMsgType {
  struct Option : PktMsgType {
    NESTED_ENUM(ENUM, uint8_t, _1 = 0, _2 = 1, _3 = 2, _4 = 3, _5 = 4, MAX_ = 5)

    uint32_t optID_ = 0;  // 0: empty
    uint32_t value_ = 0;
    RECORD(optID_, value_)
  };

  struct Piece : PktMsgType {
    std::array<Option, 5> opt_;
    Option rstOpt_;  // drawn anew, waits for the player's choice; optID_ 0 for none
    uint64_t gemUID_ = 0;
    uint32_t tableID_ = 0;
    uint32_t exp_ = 0;
    uint8_t lv_ = 0;
    uint8_t wake_ = 0;
    uint8_t rstIdx_ = 0;  // the option that rstOpt_ would replace
    bool lock_ = false;
    RECORD(opt_, rstOpt_, gemUID_, tableID_, exp_, lv_, wake_, rstIdx_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoGemGrow : PktMsgType {
  PktInfoProductComGrowAck comGrow_;
  PktInfoGem::Piece gem_;
  RECORD(comGrow_, gem_)
};

struct PktInfoGemLock : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t gemUID_ = 0;
    bool lock_ = false;
    RECORD(gemUID_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoGemResetOptReq : PktMsgType {
  uint64_t gemUID_ = 0;
  uint8_t slotIdx_ = 0;
  RECORD(gemUID_, slotIdx_)
};

struct PktInfoGemResetOptAck : PktMsgType {
  PktInfoGem::Option opt_;
  PktInfoGemResetOptReq req_;
  PktInfoConsumeItem maters_;
  uint64_t userGold_ = 0;
  RECORD(opt_, req_, maters_, userGold_)
};

struct PktInfoGemResetOptSelect : PktMsgType {
  uint64_t gemUID_ = 0;
  bool newFlag_ = false;  // take the new option, else keep the old
  RECORD(gemUID_, newFlag_)
};

struct PktInfoGemSell : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t gemUID_ = 0;
    uint32_t addGold_ = 0;
    RECORD(gemUID_, addGold_)
  };

  std::vector<Piece> infos_;
  uint64_t userGold_ = 0;
  RECORD(infos_, userGold_)
};

// Every record above, for the codec and the tests.
#define GROWTH_RECORDS                                                                                   \
  PktInfoProductOne, PktInfoProductComGrowReq, PktInfoProductComGrowAck, PktInfoGem, PktInfoGem::Option, \
      PktInfoGem::Piece, PktInfoGemGrow, PktInfoGemLock, PktInfoGemLock::Piece, PktInfoGemResetOptReq,   \
      PktInfoGemResetOptAck, PktInfoGemResetOptSelect, PktInfoGemSell, PktInfoGemSell::Piece
