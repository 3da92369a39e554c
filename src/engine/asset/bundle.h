#pragma once
// Bundle: one file that holds many assets, found by kind and name without regard to letter case, with or
// without extension. The file is mapped, not read: opening costs the same whatever its size.
//
// File: the 8 bytes "GBUNDLE1", then little-endian 64-bit: the size of the whole file, the place and size of
// the index, and a 32-bit checksum of the index and one of everything between this head and the index; the
// index is JSON and ends the file. Entries start at multiples of 16 and are stored plain or deflated.
//
// A bundle's file is replaced by renaming another one over it, never written in place: open bundles go on
// reading the old one.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"

namespace engine {

class ContentSource;

// What the packer writes and what a bundle lists.
struct BundleEntry {
  std::string kind;
  std::string name;       // with its extension, without its folder
  uint64_t offset = 0;    // from the start of the bundle
  uint64_t size = 0;      // as stored
  uint64_t fullSize = 0;  // unpacked; equal to size when stored plain
};

class Bundle : public Object {
 public:
  // Null when there is no whole, sound bundle; `error` says why. `offset` is its place inside a larger file.
  static std::unique_ptr<Bundle> open(const std::string& file, uint64_t offset = 0,
                                      std::string* error = nullptr);
  static std::unique_ptr<Bundle> openBytes(std::string bytes, std::string* error = nullptr);
  ~Bundle() override;

  // Also checks every stored byte, as is due once after a download.
  bool isWhole() const;

  // `path` may have folders; only its last segment counts. An empty kind takes the first asset of that name.
  Asset* load(std::string_view path, std::string_view kind = {});
  std::vector<Asset*> loadAll(std::string_view kind = {});
  const std::vector<BundleEntry>& entries() const;
  void releaseMemory();

 private:
  struct Contents;
  explicit Bundle(std::unique_ptr<Contents> contents);
  std::unique_ptr<Contents> contents_;
};

// Writes a bundle; equal bytes are stored once, and deflated only where that saves something.
class BundleWriter {
 public:
  void add(std::string kind, std::string name, std::string bytes, bool deflate);
  // Leaves a file alone that is the same already. False when it can't be written; then it is as it was.
  bool write(const std::string& file, bool* changed = nullptr) const;
  std::string bytes() const;

 private:
  struct Item {
    BundleEntry entry;
    std::string bytes;
  };
  std::vector<Item> items_;
};

}  // namespace engine
