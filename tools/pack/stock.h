#pragma once
// Stock: what earlier packings made of the same sources. Drawing, playing and shaping take nearly all of the
// time and read nothing but their sources, while the game's classes, which the other checks go by, change at
// every build.

#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// Checksums of the code that things depend on, by what it makes; written by the build, see code_stamps.cmake.
struct CodeStamp {
  std::string_view name;
  std::string_view sum;
};
extern const CodeStamp kCodeStamps[];  // the last one has no name

std::string checksum(std::string_view text);  // that no two texts share, as a name for a file

struct Made {
  std::string kind;
  std::string name;
  std::string bytes;
};

class Stock {
 public:
  explicit Stock(std::string folder) : folder_(std::move(folder)) {}

  // `maker` names the code that makes it, as kCodeStamps does, and `sources` holds all that it reads. Nothing
  // made is not kept, so that its problems are told each time. May be called from several threads.
  std::vector<Made> get(std::string_view maker, const std::string& sources,
                        const std::function<std::vector<Made>()>& make);
  void tidy() const;  // removes what nobody has asked for in a week

 private:
  std::string folder_;
  std::mutex mutex_;
  std::set<std::string> asked_;
};

// The text of a drawing with those of all pictures that it shows.
std::string withNeighbours(std::string text, std::string path);

}  // namespace pack
