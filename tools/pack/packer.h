#pragma once
// Turns the folder content/ into bundles, one file for each of its folders.
//
// Nothing is written when anything is wrong, and nothing is touched whose bytes stay the same. A file
// ".packed" in the output folder remembers what went in, so that an unchanged tree costs a look at the files'
// dates.

#include <string>
#include <vector>

#include "problems.h"

namespace engine {
class ClassInfo;
}

namespace pack {

struct Job {
  std::string content;
  std::string output;
  std::string stock;  // folder of what is kept from earlier packings; empty: one in the output
  std::vector<std::string> fonts = {"/usr/share/fonts", "/usr/local/share/fonts"};
  std::vector<const engine::ClassInfo*> screens;  // that need a template; see allScreens()
};

struct Outcome {
  Problems problems;                 // by file and line
  std::vector<std::string> written;  // names of the bundles that changed
};

Outcome pack(const Job& job);
std::vector<const engine::ClassInfo*> allScreens();  // those of this program: their classes are called UI...

}  // namespace pack
