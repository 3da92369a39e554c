/*
 * Creates players from table rows and an account record and checks the numbers they fight with:
 * life, attack, skill points, combo, weapon changes, death and the arena. SetUp fills tables with
 * round values and equips one character; giveOption hangs a battle option on a weapon, which has
 * to happen before the player is created. Then enter only creates the player, while fight also
 * starts game and mission, after which gem and passive skill count. Expected values are worked out
 * from the rows, and play moves the time.
 */
#include "battle/player/Player.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

using enum eBOFuncType;

// Counts defeats.
class HerosWorld : public World {
  CLASS(HerosWorld, World)
  int32_t deaths = 0;
  void OnEvent(BaseEvent& evt) override {
    // Counts the defeat and keeps it from World, whose own handling is left to the other events.
    if (evt.eventType == eEventType::EVENT_GAME_PLAYER_DEAD) return void(++deaths);  // and it goes on
    Super::OnEvent(evt);
  }
};
REGISTER_CLASS(HerosWorld)

class ActionHerosCut : public ActionSelectSkillBase {
  CLASS(ActionHerosCut, ActionSelectSkillBase)
};
REGISTER_CLASS(ActionHerosCut)

constexpr int32_t kHero = 7, kUltimate = kHero * 1000 + 301;
constexpr const char* kTemplate = R"({"name": "Fighter_G", "layer": 8, "components": [{"class": "Player"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})";

// A character with two weapons, a gem in the first one, and a card in its second slot.
class Players : public FightTest {
 protected:
  using Set = GameClientTable::BattleOptionSet::Param;

  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Attack01, 0.5f, {strike(0.1f)}, 0.3f);
    clip(eAnimation::Hit, 0.2f);
    clip(eAnimation::Die, 0.5f);
    // Stands behind the hero's place at the origin, near enough for its blow to hit.
    enemy = fighter(eLayer::Enemy, {0, 0, -1.5f});
    BundleWriter writer;
    writer.add("template", "Fighter_G", kTemplate, false);
    assets::open("update", Bundle::openBytes(writer.bytes()));

    stage = create("HerosWorld")->add<HerosWorld>();
    stage->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    stage->EnemyMgr = enemies;
    // Shares enemies and projectiles with the fixture's world, though the players belong to this
    // stage.
    stage->ProjectileMgr = world->ProjectileMgr;

    config->CharGradeStatRate = {1, 1};
    config->WeaponWakeStatRate = config->CardWakeStatRate = config->GemWakeStatRate = {1};
    config->WeaponSkillLvStatRate = config->CardSkillLvStatRate = {1, 1, 1};
    config->WeaponSubSlotStatBySLV = config->CardSubSlotStatBySLV = {0, 0, 0};
    // Rates of 1 leave the rows' numbers as they are: 100 of the character and 100 of the first
    // weapon make 200 attack, with the second one 150.
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    // The x in the option list isn't a number; just set 9 is expected to come out of it.
    row(table->Characters, kHero) = {
        .ID = kHero, .Model = "Test/Fighter", .CharBOSetList = "9,x", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
    row(table->Weapons, 1).ATK = 100;
    row(table->Weapons, 2).ATK = 50;
    row(table->Weapons, 1).UseSP = row(table->Weapons, 2).UseSP = 300;
    row(table->Gems, 1).RandOptGroup = 5;
    table->GemRandOpts.fill({{.GroupID = 5, .ID = 1, .EffectType = "x_HpUp_Stat", .Min = 96, .Value = 1.5f},
                             {.GroupID = 5, .ID = 2, .EffectType = "x_BossMob_Damage", .Min = 30}});

    using enum eCHARSKILLPASSIVETYPE;
    // The new row joins those already in the table, because fill is given the whole list.
    auto skills = table->CharacterSkillPassives.rows();
    skills.push_back({.ID = kUltimate, .Type = toNumber(SELECT_ULTIMATE), .SkillAction = "HerosCut"});
    table->CharacterSkillPassives.fill(std::move(skills));
    // At level 3 this is 100 + 2 * 50 = 200 thousandths, a factor of 1.2 on attack.
    row(table->CharacterSkillPassives, 1) = {
        .ID = 1, .Type = toNumber(UPGRADE_NORMAL), .Effect = "x_AtkUp_Stat", .Value1 = 100, .IncValue1 = 50};
    // Three names in one row make a chain of three actions, each the child of the one before.
    row(table->CharacterSkillPassives, 2) = {
        .ID = 2, .Type = toNumber(SELECT_NORMAL), .SkillAction = "HerosCut,HerosCut,HerosCut"};

    record = addChar(1, kHero);
    // The record holds only ids; the items with these ids are added below.
    record->EquipWeaponUID = 21;
    record->EquipWeapon2UID = 22;
    record->EquipCard = {0, 31, 0};
    record->EquipSkill[1] = 2;
    record->PassvieList = {std::make_shared<PassiveData>(1, 3)};
    addWeapon(21, 1)->SlotGemUID[0] = 41;
    addWeapon(22, 2);
    addCard(31, 1);
    const auto gem = addGem(41, 1);
    // Values belong to the ids by position: option 1 has 3 steps, option 2 none.
    gem->RandOptID = {1, 2};
    gem->RandOptValue = {3, 0};
  }

  // What the weapon in that slot does; 1 for the first one.
  void giveOption(int32_t weapon, eBOTimingType timing, eBOFuncType function, Set set) {
    // Ids count up from 1, and each set shares its id with its one option row. Whatever id or cool
    // time the caller put in is overwritten.
    set.ID = set.BattleOptionID = static_cast<int32_t>(sets_.size()) + 1;
    set.BOCoolTime = -1;
    sets_.push_back(set);
    rows_.push_back({.ID = set.ID,
                     .CheckTimingType = std::string(enumName(timing)),
                     .BOTarType = "Self",
                     .BOBuffType = "Buff",
                     .BOFuncType = std::string(enumName(function))});
    // The tables are filled from copies, since the lists are kept and filled in again, one longer,
    // at the next call.
    client->BattleOptionSets.fill(std::vector(sets_));
    client->BattleOptions.fill(std::vector(rows_));
    // A later call for the same weapon replaces its option; the former row stays in the table, but
    // this weapon no longer points to it.
    row(table->Weapons, weapon).WpnAddBOSetID1 = set.ID;
  }
  // Takes the place of the stage's former player, who isn't removed here.
  Player* enter(bool isFriend = false) {
    stage->Player = GameSupport::CreatePlayer(record, isFriend, false);
    return stage->Player;
  }
  Player* fight() {
    Player* player = enter();
    player->OnGameStart();
    player->OnMissionStart();
    play(0.1f);
    return player;
  }

  Shared<CharData> record;
  HerosWorld* stage = nullptr;
  Fighter* enemy = nullptr;

 private:
  std::vector<Set> sets_;
  std::vector<GameClientTable::BattleOption::Param> rows_;
};

