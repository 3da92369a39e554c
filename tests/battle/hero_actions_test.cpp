// Everything that a hero can do may be cut short at any moment: by a blow, by death, or by whoever calls it
// off. Whatever ends it, stick and buttons, body and layers are as before.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/asset/bundle.h"
#include "engine/physics/layers.h"
#include "support/fight_fixture.h"

namespace {

// One hero meets one monster, with a single action under test at a time. learn makes the action
// and chooses its system, perform starts it, cuts it and waits until things have settled, and
// leftBehind names what still differs from a hero at rest. perform and endBy use action and
// system, so learn has to come first.
class HeroActions : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // States without a name are gaps in the enum and get no motion. The named ones get a strike,
    // so that whichever of them an action asks for exists and can hit.
    for (int32_t state = 1; state < toNumber(eAnimation::Max); ++state)
      if (const auto ani = static_cast<eAnimation>(state); !enumName(ani).empty())
        clip(ani, 0.4f, {strike(0.1f)}, 0.2f);
    for (const eAnimation ani :
         {eAnimation::Idle01, eAnimation::Run, eAnimation::Walk, eAnimation::Floating, eAnimation::DownIdle})
      clip(ani, 0.6f, {}, 0, true);
    enemy = fighter(eLayer::Enemy, {0, 0, 3});
    // The same monster serves for all runs of a test, so it needs more health than their blows
    // take together.
    enemy->curHp = enemy->maxHp = 1e9f;

    BundleWriter writer;
    writer.add("template", "Fighter_G",
               R"({"name": "Fighter_G", "layer": 8, "components": [{"class": "Player"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"},
  {"class": "ActionDash"}, {"class": "ActionPlayerDie"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})",
               false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    BundleWriter trees;
    trees.add("file", "CharacterClone.json", R"({"Root": {"TargetOnStart": "None"}})", false);
    assets::open("ai", Bundle::openBytes(trees.bytes()));
    config->CharGradeStatRate = {1, 1};
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
    world->Player = hero = GameSupport::CreatePlayer(*table->FindCharacter(7));
    hero->IsMissionStart = true;
    option->value = option->value2 = 0.01f;
    option->value3 = option->duration = 1;
  }

  // A run needs a direction and an upper jump its power, while weapon and supporter skills read
  // the option that SetUp has filled. Any other command gets null.
  ActionParamPtr paramOf(const ActionBase& action) const {
    if (ActionSystem::IsWeaponSkillAction(action.actionCommand) ||
        ActionSystem::IsSupporterAction(action.actionCommand))
      return std::make_shared<ActionParamFromBO>(option);
    if (action.actionCommand == eActionCommand::MoveByDirection)
      return std::make_shared<ActionParamMoveByDirection>(Vec3{500, 0, 0}, false);
    if (action.actionCommand != eActionCommand::UpperJump) return nullptr;
    const auto jump = std::make_shared<ActionParamUpperJump>();
    jump->jumpPower = 8;
    return jump;
  }

  // Made as its template and its battle option would make it.
  void learn(const ClassInfo& kind) {
    action = static_cast<ActionBase*>(hero->object()->add(kind));
    if (auto* combo = dynamic_cast<ActionComboAttack*>(action.get()))
      combo->attackAnimations = {eAnimation::Attack01, eAnimation::Attack02};
    if (auto* aimed = dynamic_cast<ActionTargetingAttack*>(action.get()))
      aimed->AttackAnimations = {eAnimation::Attack01};
    system = kind.name.starts_with("ActionSupporter") ? hero->actionSystem2 : hero->actionSystem;
    system->AddAction(action);
    // The system may still answer with an older action of the same command, such as one from the
    // template. That one has to go, or perform would start it instead of the one just learned.
    if (system->GetAction(action->actionCommand) != action) system->RemoveAction(action->actionCommand);
    // With no conditions left, the action can start from whatever state the run before has left,
    // and its own rules don't stand in the way of the cut.
    action->conditionActionCommand.clear();
    action->extraCondition.clear();
    action->cancelActionCommand.clear();
    action->extraCancelCondition = {eActionCondition::All};
  }

  enum class Cut { Struck, Killed, CalledOff };
  // Calling off goes to the system that holds the action, so a supporter's skill is ended in its
  // own one, while a blow goes through the hero. Only death falls through to the end: he needs
  // time to die, and the flags of a lost battle are cleared before he rises.
  void endBy(Cut cut) {
    if (cut == Cut::CalledOff) return system->CancelCurrentAction();
    if (cut == Cut::Struck)
      return void(hero->CommandAction(eActionCommand::Hit, std::make_shared<ActionParamHit>()));
    hero->SetDie();
    play(2.5f);
    world->IsEndGame = world->ProcessingEnd = false;  // the battle would be lost
    hero->Resurrection();
  }

  // Empty if he is as before, else the traces joined by commas, such as "not seen, in armour", so
  // that a failed comparison prints what is wrong.
  std::string leftBehind() const {
    // Which layers collide is a setting of the layers and not of the hero, so making him anew
    // would not bring it back.
    const auto meets = [](eLayer layer) {
      return physics::layersCollide(toNumber(eLayer::Player), toNumber(layer));
    };
    const InputController& input = *hero->Input;
    const std::pair<bool, const char*> traces[] = {
        {!hero->IsActivate() || hero->curHp <= 0, "gone"},
        {!hero->IsShowMesh, "not seen"},
        {hero->TemporaryInvincible, "invincible"},
        {hero->isLockDie, "can't die"},
        {hero->CurrentSuperArmor != Unit::eSuperArmor::None, "in armour"},
        {!hero->checkRayCollision, "goes through walls"},
        {!hero->MainCollider->IsEnable(), "can't be touched"},
        {hero->rigidBody->isKinematic || !hero->rigidBody->useGravity, "hangs there"},
        {input.isPause || input.lockedButtons != 0 || input.isDirectionLocked, "can't be steered"},
        {!meets(eLayer::Enemy) || !meets(eLayer::EnemyGate), "passes monsters"},
        {!meets(eLayer::Wall), "passes walls"},
        {enemy->isPause, "a monster is held"}};
    std::string all;
    for (const auto& [isLeft, what] : traces)
      if (isLeft) all += std::string(all.empty() ? "" : ", ") + what;
    return all;
  }

  void perform(float cutAt, Cut cut) {
    enemy->SetInitialPosition({0, 0, 3}, {}, 1);
    // A jump attack begins in the air: he is put three units up and set falling, since on the
    // ground it would not be the same move.
    const bool inAir = action->isJumpAttack || action->actionCommand == eActionCommand::JumpAttack;
    hero->SetInitialPosition({0, inAir ? 3.0f : 0, 0}, {}, 1);
    if (inAir) hero->SetFallingRigidBody(true);
    // The runs follow each other closely, and a skill still cooling down would refuse to start.
    if (auto* skill = dynamic_cast<ActionSelectSkillBase*>(action.get())) skill->StopCoolTime();
    const bool starts = hero->CommandAction(action->actionCommand, paramOf(*action));
    // Whether a supporter's skill has started is not asked here; the traces are looked for all the
    // same.
    EXPECT_TRUE(starts || system == hero->actionSystem2) << action->classInfo().name << " doesn't start";
    play(cutAt);
    endBy(cut);
    // After a blow he has to get over being hit as well, hence the longer wait. For death, endBy
    // has already let time pass.
    play(cut == Cut::Struck ? 2 : 1);
    playUntil([&] { return hero->isGrounded; });
    play(7);  // what it has sent out may take a while
  }

  Fighter* enemy = nullptr;
  Ref<Player> hero;
  Ref<ActionBase> action;
  Ref<ActionSystem> system;
  std::shared_ptr<sBattleOptionData> option = std::make_shared<sBattleOptionData>();
};

