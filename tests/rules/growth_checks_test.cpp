/*
 * Checks when a card or weapon is marked as ready to grow, be it by awakening, a higher skill or
 * enchanting. CheckCardData returns the answer for one card, whereas the CheckAllRedDot functions
 * go through the store and leave theirs in RedDot, so they have to be called again after each
 * change. The account is filled through the packet functions of the store, and the tests then
 * alter the stored objects directly.
 */
#include "rules/growth_checks.h"

#include "assets/config/game_config.h"
#include "support/account.h"

// Cards and weapons of grade 1 reach level 10, five more for each of two awakenings, and skill 5.
class GrowthChecks : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    auto config = std::make_shared<::GameConfig>();
    // These lists are looked up by grade, so the entry at 0 is filler and the one at 1 counts for
    // the things used here.
    config->CardMaxLevel = config->WeaponMaxLevel = {0, 10};
    config->CardWakeIncLevel = config->WeaponWakeIncLevel = {0, 5};
    config->CardWakeMax = config->WeaponWakeMax = {0, 2};
    config->CardSkillLevelupCostByGrade = config->WeaponSkillLevelupCostByGrade = {0, 100};
    store().GameConfig = config;
    store().UserData->SetGoods(eGOODSTYPE::GOLD, 1000);

    auto& card = row(table->Cards, 1);
    card.Grade = 1;
    card.WakeReqGroup = 20;
    card.EnchantGroup = 30;
    row(table->Weapons, 1).Grade = 1;
    auto& toWake = row(table->ItemReqLists, 20);
    // The level of a request is the awakening the card has now, so this row serves the step from 1
    // to 2.
    toWake.Level = 1;
    toWake.ItemID1 = 7;
    toWake.Count1 = 5;
    toWake.Gold = 1000;
    row(table->Enchants, 30).ItemReqListID = 31;
    row(table->ItemReqLists, 31).ItemID2 = 8;
    row(table->ItemReqLists, 31).Count2 = 1;
    row(table->ItemReqLists, 31).Gold = 1'000'000;  // isn't asked for yet
  }
  // The item's uid is the same as its table id, so each kind makes one stack.
  void hold(uint32_t item, uint32_t count) {
    PktInfoItem items;
    items.infos_.resize(1);
    items.infos_[0].itemUID_ = item;
    items.infos_[0].tableID_ = item;
    items.infos_[0].cnt_ = count;
    store().AddPktItemList(items);
  }
  Shared<CardData> addCard(int64_t uid) {
    PktInfoCard cards;
    cards.infos_.resize(1);
    cards.infos_[0].cardUID_ = static_cast<uint64_t>(uid);
    cards.infos_[0].tableID_ = 1;
    store().AddPktCardList(cards);
    // Hands out the object the store holds, so that what a test changes in it is seen by the
    // checks.
    return store().GetCardData(uid);
  }
};

TEST_F(GrowthChecks, ofAwakeningAskForLevelAndMaterials) {
  const Shared<CardData> card = addCard(1);
  card->Wake = 1;
  // The highest level after one awakening: 10 + 1 * 5. Awakening asks for exactly that level to be
  // reached, so 14 is too low below.
  card->Level = 15;
  EXPECT_FALSE(GameSupport::CheckCardData(*card));
  hold(7, 5);
  EXPECT_TRUE(GameSupport::CheckCardData(*card));
  card->Level = 14;
  EXPECT_FALSE(GameSupport::CheckCardData(*card));
  card->Level = 20;
  card->Wake = 2;
  EXPECT_FALSE(GameSupport::CheckCardData(*card)) << "awakened as far as it goes";
  card->Wake = 1;
  store().FacilityList.push_back(std::make_shared<FacilityData>());
  // The facility names the card by its uid, the 1 given to addCard above.
  store().FacilityList[0]->EquipCardUID = 1;
  EXPECT_FALSE(GameSupport::CheckCardData(*card)) << "at work";
}

TEST_F(GrowthChecks, ofSkillsAskForAFreeCopy) {
  const Shared<CardData> card = addCard(1);
  EXPECT_FALSE(GameSupport::CheckCardData(*card));
  const Shared<CardData> copy = addCard(2);
  GameSupport::CheckAllRedDotCard();
  EXPECT_TRUE(card->RedDot);
  EXPECT_TRUE(copy->RedDot);

  // A locked card can't be used up but can still grow itself. That is why the two marks differ
  // from here on.
  copy->Lock = true;
  GameSupport::CheckAllRedDotCard();
  EXPECT_FALSE(card->RedDot);
  EXPECT_TRUE(copy->RedDot) << "the other one is free";

  copy->Lock = false;
  store().CharList.push_back(std::make_shared<CharData>());
  // Being equipped works like the lock: copy is no material for card, while card remains one for
  // copy.
  store().CharList[0]->EquipCard = {0, 2, 0};
  EXPECT_FALSE(GameSupport::CheckCardData(*card));
  EXPECT_TRUE(GameSupport::CheckCardData(*copy)) << "it may well be equipped itself";
  copy->SkillLv = 5;
  EXPECT_FALSE(GameSupport::CheckCardData(*copy));
}

TEST_F(GrowthChecks, takeAnItemInPlaceOfACopy) {
  const Shared<CardData> card = addCard(1);
  auto& item = row(table->Items, 9);
  item.SubType = toNumber(eITEMSUBTYPE::MATERIAL_CARD_SLVUP);
  item.Grade = 1;
  hold(9, 1);
  EXPECT_FALSE(GameSupport::IsCardSkillUp(*card, false));
  // The flag lets items stand in for a copy. The item has to be of the card's own grade, as the
  // change to 2 shows.
  EXPECT_TRUE(GameSupport::IsCardSkillUp(*card, true));
  item.Grade = 2;
  EXPECT_FALSE(GameSupport::IsCardSkillUp(*card, true));

  EXPECT_FALSE(GameSupport::IsCardWakeUp(*card, false));
  // The highest level without an awakening. The flag now decides whether materials are asked for,
  // and item 7 isn't held.
  card->Level = 10;
  EXPECT_TRUE(GameSupport::IsCardWakeUp(*card, false)) << "materials weren't asked for";
  EXPECT_FALSE(GameSupport::IsCardWakeUp(*card, true));
}

TEST_F(GrowthChecks, ofEnchantingAskForItemsOnly) {
  const Shared<CardData> card = addCard(1);
  // There is no second card here, so the mark can't come from the skill.
  hold(8, 1);
  EXPECT_TRUE(GameSupport::CheckCardData(*card));
  card->EnchantLv = 1;
  EXPECT_FALSE(GameSupport::CheckCardData(*card)) << "no further level";
}

TEST_F(GrowthChecks, ofWeaponsLeaveTheDepotAlone) {
  PktInfoWeapon weapons;
  weapons.infos_.resize(2);
  // Both weapons are of the same row, which makes each the copy the other needs.
  for (uint64_t i = 0; i < 2; ++i) {
    weapons.infos_[i].weaponUID_ = i + 1;
    weapons.infos_[i].tableID_ = 1;
  }
  store().SetPktWeaponList(weapons);
  GameSupport::CheckAllRedDotWeapon();
  EXPECT_TRUE(store().WeaponList[0]->RedDot);
  store().WeaponArmoryData->ArmoryWeaponUIDList = {2};
  GameSupport::CheckAllRedDotWeapon();
  EXPECT_FALSE(store().WeaponList[0]->RedDot) << "its copy is on display";
  EXPECT_FALSE(store().WeaponList[1]->RedDot) << "is itself on display";
}
