/*
 * Keeps delayed method calls and destructions in one list and runs those whose time has come.
 * Adding appends an entry stamped with its due time and the current frame, while cancelling only
 * marks entries as over. The run settles which entries are due before it calls anything, and
 * removes the finished ones at its end.
 */
#include "engine/object/delayed_calls.h"

#include <algorithm>
#include <vector>

#include "engine/object/component.h"
#include "engine/time/time.h"

namespace engine {

namespace {

struct Call {
  Ref<Component> owner;
  void (Component::*operation)() = nullptr;
  Ref<SceneObject> doomed;  // or an object to destroy
  double due = 0;
  bool unscaled = false;
  int64_t frame = 0;  // the one that asked; a call never runs in it
  bool over = false;
};

std::vector<Call> calls;

double nowOf(bool unscaled) { return unscaled ? time::unscaledNow() : time::now(); }

}  // namespace

void DelayedCalls::add(Component& owner, void (Component::*operation)(), float seconds, bool unscaled) {
  calls.push_back({.owner = &owner,
                   .operation = operation,
                   .doomed = {},
                   .due = nowOf(unscaled) + seconds,
                   .unscaled = unscaled,
                   .frame = time::frameCount()});
}

int32_t DelayedCalls::cancel(const Component& owner, void (Component::*operation)()) {
  int32_t cancelled = 0;
  for (Call& call : calls) {
    if (call.over || call.owner != &owner || call.operation != operation) continue;
    call.over = true;
    ++cancelled;
  }
  return cancelled;
}

void DelayedCalls::addDestruction(SceneObject& object, float seconds) {
  calls.push_back(
      {.owner = {}, .doomed = &object, .due = time::now() + seconds, .frame = time::frameCount()});
}

void DelayedCalls::run() {
  std::vector<size_t> due;
  for (size_t i = 0; i < calls.size(); ++i) {
    const Call& call = calls[i];
    // A call asked for with 0 seconds in frame 7 is due at once, yet waits for frame 8.
    if (call.frame < time::frameCount() && nowOf(call.unscaled) >= call.due - time::kRounding)
      due.push_back(i);
  }
  std::stable_sort(due.begin(), due.end(), [](size_t a, size_t b) { return calls[a].due < calls[b].due; });
  for (const size_t i : due) {
    if (calls[i].over) continue;
    // Marked before the call, so that a cancel from within it doesn't count this one. Calls added
    // meanwhile go to the end, so the indices collected above stay good.
    calls[i].over = true;
    const Call call = calls[i];  // the call may add others and move the list
    if (call.doomed) destroy(call.doomed);
    if (!call.owner) continue;
    --call.owner->delayedCalls_;
    (call.owner.get()->*call.operation)();
  }
  std::erase_if(calls, [](const Call& call) { return call.over || (!call.owner && !call.doomed); });
}

void DelayedCalls::reset() { calls.clear(); }

}  // namespace engine
