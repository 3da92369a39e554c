/*
 * Splits the comma-separated arguments of a row into keys or numbers, and brings names and paths
 * into the form that loading needs.
 */
#include "lobby/scenario/ScenarioParam.h"

#include "core/util/texts.h"

namespace story {

std::vector<std::string> KeysIn(const std::string& list) {
  std::vector<std::string> keys = split(list, U',');
  std::erase(keys, "");
  return keys;
}

// One part that is no number empties the whole list, so a caller checks the size before it
// indexes.
std::vector<float> NumbersIn(const std::string& list) {
  std::vector<float> numbers;
  for (const std::string& part : split(list, U',')) {
    const auto number = Utility::SafeParse(part);
    if (!number) return {};
    numbers.push_back(*number);
  }
  return numbers;
}

std::string WithoutSpaces(std::string text) {
  std::erase(text, ' ');
  return text;
}

std::string BundleOf(const std::string& path) { return lowerCase(path.substr(0, path.find('/'))); }

}  // namespace story
