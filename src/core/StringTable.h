#pragma once
// StringTable: every text of the game by its number, with a column for each language. Whoever shows texts
// asks FLocalizeString, which holds the column of the chosen language.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"
#include "core/languages.h"

namespace sheets {

struct String {
  struct Param {
    int32_t ID = 0;
#define TEXT(language, ...) std::string Text_##language;  // Text_KOR and so on
#define TEXT_FIELD(language, ...) , Text_##language
    LANGUAGES(TEXT)
    FIELDS(ID LANGUAGES(TEXT_FIELD))
#undef TEXT
#undef TEXT_FIELD
  };
};

}  // namespace sheets

struct StringTable {
  SHEET(String, Strings)
  FIELDS(Strings)
};
