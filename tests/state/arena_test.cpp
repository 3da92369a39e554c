/*
 * Checks the parts of the account store that lend characters to the tower, hold trade materials,
 * find cards on missions and record a move of the account. The tests add owned items through the
 * fixture, apply packets to the store and query it. Tower lookups span two sources, the player's
 * own lists and the teams of friends, and a character from either must lead to its own weapon and
 * gems.
 */
#include "support/rules.h"

namespace {

using Uids = std::vector<int64_t>;

// The tower, trades and cards on missions.
class ArenaState : public RulesTest {
 protected:
  static Uids idsOf(const SharedList<CharData>& characters) {
    Uids ids;
    for (const auto& character : characters) ids.push_back(character->CUID);
    return ids;
  }
};

TEST_F(ArenaState, FriendsLendCharactersToTheTower) {
  addChar(1, 7);
  addChar(2, 8)->EquipWeaponUID = 31;
  store().UserData->MainCharUID = 2;
  const auto ownWeapon = addWeapon(31, 1);
  ownWeapon->SlotGemUID = {41, 0, 0, 0};
  const auto ownGem = addGem(41, 1);

  PktInfoArenaDetail packet;
  packet.userInfo_.uuid_ = 20000;
  // A lent character gets the friend's uuid plus its character id as its uid: 20000 + 5 and 20000
  // + 6.
  for (size_t i = 0; i < 2; ++i) packet.charInfos_[i].charID_ = static_cast<uint32_t>(i) + 5;
  packet.charInfos_[1].wpns_[0].info_.ID_ = 6;
  packet.charInfos_[1].wpns_[0].gems_[2].info_.ID_ = 9;
  const auto team = store().TowerFriendTeamData.emplace_back(std::make_shared<TeamData>());
  team->SetPktData(packet);

  // The main character, 2, leads the own ones, and the lent ones follow. The first flag leaves
  // just the own, the second just the lent, and both together leave nobody.
  EXPECT_EQ(idsOf(store().GetArenaTowerCharList(false, false)), (Uids{2, 1, 20005, 20006}));
  EXPECT_EQ(idsOf(store().GetArenaTowerCharList(true, false)), (Uids{2, 1}));
  EXPECT_EQ(idsOf(store().GetArenaTowerCharList(false, true)), (Uids{20005, 20006}));
  EXPECT_TRUE(store().GetArenaTowerCharList(true, true).empty());

  const auto own = store().GetArenaTowerCharData(2), lent = store().GetArenaTowerCharData(20006);
  ASSERT_TRUE(own && lent);
  EXPECT_EQ(store().GetArenaTowerWeaponData(*own), ownWeapon);
  EXPECT_EQ(store().GetArenaTowerGemData(*own, 0), ownGem);
  EXPECT_EQ(store().GetArenaTowerWeaponData(*lent)->TableID, 6);
  // A weapon has four gem slots, 0 to 3, so slot 4 must give null and not read past the array.
  EXPECT_FALSE(store().GetArenaTowerGemData(*own, 4));
  EXPECT_FALSE(store().GetArenaTowerCharData(0));
  EXPECT_FALSE(store().GetArenaTowerCharData(99));

  PktInfoUserArenaTower tower;
  tower.team_.CUIDs_ = {1, 0, 2};
  tower.team_.cardFrmtID_ = 4;
  store().SetPktInfoUserArenaTowerTeam(tower.team_);
  // The empty place in the middle is kept, because the position in the list is the position in the
  // team.
  EXPECT_EQ(store().TowercharList, (Uids{1, 0, 2}));
  EXPECT_EQ(store().TowerFriendTeamData.size(), 1u);
  tower.info_.claerID_ = 8;
  store().SetPktArenaTowerData(tower);
  // Applying the whole tower record drops the friends' teams, which the team packet alone had left
  // in place.
  EXPECT_TRUE(store().TowerFriendTeamData.empty());
  EXPECT_EQ(store().TowerClearID, 8);
}

TEST_F(ArenaState, MaterialsOfATradeStandInOneSlot) {
  struct Case {
    std::array<int64_t, 4> before;
    int32_t slot;
    int64_t uid;
    std::array<int64_t, 4> after;
  };
  // In order: a uid that stands elsewhere moves; one chosen again in its own slot is taken out;
  // one that stands in another slot swaps with the occupant; zero empties the slot; slots 4 and -1
  // change nothing.
  for (const Case& c : {Case{{5, 0, 0, 0}, 1, 5, {0, 5, 0, 0}},
                        {{5, 0, 0, 0}, 0, 5, {0, 0, 0, 0}},
                        {{5, 6, 0, 0}, 0, 6, {6, 5, 0, 0}},
                        {{5, 6, 0, 0}, 0, 0, {0, 6, 0, 0}},
                        {{5, 0, 0, 0}, 4, 6, {5, 0, 0, 0}},
                        {{5, 0, 0, 0}, -1, 6, {5, 0, 0, 0}}}) {
    store().SetTradeMaterialUID(c.before);
    store().ApplyTradeMaterialUID(c.slot, c.uid);
    EXPECT_EQ(store().TradeMaterialUIDList, c.after) << c.slot << " " << c.uid;
  }
  // Only the first four entries fit, so 9 is cut off, and the list for sending skips the zeros.
  store().SetTradeMaterialUID(Uids{0, 7, 0, 8, 9});
  EXPECT_EQ(store().GetListTradeMaterialUID(), (std::vector<uint64_t>{7, 8}));
  store().ClearTradeMaterialUID();
  EXPECT_TRUE(store().IsEmptyTradeMaterialUID());
}

TEST_F(ArenaState, ACardOnAMissionIsFoundThere) {
  const auto away = addCard(1, 1), home = addCard(2, 1);
  PktInfoContentsSlotPos sent;
  sent.infos_.resize(2);
  // No card 99 is owned, so this entry must be passed over without stopping the one after it.
  sent.infos_[0].uid_ = 99;
  sent.infos_[1].uid_ = 1;
  sent.infos_[1].value_ = 6;
  sent.infos_[1].kind_ = eContentsPosKind::DISPATCH;
  // The card's position arrives before any dispatch exists. The link is therefore looked up on
  // each query, by the position value 6, and not stored as a pointer here.
  store().SetPktDispatch(sent);
  PktInfoDispatch places;
  places.infos_.resize(2);
  places.infos_[0].tableID_ = 5;
  places.infos_[1].tableID_ = 6;
  places.infos_[0].missionID_ = places.infos_[1].missionID_ = 1;
  store().SetPktDispatch(places);
  ASSERT_EQ(store().Dispatches.size(), 2u);
  EXPECT_TRUE(store().IsUsingDispatch(*away));
  EXPECT_FALSE(store().IsUsingDispatch(*home));
  EXPECT_EQ(store().GetUsingDispatchData(1), store().Dispatches[1]);
  EXPECT_FALSE(store().GetUsingDispatchData(2));
}

TEST_F(ArenaState, OnlyAWholeRegistrationMovesTheAccount) {
  PktInfoRelocateUser relocation;
  relocation.uuid_ = 7;
  relocation.complete_ = 1;
  relocation.id_.str_ = "me";
  // Without a password the registration isn't whole, so neither the id nor the complete flag may
  // be taken over.
  store().SetPktInfoRelocateUserInfo(relocation);
  EXPECT_FALSE(store().IsServerRelocate || store().IsServerRelocateComplete);
  EXPECT_EQ(store().ServerRelocateID, "");
  relocation.pw_.str_ = "secret";
  store().SetPktInfoRelocateUserInfo(relocation);
  EXPECT_TRUE(store().IsServerRelocate && store().IsServerRelocateComplete);
  EXPECT_EQ(store().ServerRelocateID, "me");
}

}  // namespace
