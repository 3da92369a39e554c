/*
 * Builds the format strings for coloured console lines out of a colour word, a weight and a size.
 */
#include "core/Log.h"

namespace {

std::string_view wordOf(Log::ColorType color) {
  using enum Log::ColorType;
  switch (color) {
    case Yellow: return "yellow";
    case Aqua: return "aqua";
    case Green: return "green";
    case Lightblue: return "lightblue";
    case Navy: return "navy";
    case Blue: return "blue";
    case Gray: return "grey";
    case Orange: return "orange";
    case Red: return "red";
    default: return "black";
  }
}

}  // namespace

std::string Log::GetStringFormat(ColorType p_Color, bool p_Bold, int32_t p_Size) {
  // The inner {0} is itself an argument, so it stands in the result as the message's place.
  return fillIn("<size={2}><color={0}>{1}</color></size>", wordOf(p_Color), p_Bold ? "<b>{0}</b>" : "{0}",
                p_Size);
}
