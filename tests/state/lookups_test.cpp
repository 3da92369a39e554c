/*
 * Checks how the account finds its records: by table id or unique id, by who uses something, and
 * by what is on offer. The tests fill the store's lists by hand, without a login, and then ask. A
 * question without an answer gives null, -1, 0 or false, depending on the method. The index is
 * compared with a plain search under random changes, and the last test checks that records and
 * their table rows outlive the lists they came from.
 */
#include <random>

#include "state/KeyIndex.h"
#include "state/times.h"
#include "support/account.h"

class Lookups : public AccountTest {};

// What an index finds is what a walk through the list would find, however the list changes.
TEST_F(Lookups, findTheSameAsASearch) {
  // With a fixed seed the same changes come in each run, so a failure can be repeated. The
  // remainder is used because the results of the standard distributions differ between libraries.
  std::mt19937 random(7);
  // end must not be 0, which is why items are only erased while the list isn't empty.
  const auto below = [&](size_t end) { return static_cast<int32_t>(random() % end); };
  KeyIndex<ItemData, &ItemData::TableID> index;
  SharedList<ItemData> items;
  const auto check = [&](int32_t questions) {
    for (int32_t i = 0; i < questions; ++i) {
      // Only 40 ids for many records: some occur several times, where the first must be found, and
      // others not at all.
      const int32_t id = below(40);
      ASSERT_EQ(index.find(items, id), firstOf(items, &ItemData::TableID, id)) << id;
    }
  };
  // ASSERT_EQ leaves only the lambda it stands in, so the loop has to ask for itself whether
  // something failed.
  for (int32_t change = 0; change < 3000 && !HasFatalFailure(); ++change) {
    switch (below(8)) {
      // Clearing goes straight on to adding, without a question in between. The list may so reach
      // its former length with entirely different records.
      case 0: items.clear(); [[fallthrough]];
      case 1:
      case 2:
      case 3:
      case 4: {
        for (int32_t added = below(6); added > 0; --added) {
          const auto& item = items.emplace_back(std::make_shared<ItemData>());
          // The id changes right after this question while the list stays as it is, so the index
          // can't rely on the list's length alone.
          check(below(2));  // while the new record has no id yet
          item->TableID = below(40);
        }
        break;
      }
      default:
        // Takes up to two records from anywhere, which moves the ones behind them to other
        // positions.
        for (int32_t lost = below(3); lost > 0 && !items.empty(); --lost)
          items.erase(items.begin() + below(items.size()));
    }
    check(below(20));
  }
}

TEST_F(Lookups, tellTableIdsFromUniqueIds) {
  store().ItemList = {std::make_shared<ItemData>(200, 5), std::make_shared<ItemData>(5, 7),
                      std::make_shared<ItemData>(201, 5)};
  store().ItemList[0]->Count = 3;
  store().ItemList[2]->Count = 4;
  // The type of the number chooses the overload: as int32_t, 5 is a table id and finds the first
  // of two stacks; as int64_t it is a unique id and finds the second item.
  EXPECT_EQ(store().GetItemData(int32_t{5}), store().ItemList[0]);
  EXPECT_EQ(store().GetItemData(int64_t{5}), store().ItemList[1]);
  // Adds up the stacks of the same id: 3 + 4.
  EXPECT_EQ(store().GetItemIDCount(5), 7);
  EXPECT_EQ(store().GetItemIDCount(6), 0);
}

TEST_F(Lookups, listTheMainCharacterFirst) {
  for (const int32_t id : {3, 999, 5}) {
    store().CharList.push_back(std::make_shared<CharData>());
    store().CharList.back()->Init(id * 10, id);
  }
  const auto order = [&] {
    SharedList<CharData> list;
    store().GetCharList(list);
    std::vector<int64_t> uids;
    for (const auto& character : list) uids.push_back(character->CUID);
    return uids;
  };
  // No character has the main uid yet, so the order is that of the list.
  EXPECT_EQ(order(), (std::vector<int64_t>{30, 9990, 50}));
  store().UserData->MainCharUID = 50;
  EXPECT_EQ(order(), (std::vector<int64_t>{50, 30, 9990}));
  std::vector<const GameTable::Character::Param*> rows;
  store().GetCharListTableData(rows);
  // The character 999 has no row and is left out here, although the list above includes it.
  EXPECT_EQ(rows, (std::vector{table->FindCharacter(5), table->FindCharacter(3)}));
  EXPECT_EQ(store().GetCharDataByTableID(999), nullptr);
  // The position in CharList, not in the order shown, where 50 comes first.
  EXPECT_EQ(store().GetCharDataIdx(50), 2);
  EXPECT_EQ(store().GetCharDataIdx(51), -1);
  EXPECT_EQ(store().GetCharDataTableID(9990), 999);
  EXPECT_EQ(store().GetCharDataTableID(51), -1);
}

