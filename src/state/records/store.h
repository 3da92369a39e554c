#pragma once
// What is on sale, the banners that say so, the gacha, the events' reward boxes and packages.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "assets/tables/game_table.h"
#include "net/records/events.h"
#include "net/records/server_tables.h"
#include "net/records/store.h"
#include "state/Persist.h"

// How often something can be bought: again after some minutes, or so many times ever, a day, a week, a month.
ENUM(eStoreSaleKind, int32_t, CycleMinute = 0, LimitCnt = 1, LimitDate = 2, LimitDate_Day = 2,
     LimitDate_Weekly = 3, LimitDate_Monthly = 4, MAX_ = 5)
ENUM_SPELLING(eStoreSaleKind, {eStoreSaleKind::MAX_, "_MAX_"})

// What the player bought of one thing in the store.
class StoreData : public Persistent<StoreData> {
 public:
  void SetPktData(const PktInfoStoreSale::Piece& sale);
  void Persist(Saved& saved, int32_t n);

  DateTime GetTime() const;       // local: when it can be bought again; only for CycleMinute
  DateTime GetResetTime() const;  // local
  DateTime GetTimeByResetTime() const { return GetResetTime(); }

  int64_t ResetTime = 0;  // server, digits as of PktInfoTime: when the count begins anew
  int32_t TableID = -1;
  int64_t TypeVal = 0;  // the number bought; for CycleMinute a moment, server, digits as of PktInfoTime
};

// The server's rule for one thing in the store.
struct StoreSaleData : Persistent<StoreSaleData> {
  void SetPktData(const PktInfoTblSvrStoreSale::Piece& sale);
  void Persist(Saved& saved, int32_t n);

  int32_t TableID = 0;
  int32_t DiscountRate = 0;  // percent
  int32_t LimitType = 0;     // eStoreSaleKind
  int32_t LimitValue = 0;
};

// A tab of the gacha that the server added.
struct GachaCategoryData : Persistent<GachaCategoryData> {
  void SetPktData(const PktInfoTblSvrGuerrillaStore::Piece& category);
  void Persist(Saved& saved, int32_t n);

  DateTime StartDate;                  // local
  DateTime EndDate;                    // local
  int32_t StoreID1 = 0, StoreID2 = 0;  // its offers
  std::string Type;                    // empty: not shown
  int32_t Text = 0;                    // text id
  std::string UrlBtnImage, UrlBGImage, UrlAddImage;
  int32_t StoreID3 = 0, StoreID4 = 0;
  int32_t Name = 0;                // text id
  int32_t Desc = 0;                // text id
  std::array<bool, 3> Localize{};  // which of the three pictures differ by language
  std::string Value1;
};

// Gachas that take turns.
struct RotationGachaData {
  struct Piece {
    Piece() = default;
    explicit Piece(const PktInfoComTimeAndTID::Piece& entry) { UpdatePiece(entry); }
    void UpdatePiece(const PktInfoComTimeAndTID::Piece& entry);

    DateTime Time;            // local: when its turn ends
    int32_t RemainCount = 0;  // in spite of its name the table id
  };

  void SetPktData(const PktInfoComTimeAndTID& gachas);     // without those that are over
  void UpdatePktData(const PktInfoComTimeAndTID& gachas);  // merges by table id
  void ResetPktData();                                     // drops those that are over

  SharedList<Piece> Infos;
};

// The player's standing in the reward box of an event, or in one step of its exchange.
class EventSetData : public Persistent<EventSetData> {
 public:
  EventSetData() = default;
  explicit EventSetData(int32_t tableid, int32_t step = 0, int32_t count = 0);

  void SetPktData(const PktInfoEventReward::Piece& reward);
  void UpdatePktData(const PktInfoEventReward::Piece& reward);  // keeps the number of rewards
  void Persist(Saved& saved, int32_t n);

  int32_t TableID = 0;  // of the event
  const GameTable::EventSet::Param* TableData = nullptr;
  int32_t RewardStep = 0;                // box or step, from 1
  int32_t Count = 0;                     // how often the box was reset
  std::vector<int32_t> RewardItemCount;  // what is left of each reward, in the table's order

 private:
  void SetEvent(int32_t tableid, int32_t step, int32_t count);
};

ENUM(eBannerFuntionValue3Flag, int32_t, None = 0, Limit = 2, Retro = 4, Event = 8)

struct BannerData : Persistent<BannerData> {
  void SetPktData(const PktInfoTblSvrBanner::Piece& banner);
  void Persist(Saved& saved, int32_t n);

  DateTime StartDate;           // local
  DateTime EndDate;             // local
  int32_t BannerType = 0;       // eBannerType
  int32_t BannerTypeValue = 0;  // whom it belongs to: a store, campaign or event, by type
  std::string UrlImage, UrlAddImage1, UrlAddImage2;
  int32_t Name = 0;                 // text id
  int32_t Desc = 0;                 // text id
  std::array<bool, 3> Localizes{};  // which of the three pictures differ by language
  std::string FunctionType;         // what a touch does, member name of eBannerFuncType
  std::string FunctionValue1, FunctionValue2;
  eBannerFuntionValue3Flag FuntionValue3 = eBannerFuntionValue3Flag::None;  // badges, one bit each
};

// An offer to this player alone, with a reward for every day once it is bought.
class UnexpectedPackageData {
 public:
  UnexpectedPackageData() = default;
  UnexpectedPackageData(const PktInfoUnexpectedPackage::Piece& piece, bool isAdd);
  void UpdateData(const PktInfoUnexpectedPackage::Piece& piece, bool isAdd);

  int32_t TableId = 0;
  DateTime EndTime;  // local
  uint8_t RepeatCount = 0;
  uint8_t RewardBitFlag = 0;  // days rewarded
  bool IsPurchase = false;
  bool IsAdd = false;  // came while playing and wasn't shown yet
};

struct MonthlyData {
  void SetMonthlyData(const PktInfoMonthlyFee::Piece& fee);

  DateTime MonthlyEndTime;  // local
  int64_t MonthlyTableID = 0;
};
