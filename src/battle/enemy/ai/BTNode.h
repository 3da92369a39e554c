#pragma once
// BTNode: a part of a behaviour tree. One run is one routine; when it has ended, btState holds what came of
// it. Sequences stop at the first child that fails, selectors at the first one that succeeds.
//
// A tree belongs to one unit, and asks for its actions at each run, because they come and go. What a node
// does may stop the tree or begin it anew; the old run then ends with that node.

#include <memory>
#include <vector>

#include "battle/unit/Unit.h"

class BTRoot;

class BTNode {
 public:
  NESTED_ENUM(eBTState, int32_t, Success = 0, Fail = 1, Running = 2)
  NESTED_ENUM(eBTType, int32_t, Root = 0, Sequence = 1, Selector = 2, Condition = 3, Action = 4,
              RemoveAction = 5, HangingAround = 6, CallFunc = 7, Attack = 8, Wait = 9, CoolTime = 10,
              Input = 11, WaitAction = 12)

  virtual ~BTNode() = default;
  virtual Routine Invoke(BTRoot& root) = 0;

  std::string Name;  // only a label
  eBTState btState = eBTState::Success;
  Unit* m_owner = nullptr;

  void AddChild(std::unique_ptr<BTNode> node) { m_listChild.push_back(std::move(node)); }
  const std::vector<std::unique_ptr<BTNode>>& children() const { return m_listChild; }

 protected:
  std::vector<std::unique_ptr<BTNode>> m_listChild;
};

class BTSequence : public BTNode {
 public:
  Routine Invoke(BTRoot& root) override;
};
class BTSelector : public BTNode {
 public:
  Routine Invoke(BTRoot& root) override;
};

// Round and round until one fails; then it has succeeded.
class BTSequenceLoop : public BTNode {
 public:
  Routine Invoke(BTRoot& root) override;
};

// Runs its children for ever, whatever comes of them, as long as its unit is in play.
class BTRoot : public BTSelector {
 public:
  // One roll decides between several branches: each adds its share until the roll is reached.
  struct RandomValue {
    int32_t Value = 0;  // 1 to 100
    int32_t Check = 0;
  };
  std::array<RandomValue, 5> RandomValues;
  void InitRandomValues();
  bool IsStopped = false;  // until it begins anew

  Routine Invoke(BTRoot& root) override;
};
