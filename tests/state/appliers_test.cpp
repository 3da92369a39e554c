/*
 * Checks how server packets are applied to the account store. Each test fills the tables with the
 * rows it needs, builds a packet by hand, applies it through the store and compares the resulting
 * lists. Many packets are applied twice or name unknown ids, because a repeated packet must not
 * double records and an id without a table row must not create one.
 */
#include "support/account.h"

namespace {

using Ids = std::vector<int32_t>;

// Reads one member out of each record, in list order, so that a whole list can be compared with
// plain values and a wrong order fails as well.
template <class Record, class Field>
auto fields(const SharedList<Record>& list, Field Record::*field) {
  std::vector<Field> values;
  for (const Shared<Record>& record : list) values.push_back(record.get()->*field);
  return values;
}

}  // namespace

class Appliers : public AccountTest {};

TEST_F(Appliers, placeCardsAndNothingElse) {
  PktInfoChar character;
  character.cuid_ = 11;
  character.tableID_ = 1;
  store().SetPktCharList({character});
  store().SetPktFacilityList({});
  // Even an empty packet yields one facility for each table row, at level 0 and with an operation
  // count of 1.
  ASSERT_EQ(store().FacilityList.size(), table->Facilitys.size());
  EXPECT_EQ(store().FacilityList[0]->Level, 0);
  EXPECT_EQ(store().FacilityList[0]->OperationCnt, 1);
  // These leftovers must vanish: applying the cards empties the slots of characters and facilities
  // before it fills in the positions from the packet. Both lists must exist by then, since the
  // cards are written into them.
  store().CharList[0]->EquipCard = {7, 8, 9};
  store().FacilityList[0]->EquipCardUID = 9;

  PktInfoCard cards;
  cards.infos_.resize(2);
  cards.infos_[0].tableID_ = cards.infos_[1].tableID_ = 1;
  cards.infos_[0].cardUID_ = 21;
  cards.infos_[0].posKind_ = eContentsPosKind::CHAR;
  cards.infos_[0].posValue_ = 11;
  // Slots count from zero, so 2 is the last of the three.
  cards.infos_[0].posSlotNum_ = 2;
  cards.infos_[1].cardUID_ = 22;
  cards.infos_[1].posKind_ = eContentsPosKind::FACILITY;
  cards.infos_[1].posValue_ = 5;
  store().SetPktCardList(cards);
  EXPECT_EQ(store().CharList[0]->EquipCard, (std::array<int64_t, 3>{0, 0, 21}));
  EXPECT_EQ(store().FacilityList[0]->EquipCardUID, 0);
  EXPECT_EQ(store().GetFacilityData(5)->EquipCardUID, 22);
}

TEST_F(Appliers, replaceOneRoomAndItsFigures) {
  PktInfoRoomThemeSlot rooms;
  PktInfoRoomFigureSlot figures;
  for (const uint8_t slot : {1, 2, 3}) {
    rooms.infos_.emplace_back().slotNum_ = slot;
    rooms.infos_.back().tableID_ = 1;
    figures.infos_.emplace_back().themeSlotNum_ = slot;
    figures.infos_.back().tableID_ = slot;
  }
  store().SetPktInfoRoomThemeSlot(rooms);
  store().SetPktInfoRoomFigureSlotAndClear(figures);

  PktInfoRoomThemeSlotDetail detail;
  detail.themeSlot_.slotNum_ = 2;
  detail.themeSlot_.tableID_ = 1;
  for (const uint32_t figure : {20, 21}) {
    detail.figureSlot_.infos_.emplace_back().themeSlotNum_ = 2;
    detail.figureSlot_.infos_.back().tableID_ = figure;
  }
  store().SetPktInfoRoomThemeSlotDetail(detail);
  // Room 2 is removed and added again at the end, which is why it comes after 3. Its old figure
  // gives way to 20 and 21, while the figures of rooms 1 and 3 stay.
  EXPECT_EQ(fields(store().RoomThemeSlotList, &RoomThemeSlotData::SlotNum), (Ids{1, 3, 2}));
  EXPECT_EQ(fields(store().RoomThemeFigureSlotList, &RoomThemeFigureSlotData::TableID), (Ids{1, 3, 20, 21}));
  EXPECT_TRUE(store().RoomThemeFigureDetailInfo);
}

