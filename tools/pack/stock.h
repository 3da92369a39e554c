#pragma once
// Stock: what earlier packings made of the same sources. Drawing, playing and shaping take nearly all of the
// time and read nothing but their sources, while the game's classes, which the other checks go by, change at
// every build.

#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace pack {

struct Made {
  std::string kind;
  std::string name;
  std::string bytes;
};

class Stock {
 public:
  explicit Stock(std::string folder) : folder_(std::move(folder)) {}

  // `sources` holds all that `make` reads. Nothing made is not kept, so that its problems are told each time.
  // May be called from several threads.
  std::vector<Made> get(const std::string& sources, const std::function<std::vector<Made>()>& make);
  void tidy() const;  // removes what nobody has asked for

 private:
  std::string folder_;
  std::mutex mutex_;
  std::set<std::string> asked_;
};

// The text of a drawing with those of all pictures that it shows.
std::string withNeighbours(const std::string& text, const std::string& path);

}  // namespace pack
