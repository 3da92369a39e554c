/*
 * Checks the opponents that the computer provides for the arena, and the power of both sides'
 * teams. A search answer goes into the store's MatchTeam, and GetArenaEnemyRandomTeam then works
 * on it: the user id and the row for the player's grade decide whether the answer's characters
 * stay or a drawn team replaces them. For power, both teams hold the same character, so badges,
 * streaks and lent characters are measured against one known number.
 */
#include <set>

#include "engine/math/random.h"
#include "rules/arena_opponents.h"
#include "rules/arena_power.h"
#include "rules/arena_teams.h"
#include "rules/combat_stats.h"
#include "support/rules.h"
#include "support/texts.h"

namespace {

using namespace GameSupport;

constexpr int32_t kGradeId = 5;

// Three characters with all that a computer opponent can get, and some things that it can't.
class ArenaOpponents : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    std::vector<GameTable::Character::Param> characters;
    std::vector<GameTable::Costume::Param> costumes;
    std::vector<GameTable::Weapon::Param> weapons;
    std::vector<GameTable::CharacterSkillPassive::Param> skills;
    for (const int32_t id : {12, 13, 14}) {
      characters.push_back({.ID = id});
      costumes.push_back({.ID = id * 10, .CharacterID = id, .ColorCnt = 3, .PreVisible = 1});
      costumes.push_back({.ID = id * 10 + 1, .CharacterID = id});
      weapons.push_back({.ID = id * 1000 + 1, .Grade = 1, .PreVisible = 1});
      weapons.push_back({.ID = id * 1000 + 2, .Grade = 3, .PreVisible = 1});
      // Of the right grade but without PreVisible, like the second costume above, so neither may
      // be drawn. For WpnGrade 3 that leaves the weapon before it.
      weapons.push_back({.ID = id * 1000 + 3, .Grade = 3});
      // Character 12 gets 12200 to 12240 in steps of 10, and the last shares command 0 with the
      // first. 12230 points to the row with LimitLevel 40, above the CharLv of 30 in npc, so it
      // stays out and three commands remain to be filled.
      for (int32_t i = 0; i < 5; ++i)  // two for one command, and one for experienced characters only
        skills.push_back({.ID = id * 1000 + 200 + i * 10,
                          .CommandIndex = i == 4 ? 0 : i,
                          .Type = 2,
                          .ItemReqListID = i == 3 ? 1 : 999});
      skills.push_back({.ID = id * 1000 + 1, .CharacterID = id, .Slot = 9, .Type = 1});
      skills.push_back({.ID = id * 1000 + 2, .CharacterID = id, .Slot = 10, .Type = 1});
      skills.push_back({.ID = id * 1000 + 3, .CharacterID = id, .Slot = 1, .Type = 2});
    }
    table->Characters.fill(std::move(characters));
    table->Costumes.fill(std::move(costumes));
    table->Weapons.fill(std::move(weapons));
    table->CharacterSkillPassives.fill(std::move(skills));
    row(table->ItemReqLists, 1).LimitLevel = 40;
    for (const int32_t id : {1, 2, 3, 4}) {
      row(table->Cards, id).Grade = 3;
      row(table->Cards, id).PreVisible = id != 4;
      row(table->Cards, id).Type = 2;
    }
    // The player's grade id leads to this row, and its grade and tier then pick the row of
    // NPCCharRnds: 2 and 1 match npc, not the row with ID 1.
    row(table->ArenaGrades, kGradeId).Grade = 2;
    row(table->ArenaGrades, kGradeId).Tier = 1;
    store().UserBattleData->Now_GradeId = kGradeId;
    battle->ArenaEnemyCharPassvieRate = 0.25f;
    client->NPCCharRnds.fill({{.ID = 1, .Grade = 1, .Tier = 1}, npc});
  }
  void search(uint64_t uuid) {
    PktInfoArenaSearchEnemyAck found;
    found.enemyInfo_.userInfo_.uuid_ = uuid;
    found.enemyInfo_.userInfo_.rank_ = 7;
    found.enemyInfo_.charInfos_[1].charID_ = 12;
    found.enemyInfo_.charInfos_[1].charLv_ = 30;
    // The answer has to be in MatchTeam before the draw, so that what the draw doesn't replace,
    // such as rank 7, stays as the server sent it.
    store().MatchTeam->SetPktData(found.enemyInfo_);
    GameSupport::GetArenaEnemyRandomTeam(found);
  }
  const TeamData& team() { return *store().MatchTeam; }
  static std::string passivesOf(const CharData& character) {
    std::string text;
    for (const auto& passive : character.PassvieList)
      text += fillIn("{0}:{1} ", passive->SkillID, passive->SkillLevel);
    return text;
  }

  // The stray blanks test the parsing. Two numbers, as in NickName and Score, are a range with
  // both ends included.
  const ComputerOpponent npc{.ID = 2,
                             .MarkID = "11, 12 ,13",
                             .UserRank = "20",
                             .NickName = "5,9",
                             .Score = " 100 , 200",
                             .Grade = 2,
                             .Tier = 1,
                             .BadgeCnt = "2",
                             .CharCnt = 2,
                             .CharGrade = 4,
                             .CharLv = "30",
                             .WpnGrade = 3,
                             .WpnLv = "15,16",
                             .WpnSLv = 2,
                             .WpnWake = 1,
                             .SptGrade = 3,
                             .SptLv = "9",
                             .SptSLv = 3,
                             .SptWake = 2};
};

