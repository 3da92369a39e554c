/*
 * Reads a unit's behaviour tree from JSON, hands the unit to each node and runs the root as a
 * routine. LoadBT must succeed before StartBT has an effect; StartBT stops the earlier run first,
 * so that no two go on at once. Cool times are stepped apart from the routine, in onPhysicsStep.
 */
#include "battle/enemy/BTBase.h"

#include "assets/ResourceMgr.h"
#include "battle/enemy/ai/leaves.h"
#include "battle/enemy/ai/tree_file.h"
#include "engine/math/random.h"

REGISTER_CLASS(BTBase)

BTBase::BTBase() = default;
BTBase::~BTBase() = default;

static void give(BTNode& node, Unit* owner, std::vector<BTCoolTime*>& coolTimes) {
  node.m_owner = owner;
  if (auto* coolTime = dynamic_cast<BTCoolTime*>(&node)) coolTimes.push_back(coolTime);
  for (const auto& child : node.children()) give(*child, owner, coolTimes);
}

bool BTBase::LoadBT(const std::string& name) {
  mOwner_ = get<Unit>();
  const std::string path = fillIn("AI/{0}.json", name);
  const auto* text = mOwner_ ? ResourceMgr::LoadFromAssetBundle<FileAsset>("ai", path) : nullptr;
  if (!text) {
    log::error("There is no behaviour tree {0}", path);
    return false;
  }
  std::string error;
  TreeFile file = readTree(Json::parse(text->bytes(), &error));
  if (!error.empty()) log::error("{0}: {1}", path, error);
  for (const ContentError& one : file.errors) log::error("{0}, line {1}: {2}", path, one.line, one.what);

  targetOnStart = file.targetOnStart;
  CheckAggro = file.CheckAggro;
  AggroHpPercentage = file.AggroHpPercentage;
  AggroEndTime = file.AggroEndTime;
  attackImpossibleTime = file.attackImpossibleTime;
  // A fixed time wins over a range. The range is drawn in tenths: 1.5 to 3 gives whole numbers
  // from 15 on, and 22 becomes 2.2 seconds.
  if (attackImpossibleTime == 0 && file.attackImpossibleTimeMax > 0)
    attackImpossibleTime = static_cast<float>(random::below(toInt(file.attackImpossibleTimeMin * 10),
                                                            toInt(file.attackImpossibleTimeMax * 10))) /
                           10;
  mBTRoot_ = std::move(file.root);
  // These pointers led into the tree just replaced, which owned the nodes.
  coolTimes_.clear();
  if (mBTRoot_) give(*mBTRoot_, mOwner_, coolTimes_);
  return mBTRoot_ != nullptr;
}

void BTBase::StartBT() {
  StopBT();
  if (!mBTRoot_) return;
  IsStop = false;
  isStarted_ = true;
  start(Run());
}

Routine BTBase::Run() {
  co_await nextFrame();
  // Cleared only after the wait: a node that asked for the restart still finds it set while it
  // returns.
  mBTRoot_->IsStopped = false;
  co_await mBTRoot_->Invoke(*mBTRoot_);
}

void BTBase::StopBT() {
  if (!isStarted_) return;
  isStarted_ = false;
  IsStop = mBTRoot_->IsStopped = true;
  mBTRoot_->InitRandomValues();
  stopRoutines();
}

Vec3 BTBase::GetDirection() const { return mOwner_ ? mOwner_->object()->forward() : Vec3{}; }

void BTBase::onPhysicsStep() {
  for (BTCoolTime* coolTime : coolTimes_) coolTime->Step(mOwner_ ? mOwner_->fixedDeltaTime() : 0);
}
