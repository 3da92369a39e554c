/*
 * Checks Ondrel's skills and the reflections he leaves behind: a counter from behind his attacker,
 * a clone that fights for a while, a spear and a chained rush. His fighter class is handed its
 * clones by the fixture, two of them, and the skills wake and put away these same clones and make
 * no new ones. The tests give commands, let short times pass and check where he stands, which
 * clone is active and what strength it has. Walls, the attacker and the health of the enemy are
 * set by hand so that each case starts from a known state.
 */
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// His reflections are given to him.
class Ferryman : public Fighter {
  CLASS(Ferryman, Fighter)
  void take(Unit* clone) {
    // The clone learns its owner before it joins the list. The order of the calls matters, since
    // the tests ask for clones by their place.
    clone->InitClone(this, "Test");
    m_listClone.push_back(clone);
  }
};
REGISTER_CLASS(Ferryman)

class OndrelMoves : public HeroMovesTest<Ferryman> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter writer;
    // Both spears use the same template, because only the name under which a skill looks for them
    // differs.
    for (const char* name : {"pjt_character_ondrel_sting_skill", "pjt_character_ondrel_sting_tiger"})
      writer.add("template", name,
                 R"({"name": "Spear", "layer": 25, "components": [
          {"class": "RigidBody", "useGravity": false, "isKinematic": true},
          {"class": "Projectile", "main": "main", "damageType": "Once", "ToTarget": true, "value1": 20, "duration": 0.5}],
          "children": [{"name": "main", "layer": 25, "components": [
              {"class": "BoxCollider", "trigger": true, "size": [0.5, 3, 0.5]}]}]})",
                 false);
    assets::open("projectile", Bundle::openBytes(writer.bytes()));
    for (const eAnimation blow :
         {TeleportAttack, RushAttack, RushAttackRepeat, RushAttackRepeatFinish, ChargeBrandish})
      clip(blow, 0.4f, {strike(0.1f)}, 0.2f);
    clip(Teleport, 0.2f);
    clip(DownAttack2, 0.6f, {}, 0.3f);
    hero = static_cast<Ferryman*>(fighter(eLayer::Player, {}, Ferryman::staticClass()));
    // Both are needed: the counter uses the first one and the evade the second.
    for (int32_t i = 0; i < 2; ++i) hero->take(fighter(eLayer::PlayerClone, {}));
  }
  bool isBusy() const { return hero->actionSystem->peek(); }
};

TEST_F(OndrelMoves, ComeUpBehindWhoeverStruckHim) {
  // With the enemy at 6, he comes out at 7.6 behind it or at 4.4 before it.
  constexpr float kAway = 0.4f + 1.2f;  // from the middle of the enemy, who looks at him
  learn("ActionOndrelTeleportAttack");
  hero->CommandAction(Do::EmergencyAttack);
  play(0.05f);
  EXPECT_FALSE(isBusy()) << "there is nobody";
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  fighter(eLayer::Enemy, {0, 0, 9});  // stands on the way, and doesn't count

  const struct {
    const char* what;
    std::vector<float> walls;
    float z;
  } cases[] = {
      {"behind", {}, 6 + kAway}, {"a wall there", {7.2f}, 6 - kAway}, {"on both sides", {7.2f, 4.2f}, 0}};
  for (const auto& [what, walls, z] : cases) {
    SCOPED_TRACE(what);
    std::vector<SceneObject*> built;
    for (const float wall : walls) built.push_back(box(eLayer::Wall, {0, 1, wall}, {4, 2, 0.4f}));
    hero->SetInitialPosition({}, {}, 1);
    enemy->SetInitialPosition({0, 0, 6}, Quat::euler({0, 180, 0}), 1);
    // This decides whom he goes for, not who is nearest or farthest. Both are put back each round,
    // since the last one moved them.
    hero->attacker = enemy;
    enemy->curHp = enemy->maxHp;
    ASSERT_TRUE(hero->CommandAction(Do::EmergencyAttack));
    play(0.25f);
    EXPECT_TRUE(hero->GetClone(0)->IsActivate()) << "his reflection stays";
    EXPECT_NEAR(placeOf(hero).z, z, 0.1f);
    ASSERT_TRUE(playUntil([&] { return !isBusy(); }));
    EXPECT_FALSE(hero->GetClone(0)->IsActivate());
    EXPECT_TRUE(hero->IsShowMesh && hero->checkRayCollision);
    // When both sides are blocked he doesn't go there, and then the enemy must not be hurt either.
    EXPECT_EQ(enemy->curHp < enemy->maxHp, z != 0);
    for (SceneObject* wall : built) destroy(wall);
  }
}

