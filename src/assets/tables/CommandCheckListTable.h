#pragma once
// CommandCheckListTable: what names and other texts of players must not contain.
//
// A text is refused when one of its parts between blanks holds one of the keywords, in the same letter case.
// An empty keyword would refuse every text.

#include <string>

#include "assets/tables/sheet.h"

namespace sheets {

struct Keyword {
  struct Param {
    std::string keyword;
    FIELDS(keyword)
  };
};

}  // namespace sheets

struct CommandCheckListTable {
  KEYED_SHEET(String, Keywords, std::string, sheets::Keyword)
  FIELDS(Keywords)
};
