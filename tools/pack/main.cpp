// pack CONTENT OUTPUT [STOCK]: turns the folder CONTENT into bundles in the folder OUTPUT. Several outputs
// may share a STOCK of what is slow to make.

#include <cstdio>

#include "packer.h"

int main(int argc, char** argv) {
  if (argc != 3 && argc != 4) {
    std::fprintf(stderr, "usage: pack CONTENT OUTPUT [STOCK]\n");
    return 2;
  }
  const pack::Outcome outcome = pack::pack({.content = argv[1],
                                            .output = argv[2],
                                            .stock = argc > 3 ? argv[3] : "",
                                            .screens = pack::allScreens()});
  for (const pack::Problem& problem : outcome.problems) std::fprintf(stderr, "%s\n", problem.text().c_str());
  for (const std::string& bundle : outcome.written) std::printf("packed %s\n", bundle.c_str());
  return outcome.problems.empty() ? 0 : 1;
}
