/*
 * Checks the records of facilities, dispatches and notices against cards that the account holds.
 * Cards know their place by a kind and a number, and facilities and dispatches search the card
 * list for both, so the fixture plants cards that match in only one of them. The server's clock is
 * set nine hours ahead of UTC and the device runs one hour ahead, so server times come out eight
 * hours earlier here. The notices need a table of texts, which their own fixture opens first.
 */
#include "core/FLocalizeString.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "support/account.h"
#include "support/stored_table.h"

class Places : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    store().ServerData->ServerTimeGap = 9 * 3600;
  }
  // The reference stays valid while the list grows, because the list holds shared pointers and not
  // the cards themselves.
  CardData& addCard(int64_t uid, eContentsPosKind kind, int64_t place) {
    CardData& card = *store().CardList.emplace_back(std::make_shared<CardData>());
    card.CardUID = uid;
    card.PosKind = toNumber(kind);
    card.PosValue = place;
    return card;
  }
};

TEST_F(Places, haveAnEffectThatGrowsWithTheirLevel) {
  auto& row = this->row(table->Facilitys, 3);
  row.EffectValue = 10;
  row.IncEffectValue = 2.5f;
  const FacilityData facility(3, 4, {}, 1);
  // Level 1 gives the base value and each further level adds the increment: 10 + 3 * 2.5 = 17.5,
  // cut to 17. Level 0 gives nothing, and a huge level stops at INT32_MAX instead of overflowing.
  EXPECT_EQ(facility.GetEffectValue(), 17);
  for (const auto& [level, value] : {std::pair(0, 0), {1, 10}, {2, 12}, {INT32_MAX, INT32_MAX}})
    EXPECT_EQ(facility.GetEffectValue(level), value) << level;
  EXPECT_EQ(FacilityData(999, 4, {}, 1).GetEffectValue(), 0) << "a newer server knows more facilities";
}

TEST_F(Places, takeJobsOverInTheDevicesTime) {
  // Has the same place number as the facility but another kind, so only card 71 may be found.
  addCard(70, eContentsPosKind::CHAR, 3);
  addCard(71, eContentsPosKind::FACILITY, 3);
  PktInfoFacility::Piece piece;
  piece.tableID_ = 3;
  piece.lv_ = 2;
  piece.operationCnt_ = 4;
  // An hour after the server's present, so the job is still running; minus eight hours it is 14:00
  // on the device.
  piece.operationEndTime_.time_ = 20300601'220000'000;  // the server's clock shows 21:00
  FacilityData facility;
  facility.SetPktData(piece);
  EXPECT_EQ(facility.Stats, toNumber(eFACILITYSTATS::USE));
  EXPECT_EQ(facility.RemainTime, DateTime(2030, 6, 1, 14));
  EXPECT_EQ(facility.EquipCardUID, 71);
  EXPECT_EQ(facility.OperationCnt, 4);
  EXPECT_EQ(facility.TableData, table->FindFacility(3));

  facility.SaveData(2);
  FacilityData copy;
  copy.LoadData(2);
  EXPECT_EQ(copy.RemainTime, facility.RemainTime);
  EXPECT_EQ(copy.TableData, facility.TableData);

  // A zero end time means that no job runs: the state goes back to waiting and the time to none.
  piece.operationEndTime_.time_ = 0;
  facility.SetPktData(piece);
  EXPECT_EQ(facility.Stats, toNumber(eFACILITYSTATS::WAIT));
  EXPECT_TRUE(facility.RemainTime.isNone());
}

