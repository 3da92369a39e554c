/*
 * Checks how the text of a script becomes numbered lines with parameters, and which errors come
 * back for lines that don't fit. The real command table supplies the usage texts, so the parser is
 * tested with the commands that scripts can use.
 */
#include "engine/play/script.h"

#include <gtest/gtest.h>

#include "engine/play/commands.h"

namespace engine {
namespace {

std::vector<ScriptLine> parsed(std::string_view text, std::vector<ScriptError>& errors) {
  // A null usage tells the parser that there is no such command.
  const auto usage = [](std::string_view name) -> const char* {
    const PlayCommand* command = findPlayCommand(name);
    return command ? command->usage : nullptr;
  };
  return parseScript(text, usage, errors);
}

TEST(PlayScript, ReadsParametersAsTheirCommandsTakeThem) {
  struct Case {
    const char* line;
    std::vector<std::string> parameters;
  };
  // A # begins a comment after a space but not inside a word or quotes, so Close#1 stays whole.
  // The text of expect-text runs on to the end of the line without needing quotes, and "" is a
  // parameter that is empty, not a missing one.
  const Case cases[] = {
      {"until Title", {"Title"}},
      {"  until Title 2.5\t# soon\r", {"Title", "2.5"}},
      {"tap Mail/Root/Close#1", {"Mail/Root/Close#1"}},
      {"expect-text Mail.kTitle All your mail # here", {"Mail.kTitle", "All your mail"}},
      {"expect-text Mail.kRank \"#1 \\\"of\\\" 9\\n\" # quoted", {"Mail.kRank", "#1 \"of\" 9\n"}},
      {"type Mail.kName \"\"", {"Mail.kName", ""}},
      {"drag 0 -10 0 200.5 1", {"0", "-10", "0", "200.5", "1"}},
      {"film walk.png 8 1.5", {"walk.png", "8", "1.5"}},
      {"quit", {}},
  };
  for (const Case& c : cases) {
    std::vector<ScriptError> errors;
    // The comment and the blank line give no ScriptLine but still count, so the tried line is
    // number 3.
    const std::vector<ScriptLine> lines = parsed(std::string("# first\n\n") + c.line, errors);
    ASSERT_EQ(lines.size(), 1u) << c.line;
    EXPECT_TRUE(errors.empty()) << c.line;
    EXPECT_EQ(lines[0].parameters, c.parameters) << c.line;
    EXPECT_EQ(lines[0].number, 3);
  }
}

TEST(PlayScript, TellsEveryLineThatIsWrong) {
  std::vector<ScriptError> errors;
  const std::vector<ScriptLine> lines = parsed(
      "expect A\nexpect\nexpect A B\njump\nwait soon\nexpect-text A.b\nexpect-text A.b \"open\n", errors);
  EXPECT_EQ(lines.size(), 1u);
  std::vector<int32_t> numbers;
  for (const ScriptError& error : errors) numbers.push_back(error.line);
  EXPECT_EQ(numbers, (std::vector<int32_t>{2, 3, 4, 5, 6, 7}));
  EXPECT_EQ(errors[0].what, "should be: expect SCREEN");
}

// What asParameter() writes must be read back unchanged, also where bare text would lose an edge
// space, start a comment or end the line.
TEST(PlayScript, PrintedTextsCanBeExpected) {
  for (const std::string text : {"Plain text", "", " edge", "#1", "two\nlines", "say \"so\"", "a\\b"}) {
    std::vector<ScriptError> errors;
    const std::vector<ScriptLine> lines = parsed("expect-text A.b " + asParameter(text), errors);
    ASSERT_EQ(lines.size(), 1u) << text;
    EXPECT_EQ(lines[0].parameters[1], text);
  }
}

}  // namespace
}  // namespace engine
