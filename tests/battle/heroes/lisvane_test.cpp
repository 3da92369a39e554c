/*
 * Follows Lisvane's skills through their stages: knives that pull a crowd together, a counter, a
 * swing to the target, a leap, a chain of throw, jump and dive, and an evade cut short. SetUp
 * loads two knife projectiles from a bundle held in memory and gives the clips their blows; the
 * charge clip throws a knife at two moments instead of striking. The tests look at the command now
 * running and at places and health. The last one enters a real player instead of the plain
 * fighter, since it needs the whole evade with its dash.
 */
#include "assets/config/battle_config.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class LisvaneMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    battle->BlackholeMinSpeed = 6;
    BundleWriter writer;
    for (const auto& [name, flight] : {std::pair("Knife", R"("value1": 8, "duration": 0.3)"),
                                       {"pjt_character_lisvane_wskill_17_02",
                                        R"("type": "Homing", "value1": 16, "homingRandomTarget": false)"}})
      writer.add("template", name,
                 R"({"name": "Knife", "layer": 25, "components": [
          {"class": "RigidBody", "useGravity": false, "isKinematic": true},
          {"class": "Projectile", "main": "main", "damageType": "Once", )" +
                     std::string(flight) + R"(}],
          "children": [{"name": "main", "layer": 25, "components": [
              {"class": "BoxCollider", "trigger": true, "size": [0.5, 2, 0.5]}]}]})",
                 false);
    assets::open("projectile", Bundle::openBytes(writer.bytes()));
    clip(AttackCharge2, 0.5f, {throwing(0.1f), throwing(0.2f)}, 0.3f);
    clip(CounterAttack, 0.5f, {strike(0.2f)}, 0.3f);
    for (const eAnimation blow : {EvadeDouble_1, EvadeDouble_2, ComboAttack, GestureSkill03})
      clip(blow, 0.5f, {strike(0.1f)}, 0.3f);
    for (const eAnimation other : {Dash, EvadeDouble, Counter, UpperAttack01, PrepareGestureSkill03})
      clip(other, 0.3f, {}, 0.2f);
    hero = fighter(eLayer::Player, {});
  }
  // Builds on an ordinary strike and turns it into a throw. The path has to match the name of a
  // template written in SetUp.
  static pack::UnitEvent throwing(float at) {
    pack::UnitEvent event = strike(at);
    event.behaviour = eBehaviour::Projectile;
    event.projectiles.push_back({.path = "Knife"});
    return event;
  }
  // None stands for no action at all, so checking that a command is not running also passes when
  // he is idle.
  Do now() const {
    const ActionBase* action = hero->actionSystem->peek();
    return action ? action->actionCommand : Do::None;
  }
};

TEST_F(LisvaneMoves, PullAllToTheFirstOneHit) {
  Fighter* first = fighter(eLayer::Enemy, {0, 0, 3});
  Fighter* far = fighter(eLayer::Enemy, {7, 0, 3});
  Fighter* firm = fighter(eLayer::Enemy, {-7, 0, 3});
  firm->immune = true;
  // Kept from before both throws, so a slow drift of the first enemy over the two rounds would
  // show as well.
  const Vec3 center = placeOf(first);
  for (const float learned : {0.0f, 1.0f}) {
    ActionBase* knives = learn("ActionLisvaneChargeKnifeAttack", learned);
    ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
    play(0.2f);
    // Released after 0.2 s of charging; the knives fly during the 2 s that follow.
    knives->OnUpdating(nullptr);
    play(2);
    EXPECT_LT(first->curHp, first->maxHp);
    // One check for both rounds: the far enemy may be near the center exactly when the pull was
    // learned.
    EXPECT_EQ(length(placeOf(far) - center) < 2, learned > 0) << learned;
    // It began 7 units away, and being immune it has to stay out there in both rounds.
    EXPECT_GT(length(placeOf(firm) - center), 6);
    EXPECT_LT(length(placeOf(first) - center), 1) << "the crowd doesn't push it along";
    hero->actionSystem->RemoveAction(Do::ChargingAttack);
  }
}

TEST_F(LisvaneMoves, AnswerTheFirstBlowOfAStance) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1});
  ActionBase* counter = learn("ActionLisvaneCounterAttack");
  hero->CommandAction(Do::HoldingDefBtnAttack);
  // The stance lasts 3 s when nobody strikes him: still held at 2.9 s, over at 3.1 s.
  play(2.9f);
  EXPECT_EQ(now(), Do::HoldingDefBtnAttack);
  EXPECT_EQ(enemy->curHp, enemy->maxHp) << "nobody has hit him";
  play(0.2f);
  EXPECT_NE(now(), Do::HoldingDefBtnAttack);

  hero->CommandAction(Do::HoldingDefBtnAttack);
  play(1);
  // Blows come at 0, 0.1 and 0.2 s, and the skill must be over 0.6 s after the first. If the later
  // ones began it anew, it would last longer.
  for (int32_t blow = 0; blow < 3; ++blow, play(0.1f)) counter->OnUpdating(nullptr);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  play(0.3f);
  EXPECT_NE(now(), Do::HoldingDefBtnAttack) << "later blows don't begin it anew";
}

