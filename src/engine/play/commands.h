#pragma once
// The commands of the scripted player. A command may spread over frames; it ends with what went wrong, or
// with an empty text.

#include <coroutine>
#include <exception>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class ScriptPlayer;

class CommandRun {
 public:
  struct promise_type;

  CommandRun() = default;
  CommandRun(CommandRun&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  CommandRun& operator=(CommandRun&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~CommandRun();

  explicit operator bool() const { return handle_ != nullptr; }
  bool step();  // once a frame; false once it has ended
  const std::string& problem() const;

 private:
  explicit CommandRun(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

// co_await kNextFrame waits, co_await of another command gives what went wrong in it.
constexpr std::suspend_always kNextFrame;

struct CommandRun::promise_type {
  std::string problem;
  CommandRun* inner = nullptr;  // the command that this one waits for

  CommandRun get_return_object() {
    return CommandRun(std::coroutine_handle<promise_type>::from_promise(*this));
  }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_value(std::string text) { problem = std::move(text); }
  void unhandled_exception() { std::terminate(); }

  std::suspend_always await_transform(std::suspend_always frame) { return frame; }
  struct Joining {
    CommandRun inner;
    bool await_ready() { return !inner.step(); }
    void await_suspend(std::coroutine_handle<promise_type> self) { self.promise().inner = &inner; }
    std::string await_resume() { return inner.problem(); }
  };
  Joining await_transform(CommandRun run) { return {std::move(run)}; }
};

struct PlayCommand {
  const char* name;
  const char* usage;  // its parameters, optional ones in brackets
  const char* help;
  CommandRun (*run)(ScriptPlayer& player, const std::vector<std::string>& parameters);
};

std::span<const PlayCommand> playCommands();
const PlayCommand* findPlayCommand(std::string_view name);

}  // namespace engine
