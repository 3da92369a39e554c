/*
 * Checks characters and what hangs on them: stats, costume flags, equipped cards, passive skills,
 * dyes and buffs. Most tests put rows into the tables, build a record directly or from a packet,
 * and compare what its methods derive from both. Equipped cards are looked up in the account's
 * card list, so tests about them fill that list first. Damaged numbers, unknown ids and indexes
 * out of range are mixed in, since the records must answer those with a defined value.
 */
#include "assets/config/game_config.h"
#include "engine/store/settings.h"
#include "support/account.h"
#include "support/saved_keys.h"

class Characters : public AccountTest {
 protected:
  // Cards 11, 12 and so on, of these types.
  void ownCards(const std::vector<eCARDTYPE>& types) {
    for (const eCARDTYPE type : types) {
      store().CardList.push_back(std::make_shared<CardData>(11 + std::ssize(store().CardList), 1));
      store().CardList.back()->Type = toNumber(type);
    }
  }
};

TEST_F(Characters, growByLevelThenByGrade) {
  auto config = std::make_shared<GameConfig>();
  config->CharGradeStatRate = {0, 1, 1.2f, 0.5f};
  store().GameConfig = config;
  auto& human = row(table->Characters, 7);

  // A stat is the base plus the growth for the levels above the first, cut to a whole number, then
  // multiplied by the grade's rate and cut again. For the first row that is 9 * 12.5 = 112.5, so
  // 112, and 1112 * 1.2 = 1334.4.
  const struct {
    int32_t base;
    float perLevel;
    int32_t level, grade, stat;
  } cases[] = {
      {1000, 12.5f, 10, 2, 1334},  // 1000 + 112, then 1334.4
      {1000, 12.5f, 1, 2, 1200},
      {10, -0.9f, 4, 1, 8},                // -2.7 is cut to -2
      {9, 0, 1, 3, 4},                     // 4.5
      {1000, 12.5f, 10, 4, 0},             // a grade that the configuration doesn't know
      {1000, 12.5f, 10, -1, 0},            //
      {1, 1e9f, INT32_MAX, 1, INT32_MAX},  // damaged numbers
  };
  for (const auto& [base, perLevel, level, grade, stat] : cases) {
    human.HP = human.ATK = human.DEF = human.CRI = base;
    human.IncHP = human.IncATK = human.IncDEF = human.IncCRI = perLevel;
    CharData character;
    character.Init(1, 7);
    character.Level = level;
    character.Grade = grade;
    EXPECT_EQ(character.GetCharHP(), stat) << base << " at level " << level << ", grade " << grade;
    EXPECT_EQ(character.GetCharATK(), stat);
    EXPECT_EQ(character.GetCharDEF(), stat);
    EXPECT_EQ(character.GetCharCRI(), stat);
  }

  // Four different values show that each getter reads its own column; in the loop above a mix-up
  // would go unseen. The huge growth of the last row is still set, but at level 1 it adds nothing.
  human.HP = 100;
  human.ATK = 200;
  human.DEF = 300;
  human.CRI = 400;
  CharData character;
  character.Init(1, 7);
  EXPECT_EQ(character.GetCharHP(), 100);
  EXPECT_EQ(character.GetCharATK(), 200);
  EXPECT_EQ(character.GetCharDEF(), 300);
  EXPECT_EQ(character.GetCharCRI(), 400);
  character.Init(1, 999);
  EXPECT_EQ(character.GetCharHP(), 0) << "a character that the tables don't know";
}

TEST_F(Characters, haveTheHairBitOfTheirCostumeTurned) {
  row(table->Costumes, 3).SubHairChange = 1;
  const struct {
    uint32_t costume, packet;
    // The costume flips the bit worth 2 instead of setting it: 0 becomes 2, 2 becomes 0, and 5
    // becomes 7. Costume 4 lacks the setting and 999 has no row, so their flags pass unchanged.
    int32_t state;
  } cases[] = {{3, 0, 2}, {3, 2, 0}, {3, 5, 7}, {4, 0, 0}, {4, 2, 2}, {999, 2, 2}};
  for (const auto& [costume, packet, state] : cases) {
    PktInfoChar info;
    info.costumeID_ = costume;
    info.skinStateFlag_ = packet;
    CharData character;
    character.SetPktData(info);
    EXPECT_EQ(character.CostumeStateFlag, state) << "costume " << costume << " with " << packet;

    PktInfoCharSkinColor colors;
    colors.skinStateFlag_ = packet;
    colors.costumeClr_ = 9;
    // Cleared so that the next check sees what the colour packet sets. That packet carries no
    // costume, so the flip relies on the one taken from the character packet before.
    character.CostumeStateFlag = 0;
    character.SetPktSkinColorData(colors);
    EXPECT_EQ(character.CostumeStateFlag, state);
    EXPECT_EQ(character.CostumeColor, 9);
  }
}

