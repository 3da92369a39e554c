/*
 * Checks a hero whose skills depend on how long a button is held, on the motion played before and
 * on the values of the row. The tests learn skills, command them, step time to just before or just
 * after a limit and compare the current clip. The lengths set in SetUp are part of each
 * calculation: a bar lasts 0.5 seconds, strikes at 0.3 and may be cut from 0.4. The last test
 * leaves the motions aside and counts the helpers a skill calls.
 */
#include "battle/actions/attack/ActionRandomAttack.h"
#include "battle/player/PlayerMinion.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/AniEvent.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class EbrisaMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const eAnimation bar :
         {Attack01, Attack02, AttackCharge, AttackCharge_2, AttackCharge_3, AttackCharge_4, AttackHold,
          AttackHold_1, AttackHold_2, EvadeDouble, EvadeDouble_2, EvadeCharge2, EvadeCharge2_1, EvadeCounter,
          EvadeCounter_1, DashAttack})
      clip(bar, 0.5f, {strike(0.3f)}, 0.4f);
    // Nine seconds is longer than any hold below, the longest being 4, so these motions don't run
    // out while the button is down.
    for (const eAnimation held : {AttackCharge_1, EvadeDouble_1}) clip(held, 9, {strike(0.3f)});
    clip(Dash, 0.2f);
    hero = fighter(eLayer::Player, {});
  }
  eAnimation now() const { return hero->aniEvent->curAniType; }
};

TEST_F(EbrisaMoves, NeverTheSameBarTwice) {
  // With only two bars each has to follow the other. Drawn freely, eight in a row without a repeat
  // would come about once in 128 tries, so luck hardly passes this.
  static_cast<ActionRandomAttack*>(learn("ActionEbrisaBar"))->attackAnimations = {Attack01, Attack02};
  for (int32_t bar = 0; bar < 8; ++bar) {
    const eAnimation last = now();
    ASSERT_TRUE(hero->CommandAction(Do::Attack01));
    EXPECT_NE(now(), last) << bar;
    play(0.6f);
  }
}

// A turn each half second; the chorus sings as loud as he was.
TEST_F(EbrisaMoves, AreAsStrongAsTheCrankWasTurned) {
  auto* charge = learn("ActionEbrisaChargeAttack");
  learn("ActionEbrisaAttackHoldAttack");
  // Each time is 0.05 past a turn: 0.55 holds one, 1.05 two and 1.55 three. Three is the most that
  // counts, so 4 seconds bring the same blow. The chorus has two strengths and changes only at the
  // third turn.
  const struct {
    float held;
    eAnimation blow, chorus;
  } cases[] = {{0.55f, AttackCharge_2, AttackHold_1},
               {1.05f, AttackCharge_3, AttackHold_1},
               {1.55f, AttackCharge_4, AttackHold_2},
               {4, AttackCharge_4, AttackHold_2}};
  for (const auto& [held, blow, chorus] : cases) {
    SCOPED_TRACE(held);
    ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
    EXPECT_EQ(now(), AttackCharge);
    play(held);
    EXPECT_EQ(now(), AttackCharge_1);
    charge->OnUpdating(nullptr);
    play(0.04f);
    EXPECT_EQ(now(), blow);
    // The chorus is asked for 0.04 seconds into the blow but has to wait until it may be cut at
    // 0.4. At 0.34 the blow still plays, at 0.48 the chorus does.
    dynamic_cast<FollowedCharge*>(charge)->SetNextAttackDuringAttackAction();
    play(0.3f);
    EXPECT_EQ(now(), blow) << "not before it may be cut";
    play(0.14f);
    EXPECT_EQ(now(), chorus);
    play(1);
  }
}

TEST_F(EbrisaMoves, AShortPressIsABarLikeAnyOther) {
  auto* charge = learn("ActionEbrisaChargeAttack");
  // The charge hands over to whatever answers Attack01, so a bar has to be learned as well. The
  // 0.4 seconds below are less than one turn.
  static_cast<ActionRandomAttack*>(learn("ActionRandomAttack"))->attackAnimations = {Attack01};
  ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
  play(0.4f);
  charge->OnUpdating(nullptr);
  play(0.1f);
  EXPECT_TRUE(hero->actionSystem->IsCurrentAction(Do::Attack01));
  EXPECT_EQ(now(), Attack01);
}

