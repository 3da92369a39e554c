/*
 * Pairs a PktInfoProductPack, which holds what was given, with the state of whatever gave it: sale
 * states, flags of rewards taken, mails or spent items. A receiver needs both halves, since the
 * pack doesn't say what it came from. A record added here also has to go into
 * REWARD_ANSWERS_RECORDS, the list handed to RECORD_CODECS.
 */
#pragma once
// Answers that give a reward, together with the state of what gave it.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/cards.h"
#include "net/records/common.h"
#include "net/records/events.h"
#include "net/records/mail.h"
#include "net/records/product_pack.h"
#include "net/records/store.h"

struct PktInfoBookStateReward : PktMsgType {
  PktInfoProductPack products_;
  // Not the same as cardBooks_ and weaponBooks_ inside products_, where IsNew looks for new
  // entries.
  PktInfoBookChangeState bookState_;
  RECORD(products_, bookState_)
};

struct PktInfoDecompositionAck : PktMsgType {
  eContentsPosKind kind_{};
  PktInfoUIDList decompositionList_;
  PktInfoProductPack takeProduct_;
  RECORD(kind_, decompositionList_, takeProduct_)
};

struct PktInfoDispatchOperConfirmAck : PktMsgType {
  PktInfoProductPack products_;
  PktInfoUIDList outCards_;  // cards that are free again
  PktInfoDispatch opers_;
  bool operEndFlag_ = false;
  RECORD(products_, outCards_, opers_, operEndFlag_)
};

struct PktInfoEventRewardTake : PktMsgType {
  PktInfoConsumeItem maters_;
  PktInfoProductPack products_;
  PktInfoEventReward reward_;
  RECORD(maters_, products_, reward_)
};

struct PktInfoGivePresentCharAck : PktMsgType {
  PktInfoProductPack products_;
  PktInfoConsumeItem maters_;
  PktInfoExpLv expLv_;  // favour
  uint64_t cuid_ = 0;
  uint8_t preCnt_ = 0;  // gifts got
  RECORD(products_, maters_, expLv_, cuid_, preCnt_)
};

struct PktInfoUseItemProductAck : PktMsgType {
  PktInfoConsumeItem useItem_;
  PktInfoProductPack products_;
  RECORD(useItem_, products_)
};

struct PktInfoRwdDailyMissionAck : PktMsgType {
  PktInfoProductPack products_;
  // Means something only together with groupID_ and day_, which say whose flags these are.
  uint32_t retRwdFlag_ = 0;  // rewards taken that day
  uint32_t groupID_ = 0;
  uint8_t day_ = 0;
  RECORD(products_, retRwdFlag_, groupID_, day_)
};

struct PktInfoMailProductTake : PktMsgType {
  PktInfoProductPack takeProduct_;
  PktInfoUIDList delList_;
  // Not to be mixed up with takeProduct_.mailes_, the mails that belong to the pack.
  PktInfoMail mails_;  // the page as it is now
  RECORD(takeProduct_, delList_, mails_)
};

struct PktInfoRwdInfluenceTgtAck : PktMsgType {
  PktInfoProductPack products_;
  uint32_t retTgtRwdFlag_ = 0;  // targets rewarded
  RECORD(products_, retTgtRwdFlag_)
};

struct PktInfoStorePurchase : PktMsgType {
  PktInfoProductPack products_;
  PktInfoConsumeItem consumeItem_;
  // States not known before come here, changed ones in updateSaleInfo_; a receiver adds the first
  // and overwrites the second by tableID_.
  PktInfoStoreSale addSaleInfo_;  // new sale states
  PktInfoStoreSale updateSaleInfo_;
  uint32_t storeID_ = 0;
  // Ends at 255: a tutoVal_ of 256 or more in PktInfoStorePurchaseReq has no equal here.
  uint8_t tutoVal_ = 0;  // one byte here, four in the request
  uint8_t purchaseCnt_ = 0;
  RECORD(products_, consumeItem_, addSaleInfo_, updateSaleInfo_, storeID_, tutoVal_, purchaseCnt_)
};

struct PktInfoUnexpectedPackageDailyRewardAck : PktMsgType {
  // A single piece is enough, as the request names one package; its rewardBitFlag_ shows the days
  // rewarded, eight at most in its 8 bits.
  PktInfoUnexpectedPackage::Piece piece_;
  PktInfoProductPack productReward_;
  RECORD(piece_, productReward_)
};

// Every record above, for the codec and the tests.
#define REWARD_ANSWERS_RECORDS                                                                            \
  PktInfoBookStateReward, PktInfoDecompositionAck, PktInfoDispatchOperConfirmAck, PktInfoEventRewardTake, \
      PktInfoGivePresentCharAck, PktInfoUseItemProductAck, PktInfoRwdDailyMissionAck,                     \
      PktInfoMailProductTake, PktInfoRwdInfluenceTgtAck, PktInfoStorePurchase,                            \
      PktInfoUnexpectedPackageDailyRewardAck
