#pragma once
// The text of a script for the scripted player: one command a line, "#" starts a comment.
//
// A parameter with blanks, line ends or a "#" stands in double quotes, written as in JSON. The last parameter
// of a command may be a TEXT, which takes the rest of the line as it is. SECONDS, INDEX, COUNT, X and Y are
// numbers.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct ScriptLine {
  int32_t number = 0;  // in the file, from 1
  std::string text;    // as it was written
  std::string command;
  std::vector<std::string> parameters;
};

struct ScriptError {
  int32_t line;
  std::string what;
};

// `usage` gives the parameters of a command as people read them, "SCREEN [SECONDS]", or null for an unknown
// command. Lines with errors are left out.
std::vector<ScriptLine> parseScript(std::string_view text, const char* (*usage)(std::string_view command),
                                    std::vector<ScriptError>& errors);

// The text as a script would have to write it.
std::string asParameter(const std::string& text);

}  // namespace engine