TEST_F(Players, BringWhatTheStageAllows) {
  client->BattleOptionSets.fill({{.ID = 9, .BattleOptionID = 9}});
  client->BattleOptions.fill({{.ID = 9}});
  const struct {
    eSTAGETYPE stage;
    bool isFriend;
    size_t cards, skills, options;
    bool hasSecondWeapon;
  } cases[] = {{eSTAGETYPE::STAGE_MAIN_STORY, false, 1, 2, 1, true},
               {eSTAGETYPE::STAGE_TRAINING, false, 1, 1, 0, false},
               {eSTAGETYPE::STAGE_TOWER, true, 0, 0, 1, false}};
  // The names are bound by position, so they must keep the order of the struct's members.
  for (const auto& [type, isFriend, cards, skills, options, hasSecondWeapon] : cases) {
    SCOPED_TRACE(enumName(type));
    stage->StageType = type;
    const Player* player = enter(isFriend);
    ASSERT_TRUE(player);
    EXPECT_TRUE(player->IsActivate());
    // The gem's life isn't in it yet; after the start that fight makes it is 1100.
    EXPECT_EQ(player->maxHp, 1000);
    EXPECT_EQ(player->curHp, 1000);
    EXPECT_EQ(player->speed, 4);
    EXPECT_EQ(player->ListEquipCard.size(), cards);
    EXPECT_EQ(!!player->boSupporter, cards > 0);
    EXPECT_EQ(player->ListSelectSkill.size(), skills);
    // Without options there may be no boCharacter at all, which counts as none.
    EXPECT_EQ(player->boCharacter ? player->boCharacter->ListBattleOptionData.size() : 0, options);
    EXPECT_EQ(player->HasSubWeapon(), hasSecondWeapon);
  }
}

