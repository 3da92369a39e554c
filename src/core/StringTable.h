#pragma once
// StringTable: every visible text of the game, one row a text with a column for each language. Screens ask
// FLocalizeString, which holds the column of the chosen language.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"

namespace sheets {

struct String {
  struct Param {
    int32_t ID = 0;
    std::string Text_KOR;
    std::string Text_JPN;
    std::string Text_ENG;
    std::string Text_CHS;
    std::string Text_CHT;
    std::string Text_ESP;
    FIELDS(ID, Text_KOR, Text_JPN, Text_ENG, Text_CHS, Text_CHT, Text_ESP)
  };
};

}  // namespace sheets

struct StringTable {
  SHEET(String, Strings)
  FIELDS(Strings)
};
