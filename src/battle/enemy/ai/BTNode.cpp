/*
 * Runs the branching nodes of a behaviour tree as nested coroutines: a parent awaits its children
 * one after the other and reads a child's btState once that child's routine has ended. The root is
 * handed down with each call, because its IsStopped is looked at behind each child, before the
 * result counts.
 */
#include "battle/enemy/ai/BTNode.h"

#include "engine/math/random.h"

// Behind each child the old run of a stopped tree waits, and so never comes back.

Routine BTSequence::Invoke(BTRoot& root) {
  for (const auto& child : m_listChild) {
    co_await child->Invoke(root);
    if (root.IsStopped) co_await nextFrame();
    if (child->btState != eBTState::Fail) continue;
    btState = eBTState::Fail;
    co_return;
  }
  btState = eBTState::Success;
}

Routine BTSelector::Invoke(BTRoot& root) {
  for (const auto& child : m_listChild) {
    co_await child->Invoke(root);
    if (root.IsStopped) co_await nextFrame();
    if (child->btState != eBTState::Success) continue;
    btState = eBTState::Success;
    co_return;
  }
  btState = eBTState::Fail;
}

// Success is set before the first round and stays, so a failing child only ends the loop; without
// children it succeeds at once.
Routine BTSequenceLoop::Invoke(BTRoot& root) {
  btState = eBTState::Success;
  while (!m_listChild.empty()) {
    const int64_t begun = time::frameCount();
    for (const auto& child : m_listChild) {
      co_await child->Invoke(root);
      if (root.IsStopped) co_await nextFrame();
      if (child->btState == eBTState::Fail) co_return;
    }
    if (time::frameCount() == begun) co_await nextFrame();
  }
}

void BTRoot::InitRandomValues() {
  for (RandomValue& one : RandomValues) one = {random::inclusive(1, 100), 0};
}

Routine BTRoot::Invoke(BTRoot& root) {
  while (!m_listChild.empty()) {
    const int64_t begun = time::frameCount();
    InitRandomValues();
    for (const auto& child : m_listChild) {
      // Asked between children only, so a child that already runs isn't cut short here.
      if (!m_owner->IsActivate()) co_return;
      co_await child->Invoke(root);
      if (IsStopped) co_await nextFrame();
    }
    if (time::frameCount() == begun) co_await nextFrame();  // nobody waited, and so it would never end
  }
}
