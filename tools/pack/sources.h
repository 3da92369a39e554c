#pragma once
// Reads the folder content/: which file becomes which asset. content/README.md tells people the same.

#include <string>
#include <vector>

#include "library.h"
#include "stock.h"

namespace pack {

struct Folders {
  std::string content;
  std::vector<std::string> fonts;  // where installed fonts lie
  Stock& stock;
};

// Every file that goes into a bundle or an atlas, in a fixed order.
std::vector<std::string> contentFiles(const std::string& content);

// Fills the library; `used` gets the files outside of content/ that were taken from.
void readSources(const Folders& folders, Library& library, Problems& problems,
                 std::vector<std::string>& used);

// A JSON file; null, with a problem told, when it is none.
engine::Json readJson(const std::string& path, const std::string& shownAs, Problems& problems);
std::string readFile(const std::string& path);

}  // namespace pack
