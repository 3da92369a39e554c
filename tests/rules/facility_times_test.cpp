/*
 * Checks how long the job of a facility takes, what it yields and how many speed items would
 * finish it. The facility belongs to the fixture and isn't put in the store, while its card is
 * looked up by EquipCardUID, so setting that field is enough to place a card or take it away.
 */
#include "rules/facility_times.h"

#include "support/rules.h"

using namespace GameSupport;

// A job of an hour for each item. The card takes off 10 % and half a percent for each of its 20 levels.
class FacilityTimes : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    // Both ratios are looked up by grade, and the card of grade 1 uses the second entries: 10 + 20
    // * 0.5 = 20 % less time.
    config->FacilityCardGradeBaseSubTimeRatio = {0, 10};
    config->FacilityCardGradeSubTimeRatio = {0, 0.5f};
    auto& card = row(table->Cards, 1);
    card.Grade = 1;
    // At skill level 5 this makes 10 + 4 * 1.5 = 16 %, as the first level adds no increase.
    card.SptSvrOptValue = 10;
    card.SptSvrOptIncValue = 1.5f;
    const Shared<CardData> owned = addCard(100, 1);
    owned->Level = 20;
    owned->SkillLv = 5;
    facility.TableData = table->FindFacility(1);
    facility.Level = 1;
    row(table->Facilitys, 1).Time = 60;
    row(table->Facilitys, 1).EffectValue = 50;
  }
  void become(const char* kind, const char* cardOption) {
    row(table->Facilitys, 1).EffectType = kind;
    row(table->Cards, 1).SptSvrOptType = cardOption;
  }
  FacilityData facility;
};

TEST_F(FacilityTimes, areShortenedByThePlacedCard) {
  become("FAC_WEAPON_EXP", "SptSvrOpt_FacWpnExpRateUp");
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 3), 180);
  EXPECT_EQ(GetFacilityEffectValue(facility, true), 50);
  facility.EquipCardUID = 100;
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 3), 144);
  // 50 * 1.16 = 58. Without the second argument the card is left out of it.
  EXPECT_EQ(GetFacilityEffectValue(facility, true), 58);
  EXPECT_EQ(GetFacilityEffectValue(facility), 50);
  become("FAC_CHAR_EXP", "SptSvrOpt_FacWpnExpRateUp");
  EXPECT_EQ(GetFacilityEffectValue(facility, true), 50) << "the card helps another kind";
  become("FAC_CHAR_SP", "SptSvrOpt_FacCharSPRateUp");
  // 16 % of 1 would be lost in a whole number, so a fitting skill adds one instead.
  row(table->Facilitys, 1).EffectValue = 1;
  EXPECT_EQ(GetFacilityEffectValue(facility, true), 2) << "at least one";
  facility.EquipCardUID = 999;
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 3), 180) << "the card is gone";
}

TEST_F(FacilityTimes, ofItemsFollowTheRecipeAndAreShortenedTwice) {
  become("FAC_ITEM_COMBINE", "SptSvrOpt_FacItemTimeDown");
  row(table->FacilityItemCombines, 7).Time = 100;
  facility.Selete = -1;
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 2), 120);
  facility.Selete = 7;
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 2), 200);
  facility.EquipCardUID = 100;
  // The two reductions are multiplied, not added: 200 * 0.84 * 0.8 = 134.4, where 36 % at once
  // would leave 128.
  EXPECT_FLOAT_EQ(GetFacilityTime(facility, 2), 200 * 0.84f * 0.8f);
  EXPECT_FLOAT_EQ(GetFacilityItemCombineTime(12000, facility), 12000 * 0.8f * 0.84f);
}

TEST_F(FacilityTimes, endAtOnceForSpeedItems) {
  // No item may pass for a speed item at first, whatever rows the tables hold. Type 0 with subtype
  // 10 makes one below.
  for (auto& item : const_cast<std::vector<GameTable::Item::Param>&>(table->Items.rows())) item.Type = 1;
  EXPECT_EQ(GetFacilitySpeedItemTableID(), 0);
  EXPECT_EQ(GetFacilityNeedSpeedItem(facility), 0);
  auto& speedUp = row(table->Items, 9);
  speedUp.Type = 0;
  speedUp.SubType = 10;
  speedUp.Value = 30;
  EXPECT_EQ(GetFacilitySpeedItemTableID(), 9);
  // 61 / 30 is rounded up to 3, since the last minute takes a whole item too.
  for (const auto& [minutes, items] : {std::pair(61, 3), {60, 2}, {0, 0}}) {
    facility.RemainTime = GetCurrentServerTime().addMinutes(minutes);
    EXPECT_EQ(GetFacilityNeedSpeedItem(facility), items) << minutes;
  }
  facility.RemainTime = GetCurrentServerTime().addMinutes(-45);
  EXPECT_LE(GetFacilityNeedSpeedItem(facility), 0);
}