TEST_F(Lookups, sayWhoHasSomething) {
  auto& characters = store().CharList;
  for (int64_t uid = 1; uid <= 2; ++uid) {
    characters.push_back(std::make_shared<CharData>());
    characters.back()->Init(uid, 1);
  }
  // A weapon counts as worn in either hand and a card in any slot, so the second weapon and the
  // last card slot are used.
  characters[0]->EquipWeaponUID = 11;
  characters[1]->EquipWeapon2UID = 12;
  characters[1]->EquipCard[2] = 21;
  EXPECT_EQ(store().GetEquipWeaponCharData(11), characters[0]);
  EXPECT_EQ(store().GetEquipWeaponCharData(12), characters[1]);
  EXPECT_EQ(store().GetEquiCardCharData(21), characters[1]);
  EXPECT_EQ(store().GetEquiCardCharData(22), nullptr);

  store().WeaponList = {std::make_shared<WeaponData>(11, 1), std::make_shared<WeaponData>(12, 1)};
  store().WeaponList[1]->SlotGemUID[3] = 31;
  EXPECT_EQ(store().GetEquipGemWeaponData(31), store().WeaponList[1]);
  EXPECT_EQ(store().GetEquipGemWeaponData(32), nullptr);

  // Selete holds a bare number, and the effect decides whether it means a character or a weapon.
  // Facility 4 with number 7 trains character 7, weapon 7 or neither. The card counts with each
  // effect.
  const struct {
    const char* effect;
    bool trainsCharacter, trainsWeapon;
  } facilities[] = {{"FAC_CHAR_EXP", true, false},
                    {"FAC_CHAR_SP", true, false},
                    {"FAC_WEAPON_EXP", false, true},
                    {"FAC_ITEM_COMBINE", false, false}};
  for (const auto& [effect, trainsCharacter, trainsWeapon] : facilities) {
    row(table->Facilitys, 4).EffectType = effect;
    const auto facility = std::make_shared<FacilityData>(4, 1, DateTime(), 1);
    facility->Selete = 7;
    facility->EquipCardUID = 8;
    store().FacilityList = {facility};
    EXPECT_EQ(store().GetEquipCharFacilityData(7), trainsCharacter ? facility : nullptr) << effect;
    EXPECT_EQ(store().GetEquipWeaponFacilityData(7), trainsWeapon ? facility : nullptr) << effect;
    EXPECT_EQ(store().GetEquiCardFacilityData(8), facility) << effect;
  }

  store().BadgeList = {std::make_shared<BadgeData>()};
  store().BadgeList[0]->BadgeUID = 41;
  EXPECT_EQ(store().GetBadgeData(41), store().BadgeList[0]);
  // Owning a badge isn't enough; its PosKind has to name a place.
  EXPECT_EQ(store().GetEquipBadgeData(41), nullptr) << "placed nowhere";
  store().BadgeList[0]->PosKind = toNumber(eContentsPosKind::ARENA);
  EXPECT_EQ(store().GetEquipBadgeData(41), store().BadgeList[0]);
}

TEST_F(Lookups, knowNothingAsOwnedAsZero) {
  // The lists contain a 0, yet asking for 0 must give false, because it stands for nothing.
  store().CostumeList = store().RoomThemaList = {0, 5};
  EXPECT_TRUE(store().HasCostume(5));
  EXPECT_FALSE(store().HasCostume(6));
  EXPECT_FALSE(store().HasCostume(0));
  EXPECT_TRUE(store().IsRoomThema(5));
  EXPECT_FALSE(store().IsRoomThema(0));
}

