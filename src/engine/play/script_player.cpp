/*
 * Reads a script once, then plays it a piece at a time: each step() goes on with the running
 * command and starts the next ones until one has to wait. at_ is the line being played and the
 * only record of progress. end() moves it behind the last line, and exitCode() takes a smaller
 * value to mean that the program stopped too early.
 */
#include "engine/play/script_player.h"

#include <cstdio>
#include <fstream>
#include <iterator>

#include "engine/audio/recorder.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/time/time.h"

namespace engine {

// A restarted program passes the line of its restart as playedLine and goes on behind it: with 12,
// play begins at the first command whose number is above 12.
ScriptPlayer::ScriptPlayer(std::string file, Restart restart, int32_t playedLine)
    : file_(std::move(file)), restart_(std::move(restart)) {
  std::ifstream stream(file_, std::ios::binary);
  if (!stream) {
    sound_ = false;
    tell(0, "", "there is no such script");
    return;
  }
  const std::string text{std::istreambuf_iterator<char>(stream), {}};
  std::vector<ScriptError> errors;
  const auto usage = [](std::string_view name) -> const char* {
    const PlayCommand* command = findPlayCommand(name);
    return command ? command->usage : nullptr;
  };
  lines_ = parseScript(text, usage, errors);
  for (const ScriptError& error : errors) tell(error.line, "", error.what);
  sound_ = errors.empty();
  while (at_ < lines_.size() && lines_[at_].number <= playedLine) ++at_;
}

void ScriptPlayer::step() {
  releaseKeys();
  while (at_ < lines_.size()) {
    const ScriptLine& line = lines_[at_];
    // Only creates the run; its first piece is played by the step() below.
    if (!running_) running_ = findPlayCommand(line.command)->run(*this, line.parameters);
    if (running_.step()) return;
    // Copied, because the text lives in the run that the next line destroys.
    const std::string problem = running_.problem();
    running_ = {};
    recorder::note(fillIn("line {0}: {1}", line.number, line.text));
    if (!problem.empty()) {
      tell(line.number, line.text, problem);
      // Before quitting, so that exitCode() doesn't report the same line again.
      end();
      return program::quit(1);
    }
    ++at_;
  }
  program::quit(0);
}

int ScriptPlayer::exitCode(int exitCode) {
  // May be one more than the size, since step() still counts up after a quit command.
  if (at_ >= lines_.size()) return exitCode;
  tell(lines_[at_].number, lines_[at_].text, "the program ended before this was done");
  return 1;
}

void ScriptPlayer::hold(int32_t key, float seconds) {
  inputSource::key(key, true);
  // Holding a key that is already down replaces its end.
  held_[key] = time::unscaledNow() + seconds - time::kRounding;
}

void ScriptPlayer::releaseKeys() {
  std::erase_if(held_, [](const auto& held) {
    const auto& [key, until] = held;
    if (time::unscaledNow() < until) return false;
    inputSource::key(key, false);
    return true;
  });
}

void ScriptPlayer::restart() { restart_(lines_[at_].number); }
void ScriptPlayer::end() { at_ = lines_.size(); }

void ScriptPlayer::tell(int32_t line, std::string_view text, const std::string& problem) {
  std::string place = file_;
  if (line > 0) place += fillIn(":{0}", line);
  if (!text.empty()) place += fillIn(": {0}", text);
  std::fputs(fillIn("{0}: {1}\n", place, problem).c_str(), stderr);
}

std::string ScriptPlayer::help() {
  constexpr size_t kColumn = 32;
  std::string help;
  for (const PlayCommand& command : playCommands()) {
    std::string line = fillIn("  {0} {1}", command.name, command.usage);
    for (const std::string& text : split(command.help, U'\n')) {
      // Pads to column 32, or by one blank behind a longer usage. Later lines of a help text start
      // out empty and so become pure indentation.
      line.resize(std::max(line.size() + 1, kColumn), ' ');
      help += line + text + "\n";
      line.clear();
    }
  }
  return help;
}

}  // namespace engine
