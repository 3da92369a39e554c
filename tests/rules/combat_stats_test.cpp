/*
 * Checks the way from single pieces of equipment to a character's total stats, to the values a
 * battle starts with and to combat power. The fixture equips one character and picks rates that
 * keep the sums small enough to follow by hand. Many totals are asked for twice: once by
 * character, which looks the equipment up in the store, and once with the equipment handed over,
 * as for other players' teams. Fractions are dropped at several steps, so the expected numbers
 * depend on where this happens.
 */
#include "rules/combat_stats.h"

#include "support/rules.h"
#include "support/texts.h"

using namespace GameSupport;

// A character with two weapons, a gem in the main one, a main card and one in the last slot.
class CombatStats : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    config->CharGradeStatRate = {0, 1};
    config->WeaponWakeStatRate = config->CardWakeStatRate = config->GemWakeStatRate = {1};
    config->WeaponSkillLvStatRate = config->CardSkillLvStatRate = {0, 1, 1};
    // Indexed by the skill level of the piece that lends its stats. The main weapon is at level 1
    // and would lend half, the second one is at level 2 and lends a quarter.
    config->WeaponSubSlotStatBySLV = {0, 0.5f, 0.25f};
    config->CardSubSlotStatBySLV = {0, 0.5f, 0.3f};
    setStats(row(table->Characters, 7), 100, 50, 20, 10);
    setStats(row(table->Gems, 1), 10, 5, 3, 2);
    row(table->Costumes, 1).CharacterID = 7;
    row(table->Costumes, 1).HP = 1;
    store().CostumeList = {1};
    row(table->Weapons, 1).ATK = 100;
    row(table->Weapons, 1).CRI = 30;
    row(table->Weapons, 2).ATK = 60;
    row(table->Weapons, 2).CRI = 20;
    row(table->Cards, 1).HP = 40;
    row(table->Cards, 1).DEF = 11;
    row(table->Weapons, 1).Grade = row(table->Cards, 1).Grade = 1;

    hero = addChar(1, 7);
    hero->EquipWeaponUID = 21;
    hero->EquipWeapon2UID = 22;
    hero->EquipCard = {31, 0, 32};
    main = addWeapon(21, 1);
    sub = addWeapon(22, 2);
    sub->SkillLv = 2;
    gem = addGem(41, 1);
    // Only the positive values 3 and 4 count towards combat power, 7 in all.
    gem->RandOptValue = {3, -1, 0, 4, -5};
    main->SlotGemUID = {0, 41, 0, 0};
    addCard(31, 1);
    addCard(32, 1)->SkillLv = 2;

    for (const int32_t skill : {1, 2, 3}) {  // the last one isn't raised by levels
      row(table->CharacterSkillPassives, skill).CharacterID = 7;
      // The types become 0, 1 and 2, and the levels below 3, 4 and 5. Combat power counts the
      // first two, 3 + 4 = 7.
      row(table->CharacterSkillPassives, skill).Type = skill - 1;
      hero->PassvieList.push_back(std::make_shared<PassiveData>(skill, skill + 2));
    }
    battle->CombatPowerBaseMag = 2;
    battle->CombatPowerHPMag = 3;
    battle->CombatPowerATKMag = 4;
    battle->CombatPowerDEFMag = 5;
    battle->CombatPowerCRIMag = 6;
    battle->CombatPowerCharSkillMag = 1.5f;
    battle->CombatPowerSptSkillMag = battle->CombatPowerWpnSkillMag = 10;
    battle->CombatPowerSptSkillRateByGrade = {0, 0.5f};
    battle->CombatPowerWpnSkillRateByGrade = {0, 0.25f};
    battle->CombatPowerGemOptMag = 1;
    battle->ArenaCharSkillOptRate = 0.1f;
    battle->ArenaGemOptRate = 0.5f;
  }
  template <class Row>
  static void setStats(Row& row, int32_t hp, int32_t atk, int32_t def, int32_t cri) {
    row.HP = hp;
    row.ATK = atk;
    row.DEF = def;
    row.CRI = cri;
  }
  // Hands over the same equipment as objects instead of UIDs. The indexes into CardList rely on
  // SetUp adding card 31 before card 32, and the team shares the fixture's objects, so a test that
  // changes the character must copy it first.
  Shared<TeamCharData> snapshot() {
    return std::make_shared<TeamCharData>(
        TeamCharData{.CharData = hero,
                     .MainWeaponData = main,
                     .SubWeaponData = sub,
                     .CardList = {store().CardList[0], nullptr, store().CardList[1]},
                     .MainGemList = {nullptr, gem}});
  }

  Shared<CharData> hero;
  Shared<WeaponData> main, sub;
  Shared<GemData> gem;
};