TEST_F(Lookups, copyARoomForEditing) {
  for (const int32_t slot : {1, 2}) {
    store().RoomThemeSlotList.push_back(std::make_shared<RoomThemeSlotData>(slot, 10 + slot));
    store().RoomThemeFigureSlotList.push_back(std::make_shared<RoomThemeFigureSlotData>(20 + slot));
    store().RoomThemeFigureSlotList.back()->RoomThemeSlotNum = slot;
  }
  EXPECT_TRUE(store().IsPlacementFigureInRoomTheme(2, 22));
  // Room and figure must match together: figure 22 exists, but stands in room 2.
  EXPECT_FALSE(store().IsPlacementFigureInRoomTheme(1, 22));

  const auto& figures = store().UseRoomThemeFigureList;
  store().UserData->RoomThemeSlot = 2;
  // Makes working copies of the chosen room and its figures. The pointers differ from the
  // originals, so editing doesn't change the saved room.
  store().UseRoomDataCopySelRoomSlot();
  EXPECT_EQ(store().UseRoomThemeData->TableID, 12);
  EXPECT_NE(store().UseRoomThemeData, store().RoomThemeSlotList[1]);
  ASSERT_EQ(figures.size(), 1u);
  EXPECT_EQ(figures[0]->TableID, 22);
  EXPECT_NE(figures[0], store().RoomThemeFigureSlotList[1]);

  store().UserData->RoomThemeSlot = 3;
  // For an unknown slot the method leaves the working copy as it was.
  store().UseRoomDataCopySelRoomSlot();
  EXPECT_EQ(figures.size(), 1u) << "there is no such room";
  // Another theme starts without figures, since those belonged to the room before.
  store().UseRoomDataMoveRoom(9);
  EXPECT_EQ(store().UseRoomThemeData->TableData, table->FindRoomTheme(9));
  EXPECT_TRUE(figures.empty());
  store().UseRoomDataClear();
  EXPECT_EQ(store().UseRoomThemeData->SlotNum, -1);
}

TEST_F(Lookups, offerOnePackageOfEachKind) {
  const DateTime now = GameSupport::GetCurrentServerTime();
  const auto package = [&](int32_t id, int32_t hoursLeft, bool isBought = false) {
    auto offer = std::make_shared<UnexpectedPackageData>();
    offer->TableId = id;
    offer->EndTime = now.addHours(hoursLeft);
    offer->IsPurchase = isBought;
    return offer;
  };
  store().UnexpectedPackageDataDict = {
      {1, {package(1, -1), package(2, 1, true), package(3, 9), package(4, 5)}},  // in no order
      {2, {package(5, 0), package(6, 2, true)}},
      {3, {package(7, 3)}},
  };
  std::vector<int32_t> offered;
  for (const auto& offer : store().GetUnexpectedPackageFirstByType()) offered.push_back(offer->TableId);
  // 7 has 3 hours left and 4 has 5, so the sooner end comes first.
  EXPECT_EQ(offered, (std::vector{7, 4}));
}

// A screen may go on showing what was sold, while the account and the tables are replaced under it.
TEST_F(Lookups, leaveRecordsToWhoeverHoldsThem) {
  row(table->Weapons, 5).Grade = 4;
  row(table->CharacterSkillPassives, 6).Value1 = 8;
  store().WeaponList = {std::make_shared<WeaponData>(1, 5)};
  store().CharList = {std::make_shared<CharData>()};
  store().CharList[0]->PassvieList = {std::make_shared<PassiveData>(6, 1)};
  // From here weapon and skill share ownership with the account. Once the lists are emptied, these
  // two are the only holders.
  const auto weapon = store().GetWeaponData(1);
  const auto skill = store().CharList[0]->PassvieList[0];

  removeFirst(store().WeaponList, &WeaponData::WeaponUID, 1);
  store().CharList.clear();
  // After this neither the fixture nor the store holds the old tables, so the rows read below live
  // only through the records.
  table.reset();
  store().LoadTable();
  EXPECT_EQ(store().GetWeaponData(1), nullptr);
  EXPECT_EQ(weapon->TableData->Grade, 4);
  EXPECT_EQ(skill->GetValue1(), 8);
}