TEST_F(Appliers, sortRoomPurchasesByKind) {
  PktInfoRoomPurchase owned;
  uint32_t id = 1;
  for (const eREWARDTYPE type : {eREWARDTYPE::ROOMTHEME, eREWARDTYPE::ROOMFUNC, eREWARDTYPE::ROOMACTION,
                                 eREWARDTYPE::ROOMFIGURE, eREWARDTYPE::USERMARK}) {
    owned.infos_.emplace_back().type_ = type;
    owned.infos_.back().tableID_ = id++;
  }
  store().SetPktInfoRoomPurchase(owned);
  // The second pass must leave one id in each list. The user mark isn't a room purchase and is
  // left out.
  store().SetPktInfoRoomPurchase(owned);
  EXPECT_EQ(store().RoomThemaList, Ids{1});
  EXPECT_EQ(store().RoomFuncList, Ids{2});
  EXPECT_EQ(store().RoomActionList, Ids{3});
  EXPECT_EQ(store().RoomFigureList, Ids{4});
  EXPECT_TRUE(store().UserMarkList.empty());
}

TEST_F(Appliers, mergeEventsByTheirKind) {
  row(table->EventSets, 1).EventType = 1;
  row(table->EventSets, 2).EventType = 2;
  row(table->EventSets, 3).EventType = 3;
  const auto apply = [this](uint32_t event, uint8_t step, uint32_t value) {
    PktInfoEventReward change;
    change.infos_.resize(1);
    change.infos_[0].tableID_ = event;
    change.infos_[0].step_ = step;
    change.infos_[0].value_ = value;
    store().UpdatePktEventSetDataList(change);
  };
  // Each event starts at step 1 with the value 10; the calls below differ in what the event's type
  // makes of them.
  for (const uint32_t event : {1, 2, 3}) apply(event, 1, 10);
  apply(1, 2, 20);
  apply(2, 1, 20);
  apply(3, 2, 20);
  apply(3, 1, 30);
  // Type 1 keeps one record and overwrites it, ending at step 2 with 20. Type 2 keeps what it had,
  // so the 20 is ignored. Type 3 keeps a record for each step: step 2 is added with 20, and step 1
  // is then updated to 30.
  EXPECT_EQ(fields(store().EventSetDataList, &EventSetData::TableID), (Ids{1, 2, 3, 3}));
  EXPECT_EQ(fields(store().EventSetDataList, &EventSetData::RewardStep), (Ids{2, 1, 1, 2}));
  EXPECT_EQ(fields(store().EventSetDataList, &EventSetData::Count), (Ids{20, 10, 30, 20}));
}

TEST_F(Appliers, neverLowerWhatAnAchievementReached) {
  const auto apply = [this](uint8_t step, uint32_t value) {
    PktInfoAchieve change;
    change.infos_.resize(1);
    change.infos_[0].groupID_ = 4;
    change.infos_[0].nowStep_ = step;
    change.infos_[0].condiVal_ = value;
    store().ApplyPktInfoAchieve(change);
  };
  apply(1, 50);
  apply(2, 20);
  ASSERT_EQ(store().AchieveList.size(), 1u);
  // The step follows the packet, but the value stays at the higher 50 although the packet says 20.
  EXPECT_EQ(store().AchieveList[0]->GroupOrder, 2);
  EXPECT_EQ(store().AchieveList[0]->Value, 50);
}

TEST_F(Appliers, rankUsersByTheirPlace) {
  PktInfoTimeAtkRankStageList rankings;
  rankings.infos_.resize(1);
  rankings.infos_[0].header_.stageID_ = 6;
  // The middle user keeps the uuid 0 and counts as an empty place. It is skipped without moving
  // the others up, so the third user still ranks 3.
  rankings.infos_[0].infos_.resize(3);
  rankings.infos_[0].infos_[0].uuid_ = 100;
  rankings.infos_[0].infos_[2].uuid_ = 300;
  for (int i = 0; i < 2; ++i) store().ApplyPktInfoTimeAtkRankStageList(rankings);
  ASSERT_EQ(store().TimeAttackRankList.size(), 1u);
  EXPECT_EQ(fields(store().TimeAttackRankList[0]->RankUserList, &TimeAttackRankUserData::Rank), (Ids{1, 3}));
}

TEST_F(Appliers, keepPassMissionsOfTheTable) {
  PktInfoMission::Pass missions;
  missions.infos_.resize(2);
  missions.infos_[0].missionID_ = 8;
  missions.infos_[0].value_ = 12;
  missions.infos_[1].missionID_ = 99;
  row(table->PassMissions, 8).PassID = row(table->PassMissions, 9).PassID = 1;
  store().UpdatePktPassMissionData(missions);
  EXPECT_TRUE(store().PassMissionData.empty()) << "without a pass";

  PktInfoPass pass;
  pass.infos_.resize(1);
  pass.infos_[0].tid_ = 1;
  for (int i = 0; i < 2; ++i) store().SetPktPassSetData(pass);
  EXPECT_EQ(store().UserData->PassSetDataList.size(), 1u);
  store().UpdatePktPassMissionData(missions);
  // The list is built from the table rows of the held pass, not from the packet: mission 9 appears
  // though the packet lacks it, and 99 is dropped for want of a row.
  EXPECT_EQ(fields(store().PassMissionData, &PassMissionData::PassMissionID), (Ids{8, 9}));
  EXPECT_EQ(store().PassMissionData[0]->PassMissionValue, 12);

  PktInfoTIDList ended;
  // Mission 50 isn't held, and ending it changes nothing.
  ended.tids_ = {8, 50};
  store().EndPktPassMissions(ended);
  EXPECT_EQ(fields(store().PassMissionData, &PassMissionData::PassMissionID), Ids{9});
}