TEST_F(LisvaneMoves, SwingToTheEdgeOfTheirTarget) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 8});
  learn("ActionLisvaneTeleportAttack", 1);
  for (const bool held : {false, true}) {
    SCOPED_TRACE(held);
    hero->SetInitialPosition({}, {}, 1);
    // A count above zero holds him in place against other movement, yet the swing has to bring him
    // to the same spot.
    hero->holdPositionRef = held ? 1 : 0;
    enemy->curHp = enemy->maxHp;
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    play(0.5f);
    EXPECT_EQ(hero->aniEvent->curAniType, EvadeDouble_2);
    // He stops one unit short of the edge of the enemy's collider, not of its middle.
    EXPECT_NEAR(placeOf(hero).z, 8 - enemy->GetColliderRadius() - 1, 0.2f);
    EXPECT_LT(enemy->curHp, enemy->maxHp);
    play(1);
  }
}

TEST_F(LisvaneMoves, LeapAndComeDownAgain) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  ActionSelectSkillBase* leap = learn("ActionLisvaneTimingHoldAttack");
  // The round without the third knife goes first: it must leave the enemy unhurt, and health isn't
  // filled up between the rounds.
  for (const bool hasThird : {false, true}) {
    SCOPED_TRACE(hasThird);
    ASSERT_TRUE(hero->CommandAction(Do::TimingHoldAttack));
    // Set after the command, when the leap is already under way, and still counts for it.
    leap->SetAddAction = hasThird;
    play(0.3f);
    EXPECT_FALSE(hero->isGrounded);
    // Being on the ground is not enough, since the command can outlast the landing or end in the
    // air.
    EXPECT_TRUE(playUntil([&] { return hero->isGrounded && now() != Do::TimingHoldAttack; }));
    play(1);
    EXPECT_EQ(enemy->curHp < enemy->maxHp, hasThird) << "a third knife, when an option adds it";
  }
}

TEST_F(LisvaneMoves, FallFromTheTopOfAThrow) {
  learn("ActionUpperAttack");
  learn("ActionLisvaneUpperJump");
  learn("ActionLisvaneAirDownAttack");
  // Only the throw is commanded. The jump and the dive have to follow from it by themselves.
  hero->CommandAction(Do::AttackDuringAttack);
  EXPECT_TRUE(playUntil([&] { return now() == Do::UpperJump; }));
  EXPECT_TRUE(playUntil([&] { return now() != Do::UpperJump; }));
  // Read right after the jump ends, with no time between, so the dive must take over at once and
  // not after an idle moment.
  EXPECT_EQ(now(), Do::AirDownAttack);
  EXPECT_GT(placeOf(hero).y, 1);
  EXPECT_TRUE(playUntil([&] { return hero->isGrounded && now() != Do::AirDownAttack; }));
}

TEST_F(LisvaneMoves, EvadeAgainWhenASceneHidesThemMeanwhile) {
  battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
  battle->BuffDuration = 5;
  Player* player = enterAs("Lisvane", {"ActionLisvaneDash", "ActionLisvaneExtreamEvade"});
  auto* evade = player->actionSystem->GetAction<ActionSelectSkillBase>(Do::ExtreamEvade);
  // Emptied so that the evade can be commanded from rest, without another action before it.
  evade->conditionActionCommand = {};
  const auto how = std::make_shared<ActionParamExtreamEvade>();
  how->AniEvade = Dash;
  for (int32_t i = 0; i < 2; ++i) {
    ASSERT_TRUE(player->CommandAction(Do::ExtreamEvade, how)) << i;
    play(0.1f);
    EXPECT_TRUE(player->ExtreamEvading);
    EXPECT_TRUE(player->TemporaryInvincible);
    // The first round leaves the mark set and the second clears it early; the evade has to clean
    // up after itself either way.
    player->ExtreamEvading = i == 0;  // some let the next one begin before they end
    // Switched off and on without any time passing, as when a scene hides him. The skill must end
    // there, or the second round could not begin.
    player->object()->setActive(false);
    player->object()->setActive(true);
    EXPECT_TRUE(evade->IsSkillEnd) << "or what lasts as long as the skill would stay";
    play(0.1f);
    EXPECT_FALSE(player->ExtreamEvading);
    EXPECT_FALSE(player->TemporaryInvincible);
    EXPECT_FALSE(player->ContinuingDash);
  }
}

}  // namespace