TEST_F(Players, HaveTheirSkillsInChainsAndTheirBestUpgrades) {
  // Adds an upgrade of skill 2 that asks for at least that many cards. Skills are chosen when a
  // player is created, so it works from the next enter on.
  const auto upgrade = [this](int32_t id, int32_t cards) {
    row(table->CharacterSkillPassives, id) = {.ID = id,
                                              .Type = toNumber(eCHARSKILLPASSIVETYPE::CONDITION_SKILL),
                                              .ParentsID = 2,
                                              .CondType = toNumber(eCHARSKILLCONDITION::ANY_CARD_CNT),
                                              .CondValue = cards,
                                              .SkillAction = "HerosCut"};
  };
  const Player* player = enter();
  const Ref<ActionSelectSkillBase> first = player->ListSelectSkill.front();
  EXPECT_EQ(first->TableId, 2);
  EXPECT_FALSE(first->IsLastSkill);
  ASSERT_TRUE(first->Child && first->Child->Child);
  EXPECT_EQ(first->Child->Child->Index, 2);
  EXPECT_TRUE(first->Child->Child->IsLastSkill);
  EXPECT_EQ(player->ListSelectSkill.back()->TableId, kUltimate);

  // Skills 3 and 4 are both satisfied by the one card and 5 is not, so the later of the two that
  // fit must win.
  upgrade(3, 1);
  upgrade(4, 1);
  upgrade(5, 2);
  EXPECT_EQ(enter()->ListSelectSkill.front()->TableId, 4) << "it has one card";
}

// --- Weapons

TEST_F(Players, ChangeWeaponsWithoutChangingTheirNumbers) {
  giveOption(1, eBOTimingType::GameStart, AtkPowerRateUp, {.BOFuncValue = 20});
  Player* player = fight();
  // The last number asks the buffs what becomes of 100, which shows the option apart from the
  // attack itself.
  const auto numbers = [&] {
    return std::vector<float>{
        player->maxHp,
        player->curHp,
        player->attackPower,
        player->defenceRate,
        player->criticalRate,
        static_cast<float>(player->unit2ndStats->listStats.size()),
        player->SPRegenIncRate,
        player->unitBuffStats->Calc({}, UnitBuffStats::eBuffStatType::AttackPower, 100)};
  };
  // 3 steps of 1.5 on 96 are 100 thousandths more life; the skill of level 3 gives a fifth more attack.
  EXPECT_FLOAT_EQ(player->maxHp, 1100);
  EXPECT_FLOAT_EQ(player->attackPower, 240);
  // Neither this rate nor the half life below belongs to a weapon, so both must outlast each
  // change.
  player->SpRegenIncRate(0.5f);
  player->curHp = player->maxHp / 2;

  std::vector<float> first, second;
  for (int32_t i = 0; i < 20; ++i) {
    player->ChangeWeapon(false);
    EXPECT_EQ(player->IsFirstWeapon(), i % 2 == 1);
    // Even rounds end on the second weapon, odd ones on the first. The first two rounds store the
    // numbers and the other 18 must match them exactly, so the slightest drift shows.
    auto& before = i % 2 == 1 ? first : second;
    if (i < 2) before = numbers();
    EXPECT_EQ(numbers(), before) << i;
  }
  // Without the first weapon's gem and option, life is 1000 and still half full, attack is 150 *
  // 1.2 = 180 and the buffs leave 100 as it is.
  EXPECT_EQ(second, (std::vector<float>{1000, 500, 180, 0, 0, 0, 0.5f, 100}));
  EXPECT_EQ(first, (std::vector<float>{1100, 550, 240, 0, 0, 2, 0.5f, 120}));

  player->weapons[1] = {};
  player->ChangeWeapon(false);
  EXPECT_TRUE(player->IsFirstWeapon()) << "there is no other";
}

TEST_F(Players, FightWithWhatTheirFriendGaveThem) {
  stage->StageType = eSTAGETYPE::STAGE_TOWER;
  row(table->Weapons, 3).ATK = 300;
  row(table->Weapons, 4).ATK = 400;
  const auto gear = std::make_shared<TeamCharData>(TeamCharData{
      .CharData = record,
      .MainWeaponData = std::make_shared<WeaponData>(21, 3),  // the account has others of these ids
      .SubWeaponData = std::make_shared<WeaponData>(22, 4)});
  Player* player = enter(/*isFriend=*/true);
  player->FriendCharData = gear;
  player->SetStatsForPVPOpponent(*gear, 0, 0, 0);
  player->OnGameStart();
  // The friend's weapons give (100 + 300) * 1.2 = 480 and (100 + 400) * 1.2 = 600; those of the
  // account would give 240 and 180.
  for (const float attack : {480.0f, 600.0f, 480.0f}) {
    EXPECT_FLOAT_EQ(player->attackPower, attack);
    EXPECT_FLOAT_EQ(player->maxHp, 1000);
    player->ChangeWeapon(false);
  }
}

