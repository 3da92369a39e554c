/*
 * Brings a bundle from the kept files or from the network, and has every byte checked on another
 * thread before the fetch is done. The constructor starts with whichever applies; after that
 * done() moves the fetch along, from transfer to opening to check. A kept file that fails the
 * check is downloaded anew, while an arrived one that fails ends the fetch with an error. Arrivals
 * lie in a folder of their own and are renamed into place after the check.
 */
#include "engine/asset/bundle_cache.h"

#include <filesystem>

#include "engine/base/log.h"
#include "engine/engine.h"
#include "engine/store/files.h"
#include "engine/text/percent.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr int64_t kLargestBundle = int64_t{4} << 30;

std::string chosenFolder;
bool isReady = false;

fs::path arrivalFolder(const fs::path& folder) { return folder / "arriving"; }

// Made when it is first asked for, and cleared of what a killed program left half done.
const fs::path& folder() {
  // setFolder clears isReady, so the next call picks the place anew and empties its arrival
  // folder, along with anything still arriving there.
  static fs::path place;
  if (isReady) return place;
  place = chosenFolder.empty() ? program::dataFolder() + "bundles" : chosenFolder;
  std::error_code error;
  fs::remove_all(arrivalFolder(place), error);
  fs::create_directories(arrivalFolder(place), error);
  isReady = true;
  return place;
}

// Names come from a server. Without "." and "/" they stay in the folder and apart from the version.
std::string fileName(std::string_view name) { return percentEncoded(name, "_-"); }

fs::path keptFile(std::string_view name, int32_t version) {
  return folder() / (fileName(name) + "." + std::to_string(version));
}

// A number for each fetch keeps two fetches of the same bundle from writing to one file.
fs::path nextArrival() {
  static int32_t count = 0;
  return arrivalFolder(folder()) / std::to_string(++count);
}

void removeVersions(std::string_view name, const fs::path& butFor = {}) {
  std::error_code error;
  // The dot keeps "ui." from matching "ui2.3". With an empty butFor all versions go.
  const std::string start = fileName(name) + ".";
  for (const fs::directory_entry& entry : fs::directory_iterator(folder(), error))
    if (entry.path().filename().string().starts_with(start) && entry.path() != butFor)
      fs::remove(entry.path(), error);
}

}  // namespace

BundleFetch::BundleFetch(std::string_view name, int32_t version, const std::string& address)
    : name_(name), address_(address), file_(keptFile(name, version)), arriving_(nextArrival()) {
  bundle_ = Bundle::open(file_);
  bundle_ ? check(file_) : download();
}

BundleFetch::~BundleFetch() {
  // The transfer ends before the file it writes to is removed.
  transfer_.reset();
  std::error_code ignored;
  fs::remove(arriving_, ignored);
}

// However long it takes, as long as enough comes.
void BundleFetch::download() {
  transfer_ = web::get(address_, {.timeLimit = 0, .sizeLimit = kLargestBundle, .file = arriving_});
}

void BundleFetch::check(const std::string& file) {
  // The task holds a plain pointer, so bundle_ must stay in place until the check has ended.
  check_ = std::async(std::launch::async,
                      [bundle = bundle_.get(), file] { return bundle->isWhole() && files::flush(file); });
}

bool BundleFetch::done() {
  constexpr std::chrono::milliseconds kPatience{4};  // small bundles cost no frame
  if (transfer_ && transfer_->done()) openArrived();
  // get() leaves check_ invalid, which is what ends the fetch below, unless endCheck has started a
  // download.
  if (check_.valid() && check_.wait_for(kPatience) == std::future_status::ready) endCheck(check_.get());
  return !transfer_ && !check_.valid();
}

float BundleFetch::progress() const { return transfer_ ? transfer_->progress() : 1; }

std::unique_ptr<Bundle> BundleFetch::takeBundle() { return std::move(bundle_); }

void BundleFetch::openArrived() {
  hasArrived_ = true;
  error_ = transfer_->error();
  hadNoRoom_ = transfer_->hadNoRoom();
  transfer_.reset();
  if (failed()) return;
  // Also sets error_, which stays empty when the bundle opens.
  bundle_ = Bundle::open(arriving_, 0, &error_);
  if (bundle_) check(arriving_);
}

void BundleFetch::endCheck(bool isWhole) {
  // A kept bundle was checked, not an arrived one. Since openArrived sets the flag, a second
  // failure can't start another download.
  if (!hasArrived_) {
    if (isWhole) return;
    log::warn("The kept bundle \"{0}\" is damaged, and is fetched again", name_);
    bundle_.reset();
    return download();
  }
  std::error_code error;
  // The open bundle goes on reading its mapping under the new name. Older versions are removed
  // only once this one is in place.
  if (isWhole) fs::rename(arriving_, file_, error);
  if (isWhole && !error) return removeVersions(name_, file_);
  error_ = isWhole ? "The bundle can't be stored" : "The bundle is damaged";
  bundle_.reset();
}

namespace bundleCache {

BundleFetchPtr fetch(std::string_view name, int32_t version, const std::string& address) {
  return std::make_shared<BundleFetch>(name, version, address);
}

void clear(std::string_view name) { removeVersions(name); }

void clearAll() {
  std::error_code error;
  // Subfolders are passed over, so the arrival folder stays.
  for (const fs::directory_entry& entry : fs::directory_iterator(folder(), error))
    if (entry.is_regular_file(error)) fs::remove(entry.path(), error);
}

void setFolder(const std::string& folder) {
  chosenFolder = folder;
  isReady = false;
}

}  // namespace bundleCache
}  // namespace engine
