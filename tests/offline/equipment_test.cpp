/*
 * Checks how weapons, cards and gems are sold, strengthened, moved and changed by offline
 * requests. The fixture gives weapons and cards the same ids, limits and prices, so a test can put
 * one request to both and expect one answer. A request returns 0 when it is done and another
 * number when it is refused, and the store is then read to see what was taken. Steps within a test
 * build on each other, as gold, items and levels carry over. Tests of what is kept restart and
 * look things up again.
 */
#include "support/offline.h"

using Uids = IOfflineServer::Uids;
using Flags = IOfflineServer::Flags;
using Materials = IOfflineServer::Materials;

class OfflineEquipment : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    config->WeaponMaxLevel = config->CardMaxLevel = {3, 3};
    config->WeaponWakeIncLevel = config->CardWakeIncLevel = {0, 0};
    config->WeaponWakeMax = config->CardWakeMax = {2, 2};
    config->WeaponSkillLevelupCostByGrade = config->CardSkillLevelupCostByGrade = {50, 50};
    config->WeaponLevelupCostByLevel = config->CardLevelupCostByLevel = 10;
    config->WeaponMaxSkillLevel = config->CardMaxSkillLevel = 5;
    // Level 2 is reached at 100 and level 3, the highest here, at 300, so the last entry is never
    // reached.
    addCurve(70, 1, {100, 300, 600});
    for (int32_t id = 1; id <= 9; ++id) {
      row(table->Weapons, id).LevelUpGroup = row(table->Cards, id).LevelUpGroup = 70;
      row(table->Weapons, id).Exp = row(table->Cards, id).Exp = 150;
      row(table->Weapons, id).SellPrice = row(table->Cards, id).SellPrice = row(table->Gems, id).SellPrice =
          7;
      row(table->Weapons, id).SellMPoint = row(table->Cards, id).SellMPoint = 2;
      // Weapon uids equal their ids and card uids are 100 higher, which lets a test turn one list
      // into the other.
      addWeapon(id, id);
      addCard(100 + id, id);
      store().WeaponBookList.push_back(std::make_shared<WeaponBookData>(id, 0));
      store().CardBookList.push_back(std::make_shared<CardBookData>(id, 0));
    }
  }
  // The uid must exist: the store gives null for an unknown one, and this dereferences it.
  WeaponData& weapon(int64_t uid) { return *store().GetWeaponData(uid); }
  CardData& card(int64_t uid) { return *store().GetCardData(uid); }
};

TEST_F(OfflineEquipment, SalesSellAllOrNothing) {
  // Weapon and card 3 are locked, while 4 and 6 are in use: 4 by a character, weapon 6 in the
  // armory and card 106 in a facility.
  weapon(3).Lock = card(103).Lock = true;
  const auto character = addChar(1, 4);
  character->EquipWeapon2UID = 4;
  character->EquipCard[1] = 104;
  store().WeaponArmoryData->ArmoryWeaponUIDList = {6};
  store().FacilityList.emplace_back(std::make_shared<FacilityData>())->EquipCardUID = 106;
  // The answers are 1 for an unknown uid, 2 for a locked one and 3 for one in use; {1, 4, 3} has
  // both of the latter and gets 3. The cases share one store, so the last succeeds only if the
  // refused ones left 1 and 2 unsold.
  const struct {
    Uids uids;
    int32_t answer;
  } cases[] = {{{1, 99}, 1}, {{1, 2, 3}, 2}, {{1, 4, 3}, 3}, {{1, 6}, 3}, {{1, 2, 1}, 0}};
  for (const auto& [uids, answer] : cases) {
    Uids cards;
    for (const int64_t uid : uids) cards.push_back(uid + 100);
    EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponSell, uids), answer);
    EXPECT_EQ(ask(&NetLocalSvr::Proc_CardSell, cards), answer);
  }
  EXPECT_EQ(store().WeaponList.size(), 7u);
  EXPECT_EQ(store().CardList.size(), 7u);
  // Two weapons and two cards were sold at 7 gold each; the uid named twice was paid once.
  EXPECT_EQ(gold(), 10'000 + 4 * 7);
  EXPECT_EQ(goods(eGOODSTYPE::SUPPORTERPOINT), 4 * 2);

  addGem(201, 1);
  weapon(5).SlotGemUID[0] = 201;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSellGemList, Uids{201}), 3);
  // Two uids with one flag are refused. Flags are matched to uids by position, so the next call
  // locks 5 and unlocks 3.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponLock, Uids{5, 6}, Flags{true}), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponLock, Uids{5, 3}, Flags{true, false}), 0);
  EXPECT_TRUE(weapon(5).Lock);
  EXPECT_FALSE(weapon(3).Lock);
}

