/*
 * Parses the content forms of handlers, colours and fixed rows of numbers. Malformed colours and
 * rows are turned away with a false result, while each handler is left to the reader.
 */
#include "engine/object/value.h"

namespace engine {

void readHandlers(const Json& json, Event<>& to, ContentReader& reader) {
  to.clear();
  if (json.isArray())
    for (const Json& binding : json.items()) to.add(reader.handler(binding));
  else if (!json.isNull())
    to.add(reader.handler(json));
}

bool readColor(const Json& json, Color& to) {
  const std::string& text = json.string();
  if (text.size() != 7 && text.size() != 9) return false;
  if (text[0] != '#') return false;
  // Alpha starts at 1, so "#FF8800" runs three rounds and stays opaque; its second pair, 88, is 8
  // * 16 + 8 = 136 and gives 136 / 255, about 0.53.
  float channels[4] = {0, 0, 0, 1};
  for (size_t i = 0; i < (text.size() - 1) / 2; ++i) {
    int32_t byte = 0;
    for (const char c : {text[1 + 2 * i], text[2 + 2 * i]}) {
      const int32_t digit = c >= '0' && c <= '9'   ? c - '0'
                            : c >= 'a' && c <= 'f' ? c - 'a' + 10
                            : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                                   : -1;
      if (digit < 0) return false;
      byte = byte * 16 + digit;
    }
    channels[i] = static_cast<float>(byte) / 255.0f;
  }
  to = {channels[0], channels[1], channels[2], channels[3]};
  return true;
}

bool readNumbers(const Json& json, float* to, size_t count) {
  // The count must match exactly, since `to` has room for just that many floats.
  if (!json.isArray() || json.size() != count) return false;
  for (const Json& item : json.items()) {
    if (!item.isNumber()) return false;
    *to++ = static_cast<float>(item.number());
  }
  return true;
}

}  // namespace engine
