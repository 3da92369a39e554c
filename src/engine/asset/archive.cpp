/*
 * Walks through a zip archive with minizip and lists the entries that are stored uncompressed,
 * with the place of their bytes in the archive. Compressed entries, folders and entries that would
 * reach past the end of the file are left out.
 */
#include "engine/asset/archive.h"

#include <unzip.h>

#include <filesystem>
#include <memory>

namespace engine {

std::vector<ArchivedFile> storedFiles(const std::string& archive) {
  std::vector<ArchivedFile> files;
  const std::unique_ptr<void, int (*)(void*)> zip(unzOpen64(archive.c_str()), unzClose);
  if (!zip) return files;
  const uint64_t end = std::filesystem::file_size(archive);
  for (int state = unzGoToFirstFile(zip.get()); state == UNZ_OK; state = unzGoToNextFile(zip.get())) {
    unz_file_info64 info;
    if (unzGetCurrentFileInfo64(zip.get(), &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) break;
    // The first call gave the length of the name; the second one fills a buffer of that size.
    ArchivedFile file{std::string(info.size_filename, '\0'), 0, info.uncompressed_size};
    unzGetCurrentFileInfo64(zip.get(), &info, file.name.data(), info.size_filename, nullptr, 0, nullptr, 0);
    const bool isStored = info.compression_method == 0 && !file.name.ends_with('/');
    if (!isStored || unzOpenCurrentFile(zip.get()) != UNZ_OK) continue;
    // The position can only be asked for while the entry is open.
    file.offset = unzGetCurrentFileZStreamPos64(zip.get());
    unzCloseCurrentFile(zip.get());
    // Subtracting avoids the sum of offset and size, which could overflow and seem to fit.
    if (file.offset <= end && file.size <= end - file.offset) files.push_back(std::move(file));
  }
  return files;
}

}  // namespace engine