TEST_F(OfflineEquipment, GrowsByMaterials) {
  hold(20, 5);
  row(table->Items, 20).Value = 500;
  // Two of the five items are offered, worth 500 experience each. The request counts them only
  // when its flag is true, so with false and no uids it has no materials.
  const Materials items{std::make_shared<MatItemData>(store().ItemList[0], 2)};
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpWeapon, 1, false, Uids{}, items), 1) << "no materials";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpWeapon, 1, false, Uids{2, 99}, items), 1);
  setGold(9);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpWeapon, 1, false, Uids{2}, items), 1) << "too little gold";
  EXPECT_EQ(store().WeaponList.size(), 9u);
  setGold(1000);
  // Weapon 2 brings 150 experience, past the 100 for level 2, and the step costs 10 gold.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpWeapon, 1, false, Uids{2}, items), 0);
  EXPECT_EQ(weapon(1).Level, 2);
  EXPECT_EQ(weapon(1).Exp, 150);
  EXPECT_EQ(store().GetWeaponData(int64_t{2}), nullptr);
  EXPECT_EQ(gold(), 990);

  // The items bring 1000, but experience stops at the 300 of the highest level.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpCard, 101, true, Uids{}, items), 0);
  EXPECT_EQ(card(101).Level, 3);
  EXPECT_EQ(card(101).Exp, 300) << "what is too much is lost";
  EXPECT_EQ(store().GetItemIDCount(20), 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpCard, 101, true, Uids{}, items), 1) << "at its highest level";

  weapon(3).SkillLv = 3;
  // The second argument tells what the last uid names: 1 a weapon, 0 an item. Weapon 3 adds its
  // own skill level, 1 + 3 = 4, and an item adds one, which reaches the highest level of 5.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSkillLvUpWeapon, 1, 1, 3), 0);
  EXPECT_EQ(weapon(1).SkillLv, 4);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSkillLvUpWeapon, 1, 0, 5000), 0);
  EXPECT_EQ(weapon(1).SkillLv, 5);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSkillLvUpWeapon, 1, 0, 5000), 1);
}

TEST_F(OfflineEquipment, AwakensForItems) {
  row(table->Weapons, 1).WakeReqGroup = row(table->Cards, 1).WakeReqGroup = 30;
  // The first awakening asks for two of item 20 and 100 gold. It needs the highest level and sets
  // the level back to 1.
  require(30, 0, 20, 2).Gold = 100;
  weapon(1).Level = 3;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqWakeWeapon, 1), 1);
  hold(20, 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqWakeWeapon, 1), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqWakeCard, 101), 1) << "not at its highest level";
  EXPECT_EQ(weapon(1).Wake, 1);
  EXPECT_EQ(weapon(1).Level, 1);
  EXPECT_EQ(store().GetItemIDCount(20), 1);
  EXPECT_EQ(gold(), 9'900);
}

TEST_F(OfflineEquipment, GemsMoveBetweenWeapons) {
  // Weapons have two open slots here, so the 5s in the last two places are passed over though no
  // such gem exists.
  config->WeaponGradeSlot = {2, 2};
  config->WeaponGradeSlotWakeInc = {0, 0};
  addGem(201, 1);
  addGem(202, 1);
  weapon(1).SlotGemUID = {201, 0, 0, 0};
  // Gem 201 now stands in both weapons at once. The request must clear it from weapon 1 without
  // taking it out of weapon 2.
  weapon(2).SlotGemUID = {202, 201, 5, 5};  // as the screen changed them
  EXPECT_EQ(ask(&NetLocalSvr::Proc_GemWeaponEquip, 2, Uids{202, 201, 5, 5}, std::vector<int32_t>{0, 1, 2, 3}),
            0);
  EXPECT_EQ(weapon(1).SlotGemUID[0], 0);
  EXPECT_EQ(weapon(2).SlotGemUID, (std::array<int64_t, 4>{202, 201, 5, 5}));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_GemWeaponEquip, 2, Uids{99, 0}, std::vector<int32_t>{0, 1}), 1);
  // There are four slots, 0 to 3, so index 4 is refused even with no gem to put there.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_GemWeaponEquip, 2, Uids{0, 0}, std::vector<int32_t>{0, 4}), 1);
}

TEST_F(OfflineEquipment, GemsGetNewOptions) {
  auto& gemRow = row(table->Gems, 1);
  gemRow.RandOptGroup = 8;
  gemRow.OptResetReqGroup = 30;
  // The group has a single option, so the random draw must give 77.
  row(table->GemRandOpts, 8).ID = 77;
  require(30, 0, -1, 0).Gold = 10;
  const auto gem = addGem(201, 1);
  gem->Wake = 1;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetOptSelectGem, 201, true), 1) << "none waits";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetOptGem, 201, 0), 0);
  // The drawn option waits beside the old one, which stays until the select request takes the new
  // one over and resets TempOptIndex to -1.
  EXPECT_EQ(gem->RandOptID[0], -1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetOptSelectGem, 201, true), 0);
  EXPECT_EQ(gem->RandOptID[0], 77);
  EXPECT_EQ(gem->TempOptIndex, -1);
}

