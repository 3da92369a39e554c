// What heroes like to get, what that is worth, and how far their favour rises.

#include "rules/favour.h"

#include "support/rules.h"

using namespace GameSupport;

namespace {

constexpr int32_t kCurve = 1004, kBook = 31, kMug = 32, kStone = 33;

class Favour : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    for (const int32_t gift : {kBook, kMug, kStone}) {
      auto& item = row(table->Items, gift);
      item.SubType = toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
      item.Value = 10;
    }
    auto& likes = row(table->Characters, 7);
    // Blanks around a number are ignored. The empty entry, the x and an id without an item row are
    // dropped, which leaves 31.
    likes.PreferenceStep1 = " 31 ,, x,987654";
    // 31 is on both lists, to show which of them wins.
    likes.PreferenceStep2 = "32, 31";
    hero = addChar(1, 7);
    // The numbers are total experience, counted from level 0: level 1 begins at 100, level 2 at
    // 250, and -1 marks the level without an end.
    addCurve(kCurve, 0, {100, 250, -1});
  }
  static ItemData gift(int32_t id, int32_t count) {
    ItemData item(1000 + id, id);
    item.Count = count;
    return item;
  }
  // Built anew for each use, so that it sees the hero's favour as the test has just set it.
  GiftChoice choice() { return {hero, GiftTaste::Of(*hero->TableData), FavourCurve(kCurve)}; }

  Shared<CharData> hero;
};

TEST_F(Favour, RisesMoreByWhatTheHeroLikes) {
  const GiftTaste taste = GiftTaste::Of(*hero->TableData);
  EXPECT_EQ(taste.step1.size(), 1u) << "what is no item is skipped";
  // The first list makes a gift worth 2.5 times its value, the second 1.5 times.
  EXPECT_EQ(taste.ValueOf(gift(kBook, 1)), 25) << "the first list counts";
  EXPECT_EQ(taste.ValueOf(gift(kMug, 1)), 15);
  EXPECT_EQ(taste.ValueOf(gift(kStone, 1)), 10);
  // Halves are rounded up: 3 * 2.5 = 7.5 becomes 8 and 3 * 1.5 = 4.5 becomes 5.
  row(table->Items, kBook).Value = row(table->Items, kMug).Value = 3;
  EXPECT_EQ(taste.ValueOf(gift(kBook, 1)), 8);
  EXPECT_EQ(taste.ValueOf(gift(kMug, 1)), 5);
}

TEST_F(Favour, ClimbsItsCurve) {
  const FavourCurve curve(kCurve);
  EXPECT_EQ(curve.LevelAt(0, 99), 0);
  EXPECT_EQ(curve.LevelAt(0, 9999), 2) << "the last level has no end";
  EXPECT_FLOAT_EQ(curve.Share(0, 25), 0.25f);
  // The share is that of the level alone: (160 - 100) / (250 - 100) = 0.4.
  EXPECT_FLOAT_EQ(curve.Share(1, 160), 0.4f);
  EXPECT_EQ(curve.Share(2, 300), 1);
  EXPECT_EQ(curve.Share(9, 300), 1) << "an unknown level";
  EXPECT_TRUE(FavourCurve(987654).IsTop(0));
}

TEST_F(Favour, TakesAsManyGiftsAsThereAreAndAsMakeSense) {
  GiftChoice few = choice();
  EXPECT_FALSE(few.Add(gift(kStone, 0), 1)) << "there is none";
  EXPECT_TRUE(few.Add(gift(kStone, 1), 1));
  // Each call gets a new ItemData, so the choice has to know the gift by its ids and count what it
  // took.
  EXPECT_FALSE(few.Add(gift(kStone, 1), 1));
  EXPECT_TRUE(few.Add(gift(kMug, 9), 1));
  EXPECT_TRUE(few.Add(gift(kBook, 9), 1));
  EXPECT_EQ(few.Value(), 50);
  EXPECT_EQ(few.Best()->TableID, kBook);

  const auto add = [this](int32_t id) {
    GiftChoice many = choice();
    // Ends when a gift is refused. With 99 held, the stock isn't what stops it.
    while (many.Add(gift(id, 99), 1)) {
    }
    return many.Count();
  };
  EXPECT_EQ(add(kStone), 5) << "what it takes a day";
  // 30 are missing up to 250. One book makes 245, the second 270, and a third would be wasted.
  hero->FavorExp = 220;
  EXPECT_EQ(add(kBook), 2) << "enough for the last level";
  hero->FavorLevel = 2;
  EXPECT_EQ(add(kBook), 0);
}

}  // namespace
