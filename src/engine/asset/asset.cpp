/*
 * Frees assets made at run time and keeps the table through which the word for a kind leads to its
 * open function.
 */
#include "engine/asset/asset.h"

#include <map>

namespace engine {

void destroy(Asset* asset) {
  if (asset && asset->isOwned()) delete asset;
}

namespace assetKinds {

static auto& table() {
  // Made at first use, because registrations run during static initialisation, in no fixed order
  // between source files.
  static std::map<std::string, Open, std::less<>> kinds;
  return kinds;
}

bool add(std::string_view kind, Open open) { return table().emplace(kind, open).second; }

Open find(std::string_view kind) {
  const auto found = table().find(kind);
  return found == table().end() ? nullptr : found->second;
}

}  // namespace assetKinds
}  // namespace engine
