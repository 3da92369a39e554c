#include "battle/world/TrainingroomManager.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/world/small_worlds.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;

template <eActionCommand kCommand>
class Taught : public ActionSelectSkillBase {
 public:
  void Init(int32_t tableId, const SkillRows& upgrades) override {
    ActionSelectSkillBase::Init(tableId, upgrades);
    actionCommand = kCommand;
  }
  Routine UpdateAction() override { co_await seconds(0.2f); }
};
class ActionYardRush : public Taught<RushAttack> {
  CLASS(ActionYardRush, ActionSelectSkillBase)
};
class ActionYardEvade : public Taught<ExtreamEvade> {
  CLASS(ActionYardEvade, ActionSelectSkillBase)
};
class ActionYardCombo : public Taught<Attack01> {
  CLASS(ActionYardCombo, ActionSelectSkillBase)
};
class ActionYardUltimate : public Taught<USkill01> {
  CLASS(ActionYardUltimate, ActionSelectSkillBase)
};
REGISTER_CLASS(ActionYardRush)
REGISTER_CLASS(ActionYardEvade)
REGISTER_CLASS(ActionYardCombo)
REGISTER_CLASS(ActionYardUltimate)

constexpr const char* kHeroUnit =
    R"({"name": "Pupil_G", "layer": 8, "components": [{"class": "Player"}, {"class": "RigidBody"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "CmptMovement"},
  {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"},
  {"class": "ActionComboAttack", "attackAnimations": ["Attack01"]}, {"class": "ActionYardRush"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}], "children": [{"name": "root"}]}]})";
constexpr const char* kFoe =
    R"({"name": "Foe_G", "layer": 9, "components": [{"class": "Enemy"}, {"class": "RigidBody"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "CmptMovement"},
  {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}], "children": [{"name": "root"}]}]})";

class TrainingYard : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Attack01, 0.5f, {strike(0.1f)}, 0.3f);
    openHeroes({{"Foe_G", kFoe}, {"Pupil_G", kHeroUnit}});
    client->Monsters.fill({{.ID = 1, .MaxHP = 10, .ModelPb = "Test/Foe_G", .Scale = 1},
                           {.ID = 2, .MaxHP = 10, .ModelPb = "Test/Foe_G", .Scale = 1}});
    using enum eCHARSKILLPASSIVETYPE;
    const auto skill = [](int32_t slot, const char* action) {
      return GameTable::CharacterSkillPassive::Param{.ID = 700 + slot,
                                                     .CharacterID = kHero,
                                                     .Slot = slot,
                                                     .Type = toNumber(SELECT_NORMAL),
                                                     .ParentsID = -1,
                                                     .SkillAction = action,
                                                     .CoolTime = 9};
    };
    table->CharacterSkillPassives.fill(
        {skill(1, "YardRush"),
         skill(2, "YardEvade"),
         skill(3, "YardCombo"),
         {.ID = kHero * 1000 + 301, .Type = toNumber(SELECT_ULTIMATE), .SkillAction = "YardUltimate"}});
    row(table->Characters, kHero).Model = "Test/Pupil";
    store().SeleteCharUID = 1;

    auto* training = create("World")->add<WorldTraining>();
    yard = training->object()->add<TrainingroomManager>();
    yard->EnemyTableId = {1, 2};
    training->Init(0, eSTAGETYPE::STAGE_TRAINING);
    hero = training->Player;
    ASSERT_TRUE(hero);
    play(0.2f);
  }
  // Of those to practise on: who stands there?
  int32_t partner() const {
    const auto there = yard->GetActiveEnemies(nullptr);
    return there.size() == 1 ? there.front()->tableId : 0;
  }
  std::vector<int32_t> skills(eActionCommand command) const {
    std::vector<int32_t> rows;
    for (const ActionBase* action : hero->actionSystem->ListAction)
      if (action->actionCommand == command) rows.push_back(action->TableId);
    return rows;
  }
  TrainingroomManager* yard = nullptr;
  Ref<Player> hero;
};

TEST_F(TrainingYard, HasOneSkillAtATime) {
  using Rows = std::vector<int32_t>;
  EXPECT_EQ(skills(RushAttack), Rows{701}) << "it takes the place of what the hero can do untaught";
  EXPECT_EQ(skills(USkill01), Rows{7301});
  EXPECT_EQ(partner(), 1);

  yard->SetSkillSlot(2);
  EXPECT_EQ(skills(RushAttack), Rows{});
  EXPECT_EQ(skills(ExtreamEvade), Rows{702});
  EXPECT_EQ(skills(USkill01), Rows{7301}) << "once";
  EXPECT_EQ(partner(), 2) << "who strikes at the hero";

  yard->SetSkillSlot(9);
  EXPECT_EQ(yard->kSkillSlotIdx, 2) << "there is none";

  yard->SetSkillSlot(3);
  EXPECT_EQ(skills(Attack01), Rows{703});
  yard->SetSkillSlot(1);
  EXPECT_EQ(skills(Attack01), Rows{0}) << "the blows without a skill";
  EXPECT_EQ(partner(), 1);
}

TEST_F(TrainingYard, FinishesASkillBeforeTheNext) {
  hero->CommandAction(RushAttack);
  ASSERT_TRUE(yard->IsUsingSkill());
  yard->SetSkillSlot(2);
  EXPECT_EQ(yard->kSkillSlotIdx, 1);
  play(0.5f);
  yard->SetSkillSlot(2);
  EXPECT_EQ(yard->kSkillSlotIdx, 2);
}

}  // namespace
