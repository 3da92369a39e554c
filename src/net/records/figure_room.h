/*
 * Holds the data of the figure room: purchases, theme slots and the figures placed in them. Most
 * records are a list of Piece entries, and the larger ones combine these lists or single pieces of
 * them. PktInfoRoomPackage takes all three lists together, while PktInfoRoomThemeSlotDetail pairs
 * one theme slot with a list of figures. Switching a function on or off changes only a bit in the
 * theme slot's own flag.
 */
#pragma once
// The figure room: what it is furnished with and who stands in it.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"

struct PktInfoRoomPurchase : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    // Kind of thing bought, which is needed beside tableID_ to tell what the purchase is.
    eREWARDTYPE type_{};
    RECORD(tableID_, type_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  std::string GetStr() const;
};

struct PktInfoRoomThemeSlot : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoStream data_;          // lights
    uint64_t funcStateFlag_ = 0;  // which functions are on, one bit each
    uint32_t tableID_ = 0;        // theme
    uint32_t slotNum_ = 0;
    RECORD(data_, funcStateFlag_, tableID_, slotNum_)

    // Functions are counted from 0; there are 64.
    bool IsOnFunc(uint64_t index) const { return IsOnBitIdx(funcStateFlag_, index % 64); }
    // The remainder keeps the index within the 64 bits of the flag, so 64 acts on function 0 again
    // and 70 on function 6. IsOnFunc folds the index in the same way, so both reach the same bit.
    void DoOnFunc(uint64_t index) { DoOnBitIdx(funcStateFlag_, index % 64); }
    void DoOffFunc(uint64_t index) { DoOffBitIdx(funcStateFlag_, index % 64); }
    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  std::string GetStr() const;
};

struct PktInfoRoomFigureSlot : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    uint32_t actionID1_ = 0;
    uint32_t actionID2_ = 0;  // sent as 0
    uint32_t skinStateFlag_ = 0;
    uint8_t costumeClr_ = 0;
    uint8_t figureSlotNum_ = 0;
    // Has 8 bits, while slotNum_ of a theme slot has 32, so a slot number above 255 would not fit
    // here.
    uint8_t themeSlotNum_ = 0;
    // When this is empty the figure counts as one without a pose, see IsEmptyDefail.
    PktInfoStream detail_;  // pose
    RECORD(tableID_, actionID1_, actionID2_, skinStateFlag_, costumeClr_, figureSlotNum_, themeSlotNum_,
           detail_)

    bool IsEmptyDefail() const { return detail_.IsEmpty(); }
    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  RECORD(infos_)

  bool IsExistEmptyDefail() const;  // a figure without a pose
  std::string GetStr() const;
};

struct PktInfoRoomPackage : PktMsgType {
  PktInfoRoomPurchase purchase_;
  PktInfoRoomThemeSlot themeSlot_;
  PktInfoRoomFigureSlot figureSlot_;
  RECORD(purchase_, themeSlot_, figureSlot_)
};

struct PktInfoRoomStorePurchase : PktMsgType {
  struct Piece : PktMsgType {
    // A single purchase for each store entry, so buying several things takes several pieces.
    PktInfoRoomPurchase::Piece purchase_;
    uint32_t storeTID_ = 0;
    RECORD(purchase_, storeTID_)

    std::string GetStr() const;
  };

  std::vector<Piece> infos_;
  PktInfoRoomThemeSlot addThemeSlot_;
  PktInfoConsumeItemAndGoods retConsume_;
  RECORD(infos_, addThemeSlot_, retConsume_)
};

// DoClear empties the figures alone, so themeSlot_ keeps its old values until it is assigned
// again.
struct PktInfoRoomThemeSlotDetail : PktMsgType {
  PktInfoRoomThemeSlot::Piece themeSlot_;
  PktInfoRoomFigureSlot figureSlot_;
  RECORD(themeSlot_, figureSlot_)

  void DoClear() { figureSlot_.infos_.clear(); }  // the theme slot stays
  std::string GetStr() const;
};

// Every record above, for the codec and the tests.
#define FIGURE_ROOM_RECORDS                                                                              \
  PktInfoRoomPurchase, PktInfoRoomPurchase::Piece, PktInfoRoomThemeSlot, PktInfoRoomThemeSlot::Piece,    \
      PktInfoRoomFigureSlot, PktInfoRoomFigureSlot::Piece, PktInfoRoomPackage, PktInfoRoomStorePurchase, \
      PktInfoRoomStorePurchase::Piece, PktInfoRoomThemeSlotDetail