// --- Skill points

TEST_F(Players, FillTheirSkillPoints) {
  giveOption(1, eBOTimingType::MaxSP, AtkPowerRateUp, {.BORandomStart = 100, .BOFuncValue = 20});
  Player* player = fight();
  const auto attack = [&] {
    return player->unitBuffStats->Calc({}, UnitBuffStats::eBuffStatType::AttackPower, 100);
  };
  player->curSp = 0;
  // 1000 points take 180 seconds, so the 300 of the weapon skill take 54: this stops just short of
  // it and the next step passes it.
  play(53.9f);
  EXPECT_FALSE(player->IsActiveWeaponSkill());
  play(0.2f);
  EXPECT_TRUE(player->IsActiveWeaponSkill());
  // Were the paused second counted, 180.8 seconds would have passed at the next check and the
  // points would be full. Without it they are at 179.8.
  stage->IsPause = true;
  play(1);
  stage->IsPause = false;
  play(125.7f);
  EXPECT_LT(player->curSp, 1000);
  EXPECT_EQ(attack(), 100);
  play(0.4f);
  EXPECT_EQ(player->curSp, 1000);
  EXPECT_FLOAT_EQ(attack(), 120) << "as long as they are full";

  // Dropping below the maximum ends the option at once, without any time played.
  player->UseSp(100, false);
  EXPECT_EQ(attack(), 100);
  // At double speed 100 points take 9 seconds instead of 18.
  player->SpRegenIncRate(1);
  play(9.1f);
  EXPECT_EQ(player->curSp, 1000) << "twice as fast";
}

TEST_F(Players, GetPointsByTheirCombo) {
  Player* player = fight();
  player->curSp = 0;
  player->OnOnlyDamageAttack(nullptr, true, 0, false, false, nullptr);
  play(2.9f);
  player->OnOnlyDamageAttack(nullptr, true, 0, false, false, nullptr);
  // The two strikes give 4 points and 2.9 seconds of filling about 16.1, together some 20.1.
  EXPECT_NEAR(player->curSp, 4 + 2.9f * 1000 / 180, 0.2f);
  // A combo lasts 3 seconds from its last strike: after 2.9 it stands, after 3.1 it is gone, while
  // the best count is kept.
  play(2.9f);
  EXPECT_EQ(player->comboCount, 2);
  play(0.2f);
  EXPECT_EQ(player->comboCount, 0);
  EXPECT_EQ(player->maxCombo, 2);
}

TEST_F(Players, DoWhatOptionsTellThem) {
  using enum eEventType;
  Player* player = fight();
  const auto tell = [&](eEventType type, float value, float value2 = 0) {
    BaseEvent evt;
    evt.eventType = type;
    evt.sender = player;
    evt.value = value;
    evt.value2 = value2;
    player->OnEvent(evt);
  };
  const auto strike = [&] { player->OnOnlyDamageAttack(nullptr, true, 0, false, false, nullptr); };
  // Sent twice, as the shares have to add up rather than replace each other.
  for (int32_t i = 0; i < 2; ++i) tell(EVENT_SKILL_COOL_TIME_DECREASE, 0.2f);
  EXPECT_FLOAT_EQ(player->DecreaseSkillCoolTimeValue, 0.4f);
  player->curSp = 0;
  tell(EVENT_BUFF_ADD_SP, 50);
  EXPECT_FLOAT_EQ(player->curSp, 50);
  player->curHp = player->maxHp / 2;
  // A tenth more turns 1100 into 1210, and life at one half follows from 550 to 605.
  tell(EVENT_BUFF_ADD_MAX_HP, 0.1f);
  EXPECT_FLOAT_EQ(player->maxHp, 1210);
  EXPECT_FLOAT_EQ(player->curHp, 605) << "the same share";

  strike();
  // Besides clearing the count, this event changes the rule: from now on a blow taken ends the
  // combo, not the 3 seconds.
  tell(EVENT_COMBO_RESET_BY_HIT, 0);
  EXPECT_EQ(player->comboCount, 0);
  strike();
  play(4);
  EXPECT_EQ(player->comboCount, 1) << "time no longer ends it";
  enemy->PlayAniImmediate(eAnimation::Attack01);
  play(0.3f);
  EXPECT_EQ(player->comboCount, 0);
}

