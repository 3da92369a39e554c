/*
 * Runs coroutines in stretches, one after each wait. Routines::start wraps a routine in a Task,
 * gives it an entry in the handle table, links it to its owner and resumes it at once. A co_await
 * on a Wait lands in suspend, which records it, and the frame, physics and end-of-frame runs
 * resume tasks whose wait is over. Ending takes two steps: retire cuts handle, owner and anchor
 * links, then drop destroys the coroutine. All share one RoutineState without locks, so they
 * belong on one thread.
 */
#include "engine/object/routine.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/object/component.h"
#include "engine/time/time.h"

namespace engine {

namespace detail {

struct Task {
  Ref<Component> owner;
  Ref<Object> anchor;
  Ref<SceneObject> anchorObject;  // the one that it is or lies on
  std::string slot;
  Routine root;
  std::coroutine_handle<> leaf;  // where it goes on: the innermost routine that waits
  Wait wait;
  double due = 0;
  int64_t frame = 0;     // the one in which the wait began
  uint64_t phase = 0;    // the run of its phase in which the wait began
  uint32_t index = 0;    // in the handle table
  size_t place = 0;      // in the list of tasks
  Task* next = nullptr;  // of the same owner
  // Set while the routine or its condition is on the stack. The task must not be destroyed then,
  // so stop only marks it and the drop follows afterwards.
  bool running = false;
  bool stopped = false;

  explicit Task(Routine r) : root(std::move(r)), leaf(root.handle_) { root.handle_.promise().task = this; }
  bool finished() const { return root.handle_.done(); }