TEST_F(Characters, knowTheirCards) {
  ownCards({eCARDTYPE::ASSIST, eCARDTYPE::PROTECT, eCARDTYPE::ASSIST, eCARDTYPE::ASSIST});
  CharData character;
  character.EquipCard = {11, 0, 13};
  EXPECT_TRUE(character.IsEquipCard(13));
  EXPECT_FALSE(character.IsEquipCard(12));
  EXPECT_EQ(character.GetEquipCardIndex(13), 2);
  // Zero marks a free slot, so searching for uid 0 finds the first one.
  EXPECT_EQ(character.GetEquipCardIndex(0), 1) << "the first free slot";
  EXPECT_EQ(character.GetEquipCard(11), store().CardList[0]);
  EXPECT_EQ(character.GetEquipCard(12), nullptr) << "owned, but not equipped";
  EXPECT_EQ(character.GetEquipCardTypeCount(toNumber(eCARDTYPE::ASSIST)), 2);
  EXPECT_FALSE(character.IsEquipCardType(toNumber(eCARDTYPE::PROTECT)));
  // Index 3 lies past the three slots and must answer false.
  EXPECT_FALSE(character.IsEquipCardTypeIndex(3, toNumber(eCARDTYPE::ASSIST)));

  character.EquipCard = {11, 11, 99};
  EXPECT_EQ(character.GetEquipCardCount(), 2) << "card 99 was sold";
  EXPECT_FALSE(character.DelEquipCard(11));
  // Both slots that held 11 are emptied, not just the first.
  EXPECT_EQ(character.EquipCard, (std::array<int64_t, 3>{0, 0, 99}));

  character.EquipCard = {250, 251, (int64_t{1} << 32) + 1};  // another player's, by table id
  EXPECT_EQ(character.GetEquipCardCountWithTableData(), 1);
  const auto assist = toNumber(eCARDTYPE::ASSIST);
  // The list holds three assist cards, 11, 13 and 14, but 14 stands fourth and isn't looked at.
  EXPECT_EQ(CharData::GetEquipCardTypeCountWithTableData(store().CardList, assist), 2)
      << "of the first three";
  // A null entry is skipped rather than dereferenced.
  EXPECT_EQ(CharData::GetEquipCardTypeCountWithTableData({nullptr, store().CardList[0]}, assist), 1);
}

TEST_F(Characters, areSavedWithTheirSkills) {
  // The number of the record takes the place of #. The spelling of these keys is part of the saved
  // format: correcting it would leave data that was stored earlier unread.
  expectKeys<CharData>({"CharData_UID_#",
                        "CharData_PassvieLevelCount_#",
                        "CharData_TableID_#",
                        "CharData_Grade_#",
                        "CharData_Level_#",
                        "CharData_Exp_#",
                        "CharData_PassviePoint_#",
                        "CharData_EquipCostumeID_#",
                        "CharData_EquipWeaponUID_#",
                        "CharData_EquipWeapon2UID_#",
                        "CharData_EquipWeaponSkinTID_#",
                        "CharData_EquipWeapon2SkinTID_#",
                        "CharData_CostumeStateFlag_#",
                        "CharData_CostumeColor_#",
                        "CharData_PassvieIDList_#_0",
                        "CharData_PassvieIDList_#_1",
                        "CharData_PassvieLevelList_#_0",
                        "CharData_PassvieLevelList_#_1",
                        "CharData_EquipSkill_#_0",
                        "CharData_EquipSkill_#_3",
                        "CharData_CardSkill_#_0",
                        "CharData_CardSkill_#_2"});

  CharData saved;
  saved.Init((int64_t{1} << 32) + 1, 7);
  saved.FavorPreCnt = 1;
  // The ids are out of order on purpose; loading must keep the order of the list and not sort it.
  for (const int32_t skill : {30, 10, 20})
    saved.PassvieList.push_back(std::make_shared<PassiveData>(skill, 2));
  saved.SaveData(0);
  CharData character;
  character.LoadData(0);
  EXPECT_EQ(character.CUID, 1) << "the low half";
  // Only the table id is stored, so the pointers to table rows, here and for the skills below,
  // have to be looked up again on loading.
  EXPECT_EQ(character.TableData, table->FindCharacter(7));
  EXPECT_EQ(character.FavorPreCnt, 5) << "isn't stored";
  ASSERT_EQ(character.PassvieList.size(), 3u);
  EXPECT_EQ(character.PassvieList[1]->SkillID, 10);
  EXPECT_EQ(character.PassvieList[2]->TableData, table->FindCharacterSkillPassive(20));

  settings::setInt("CharData_PassvieLevelCount_0", INT32_MAX);
  character.LoadData(0);
  // Reading stops at the first skill without saved keys, so the wrong length costs neither time
  // nor memory.
  EXPECT_EQ(character.PassvieList.size(), 3u) << "a damaged length";
  character.LoadData(1);
  // Record 1 was never saved, and loading it must also clear the skills left from record 0.
  EXPECT_TRUE(character.PassvieList.empty());
}

