/*
 * Checks the shop's records: sales, banners, rotating gachas, event boxes and packages. The
 * fixture sets the server nine hours ahead of UTC, which makes its times eight hours later than
 * the device's. Packets carry lists of flags as text and times as digits, and the tests pin down
 * how odd input is read. Event boxes also depend on the reward table, which may have changed since
 * they were saved.
 */
#include "engine/store/settings.h"
#include "support/account.h"

class StoreRecords : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    store().ServerData->ServerTimeGap = 9 * 3600;  // it is 21:00 there and 13:00 here
  }
  static PktInfoStr8 text(std::string_view from) {
    PktInfoStr8 text;
    text.str_.assign(from.begin(), from.end());
    return text;
  }
  static PktInfoComTimeAndTID gachas(std::vector<std::pair<uint32_t, uint64_t>> entries) {
    PktInfoComTimeAndTID gachas;
    for (const auto& [id, end] : entries) {
      auto& entry = gachas.infos_.emplace_back();
      entry.tid_ = id;
      entry.tm_.time_ = end;
    }
    return gachas;
  }
};

TEST_F(StoreRecords, keepTheServersDigitsAndShowLocalTimes) {
  StoreData data;
  EXPECT_EQ(data.TableID, -1);
  EXPECT_TRUE(data.GetTime().isNone());
  PktInfoStoreSale::Piece sale;
  // The same number is kept as digits in TypeVal and read as a time by GetTime, which makes
  // midnight 16:00 of the day before.
  sale.typeVal_ = 20300602'000000'000;
  sale.resetTM_ = 20300603'080000'000;
  data.SetPktData(sale);
  EXPECT_EQ(data.TypeVal, 20300602'000000'000);
  EXPECT_EQ(data.GetTime(), DateTime(2030, 6, 1, 16));
  EXPECT_EQ(data.GetTimeByResetTime(), DateTime(2030, 6, 3));
}

TEST_F(StoreRecords, readTheFlagsOfPictures) {
  using Flags = std::array<bool, 3>;
  // Text, flags of a banner, flags of a category. A fourth flag is ignored and an empty one is
  // off. The two readers differ on "01": a banner needs exactly "1", a category reads the number,
  // so they cannot simply be merged.
  const std::tuple<const char*, Flags, Flags> cases[] = {
      {"1,0,1,1", {true, false, true}, {true, false, true}},
      {"1,,1", {true, false, true}, {true, false, true}},
      {"", {}, {}},
      {"01,x", {}, {true, false, false}}};
  for (const auto& [local, ofBanner, ofCategory] : cases) {
    PktInfoTblSvrBanner::Piece banner;
    banner.Local = text(local);
    BannerData bannerData;
    bannerData.SetPktData(banner);
    EXPECT_EQ(bannerData.Localizes, ofBanner) << local;
    PktInfoTblSvrGuerrillaStore::Piece category;
    category.Local = text(local);
    GachaCategoryData categoryData;
    categoryData.SetPktData(category);
    EXPECT_EQ(categoryData.Localize, ofCategory) << local;
  }
  // Each number sets the bit of that position: 1 and 3 give 2 + 8 = 10, and "x" sets none.
  // Positions wrap at 32, so 33 and -31 both mean bit 1.
  for (const auto& [badges, bits] : {std::pair("1,x,3", 10), {"", 0}, {"33,-31", 2}}) {
    PktInfoTblSvrBanner::Piece banner;
    banner.FuncVal3 = text(badges);
    BannerData data;
    data.SetPktData(banner);
    EXPECT_EQ(toNumber(data.FuntionValue3), bits) << badges;
  }
}

