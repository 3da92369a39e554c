/*
 * Puts a hero's weapon skills through small fights and reads their effects from positions, hit
 * points and recorded events. A test adds a skill with learn, sets the fields of the shared
 * option, starts the skill with use and lets the time run with play or ends. Foe keeps the buff
 * events that reach it and StagePanel what the battle would display, so effects that do no damage
 * can be checked too. The hero is a Foe as well, which is how the tests count what a skill sends
 * to its own user.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionExtreamEvade.h"
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/InputController.h"
#include "battle/player/Player.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "engine/physics/layers.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;
using enum eEventType;

// Notes which events reach it.
class Foe : public Fighter {
  CLASS(Foe, Fighter)
  std::vector<std::shared_ptr<BaseEvent>> heard;
  // Only buff events are kept, which is why elements of heard may be cast to BuffEvent. Fighter
  // still handles every event, so listening changes nothing in the fight.
  bool OnEvent(BaseEvent& evt) override {
    if (auto* buff = dynamic_cast<BuffEvent*>(&evt)) heard.push_back(shared(*buff));
    return Fighter::OnEvent(evt);
  }
  // Counts since heard was last cleared; a test with several rounds has to clear it between them.
  int32_t count(eEventType type) const {
    return static_cast<int32_t>(
        std::ranges::count_if(heard, [&](const auto& evt) { return evt->eventType == type; }));
  }
  // Takes the main target instead of drawing one, so that a skill that picks its victim by chance
  // gives the same result in each run.
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override {
    return GetMainTargetCollider(onlyEnemy, 0, false, false);
  }
};
REGISTER_CLASS(Foe)

class StagePanel : public BattlePanel {
 public:
  // Both grow with each call in the order of the calls, so counts[0] belongs to the first use
  // after a clear.
  std::vector<int32_t> names, counts;  // the kinds of names that were shown, and the stacks
  void ShowSkillName(Unit*, const std::vector<std::string>&, eSkillNameType kind) override {
    names.push_back(toNumber(kind));
  }
  void UpdateWeaponReferenceBattleOption(int32_t count) override { counts.push_back(count); }
  void UpdateTargetHp(Unit*, const std::string&, float, float) override {}
  void UpdateTargetShield(float, float) override {}
  void ActiveTargetGauge(bool, Unit*) override {}
  void ShowFail() override {}
  SceneObject* object() const override { return nullptr; }
};

class WeaponSkills : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    using enum eAnimation;
    // These clips strike at 0.1 s and have their cut frame at 0.2 s, halfway through their 0.4 s.
    // The times that the tests play, such as 0.16 and 0.24, lie just before and just after that
    // cut.
    for (const eAnimation state : {Brandish, DemonSwordSkill, Whirlwind, MirennePhantomKnife, DorvaneFireBall,
                                   VireskaSword, BlackDragonSword, SwimSuitSword, WSkillHalloween, RushAttack,
                                   RushAttackRepeat, RushAttackRepeatFinish, CloneRushAttack})
      clip(state, 0.4f, {strike(0.1f)}, 0.2f);
    // These have the same times but no strike, so damage during them has to come from the skill
    // itself.
    for (const eAnimation state : {CastingBuff, XmasSword, BrandishEnd}) clip(state, 0.4f, {}, 0.2f);
    for (const eAnimation state : {eAnimation::Hit, Appear, eAnimation::Die, eAnimation::Dash, BackDash})
      clip(state, 0.2f);
    hero = static_cast<Foe*>(fighter(eLayer::Player, {}, Foe::staticClass()));
    system = hero->actionSystem;
    // The strength that a skill gets unless the test sets another; ratio is expected to return
    // this 2.
    option->value = 2;
    world->UIPlay = &panel;
    play(0.1f);
  }

  // The class that data name for that command.
  ActionBase* learn(eActionCommand command) {
    // The name is put together from the command: WpnWhirlWind leads to the class
    // ActionWpnWhirlWind. Without such a class the result is null.
    const ClassInfo* type = ClassInfo::find("Action" + enumName(command));
    if (!type) return nullptr;
    auto* skill = static_cast<ActionBase*>(hero->object()->add(*type));
    system->AddAction(skill);
    return skill;
  }
  // The param is new for each use but the option in it is shared, so a field that one use was
  // given stays for the next until the test changes it. The result tells whether the command was
  // accepted.
  bool use(eActionCommand command) {
    return hero->CommandAction(command, std::make_shared<ActionParamFromBO>(option));
  }
  // Waits until the system has no current action; false means that playUntil gave up before.
  bool ends() {
    return playUntil([&] { return !system->peek(); });
  }
  Foe* foe(const Vec3& place) {
    auto* foe = static_cast<Foe*>(fighter(eLayer::Enemy, place, Foe::staticClass()));
    // Enough hit points to outlive all the strikes of a test, so that lost points can be compared
    // at the end.
    foe->curHp = foe->maxHp = 100000;
    return foe;
  }
  // Reads the strength from the clip's first attack event, where the skill has to write it before
  // the strike comes.
  float ratio(eAnimation clip) { return hero->aniEvent->GetFirstAttackEvent(clip)->atkRatio; }
  // An event to the hero that the option calls at that timing.
  void follow(eBOAddCallTiming timing) {
    // The option gets the address of followUp, so the event has to be a member that lives as long
    // as the fixture. The hero is both sender and subject, and followUps counts its arrivals by
    // their type.
    followUp.eventSubject = eEventSubject::Self;
    followUp.eventType = EVENT_BUFF_HEAL;
    followUp.sender = hero;
    option->addCallTiming = timing;
    option->dataOnEndCall = std::make_shared<sBattleOptionData>();
    option->dataOnEndCall->evt = &followUp;
  }
  int32_t followUps() const { return hero->count(EVENT_BUFF_HEAL); }
  static Vec3 placeOf(const Unit* unit) { return unit->object()->worldPosition(); }
  static bool enemiesAreSolid() {
    // One layer that lets the hero through is enough for false. The setting belongs to the layers
    // and not to a unit, so a skill that changes it has to restore it however it ends.
    return physics::layersCollide(toNumber(eLayer::Player), toNumber(eLayer::Enemy)) &&
           physics::layersCollide(toNumber(eLayer::Player), toNumber(eLayer::EnemyGate));
  }

  Ref<Foe> hero;
  ActionSystem* system = nullptr;
  std::shared_ptr<sBattleOptionData> option = std::make_shared<sBattleOptionData>();
  BuffEvent followUp;
  StagePanel panel;
};

// --- All of them

TEST_F(WeaponSkills, AreFoundByTheirCommandsAndEnd) {
  // Some skills don't start without an enemy, as the brandish test below shows, so one stands
  // within sight.
  foe({0, 0, 5});
  // The skills lie without gaps from 83 to 105, which makes 23 of them; a command put between them
  // needs a class of its own.
  for (int32_t number = 83; number <= 105; ++number) {
    const auto command = static_cast<eActionCommand>(number);
    const ActionBase* skill = learn(command);
    ASSERT_TRUE(skill) << enumName(command);
    EXPECT_EQ(skill->actionCommand, command);
    hero->CommandAction(command);  // nobody says how strong it is
    play(0.1f);
    EXPECT_FALSE(system->peek()) << enumName(command);
    ASSERT_TRUE(use(command)) << enumName(command);
    EXPECT_TRUE(ends()) << enumName(command);
    // Whatever protection a skill gave must be gone with it, or the next one in the loop would
    // start with it.
    EXPECT_FALSE(hero->TemporaryInvincible);
    EXPECT_EQ(hero->CurrentSuperArmor, Unit::eSuperArmor::None);
  }
}

TEST_F(WeaponSkills, ComeWithTheWeaponAndStartAtItsOption) {
  client->BattleOptions.fill(
      {{.ID = 1, .CheckTimingType = "UseAction", .BOTarType = "Self", .BOFuncType = "CommandAction"}});
  client->BattleOptionSets.fill({{.ID = 1,
                                  .BattleOptionID = 1,
                                  .BOCoolTime = -1,
                                  .BORandomStart = 100,
                                  .BOFuncValue = 150,
                                  .BOFuncIncValue = 50,
                                  .BOAction = "WpnSwimSuitSword"}});
  // The weapon names set 1, the set names option 1, and BOAction names the skill. No skill is
  // learned here, so the weapon's options have to bring it themselves.
  row(table->Weapons, 5).WpnAddBOSetID1 = 1;
  const auto weapon = std::make_shared<WeaponData>(1, 5);
  weapon->SkillLv = 2;
  const auto options = std::make_shared<BOWeapon>(weapon, hero);
  options->Execute(eBOTimingType::UseAction, 0, false, false);
  ASSERT_TRUE(system->peek());
  EXPECT_EQ(system->peek()->actionCommand, WpnSwimSuitSword);
  // At skill level 2 one increase is added to the base: 150 + 50 = 200, and a hundredth of that is
  // the ratio 2.
  EXPECT_EQ(ratio(eAnimation::SwimSuitSword), 2);
}

TEST_F(WeaponSkills, WaitForOtherSkillsUnlessTheyOnlyCount) {
  learn(WpnSwimSuitSword);
  learn(WpnHalloween);
  learn(WpnDorvaneStackParalysis);
  system->AddAction(hero->object()->add<ActionVelsaChainRushAttack>());
  ASSERT_TRUE(use(WpnSwimSuitSword));
  EXPECT_EQ(hero->CurrentSuperArmor, Unit::eSuperArmor::Invincible);
  EXPECT_FALSE(use(WpnHalloween));
  EXPECT_TRUE(ends());
  // RushAttack is the character's own skill and not one of the weapon's, yet it blocks the
  // Halloween skill just the same. The paralysis skill may start meanwhile.
  ASSERT_TRUE(use(RushAttack));
  EXPECT_FALSE(use(WpnHalloween));
  EXPECT_TRUE(use(WpnDorvaneStackParalysis));
}

// A hero with a weapon, and nothing more.
class Armed : public Player {
  CLASS(Armed, Player)
  float paid = 0;
  // Adds up the price instead of taking it, so the player needs no SP and each payment can be
  // read.
  void UseSp(float sp, bool) override { paid += sp; }
};
REGISTER_CLASS(Armed)

TEST_F(WeaponSkills, CostWhatTheWeaponInHandCosts) {
  auto* player = create("Armed")->add<Armed>();
  player->actionSystem = player->object()->add<ActionSystem>();
  player->actionSystem->Init(player);
  // Set by hand, since this player doesn't come from the fixture's fighter.
  player->curHp = 1;
  row(table->Weapons, 5).UseSP = 300;
  player->weapons[0].data = std::make_shared<WeaponData>(1, 5);
  const auto add = [&](std::string_view name) {
    player->actionSystem->AddAction(static_cast<ActionBase*>(player->object()->add(*ClassInfo::find(name))));
  };
  const auto param = std::make_shared<ActionParamFromBO>(option);
  add("ActionWpnDorvaneStackParalysis");
  add("ActionWpnRushAttack");
  EXPECT_TRUE(player->CommandAction(WpnDorvaneStackParalysis, param));
  EXPECT_EQ(player->paid, 300);
  play(0.1f);
  // The weapon's rush hands over to the character's own, which this player lacks. A skill that
  // can't start must cost nothing, so the sum stays at 300.
  player->CommandAction(WpnRushAttack, param);
  EXPECT_EQ(player->paid, 300) << "it has no such attack";
  EXPECT_TRUE(panel.names.empty());
  play(0.1f);
  // Names are skipped until this is cleared, which is why the first use left the panel empty.
  player->actionSystem->GetAction(WpnDorvaneStackParalysis)->SkipShowNames = false;
  player->CommandAction(WpnDorvaneStackParalysis, param);
  EXPECT_EQ(panel.names, std::vector{1});
}

// --- Strikes

TEST_F(WeaponSkills, StrikeWithThePowerOfTheirOption) {
  learn(WpnSwimSuitSword);
  // The enemy stands to the side, so a forward.x near 1 proves that the hero turned to it before
  // striking.
  Foe* enemy = foe({1, 0, 0});
  for (int32_t i = 0; i < 2; ++i) {
    const float before = enemy->curHp;
    ASSERT_TRUE(use(WpnSwimSuitSword));
    EXPECT_GT(hero->object()->forward().x, 0.9f);
    // If the strength were multiplied into what the clip already holds, the second use would give
    // 4.
    EXPECT_EQ(ratio(eAnimation::SwimSuitSword), 2) << "each time anew";
    EXPECT_TRUE(ends());
    EXPECT_LT(enemy->curHp, before);
  }
}

TEST_F(WeaponSkills, UseUpWhatHasGathered) {
  learn(WpnBlackDragonSword);
  option->referenceBattleOptionSetId = 7;
  option->value2 = 0.5f;
  // Two calls gather two stacks. Each adds half of the strength: 2 * (1 + 2 * 0.5) = 4.
  for (int32_t i = 0; i < 2; ++i) hero->unitBuffStats->AddStackBuffStat({.id = 7, .maxStack = 5}, -1);
  use(WpnBlackDragonSword);
  EXPECT_EQ(ratio(eAnimation::BlackDragonSword), 4);
  EXPECT_EQ(hero->unitBuffStats->GetBuffStat(7), nullptr);
  EXPECT_TRUE(ends());
  // The stacks were used up by the first strike, so the plain 2 has to return and not the 4 left
  // in the clip.
  use(WpnBlackDragonSword);
  EXPECT_EQ(ratio(eAnimation::BlackDragonSword), 2);
}

TEST_F(WeaponSkills, AWhirlwindLeavesSomethingBehindWhenItEnds) {
  learn(WpnWhirlWind);
  follow(eBOAddCallTiming::OnEnd);
  use(WpnWhirlWind);
  EXPECT_TRUE(hero->TemporaryInvincible);
  // A cancelled whirlwind drops its protection like a finished one but sends no follow-up; only
  // its natural end does.
  system->CancelCurrentAction();
  EXPECT_FALSE(hero->TemporaryInvincible);
  EXPECT_EQ(followUps(), 0);
  use(WpnWhirlWind);
  EXPECT_TRUE(ends());
  EXPECT_EQ(followUps(), 1);
}

TEST_F(WeaponSkills, BrandishThroughEnemiesAndStopBeforeWalls) {
  learn(WpnBrivetBrandish);
  use(WpnBrivetBrandish);
  EXPECT_FALSE(system->peek()) << "nobody is there";
  EXPECT_TRUE(enemiesAreSolid());

  Foe* enemy = foe({0, 0, 3});
  use(WpnBrivetBrandish);
  EXPECT_FALSE(enemiesAreSolid());
  play(0.36f);
  // The enemy is at 3 m and the hero passes it by 2 m, which makes 5.
  EXPECT_NEAR(placeOf(hero).z, 5, 0.6f) << "two metres beyond";
  play(0.9f);
  // By now 0.36 + 0.9 = 1.26 s have passed. Three clips of 0.4 s take 1.2 s, so the closing stand
  // has to be playing.
  EXPECT_TRUE(system->peek()) << "three strikes, and a stand";
  EXPECT_TRUE(ends());
  EXPECT_TRUE(enemiesAreSolid());

  struct Case {
    float wall, way;
  };
  // The wall's near side is at c.wall. Without it the hero would go to 4 + 2 = 6 m; a wall at 4
  // stops him between 3 and 4, and one at 0.8 leaves no room, so he stays.
  for (const Case& c : {Case{4, 4}, Case{0.8f, 0}}) {
    hero->SetInitialPosition({}, {}, 1);
    enemy->SetInitialPosition({0, 0, 4}, {}, 1);
    SceneObject* wall = box(eLayer::Wall, {0, 1, c.wall + 0.5f}, {8, 4, 1});
    // The skill has to respect the wall even with this flag set.
    hero->IgnoreCheckRaycastCol = true;
    use(WpnBrivetBrandish);
    play(0.3f);
    EXPECT_LE(placeOf(hero).z, c.way + 0.05f);
    EXPECT_GT(placeOf(hero).z, c.way - 1);
    system->CancelCurrentAction();
    EXPECT_TRUE(enemiesAreSolid());
    destroy(wall);
  }
}

// --- Casts

TEST_F(WeaponSkills, CastAtTheCutFrame) {
  learn(WpnCasting);
  follow(eBOAddCallTiming::OnSend);
  use(WpnCasting);
  play(0.16f);
  EXPECT_EQ(followUps(), 0);
  // Cancelled at 0.16 s, before the cut at 0.2 s, the cast must send nothing, not even later. The
  // second use passes the cut and sends once; its end adds no other.
  system->CancelCurrentAction();
  play(0.3f);
  EXPECT_EQ(followUps(), 0);
  use(WpnCasting);
  play(0.24f);
  EXPECT_EQ(followUps(), 1);
  EXPECT_TRUE(ends());
  EXPECT_EQ(followUps(), 1);
}

TEST_F(WeaponSkills, StrikeFreezeAndArmour) {
  learn(WpnCorvey17);
  learn(WpnFreeze);
  learn(WpnOndrel17);
  // Seen from the hero they are 3, about 6.7 and 9 m away. A value2 of 0.08 means 8 m, so the
  // first two are struck and the last is not.
  Foe *near = foe({0, 0, 3}), *next = foe({3, 0, 6}), *far = foe({0, 0, 9});
  option->value2 = 0.08f;  // metres, in hundreds
  use(WpnCorvey17);
  EXPECT_TRUE(ends());
  EXPECT_TRUE(near->curHp < near->maxHp && next->curHp < next->maxHp);
  EXPECT_EQ(far->curHp, far->maxHp);

  option->duration = 3;
  use(WpnFreeze);
  play(0.24f);
  // The cut has passed, so the freeze is on its way and arrives although the action is cancelled.
  // It also reaches the foe at 9 m, unlike the strike before.
  system->CancelCurrentAction();
  EXPECT_EQ(far->count(EVENT_DEBUFF_FREEZE), 0);
  play(0.2f);
  for (const Foe* enemy : {near, next, far}) EXPECT_EQ(enemy->count(EVENT_DEBUFF_FREEZE), 1);

  option->battleOptionSetId = 12;
  use(WpnOndrel17);
  EXPECT_TRUE(hero->TemporaryInvincible);
  EXPECT_TRUE(ends());
  ASSERT_EQ(hero->count(EVENT_BUFF_SUPER_ARMOR), 1);
  // The last event is the armour, and the assertion above makes sure that there is one to look at.
  const auto& armour = static_cast<const BuffEvent&>(*hero->heard.back());
  EXPECT_EQ(armour.id, 12);
  EXPECT_EQ(armour.duration, 3);
}

// --- Those who come to help

TEST_F(WeaponSkills, CallAMinionForSomeTime) {
  client->Monsters.fill({{.ID = 19, .ModelPb = "Fighter_G"}, {.ID = 21, .ModelPb = "Fighter_G"}});
  const auto out = [&] { return hero->GetAllActiveMinion(); };
  learn(WpnKaelorSummon);
  // 0.01 stands for one second, which the times below are measured against.
  option->value = 0.01f;  // seconds, in hundreds
  use(WpnKaelorSummon);
  play(0.24f);
  ASSERT_EQ(out().size(), 1u);
  EXPECT_NEAR(placeOf(out()[0]).z, 7, 0.1f);
  EXPECT_EQ(out()[0]->object()->layer(), toNumber(eLayer::PlayerClone));
  play(0.7f);
  // The wall covers z from 2.5 to 3.5 and so bars the way to the place at 7 m; the minion then
  // appears 1.5 m behind the hero.
  box(eLayer::Wall, {0, 1, 3}, {8, 4, 1});
  use(WpnKaelorSummon);
  play(0.24f);
  // The first minion came at about 0.2 s and could stay until about 1.2 s. Now 0.7 + 2 * 0.24 =
  // 1.18 s have passed, so the new call has sent it away and not the clock.
  ASSERT_EQ(out().size(), 1u) << "the other one went";
  EXPECT_NEAR(placeOf(out()[0]).z, -1.5f, 0.1f);
  play(0.9f);
  EXPECT_EQ(out().size(), 1u);
  play(0.4f);
  EXPECT_EQ(out().size(), 0u);

  use(WpnKaelorSummon);
  play(0.24f);
  world->ProcessingEnd = true;
  play(0.04f);
  EXPECT_EQ(out().size(), 0u) << "without a word";
}

TEST_F(WeaponSkills, SendTwoClonesAtTheEnemies) {
  row(table->Characters, 1) = {.ID = 1, .Model = "Test/Fighter", .MoveSpeed = 4};
  Foe* enemy = foe({0, 0, 6});
  learn(WpnVelsaCloneChainRushAttack);
  // Inactive clones are left out, so one that has gone but still exists doesn't count.
  const auto clones = [] {
    std::vector<Unit*> found;
    for (Unit* unit : scenes::findAll<Unit>())
      if (unit->isClone && unit->IsActivate()) found.push_back(unit);
    return found;
  };
  use(WpnVelsaCloneChainRushAttack);
  ASSERT_EQ(clones().size(), 2u);
  EXPECT_EQ(clones()[0]->attackPower, 200);
  // A negative product means that one stands to the left and the other to the right, whichever
  // comes first.
  EXPECT_NEAR(placeOf(clones()[0]).x * placeOf(clones()[1]).x, -1.5f, 0.01f) << "to both sides";
  play(0.1f);
  EXPECT_FALSE(system->peek()) << "the hero is free at once";
  use(WpnVelsaCloneChainRushAttack);
  // A second call while both are out must not make four of them.
  EXPECT_EQ(clones().size(), 2u);
  ASSERT_TRUE(playUntil([&] { return clones().empty(); }));
  EXPECT_LT(enemy->curHp, enemy->maxHp - 8 * 100);

  use(WpnVelsaCloneChainRushAttack);
  // Clones can't outlast their hero: once he has no hit points they go before their attack is
  // over.
  hero->curHp = 0;
  play(0.3f);
  EXPECT_TRUE(clones().empty());
}

// --- Those without an animation

class NotedEvade : public ActionExtreamEvade {
  CLASS(NotedEvade, ActionExtreamEvade)
  ActionParamExtreamEvade how;
  void OnStart(ActionParamPtr param) override {
    // Copied before the evade starts, so that the test sees what it was handed. The param must be
    // of this type, since the result is dereferenced unchecked.
    how = *paramAs<ActionParamExtreamEvade>(param);
    Super::OnStart(param);
  }
};
REGISTER_CLASS(NotedEvade)

class HeldStick : public InputController {
  CLASS(HeldStick, InputController)
  Vec3 direction;
  Vec3 GetDirection() const override { return direction; }
};
REGISTER_CLASS(HeldStick)

TEST_F(WeaponSkills, HandOverToTheCharactersOwn) {
  learn(WpnExtreamEvade);
  learn(WpnRushAttack);
  auto* evade = hero->object()->add<NotedEvade>();
  auto* rush = hero->object()->add<ActionVelsaChainRushAttack>();
  system->AddAction(evade);
  system->AddAction(rush);
  system->AddAction(hero->object()->add<ActionDash>());
  auto* stick = hero->object()->add<HeldStick>();
  hero->Input = stick;
  use(WpnExtreamEvade);
  play(0.1f);
  EXPECT_EQ(time::scale(), 1) << "there is nobody to get away from";
  foe({0, 0, 3});
  use(WpnExtreamEvade);
  // Time slows at once, but the evade itself begins later, hence the wait for it.
  EXPECT_LT(time::scale(), 1);
  ASSERT_TRUE(playUntil([&] { return system->peek() == evade; }));
  // Without a direction on the stick the hero springs back, away from the foe at z = 3. With the
  // stick to the right he dashes that way, and faster.
  EXPECT_EQ(evade->how.AniEvade, eAnimation::BackDash);
  EXPECT_EQ(evade->how.ExtraDashDir.z, -1);
  EXPECT_EQ(evade->how.ExtraDashSpeedRatio, 3);
  play(0.1f);
  stick->direction = {1, 0, 0};
  use(WpnExtreamEvade);
  ASSERT_TRUE(playUntil([&] { return system->peek() == evade; }));
  EXPECT_EQ(evade->how.AniEvade, eAnimation::Dash);
  EXPECT_EQ(evade->how.ExtraDashDir.x, 1);
  EXPECT_EQ(evade->how.ExtraDashSpeedRatio, 5);
  EXPECT_EQ(evade->how.AddedDuration, 200);
  play(0.1f);
  use(WpnRushAttack);
  EXPECT_TRUE(playUntil([&] { return system->peek() == rush; }));
}

TEST_F(WeaponSkills, SlowEnemiesAtEverySoManyUses) {
  learn(WpnDorvaneStackParalysis);
  Foe* enemy = foe({0, 0, 3});
  option->value2 = 0.05f;
  struct Case {
    float value;
    int32_t uses;
  };
  // A hundred times the value, rounded down but at least 1, is the number of uses: 3, 2.5 and 0.5
  // give 3, 2 and 1. Six uses are a multiple of each, so every case ends with an empty count and
  // the next one starts fresh.
  for (const Case& c : {Case{0.03f, 3}, Case{0.025f, 2}, Case{0.005f, 1}}) {
    option->value = c.value;
    enemy->heard.clear();
    panel.counts.clear();
    for (int32_t i = 0; i < 6; ++i, play(0.06f)) ASSERT_TRUE(use(WpnDorvaneStackParalysis));
    EXPECT_EQ(enemy->count(EVENT_DEBUFF_SPEED_DOWN_AND_SKIP_CUR_ANI), 6 / c.uses) << c.value;
    // The panel gets the count after the use: 1 after the first, or 0 when that use already
    // completed the round.
    EXPECT_EQ(panel.counts[0], c.uses == 1 ? 0 : 1);
    EXPECT_EQ(panel.counts[5], 0);
  }
}

TEST_F(WeaponSkills, LetABladeGoWithTheCharacter) {
  BundleWriter writer;
  writer.add(
      "template", "pjt_character_lisvane_wskill_17_01",
      R"({"name": "Blade", "layer": "Projectile", "components": [{"class": "Projectile", "main": "main",
          "damageType": "Dot", "tick": 0.2, "type": "Effect"}],
          "children": [{"name": "main", "layer": "Projectile", "components": [
              {"class": "BoxCollider", "trigger": true, "size": [3, 3, 3]}]}]})",
      false);
  // The skill looks for its blade by the template's name, so the bundle has to be open before the
  // use.
  assets::open("projectile", Bundle::openBytes(writer.bytes()));
  learn(WpnLisvane17);
  Foe* enemy = foe({0, 0, 1});
  option->duration = 1;
  use(WpnLisvane17);
  play(0.5f);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  play(0.7f);
  const float left = enemy->curHp;
  // With a tick of 0.2 s a blade still present would strike again in this half second; unchanged
  // hit points prove that it is gone.
  play(0.5f);
  EXPECT_EQ(enemy->curHp, left);
}

}  // namespace
