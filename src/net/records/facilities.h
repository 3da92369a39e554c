#pragma once
// Facilities of the lobby: they train, produce and trade while time passes.

#include "core/LayerHook.h"
#include "core/enums/items.h"
#include "engine/object/callback.h"
#include "engine/time/date_time.h"
#include "net/records/PktMsgType.h"
#include "net/records/cards.h"
#include "net/records/common.h"
#include "net/records/items.h"
#include "net/records/product_pack.h"
#include "net/records/store.h"
#include "net/records/weapons.h"

struct PktInfoFacility : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime operationEndTime_;  // none when idle
    uint64_t operationValue_ = 0;   // what it works on: the id of a character, weapon, item...
    uint32_t tableID_ = 0;
    uint16_t operationCnt_ = 1;
    uint8_t lv_ = 0;
    RECORD(operationEndTime_, operationValue_, tableID_, operationCnt_, lv_)

    int32_t GetState() const;  // 0 idle, 1 operating, 2 finished

    // Whether a moment on the server's clock is over. Set by the game's rules, which know both clocks.
    static inline HOOK(bool(DateTime), IsOver);
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoFacilityOperationReq : PktMsgType {
  struct Mater : PktMsgType {
    uint64_t uid_ = 0;
    eContentsPosKind kind_{};
    RECORD(uid_, kind_)
  };

  std::vector<Mater> maters_;
  uint64_t operationValue_ = 0;  // what to work on, see PktInfoFacility
  uint32_t facilityTID_ = 0;
  uint32_t tradeAddonTID_ = 0;        // 0 unless trading
  PktInfoUIDList operationRoomChar_;  // who works there
  uint16_t operationCnt_ = 1;
  RECORD(maters_, operationValue_, facilityTID_, tradeAddonTID_, operationRoomChar_, operationCnt_)
};

struct PktInfoFacilityOperationAck : PktMsgType {
  std::vector<PktInfoFacilityOperationReq::Mater> maters_;
  PktInfoConsumeItem itemMaters_;
  PktInfoProductPack products_;  // what it yields at once
  PktInfoTime endTime_;
  PktInfoUIDList operationRoomChar_;
  uint64_t operationValue_ = 0;
  uint32_t facilityTID_ = 0;
  uint32_t cardTID_ = 0;  // card concerned
  uint16_t operationCnt_ = 1;
  RECORD(maters_, itemMaters_, products_, endTime_, operationRoomChar_, operationValue_, facilityTID_,
         cardTID_, operationCnt_)
};

// Takes a result, finishes early or cancels.
struct PktInfoFacilityOperConfirmReq : PktMsgType {
  NESTED_ENUM(TYPE, uint8_t, NONE_ = 0, CASH = 1, ITEM = 2, MAX_ = 3)

  uint32_t facilityTID_ = 0;
  uint32_t consumeVal_ = 0;        // item that pays for an early finish
  uint8_t consumeTP_ = 0;          // a TYPE
  bool clearOperValFlag_ = false;  // forget what it worked on; always sent as true
  RECORD(facilityTID_, consumeVal_, consumeTP_, clearOperValFlag_)
};

struct PktInfoFacilityOperConfirmAck : PktMsgType {
  PktInfoAddItem logAddItem_;  // to show
  PktInfoItem items_;          // the stacks as they are now
  PktInfoCardBook cardBook_;
  PktInfoWeaponBook weaponBook_;
  PktInfoTime confiremTime_;
  PktInfoExpLv operEffExpLv_;                   // of what was worked on
  PktInfoConsumeItemAndGoods consumeAndGoods_;  // price of an early finish
  PktInfoUnexpectedPackage unexpectedPackage_;
  PktInfoUIDList operationRoomChar_;  // who is free again
  PktInfoProductPack products_;
  uint64_t operationValue_ = 0;
  uint64_t retValue1_ = 0;  // a result, such as skill points
  uint32_t facilityTID_ = 0;
  uint32_t cardTID_ = 0;  // card concerned
  uint8_t operEffType_ = 0;
  bool operEndFlag_ = false;  // false: cancelled
  bool clearOperValFlag_ = false;
  RECORD(logAddItem_, items_, cardBook_, weaponBook_, confiremTime_, operEffExpLv_, consumeAndGoods_,
         unexpectedPackage_, operationRoomChar_, products_, operationValue_, retValue1_, facilityTID_,
         cardTID_, operEffType_, operEndFlag_, clearOperValFlag_)
};

struct PktInfoFacilityUpgrade : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t facilityTID_ = 0;
    uint8_t resultLv_ = 0;
    bool newFlag_ = false;  // unused
    RECORD(facilityTID_, resultLv_, newFlag_)
  };

  std::vector<Piece> infos_;
  PktInfoConsumeItem maters_;
  uint64_t userGold_ = 0;
  RECORD(infos_, maters_, userGold_)
};

// Every record above, for the codec and the tests.
#define FACILITIES_RECORDS                                                                                  \
  PktInfoFacility, PktInfoFacility::Piece, PktInfoFacilityOperationReq, PktInfoFacilityOperationReq::Mater, \
      PktInfoFacilityOperationAck, PktInfoFacilityOperConfirmReq, PktInfoFacilityOperConfirmAck,            \
      PktInfoFacilityUpgrade, PktInfoFacilityUpgrade::Piece
