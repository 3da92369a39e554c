#pragma once
// What hostile peers send: sound bytes with a few changes. The same ones in every run.

#include <cstdint>
#include <random>
#include <vector>

class Mutator {
 public:
  using Bytes = std::vector<uint8_t>;

  Bytes operator()(Bytes bytes);
  const Bytes& oneOf(const std::vector<Bytes>& all) { return all[below(all.size())]; }

 private:
  size_t below(size_t end) { return random_() % end; }
  std::mt19937 random_{7};
};

extern size_t largestAllocation;  // since the test set it to 0; stays 0 without the sanitizer
