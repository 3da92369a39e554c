/*
 * Checks how an ActionSystem starts, replaces, ends and cancels the actions of one unit. The
 * fixture makes the unit and takes its system; add() hangs a scripted action on the unit and
 * registers it, starts() asks for one by its command, and play() lets time go by. An action writes
 * "start ", "end " and "cancel " into its own text, so a test reads the order of the callbacks
 * from one string. Hooks inside those callbacks let a test call the system again while it is still
 * busy with that action.
 */
#include "battle/actions/ActionIdle.h"
#include "battle/actions/ActionSystem.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;

// Runs for `length` seconds of its unit's time, and tells how it went.
class TestAction : public ActionBase {
  CLASS(TestAction, ActionBase)
  eActionCommand command = None;
  // With 0.1 s, play(0.14f) covers one run but not two in a row, and play(0.2f) covers a whole run
  // with some to spare.
  float length = 0.1f;
  std::string told;
  std::function<void()> onStart, onCancel;

  void Init(int32_t tableId, const SkillRows& rows) override {
    Super::Init(tableId, rows);
    // Written after Super::Init, so that the command chosen by the test stands whatever the base
    // has set.
    actionCommand = command;
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(param);
    told += "start ";
    // The text comes first and the hook second, so a hook that cancels the action leaves "start
    // cancel " and not the reverse.
    if (onStart) onStart();
  }
  Routine UpdateAction() override {
    for (; m_checkTime < length; m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
  }
  void OnEnd() override {
    Super::OnEnd();
    told += "end ";
  }
  void OnCancel() override {
    Super::OnCancel();
    told += "cancel ";
    if (onCancel) onCancel();
  }
};
REGISTER_CLASS(TestAction)

class Actions : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    unit = fighter(eLayer::Enemy, {});
    system = unit->actionSystem;
  }
  TestAction* add(eActionCommand command, std::vector<eActionCommand> replacedBy = {}) {
    auto* action = unit->object()->add<TestAction>();
    // Both fields are filled before AddAction. Init copies the command, and would copy None if it
    // ran before this line.
    action->command = command;
    action->cancelActionCommand = std::move(replacedBy);
    EXPECT_TRUE(system->AddAction(action));
    return action;
  }
  bool starts(eActionCommand command) { return unit->CommandAction(command) != nullptr; }

  Ref<Fighter> unit;
  ActionSystem* system = nullptr;
};

TEST_F(Actions, RunToTheirEndAndHandOver) {
  TestAction *first = add(Attack01), *second = add(Attack02);
  first->SetNextAction(Attack02);
  EXPECT_FALSE(system->AddAction(first)) << "once";
  EXPECT_TRUE(starts(Attack01));
  EXPECT_EQ(first->told, "start ") << "within the call";
  EXPECT_EQ(system->peek(), first);
  // The first ends after 0.1 s and hands over; at 0.14 s the second has had about 0.04 s of its
  // own 0.1 s, so it has no "end " yet.
  play(0.14f);
  EXPECT_EQ(first->told, "start end ");
  EXPECT_EQ(second->told, "start ");
  // The handover uses the follow-up up, so it must be set again for a later run.
  EXPECT_EQ(first->nextAction, None);
  play(0.2f);
  EXPECT_EQ(system->peek(), nullptr) << "nobody steers it: no idle";

  // As a follow-up, RemoveAction starts nothing: once the run is over, the system gives up
  // Attack02 itself.
  second->SetNextAction(RemoveAction);
  EXPECT_TRUE(starts(Attack02));
  play(0.2f);
  EXPECT_EQ(system->GetAction(Attack02), nullptr);
}

TEST_F(Actions, LeadNowhereOnceTheyAreCancelled) {
  TestAction *first = add(Attack01), *second = add(Attack02);
  first->onStart = [&] { first->SetNextAction(Attack02); };
  EXPECT_TRUE(starts(Attack01));
  system->CancelCurrentAction();
  // The second run names no follow-up. If Attack02 started now, it could only be left over from
  // the cancelled run.
  first->onStart = {};
  EXPECT_TRUE(starts(Attack01));
  play(0.2f);
  EXPECT_EQ(second->told, "");
}

// Who may take whose place. The present one is an attack that Dash may replace.
TEST_F(Actions, LetThemselvesBeReplaced) {
  struct Case {
    const char* what;
    eActionCommand next;
    // Runs after both actions were added, so the system has to read these fields when an action is
    // asked for. Empty where the defaults will do.
    std::function<void(TestAction& now, TestAction& next)> prepare;
    bool starts;
    // Kept apart from starts, because the present action can be cancelled for one that then fails
    // to start.
    bool cancelled;
  };
  using Condition = eActionCondition;
  const Case cases[] = {
      {"listed", Dash, {}, true, true},
      {"not listed", Wait, {}, false, false},
      {"skills needn't be", RushAttack, {}, true, true},
      {"nor hits", Stun, {}, true, true},
      {"a lock holds all off", Stun, [](auto& now, auto&) { now.SkipConditionCheck = true; }, false, false},
      {"without lists nobody comes", Stun, [](auto& now, auto&) { now.cancelActionCommand.clear(); }, false,
       false},
      {"a condition lets any", Wait,
       [](auto& now, auto&) { now.extraCancelCondition = {Condition::Grounded}; }, true, true},
      {"one that doesn't hold", Wait,
       [](auto& now, auto&) { now.extraCancelCondition = {Condition::Jumping}; }, false, false},
      {"only after another", Dash, [](auto&, auto& next) { next.conditionActionCommand = {Jump}; }, false,
       false},
      {"after this one it needs no leave", Wait,
       [](auto&, auto& next) { next.conditionActionCommand = {Attack01}; }, true, true},
      {"its own condition, too late", Wait,
       [](auto&, auto& next) {
         // Naming Attack01 gets past the list, so the present action is cancelled first. Then
         // Jumping fails, as the unit isn't in a jump, and nothing starts: hence false and true.
         next.conditionActionCommand = {Attack01};
         next.extraCondition = {Condition::Jumping};
       },
       false, true},
      {"not in use", Dash, [](auto&, auto& next) { next.DontUse = true; }, false, false},
  };
  for (const Case& c : cases) {
    TestAction *now = add(Attack01, {Dash}), *next = add(c.next);
    if (c.prepare) c.prepare(*now, *next);
    ASSERT_TRUE(starts(Attack01)) << c.what;
    EXPECT_EQ(starts(c.next), c.starts) << c.what;
    EXPECT_EQ(now->told, c.cancelled ? "start cancel " : "start ") << c.what;
    now->SkipConditionCheck = false;
    // Ends whichever of the two still runs, if any. Both are then removed, so the next case begins
    // with new actions and default fields.
    system->CancelCurrentAction();
    system->RemoveAction(Attack01);
    system->RemoveAction(c.next);
  }
}

