/*
 * Drives a hero through simulated keys and a stick and checks which events she hears, which action
 * runs and whom she aims at. SetUp puts her template into a bundle, creates her from it, makes her
 * the world's Player and starts game and mission before the event log is emptied. Tests then
 * change the input with hold, press or an axis and let it work with pass. Results are read from
 * the log, the action on top of the action system, positions and the enemy's life.
 */
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/input/CustomPCInput.h"
#include "engine/asset/bundle.h"
#include "engine/time/clock.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

using enum eEventType;
using eKeyKind = BaseCustomInput::eKeyKind;

// Hears what she is told.
class HeardHero : public Player {
  CLASS(HeardHero, Player)
  std::vector<eEventType> told;
  // Logs the event before Player handles it, so events that Player ignores or refuses are counted
  // too.
  bool OnEvent(BaseEvent& evt) override {
    told.push_back(evt.eventType);
    return Super::OnEvent(evt);
  }
};
REGISTER_CLASS(HeardHero)

class RushOfHero : public ActionBase {
  CLASS(RushOfHero, ActionBase)
  void Init(int32_t id, const SkillRows& rows) override {
    Super::Init(id, rows);
    actionCommand = eActionCommand::RushAttack;
  }
  Routine UpdateAction() override { co_await seconds(0.2f); }
};
REGISTER_CLASS(RushOfHero)

class ChargeOfHero : public ActionChargeAttack {
  CLASS(ChargeOfHero, ActionChargeAttack)
  void OnUpdating(ActionParamPtr) override { m_endUpdate = true; }
  // Has no end of its own: it waits one physics step after another until OnUpdating sets the flag.
  Routine UpdateAction() override {
    while (!m_endUpdate) co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(ChargeOfHero)

class StanceOfHero : public ActionSelectSkillBase {
  CLASS(StanceOfHero, ActionSelectSkillBase)
  void Init(int32_t id, const SkillRows& rows) override {
    Super::Init(id, rows);
    actionCommand = eActionCommand::HoldingDefBtnAttack;
    conditionActionCommand = {};
  }
  Routine UpdateAction() override { co_await seconds(0.3f); }
};
REGISTER_CLASS(StanceOfHero)

constexpr const char* kSteeredHero =
    R"({"name": "Fighter_G", "layer": 8, "components": [{"class": "HeardHero"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"},
  {"class": "ActionMoveByDirection"}, {"class": "ActionDash"}, {"class": "RushOfHero"}, {"class": "ChargeOfHero"},
  {"class": "ActionComboAttack", "attackAnimations": ["Attack01", "Attack02", "Attack03"]}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})";

class PlayerInputs : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const auto ani : {eAnimation::Attack01, eAnimation::Attack02, eAnimation::Attack03})
      clip(ani, 0.6f, {strike(0.1f)}, 0.3f);
    for (const auto ani : {eAnimation::Dash, eAnimation::BackDash}) clip(ani, 0.4f, {}, 0.3f);
    enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
    // The first component of this template is what makes CreatePlayer return a HeardHero; with a
    // plain Player the cast below would give null.
    BundleWriter writer;
    writer.add("template", "Fighter_G", kSteeredHero, false);
    writer.add("template", "prf_fx_ui_monster_target", R"({"components": [{"class": "ParticleSystem"}]})",
               false);
    assets::open("update", Bundle::openBytes(writer.bytes()));

    // A copy is changed and put in place, so whoever holds the former config object keeps its
    // values.
    auto edition = std::make_shared<Config>(AppMgr::Instance()->config());
    edition->m_ServiceType = Config::eServiceType::Steam;
    AppMgr::Instance()->configData = edition;
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
    inputSource::reset();
    auto* keys = create("Input")->add<CustomPCInput>();
    keys->Init(false);
    AppMgr::Instance()->CustomInput = keys;

    store().UserData->SetTutorial(11, 1);
    config->CharGradeStatRate = {1, 1};
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
    hero = dynamic_cast<HeardHero*>(GameSupport::CreatePlayer(addChar(1, 7), false, false));
    ASSERT_TRUE(hero);
    world->Player = hero;
    hero->OnGameStart();
    hero->OnMissionStart();
    pass(0.1f);
    // The start may send events of its own; tests count from here.
    hero->told.clear();
  }
  void TearDown() override {
    inputSource::reset();
    FightTest::TearDown();
  }

  // Advances the clock and plays a frame by the same step, so code that reads either sees the same
  // time. The limit of 0.001 swallows rounding: with a step of 0.02, 0.04 gives two frames and a
  // tiny remainder no third.
  static void pass(float seconds) {
    for (float left = seconds; left > 0.001f; left -= time::kPhysicsStep) {
      clock::advance(TimeSpan::fromSeconds(time::kPhysicsStep));
      playFrame(time::kPhysicsStep, [] { inputSource::beginFrame(); });
    }
  }
  // Goes through the hero's key mapping instead of naming a key. The state lasts until the
  // opposite call, and nothing reacts before the next pass.
  static void hold(eKeyKind kind, bool down) {
    inputSource::key(AppMgr::Instance()->CustomInput->GetKeyMapping(kind)->GetPCKey(), down);
  }
  // The release gets frames of its own, so a following press of the same key counts as a new one.
  // A default press takes 0.06 seconds in all.
  static void press(eKeyKind kind, float seconds = 0.04f) {
    hold(kind, true);
    pass(seconds);
    hold(kind, false);
    pass(0.02f);
  }
  int64_t heard(eEventType type) const { return std::count(hero->told.begin(), hero->told.end(), type); }
  // Looks at the top action alone, and is false when there is none.
  bool does(eActionCommand command) const {
    const ActionBase* action = hero->actionSystem->peek();
    return action && action->actionCommand == command;
  }
  Vec3 where() const { return hero->object()->worldPosition(); }

  HeardHero* hero = nullptr;
  Fighter* enemy = nullptr;
};

