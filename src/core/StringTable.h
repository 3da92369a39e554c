#pragma once
// StringTable: every text of the game by its number, with a column for each language. Whoever shows texts
// asks FLocalizeString, which holds the column of the chosen language.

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
