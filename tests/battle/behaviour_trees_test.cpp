/*
 * Runs enemy behaviour trees from JSON written in the tests and checks what they do. The string
 * helpers build single nodes, which the fixture either invokes on their own through holds() or
 * wraps into a whole file that think() opens as an asset and hands to a new controller. Actions
 * named in a tree must first be registered with learn(); each one that starts writes its command
 * into told, so the order of that text is the path the tree took. Time passes only through play(),
 * between StartBT and StopBT.
 */
#include <filesystem>

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/BTBase.h"
#include "battle/enemy/actions/common_actions.h"
#include "battle/enemy/actions/walking.h"
#include "battle/enemy/ai/BTCondition.h"
#include "battle/enemy/ai/tree_file.h"
#include "engine/asset/bundle.h"
#include "engine/time/clock.h"
#include "support/fight_fixture.h"

namespace {

// Somebody whose looks around are counted: each run of "HasTarget" is one.
class Thinker : public Fighter {
  CLASS(Thinker, Fighter)
  int32_t looks = 0;
  // Counts the call and leaves the answer to the base class, so counting doesn't change which
  // target is found.
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float dist, bool skipShield, bool onlyAir) override {
    ++looks;
    return Super::GetMainTargetCollider(onlyEnemy, dist, skipShield, onlyAir);
  }
};
REGISTER_CLASS(Thinker)

// Writes down that it was done, and takes 0.1 s.
class TestDeed : public ActionBase {
  CLASS(TestDeed, ActionBase)
  std::string* told = nullptr;
  TestDeed() { extraCancelCondition = {eActionCondition::All}; }
  // The hero stands 1.5 away from the thinker, so a range of 2 puts it within reach of each deed.
  float GetAtkRange() override { return 2; }
  // Dereferences told unchecked, so learn() has to set it before a deed can start. The space after
  // each name keeps entries apart when several deeds are compared as one string.
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(param);
    *told += enumName(actionCommand) + " ";
  }
  Routine UpdateAction() override { co_await seconds(0.1f); }
};
REGISTER_CLASS(TestDeed)

std::string condition(const std::string& reference, const std::string& value,
                      const std::string& compare = "Equal", const std::string& param = "") {
  // Just the numbered marks are filled in; the other braces belong to the JSON. All values go in
  // as quoted text, numbers too.
  return fillIn(
      R"({"Ask": {"Type": "Condition", "Reference": "{0}", "Value": "{1}", "Compare": "{2}", "Param": "{3}"}})",
      reference, value, compare, param);
}
std::string action(const std::string& command) {
  return fillIn(R"({"Do": {"Type": "Action", "Command": "{0}"}})", command);
}
// The nodes are a comma-separated list that goes between the brackets as it is; an empty string
// makes a group without children.
std::string group(const std::string& type, const std::string& nodes) {
  return fillIn(R"({"Group": {"Type": "{0}", "Node": [{1}]}})", type, nodes);
}

class BehaviourTrees : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const eAnimation ani : {eAnimation::Attack01, eAnimation::Attack02})
      clip(ani, 0.6f, {strike(0.2f, 1.5f)}, 0.5f);
    clip(eAnimation::Threat, 0.5f);
    // The thinker stands at the origin, so 1.5 is the distance that the conditions on range and
    // distance below are measured against.
    hero = fighter(eLayer::Player, {0, 0, 1.5f});
    one = static_cast<Thinker*>(fighter(eLayer::Enemy, {}, Thinker::staticClass()));
  }
  void learn(std::vector<eActionCommand> commands) {
    for (const eActionCommand command : commands) {
      auto* deed = one->object()->add<TestDeed>();
      deed->told = &told;
      one->actionSystem->AddAction(deed);
      deed->actionCommand = command;
    }
  }
  // Packs the text as Test.json into a bundle in memory and opens it as "ai", which has to happen
  // before the controller called "Test" is added. The controller of an earlier call is destroyed
  // first, so a pointer returned by that call is no longer valid after the next one.
  BTBase* think(const std::string& text) {
    BundleWriter writer;
    writer.add("file", "Test.json", text, false);
    assets::open("ai", Bundle::openBytes(writer.bytes()));
    if (one->AI) destroy(one->AI.get());
    one->AddAIController("Test");
    return one->AI;
  }
  BTBase* thinkOf(const std::string& nodes) { return think(R"({"Root": {"Node": [)" + nodes + "]}}"); }

  // What a node comes to that doesn't wait.
  bool holds(const std::string& node) {
    // Reads the node as the root's first child and invokes it without a controller, which is why
    // its owner is set by hand. The state is looked at right after the start, so a node that is
    // still waiting doesn't count as a success. Text that gives no root fails the test and answers
    // false.
    const TreeFile file = readTree(Json::parse(R"({"Root": {"Node": [)" + node + "]}}"));
    EXPECT_TRUE(file.root) << node;
    if (!file.root) return false;
    BTNode& asked = *file.root->children().front();
    asked.m_owner = one;
    one->start(asked.Invoke(*file.root));
    return asked.btState == BTNode::eBTState::Success;
  }

  Fighter* hero = nullptr;
  Thinker* one = nullptr;
  std::string told;
};