TEST_F(Players, BuyBackOnlyACoolTimeThatRuns) {
  // Set before the player is created, as the skill is made from this row then.
  row(table->CharacterSkillPassives, 2).CoolTime = 20;
  Player* player = fight();
  auto* skill = player->actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(2);
  ASSERT_TRUE(skill);
  BaseEvent evt;
  evt.eventType = eEventType::EVENT_SKILL_RESET_ACTION_COOL_TIME_BY_USE_SP;
  // Names the skill by its table id; value2 below is the price in points.
  evt.battleOptionData->actionTableId = 2;
  evt.sender = player;
  evt.value = 100;
  evt.value2 = 50;
  player->curSp = 200;
  player->OnEvent(evt);
  EXPECT_EQ(player->curSp, 200) << "it is ready";
  skill->StartCoolTime();
  play(0.1f);
  // Set again, because the 0.1 seconds just played have added points and the check below is exact.
  player->curSp = 200;
  player->OnEvent(evt);
  EXPECT_EQ(player->curSp, 150);
  // The cool time would have run for 20 seconds, so it can't have ended by itself.
  play(0.1f);
  EXPECT_TRUE(skill->PossibleToUse);
}

// --- Death

TEST_F(Players, DieUnlessAnOptionSavesThem) {
  const struct {
    int32_t chance;
    float delay;
    bool survives;
  } cases[] = {{100, 0, true}, {100, 0.5f, true}, {0, 0, false}, {0, 0.5f, false}};
  for (const auto& [chance, delay, survives] : cases) {
    SCOPED_TRACE(fillIn("chance {0}, after {1} s", chance, delay));
    // Each round hangs a new option on the weapon, and the player created after it uses that one.
    giveOption(1, eBOTimingType::OnDie, Heal,
               {.BOStartDelay = delay, .BORandomStart = chance, .BOFuncValue = 50});
    stage->deaths = 0;
    Player* player = fight();
    player->curHp = 1;
    enemy->PlayAniImmediate(eAnimation::Attack01);
    play(0.3f);
    // The blow at 0.1 seconds takes the last point of life. An immediate heal has worked by now,
    // while one delayed by 0.5 is still to come, so life is at zero although the player will
    // survive.
    EXPECT_EQ(player->curHp > 0, survives && delay == 0);
    // Long enough for the late heal or for the whole death to happen.
    play(5);
    EXPECT_EQ(player->curHp > 0, survives);
    EXPECT_EQ(player->isDying, !survives);
    EXPECT_EQ(stage->deaths, survives ? 0 : 1);
    if (!survives) {
      player->Resurrection();
      EXPECT_EQ(player->curHp, player->maxHp);
      EXPECT_EQ(player->curSp, 1000);
      EXPECT_FALSE(player->isDying);
    }
    // Takes this player out before the next round puts a new one in the same place.
    player->Deactivate();
  }
}

TEST_F(Players, DieOnceWhenTheirOwnAnswerKillsThem) {
  giveOption(1, eBOTimingType::OnHit, Attack, {.BORandomStart = 100, .BOFuncValue = 1000});  // at themselves
  Player* player = fight();
  player->curHp = 100;
  // The enemy's blow is far too weak to kill, so the death must come from the option the hit sets
  // off, while that hit is still being dealt with.
  enemy->attackPower = 1;
  enemy->PlayAniImmediate(eAnimation::Attack01);
  play(3);
  EXPECT_LE(player->curHp, 0);
  EXPECT_EQ(stage->deaths, 1);
}

TEST_F(Players, GatherNothingByChangingWeapons) {
  giveOption(1, eBOTimingType::GameStart, AtkPowerRateUp, {.BOFuncValue = 20, .BOBuffStackValue = 3});
  // Takes the option off the weapon again; below, the character carries it, so no weapon change
  // should add or remove it.
  row(table->Weapons, 1).WpnAddBOSetID1 = 0;
  Player* player = fight();
  player->boCharacter = std::make_shared<BOCharacter>(std::vector<int32_t>{1}, player);
  for (int32_t i = 0; i < 4; ++i) {
    player->ChangeWeapon(false);
    // Counted twice it would give 140, so a change that applied it again would show at once.
    EXPECT_FLOAT_EQ(player->unitBuffStats->Calc({}, UnitBuffStats::eBuffStatType::AttackPower, 100), 120)
        << i;
  }
}

