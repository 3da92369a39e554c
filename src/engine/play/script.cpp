/*
 * Turns a script into commands with checked parameters. Each line loses its comment, gives up its
 * first word as the command, and is then read by the parameter names that usage returns for it. A
 * line that doesn't fit adds one error and the reading goes on, so a single pass finds the errors
 * of the whole script. asParameter goes the other way, for texts that are printed.
 */
#include "engine/play/script.h"

#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"

namespace engine {

namespace {

constexpr std::string_view kBlanks = " \t\r";

// Behind the closing quote of the text that starts at `from`, or npos.
size_t endOfQuoted(std::string_view line, size_t from) {
  for (size_t i = from + 1; i < line.size(); ++i) {
    // Skips whatever follows a backslash, so \" doesn't end the text.
    if (line[i] == '\\')
      ++i;
    else if (line[i] == '"')
      return i + 1;
  }
  return std::string_view::npos;
}

std::string_view withoutComment(std::string_view line) {
  bool atStart = true;  // of a word
  for (size_t i = 0; i < line.size(); ++i) {
    // Only at the start of a word: "Shop#2 # open" loses just "# open".
    if (atStart && line[i] == '#') return line.substr(0, i);
    if (atStart && line[i] == '"') {
      const size_t end = endOfQuoted(line, i);
      // The line stays whole, so that takeParameter meets the open quotation and refuses it.
      if (end == std::string_view::npos) return line;
      i = end - 1;
    }
    atStart = kBlanks.find(line[i]) != std::string_view::npos;
  }
  return line;
}

// Takes one parameter off the front of `rest`; false for a broken quotation.
bool takeParameter(std::string_view& rest, bool wholeRest, std::string& parameter) {
  size_t end;
  if (rest.front() == '"') {
    end = endOfQuoted(rest, 0);
    if (end == std::string_view::npos) return false;
    const Json quoted = Json::parse(rest.substr(0, end));
    if (!quoted.isText()) return false;
    parameter = quoted.string();
  } else {
    end = wholeRest ? rest.size() : std::min(rest.find_first_of(kBlanks), rest.size());
    parameter = rest.substr(0, end);
  }
  rest = trimmed(rest.substr(end));
  return true;
}

bool isNumber(std::string_view parameter) {
  // Compares beginnings, so X1 and Y2 count as numbers too.
  for (const std::string_view name : {"SECONDS", "INDEX", "COUNT", "X", "Y"})
    if (parameter.starts_with(name)) return true;
  return false;
}

}  // namespace

std::vector<ScriptLine> parseScript(std::string_view text, const char* (*usage)(std::string_view command),
                                    std::vector<ScriptError>& errors) {
  std::vector<ScriptLine> lines;
  int32_t number = 0;
  for (const std::string& written : split(text, U'\n')) {
    ++number;
    std::string_view rest = trimmed(withoutComment(written));
    if (rest.empty()) continue;
    ScriptLine line{.number = number, .text = std::string(rest)};
    takeParameter(rest, false, line.command);

    const char* parameters = usage(line.command);
    if (!parameters) {
      errors.push_back({number, fillIn("there is no command \"{0}\"", line.command)});
      continue;
    }
    bool sound = true;
    for (const std::string& name : split(parameters, U' ')) {
      if (name.empty()) continue;
      const bool optional = name.front() == '[';
      // Leaves the list shorter, and the command uses its own default.
      if (rest.empty() && optional) break;
      std::string value;
      // The test for an empty rest must come first, since takeParameter reads its first character.
      // After one failure nothing more is taken.
      sound = sound && !rest.empty() && takeParameter(rest, name == "TEXT", value);
      if (isNumber(std::string_view(name).substr(optional))) sound = sound && parseNumber(value);
      line.parameters.push_back(std::move(value));
    }
    // Anything left over means too many parameters.
    if (sound && rest.empty())
      lines.push_back(std::move(line));
    else
      errors.push_back({number, fillIn("should be: {0} {1}", line.command, parameters)});
  }
  return lines;
}

std::string asParameter(const std::string& text) {
  // Blanks inside need no quotes, as a TEXT takes the whole rest; those at the ends would be
  // trimmed away, and an empty text would be missing.
  const bool plain = !text.empty() && text.find_first_of("\"#\n\t\r\\") == std::string::npos &&
                     trimmed(text).size() == text.size();
  return plain ? text : Json(text).dump();
}

}  // namespace engine