// --- Conditions

TEST_F(BehaviourTrees, AskTheirUnitAndItsTarget) {
  learn({eActionCommand::Attack01});
  // At exactly half its life LessEqual 50 holds and Less 50 doesn't.
  one->curHp = one->maxHp / 2;
  // With the hero at 1.5, a reach of 1.0 is too short, 1.5 just suffices, and the distance is
  // greater than 1.4. Attack01 reaches 2, so "in range" is true, which equals "true" and differs
  // from "false". Bite wasn't learned: its question fails even when "false" is asked for. A value
  // that is no number, the comparison "None" and the unknown reference 47 fail as well.
  const std::pair<std::string, bool> cases[] = {
      {condition("CurHpPercentage", "50.0", "LessEqual"), true},
      {condition("CurHpPercentage", "50.0", "Less"), false},
      {condition("CurHpPercentage", "50.0", "None"), false},
      {condition("CurHpPercentage", "half"), false},
      {condition("HasTarget", "true"), true},
      {condition("HasTarget", "false"), true},  // with a target the value doesn't count
      {condition("InAttackRange", "true", "Equal", "Attack01"), true},
      {condition("InAttackRange", "false", "NotEqual", "Attack01"), true},
      {condition("InAttackRange", "false", "Equal", "Bite"), false},
      {condition("IsReachTarget", "true", "Equal", "1.0"), false},
      {condition("IsReachTarget", "true", "Equal", "1.5"), true},
      {condition("CheckDistance", "1.4", "Greater"), true},
      {condition("HasAction", "Attack01"), true},
      {condition("HasAction", "Attack02"), false},
      {condition("HasMinion", ""), false},                   // it is no enemy that could have some
      {condition("IsTarget", "Player", "NotEqual"), false},  // there is no player
      {condition("IsState", "Idle"), false},
      {condition("UseAttack02", "false"), true},
      {condition("47", "true"), false}};
  for (const auto& [asked, expected] : cases) EXPECT_EQ(holds(asked), expected) << asked;

  Fighter* body = fighter(eLayer::Enemy, {0, 0, -5});
  // The body has 10% of its life left and the thinker itself 50%, so "less than 20" can hold only
  // if the body's life is the one compared.
  body->curHp = body->maxHp * 0.1f;
  one->parent = body;
  EXPECT_TRUE(holds(condition("CurHpPercentage", "20.0", "Less"))) << "it shares the life of its body";
  // Without a target the value of HasTarget counts: "false" now holds and "true" doesn't. A
  // distance can't be compared at all, so even "at least 0" fails.
  hero->Deactivate();
  EXPECT_FALSE(holds(condition("HasTarget", "true")));
  EXPECT_TRUE(holds(condition("HasTarget", "false")));
  EXPECT_FALSE(holds(condition("CheckDistance", "0", "GreaterEqual")));
  one->curHp = 0;
  EXPECT_FALSE(holds(condition("HasTarget", "false"))) << "the dead answer nothing";
}

