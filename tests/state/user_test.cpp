/*
 * The account's own records are tested here: goods, tutorial progress, lobby places, buffs and
 * what is saved on the device. Most tests change the UserData held by the store, through its
 * methods or a packet, and compare the raw fields afterwards, so the stored layout is checked as
 * well as the getters.
 */
#include "support/account.h"

class User : public AccountTest {
 protected:
  ::UserData& user() { return *store().UserData; }
};

TEST_F(User, countsTenKindsOfGoods) {
  using enum eGOODSTYPE;
  user().SetGoods(COUNT, 5);
  user().AddGoods(KRW, 5);
  EXPECT_EQ(user().GetGoods(COUNT), -1);
  // The -1 that stands for an unknown kind isn't compared with the amount, or -1 >= -5 would make
  // this true.
  EXPECT_FALSE(user().IsGoods(NONE, -5));

  user().HardCash = 30;
  user().SubGoods(GOLD, 50);
  EXPECT_EQ(user().GetGoods(GOLD), -50);
  EXPECT_EQ(user().HardCash, 30);
  // Goods may go below zero, but HardCash stops there: 30 - 50 gives 0, while CASH itself becomes
  // -50.
  user().SubGoods(CASH, 50);
  EXPECT_EQ(user().HardCash, 0);

  PktInfoGoods goods;
  goods.infos_.resize(2);
  goods.infos_[0].type_ = AP;
  goods.infos_[0].value_ = 7;
  // Kind 12 is outside the ten and is passed over. nowHardCash_ doesn't reach HardCash either.
  goods.infos_[1].type_ = static_cast<eGOODSTYPE>(12);
  goods.nowHardCash_ = 99;
  user().SetPktData(goods);
  EXPECT_EQ(user().Goods, (std::array<int64_t, 10>{-50, -50, 0, 0, 7}));
  EXPECT_EQ(user().HardCash, 0);
}

TEST_F(User, keepsTheTutorialInBytesAndBits) {
  user().SetTutorial(11, 3);
  // The state is the low byte and the step the next one: 11 + 3 * 256 = 779.
  EXPECT_EQ(user().TutorialNum, 779);
  EXPECT_EQ(user().GetTutorialState(), 11);
  EXPECT_EQ(user().GetTutorialStep(), 3);
  // Flags wrap at 32, so 33 sets bit 1, which has the value 2. Turning off flag 1 later clears
  // that same bit and leaves bit 31, the sign.
  user().DoOnTutorialFlag(33);
  EXPECT_EQ(user().TutorialFlag, 2);
  user().DoOnTutorialFlag(31);
  EXPECT_TRUE(user().IsOnTutorialFlag(31));
  user().DoOffTutorialFlag(1);
  EXPECT_EQ(user().TutorialFlag, INT32_MIN);
}

TEST_F(User, placesCharactersUpToTheFirstUnknownOne) {
  PktInfoChar character;
  character.cuid_ = character.tableID_ = 1;
  store().SetPktCharList({character});
  PktInfoUIDValue places;
  places.infos_.resize(2);
  places.infos_[0].uid_ = 1;
  places.infos_[0].val_ = 3;
  places.infos_[1].uid_ = 2;
  places.infos_[1].val_ = 1;
  // Character 2 isn't in the store, so the call fails, yet the place before it is kept. Places
  // count from 1 in the packet: 3 becomes index 2.
  EXPECT_FALSE(user().SetPktData(places));
  EXPECT_EQ(user().ArrLobbyBgCharUid, (std::vector<int64_t>{0, 0, 1}));
  EXPECT_EQ(user().GetLobbyBgCharSlotIndex(1), 2);
  EXPECT_EQ(user().GetLobbyBgCharSlotIndex(2), -1);
}

TEST_F(User, mergesBuffsThatArriveLater) {
  PktInfoEffect buffs;
  buffs.bufs_.resize(1);
  buffs.bufs_[0].tableID_ = 3;
  buffs.bufSs_.resize(1);
  buffs.bufSs_[0].tableID_ = 3;
  auto& held = *store().UserBuffEffectData;
  held.UpdateUserBuffEffectData(buffs);
  ASSERT_EQ(held.BuffEffectDataList.size(), 1u);
  EXPECT_EQ(held.BuffEffectDataList[0]->BuffEndTime, kMaxDateTime);
  // The same packet leaves two entries here, where Update merged them by table ID.
  held.SetUserBuffEffectData(buffs);
  EXPECT_EQ(held.BuffEffectDataList.size(), 2u);
}

TEST_F(User, isRestoredFromTheDevice) {
  user().NickName = "Velsa";
  user().Level = 12;
  user().Goods[9] = 345;
  user().APRemainTime = DateTime(2030, 6, 1, 12);
  user().SaveData();
  ::UserData restored;
  restored.LoadData();
  EXPECT_EQ(restored.NickName, "Velsa");
  EXPECT_EQ(restored.Level, 12);
  EXPECT_EQ(restored.Goods, user().Goods);
  EXPECT_EQ(restored.APRemainTime, user().APRemainTime);
  EXPECT_EQ(restored.ArrLobbyBgCharUid, std::vector<int64_t>(3));
}