  void joinOwner(Component& o) {
    owner = &o;
    next = std::exchange(o.routines_, this);
  }
  void leaveOwner() {
    if (!owner) return;
    Task** link = &owner->routines_;
    while (*link != this) link = &(*link)->next;
    *link = next;
  }
};

}  // namespace detail

using detail::Task;
using detail::Wait;

namespace {

struct Entry {
  Task* task = nullptr;
  // Goes up at each retire: a handle made with 1 no longer matches once this is 2, even when
  // another task has taken over the entry.
  uint32_t generation = 1;
};

struct RoutineState {
  std::vector<std::unique_ptr<Task>> tasks;  // in the order of their start; ended ones are null until tidied
  std::vector<Entry> entries{1};             // entry 0 names no routine
  std::vector<uint32_t> freeEntries;
  std::vector<Task*> anchored;  // those that end with something else too
  uint64_t phase = 1;
  int32_t walking = 0;
  int32_t running = 0;
};
RoutineState& routineState() {
  static RoutineState& state = *new RoutineState;
  return state;
}

void suspend(Task& task, std::coroutine_handle<> leaf, Wait wait) {
  task.leaf = leaf;
  task.wait = std::move(wait);
  task.frame = time::frameCount();
  task.phase = routineState().phase;
  const double now = task.wait.kind == Wait::Kind::UnscaledSeconds ? time::unscaledNow() : time::now();
  // A wait of 2.5 seconds begun at 10 is due at 12.5 on the clock of its kind.
  task.due = now + task.wait.seconds;
}

// From here on its handle reads as ended, though a running stretch still goes on.
void retire(Task& task) {
  RoutineState& s = routineState();
  ++s.entries[task.index].generation;
  s.entries[task.index].task = nullptr;
  s.freeEntries.push_back(task.index);
  task.leaveOwner();
  std::erase(s.anchored, &task);
  --s.running;
}

// The slot is null before the coroutine is destroyed, so the list may grow meanwhile. It keeps its
// length, which leaves the places of the other tasks true.
void drop(Task& task) {
  const std::unique_ptr<Task> last =
      std::move(routineState().tasks[task.place]);  // its scope objects may start others
}

void stop(Task& task) {
  if (task.stopped) return;
  task.stopped = true;
  retire(task);
  if (!task.running) drop(task);
}

// If the stretch stopped its own task, retire has already run inside stop and only the drop is
// left. The task may be gone after this call.
void resume(Task& task) {
  task.running = true;
  task.leaf.resume();
  task.running = false;
  if (task.stopped) return drop(task);
  if (!task.finished()) return;
  task.stopped = true;
  retire(task);
  drop(task);
}

SceneObject* objectOf(Object* anchor) {
  if (auto* component = dynamic_cast<Component*>(anchor)) return component->object();
  return dynamic_cast<SceneObject*>(anchor);
}

bool isDue(Task& task) {
  switch (task.wait.kind) {
    case Wait::Kind::PhysicsStep:
    // These count runs, not frames: an end-of-frame wait begun in phase 7 can be due in phase 8 of
    // the same frame, while one begun during the end-of-frame run must wait for a later run.
    case Wait::Kind::EndOfFrame: return task.phase < routineState().phase;
    default: break;
  }
  if (task.frame >= time::frameCount()) return false;
  switch (task.wait.kind) {
    case Wait::Kind::Seconds: return time::now() >= task.due - time::kRounding;
    case Wait::Kind::UnscaledSeconds: return time::unscaledNow() >= task.due - time::kRounding;
    case Wait::Kind::Until: {
      task.running = true;  // the condition may stop its own routine
      const bool holds = task.wait.condition();
      task.running = false;
      // A condition that stopped its own routine counts as due, so that run gets to drop the task.
      return holds || task.stopped;
    }
    default: return true;
  }
}

template <class Kinds>
void run(Kinds&& waitsHere) {
  RoutineState& s = routineState();
  ++s.phase;
  ++s.walking;
  // Tasks started during the walk lie beyond count and are left to a later run.
  const size_t count = s.tasks.size();
  for (size_t i = 0; i < count; ++i) {
    Task* task = s.tasks[i].get();
    if (!task || task->running || !waitsHere(task->wait.kind)) continue;
    if (isDue(*task)) task->stopped ? drop(*task) : resume(*task);
  }
  // Only the outermost run removes the nulls; an inner one would shift tasks under the outer loop.
  // The places are renumbered at once because drop finds its slot by them.
  if (--s.walking > 0) return;
  std::erase_if(s.tasks, [](const auto& t) { return !t; });
  for (size_t i = 0; i < s.tasks.size(); ++i) s.tasks[i]->place = i;
}

}  // namespace

void Routine::promise_type::Waiting::await_suspend(std::coroutine_handle<promise_type> self) {
  suspend(*self.promise().task, self, std::move(wait));
}

// The inner routine joins the same task and starts right here. Its own waits make it the leaf, so
// later runs resume it directly, and Final hands control back to the waiter.
std::coroutine_handle<> Routine::promise_type::Joining::await_suspend(
    std::coroutine_handle<promise_type> self) {
  inner.handle_.promise().task = self.promise().task;
  inner.handle_.promise().waiter = self;
  return inner.handle_;
}

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(
    std::coroutine_handle<promise_type> self) noexcept {
  const std::coroutine_handle<> waiter = self.promise().waiter;
  return waiter ? waiter : std::noop_coroutine();
}

RoutineHandle::operator bool() const {
  return index_ != 0 && routineState().entries[index_].generation == generation_;
}

void RoutineHandle::stop() {
  if (*this) engine::stop(*routineState().entries[index_].task);
  *this = {};
}

RoutineHandle Routines::start(Component& owner, Routine routine, Object* endsWithToo, std::string_view slot) {
  if (!routine.handle_ || owner.ending_ || !owner.object()->active()) return {};
  const Ref<SceneObject> anchorObject = objectOf(endsWithToo);
  if (endsWithToo && (!anchorObject || !anchorObject->active())) return {};
  RoutineState& s = routineState();
  auto owned = std::make_unique<Task>(std::move(routine));
  Task& task = *owned;
  if (endsWithToo) {
    task.anchor = endsWithToo;
    task.anchorObject = anchorObject;
    s.anchored.push_back(&task);
  }
  task.slot = slot;
  if (s.freeEntries.empty()) {
    s.freeEntries.push_back(static_cast<uint32_t>(s.entries.size()));
    s.entries.emplace_back();
  }
  task.index = s.freeEntries.back();
  s.freeEntries.pop_back();
  s.entries[task.index].task = &task;

  // Filled before the first stretch, since that may end and free the task. The generation then no
  // longer matches, and an empty handle is returned.
  RoutineHandle handle;
  handle.index_ = task.index;
  handle.generation_ = s.entries[task.index].generation;
  task.joinOwner(owner);
  task.place = s.tasks.size();
  ++s.running;
  s.tasks.push_back(std::move(owned));
  resume(task);
  return handle ? handle : RoutineHandle{};
}

void Routines::stop(Component& owner, std::string_view slot) {
  for (Task* task = owner.routines_; task; task = task->next)
    if (task->slot == slot) return engine::stop(*task);
}

// Each stop unlinks the head through retire, so the loop moves on, and routines started for this
// owner meanwhile are ended too.
void Routines::stopAll(Component& owner) {
  while (owner.routines_) engine::stop(*owner.routines_);
}

void Routines::endUnanchored() {
  const std::vector<Task*>& anchored = routineState().anchored;
  const auto isLoose = [](const Task* task) {
    return !task->anchor || !task->anchorObject || !task->anchorObject->active();
  };
  // From the start again each time: scope objects may end others.
  for (auto task = std::find_if(anchored.begin(), anchored.end(), isLoose); task != anchored.end();
       task = std::find_if(anchored.begin(), anchored.end(), isLoose))
    engine::stop(**task);
}

int32_t Routines::running() { return routineState().running; }

void Routines::runFrame() {
  run([](Wait::Kind kind) { return kind != Wait::Kind::PhysicsStep && kind != Wait::Kind::EndOfFrame; });
}
void Routines::runPhysicsStep() {
  run([](Wait::Kind kind) { return kind == Wait::Kind::PhysicsStep; });
}
void Routines::runEndOfFrame() {
  run([](Wait::Kind kind) { return kind == Wait::Kind::EndOfFrame; });
}

void Routines::reset() {
  RoutineState& s = routineState();
  for (size_t i = 0; i < s.tasks.size(); ++i)
    if (Task* task = s.tasks[i].get()) engine::stop(*task);
  s.tasks.clear();
}

// An empty handle reads as ended, yet waiting for it still costs a frame.
detail::Wait ended(RoutineHandle routine) {
  return until([routine] { return !routine; });
}

}  // namespace engine
