#pragma once
// Pieces that many records share: times, texts, id lists, currencies, used items.

#include <span>

#include "core/enums/items.h"
#include "engine/time/date_time.h"
#include "net/records/PktMsgType.h"

// A moment on the server's clock.
struct PktInfoTime : PktMsgType {
  uint64_t time_ = 0;  // decimal digits yyyyMMddHHmmssfff; 0 for none
  RECORD(time_)

  DateTime GetTime() const;  // still on the server's clock; none for 0 and for impossible digits
  int32_t Year() const { return Digits(10'000'000'000'000); }
  int32_t Month() const { return Digits(100'000'000'000, 100); }
  int32_t MDay() const { return Digits(1'000'000'000, 100); }
  int32_t Hour() const { return Digits(10'000'000, 100); }
  int32_t Minute() const { return Digits(100'000, 100); }
  int32_t Second() const { return Digits(1'000, 100); }
  int32_t MilliSec() const { return Digits(1, 1'000); }
  std::string GetStr(bool format) const;

 private:
  int32_t Digits(uint64_t unit, uint64_t range = UINT64_MAX) const {
    return static_cast<int32_t>(time_ / unit % range);
  }
};

struct PktInfoStr : PktMsgType {
  std::string str_;
  RECORD(str_)
};

// A text that no log and no analytics may show. Whoever prints fields asks kIsSecret first.
struct PktInfoSecretStr : PktInfoStr {};

template <class Field>
constexpr bool kIsSecret = std::is_base_of_v<PktInfoSecretStr, Field>;

// A text of one byte a character, as the server's own tables hold it.
struct PktInfoStr8 : PktMsgType {
  std::vector<uint8_t> str_;
  RECORD(str_)

  std::string GetStr() const;
};

// Bytes that only their maker understands.
struct PktInfoStream : PktMsgType {
  std::vector<uint8_t> stm_;
  RECORD(stm_)

  void DoAdd(std::span<const uint8_t> data);
  bool IsEmpty() const { return stm_.empty(); }
  std::string GetStr() const;
};

struct PktInfoUIDList : PktMsgType {
  std::vector<uint64_t> uids_;
  RECORD(uids_)

  std::string GetStr() const;
};

struct PktInfoTIDList : PktMsgType {
  std::vector<uint32_t> tids_;
  RECORD(tids_)

  std::string GetStr() const;
};

struct PktInfoUInt8List : PktMsgType {
  std::vector<uint8_t> vals_;
  RECORD(vals_)

  std::string GetStr() const;
};

struct PktInfoUIDValue : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t uid_ = 0;
    uint64_t val_ = 0;  // what it counts is for the message to say
    RECORD(uid_, val_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTIDValue : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tid_ = 0;
    uint32_t val_ = 0;
    RECORD(tid_, val_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTIDOnOff : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tid_ = 0;
    bool on_ = false;
    RECORD(tid_, on_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoComTimeAndTID : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime tm_;
    uint32_t tid_ = 0;  // some senders put a count here
    RECORD(tm_, tid_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoComRwd : PktMsgType {
  PktInfoUInt8List idxs_;  // which rewards to take
  RECORD(idxs_)
};

// The account's total of every currency.
struct PktInfoGoodsAll : PktMsgType {
  std::array<uint64_t, toNumber(eGOODSTYPE::COUNT)> goodsValues_{};  // by eGOODSTYPE
  RECORD(goodsValues_)
};

// Totals of the currencies that changed.
struct PktInfoGoods : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t value_ = 0;
    eGOODSTYPE type_{};
    RECORD(value_, type_)
  };

  std::vector<Piece> infos_;
  uint64_t nowHardCash_ = 0;  // paid cash; only with hardCashFlag_
  bool hardCashFlag_ = false;
  RECORD(infos_, nowHardCash_, hardCashFlag_)
};

// Items that were used up.
struct PktInfoConsumeItem : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t uid_ = 0;
    uint32_t remainCnt_ = 0;
    uint16_t delCnt_ = 0;
    uint8_t delFlag_ = 0;  // not 0: none is left
    RECORD(uid_, remainCnt_, delCnt_, delFlag_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoConsumeItemAndGoods : PktMsgType {
  PktInfoConsumeItem items_;
  PktInfoGoods goods_;
  RECORD(items_, goods_)
};

struct PktInfoVersion : PktMsgType {
  uint32_t verMain_ = 0;
  uint32_t verSub_ = 0;
  RECORD(verMain_, verSub_)

  void DoSet(uint32_t main, uint32_t sub);
  std::string GetStr() const;
};

struct PktInfoExpLv : PktMsgType {
  uint32_t exp_ = 0;
  uint8_t lv_ = 0;
  bool changeLv_ = false;    // the level is another now
  bool changeFlag_ = false;  // level or experience changed
  bool maxFlag_ = false;
  RECORD(exp_, lv_, changeLv_, changeFlag_, maxFlag_)

  std::string GetExpLvStr() const;
};

// Every record above, for the codec and the tests.
#define COMMON_RECORDS                                                                                   \
  PktInfoTime, PktInfoStr, PktInfoStr8, PktInfoStream, PktInfoUIDList, PktInfoTIDList, PktInfoUInt8List, \
      PktInfoUIDValue, PktInfoUIDValue::Piece, PktInfoTIDValue, PktInfoTIDValue::Piece, PktInfoTIDOnOff, \
      PktInfoTIDOnOff::Piece, PktInfoComTimeAndTID, PktInfoComTimeAndTID::Piece, PktInfoComRwd,          \
      PktInfoGoodsAll, PktInfoGoods, PktInfoGoods::Piece, PktInfoConsumeItem, PktInfoConsumeItem::Piece, \
      PktInfoConsumeItemAndGoods, PktInfoVersion, PktInfoExpLv