TEST_F(PlayerInputs, KeysWorkForWhomTheUserSteers) {
  auto* other = dynamic_cast<HeardHero*>(GameSupport::CreatePlayer(addChar(2, 7), false, false));
  other->Activate();
  press(eKeyKind::Attack);
  EXPECT_TRUE(other->told.empty()) << "it only stands in the same party";
  EXPECT_EQ(heard(eEventType::EVENT_PLAYER_INPUT_ATK), 1);
  // Steering follows the world's Player, so swapping it moves the keys to the other hero and the
  // first one's count stays at 1.
  world->Player = other;
  pass(0.02f);
  press(eKeyKind::Attack);
  EXPECT_FALSE(other->told.empty());
  EXPECT_EQ(heard(eEventType::EVENT_PLAYER_INPUT_ATK), 1);
}

TEST_F(PlayerInputs, ThreePressesAreThreeBlows) {
  std::vector<eAnimation> blows;
  for (const auto blow : {eAnimation::Attack01, eAnimation::Attack02, eAnimation::Attack03}) {
    const float life = enemy->curHp;
    press(eKeyKind::Attack);
    // A press during a running blow takes effect later, so this waits for up to a second (50 times
    // 0.02) for the clip to change.
    for (int32_t i = 0; i < 50 && hero->aniEvent->curAniType != blow; ++i) pass(0.02f);
    EXPECT_EQ(hero->aniEvent->curAniType, blow);
    // Reaches past the strike, which comes 0.1 seconds into the clip.
    pass(0.14f);
    EXPECT_LT(enemy->curHp, life);
  }
  EXPECT_EQ(hero->mainTarget, enemy);
  pass(1);
  EXPECT_FALSE(does(eActionCommand::Attack01)) << "nobody presses any more";
}

TEST_F(PlayerInputs, AnotherActionFollowsADashAndAHeldButton) {
  press(eKeyKind::Dash);
  EXPECT_TRUE(does(eActionCommand::Defence));
  // Only 0.06 of the dash's 0.4 seconds are over, so this press falls into it and becomes a rush
  // instead of a first blow.
  press(eKeyKind::Attack);
  EXPECT_TRUE(does(eActionCommand::RushAttack));
  pass(1);

  hold(eKeyKind::Attack, true);
  pass(0.04f);
  EXPECT_TRUE(does(eActionCommand::Attack01)) << "at once";
  // The same hold that began the combo turns into a charge, here within 0.44 seconds.
  pass(0.4f);
  EXPECT_TRUE(does(eActionCommand::ChargingAttack));
  hold(eKeyKind::Attack, false);
  pass(0.1f);
  EXPECT_FALSE(does(eActionCommand::ChargingAttack));

  press(eKeyKind::Attack);
  // Taken as a difference, since the long hold above may have sent this event already.
  const auto swipes = heard(EVENT_PLAYER_INPUT_SPECIAL_ATK);
  press(eKeyKind::Attack, 0.4f);
  EXPECT_EQ(heard(EVENT_PLAYER_INPUT_SPECIAL_ATK), swipes + 1);
  EXPECT_FALSE(does(eActionCommand::ChargingAttack)) << "the combo goes on";
}