TEST_F(Characters, haveSkillsThatGrow) {
  auto& skill = row(table->CharacterSkillPassives, 5);
  skill.Value1 = 10;
  skill.IncValue1 = 0.25f;
  skill.Value2 = 1;
  skill.IncValue2 = 2;
  const PassiveData learned(5, 3);
  // At level 3 the growth counts twice: 10 + 2 * 0.25.
  EXPECT_EQ(learned.GetValue1(), 10.5f);
  // The level passed in replaces the learned one, so nothing is added; level 3 would give 5.
  EXPECT_EQ(learned.GetValue2(1), 1);
  EXPECT_EQ(PassiveData(999, 3).GetValue1(), 0);
}

TEST_F(Characters, ignoreStateFlagsOutsideTheirBits) {
  CharData character;
  character.DoOnCostumeStateFlag(eCostumeStateFlag::CSF_ATTACH_5);
  // The flags are 32 bits wide. If an index wrapped around, 33 would set bit 1, and 38 would hit
  // bit 6, which is the one that CSF_ATTACH_5 uses and which gives the 64 below.
  character.DoOnCostumeStateFlag(eCostumeStateFlag{33});
  EXPECT_EQ(character.CostumeStateFlag, 64);
  EXPECT_FALSE(character.IsOnCostumeStateFlag(eCostumeStateFlag{38}));
  character.DoOffCostumeStateFlag(eCostumeStateFlag{38});
  EXPECT_TRUE(character.IsOnCostumeStateFlag(eCostumeStateFlag::CSF_ATTACH_5));
  character.DoOffCostumeStateFlag(eCostumeStateFlag::CSF_ATTACH_5);
  EXPECT_EQ(character.CostumeStateFlag, 0);
}

TEST_F(Characters, wearTheColoursOfThePacket) {
  PktInfoCostume::Piece info;
  info.tableID_ = 8;
  info.lockFlag_ = 5;
  info.part1_.red_ = 255;
  info.part1_.green_ = 128;
  info.part3_.blue_ = 255;
  const MyDyeingData dyed(info);
  EXPECT_EQ(dyed.TableId, 8);
  EXPECT_EQ(dyed.LockFlag, 5);
  EXPECT_TRUE(dyed.DyeingData->IsFirstDyeing);
  // Channels are scaled from 0-255 to 0-1 and alpha is set to 1. The second part was never filled
  // in and becomes opaque black.
  EXPECT_EQ(dyed.DyeingData->PartsColorList,
            (std::vector<Color>{{1, 128 / 255.0f, 0, 1}, {0, 0, 0, 1}, {0, 0, 1, 1}}));
}

TEST_F(Characters, haveBuffsWithAndWithoutAnEnd) {
  row(table->Buffs, 1).Type = "Buff_MaxAP";
  row(table->Buffs, 2).Type = "buff_maxap";
  const struct {
    uint32_t id;
    // The type is found by the exact text, so the lower-case name gives NONE, as does an id
    // without a row.
    eBuffEffectType type;
  } cases[] = {{1, eBuffEffectType::Buff_MaxAP}, {2, eBuffEffectType::NONE}, {999, eBuffEffectType::NONE}};
  for (const auto& [id, type] : cases) {
    PktInfoEffect::BuffP lasting;
    lasting.tableID_ = id;
    BuffEffectData buff;
    buff.SetBuffEffectData(lasting);
    EXPECT_EQ(buff.BuffEffectType, type) << id;
    // This kind of packet has no end, which is stored as the latest possible time so that
    // comparisons with now need no special case.
    EXPECT_EQ(buff.BuffEndTime, kMaxDateTime);
  }
  BuffEffectData buff;
  buff.SetBuffEffectData(PktInfoEffect::Buff());
  // A packet that can have an end but leaves it at zero gives no time at all, unlike the lasting
  // kind above.
  EXPECT_TRUE(buff.BuffEndTime.isNone());
}