TEST_F(Appliers, prolongThePassThatTheStoreSold) {
  row(table->PassSets, 1).PassStoreID = 30;
  row(table->PassSets, 1).EndTime = "2030070112";
  row(table->Stores, 30).ProductType = toNumber(eREWARDTYPE::PASS);
  row(table->Stores, 31).ProductType = toNumber(eREWARDTYPE::ITEM);
  PktInfoPass pass;
  pass.infos_.resize(1);
  pass.infos_[0].tid_ = 1;
  store().SetPktPassSetData(pass);
  // Store entry 31 sells an item, so the pass must stay without an end.
  store().ApplyItemWithStoreID(31);
  EXPECT_TRUE(store().UserData->PassSetDataList[0]->PassBuyEndTime.isNone());
  store().ApplyItemWithStoreID(30);
  // The table's end is written as year, month, day and hour. Hour 12 comes out as 13:59:59.
  EXPECT_EQ(store().UserData->PassSetDataList[0]->PassBuyEndTime, DateTime(2030, 7, 1, 13, 59, 59));
}

// Packages of one kind are sorted by their end at the login, and again when one that is held changes.
TEST_F(Appliers, orderPackagesByTheirEnd) {
  for (const int32_t id : {1, 2, 3}) row(table->UnexpectedPackages, id).UnexpectedType = 5;
  const auto package = [](uint32_t id, uint64_t hour) {
    PktInfoUnexpectedPackage::Piece piece;
    piece.tableID_ = id;
    // The time is one decimal number, yyyyMMddHHmmssfff, so an hour is worth 10'000'000. Hour 20
    // gives 20300601'200000'000.
    piece.endTime_.time_ = 20300601'000000'000 + hour * 10'000'000;
    return piece;
  };
  PktInfoUnexpectedPackage packages;
  packages.infos_ = {package(1, 20), package(2, 10), package(999, 1)};
  store().SetPktInfoUnexpectedPackage(packages);
  const auto& held = store().UnexpectedPackageDataDict[5];
  // Package 2 ends at 10 and so comes before package 1, which ends at 20. Package 999 has no table
  // row and is dropped.
  EXPECT_EQ(fields(held, &UnexpectedPackageData::TableId), (Ids{2, 1}));
  EXPECT_FALSE(held[0]->IsAdd);

  packages.infos_ = {package(3, 5)};
  store().AddPktUnexpectedPackage(packages);
  // A new package goes to the end of the list even though it ends first, at 5. The reference taken
  // above is still read here, so the store has to change this list in place.
  EXPECT_EQ(fields(held, &UnexpectedPackageData::TableId), (Ids{2, 1, 3}));
  EXPECT_TRUE(held[2]->IsAdd);
  packages.infos_ = {package(1, 1)};
  store().AddPktUnexpectedPackage(packages);
  // Package 1 is held already, so it takes the new end and the list is sorted again: ends at 1, 5
  // and 10.
  EXPECT_EQ(fields(held, &UnexpectedPackageData::TableId), (Ids{1, 3, 2}));
}

TEST_F(Appliers, knowThemesAndFormationsByTheirFlags) {
  PktInfoLobbyTheme themes;
  themes.flags_ = {uint64_t{1} << 39, 1};
  store().SetPktLobbyTheme(themes);
  store().SetPktLobbyTheme({});
  store().SetPktLobbyTheme(themes);
  // An id is 64 times the word's index plus the bit plus one: bit 39 of the first word is 40, and
  // bit 0 of the second is 65.
  EXPECT_EQ(store().UserLobbyThemeList, (Ids{40, 65}));

  PktInfoCardFormaFavi favourites;
  favourites.flags_ = {2, 0, 0, 1};
  for (int i = 0; i < 2; ++i) store().SetCardFormationFavor(favourites);
  // The same numbering applies: the value 2 sets bit 1, which is id 2, and bit 0 of the fourth
  // word is 3 * 64 + 1 = 193.
  EXPECT_EQ(store().CardFormationFavorList, (Ids{2, 193}));
}
