#pragma once
// Log: coloured lines for a console that shows rich text. It is switched off: Show() writes nothing. The
// program's own diagnosis goes through engine/base/log.h.

#include <cstdint>
#include <string>

#include "core/prelude.h"

class Log {
 public:
  NESTED_ENUM(ColorType, int32_t, Black = 0, Yellow = 1, Aqua = 2, Green = 3, Lightblue = 4, Navy = 5,
              Blue = 6, Gray = 7, Orange = 8, Red = 9)

  static constexpr ColorType defaultColor = ColorType::Aqua;
  static constexpr bool defaultBold = false;
  static constexpr int32_t defaultSize = 12;

  template <class T>
  static void Show(const T& /*value*/, ColorType = defaultColor, bool /*bold*/ = defaultBold,
                   int32_t /*size*/ = defaultSize) {}
  template <class T>
  static void Show(const T& /*value*/, const Object* /*context*/, ColorType = defaultColor,
                   bool /*bold*/ = defaultBold, int32_t /*size*/ = defaultSize) {}

  // A format whose "{0}" takes the message.
  static std::string GetStringFormat(ColorType p_Color, bool p_Bold, int32_t p_Size);
};