TEST_F(ArenaOpponents, PlayersLearnPassives) {
  search(10000);
  EXPECT_EQ(team().UUID, 10000);
  // The passive's level follows from the character's: 30 x 0.25 = 7.5, which becomes 8.
  EXPECT_EQ(passivesOf(*team().charlist[1]->CharData), "12001:8 ");
}

TEST_F(ArenaOpponents, TheComputersTeamIsDrawnInOrder) {
  const OpenTexts texts({{1498, "Rival "}});
  for (uint64_t seed = 1; seed <= 20; ++seed) {
    random::seed(seed);
    search(9999);
    // The same seed replays the draws, so their order is part of what is tested: name, score,
    // mark, then the characters. A draw added before or between them would shift those that
    // follow.
    random::seed(seed);
    const int32_t name = random::inclusive(5, 9), score = random::inclusive(100, 200);
    const int32_t mark = random::below(11, 14);
    std::vector<int32_t> characters{12, 13, 14};
    // With a CharCnt of 2 the places fill from the last one, and place 0 stays empty. A character
    // drawn for one place is no longer there for the next.
    for (size_t slot : {2, 1}) {
      const auto drawn = characters.begin() + random::below(0, static_cast<int32_t>(characters.size()));
      EXPECT_EQ(team().charlist[slot]->CharData->TableID, *drawn);
      characters.erase(drawn);
    }
    EXPECT_FALSE(team().charlist[0]);
    EXPECT_EQ(team().UserNickName, "Rival " + toText(name));
    EXPECT_EQ(team().Score, score);
    EXPECT_EQ(team().UserMark, mark);
    EXPECT_EQ(team().UserLv, 20);
  }
  EXPECT_EQ(team().UUID, 9999);
  EXPECT_EQ(team().Rank, 7);
}