TEST_F(OfflineEquipment, CardsChangePlaces) {
  const auto first = addChar(1, 4);
  const auto second = addChar(2, 5);
  const auto equip = [&](int64_t uid, int64_t character, int32_t slot) {
    return ask(&NetLocalSvr::Proc_CardCharEquip, uid, character, slot);
  };
  EXPECT_EQ(equip(101, 1, 0), 0);
  EXPECT_EQ(equip(102, 1, 2), 0);
  // Moving 101 to a slot taken on the same character swaps the two cards, so 102 goes to slot 0.
  // Moving to another character's slot pushes its card out instead.
  EXPECT_EQ(equip(101, 1, 2), 0);
  EXPECT_EQ(first->EquipCard, (std::array<int64_t, 3>{102, 0, 101}));
  EXPECT_EQ(card(102).PosSlot, 0);
  EXPECT_EQ(equip(102, 2, 1), 0);
  EXPECT_EQ(first->EquipCard[0], 0);
  EXPECT_EQ(equip(103, 2, 1), 0);
  EXPECT_EQ(card(102).PosKind, 0) << "taken out by the next";
  EXPECT_EQ(equip(101, 1, 3), 1);

  settings::setInt("NetLocalSvr", 1);
  server().SaveLocalData();
  restart();
  EXPECT_EQ(card(103).PosValue, 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CardCharRemove, 103), 0);
  // The character is fetched anew, since second was taken before the restart.
  EXPECT_EQ(store().GetCharData(int64_t{2})->EquipCard[1], 0);
  (void)second;
}

TEST_F(OfflineEquipment, LightTypesAndTeamsAreKept) {
  ask(&NetLocalSvr::Proc_Login);
  addCard(500, 1);
  addWeapon(600, 1);
  row(table->Cards, 1).Changeable = 1;
  row(table->Cards, 1).EnchantGroup = row(table->Weapons, 1).EnchantGroup = 4;
  table->Enchants.fill(
      {{.GroupID = 4, .Level = 0, .Prob = 100000, .ItemReqListID = 6}, {.GroupID = 4, .Level = 1}});
  require(6, 0, -1, 0).Gold = 100;
  config->CardChangeGold = 300;
  // Two enchantments at 100 and a type change at 300 leave 100 of the 600. The refused third
  // enchantment costs nothing.
  setGold(600);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEnchantCard, 500), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEnchantWeapon, 600), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqEnchantWeapon, 600), 1) << "that was the last step";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqChangeTypeCard, 500, 3, eGOODSTYPE::GOLD), 0);
  EXPECT_EQ(gold(), 100);

  table->CardFormations.fill({{.ID = 8, .CardID1 = 1}});
  CardBookData& entry = *store().GetCardBookData(1);
  entry.DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetMainCardFormation, 8), 1) << "it isn't loved yet";
  entry.DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetMainCardFormation, 8), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserCardFormationFavi, IOfflineServer::Ids{8}), 0);
  // The value in memory is cleared, so the 8 found after the restart must come from what the
  // requests saved.
  store().UserData->CardFormationID = 0;
  restart();
  EXPECT_EQ(card(500).EnchantLv, 1);
  EXPECT_EQ(card(500).Type, 3);
  EXPECT_EQ(weapon(600).EnchantLv, 1);
  EXPECT_EQ(store().UserData->CardFormationID, 8);
  EXPECT_EQ(store().CardFormationFavorList, std::vector<int32_t>{8});
}

TEST_F(OfflineEquipment, PresentsOfCardsAreGivenOnce) {
  row(table->Cards, 1).FavorGroup = 30;
  table->LevelUps.fill({{.Group = 30, .Level = 1, .Value1 = 900}, {.Group = 30, .Level = 2, .Value1 = 900}});
  addProduct(900, eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::GOLD), 5);
  store().GetCardBookData(1)->FavorLevel = 2;
  const auto first = static_cast<uint8_t>(eBookStateFlag::FAVOR_RWD_GET_1);
  // The flags of the two presents follow each other, one for each favor level. Each brings 5 gold
  // once, so 10,000 becomes 10,010 although both are asked for twice.
  const std::vector<uint8_t> both{first, static_cast<uint8_t>(first + 1)};
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFavorLvRewardCard, 1, both), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFavorLvRewardCard, 1, both), 1);
  EXPECT_EQ(gold(), 10'010);
}