TEST_F(PlayerInputs, AChargeIsLetGoByItselfAfterAWhile) {
  hold(eKeyKind::Attack, true);
  pass(1.5f);
  EXPECT_TRUE(does(eActionCommand::ChargingAttack));
  // The key is still down after these 3 seconds, so the end can't come from a release.
  pass(1.5f);
  EXPECT_FALSE(does(eActionCommand::ChargingAttack));
}

TEST_F(PlayerInputs, WhoHoldsOnStrikesAgainAndWhoTapsStrikesMore) {
  // With the charge out of reach, a held button repeats blows instead.
  hero->actionSystem->GetAction<ActionChargeAttack>(eActionCommand::ChargingAttack)->PossibleToUse = false;
  const float life = enemy->curHp = enemy->maxHp = 1e6f;
  hold(eKeyKind::Attack, true);
  pass(4);
  hold(eKeyKind::Attack, false);
  const float held = life - enemy->curHp;
  // The first second lets a blow that is under way land; the next one must then bring no damage.
  pass(1);
  const float before = enemy->curHp;
  pass(1);
  EXPECT_EQ(enemy->curHp, before) << "the button is free again";
  // 20 rounds of 0.06 + 0.14 seconds are 4 seconds, as long as the hold above, so the two sums of
  // damage can be compared.
  for (int32_t i = 0; i < 20; ++i) {
    press(eKeyKind::Attack);
    pass(0.14f);
  }
  const float tapped = before - enemy->curHp;
  EXPECT_GT(held, tapped * 0.4f);
  EXPECT_LT(held, tapped * 0.9f);
}

TEST_F(PlayerInputs, ADashWaitsOnlyForAStance) {
  // Leaves the key down, so the callers release it before they try again.
  const auto dashesAtOnce = [this] {
    hold(eKeyKind::Dash, true);
    pass(0.04f);
    return does(eActionCommand::Defence);
  };
  EXPECT_TRUE(dashesAtOnce());
  hold(eKeyKind::Dash, false);
  pass(1);

  auto* stance = hero->object()->add<StanceOfHero>();
  hero->actionSystem->AddAction(stance, 0);
  // While the button is held it may still become a stance, so the dash comes only with the
  // release.
  EXPECT_FALSE(dashesAtOnce());
  hold(eKeyKind::Dash, false);
  pass(0.04f);
  EXPECT_TRUE(does(eActionCommand::Defence));
  pass(1);
  EXPECT_FALSE(dashesAtOnce());
  // Now the button has been down for 0.34 seconds, which is long enough for the stance.
  pass(0.3f);
  EXPECT_TRUE(does(eActionCommand::HoldingDefBtnAttack));
  hold(eKeyKind::Dash, false);
  pass(1);
  stance->PossibleToUse = false;
  EXPECT_TRUE(dashesAtOnce()) << "it isn't ready";
  hold(eKeyKind::Dash, false);
}

TEST_F(PlayerInputs, AStickIsObeyedAtEachTilt) {
  const auto wayAt = [this](float tilt) {
    inputSource::axis("GamePad L XAxis", tilt);
    // Lets her speed settle at the new tilt before the way is measured.
    pass(0.5f);
    const float before = where().x;
    pass(0.2f);
    return where().x - before;
  };
  // Tilts are tried from the largest down without letting go. At MoveSpeed 4 a full tilt covers up
  // to 0.8 in 0.2 seconds, so the limit of 0.5 below leaves room.
  const float run = wayAt(1), walk = wayAt(0.4f);
  EXPECT_GT(run, 0.5f);
  EXPECT_GT(walk, 0.05f);
  EXPECT_LT(walk, run * 0.8f) << "eased back";
  EXPECT_NEAR(wayAt(0.2f), 0, 0.01f) << "where it does nothing from rest";
}

TEST_F(PlayerInputs, WhomSheRunsAtComesBeforeWhoIsNearer) {
  enemy->SetInitialPosition({0, 0, 1.2f}, {}, 1);
  const Fighter* ahead = fighter(eLayer::Enemy, {3.6f, 0, 0});
  pass(0.04f);
  EXPECT_EQ(hero->GetMainTargetCollider(true), enemy->MainCollider);
  // Running towards x prefers the enemy 3.6 away there to the one 1.2 away at her side.
  hold(eKeyKind::Right, true);
  pass(0.04f);
  EXPECT_EQ(hero->GetMainTargetCollider(true), ahead->MainCollider);
  hold(eKeyKind::Right, false);
}

