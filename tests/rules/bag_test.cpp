// What the inventory lists, in which order, and what things bring.

#include "rules/bag.h"

#include "rules/thing_sales.h"
#include "support/rules.h"

namespace {

using enum eContentsPosKind;
using GameSupport::BagFilter, GameSupport::BagOrder, GameSupport::ListBag;

// The four weapons are chosen so that grade, level and uid disagree about the order. Row 3 belongs
// to character 9, who isn't in the table, and can't be taken apart.
class Bag : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    account().GameTable = table;
    table->Characters.fill({{.ID = 1}, {.ID = 2}});
    table->Weapons.fill({{.ID = 1,
                          .CharacterID = 1,
                          .Grade = 1,
                          .SellPrice = 100,
                          .SellMPoint = 1,
                          .Decomposition = 5,
                          .Decomposable = 1},
                         {.ID = 2,
                          .CharacterID = 2,
                          .Grade = 2,
                          .SellPrice = 200,
                          .SellMPoint = 2,
                          .Decomposition = 6,
                          .Decomposable = 1},
                         {.ID = 3, .CharacterID = 9, .Grade = 2, .SellPrice = 300, .SellMPoint = 3}});
    // Both groups bring the same product, so their values are added up in one entry: 2 + 3 = 5.
    table->Randoms.fill({{.GroupID = 5, .ProductType = 7, .ProductIndex = 1, .ProductValue = 2},
                         {.GroupID = 6, .ProductType = 7, .ProductIndex = 1, .ProductValue = 3}});
    add(10, 1, 5);
    add(11, 2, 1);
    add(12, 3, 5);
    add(13, 2, 1);
  }
  void add(int64_t uid, int32_t row, int32_t level) {
    auto& weapon = account().WeaponList.emplace_back(std::make_shared<WeaponData>(uid, row));
    weapon->Level = level;
  }
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(Bag, ReversesOnlyWhatItSortsBy) {
  using enum eItemSort;
  // 13 and 11 share row and level, so the newer uid leads in either direction, except for Get
  // upwards. Level upwards likewise keeps 12 before 10. Grade upwards, however, does move 12
  // behind 13 and 11, although all three have grade 2.
  const std::tuple<eItemSort, bool, std::vector<int64_t>> cases[] = {
      {Grade, false, {12, 13, 11, 10}}, {Grade, true, {10, 13, 11, 12}}, {Level, false, {12, 10, 13, 11}},
      {Level, true, {13, 11, 12, 10}},  {Get, false, {13, 12, 11, 10}},  {Get, true, {10, 11, 12, 13}}};
  for (const auto& [key, isUp, uids] : cases)
    EXPECT_EQ(ListBag(WEAPON, {}, {.key = key, .isUp = isUp}), uids) << toNumber(key) << isUp;
}

TEST_F(Bag, ShowsWhatPassesAndWhatIsUsedFirst) {
  auto hero = std::make_shared<CharData>();
  // A weapon that a character wears counts as used and moves to the front, here past all those of
  // higher grade.
  hero->EquipWeaponUID = 10;
  account().CharList = {hero};
  EXPECT_EQ(ListBag(WEAPON, {}, {}), (std::vector<int64_t>{10, 12, 13, 11}));
  const BagOrder order{.usedFirst = false};
  EXPECT_EQ(ListBag(WEAPON, {.grades = 1}, order), (std::vector<int64_t>{10}));
  // The filter is a set of bits, one for each character: 2 means character 2 alone, and 3 means
  // characters 1 and 2.
  EXPECT_EQ(ListBag(WEAPON, {.characters = 2}, order), (std::vector<int64_t>{13, 11}));
  EXPECT_EQ(ListBag(WEAPON, {.characters = 3}, order), (std::vector<int64_t>{13, 11, 10}));  // 12 is nobody's
  EXPECT_EQ(ListBag(WEAPON, {.isNew = true}, order), (std::vector<int64_t>{13, 11}));
}

TEST_F(Bag, TellsWhatThingsBring) {
  // 99 isn't owned and adds nothing: 100 + 200 + 300 = 600.
  const std::vector<int64_t> some{10, 11, 12, 99};
  const GameSupport::SaleValue value = GameSupport::SaleValueOf(WEAPON, some);
  EXPECT_EQ(value.amount, 600);
  EXPECT_EQ(value.supporterPoints, 6);
  const auto parts = GameSupport::PartsOf(WEAPON, some);
  ASSERT_EQ(parts.size(), 1u);
  EXPECT_EQ(parts[0]->Value, 5);
  // Uid 10 was added first, so it is at index 0. Its lock is what forbids the sale.
  account().WeaponList[0]->Lock = true;
  EXPECT_FALSE(GameSupport::CanSell(WEAPON, 10));
  EXPECT_FALSE(GameSupport::CanSell(WEAPON, 99));
  EXPECT_TRUE(GameSupport::CanTakeApart(WEAPON, 11));
  EXPECT_FALSE(GameSupport::CanTakeApart(WEAPON, 12));
}

}  // namespace