TEST_F(Actions, BeginAnewOnlySoOften) {
  TestAction* combo = add(Attack01, {Attack01});
  combo->conditionActionCommand = {Attack01};
  // One start and two restarts make the three that pass; the fourth call would be the third
  // restart.
  combo->cancelDuringSameActionCount = 2;
  EXPECT_TRUE(starts(Attack01) && starts(Attack01) && starts(Attack01));
  EXPECT_FALSE(starts(Attack01)) << "two times";
  play(0.2f);
  EXPECT_TRUE(starts(Attack01) && starts(Attack01)) << "counted anew after an end of its own";
}

TEST_F(Actions, ThatUnitsRefuse) {
  add(Attack01, {Dash});
  add(Dash, {Attack01});
  using Allow = Unit::eAllowAction;
  struct Case {
    const char* what;
    std::function<void(Unit&)> prepare;
    bool attacks, dashes;
  };
  const Case cases[] = {
      {"nothing", [](Unit& u) { u.AllowAction = Allow::None; }, false, false},
      {"only attacks", [](Unit& u) { u.AllowAction = Allow::Attack; }, true, false},
      {"only moves", [](Unit& u) { u.AllowAction = Allow::MoveAndDash; }, false, true},
      {"no attacks", [](Unit& u) { u.skipAttack = true; }, false, true},
      {"this one", [](Unit& u) { u.IgnoreAction = eActionCommand::Dash; }, true, false},
      {"anything while hidden", [](Unit& u) { u.object()->setActive(false); }, false, false},
  };
  for (const Case& c : cases) {
    c.prepare(*unit);
    EXPECT_EQ(starts(Attack01), c.attacks) << c.what;
    // Empties the place, so that the dash is judged by the unit's settings and not by the attack
    // before it.
    system->CancelCurrentAction();
    EXPECT_EQ(starts(Dash), c.dashes) << c.what;
    system->CancelCurrentAction();
    // All cases share one unit, so everything that a case may have changed is put back.
    unit->AllowAction = Allow::All;
    unit->skipAttack = false;
    unit->IgnoreAction = None;
    unit->object()->setActive(true);
  }
  world->IsEndGame = true;
  EXPECT_FALSE(starts(Attack01));
}

TEST_F(Actions, MayEndAndReplaceThemselvesFromWithin) {
  TestAction *first = add(Attack01, {Dash}), *second = add(Dash, {Attack01});
  // Cancelled from within its own OnStart, the action must not run on, or "end " would follow
  // within the 0.2 s.
  first->onStart = [&] { system->CancelCurrentAction(); };
  starts(Attack01);
  EXPECT_EQ(system->peek(), nullptr);
  play(0.2f);
  EXPECT_EQ(first->told, "start cancel ");

  first->onStart = nullptr;
  first->onCancel = [&] { starts(Dash); };  // what an end begins is left alone
  starts(Attack01);
  system->CancelCurrentAction();
  EXPECT_EQ(system->peek(), second);
  play(0.2f);
  EXPECT_EQ(second->told, "start end ");

  first->onCancel = nullptr;
  first->onStart = [&] { system->RemoveAction(Attack01); };
  starts(Attack01);
  play(0.2f);
  EXPECT_EQ(system->peek(), nullptr);
}

TEST_F(Actions, IdleEndsWhenSomebodyAsks) {
  system->AddAction(unit->object()->add<ActionIdle>());
  add(Attack01);
  unit->AddInputController();
  starts(Attack01);
  play(0.3f);
  ASSERT_NE(system->peek(), nullptr);
  EXPECT_EQ(system->peek()->actionCommand, Idle) << "for whom somebody steers";
  EXPECT_EQ(system->BeforeActionCommand, None);
  // Being asked for through currentAction() is what ends Idle. peek() just looks, which is why the
  // checks above use it and must come first.
  EXPECT_EQ(system->currentAction(), nullptr);
  EXPECT_EQ(system->peek(), nullptr);
}

TEST_F(Actions, TheirArmourGoesWithThem) {
  TestAction* skill = add(RushAttack, {Dash});
  skill->superArmor = Unit::eSuperArmor::Lv2;
  unit->SetSuperArmor(Unit::eSuperArmor::Lv1);
  starts(RushAttack);
  EXPECT_EQ(unit->CurrentSuperArmor, Unit::eSuperArmor::Lv2);
  system->CancelCurrentAction();
  // The second call finds nothing running and must not take away the Lv1 that belongs to the unit
  // itself.
  system->CancelCurrentAction();
  EXPECT_EQ(unit->CurrentSuperArmor, Unit::eSuperArmor::Lv1);
}

}  // namespace
