/*
 * Keeps made things in files named by the checksum of the maker's code and its sources, so that a
 * change of either leads to another name. Stock::get reads such a file, or makes the things and
 * writes it; tidy later removes files left alone for a week, going by the names that get has
 * noted.
 */
#include "stock.h"

#include <openssl/sha.h>

#include <filesystem>

#include "engine/store/files.h"
#include "engine/text/format.h"
#include "svg.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

// Kind, name and size in a line each, then the bytes.
std::string stored(const std::vector<Made>& things) {
  std::string text;
  for (const Made& made : things)
    text += fillIn("{0}\n{1}\n{2}\n", made.kind, made.name, made.bytes.size()) + made.bytes;
  return text;
}

// Undoes stored. The bytes are cut by their size, not by a mark, so they may hold line breaks; the
// braces below make sure that kind is read before name.
std::vector<Made> restored(std::string_view text) {
  std::vector<Made> things;
  const auto line = [&text] {
    const std::string_view taken = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(taken.size() + 1, text.size()));
    return std::string(taken);
  };
  while (!text.empty()) {
    Made made{line(), line(), {}};
    made.bytes = text.substr(0, std::stoull(line()));
    text.remove_prefix(made.bytes.size());
    things.push_back(std::move(made));
  }
  return things;
}

void addNeighbours(const std::string& text, const fs::path& folder, std::set<fs::path>& seen,
                   std::string& all) {
  constexpr std::string_view kLink = "href=\"";
  for (size_t at = text.find(kLink); at != text.npos; at = text.find(kLink, at)) {
    at += kLink.size();
    const fs::path path = (folder / text.substr(at, text.find('"', at) - at)).lexically_normal();
    const std::optional<std::string> neighbour = files::read(path);
    // A link that leads to no readable file is passed over. Noting the path before going deeper
    // ends the search when pictures show each other.
    if (!neighbour || !seen.insert(path).second) continue;
    all += *neighbour;
    addNeighbours(*neighbour, path.parent_path(), seen, all);
  }
}

}  // namespace

std::string checksum(std::string_view text) {
  unsigned char sum[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), sum);
  std::string name;
  for (const unsigned char byte : sum) name += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return name;
}

std::vector<Made> Stock::get(std::string_view maker, const std::string& sources,
                             const std::function<std::vector<Made>()>& make) {
  // `maker` has to be one of the names in kCodeStamps, as this search has no other end.
  const CodeStamp* code = kCodeStamps;
  while (code->name != maker) ++code;
  const std::string name = checksum(std::string(code->sum) + sources);
  if (const std::optional<std::string> kept = files::read(folder_ + "/" + name)) {
    const std::lock_guard lock(mutex_);
    asked_.insert(name);
    return restored(*kept);
  }
  // Made without holding the lock, so threads can work side by side.
  std::vector<Made> things = make();
  const std::lock_guard lock(mutex_);
  // When two threads made the same thing, only the first to get here writes it.
  if (things.empty() || !asked_.insert(name).second) return things;
  std::error_code error;
  fs::create_directories(folder_, error);
  files::write(folder_ + "/" + name, stored(things));
  return things;
}

void Stock::tidy() const {
  constexpr std::chrono::hours kPatience{7 * 24};  // other builds may have other code
  const fs::file_time_type now = fs::file_time_type::clock::now();
  std::error_code error;
  // Comes before the search for old files, as reading a file in get leaves its time of writing
  // unchanged.
  for (const std::string& name : asked_) fs::last_write_time(folder_ + "/" + name, now, error);
  std::vector<fs::path> old;
  for (const fs::directory_entry& file : fs::directory_iterator(folder_, error))
    if (now - file.last_write_time(error) > kPatience) old.push_back(file.path());
  for (const fs::path& file : old) fs::remove(file, error);
}

std::string withNeighbours(std::string text, std::string path) {
  leadFromTop(text, path);
  std::string all = text;
  std::set<fs::path> seen;
  addNeighbours(text, fs::path(path).parent_path(), seen, all);
  return all;
}

}  // namespace pack
