#pragma once
// The store for in-game currencies, monthly plans and packages.

#include "net/records/PktMsgType.h"
#include "net/records/common.h"

struct PktInfoStorePurchaseReq : PktMsgType {
  uint32_t tutoVal_ = 0;
  uint32_t storeID_ = 0;
  uint8_t purchaseCnt_ = 0;
  RECORD(tutoVal_, storeID_, purchaseCnt_)
};

struct PktInfoStoreSale : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t resetTM_ = 0;  // digits as of PktInfoTime
    uint64_t typeVal_ = 0;  // what it says depends on the sale's type
    uint32_t tableID_ = 0;
    RECORD(resetTM_, typeVal_, tableID_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoMonthlyFee : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime endTM_;
    uint32_t tableID_ = 0;
    RECORD(endTM_, tableID_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Offers that appear after certain events, with a reward for every day.
struct PktInfoUnexpectedPackage : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    PktInfoTime endTime_;
    uint8_t repeatCount_ = 0;
    uint8_t rewardBitFlag_ = 0;  // days rewarded
    bool isPurchase_ = false;
    RECORD(tableID_, endTime_, repeatCount_, rewardBitFlag_, isPurchase_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoUnexpectedPackageDailyRewardReq : PktMsgType {
  uint32_t unexpectedPackageTID_ = 0;
  uint8_t dayNumber_ = 0;
  RECORD(unexpectedPackageTID_, dayNumber_)
};

struct PktInfoUserRGachaOpenAck : PktMsgType {
  PktInfoGoods goods_;
  PktInfoComTimeAndTID infos_;
  RECORD(goods_, infos_)
};

// Every record above, for the codec and the tests.
#define STORE_RECORDS                                                                      \
  PktInfoStorePurchaseReq, PktInfoStoreSale, PktInfoStoreSale::Piece, PktInfoMonthlyFee,   \
      PktInfoMonthlyFee::Piece, PktInfoUnexpectedPackage, PktInfoUnexpectedPackage::Piece, \
      PktInfoUnexpectedPackageDailyRewardReq, PktInfoUserRGachaOpenAck
