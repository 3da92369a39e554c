/*
 * Writes an event to the log as one line, such as "Event clear stage=3 mode=hard", with numbers
 * turned into text.
 */
#include "core/platform/Analytics.h"

void Analytics::LogEvent(const std::string& name, const std::vector<Parameter>& parameters) {
  std::string line = "Event " + name;
  for (const Parameter& parameter : parameters) {
    const int64_t* number = std::get_if<int64_t>(&parameter.value);
    line += " " + parameter.name + "=" + (number ? std::to_string(*number) : std::get<1>(parameter.value));
  }
  log::info("{0}", line);
}
