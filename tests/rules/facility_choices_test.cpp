/*
 * Checks what a facility may be given: which cards can help in it, which cards and weapons can be
 * traded or trained, and how often a recipe can be made. The fixture fills tables and store, and
 * each test then changes them step by step, so an expectation rests on the changes before it. The
 * lists are compared as text, which checks their order along with their content.
 */
#include "rules/facility_choices.h"

#include "support/rules.h"

using namespace GameSupport;

// Cards 1 to 5 and weapons 1 to 5 are owned, with unique ids from 101 on; card 2 and weapon 2 are the best.
class FacilityChoices : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    for (int32_t id = 1; id < 6; ++id) {
      row(table->Cards, id).Grade = row(table->Weapons, id).Grade = id == 2 ? 3 : 1;
      row(table->Cards, id).Selectable = row(table->Weapons, id).Selectable = 1;
      row(table->Cards, id).SptSvrOptType = "";
      addCard(100 + id, id)->SkillLv = id;
      addWeapon(100 + id, id);
    }
    store().FacilityList = {std::make_shared<FacilityData>(1, 2, DateTime(), 1)};
    row(table->Facilitys, 1).EffectType = "FAC_WEAPON_EXP";
  }
  FacilityData& facility() { return *store().FacilityList.front(); }

  template <class Data, class Uid>
  static std::string list(const SharedList<Data>& things, Uid uid) {
    std::string text;
    // Uids lose their 100 and are followed by a space, so card 102 reads "2 " and an expected text
    // ends with a space.
    for (const auto& thing : things) text += fillIn("{0} ", (*thing).*uid - 100);
    return text;
  }
  std::string helpers() { return list(GetFacilityHelpers(facility()), &CardData::CardUID); }
};

TEST_F(FacilityChoices, HelpersWhoseSkillIsOfUseLead) {
  EXPECT_EQ(helpers(), "2 5 4 3 1 ");
  // These two skills now fit the FAC_WEAPON_EXP facility and come first, before the better grade
  // of card 2.
  for (const int32_t id : {1, 3}) {
    row(table->Cards, id).SptSvrOptType = "SptSvrOpt_FacWpnExpRateUp";
    row(table->Cards, id).SptSvrOptValue = 10;
  }
  EXPECT_EQ(helpers(), "3 1 2 5 4 ");
  facility().EquipCardUID = 104;
  EXPECT_EQ(helpers(), "4 3 1 2 5 ") << "who helps now";
  addChar(1, 1)->EquipCard[0] = 103;
  EXPECT_EQ(helpers(), "4 1 2 5 ") << "one is with a hero";

  // In another kind of facility the skill of card 1 no longer counts, so card 2 is ahead of it
  // again by grade.
  row(table->Facilitys, 1).EffectType = "FAC_CARD_TRADE";
  FacilitySupport::CopyToTempTradeMaterialUIDs(std::vector<int64_t>{105, 0, 0, 0});
  EXPECT_EQ(helpers(), "4 2 1 ") << "one is about to be given away";

  const auto second = addChar(2, 2);
  second->EquipCard[0] = 101;
  second->EquipCard[1] = 102;
  addChar(3, 3)->EquipCard[0] = 105;
  EXPECT_TRUE(HasFacilityHelpers(facility())) << "the one who helps can stay or go";
  facility().EquipCardUID = 0;
  second->EquipCard[2] = 104;
  EXPECT_FALSE(HasFacilityHelpers(facility())) << "all are with heroes";
}

TEST_F(FacilityChoices, OnlyWhatNobodyNeedsIsTraded) {
  // Each step rules out one id for trades: 5 is locked, 4 can't be selected, 3 is at work or in
  // training. Of these, training minds the last alone.
  store().CardList[4]->Lock = store().WeaponList[4]->Lock = true;
  row(table->Cards, 4).Selectable = row(table->Weapons, 4).Selectable = 0;
  facility().EquipCardUID = 103;
  facility().Selete = 103;
  EXPECT_EQ(list(GetTradeCards(), &CardData::CardUID), "2 1 ");
  EXPECT_EQ(list(GetTradeWeapons(), &WeaponData::WeaponUID), "2 1 ");
  EXPECT_EQ(list(GetFreeWeapons(), &WeaponData::WeaponUID), "2 5 4 1 ") << "training takes all others";
  store().WeaponArmoryData->ArmoryWeaponUIDList = {102};
  EXPECT_EQ(list(GetTradeWeapons(), &WeaponData::WeaponUID), "1 ");

  row(table->Facilitys, 1).EffectValue = 1;
  EXPECT_EQ(GetTradePlaces(facility()), 2) << "one more with each level";
}

TEST_F(FacilityChoices, AreMadeAsOftenAsMaterialsAllow) {
  config->FacCombineCntMax = 5;
  auto& cost = require(1, 1, 10, 2);
  cost.ItemID2 = 11;
  cost.Count2 = 3;
  EXPECT_EQ(GetCombineMaxCount(cost), 5) << "all of it can be bought";
  // 7 of item 10 at 2 each are enough for 3. Item 11, of which none is held yet, sets no limit.
  hold(10, 7);
  EXPECT_EQ(GetCombineMaxCount(cost), 3);
  hold(10, 1);
  EXPECT_EQ(GetCombineMaxCount(cost), 4) << "of two stacks";
  // 2 / 3 rounds down to 0, but the count doesn't fall below 1.
  hold(11, 2);
  EXPECT_EQ(GetCombineMaxCount(cost), 1) << "too little for one";
}
