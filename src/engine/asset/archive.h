#pragma once
// What lies uncompressed inside a zip archive and can be read there in place.

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct ArchivedFile {
  std::string name;     // with its folders
  uint64_t offset = 0;  // of its bytes, from the start of the archive
  uint64_t size = 0;
};

std::vector<ArchivedFile> storedFiles(const std::string& archive);  // none when it is no archive

}  // namespace engine