TEST_F(Places, tradeAsManyMaterialsAsTheyHaveRoomFor) {
  row(table->Facilitys, 5).EffectValue = 2;
  FacilityData facility(5, 1, {}, 1);
  const auto choose = [&](std::vector<int64_t> uids) {
    // Toggling a chosen UID puts 0 in its slot without moving the others; a new UID takes the
    // first free slot, or is dropped when there is no room.
    for (const int64_t uid : uids) FacilitySupport::TardeToggleMaterial(uid, facility);
    return FacilitySupport::TempTradeMaterialUIDs;
  };
  // The selection is static and outlives a facility, so it has to be filled from the account's
  // list before the first toggle.
  FacilitySupport::CopyToTempTradeMaterialUIDs(store().TradeMaterialUIDList);
  EXPECT_EQ(choose({11, 12, 13}), (std::vector<int64_t>{11, 12, 0, 0}));
  EXPECT_EQ(choose({11}), (std::vector<int64_t>{0, 12, 0, 0}));
  // 13 found no room before; now it takes the gap that 11 left in front of 12.
  EXPECT_EQ(choose({13}), (std::vector<int64_t>{13, 12, 0, 0}));
  EXPECT_TRUE(FacilitySupport::IsTradeSelectMaterial(12));
  EXPECT_FALSE(FacilitySupport::IsTradeSelectMaterial(11));
  // The higher level opens all four slots: 14 and 15 fill the last two and 16 is dropped.
  facility.Level = 4;
  EXPECT_EQ(choose({14, 15, 16}), (std::vector<int64_t>{13, 12, 14, 15}))
      << "never more than there are places";

  row(table->Cards, 9).Grade = 4;
  // Only card 12 exists in the account. The chosen 13 comes first in the list but has no card, so
  // the grade must come from 12.
  addCard(12, eContentsPosKind::NONE_, 0).TableData = table->FindCard(9);
  EXPECT_EQ(FacilitySupport::GetCurTradeMaterialGrade(eFacilityTradeType::CARD), 4) << "13 is sold";
  EXPECT_EQ(FacilitySupport::GetCurTradeMaterialGrade(eFacilityTradeType::WEAPON), 0);
}

TEST_F(Places, knowTheCardsThatWereSentOut) {
  addCard(1, eContentsPosKind::DISPATCH, 2);
  CardData& other = addCard(2, eContentsPosKind::DISPATCH, 3);
  addCard(3, eContentsPosKind::CHAR, 2);
  PktInfoDispatch::Piece piece;
  piece.tableID_ = 2;
  piece.missionID_ = 8;
  piece.operEndTime_.time_ = 20300602'000000'000;
  Dispatch dispatch(piece);
  // The cards are gathered at the time of this call. A card that moves later shows up only after
  // another refresh, as card 2 does below.
  dispatch.RefreshData();
  EXPECT_EQ(dispatch.EndTime, DateTime(2030, 6, 1, 16));
  EXPECT_EQ(dispatch.TableData, table->FindCardDispatchMission(8));
  ASSERT_EQ(dispatch.UsingCardData.size(), 1u);
  other.PosValue = 2;
  dispatch.RefreshData();
  EXPECT_EQ(dispatch.UsingCardData[1]->CardUID, 2);
}

class Notices : public Places {
 protected:
  void SetUp() override {
    Places::SetUp();
    BundleWriter writer;
    writer.add("table", "String", storedTable<StringTable>(R"({"Strings": [
        {"ID": 4011, "Text_ENG": "{0} awoke {1}"}, {"ID": 4015, "Text_ENG": "{0} mails"}]})"),
               false);
    // The texts are read from this bundle, so it must be open before InitLocalize runs.
    assets::open("system", Bundle::openBytes(writer.bytes()));
    FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  }
  void TearDown() override {
    FLocalizeString::Release();
    assets::close("system");
    Places::TearDown();
  }
};

TEST_F(Notices, sayWhatHappenedToWhom) {
  using eTYPE = NoticeBaseData::eTYPE;
  // Does not fit into 32 bits, so a narrowed Value1 would show.
  const int64_t character = int64_t{7} << 40;
  EXPECT_EQ(NoticeBaseData(eTYPE::MAIL, "3", -1, -1).Text, "3 mails");
  const NoticeBaseData notice(eTYPE::CHAR_AWAKEN, "Velsa", "twice", character, 0);
  EXPECT_EQ(notice.Text, "Velsa awoke twice");
  EXPECT_EQ(notice.Value1, character);
}

TEST_F(Notices, ofJobsComeInTheOrderOfTheirEnd) {
  std::vector<NoticeFacilityData> jobs{{1, 30}, {2, 5}, {3, -1}};
  // The comparison returns a negative number when the first job comes first; the sort needs that
  // as a bool.
  std::stable_sort(jobs.begin(), jobs.end(), [](const auto& a, const auto& b) {
    return NoticeFacilityData::CompareFuncTick(a, b) < 0;
  });
  EXPECT_EQ(jobs[0].FacilityID, 3);
  EXPECT_EQ(jobs[2].FacilityID, 1);
}