TEST_F(ArenaOpponents, TheComputersCharactersSuitTheirRow) {
  const Shared<TeamCharData> member = CreateArenaEnemyTeamCharData(12, npc);
  const CharData& character = *member->CharData;
  EXPECT_EQ(character.EquipCostumeID, 120);
  EXPECT_LT(character.CostumeColor, 3);
  EXPECT_EQ(member->MainWeaponData->TableID, 12002);
  EXPECT_GE(member->MainWeaponData->Level, 15);
  EXPECT_EQ(member->MainGemList, SharedList<GemData>(4));

  const auto& skills = character.EquipSkill;
  for (const int32_t skill : {12210, 12220}) EXPECT_TRUE(character.IsEquipSkill(skill));
  // Both or neither of the two would make the answers equal, so exactly one must be equipped.
  EXPECT_NE(character.IsEquipSkill(12200), character.IsEquipSkill(12240)) << "one for each command";
  // The order counts too: the equipped skills come first, from the third place back to the first,
  // and the passive raised by level comes last.
  EXPECT_EQ(passivesOf(character),
            fillIn("{0}:1 {1}:1 {2}:1 12301:1 12001:8 ", skills[2], skills[1], skills[0]));

  std::set<int64_t> cards(character.EquipCard.begin(), character.EquipCard.end());
  // Card 4 lacks PreVisible, so three different cards can only be 1, 2 and 3; a repeat would leave
  // the set short.
  EXPECT_EQ(cards, (std::set<int64_t>{1, 2, 3}));
  EXPECT_EQ(member->CardList[0]->Type, 2);
  EXPECT_EQ(member->CardList[0]->Level, 9);
  EXPECT_FALSE(CreateArenaEnemyTeamCharData(99, npc));

  ComputerOpponent unusual = npc;
  unusual.CharCnt = 9;
  EXPECT_EQ(CreateComputerTeam(unusual)->charlist.size(), 3u);
  // Nothing here has grade 9. The weapon then falls back on another grade, while the card list
  // comes back empty.
  unusual.WpnGrade = unusual.SptGrade = 9;
  EXPECT_TRUE(CreateArenaDummyWeaponData(12000, unusual)) << "of any grade";
  // A table id given by the caller bypasses the draw, even for another character's weapon without
  // PreVisible.
  EXPECT_EQ(CreateArenaDummyWeaponData(12000, npc, 13003)->TableID, 13003);
  EXPECT_TRUE(CreateArenaDummyCardList(unusual).empty());
}

TEST_F(ArenaOpponents, TheComputersBadgesShareNoOption) {
  table->BadgeOpts.fill(
      {{.OptionID = 1}, {.OptionID = 2}, {.OptionID = 3}, {.OptionID = 4}, {.OptionID = 5}, {.OptionID = 6}});
  const SharedList<BadgeData> badges = CreateArenaDummyBadgeList(npc);
  ASSERT_EQ(badges.size(), 3u);
  std::set<int32_t> options;
  // Two badges use up all six options, so one that came twice would leave another out of the set.
  for (const size_t i : {0, 1}) options.insert(badges[i]->OptID.begin(), badges[i]->OptID.end());
  EXPECT_EQ(options, (std::set<int32_t>{1, 2, 3, 4, 5, 6}));
  EXPECT_EQ(badges[1]->PosSlotNum, 1);
  // BadgeCnt is 2, yet the list has three places; the last holds a blank badge, not null.
  EXPECT_EQ(badges[2]->PosKind, 0);
}

TEST_F(ArenaOpponents, WithoutARowTheServersAnswerStays) {
  // Neither id was given a row in ArenaGrades, so no opponent can be picked and character 12 of
  // the answer stays.
  for (const int32_t grade : {kGradeId + 1, 999}) {
    store().UserBattleData->Now_GradeId = grade;
    search(9999);
    EXPECT_EQ(team().charlist[1]->CharData->TableID, 12);
  }
}

