/*
 * Holds the data of the inventory: stacks, what is taken from them by using or selling, and what
 * is added. A stack is named by its own id and an item's kind by its table id, and the records
 * differ in which of the two they carry. Answers give totals after the change beside the change
 * itself, so a receiver can replace its numbers instead of adding up.
 */
#pragma once
// The inventory.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"

struct PktInfoItem : PktMsgType {
  struct Piece : PktMsgType {
    // Id of this one stack; tableID_ below says what kind of item it holds.
    uint64_t itemUID_ = 0;
    uint32_t tableID_ = 0;
    uint32_t cnt_ = 0;
    RECORD(itemUID_, tableID_, cnt_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Items to use up.
struct PktInfoItemCnt : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t uid_ = 0;
    // At most 65535, while a stack's own cnt_ has 32 bits, so a larger amount does not fit in one
    // piece.
    uint16_t cnt_ = 0;
    RECORD(uid_, cnt_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  std::string GetStr() const;
};

// Counts by kind of item instead of by stack, unlike PktInfoItemCnt.
struct PktInfoItemTIDCnt : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tid_ = 0;
    uint16_t cnt_ = 0;
    RECORD(tid_, cnt_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  std::string GetStr() const;
};

// Of a request only itemUID_ and sellCnt_ of the piece are set.
struct PktInfoItemSell : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t itemUID_ = 0;
    uint32_t addGold_ = 0;
    uint32_t cnt_ = 0;  // left
    uint32_t sellCnt_ = 0;
    uint8_t delFlag_ = 0;  // not 0: none is left
    RECORD(itemUID_, addGold_, cnt_, sellCnt_, delFlag_)
  };

  std::vector<Piece> infos_;
  // The player's gold after the whole sale, while addGold_ is kept for each piece.
  uint64_t userGold_ = 0;
  RECORD(infos_, userGold_)
};

struct PktInfoUseItemReq : PktMsgType {
  // One stack only, since this is a single piece and not the list.
  PktInfoItemCnt::Piece item_;
  uint64_t value1_ = 0;  // a choice that the item asks for
  RECORD(item_, value1_)
};

struct PktInfoUseItemGoodsAck : PktMsgType {
  PktInfoConsumeItem useItem_;
  uint64_t userVal_ = 0;  // the currency's total
  // Says which currency userVal_ is the total of.
  eGOODSTYPE type_{};
  RECORD(useItem_, userVal_, type_)
};

struct PktInfoUseItemCodeAck : PktMsgType {
  PktInfoConsumeItem useItem_;
  std::string code_;
  RECORD(useItem_, code_)
};

struct PktInfoGivePresentCharReq : PktMsgType {
  PktInfoItemCnt maters_;
  // The character who gets the presents, one for the whole list.
  uint64_t cuid_ = 0;
  RECORD(maters_, cuid_)
};

struct PktInfoUIDOnOff : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t uid_ = 0;
    bool on_ = false;
    RECORD(uid_, on_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoAddItem : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tid_ = 0;
    // Includes addCnt_: with 3 held before and 2 added this is 5, and newAddFlag_ stays false.
    uint32_t retCnt_ = 0;  // held now
    uint32_t addCnt_ = 0;
    bool newAddFlag_ = false;  // none was held before
    RECORD(tid_, retCnt_, addCnt_, newAddFlag_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// The same change seen twice: rets_ goes by stack and gives what to store, adds_ goes by table id
// and gives what was gained.
struct PktInfoRwdItem : PktMsgType {
  PktInfoItem rets_;  // the stacks as they are now
  PktInfoAddItem adds_;
  RECORD(rets_, adds_)
};

struct PktInfoRwdItemGoods : PktMsgType {
  PktInfoRwdItem items_;
  PktInfoGoods goods_;
  RECORD(items_, goods_)
};

// Every record above, for the codec and the tests.
#define ITEMS_RECORDS                                                                            \
  PktInfoItem, PktInfoItem::Piece, PktInfoItemCnt, PktInfoItemCnt::Piece, PktInfoItemTIDCnt,     \
      PktInfoItemTIDCnt::Piece, PktInfoItemSell, PktInfoItemSell::Piece, PktInfoUseItemReq,      \
      PktInfoUseItemGoodsAck, PktInfoUseItemCodeAck, PktInfoGivePresentCharReq, PktInfoUIDOnOff, \
      PktInfoUIDOnOff::Piece, PktInfoAddItem, PktInfoAddItem::Piece, PktInfoRwdItem, PktInfoRwdItemGoods