TEST_F(OndrelMoves, LeaveAReflectionThatFights) {
  // The clone stays for 2 s and has half of his strength.
  learn("ActionOndrelEvadeClone", 2, 0.5f);
  const Unit* clone = hero->GetClone(1);
  const auto evade = [&] {
    ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
    play(0.1f);
  };
  evade();
  EXPECT_TRUE(clone->IsActivate());
  EXPECT_FLOAT_EQ(clone->attackPower, hero->attackPower / 2);
  EXPECT_TRUE(clone->actionSystem->HasAction(Do::Attack02));
  // The first evade was 0.1 s earlier. With the second one the checks fall at 1.9 s and 2.1 s of
  // the clone's stay, on both sides of its 2 s.
  evade();  // there is no other one, and this one stays no longer for it
  play(1.7f);
  EXPECT_TRUE(clone->IsActivate());
  play(0.2f);
  EXPECT_FALSE(clone->IsActivate());

  evade();
  EXPECT_TRUE(clone->IsActivate());
  hero->curHp = 0;
  // Checked long before the new stay of 2 s would run out, so only his death can have ended it.
  play(0.1f);
  EXPECT_FALSE(clone->IsActivate()) << "it goes out with him";
}

TEST_F(OndrelMoves, GiveAReflectionTheirStrengthForOneBlow) {
  learn("ActionOndrelEvadeClone", 5, 0.5f);
  hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>());
  play(0.1f);
  Unit* clone = hero->GetClone(1);
  const float usual = clone->attackPower;
  // The borrowed strength is asked for through these two members before the command is given.
  clone->UseAttack02 = true;
  clone->IncreaseSkillAtkValue = 3;
  ASSERT_TRUE(clone->CommandAction(Do::Attack02));
  // Three times the hero's strength, not three times the clone's own half. After the blow the
  // usual value returns and the request is cleared, so it counts once.
  EXPECT_FLOAT_EQ(clone->attackPower, hero->attackPower * 3);
  play(0.5f);
  EXPECT_FLOAT_EQ(clone->attackPower, usual);
  EXPECT_FALSE(clone->UseAttack02);
}

TEST_F(OndrelMoves, ThrowASpearOfWater) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  learn("ActionOndrelSpearAttack", 1);
  ASSERT_TRUE(hero->CommandAction(Do::HoldingDefBtnAttack));
  // The throwing clip has no blow of its own, so the damage seen later can only come from the
  // spear.
  play(0.25f);
  EXPECT_EQ(enemy->curHp, enemy->maxHp) << "he still holds it";
  play(0.35f);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
}

TEST_F(OndrelMoves, TurnFromTheFallenToTheNext) {
  Fighter* first = fighter(eLayer::Enemy, {0, 0, 3});
  fighter(eLayer::Enemy, {5, 0, 0});
  learn("ActionOndrelChainRushAttack", 2);
  ASSERT_TRUE(hero->CommandAction(Do::RushAttack));
  play(0.05f);
  EXPECT_GT(hero->object()->forward().z, 0.9f);
  first->curHp = 0;
  // Falls during the first rush. The next enemy stands to the side at x 5, so the rush has to
  // choose its direction anew.
  first->Deactivate();
  play(0.05f);
  EXPECT_GT(hero->object()->forward().x, 0.9f);
}

}  // namespace