TEST_F(BehaviourTrees, LeaveChoicesToChance) {
  // Two conditions on the same roll, each with its share in percent. The shares add up: with 20
  // and 30 a roll of 35 is above either number alone, yet the group succeeds, and it does so up to
  // 50. With 50 and 50 no roll is left over.
  const auto choose = [](const char* first, const char* second) {
    return group("Selector", condition("GlobalRandomValue2", first, "None") + "," +
                                 condition("GlobalRandomValue2", second, "None"));
  };
  const TreeFile file =
      readTree(Json::parse(R"({"Root": {"Node": [)" + choose("20", "30") + "," + choose("50", "50") + "]}}"));
  ASSERT_TRUE(file.root);
  for (int32_t roll = 1; roll <= 100; ++roll)
    for (size_t i = 0; i < 2; ++i) {
      BTNode& node = *file.root->children()[i];
      // The conditions ask their own owner, and here no controller has given them one.
      for (const auto& child : node.children()) child->m_owner = one;
      file.root->RandomValues[1] = {roll, 0};
      one->start(node.Invoke(*file.root));
      EXPECT_EQ(node.btState == BTNode::eBTState::Success, i == 1 || roll <= 50) << roll;
    }

  // The clock moves only by advance() from here on, so the pauses between the questions are exact.
  clock::setManual(DateTime());
  BTCondition local;
  local.m_owner = one;
  local.m_eOwnerRefValue = BTCondition::eOwnerReferenceValue::LocalRandomValue;
  // A bound of 1 is the lowest roll used above, so success tells that there was a roll and not how
  // high it was.
  local.m_eCompareType = eCompareType::GreaterEqual;
  local.m_value = "1";
  // The pauses add up: the questions come at 0.5, 1.5, 62 and 62.5 s. The third fails although
  // more than a minute has passed, so a long pause alone doesn't bring a new roll.
  for (const auto& [later, rolls] : {std::pair(0.5, false), {1.0, true}, {60.5, false}, {0.5, true}}) {
    clock::advance(TimeSpan::fromSeconds(later));
    one->start(local.Invoke(*file.root));
    EXPECT_EQ(local.btState == BTNode::eBTState::Success, rolls) << later;
  }
  // The clock is shared, and later tests need it to run by itself again.
  clock::useDevice();
}

// --- Trees

TEST_F(BehaviourTrees, DoWhatTheirNodesSay) {
  learn({eActionCommand::Attack01, eActionCommand::Attack02, eActionCommand::Wait});
  const std::string a = action("Attack01"), b = action("Attack02"), c = action("Wait");
  const std::string yes = condition("UseAttack02", "false"), no = condition("UseAttack02", "true");
  // The root goes through its children in order and starts over after the last. A Sequence ends at
  // the first failure, so b is left out in the second case; a Selector ends at the first success,
  // so c isn't reached in the third. Empty groups don't hold up what follows, and a node of type
  // "Wait" doesn't lead to its child.
  const std::pair<std::string, const char*> cases[] = {
      {a + "," + b + "," + c, "Attack01 Attack02 Wait Attack01 "},
      {group("Sequence", a + "," + no + "," + b) + "," + c, "Attack01 Wait Attack01 "},
      {group("Selector", group("Sequence", no + "," + a) + "," + group("Sequence", yes + "," + b) + "," + c),
       "Attack02 Attack02 "},
      {group("Selector", action("Threat") + "," + c), "Wait Wait "},  // it can't threaten
      {group("Selector", "") + "," + group("Sequence", "") + "," + a, "Attack01 "},
      {R"({"A": {"Type": "Wait", "Node": [)" + a + R"(]}, "B": {"Type": "Action", "Command": "Wait"}})",
       "Wait Wait "}};
  for (const auto& [nodes, expected] : cases) {
    told.clear();
    BTBase* mind = thinkOf(nodes);
    one->StartBT();
    // Deeds of 0.1 s leave room for at least the four that the longest expectation names. How many
    // more begin isn't fixed, so only the start of the text is compared.
    play(0.55f);
    EXPECT_TRUE(told.starts_with(expected)) << nodes << ": " << told;
    one->StopBT();
    EXPECT_TRUE(mind->IsStop);
    // The deed under way is cancelled separately. Anything written in the next 0.2 s would then
    // come from a tree that still runs.
    one->actionSystem->CancelCurrentAction();
    told.clear();
    play(0.2f);
    EXPECT_EQ(told, "");
  }

  // Each start begins at the root's first child.
  thinkOf(a + "," + b);
  one->StartBT();
  // After 0.15 s the first deed is over and the second has its turn, so a tree that merely went on
  // after the reset wouldn't write Attack01 first.
  play(0.15f);
  one->actionSystem->CancelCurrentAction();
  told.clear();
  one->ResetBT();
  play(0.1f);
  EXPECT_EQ(told, "Attack01 ");
}