TEST_F(CombatStats, countTheWeaponInHandInFull) {
  // HP is gem, main card, last card, character and costume. ATK is the weapon in hand, the share
  // of the other one and the character. With SUB in hand the main weapon and its gem lend half:
  // 105 gives 52 and the gem's 10 HP give 5.
  const struct {
    eWeaponSlot inHand;
    int32_t hp, atk, def, cri;
  } cases[] = {
      {eWeaponSlot::MAIN, 10 + 40 + 12 + 100 + 1, 105 + 15 + 50, 3 + 11 + 3 + 20, 32 + 5 + 10},
      {eWeaponSlot::SUB, 5 + 40 + 12 + 100 + 1, 60 + 52 + 50, 1 + 11 + 3 + 20, 20 + 16 + 10},
  };
  for (const auto& [inHand, hp, atk, def, cri] : cases) {
    EXPECT_EQ(GetTotalHP(*hero, inHand), hp);
    EXPECT_EQ(GetTotalATK(*hero, inHand), atk);
    EXPECT_EQ(GetTotalDEF(*hero, inHand), def);
    EXPECT_EQ(GetTotalCRI(*hero, inHand), cri);
  }
  const TeamCharData other = *snapshot();
  main->SlotGemUID = {};  // what is handed over counts, not what the weapon says
  EXPECT_EQ(GetTotalHP(*hero, main, sub, other.CardList, other.MainGemList, {}), 163);
  EXPECT_EQ(GetTotalATK(*hero, main, sub, other.MainGemList, {}), 170);
  EXPECT_EQ(GetTotalCRI(*hero, nullptr, nullptr, {}, {}), 10);
  // Without a gem list the weapon's own slots are used, and these were just emptied.
  EXPECT_EQ(GetWeaponTotalATK(main), 100);
  EXPECT_EQ(GetWeaponTotalATK(main, other.MainGemList), 105);
}

TEST_F(CombatStats, becomeWhatABattleStartsWith) {
  battle->HPRateMag = battle->ATKRateMag = 1.5f;
  battle->DEFRateMag = 0.38f;
  battle->CRIRateMag = 0.21f;
  hero->EquipWeapon2UID = 0;
  row(table->Costumes, 1).ATK = 6;  // 161 in all
  table->CardFormations.fill({{.ID = 1, .CardID1 = 1, .GetHP = 10}});
  // The formation's card isn't in the book yet, so this is 163 * 1.5 alone. With the card it gains
  // 10 percent, 244.5 * 1.1 = 268.95.
  EXPECT_FLOAT_EQ(GetMaxHp(*hero, eWeaponSlot::MAIN), 244.5f);
  store().CardBookList = {std::make_shared<CardBookData>(1, 0)};
  EXPECT_FLOAT_EQ(GetMaxHp(*hero, eWeaponSlot::MAIN), 268.95f);
  EXPECT_FLOAT_EQ(GetAttackPower(*hero, eWeaponSlot::MAIN), 241) << "without its fraction";
  EXPECT_EQ(GetDefenceRate(*hero, eWeaponSlot::MAIN), 14);
  EXPECT_EQ(GetCriticalRate(*hero, eWeaponSlot::MAIN), 8);

  const TeamCharData other = *snapshot();
  // Here the bonus of 10 percent is passed in, and the fraction goes before it is applied: 244 *
  // 1.1, not 244.5 * 1.1.
  EXPECT_FLOAT_EQ(GetMaxHp(*hero, main, nullptr, other.CardList, other.MainGemList, {}, 10), 268.4f);
  EXPECT_FLOAT_EQ(GetAttackPower(*hero, main, nullptr, other.MainGemList, {}, 10), 265.1f);
}

