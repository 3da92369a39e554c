#include "battle/enemy/ai/BTNode.h"

#include "engine/math/random.h"

Routine BTSequence::Invoke(BTRoot& root) {
  btState = eBTState::Success;
  for (const auto& child : m_listChild) {
    co_await child->Invoke(root);
    if (child->btState == eBTState::Fail) {
      btState = eBTState::Fail;
      co_return;
    }
  }
}

Routine BTSelector::Invoke(BTRoot& root) {
  btState = eBTState::Fail;
  for (const auto& child : m_listChild) {
    co_await child->Invoke(root);
    if (child->btState == eBTState::Success) {
      btState = eBTState::Success;
      co_return;
    }
  }
}

Routine BTSequenceLoop::Invoke(BTRoot& root) {
  btState = eBTState::Success;
  for (size_t i = 0; !m_listChild.empty(); i = (i + 1) % m_listChild.size()) {
    const int64_t begun = time::frameCount();
    co_await m_listChild[i]->Invoke(root);
    if (m_listChild[i]->btState == eBTState::Fail) co_return;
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
      if (!m_owner->IsActivate()) co_return;
      co_await child->Invoke(root);
    }
    if (time::frameCount() == begun) co_await nextFrame();  // nobody waited, and so it would never end
  }
}