TEST_F(HeroActions, LeaveNothingBehindWhateverEndsThem) {
  std::vector<const ClassInfo*> kinds;
  // No family's name is the beginning of another's, so a kind is listed once at most; keep it so
  // when adding one. Kinds that cannot be created are left out.
  for (const ClassInfo* kind : ClassInfo::all())
    for (const char* family :
         {"ActionWpn", "ActionSupporter", "ActionMoveByDirection", "ActionDash", "ActionTeleport",
          "ActionComboAttack", "ActionJumpComboAttack", "ActionUpperAttack", "ActionUpperJump",
          "ActionAirDownAttack", "ActionChargeAttack", "ActionTargetingAttack", "ActionRandomAttack",
          "ActionVelsa", "ActionMirenne", "ActionDorvane", "ActionBrivet"})
      if (kind->create && kind->isA(ActionBase::staticClass()) && kind->name.starts_with(family))
        kinds.push_back(kind);
  for (const ClassInfo* kind : kinds) {
    learn(*kind);
    size_t first = 0;  // after its first run
    if (action->actionCommand != eActionCommand::None)
      for (const auto& [cut, how] :
           {std::pair{Cut::Struck, "struck"}, {Cut::Killed, "killed"}, {Cut::CalledOff, "called off"}})
        for (const float at : {0.02f, 0.15f, 0.35f}) {
          perform(at, cut);
          EXPECT_EQ(leftBehind(), "") << kind->name << ", " << how << " after " << at;
          const size_t now = things();
          // Zero means not counted yet, so the first run is compared with itself and sets the
          // limit for the other eight. Whatever a skill makes once and keeps is allowed that way:
          // with 50 things after the first run, 51 after a later one fail.
          if (first == 0) first = now;
          EXPECT_LE(now, first) << kind->name << " becomes more and more";
        }
    system->RemoveAction(action->actionCommand);
  }
}

// Dying must not spoil the run for later. The second run isn't cut: a zero direction tells it to
// stop, and it has to come to its end by itself, with the hero at full health again.
TEST_F(HeroActions, OfOneWhoFellWhileRunningBringHimToAStandAlive) {
  learn(*ClassInfo::find("ActionMoveByDirection"));
  const ActionParamPtr run = paramOf(*action);
  hero->CommandAction(eActionCommand::MoveByDirection, run);
  play(0.3f);
  endBy(Cut::Killed);
  hero->CommandAction(eActionCommand::MoveByDirection, run);
  play(0.3f);
  ASSERT_TRUE(action->isPlaying);
  action->OnUpdating(std::make_shared<ActionParamMoveByDirection>(Vec3{}, false));
  play(2);
  EXPECT_FALSE(action->isPlaying);
  EXPECT_EQ(hero->curHp, hero->maxHp);
  EXPECT_EQ(leftBehind(), "");
}

}  // namespace
