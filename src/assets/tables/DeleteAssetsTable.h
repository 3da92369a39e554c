#pragma once
// DeleteAssetsTable: paths of assets by the kind of their removal. A tool's table; the game loads none.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"

namespace sheets {

struct DeletedAsset {
  struct Param {
    int32_t Type = 0;
    std::string Path;
    FIELDS(Type, Path)
  };
};

}  // namespace sheets

struct DeleteAssetsTable {
  KEYED_SHEET(Info, Infos, int32_t, sheets::DeletedAsset)
  FIELDS(Infos)
};
