#pragma once
// The store, gacha, banners, events and packages, as the server and the account hold them.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/prelude.h"
#include "state/records/shared.h"

struct StoreData {
  int64_t ResetTime = 0;
  int32_t TableID = -1;
  int64_t TypeVal = 0;
};
struct StoreSaleData {
  int32_t TableID = 0;
  int32_t DiscountRate = 0;
  int32_t LimitType = 0;
  int32_t LimitValue = 0;
};
struct GachaCategoryData {
  DateTime StartDate;  // local
  DateTime EndDate;    // local
  int32_t StoreID1 = 0;
  int32_t StoreID2 = 0;
  std::string Type;
  int32_t Text = 0;
  std::string UrlBtnImage;
  std::string UrlBGImage;
  std::string UrlAddImage;
  int32_t StoreID3 = 0;
  int32_t StoreID4 = 0;
  int32_t Name = 0;
  int32_t Desc = 0;
  std::array<bool, 3> Localize{};
  std::string Value1;
};
struct RotationGachaData {
  struct Piece {
    DateTime Time;  // local: when the entry ends
    int32_t RemainCount = 0;
  };
  SharedList<Piece> Infos;
};
class EventSetData {
 public:
  int32_t TableID = 0;
  const GameTable::EventSet::Param* TableData = nullptr;
  int32_t RewardStep = 0;
  int32_t Count = 0;
  std::vector<int32_t> RewardItemCount;
};
ENUM(eBannerFuntionValue3Flag, int32_t, None = 0, Limit = 2, Retro = 4, Event = 8)
struct BannerData {
  DateTime StartDate;  // local
  DateTime EndDate;    // local
  int32_t BannerType = 0;
  int32_t BannerTypeValue = 0;
  std::string UrlImage;
  std::string UrlAddImage1;
  std::string UrlAddImage2;
  int32_t Name = 0;
  int32_t Desc = 0;
  std::array<bool, 3> Localizes{};
  std::string FunctionType;
  std::string FunctionValue1;
  std::string FunctionValue2;
  eBannerFuntionValue3Flag FuntionValue3 = eBannerFuntionValue3Flag::None;  // bits
};
struct UnexpectedPackageData {
  int32_t TableId = 0;
  DateTime EndTime;  // local
  uint8_t RepeatCount = 0;
  uint8_t RewardBitFlag = 0;
  bool IsPurchase = false;
  bool IsAdd = false;
};
struct MonthlyData {
  DateTime MonthlyEndTime;  // local
  int64_t MonthlyTableID = 0;
};