TEST_F(PlayerInputs, AStickThatIsLetGoStopsHerWithOneEvent) {
  hold(eKeyKind::Right, true);
  pass(0.4f);
  EXPECT_GT(where().x, 0.5f);
  EXPECT_EQ(heard(EVENT_PLAYER_INPUT_DIR), 1) << "the same direction is told once";
  // Letting go is a change of direction as well, which makes the second event.
  hold(eKeyKind::Right, false);
  pass(0.3f);
  EXPECT_EQ(heard(EVENT_PLAYER_INPUT_DIR), 2);
  const float stopped = where().x;
  pass(0.2f);
  EXPECT_NEAR(where().x, stopped, 0.01f);

  hold(eKeyKind::Right, true);  // after a blow she goes on as the stick leads
  press(eKeyKind::Attack);
  pass(1.2f);
  EXPECT_TRUE(does(eActionCommand::MoveByDirection));
}

TEST_F(PlayerInputs, APauseHoldsStickAndButtons) {
  hold(eKeyKind::Right, true);
  pass(0.2f);
  hero->Pause();
  pass(0.1f);
  // Measured after 0.1 seconds of pause, so a last bit of movement doesn't count.
  const float held = where().x;
  press(eKeyKind::Attack);
  pass(0.2f);
  EXPECT_NEAR(where().x, held, 0.01f);
  EXPECT_EQ(heard(EVENT_PLAYER_INPUT_ATK), 0);
  hero->Resume();
  pass(0.3f);
  EXPECT_GT(where().x, held + 0.3f) << "the stick was held all the time";

  hero->Input->LockPause = true;  // as cut-scenes do
  hero->Input->Pause(true);
  EXPECT_FALSE(hero->Input->isPause);
  // Input isn't paused here, so this lock alone has to keep the attack from her.
  hero->Input->LockBtnFlag(toNumber(InputController::ELockBtnFlag::ATTACK));
  press(eKeyKind::Attack);
  EXPECT_EQ(heard(EVENT_PLAYER_INPUT_ATK), 0);
}

TEST_F(PlayerInputs, TheNearestEnemyIsTheTargetUntilItFalls) {
  Fighter* far = fighter(eLayer::Enemy, {0, 0, 4});
  pass(0.04f);
  EXPECT_EQ(hero->GetMainTargetCollider(true), enemy->MainCollider);
  // The far enemy is 2.5 away from this centre, beyond the reach of 1.
  EXPECT_EQ(hero->GetTargetColliderListByAround({0, 0, 1.5f}, 1, true).size(), 1u);
  // Life alone decides: the body still stands there when the next target is sought.
  enemy->curHp = 0;
  EXPECT_EQ(hero->GetMainTargetCollider(true), far->MainCollider);
  far->curHp = 0;
  EXPECT_EQ(hero->GetMainTargetCollider(true), nullptr);
  EXPECT_TRUE(hero->GetEnemyList(true).empty());
}

TEST_F(PlayerInputs, ATargetIsMarkedWhileItIsFought) {
  hero->InitAfterEnemyMgrInit();
  hero->GetMainTargetCollider(true);
  EXPECT_EQ(hero->TargetEffectOwner(), enemy);
  pass(2.5f);
  press(eKeyKind::Attack);  // begins the time anew
  // That makes over 5.5 seconds since the mark but about 3 since the blow. One more second ends
  // it, so the time runs from the last attack.
  pass(3);
  EXPECT_EQ(hero->mainTarget, enemy);
  pass(1);
  EXPECT_EQ(hero->mainTarget, nullptr);
  EXPECT_EQ(hero->TargetEffectOwner(), nullptr);
  hero->GetMainTargetCollider(true);
  enemy->curHp = 0;
  pass(0.04f);
  EXPECT_EQ(hero->TargetEffectOwner(), nullptr);
}

TEST_F(PlayerInputs, WhoFallsOutOfTheWorldOrFailsDies) {
  hero->EndGame(false);
  EXPECT_TRUE(hero->Input->isPause);
  EXPECT_EQ(hero->CurrentSuperArmor, Unit::eSuperArmor::Invincible);
  // Invincible as she is by now, falling this deep still takes her out.
  hero->SetInitialPosition({0, -160, 0}, {}, 1);
  pass(0.04f);
  EXPECT_FALSE(hero->IsActivate());
}

}  // namespace