TEST_F(CombatStats, makeCombatPower) {
  // Each stat is multiplied by 2, divided by its own factor and cut: 163 * 2 / 3 = 108, 170 * 2 /
  // 4 = 85, 37 * 2 / 5 = 14 and 47 * 2 / 6 = 15. The cards give 10 * 0.5 * 2 times their skill
  // levels 1 and 2, the weapon 10 * 0.25 * 2.
  const int32_t stats = 108 + 85 + 14 + 15, cards = 10 + 20, weapon = 5;
  // The 21 is 7 skill levels * 1.5 * 2, and the 14 is the gem options' 7 * 2.
  EXPECT_EQ(GetCombatPower(*hero, eWeaponSlot::MAIN, eContentsPosKind::NONE_),
            stats + 21 + cards + weapon + 14);
  // In the arena skills count a tenth, 2.1 cut to 2, and gem options half.
  const int32_t inArena = stats + 2 + cards + weapon + 7;
  EXPECT_EQ(GetCombatPower(*hero, eWeaponSlot::MAIN, eContentsPosKind::ARENA), inArena);
  EXPECT_EQ(GetCombatPower(*hero, eWeaponSlot::MAIN, eContentsPosKind::ARENA_TOWER), inArena);
  EXPECT_EQ(GetCombatPower(*hero, eWeaponSlot::SUB, eContentsPosKind::NONE_),
            105 + 81 + 14 + 15 + 21 + cards + weapon + 14)
      << "skill and gems of the main weapon";

  const Shared<TeamCharData> other = snapshot();
  // For a team that is handed over, asking for SUB gives the same stats as the main weapon in
  // hand.
  EXPECT_EQ(GetEnemyCombatPower(other, eWeaponSlot::SUB, eContentsPosKind::NONE_),
            stats + 21 + cards + weapon + 14);
  EXPECT_EQ(GetEnemyCombatPower(other, eWeaponSlot::MAIN, eContentsPosKind::ARENA), inArena);
  EXPECT_EQ(GetCombatPower(other, eWeaponSlot::MAIN), stats + 21 + cards + weapon + 14);
  EXPECT_EQ(GetCombatPower(nullptr, eWeaponSlot::MAIN), 0);
  const OpenTexts texts({{270, "Power {0}"}});
  EXPECT_EQ(GetCombatPowerString(other), fillIn("Power {0}", inArena));

  other->MainWeaponData = nullptr;
  other->CardList.resize(1);
  // Without the main weapon its gem is gone as well, hence the 10 that is taken off again. The
  // second weapon still lends its quarter, 15, and only the first card is left.
  EXPECT_EQ(
      GetEnemyCombatPower(other, eWeaponSlot::MAIN, eContentsPosKind::NONE_),
      (10 + 40 + 101 - 10) * 2 / 3 + (15 + 50) * 2 / 4 + (11 + 20) * 2 / 5 + (5 + 10) * 2 / 6 + 21 + 10);
}

TEST_F(CombatStats, ofTheTowerIncludeWhatFriendsLend) {
  const Shared<TeamCharData> lent = snapshot();
  lent->CharData = std::make_shared<CharData>(*hero);
  lent->CharData->CUID = 900;
  lent->CharData->EquipWeaponUID = lent->CharData->EquipWeapon2UID = 0;
  lent->CharData->EquipCard = {};
  lent->CharData->PassvieList.clear();
  store().TowerFriendTeamData = {std::make_shared<TeamData>()};
  store().TowerFriendTeamData[0]->charlist = {nullptr, lent};
  store().WeaponList.clear();
  store().GemList.clear();
  const int32_t stats = 67 + 25 + 8 + 3;
  // The character itself has neither equipment nor skills now, so the 5 and the 7 can only come
  // from the weapon and gem in the friend's team. Its cards add nothing, and the null entry before
  // it is passed over.
  EXPECT_EQ(GetCombatPower(*lent->CharData, eWeaponSlot::MAIN, eContentsPosKind::ARENA_TOWER), stats + 5 + 7);
  EXPECT_EQ(GetCombatPower(*lent->CharData, eWeaponSlot::MAIN, eContentsPosKind::ARENA), stats);
}

TEST_F(CombatStats, previewEnchantingInTwoSteps) {
  auto& weapon = row(table->Weapons, 1);
  weapon.ATK = 318;
  weapon.EnchantGroup = 4;
  table->Enchants.fill({{.GroupID = 4, .Level = 1, .IncreaseValue = 15}});
  config->WeaponSkillLvStatRate[1] = 1.05f;
  main->EnchantLv = 1;
  // The weapon itself is cut once at the end: 318 * 1.05 * 1.15 = 383.98.
  EXPECT_EQ(main->GetWeaponATK(), 383);
  // The preview cuts before enchanting too: 318 * 1.05 gives 333, and 333 * 1.15 = 382.95 gives
  // 382.
  EXPECT_EQ(GetWeaponATK(1, 0, 1, 1, weapon), 382);
  EXPECT_EQ(GetWeaponATK(1, 0, 1, 0, weapon), 333);
  EXPECT_EQ(GetWeaponATK(1, 0, 1, 2, weapon), 333) << "no such level";
  EXPECT_EQ(GetCardDEF(1, 0, 1, 0, row(table->Cards, 1)), 11);
  const std::pair<int32_t, int32_t> gemStats[] = {{0, 0}, {1, 10}, {2, 5}, {3, 3}, {4, 2}, {5, 0}};
  for (const auto& [i, value] : gemStats)
    EXPECT_EQ(GetTypeStatusGem(i, 1, 0, row(table->Gems, 1)), value) << i;
}

TEST_F(CombatStats, addUpForPickers) {
  // The 1000 shows that each call adds to what is there instead of starting anew.
  StatusAry stats{1000, 0, 0, 0};
  GetGemTotalStat(main->SlotGemUID, stats);
  EXPECT_EQ(stats, (StatusAry{1010, 5, 3, 2}));
  GetCardTotalStat(hero->EquipCard, stats);
  EXPECT_EQ(stats, (StatusAry{1062, 5, 17, 2}));
  GetWeaponTotalStat(21, 22, stats);
  // ATK grows by 100 + 15, not 105 + 15: gems are left to GetGemTotalStat, or they would count
  // twice here.
  EXPECT_EQ(stats, (StatusAry{1062, 120, 17, 37}));
}
