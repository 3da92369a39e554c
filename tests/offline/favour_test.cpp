// Presents for heroes, without a network.

#include "net/records/reward_answers.h"
#include "support/offline.h"

namespace {

constexpr int32_t kGift = 31, kBoost = 11;

class Presents : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    auto& item = row(table->Items, kGift);
    item.SubType = toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
    item.Value = 100;
    row(table->Items, 32);
    // The curve holds totals: 150 for the first level, 300 for the second, and -1 closes it. One
    // present is worth 100, so four make 400 and pass both.
    addCurve(1004, 0, {150, 300, -1});
    auto levels = table->LevelUps.rows();
    // Counted from the end, these are the 300 row and the -1 row, which works as long as the
    // curve's rows stand last in the table.
    levels[levels.size() - 2].Value1 = 1040;
    levels[levels.size() - 1].Value1 = 1041;
    table->LevelUps.fill(std::move(levels));
    addProduct(1040, eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::GOLD), 500);
    addProduct(1041, eREWARDTYPE::ITEM, 32, 2);
    row(table->Buffs, kBoost).Type = "Buff_MaxAP";
    auto& likes = row(table->Characters, 7);
    likes.PreferenceLevelGroup = 1004;
    likes.PreferenceBuff = kBoost;
    hero = addChar(1, 7);
    hold(kGift, 20);
  }
  // Needs the item in the bag, even for a refusal, because its UID comes from the held stack. The
  // callback captures locals by reference and must run before this returns; an answer of -1 means
  // that it didn't. Clearing record keeps an earlier answer from passing for this one.
  int32_t give(int32_t count, int32_t item = kGift) {
    const auto present = std::make_shared<ItemData>(store().GetItemData(item)->ItemUID, item);
    present->Count = count;
    int32_t answer = -1;
    record = nullptr;
    server().Proc_GivePresentChar(1, {present}, OnReceiveCallBack::unowned([&](int32_t result, auto sent) {
                                    answer = result;
                                    record = std::dynamic_pointer_cast<PktInfoGivePresentCharAck>(sent);
                                  }));
    return answer;
  }
  size_t boosts() { return store().UserBuffEffectData->BuffEffectDataList.size(); }

  Shared<CharData> hero;
  std::shared_ptr<PktInfoGivePresentCharAck> record;
};

TEST_F(Presents, RaiseFavourAndBringRewards) {
  EXPECT_EQ(give(1), 0);
  ASSERT_TRUE(record);
  EXPECT_EQ(record->expLv_.exp_, 100u);
  EXPECT_EQ(gains(), "");

  EXPECT_EQ(give(3), 0);
  EXPECT_EQ(hero->FavorLevel, 2);
  EXPECT_EQ(hero->FavorPreCnt, 1);
  EXPECT_EQ(store().GetItemIDCount(kGift), 16);
  EXPECT_EQ(gold(), 10'500);
  EXPECT_EQ(store().GetItemIDCount(32), 2) << "of both levels";
  EXPECT_EQ(boosts(), 1u);
  EXPECT_EQ(give(1), 1) << "it can't rise any more";

  restart();
  // Looked up anew, so that the values compared are those in the store after the restart.
  const auto again = store().CharList.front();
  EXPECT_EQ(again->FavorExp, 400);
  EXPECT_EQ(again->FavorLevel, 2);
  EXPECT_EQ(again->FavorPreCnt, 1);
  EXPECT_EQ(boosts(), 1u);
}

TEST_F(Presents, AreRefusedWithoutAnyLoss) {
  hold(32, 5);
  // Twenty are held, so six isn't refused for want of stock: one call has its own upper bound.
  for (const int32_t count : {0, -1, 6}) EXPECT_EQ(give(count), 1) << count;
  EXPECT_EQ(give(1, 32), 1) << "no present at all";
  EXPECT_EQ(store().GetItemIDCount(kGift), 20);
  EXPECT_EQ(hero->FavorExp, 0);
  EXPECT_FALSE(record);
}

}  // namespace
