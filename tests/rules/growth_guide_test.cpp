/*
 * Checks which entries of the guide are marked for a hero. One test leads from a hero with nothing
 * equipped to one with card, weapon and gem, adding one condition at a time, so the order of its
 * steps matters. After each step, marks asks for the whole grid of entries, which also shows that
 * no other entry has lit up.
 */
#include "rules/growth_guide.h"

#include "support/rules.h"

using namespace GameSupport;

class GrowthMarks : public RulesTest {
 protected:
  // The entries that are marked, as page and index.
  std::string marks(const Shared<CharData>& character) {
    std::string all;
    for (int32_t group = 0; group <= 5; ++group)
      for (int32_t index = 0; index <= 5; ++index)
        if (IsHowToBeStrongNotice(character, {.Group = group, .Index = index}))
          all += fillIn("{0}.{1} ", group, index);
    return all;
  }
  void addMaterial(int32_t item, eITEMSUBTYPE kind) {
    row(table->Items, item).SubType = toNumber(kind);
    hold(item, 1);
  }
};

TEST_F(GrowthMarks, marksWhatCanBeDoneForTheCharacter) {
  config->CardMaxLevel = config->WeaponMaxLevel = {10};
  config->GemMaxLevel = 10;
  setGold(1000);
  const Shared<CharData> hero = addChar(1, 1);
  EXPECT_EQ(marks(nullptr), "");
  addMaterial(1, eITEMSUBTYPE::MATERIAL_CARD_LEVELUP);
  addMaterial(2, eITEMSUBTYPE::MATERIAL_WEAPON_LEVELUP);
  EXPECT_EQ(marks(hero), "") << "nothing is equipped";

  // Both are far below level 10 and a material for each is held, so both entries appear. At level
  // 10 they go out again.
  const Shared<CardData> card = addCard(11, 1);
  const Shared<WeaponData> weapon = addWeapon(21, 1);
  hero->EquipCard = {0, 11, 0};
  hero->EquipWeaponUID = 21;
  EXPECT_EQ(marks(hero), "2.0 3.0 ");
  card->Level = weapon->Level = 10;
  EXPECT_EQ(marks(hero), "");

  weapon->SlotGemUID = {0, 0, 31, 0};
  // This gem is in the weapon itself and can't be its own material. Gem 32 is the first that can
  // be used up.
  addGem(31, 1);
  EXPECT_EQ(marks(hero), "") << "no gem is free to be used up";
  addGem(32, 1);
  EXPECT_EQ(marks(hero), "4.0 ");
  row(table->Gems, 1).OptResetReqGroup = 20;
  // Asks for one of item 3, so the second entry waits until that is held.
  require(20, 0, 3, 1);
  EXPECT_EQ(marks(hero), "4.0 ");
  hold(3, 1);
  EXPECT_EQ(marks(hero), "4.0 4.2 ");
}
