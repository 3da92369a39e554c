// What shows players the fight: who strikes next, how much a blow took, and where to go.

#include "battle/hud/floating_numbers.h"
#include "battle/hud/unit_bars.h"
#include "battle/player/Player.h"
#include "battle/world/connect.h"
#include "battle/world/factory.h"
#include "battle/world/navigators.h"
#include "support/fight_fixture.h"

namespace {

// Tests of the strike sign, the damage numbers and the arrow to the next area, which share nothing
// beyond the common fight fixture.
class Sight : public FightTest {};

TEST_F(Sight, TellsWhoStrikesAndWhen) {
  clip(eAnimation::Attack01, 0.8f, {strike(0.5f)}, 0.6f);
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 3});
  play(0.1f);
  // Zero stands for no blow to come: while the enemy is idle, once the strike at 0.5 s is past,
  // and when it is dead.
  EXPECT_EQ(StrikeSign::SecondsToBlow(*enemy), 0) << "it stands there";
  enemy->PlayAniImmediate(eAnimation::Attack01);
  EXPECT_NEAR(StrikeSign::SecondsToBlow(*enemy), 0.5f, 0.03f);
  play(0.3f);
  EXPECT_NEAR(StrikeSign::SecondsToBlow(*enemy), 0.2f, 0.04f);
  play(0.25f);
  EXPECT_EQ(StrikeSign::SecondsToBlow(*enemy), 0) << "it has struck";
  enemy->PlayAniImmediate(eAnimation::Attack01);
  enemy->curHp = 0;
  EXPECT_EQ(StrikeSign::SecondsToBlow(*enemy), 0) << "it won't any more";
}

TEST_F(Sight, NumbersOverOneUnitStandApart) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 3});
  std::vector<UIDamageText*> texts;
  for (int32_t i = 0; i < 5; ++i) {
    SceneObject* object = create("Text");
    // Kept inactive until its label is attached, so that the text does not wake without one.
    object->setActive(false);
    auto* text = object->add<UIDamageText>();
    text->normalDamage = create("Label", object)->add<Label>();
    object->setActive(true);
    texts.push_back(text);
  }
  const auto apart = [&] {
    // The smallest distance between any two texts; the 1000 is only a start above any distance
    // expected here.
    float least = 1000;
    for (const UIDamageText* a : texts)
      for (const UIDamageText* b : texts)
        if (a != b) least = std::min(least, length(a->object()->position() - b->object()->position()));
    return least;
  };
  for (UIDamageText* text : texts) text->ShowDamage(enemy, false, false, 40);
  play(0.04f);
  EXPECT_GT(apart(), 40);
  texts[2]->ShowDamage(enemy, false, false, 40);  // again: it takes none of the other places
  play(0.04f);
  EXPECT_GT(apart(), 40);
}

TEST_F(Sight, AnArrowLeadsOnUntilOneIsThere) {
  openHeroes();
  world = create("World")->add<World>();
  // The arrow is given a real player here, made from the first character in the store, so the
  // heroes are opened before this.
  Player* hero = GameSupport::CreatePlayer(store().CharList.front(), false, false);
  ASSERT_TRUE(hero);
  hero->Activate();
  SceneObject* object = create("Arrow");
  auto* mesh = create("Mesh", object)->add<MeshRenderer>();
  auto* arrow = object->add<BattleAreaNavigator>();
  arrow->Init(hero);
  EXPECT_FALSE(mesh->enabled());
  const Vec3 here = hero->object()->worldPosition();
  arrow->SetNextBattleArea(here + Vec3{10, 0, 0});
  // The arrow has to keep its direction for 1.5 s and not just at one moment. A dot product over
  // 0.99 allows about 8 degrees of error.
  for (int32_t i = 0; i < 5; ++i) {
    play(0.3f);
    EXPECT_TRUE(mesh->enabled());
    EXPECT_GT(dot(object->forward(), {1, 0, 0}), 0.99f);
    EXPECT_GT(object->worldPosition().x, here.x + 1) << "before the hero, not in her";
  }
  // The goal is now nearer to the hero than the arrow itself, which stood more than 1 before her.
  arrow->SetNextBattleArea(here + Vec3{1, 0, 0});
  play(0.1f);
  EXPECT_FALSE(mesh->enabled()) << "it would point back";
  EXPECT_TRUE(arrow->IsShow()) << "but it still leads there";
}

}  // namespace