TEST_F(EbrisaMoves, HoldAChordAsLongAsTheRowSays) {
  const struct {
    float seconds;
    eAnimation held;
  } cases[] = {{0.3f, EvadeDouble}, {2, EvadeDouble_1}};
  for (const auto& [seconds, held] : cases) {
    SCOPED_TRACE(seconds);
    learn("ActionEbrisaEvadeDoubleAttack", seconds);
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    // Looks 0.06 seconds before the hold ends, then 0.06 after it. A hold of 0.3 is over before
    // the first motion is, so EvadeDouble still plays; one of 2 has gone on to EvadeDouble_1.
    play(seconds - 0.06f);
    EXPECT_EQ(now(), held);
    play(0.12f);
    EXPECT_EQ(now(), EvadeDouble_2);
    EXPECT_TRUE(hero->actionSystem->IsCurrentAction(Do::Teleport));
    // The last motion is now about 0.46 seconds old: past 0.4, where it may be cut, but short of
    // its full 0.5.
    play(0.4f);
    EXPECT_FALSE(hero->actionSystem->IsCurrentAction(Do::Teleport))
        << "it ends where the last motion may be cut";
    hero->actionSystem->RemoveAction(Do::Teleport);
  }
}

// Which of its values makes a skill better differs, and half a point is none.
TEST_F(EbrisaMoves, AreBetterWithPractice) {
  // Here the second value decides: the first at 1 changes nothing, and the second brings the
  // better clip at 1 but not at 0.5.
  const struct {
    const char* action;
    Do command;
    float value1, value2;
    eAnimation clip;
  } cases[] = {{"ActionEbrisaEvadeCharge2Attack", Do::HoldingDefBtnAttack, 1, 0, EvadeCharge2},
               {"ActionEbrisaEvadeCharge2Attack", Do::HoldingDefBtnAttack, 0, 1, EvadeCharge2_1},
               {"ActionEbrisaEmergencyAttack", Do::EmergencyAttack, 1, 0.5f, EvadeCounter},
               {"ActionEbrisaEmergencyAttack", Do::EmergencyAttack, 0, 1, EvadeCounter_1}};
  for (const auto& [action, command, value1, value2, expected] : cases) {
    SCOPED_TRACE(action);
    learn(action, value1, value2);
    ASSERT_TRUE(hero->CommandAction(command));
    EXPECT_EQ(now(), expected);
    play(1);
    hero->actionSystem->RemoveAction(command);
  }
}

// One at either side, half as strong as he is. They leave by themselves, also when he is long gone.
TEST_F(EbrisaMoves, CallTinDancers) {
  BundleWriter writer;
  writer.add("template", "Fighter_G", R"({"name": "Fighter_G", "components": [{"class": "Fighter"},
    {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8}],
    "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}]}]})",
             false);
  assets::open("update", Bundle::openBytes(writer.bytes()));
  client->Monsters.fill({{.ID = 22, .MaxHP = 300, .ModelPb = "Test/Fighter_G", .Scale = 1}});
  // Dancers who have left may still be found as objects, so only active ones count.
  const auto dancers = [] {
    std::vector<PlayerMinion*> found = scenes::findAll<PlayerMinion>();
    std::erase_if(found, [](const PlayerMinion* dancer) { return !dancer->IsActivate(); });
    return found;
  };
  hero->attackPower = 200;
  learn("ActionEbrisaExtreamEvade", 2.9f, 0.5f, 1);
  // The second call comes 0.3 seconds after the first, while the first pair would still be there.
  // Two, and not four, shows that a new pair takes the place of the old.
  for (int32_t round = 0; round < 2; ++round) {
    SCOPED_TRACE(round);
    ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
    play(0.3f);
    ASSERT_EQ(dancers().size(), 2u);
    // The product doesn't depend on the order in which they are found: 2 and -2 give -4, while two
    // on the same side would give a positive number.
    float sides = 1;
    for (const PlayerMinion* dancer : dancers()) {
      sides *= dancer->object()->worldPosition().x - hero->object()->worldPosition().x;
      EXPECT_FLOAT_EQ(dancer->attackPower, 100);
    }
    EXPECT_NEAR(sides, -4, 0.1f);
  }
  // With the hero switched off, the dancers have to keep their own time. They are still there 0.9
  // seconds after the last call and gone by 1.4.
  hero->object()->setActive(false);
  play(0.6f);
  EXPECT_EQ(dancers().size(), 2u);
  play(0.5f);
  EXPECT_EQ(dancers().size(), 0u);
}

}  // namespace
