#pragma once
// How assets are found by name: by the last segment of a path, without regard to letter case, with or without
// extension. A whole name goes before one that only fits without its extension. Bundles and the packer share
// it, so that both find the same.

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

std::string_view withoutExtension(std::string_view name);

class AssetNames {
 public:
  void add(std::string_view kind, std::string_view name);                          // they count from 0
  std::optional<size_t> find(std::string_view path, std::string_view kind) const;  // of any kind when empty
  // The asset of that kind that can't be told from one of this name.
  std::optional<size_t> twin(std::string_view kind, std::string_view name) const;

 private:
  using Places = std::unordered_map<std::string, std::vector<size_t>>;
  std::optional<size_t> find(const Places& places, std::string_view name, std::string_view kind) const;
  std::vector<std::string> kinds_;
  Places byName_;
  Places byStem_;
};

}  // namespace engine
