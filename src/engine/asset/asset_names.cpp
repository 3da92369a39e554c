/*
 * Finds the number of an asset by its name in lower case. Each added asset is entered under its
 * whole name and under its stem, and its number is also its place in kinds_, so all three
 * containers must be filled together.
 */
#include "engine/asset/asset_names.h"

#include "engine/text/text.h"

namespace engine {

std::string_view withoutExtension(std::string_view name) {
  const size_t dot = name.rfind('.');
  // A dot at the start is no extension: ".cfg" stays whole, while "a.b.png" becomes "a.b".
  return dot == std::string_view::npos || dot == 0 ? name : name.substr(0, dot);
}

void AssetNames::add(std::string_view kind, std::string_view name) {
  const std::string lower = lowerCase(name);
  byName_[lower].push_back(kinds_.size());
  byStem_[std::string(withoutExtension(lower))].push_back(kinds_.size());
  kinds_.emplace_back(kind);
}

std::optional<size_t> AssetNames::find(std::string_view path, std::string_view kind) const {
  // Without a slash rfind gives npos, and adding 1 wraps it to 0, which keeps the whole path.
  const std::string name = lowerCase(path.substr(path.rfind('/') + 1));
  // "ui/Hero.png" is tried as the name hero.png, the stem hero.png, the name hero and the stem
  // hero, in this order.
  for (const std::string_view key : {std::string_view(name), withoutExtension(name)})
    for (const Places* places : {&byName_, &byStem_})
      if (const auto found = find(*places, key, kind)) return found;
  return std::nullopt;
}

std::optional<size_t> AssetNames::twin(std::string_view kind, std::string_view name) const {
  return find(byStem_, withoutExtension(lowerCase(name)), kind);
}

std::optional<size_t> AssetNames::find(const Places& places, std::string_view name,
                                       std::string_view kind) const {
  const auto found = places.find(std::string(name));
  if (found == places.end()) return std::nullopt;
  for (const size_t i : found->second)
    if (kind.empty() || kinds_[i] == kind) return i;
  return std::nullopt;
}

}  // namespace engine
