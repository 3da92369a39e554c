/*
 * Checks the units that fight beside a hero: its own clones, units lent by a pool, clones made for
 * a skill, and minions. The fixture gives the hero three clones, which the tests address by index
 * from 0 to 2. A clone is shown first, then commanded, and frames are played until it has struck
 * and hidden itself. Reserving, showing and hiding are separate steps, so the tests look at the
 * free indexes and the summons list as well as at the clone.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/BTBase.h"
#include "battle/player/InputController.h"
#include "battle/player/PlayerMinion.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/UnitPool.h"
#include "support/fight_fixture.h"

namespace {

// A unit whose clones are given to it.
class Company : public Fighter {
  CLASS(Company, Fighter)
  void take(Unit* clone) {
    // The clone gets its owner before it enters the list. Its place there is the index for
    // GetClone, ShowClone and HideClone, so the first one taken is 0.
    clone->InitClone(this, "Test");
    m_listClone.push_back(clone);
  }
};
REGISTER_CLASS(Company)

class Clones : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::CloneAttack01, 0.3f, {strike(0.1f)});
    clip(eAnimation::CloneRushAttack, 0.3f, {strike(0.1f)}, 0.2f);
    clip(eAnimation::RushAttack, 0.3f, {strike(0.1f)}, 0.2f);
    clip(eAnimation::RushAttackRepeat, 0.3f, {strike(0.1f)}, 0.2f);
    clip(eAnimation::RushAttackRepeatFinish, 0.3f, {strike(0.1f)});
    hero = static_cast<Company*>(fighter(eLayer::Player, {}, Company::staticClass()));
    for (int32_t i = 0; i < 3; ++i) hero->take(fighter(eLayer::PlayerClone, {}));
  }
  Ref<Company> hero;
};

TEST_F(Clones, AreReservedShownAndHidden) {
  EXPECT_EQ(hero->GetClone(2)->object()->name, "Fighter_G_C2");
  EXPECT_EQ(hero->GetClone(3), nullptr);
  EXPECT_EQ(hero->GetClone(0)->rigidBody, nullptr);
  EXPECT_EQ(hero->GetActivateCloneCount(), 1) << "the hero alone";
  // Asking reserves a clone, though nothing is shown yet: the same call gives 1, then 2, then -1.
  // Clone 0 is free too, but a call that passes 1 isn't offered it.
  EXPECT_EQ(hero->GetDeactivateCloneIndex(1), 1);
  EXPECT_EQ(hero->GetDeactivateCloneIndex(1), 2);
  EXPECT_EQ(hero->GetDeactivateCloneIndex(1), -1);

  hero->IncreaseSummonsAttackPowerRate = 0.2f;
  // The clone's rate and the summons' bonus multiply: from the hero's 100 that is 100 * 0.5 * 1.2
  // = 60.
  hero->SetCloneAttackPowerRate(0, 0.5f);
  EXPECT_FLOAT_EQ(hero->GetClone(0)->attackPower, 60);

  hero->ShowClone(1, {2, 0, 0}, {});
  EXPECT_TRUE(hero->GetClone(1)->IsActivate());
  EXPECT_EQ(hero->GetActiveClone(), hero->GetClone(1));
  EXPECT_EQ(world->ListPlayerSummons.size(), 1u);
  hero->HideClone(1);
  EXPECT_EQ(hero->GetDeactivateCloneIndex(1), 1) << "free again";
  // The entry stays after hiding, so this list's size doesn't tell how many clones are in sight.
  EXPECT_EQ(world->ListPlayerSummons.size(), 1u) << "until the battle ends";
}

TEST_F(Clones, RushAtATargetAndAreHiddenAgain) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  enemy->curHp = enemy->maxHp = 100000;
  Unit* clone = hero->GetClone(0);
  const auto attack = std::make_shared<ActionParamAttack>();
  attack->target = enemy;
  attack->atkRatio = 0.5f;
  hero->ShowClone(0, {}, {});
  clone->CommandAction(eActionCommand::CloneHomingAttack, attack);
  EXPECT_FLOAT_EQ(clone->attackPower, 50);
  ASSERT_TRUE(playUntil([&] { return enemy->curHp < enemy->maxHp; }));
  EXPECT_NEAR(clone->object()->worldPosition().z, 5, 0.5f) << "in front of it";
  ASSERT_TRUE(playUntil([&] { return !clone->IsActivate(); }));

  const float left = enemy->curHp;
  attack->HasExtraAttack = true;
  hero->ShowClone(0, {}, {});
  clone->CommandAction(eActionCommand::CloneHomingAttack, attack);
  // Both rushes share one parameter object. Its ratio is taken from the hero's 100 each time,
  // giving 50 again; taken from the clone's own 50 it would give 25.
  EXPECT_FLOAT_EQ(clone->attackPower, 50) << "not half of the half";
  ASSERT_TRUE(playUntil([&] { return !clone->IsActivate(); }));
  EXPECT_GT(left - enemy->curHp, 5 * 20) << "a whole row of blows";

  hero->ShowClone(1, {0, 0, 5}, {});
  hero->GetClone(1)->CommandAction(eActionCommand::CloneAttack);
  play(0.5f);
  EXPECT_FALSE(hero->GetClone(1)->IsActivate());
}

TEST_F(Clones, ThatThinkWaitWhileTheirPlayerDoes) {
  BundleWriter trees;
  // The tree only waits, for 9 against the 0.3 played here, so IsStop changes through the hero's
  // input and not because the tree ran out.
  trees.add(
      "file", "Waits.json",
      R"({"Root": {"Node": [{"Wait": {"Type": "Action", "Command": "Wait", "MinValue": 9, "MaxValue": 9}}]}})",
      false);
  assets::open("ai", Bundle::openBytes(trees.bytes()));
  hero->AddInputController();
  Unit* clone = hero->GetClone(0);
  clone->AddAI("Waits");
  hero->ShowClone(0, {2, 0, 0}, {});
  clone->StartBT();
  play(0.1f);
  EXPECT_FALSE(clone->AI->IsStop);
  hero->Input->Pause(true);
  play(0.1f);
  EXPECT_TRUE(clone->AI->IsStop);
  hero->Input->Pause(false);
  play(0.1f);
  EXPECT_FALSE(clone->AI->IsStop);
}

TEST_F(Clones, AreLentByAPool) {
  UnitPool pool;
  pool.CreatePool(5, "Unit/Fighter_G", 2);
  Ref<Unit> first = pool.GetUnit(5);
  ASSERT_TRUE(first);
  first->Activate();
  EXPECT_EQ(pool.GetUnits(5, 2).size(), 0u) << "only one is left";
  ASSERT_NE(pool.GetUnit(5), first);
  // GetUnit doesn't take the unit out; Activate does. That is why this call still finds the one
  // just compared.
  pool.GetUnit(5)->Activate();
  EXPECT_EQ(pool.GetUnit(5), nullptr);
  pool.ReturnToPool(first);
  EXPECT_EQ(pool.GetUnit(5), first);
  pool.DestroyAll();
  EXPECT_FALSE(first);
  EXPECT_EQ(pool.SpawnUnitCount, 0);
}

TEST_F(Clones, OfASkillAreAnyCharacterInItsFirstDress) {
  row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 6};
  for (const int32_t costume : {71, 72}) row(table->Costumes, costume).CharacterID = 7;
  row(table->Costumes, 72).PreVisible = 1;
  Ref<Unit> clone = hero->CreateSkillClone(7, 72);
  ASSERT_TRUE(clone);
  EXPECT_FALSE(clone->IsActivate());
  EXPECT_EQ(clone->costumeUnit->charData->EquipCostumeID, 72);
  EXPECT_EQ(clone->speed, 6);
  EXPECT_EQ(hero->CreateSkillClone(251, 72), nullptr);

  clone->Activate();
  EXPECT_EQ(clone->object()->layer(), toNumber(eLayer::PlayerClone));
  // The layer is chosen on Activate from the hero's layer at that moment, so the clone has to be
  // activated again to change sides.
  hero->object()->setLayer(toNumber(eLayer::Enemy));  // an opponent's strike the other side
  clone->Activate();
  EXPECT_EQ(clone->object()->layer(), toNumber(eLayer::EnemyClone));
}

TEST_F(Clones, MinionsAreSentAwayByTheirRows) {
  // Id 18 comes twice: one call has to send both away and leave only 19.
  for (const int32_t id : {18, 19, 18}) {
    auto* minion = create("Minion")->add<PlayerMinion>();
    minion->tableId = id;
    minion->Activate();
    hero->AddPlayerMinion(minion);
  }
  EXPECT_EQ(hero->GetMinionOrNullByIds({19})->tableId, 19);
  EXPECT_EQ(hero->GetMinionOrNullByIds({}), nullptr);
  hero->DeactivatePlayerMinionByIds({18});
  EXPECT_EQ(hero->GetAllActiveMinion().size(), 1u);
}

}  // namespace
