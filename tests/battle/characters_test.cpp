/*
 * Gives the character classes the same presses and checks which action each is running afterwards,
 * then looks closer at the ones with ways of their own. Probe actions loop until something cancels
 * them, so the running command shows what a press did and not how far an animation has come. The
 * fixture writes one template for each class; enter() makes a player of it and joins it to world
 * and screen, learn() gives it an action, and now() tells the running command. A player has to be
 * entered before it can learn, and an action learned before its command is given. Corvey is made
 * from a saved record instead, because its drone comes with the equipped weapon.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionRandomAttack.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionTeleport.h"
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/characters/Corvey.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;

// Goes on until something replaces it, and counts the presses that it gets.
class ActionProbe : public ActionTeleport {
  CLASS(ActionProbe, ActionTeleport)
  int32_t presses = 0;
  // Takes the owner and reads no skill rows, so a probe works without table data. The parent's
  // Init isn't called, so the owner must be set here.
  void Init(int32_t, const SkillRows&) override { m_owner = object()->get<Unit>(); }
  // Goes past ActionTeleport straight to ActionBase, as ending and cancelling do, so the action is
  // entered and left without the teleport itself.
  void OnStart(ActionParamPtr param) override { ActionBase::OnStart(std::move(param)); }
  Routine UpdateAction() override {
    // Never returns, so the action holds its place until it is cancelled or replaced.
    for (;;) co_await nextPhysicsStep();
  }
  void OnUpdating(ActionParamPtr) override { ++presses; }
  void OnEnd() override { ActionBase::OnEnd(); }
  void OnCancel() override { ActionBase::OnCancel(); }
};
REGISTER_CLASS(ActionProbe)

class ActionStreamProbe : public ActionTargetingAttack {
  CLASS(ActionStreamProbe, ActionTargetingAttack)
  void OnStart(ActionParamPtr param) override { ActionBase::OnStart(std::move(param)); }
  Routine UpdateAction() override {
    for (;;) co_await nextPhysicsStep();
  }
  void OnCancel() override { ActionBase::OnCancel(); }
};
REGISTER_CLASS(ActionStreamProbe)

class ActionRushProbe : public ActionVelsaChainRushAttack {
  CLASS(ActionRushProbe, ActionVelsaChainRushAttack)
  int32_t presses = 0;
  // Only the course and the presses are replaced; starting and ending remain those of the rush it
  // derives from.
  Routine UpdateAction() override {
    for (;;) co_await nextPhysicsStep();
  }
  void OnUpdating(ActionParamPtr) override { ++presses; }
};
// Blinker names this class as text for its counter, so it has to be known by name.
REGISTER_CLASS(ActionRushProbe)

class Screen : public BattlePanel {
 public:
  // The characters read and write their buttons through this, so tests can set a button's state
  // and see what a press left there.
  BattleControls controls;
  bool dashFlashes = false;
  void ShowDashFlash(bool show) override { dashFlashes = show; }
  const BattleControls* Controls() const override { return &controls; }
  void UpdateTargetHp(Unit*, const std::string&, float, float) override {}
  void UpdateTargetShield(float, float) override {}
  void ActiveTargetGauge(bool, Unit*) override {}
  void ShowSkillName(Unit*, const std::vector<std::string>&, eSkillNameType) override {}
  void UpdateWeaponReferenceBattleOption(int32_t) override {}
  void ShowFail() override {}
  SceneObject* object() const override { return nullptr; }
};

// Sees whom it is told to see.
class Blinker : public CharacterPlayer {
  CLASS(Blinker, CharacterPlayer)
  Blinker()
      : Super({.blink = "ActionTeleport",
               .holdsTiming = true,
               .counter = "ActionRushProbe",
               .timingEffect = 402}) {}
  // Null until a test sets it, which stands for nobody in reach; the search arguments are ignored.
  UnitCollider* target = nullptr;
  UnitCollider* GetMainTargetCollider(bool, float, bool, bool) override { return target; }
};
REGISTER_CLASS(Blinker)

// What each does with the same actions: a rush that goes on by presses, and a plain special attack.
struct Character {
  const char* name;
  // Both are false unless a row says otherwise, so the table below marks only the characters that
  // differ from the plain behaviour.
  bool feedsRush = false, swipes = false;
};
constexpr Character kCharacters[] = {{"Velsa", true},
                                     {"Mirenne"},
                                     {"Dorvane"},
                                     {"Brivet"},
                                     {"Quenra"},
                                     {"Fenwye", false, true},
                                     {"Ondrel"},
                                     {"Corvey"},
                                     {"Lisvane"},
                                     {"Haldis", true, true},
                                     {"Pernel", true, true},
                                     {"Yselt", true, true},
                                     {"Zarova", false, true},
                                     {"Tavik", false, true},
                                     {"Gromel"},
                                     {"Ulvina"},
                                     {"Kaelor"},
                                     {"Dresny"},
                                     {"Ebrisa"},
                                     {"Blinker"}};

class CharacterClasses : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const eAnimation state : {eAnimation::Dash, eAnimation::BackDash, eAnimation::Attack01,
                                   eAnimation::RushAttack, eAnimation::RushAttackRepeat, eAnimation::Hit})
      clip(state, 0.5f, {}, 0.3f);
    enemy = fighter(eLayer::Enemy, {0, 0, 3});
    BundleWriter writer;
    // One template for each row of the table, the same but for the class on its root. A character
    // added to the table gets its template and its turn in the common test by that alone.
    for (const Character& character : kCharacters)
      writer.add("template", std::string(character.name) + "_G",
                 R"({"name": "Fighter_G", "layer": 8, "components": [{"class": ")" +
                     std::string(character.name) + R"("},
        {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]},
        {"class": "RigidBody"}, {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"},
        {"class": "CmptJump"}, {"class": "ActionDash"}, {"class": "CostumeUnit"}],
        "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                      "children": [{"name": "root"}]}]})",
                 false);
    // It has no model child with an AniEvent as the characters have, and says so by its flag.
    writer.add("template", "Drone", R"({"components": [{"class": "DroneUnit", "withoutAniEvent": true}]})",
               false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    screen.controls.btnDash = create("Dash")->add<UIButtonPressing>();
    screen.controls.btnAtk = create("Attack")->add<UIButtonPressing>();
  }
  void TearDown() override {
    // The world points at a member of this fixture, so it has to let go before the rest is taken
    // down.
    world->UIPlay = nullptr;
    FightTest::TearDown();
  }
  Player* enter(const std::string& name) {
    // Row 7 is written anew for each name, so one ID serves them all. The Model "Test/Velsa" leads
    // to the template "Velsa_G".
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/" + name, .MoveSpeed = 4, .HP = 1000, .ATK = 1000};
    Player* player = GameSupport::CreatePlayer(*table->FindCharacter(7));
    if (!player) return nullptr;
    world->Player = player;
    world->UIPlay = &screen;
    // The start hooks aren't run on this way, so the hit points are set by hand.
    player->curHp = player->maxHp = 1000;
    play(0.2f);
    return player;
  }
  template <class A>
  static A* learn(Player* player, eActionCommand command) {
    A* action = player->object()->add<A>();
    player->actionSystem->AddAction({action});
    // Set after the action has been handed over, so these values are the ones that hold. Empty
    // conditions let the command start it from any state the tests set up.
    action->actionCommand = command;
    action->conditionActionCommand = {};
    action->extraCondition = {};
    action->cancelActionCommand = {AttackDuringAttack, Defence, Attack01, TimingHoldAttack};
    return action;
  }
  static eActionCommand now(const Player* player) {
    const ActionBase* action = player->actionSystem->peek();
    // None stands for no action at all, so callers can compare without a check for null.
    return action ? action->actionCommand : None;
  }
  Fighter* enemy = nullptr;
  Screen screen;
};

TEST_F(CharacterClasses, AnswerTheirButtonsInTheirOwnWay) {
  for (const auto& [name, feedsRush, swipes] : kCharacters) {
    SCOPED_TRACE(name);
    Player* player = enter(name);
    ASSERT_TRUE(player);
    const auto* rush = learn<ActionRushProbe>(player, RushAttack);
    learn<ActionProbe>(player, Attack01);
    learn<ActionProbe>(player, AttackDuringAttack);
    player->CommandAction(RushAttack);
    ASSERT_EQ(now(player), RushAttack);
    // During a rush, the attack button either feeds it, which the probe counts as one press, or
    // leaves it alone.
    player->OnEventAtk();
    EXPECT_EQ(rush->presses, feedsRush ? 1 : 0);

    // The rush would go on for ever, so it is ended here to let the plain attack begin.
    player->actionSystem->CancelCurrentAction();
    player->CommandAction(Attack01);
    // The button is shared by all rounds, and a character that swipes leaves it locked for the
    // next one.
    screen.controls.btnAtk->lockCharge = false;
    player->OnEventSpecialAtk();
    EXPECT_EQ(now(player), swipes ? AttackDuringAttack : Attack01);
    EXPECT_EQ(screen.controls.btnAtk->lockCharge, swipes);
    destroy(player->object());
  }
}

TEST_F(CharacterClasses, BlinkOutOfAQuickSecondDash) {
  auto* player = dynamic_cast<Blinker*>(enter("Blinker"));
  ASSERT_TRUE(player);
  auto* blink = learn<ActionProbe>(player, Teleport);
  const struct {
    const char* what;
    double interval;
    bool hasTarget, isReady, blinks;
  } cases[] = {{"at once", 0.1, true, true, true},
               {"too slow", 0.4, true, true, false},
               {"nobody there", 0.1, false, true, false},
               {"in its cool time", 0.1, true, false, false}};
  for (const auto& [what, interval, hasTarget, isReady, blinks] : cases) {
    player->target = hasTarget ? enemy->MainCollider.get() : nullptr;
    blink->PossibleToUse = isReady;
    player->actionSystem->CancelCurrentAction();
    // Lets the dash of the case before run out, so that the first press is an ordinary dash again.
    play(1);
    player->OnEventDefence();
    EXPECT_EQ(now(player), Defence) << what;
    // The button's measured time since the last press is set by hand; no real time passes between
    // the two presses.
    screen.controls.btnDash->deltaTime = interval;
    player->OnEventDefence();
    EXPECT_EQ(now(player), blinks ? Teleport : Defence) << what;
  }
}

TEST_F(CharacterClasses, StrikeAtTheRightMomentAndAnswerHits) {
  Player* player = enter("Blinker");
  learn<ActionProbe>(player, TimingHoldAttack);
  // The info is shared and handed out read-only. It is changed in place, before the animation
  // starts, so that this playing already has the moment in it.
  auto* blow = const_cast<sAniInfo*>(player->aniEvent->GetAniInfo(eAnimation::Attack01));
  ASSERT_TRUE(blow);
  blow->timingHoldFrame = 6;  // of 30 a second
  player->PlayAniImmediate(eAnimation::Attack01);
  // Frame 6 of 30 comes at 0.2 s: 0.1 s is before it and 0.24 s just after it, while the moment
  // still lasts.
  play(0.1f);
  EXPECT_FALSE(screen.dashFlashes);
  play(0.14f);
  EXPECT_TRUE(screen.dashFlashes);
  player->OnEventDefence();
  EXPECT_EQ(now(player), TimingHoldAttack);
  // With frame 0 the blow has no such moment, so the flash stays off and the same button dashes.
  blow->timingHoldFrame = 0;
  player->actionSystem->CancelCurrentAction();
  player->PlayAniImmediate(eAnimation::Attack01);
  play(0.3f);
  EXPECT_FALSE(screen.dashFlashes);
  player->OnEventDefence();
  EXPECT_EQ(now(player), Defence);

  player->actionSystem->CancelCurrentAction();
  const auto* stance = learn<ActionRushProbe>(player, RushAttack);
  player->CommandAction(RushAttack);
  ASSERT_EQ(now(player), RushAttack);
  // The count isn't reset between the rounds. The first hit does damage and makes it 1; the second
  // is an effect only and must leave it there.
  for (eHitState state : {eHitState::OnlyDamage, eHitState::OnlyEffect}) {
    bool isCritical = false;
    player->OnHit(enemy, eToExecuteType::Unit, std::make_shared<sAniEvent>(), 1, isCritical, state, nullptr,
                  false);
    EXPECT_EQ(stance->presses, 1) << "a hit without damage is none";
  }
}

TEST_F(CharacterClasses, EbrisaGoesOverIntoAnotherAttack) {
  Player* player = enter("Ebrisa");
  auto* blow = learn<ActionRandomAttack>(player, Attack01);
  // With a single animation to choose from, the random attack always plays the one that has a
  // clip.
  blow->attackAnimations = {eAnimation::Attack01};
  learn<ActionProbe>(player, AttackDuringAttack);
  screen.controls.btnAtk->lockCharge = false;
  // With no attack running there is nothing to go over from, so the button must not be locked
  // either.
  player->OnEventSpecialAtk();
  EXPECT_FALSE(screen.controls.btnAtk->lockCharge) << "nothing to follow";
  player->CommandAction(Attack01);
  ASSERT_EQ(now(player), Attack01);
  player->OnEventSpecialAtk();
  EXPECT_TRUE(screen.controls.btnAtk->lockCharge);
  // The button locks at once, but the change waits for its point in the running blow, so time has
  // to be played until it comes.
  EXPECT_TRUE(playUntil([&] { return now(player) == AttackDuringAttack; }));
}

TEST_F(CharacterClasses, FenwyeKeepsItsPlaceInItsCombo) {
  Player* player = enter("Fenwye");
  auto* combo = learn<ActionComboAttack>(player, Attack01);
  auto* skill = learn<ActionProbe>(player, AttackDuringAttack);
  EXPECT_FALSE(player->CancelComboAttack);
  const struct {
    const char* what;
    std::function<void()> act;
    int32_t place;
  } cases[] = {{"its own blow", [&] { player->OnStartSkill(combo); }, 2},
               {"a skill", [&] { player->OnStartSkill(skill); }, 0},
               {"its ultimate", [&] { player->OnStartUSkill(); }, 0}};
  for (const auto& [what, act, place] : cases) {
    // Put back before each case, since the one before may have cleared it. Only its own blow keeps
    // the place of 2; a skill or the ultimate starts the combo over.
    combo->CurrentAttackIndex = 2;
    act();
    EXPECT_EQ(combo->CurrentAttackIndex, place) << what;
  }
}

TEST_F(CharacterClasses, GromelAttacksWhileTheButtonIsHeld) {
  Player* player = enter("Gromel");
  learn<ActionStreamProbe>(player, Attack01);
  // A plain press does nothing for it; the attack hangs on the start of a hold.
  player->OnEventAtk();
  EXPECT_NE(now(player), Attack01);
  player->OnEventAtkPressStart();
  EXPECT_EQ(now(player), Attack01);
  player->OnEventAtkTouchEnd();
  EXPECT_EQ(now(player), Attack01) << "its blow still comes";
  // The probe doesn't end by itself, so if it is gone 0.05 s later, the character has cancelled it
  // on seeing its input paused.
  player->Input->isPause = true;
  play(0.05f);
  EXPECT_NE(now(player), Attack01);
}

TEST_F(CharacterClasses, CorveyFightsThroughItsDrone) {
  // Rates of 1 and additions of 0 keep the stats plain, so that the drone's share of the attack
  // power can be read off directly.
  config->CharGradeStatRate = {1, 1};
  config->WeaponWakeStatRate = {1};
  config->WeaponSkillLvStatRate = {1, 1, 1};
  config->WeaponSubSlotStatBySLV = {0, 0, 0};
  battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
  row(table->Characters, 7) = {.ID = 7, .Model = "Test/Corvey", .MoveSpeed = 4, .HP = 1000, .ATK = 1000};
  // The drone is looked up as "Drone", without the "_G" that the characters' templates have.
  row(table->Weapons, 1).AddedUnitWeapon = "Test/Drone";
  row(table->CharacterSkillPassives, 8) = {.ID = 8, .SkillAction = "CorveyAttack", .Value1 = 20};
  const auto record = addChar(1, 7);
  // The record points at the weapon by its UID of 21, and both must be there before the player is
  // made, for the drone comes with the weapon.
  record->EquipWeaponUID = 21;
  addWeapon(21, 1);
  auto* player = dynamic_cast<Corvey*>(GameSupport::CreatePlayer(record, false, false));
  ASSERT_TRUE(player);
  world->Player = player;
  // Must be set before the start hooks; the clones are counted at the end.
  player->UnitWeaponCloneCount = 2;
  player->OnGameStart();
  player->OnMissionStart();
  DroneUnit* drone = player->Drone;
  ASSERT_TRUE(drone);
  ASSERT_GT(player->attackPower, 0);
  EXPECT_FLOAT_EQ(drone->attackPower, player->attackPower * 0.5f);
  // Twenty away, it must be back within 4 after 0.1 s, so it is brought along and doesn't have to
  // fly the whole way.
  drone->SetInitialPosition({0, 0, 20}, {}, 1);
  play(0.1f);
  EXPECT_LT(length(drone->object()->worldPosition() - player->object()->worldPosition()), 4);

  player->OnEventAtkPressStart();
  EXPECT_FALSE(player->IsDroneDefaultAttack) << "it has no target";
  drone->SetMainTarget(enemy);
  player->OnEventAtkPressStart();
  EXPECT_TRUE(player->IsDroneDefaultAttack);
  // Letting go doesn't break off a shot that has been ordered; the flag falls once it has been
  // fired, within the second that follows.
  player->OnEventAtkTouchEnd();
  EXPECT_TRUE(player->IsDroneDefaultAttack) << "until the shot has come";
  play(1);
  EXPECT_FALSE(player->IsDroneDefaultAttack);

  ASSERT_TRUE(player->AddSelectSkillAction(*table->FindCharacterSkillPassive(8), {}));
  // The start hooks are run again so that the chosen skill goes into the stats: the drone's share
  // falls from half to 0.35.
  player->OnGameStart();
  player->OnMissionStart();
  EXPECT_FLOAT_EQ(drone->attackPower, player->attackPower * 0.35f);
  drone->SetMainTarget(enemy);
  // No press this time: with the skill a target is enough, and letting go of the button doesn't
  // stop it.
  play(0.1f);
  EXPECT_TRUE(player->IsDroneDefaultAttack) << "by itself";
  player->OnEventAtkTouchEnd();
  EXPECT_TRUE(player->IsDroneDefaultAttack);

  // It strolls, and looks where the drone shoots.
  player->DefaultAttackAnis = {eAnimation::Attack01};
  player->actionSystem->AddAction(
      static_cast<ActionBase*>(player->object()->add(*ClassInfo::find("ActionCorveyMoveByDirection"))));
  // At speed 4 half a second would bring it 2 along x; it gets 1. From there the enemy at z = 3
  // lies in a direction with z = 3 / sqrt(10), about 0.95, so looking at it passes the 0.8 below.
  player->CommandAction(MoveByDirection, std::make_shared<ActionParamMoveByDirection>(Vec3{1, 0, 0}, false));
  play(0.5f);
  EXPECT_NEAR(player->object()->worldPosition().x, 1, 0.1f) << "half as fast";
  EXPECT_GT(player->object()->forward().z, 0.8f);
  EXPECT_EQ(player->aniEvent->curAniType, eAnimation::Attack01);
  // One weapon with its two clones, though the start hooks have run twice.
  ASSERT_EQ(player->ListUnitWeaponClone.size(), 1u);
  EXPECT_EQ(player->ListUnitWeaponClone[0].size(), 2u);
}

}  // namespace