TEST_F(StoreRecords, dropGachasWhoseTurnIsOver) {
  RotationGachaData data;
  const auto ids = [&data] {
    std::string text;
    // The gacha's ID from the packet ends up in RemainCount, so this prints IDs.
    for (const auto& piece : data.Infos) text += fillIn("{0} ", piece->RemainCount);
    return text;
  };
  // The server's clock shows 21:00, so the second one ends at this very moment and is already
  // dropped.
  data.SetPktData(gachas({{1, 20300601'220000'000}, {2, 20300601'210000'000}, {3, 20300602'000000'000}}));
  EXPECT_EQ(ids(), "1 3 ");
  // Gacha 3 gets an end that has passed, but an update drops nothing; only ResetPktData below
  // removes it. Gacha 1 stays although it is not mentioned.
  data.UpdatePktData(gachas({{3, 20300601'200000'000}, {4, 20300602'000000'000}}));
  EXPECT_EQ(ids(), "1 3 4 ");
  data.ResetPktData();
  EXPECT_EQ(ids(), "1 4 ");
}

TEST_F(StoreRecords, countWhatIsLeftInAnEventsBox) {
  PktInfoEventReward::Piece piece;
  piece.tableID_ = 12;
  piece.step_ = 2;
  piece.cnts_ = {5, 4, 3};
  EventSetData data;
  data.SetPktData(piece);
  EXPECT_EQ(data.TableData, table->FindEventSet(12));
  EXPECT_EQ(data.RewardItemCount.size(), 20u);
  piece.cnts_ = {1, 1, 1, 1};
  data.UpdatePktData(piece);
  EXPECT_EQ(data.RewardItemCount[0], 1);
  // Four counts meet a list of two: only those that fit are written, and the list does not grow.
  data.RewardItemCount.resize(2);  // as the settings hold it
  data.UpdatePktData(piece);
  EXPECT_EQ(data.RewardItemCount, (std::vector<int32_t>{1, 1}));
}

TEST_F(StoreRecords, loadAnEventsBoxAsTheTableHasIt) {
  std::vector<GameTable::EventResetReward::Param> rewards(4);
  for (size_t i = 0; i < rewards.size(); ++i) {
    rewards[i].EventID = 12;
    // Step 2 gets the counts 10, 12 and 13, and step 1 only the 11.
    rewards[i].RewardStep = i == 1 ? 1 : 2;
    rewards[i].RewardCnt = 10 + static_cast<int32_t>(i);
  }
  table->EventResetRewards.fill(rewards);
  const auto reloaded = [](int32_t n) {
    EventSetData data;
    data.LoadData(n);
    return data;
  };
  EventSetData data(12, 2, 1);
  // The saved counts win, and the third is filled up from the table, giving 7, 8, 13.
  data.RewardItemCount = {7, 8};  // one less than the table has now
  data.SaveData(3);
  EXPECT_EQ(reloaded(3).RewardItemCount, (std::vector<int32_t>{7, 8, 13}));

  // Only the ID is stored, so the step falls back to 1 and the counts come from that step's row.
  settings::setInt("EventSetData_TableID_4", 12);
  EXPECT_EQ(reloaded(4).RewardStep, 1);
  EXPECT_EQ(reloaded(4).Count, 0);
  EXPECT_EQ(reloaded(4).RewardItemCount, std::vector<int32_t>{11});
  // No row has this step, so the list is empty.
  settings::setInt("EventSetData_RewardStep_4", INT32_MIN);
  EXPECT_TRUE(reloaded(4).RewardItemCount.empty());
}

TEST_F(StoreRecords, refreshPackagesInPlace) {
  PktInfoUnexpectedPackage::Piece piece;
  piece.tableID_ = 3;
  piece.endTime_.time_ = 20300602'000000'000;
  UnexpectedPackageData data(piece, true);
  EXPECT_EQ(data.EndTime, DateTime(2030, 6, 1, 16));
  piece.tableID_ = 4;
  // The package keeps its ID even when the packet names another one; the flag is taken over.
  data.UpdateData(piece, false);
  EXPECT_EQ(data.TableId, 3);
  EXPECT_FALSE(data.IsAdd);
}