// One character of power 1000, alone in each team.
class ArenaPower : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    config->CharGradeStatRate = {0, 1};
    row(table->Characters, 7).HP = 1000;
    battle->CombatPowerBaseMag = battle->CombatPowerHPMag = battle->TeamPowerCharMag = 1;
    battle->ArenaWinLoseBuffRate = 0.075f;
    const auto own = addChar(1, 7);
    // 99 belongs to nobody and 0 is an empty place; both must add nothing to the power.
    store().TeamcharList = {99, 1, 0};
    auto member = std::make_shared<TeamCharData>();
    member->CharData = own;
    store().MatchTeam->charlist = {nullptr, member};
    power = GetEnemyCombatPower(member, eWeaponSlot::MAIN, eContentsPosKind::ARENA);
    // The comparisons allow a difference of 1, which would prove little if the power itself were
    // tiny.
    ASSERT_GT(power, 100);
  }
  void addBadge(SharedList<BadgeData>& list, eContentsPosKind kind) {
    BadgeData& badge = *list.emplace_back(std::make_shared<BadgeData>());
    badge.PosSlotNum = static_cast<int32_t>(list.size()) - 1;
    badge.PosKind = toNumber(kind);
    badge.OptID[0] = 3;
    badge.OptVal[0] = badge.Level = 1;
  }
  int32_t power = 0;
};

TEST_F(ArenaPower, FollowsTheStreakButInAPromotion) {
  ::UserBattleData& record = *store().UserBattleData;
  struct Case {
    int32_t streak, promotion;
    float rate;
  };
  // 1 + 4 x 0.075 = 1.3. For -20 the sum would be 1 - 1.5 = -0.5, so the rate stops at 0.01. While
  // a promotion match remains, the streak is ignored.
  for (const Case& c : {Case{0, 0, 1}, {4, 0, 1.3f}, {-20, 0, 0.01f}, {4, 1, 1}}) {
    record.Now_WinLoseCnt = c.streak;
    record.Now_PromotionRemainCnt = c.promotion;
    EXPECT_NEAR(GetArenaEnemyTeamPower(), static_cast<float>(power) * c.rate, 1);
  }
}

TEST_F(ArenaPower, GrowsWithBadgesThatShareTheirMainOption) {
  EXPECT_EQ(GetArenaTeamPower(eContentsPosKind::ARENA), power);
  EXPECT_EQ(GetArenaTeamPower(eContentsPosKind::CHAR), 0);
  row(table->BadgeOpts, 3).BattlePowerRate = 10;
  // The bonus sits at index 3, so it takes three badges with the same main option. Their 1.5 comes
  // on top of the characters' own 1, hence the factor of 2.5 below.
  config->BadgeSetAddRate = {0, 0, 0, 1};
  battle->TeamPowerBadgeMag = 0.0125f;
  for (int32_t i = 0; i < 3; ++i) {
    addBadge(store().BadgeList, eContentsPosKind::ARENA);
    addBadge(store().MatchTeam->badgelist, eContentsPosKind::ARENA);
  }
  // 3 badges of (1 + 1) x 10, doubled: 120 x 0.0125.
  EXPECT_NEAR(GetArenaTeamPower(eContentsPosKind::ARENA), static_cast<float>(power) * 2.5f, 1);
  EXPECT_NEAR(GetArenaEnemyTeamPower(), static_cast<float>(power) * 2.5f, 1);
}

TEST_F(ArenaPower, CountsLentCharactersInTheTower) {
  store().TowercharList = {1, 0, 0};
  const int32_t alone = GetArenaTeamPower(eContentsPosKind::ARENA_TOWER);
  const auto lent = std::make_shared<CharData>();
  lent->Init(50, 7);
  const auto team = store().TowerFriendTeamData.emplace_back(std::make_shared<TeamData>());
  team->charlist.emplace_back(std::make_shared<TeamCharData>())->CharData = lent;
  // This gives the lent character place 2 by its uid, while its data lies in TowerFriendTeamData.
  // It has the same table row as the player's own character, hence twice the power.
  store().ArenaTowerFriendContainer->Add(2, 50);
  EXPECT_EQ(GetArenaTowerTeamCharList(), (std::vector<int64_t>{1, 0, 50}));
  EXPECT_EQ(GetArenaTeamPower(eContentsPosKind::ARENA_TOWER), 2 * alone);
}

}  // namespace