// --- The arena

TEST_F(Players, HaveOtherNumbersInTheArena) {
  stage->StageType = eSTAGETYPE::STAGE_PVP;
  battle->ArenaHPRate = 10;
  battle->ArenaGemOptRate = battle->ArenaCharSkillOptRate = 0.5f;
  battle->ArenaAtkBuffRate = battle->ArenaDefBuffRate = 1;
  battle->ArenaWinLoseBuffRate = 0.1f;
  store().ArenaATK_Buff_Flag = store().ArenaDEF_Buff_Flag = true;

  Player* own = enter();
  own->SetStatsForPVPPlayer(1);
  // Called twice to show that the arena buffs aren't multiplied in a second time.
  for (int32_t i = 0; i < 2; ++i) own->Set2ndStatsForPVPPlayer();
  // The factors are the skill's fifth halved by the arena rate (1.1), a streak of one win (1.1)
  // and the attack buff (2).
  EXPECT_FLOAT_EQ(own->attackPower, 200 * 1.1f * 1.1f * 2) << "options add to what is there, buffs come once";

  // The empty first place is the main card's, and the second card still counts as equipped.
  const TeamCharData gear{.CharData = record,
                          .MainWeaponData = store().GetWeaponData(21),
                          .CardList = {nullptr, store().GetCardData(31)}};
  // The base is 200 * 1.1 = 220. Two wins add a fifth, 264; twenty defeats would go below zero but
  // stop at a hundredth, 2.2; and during a promotion the streak doesn't count.
  const struct {
    int32_t streak, promotions;
    float attack;
  } cases[] = {{0, 0, 220}, {2, 0, 264}, {-20, 0, 2.2f}, {2, 1, 220}};
  for (const auto& [streak, promotions, attack] : cases) {
    store().UserBattleData->Now_WinLoseCnt = streak;
    store().UserBattleData->Now_PromotionRemainCnt = promotions;
    Player* opponent = GameSupport::CreatePlayer(record, false, true);
    EXPECT_TRUE(opponent->ListSelectSkill.empty());
    opponent->SetOpponentPlayer("");
    opponent->SetStatsForPVPOpponent(gear, 0, 0, 0);
    opponent->Set2ndStatsForPVPOpponent({});
    EXPECT_NEAR(opponent->attackPower, attack, 0.01f) << streak;
    // Life is 1000 times the arena rate of 10 and follows the streak by the same factor as attack.
    EXPECT_NEAR(opponent->maxHp, 10000 * attack / 220, 0.5f) << streak;
    EXPECT_FALSE(opponent->boSupporter) << "its main card is missing";
    EXPECT_EQ(opponent->ListEquipCard.size(), 1u);
    EXPECT_FALSE(opponent->HasSubWeapon());
  }
}

TEST_F(Players, WaitForTheirSupporterInTheArena) {
  stage->StageType = eSTAGETYPE::STAGE_PVP;
  // Now the card is in the main place, which gives the player a supporter in the arena.
  record->EquipCard = {31, 0, 0};
  row(table->Cards, 1).CoolTime = 10;
  Player* player = enter();
  player->SetStatsForPVPPlayer(0);
  player->Activate();
  // A fifth off the card's 10 seconds leaves the 8 expected below.
  player->SupporterCoolTimeDecRate = 0.2f;
  EXPECT_TRUE(player->UseSupporterActiveSkill());
  EXPECT_NEAR(player->CurSupporterCoolTime, 8, 0.03f);
  EXPECT_FALSE(player->UseSupporterActiveSkill());
  play(4);
  // 4 of the 8 seconds are left; the next 4 are held and change nothing, and the 4.1 after them
  // use up the rest.
  player->HoldSupporterSkillCoolTime = true;
  play(4);
  EXPECT_NEAR(player->CurSupporterCoolTime, 4, 0.05f) << "somebody holds it";
  player->HoldSupporterSkillCoolTime = false;
  play(4.1f);
  EXPECT_TRUE(player->UseSupporterActiveSkill());
}

}  // namespace
