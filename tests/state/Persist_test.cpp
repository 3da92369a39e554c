/*
 * Checks how records go to the settings store and come back. A record names its fields once, in
 * Persist, and both SaveData and LoadData run through that method, with the record's number
 * completing each key. Fields whose key is missing or unreadable are reset to nothing, whatever
 * they held before, except those declared through kept.
 */
#include "state/Persist.h"

#include "support/game_fixture.h"

namespace {

struct Everything : Persistent<Everything> {
  void Persist(Saved& saved, int32_t n) {
    saved("Number_", n, number);
    saved("Id_", n, id);
    saved("Flags_", n, flags);
    saved("On_", n, on);
    saved("Time_", n, time);
    saved("Text_", n, text);
    saved("Bytes_", n, bytes);
    saved.kept("Kept_", n, kept);
  }
  // The defaults differ from zero on purpose, so a field that a load resets can be told from one
  // that it never touched.
  int32_t number = 5;
  int64_t id = 5;
  uint32_t flags = 5;
  bool on = true;
  DateTime time{2030, 1, 1};
  std::string text = "old";
  Block bytes;
  int32_t kept = 5;
};

struct Shelf : Persistent<Shelf> {
  void Persist(Saved& saved) { saved.list("Shelf_Count", things); }
  SharedList<Everything> things;
};

class SavedRecords : public GameTest {
 protected:
  static Everything loaded(int32_t n) {
    Everything record;
    record.LoadData(n);
    return record;
  }
  static void expectNothing(const Everything& record) {
    EXPECT_EQ(record.number, 0);
    EXPECT_EQ(record.id, 0);
    EXPECT_FALSE(record.on);
    EXPECT_TRUE(record.time.isNone());
    // ASSERT leaves this function if the block is null, before the next line would dereference it.
    ASSERT_TRUE(record.bytes);
    EXPECT_TRUE(record.bytes->empty());
  }
};

TEST_F(SavedRecords, comeBackAsFarAsTheStoreGoes) {
  Everything record;
  record.number = -7;
  // The low 32 bits, 0xFFFFFFFE, are read back as a signed number, hence -2; the 9 in the high
  // half is lost.
  record.id = (int64_t{9} << 32) | 0xFFFFFFFE;
  record.flags = 0x80000001;
  record.time = DateTime(2031, 2, 3, 4, 5, 6, 789);
  record.text = "Fenwye, さくら";
  record.bytes = std::make_shared<std::vector<uint8_t>>(std::vector<uint8_t>{0, 255, 10});
  record.SaveData(12);
  EXPECT_EQ(settings::getText("On_12"), "True");
  // Bytes are stored as Base64: 00 FF 0A becomes AP8K.
  EXPECT_EQ(settings::getText("Bytes_12"), "AP8K");

  const Everything copy = loaded(12);
  EXPECT_EQ(copy.number, -7);
  EXPECT_EQ(copy.id, -2) << "only the low half is kept";
  EXPECT_EQ(copy.flags, 0x80000001);
  EXPECT_TRUE(copy.on);
  // The 789 milliseconds don't survive, as times are stored in whole seconds.
  EXPECT_EQ(copy.time, DateTime(2031, 2, 3, 4, 5, 6));
  EXPECT_EQ(copy.text, record.text);
  EXPECT_EQ(*copy.bytes, *record.bytes);
}

TEST_F(SavedRecords, areNothingWhereTheyAreMissingOrDamaged) {
  expectNothing(loaded(1));
  EXPECT_EQ(loaded(1).text, "");
  EXPECT_EQ(loaded(1).kept, 5);

  // The 99 at the end must not be picked up as a number. Text_2 is damaged in another way, by
  // holding an integer where text is expected.
  for (const char* key : {"Number_2", "Id_2", "On_2", "Time_2", "Bytes_2"}) settings::setText(key, "%$ 99");
  settings::setInt("Text_2", 4);
  expectNothing(loaded(2));
  EXPECT_EQ(loaded(2).text, "");
}

TEST_F(SavedRecords, areAsManyAsWereSavedWhateverTheirNumberSays) {
  Shelf shelf;
  for (int32_t i = 0; i < 3; ++i) shelf.things.emplace_back(std::make_shared<Everything>())->number = i;
  shelf.SaveData();
  // A length that is too small cuts the list, a negative one counts as zero, and a huge one ends
  // at the last saved record instead of creating two billion. The huge one comes last so that the
  // list holds three again for the check below.
  for (const auto& [length, count] : {std::pair(3, 3), {2, 2}, {0, 0}, {-5, 0}, {2'000'000'000, 3}}) {
    settings::setInt("Shelf_Count", length);
    shelf.LoadData();
    EXPECT_EQ(std::ssize(shelf.things), count) << length;
  }
  EXPECT_EQ(shelf.things[2]->number, 2);
}

}  // namespace
