#pragma once
// Routine: work that spreads over frames, written from top to bottom.
//
//   Routine MessagePopup::closeLater(float delay) {  // by value: the caller is gone by the next wait
//     co_await seconds(delay);
//     co_await until([this] { return !isPlaying(); });
//     close();
//   }
//   ...
//   start(closeLater(2.0f));
//
// Lambdas that capture are no routines: their captures are gone after the first wait.
//
// A routine belongs to the component that started it and ends for good when that component's object is
// deactivated or destroyed. Its first stretch runs inside start(). Stopping it from inside, or hiding or
// destroying its host, is fine: the running stretch goes on to its next wait and never comes back. Scope
// objects inside it are destroyed whenever and however it ends. After a call that may destroy the host, touch
// nothing of it.
//
// Waiting for another Routine makes that one a part of this one: it stops with it. A routine that was started
// on its own is waited for by its handle.

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <string>
#include <utility>

#include "engine/object/ref.h"

namespace engine {

class Component;

namespace detail {
struct Task;

struct Wait {
  enum class Kind { Frame, PhysicsStep, EndOfFrame, Seconds, UnscaledSeconds, Until };
  Kind kind = Kind::Frame;
  float seconds = 0;
  std::function<bool()> condition;
};
}  // namespace detail

class Routine {
 public:
  struct promise_type {
    detail::Task* task = nullptr;
    std::coroutine_handle<> waiter;  // the routine that waits for this one

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> self) noexcept;
      void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { std::terminate(); }

    struct Waiting {
      detail::Wait wait;
      bool await_ready() { return false; }
      void await_suspend(std::coroutine_handle<promise_type> self);
      void await_resume() {}
    };
    Waiting await_transform(detail::Wait wait) { return {std::move(wait)}; }

    struct Joining;
    Joining await_transform(Routine inner);
  };

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

 private:
  friend struct detail::Task;
  friend class Routines;
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

struct Routine::promise_type::Joining {
  Routine inner;
  bool await_ready() { return !inner.handle_; }
  std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> self);
  void await_resume() {}
};
inline Routine::promise_type::Joining Routine::promise_type::await_transform(Routine inner) {
  return {std::move(inner)};
}

// --- Waits
inline detail::Wait nextFrame() { return {}; }
inline detail::Wait nextPhysicsStep() { return {.kind = detail::Wait::Kind::PhysicsStep}; }
inline detail::Wait endOfFrame() { return {.kind = detail::Wait::Kind::EndOfFrame}; }  // after drawing
// Of scaled time; 0 still costs a frame.
inline detail::Wait seconds(float s) { return {.kind = detail::Wait::Kind::Seconds, .seconds = s}; }
inline detail::Wait unscaledSeconds(float s) {
  return {.kind = detail::Wait::Kind::UnscaledSeconds, .seconds = s};
}
// Asked once a frame, from the next one on.
inline detail::Wait until(std::function<bool()> condition) {
  return {.kind = detail::Wait::Kind::Until, .condition = std::move(condition)};
}
// For anything that runs by itself and answers done(): web requests, scene loads.
template <class Operation>
detail::Wait finished(Operation operation) {
  return until([operation] { return !operation || operation->done(); });
}

// Names a started routine; false once it has ended.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit operator bool() const;
  void stop();  // nothing when it has ended; clears the handle
  friend bool operator==(const RoutineHandle&, const RoutineHandle&) = default;

 private:
  friend class Routines;
  uint32_t index_ = 0;
  uint32_t generation_ = 0;
};
detail::Wait ended(RoutineHandle routine);

// The engine's side of it.
class Routines {
 public:
  static RoutineHandle start(Component& owner, Routine routine, Object* endsWithToo, std::string_view slot);
  static void stop(Component& owner, std::string_view slot);
  static void stopAll(Component& owner);
  static void endUnanchored();  // those whose other object was just hidden or destroyed
  static int32_t running();

  static void runFrame();
  static void runPhysicsStep();
  static void runEndOfFrame();
  static void reset();  // ends all of them
};

}  // namespace engine
