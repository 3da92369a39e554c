/*
 * Reads files whole and replaces them in one step. write() fills a neighbour file, has flush()
 * bring it to the disk, and only then renames it over the old one.
 */
#include "engine/store/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"

namespace engine::files {

std::optional<std::string> read(const std::string& file) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) return std::nullopt;
  std::ifstream in(file, std::ios::binary);
  std::string bytes;
  // One byte more than the file should have finds its end at once; those of the system have no size.
  for (size_t room = std::filesystem::file_size(file, error) + 1; in.good(); room = bytes.size() + 4096) {
    const size_t size = bytes.size();
    // A 10-byte file gets room for 11, so the first read already meets the end. One that reports
    // size 0 gets 1 byte, then 4097 more.
    bytes.resize(size + room);
    in.read(bytes.data() + size, static_cast<std::streamsize>(room));
    bytes.resize(size + static_cast<size_t>(in.gcount()));
  }
  // Meeting the end sets eof and fail but not bad, so it counts as success; an empty file gives an
  // empty string, not none.
  if (in.bad() || !in.is_open()) return std::nullopt;
  return bytes;
}

bool write(const std::string& file, std::string_view bytes, Readers readers) {
  using std::filesystem::perms;
  const std::string beside = file + ".new";
  std::error_code error;
  std::ofstream out(beside, std::ios::binary);
  if (readers == Readers::Owner)  // before anything is in it
    std::filesystem::permissions(beside, perms::owner_read | perms::owner_write, error);
  if (!error) out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  // Closing writes out what is still buffered and can fail too, so `out` is tested only
  // afterwards.
  out.close();
  if (!error && out && flush(beside)) {
    std::filesystem::rename(beside, file, error);
    if (!error) return true;
  }
  log::error("{0} can't be written", file);
  std::filesystem::remove(beside, error);
  return false;
}

bool flush(const std::string& file) {
  const int descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return false;
  const bool good = fsync(descriptor) == 0;
  ::close(descriptor);
  return good;
}

}  // namespace engine::files