// The cool time of 1 s already holds back the first deed, which comes between 0.9 and 1.2 s. The
// tree then stands from 1.3 to 2.3 s; the next deed follows within 0.1 s of the new start, so the
// time counted on meanwhile.
TEST_F(BehaviourTrees, CountTheirCoolTimesAlsoWhileTheyStand) {
  learn({eActionCommand::Attack01});
  thinkOf(group("Sequence", R"({"Again": {"Type": "CoolTime", "CoolTime": 1}},)" + action("Attack01")));
  one->StartBT();
  play(0.9f);
  EXPECT_EQ(told, "");
  play(0.3f);
  EXPECT_EQ(told, "Attack01 ");
  play(0.1f);
  one->StopBT();
  play(1);
  one->StartBT();
  play(0.1f);
  EXPECT_EQ(told, "Attack01 Attack01 ");
}

TEST_F(BehaviourTrees, BeginAnewAfterABlowThatMissed) {
  learn({eActionCommand::Attack01});
  thinkOf(condition("HasTarget", "true") + "," + condition("IsAttack", "true") + "," + action("Attack01"));
  one->StartBT();
  play(0.1f);
  one->looks = 0;
  play(0.4f);
  EXPECT_NEAR(one->looks, 20, 1) << "one run a frame";
  EXPECT_EQ(told, "") << "what stands behind it isn't done";
  one->curSuccessAttack = true;
  play(0.1f);
  EXPECT_EQ(told, "Attack01 ");
}

// No node here ever waits, so the root itself has to let the frame go after each round; otherwise
// the loop would never return to the game. The looks are counted after a first 0.1 s, again 20 in
// 0.4 s.
TEST_F(BehaviourTrees, GiveUpTheFrameWhenNobodyWaits) {
  learn({eActionCommand::Wait});
  thinkOf(condition("HasTarget", "true"));
  one->StartBT();
  play(0.1f);
  one->looks = 0;
  play(0.4f);
  EXPECT_NEAR(one->looks, 20, 1);
}

// --- Files

TEST_F(BehaviourTrees, ReadTheirSettings) {
  // CheckAggro holds up to three parts between commas: the switch, the share of life in percent
  // and the seconds. Parts left out become 0.6 and 3. The switch is case-sensitive, so "True"
  // counts as off.
  const struct {
    const char* aggro;
    bool checks;
    float share, seconds;
  } cases[] = {{"true", true, 0.6f, 3},
               {"true,50", true, 0.5f, 3},
               {"false,50,5", false, 0.5f, 5},
               {"True", false, 0.6f, 3}};
  for (const auto& [aggro, checks, share, seconds] : cases) {
    const BTBase* mind =
        think(fillIn(R"({"Root": {"CheckAggro": "{0}", "AttackImpossibleTime": 2}})", aggro));
    EXPECT_EQ(mind->CheckAggro, checks) << aggro;
    EXPECT_FLOAT_EQ(mind->AggroHpPercentage, share) << aggro;
    EXPECT_EQ(mind->AggroEndTime, seconds) << aggro;
    EXPECT_EQ(mind->attackImpossibleTime, 2);
  }
  // The time is drawn at random, hence thirty tries. Its bounds may be numbers or text, and the
  // upper one isn't reached: 1.5 in the file gives at most 1.4.
  for (int32_t i = 0; i < 30; ++i) {
    const BTBase* mind = think(
        R"({"Root": {"TargetOnStart": "OtherObject", "AttackImpossibleTimeMin": 1, "AttackImpossibleTimeMax": "1.5"}})");
    EXPECT_EQ(mind->targetOnStart, BTBase::eTargetOnStart::OtherObject);
    EXPECT_GE(mind->attackImpossibleTime, 1);
    EXPECT_LE(mind->attackImpossibleTime, 1.4f);
  }
}

// One bad node discards the whole tree, even the good action in front of it. The controller still
// exists and bears StartBT and StopBT, but IsStop stays false, whereas stopping a tree that was
// read sets it.
TEST_F(BehaviourTrees, AreLeftOutWhenTheirFileIsDamaged) {
  learn({eActionCommand::Attack01});
  const std::string good = action("Attack01");
  const std::string files[] = {
      "",
      "{",
      "{}",
      R"({"Root": {}})",
      R"({"Root": {"TargetOnStart": "Nobody"}})",
      R"({"Root": {"Node": 5}})",
      R"({"Root": {"Node": [)" + good + "," + action("Bite") + "]}}",
      R"({"Root": {"Node": [)" + good + R"(, {"C": {"Type": "CoolTime", "CoolTime": "long"}}]}})"};
  for (const std::string& file : files) {
    const BTBase* mind = think(file);
    one->StartBT();
    play(0.1f);
    one->StopBT();
    EXPECT_EQ(told, "") << file;
    EXPECT_FALSE(mind->IsStop) << file;
  }
}

}  // namespace
