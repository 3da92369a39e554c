/*
 * Covers the rooms and the figures in them, from the packet through copying to saving and loading.
 * A room's functions come from the table rows of its theme, and the packet only brings one bit for
 * each. Slots in the settings are reused, so several tests save over an older record and check
 * that nothing of it remains.
 */
#include "engine/store/settings.h"
#include "support/account.h"

class Rooms : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    // The IDs leave out 22, so a bit counted by ID would differ from one counted by position.
    for (const int32_t function : {20, 21, 23}) row(table->RoomFuncs, function).RoomTheme = 4;
  }
  static PktInfoRoomThemeSlot::Piece room(uint32_t theme, uint64_t functions,
                                          std::vector<uint8_t> lights = {}) {
    PktInfoRoomThemeSlot::Piece piece;
    piece.slotNum_ = 6;
    piece.tableID_ = theme;
    piece.funcStateFlag_ = functions;
    piece.data_.stm_ = std::move(lights);
    return piece;
  }
  static std::string functionsOf(const RoomThemeSlotData& room) {
    std::string text;
    for (const auto& function : room.RoomThemeFuncList)
      text += fillIn("{0}{1} ", function->TableID, function->On ? "+" : "-");
    return text;
  }
};

TEST_F(Rooms, switchTheirFunctionsByTheOrderOfTheTable) {
  RoomThemeSlotData data;
  // Bit 0 is for 20, bit 1 for 21 and bit 2 for 23; the two higher bits have no function and are
  // ignored.
  data.SetPktData(room(4, 0b11101));
  EXPECT_EQ(functionsOf(data), "20+ 21- 23+ ");
  // No function belongs to theme 5, and those of the former theme must go.
  data.SetPktData(room(5, 0b111));
  EXPECT_EQ(functionsOf(data), "");
}

TEST_F(Rooms, areCopiedForWhoeverEditsThem) {
  RoomThemeSlotData data;
  data.SetPktData(room(4, 0b001, {1, 2}));
  const auto copy = data.DeepCopy();
  // Compares pointers: the copy shares the lights, while its functions are objects of its own.
  EXPECT_EQ(copy->ArrLightInfo, data.ArrLightInfo);
  EXPECT_EQ(copy->TableData, table->FindRoomTheme(4));
  copy->RoomThemeFuncList[0]->On = false;
  EXPECT_EQ(functionsOf(data), "20+ 21- 23- ");
  data.Init();
  EXPECT_EQ(data.TableID, -1);
  EXPECT_EQ(copy->TableID, 4);
}

TEST_F(Rooms, areSavedEachWithItsOwnLightsAndFunctions) {
  RoomThemeSlotData lit, dark;
  lit.SetPktData(room(4, 0b010, {1, 2, 3}));
  dark.SetPktData(room(4, 0b101));
  // Starts from a fresh record each time, so a value that was not loaded cannot be left over from
  // an earlier call.
  const auto reloaded = [](int32_t n) {
    RoomThemeSlotData data;
    data.LoadData(n);
    return data;
  };
  lit.SaveData(0);
  dark.SaveData(1);
  EXPECT_EQ(functionsOf(reloaded(0)), "20- 21+ 23- ");
  EXPECT_EQ(functionsOf(reloaded(1)), "20+ 21- 23+ ");
  EXPECT_EQ(*reloaded(0).ArrLightInfo, *lit.ArrLightInfo);
  EXPECT_EQ(reloaded(1).ArrLightInfo, nullptr);
  EXPECT_EQ(reloaded(1).RoomThemeFuncList[2]->TableData, table->FindRoomFunc(23));

  dark.SaveData(0);  // the first room was given up
  EXPECT_EQ(reloaded(0).ArrLightInfo, nullptr);
  // More functions than were saved; the list still ends after the three real ones.
  settings::setInt("RoomThemeSlotData_RoomThemeFuncListCount_0", 1'000'000'000);
  EXPECT_EQ(functionsOf(reloaded(0)), "20+ 21- 23+ ");
}

TEST_F(Rooms, showFiguresAsTheyWereDressed) {
  row(table->RoomFigures, 7).ContentsIndex = 30;
  row(table->RoomFigures, 8).ContentsIndex = 31;
  row(table->Costumes, 30).SubHairChange = 1;
  PktInfoRoomFigureSlot::Piece piece;
  piece.figureSlotNum_ = 2;
  piece.themeSlotNum_ = 6;
  piece.detail_.stm_ = {9, 8};
  // Figure, flags sent, flags held. Figure 7 wears costume 30, whose hair change flips bit 1: 0
  // becomes 2 and 3 becomes 1. Figure 8 and the unknown 999 keep what was sent.
  for (const auto& [figure, sent, held] : {std::tuple(7, 0, 2), {7, 3, 1}, {8, 3, 3}, {999, 3, 3}}) {
    piece.tableID_ = figure;
    piece.skinStateFlag_ = sent;
    RoomThemeFigureSlotData data;
    data.SetPktData(piece);
    EXPECT_EQ(data.CostumeStateFlag, held) << figure;
    data.SaveData(5);
    RoomThemeFigureSlotData copy;
    copy.LoadData(5);
    EXPECT_EQ(copy.CostumeStateFlag, held);
    EXPECT_EQ(copy.RoomThemeSlotNum, 6);
    EXPECT_EQ(*copy.detailarry, piece.detail_.stm_);
    EXPECT_EQ(copy.DeepCopy()->detailarry, copy.detailarry);
  }
}
