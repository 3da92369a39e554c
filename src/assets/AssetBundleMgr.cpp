/*
 * Gathers bundles from the package, from archives beside it and from the patch server into one set
 * of open ones. A local load tries the plain file first and then the index that ScanArchives()
 * builds, so PreLoad() has to finish before an archive can stand in, and
 * FindLocalBundlesAndClearCache() has to fill the list of names that local loads go by. Downloads
 * use the bundle cache, but "system" is fetched as bytes, unscrambled and kept in a file of its
 * own. Local loads and downloads share LoadStatus, Error and mWebReq_, so one has to end before
 * the next begins.
 */
#include "assets/AssetBundleMgr.h"

#include <filesystem>
#include <fstream>

#include "assets/vaskEncrypt.h"
#include "core/AppMgr.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/store/files.h"

REGISTER_CLASS(AssetBundleMgr)

namespace fs = std::filesystem;

namespace {

constexpr int64_t kLargestSystem = int64_t{1} << 30;  // bytes; it is held in memory as a whole

std::string keptSystem() { return program::dataFolder() + "system"; }

// From its stored form; null unless every byte is as it was packed.
std::unique_ptr<Bundle> openSystem(std::string bytes) {
  std::unique_ptr<Bundle> bundle = Bundle::openBytes(vaskEncrypt::GetDecryptBytes(std::move(bytes)));
  return bundle && bundle->isWhole() ? std::move(bundle) : nullptr;
}

// Where a store lays the archives of a package: beside its data. Empty on devices without such a place.
std::string archiveFolder() {
  // The part before "/Android/" is the root of the storage: "/sdcard/Android/data/x/files/" has it
  // at 7, which leaves "/sdcard" and gives "/sdcard/Android/obb/" with the application's id behind
  // it.
  const std::string folder = program::dataFolder();
  const size_t place = folder.find("/Android/");
  if (place == std::string::npos) return {};
  return fillIn("{0}/Android/obb/{1}", folder.substr(0, place), device::kApplicationId);
}

}  // namespace

float AssetBundleMgr::GetProgress() const {
  // Both members are emptied as soon as their transfer ends, so a bundle that is opened straight
  // from a file shows 0 here.
  if (fetch_) return fetch_->progress();
  return mWebReq_ ? mWebReq_->progress() : 0;
}

// --- From the package

void AssetBundleMgr::PreLoad(Callback<void()> callback) {
  // The flag is set before the scan starts, so a later call starts no second scan and calls back
  // at once.
  if (std::exchange(bPreLoad_, true)) return callback();
  start(ScanArchives(archiveFolder(), std::move(callback)));
}

Routine AssetBundleMgr::ScanArchives(std::string folder, Callback<void()> callback) {
  std::vector<std::string> archives;
  std::error_code none;
  // With an error code, a folder that is missing or has no name gives an empty loop instead of an
  // exception.
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, none))
    if (entry.path().string().find(".obb") != std::string::npos) archives.push_back(entry.path());
  // The order of a directory is unspecified. Sorted, the same archive wins each time when two hold
  // a file of the same name, since try_emplace keeps the first.
  std::sort(archives.begin(), archives.end());
  for (const std::string& archive : archives) {
    // The key is the name without its folders: "assets/bundles/ui" becomes "ui". Without a slash,
    // rfind gives npos, and npos + 1 is 0, so the name stays whole.
    for (const ArchivedFile& file : storedFiles(archive))
      assetBundleInfos_.try_emplace(file.name.substr(file.name.rfind('/') + 1),
                                    ObbData{archive, file.offset, file.size});
    co_await nextFrame();
  }
  co_await nextFrame();
  callback();
}

void AssetBundleMgr::FindLocalBundlesAndClearCache() {
  const AppMgr* app = AppMgr::Instance();
  if (!app->configData) return;
  // Names are appended, and Release() empties the list; a second call in between would count them
  // twice. "system" has nothing in the bundle cache to clear, as KeepSystem() writes it to a file
  // instead.
  for (const std::string& name : app->configData->m_localAssetBundleName) {
    mListLocalBundleName_.push_back(name);
    if (name != "system") bundleCache::clear(name);
  }
}

Routine AssetBundleMgr::LoadLocalAssetBundleFromFileAsync(std::vector<std::string> names) {
  LoadStatus = eLoadStatus::Local;
  Error = false;
  for (const std::string& name : names) {
    const auto& known = mListLocalBundleName_;
    // A name that the list doesn't hold is passed over without setting Error.
    if (std::find(known.begin(), known.end(), name) != known.end() && !IsLoadedAssetBundle(name))
      co_await LoadPackaged(name);
  }
}

Routine AssetBundleMgr::LoadAssetBundleFromFileAsync(Callback<void()> callback) {
  LoadStatus = eLoadStatus::Local;
  Error = false;
  // The loop runs over a copy, because the list can change while a load is awaited, and that would
  // invalidate the iterators.
  for (const std::string& name : std::vector<std::string>(mListLocalBundleName_)) {
    if (vaskEncrypt::IsSystem(name) || IsLoadedAssetBundle(name)) continue;
    callback();
    co_await LoadPackaged(name);
  }
}

Routine AssetBundleMgr::LoadPackaged(std::string name) {
  using enum Config::eResLoadType;
  const std::string address = AppMgr::Instance()->GetAssetBundleLocalPath(name, AssetBundle_Local);
  std::unique_ptr<Bundle> bundle;
  if (vaskEncrypt::IsSystem(name)) {
    mWebReq_ = web::get(address, {.sizeLimit = kLargestSystem});
    co_await finished(mWebReq_);
    bundle = openSystem(std::exchange(mWebReq_, nullptr)->takeBytes());
  } else {
    bundle = Bundle::open(address.substr(std::string_view("file://").size()));
    co_await nextFrame();  // so that the loading bar moves
  }
  if (!bundle) bundle = OpenArchived(name);
  // Even a null bundle is added under its name, so that IsLoaded() can reach its count and the
  // name isn't tried again. A missing "system" is left out, so that a download can still add it.
  if (bundle || !vaskEncrypt::IsSystem(name)) AddAssetBundle(name, std::move(bundle));
}

std::unique_ptr<Bundle> AssetBundleMgr::OpenArchived(const std::string& name) const {
  const auto found = assetBundleInfos_.find(name);
  if (found == assetBundleInfos_.end()) return nullptr;
  const ObbData& place = found->second;
  // Other bundles are opened in place, at their offset in the archive; "system" is first copied
  // out as a whole to be unscrambled.
  if (!vaskEncrypt::IsSystem(name)) return Bundle::open(place.FilePath, place.FileOffset);
  std::string bytes(place.FileLength, '\0');
  std::ifstream archive(place.FilePath, std::ios::binary);
  archive.seekg(static_cast<std::streamoff>(place.FileOffset));
  archive.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  return openSystem(std::move(bytes));
}

// --- From the patch server

Routine AssetBundleMgr::DownloadAssetBundle(std::string name, int32_t version, bool bisTemp, int64_t size) {
  using enum Config::eResLoadType;
  LoadStatus = eLoadStatus::Download;
  Error = HadNoRoom = false;
  FileName = name;
  const std::string address = AppMgr::Instance()->GetAssetBundlePath(name, AssetBundle_Server);
  std::string problem;
  std::unique_ptr<Bundle> bundle;
  if (!vaskEncrypt::IsSystem(name)) {
    fetch_ = bundleCache::fetch(name, version, address);
    co_await finished(fetch_);
    // Taken out of the member first, so that GetProgress() no longer reports a transfer that has
    // ended.
    const BundleFetchPtr fetched = std::exchange(fetch_, nullptr);
    bundle = fetched->takeBundle();
    problem = fetched->error();
    HadNoRoom = fetched->hadNoRoom();
  } else {
    // When the server has a new "system", the kept file isn't even read. Otherwise it spares the
    // transfer, and if it doesn't open as a whole bundle, the download goes ahead all the same.
    if (!IsUpdateSystemBundle()) bundle = openSystem(files::read(keptSystem()).value_or(""));
    if (!bundle) {
      // A listed size of 5000000 is the limit itself; 0, or a size above 1073741824, gives that
      // constant.
      const int64_t largest = size > 0 ? std::min(size, kLargestSystem) : kLargestSystem;
      mWebReq_ = web::get(address, {.timeLimit = 0, .sizeLimit = largest});
      co_await finished(mWebReq_);
      bundle = KeepSystem(*std::exchange(mWebReq_, nullptr), problem);
    }
  }
  Error = !bundle;
  if (Error) {
    log::warn("The bundle \"{0}\" can't be had: {1}", name, problem);
    co_await nextFrame();
  }
  FileName.clear();
  if (Error) co_return;
  // AddAssetBundle() leaves an open bundle of the same name in place, so replacing one takes
  // bisTemp and then TempAssetBundleCopy().
  bisTemp ? AddTempAssetBundle(name, std::move(bundle)) : AddAssetBundle(name, std::move(bundle));
}

// An answer only takes the place of the last good file when it is a sound bundle itself.
std::unique_ptr<Bundle> AssetBundleMgr::KeepSystem(const WebRequest& answer, std::string& problem) {
  problem = answer.error();
  if (answer.failed()) return nullptr;
  std::unique_ptr<Bundle> bundle = openSystem(answer.bytes());
  // The text is set before the write is tried; the caller reads it only when no bundle comes back.
  problem = bundle ? "it can't be stored" : "it is no sound bundle";
  // Nothing is written unless the answer opened as a bundle. The bytes are stored as they came,
  // still scrambled, because openSystem() unscrambles them again at the next start.
  HadNoRoom = bundle && !files::write(keptSystem(), answer.bytes());
  return HadNoRoom ? nullptr : std::move(bundle);
}

void AssetBundleMgr::TempAssetBundleCopy() {
  for (auto& [name, bundle] : std::exchange(mDicTempAssetBundle_, {})) {
    // The old one has to go first, or AddAssetBundle() would find the name taken and drop the new
    // bundle.
    RemoveAssetBundle(name);
    AddAssetBundle(name, std::move(bundle));
  }
}

// --- The open bundles

void AssetBundleMgr::AddAssetBundle(const std::string& name, std::unique_ptr<Bundle> bundle) {
  if (mDicAssetBundle_.insert(name).second) assets::open(name, std::move(bundle));
}

void AssetBundleMgr::AddTempAssetBundle(const std::string& name, std::unique_ptr<Bundle> bundle) {
  mDicTempAssetBundle_.try_emplace(name, std::move(bundle));
}

void AssetBundleMgr::RemoveAssetBundle(const std::string& name) {
  if (mDicAssetBundle_.erase(name)) assets::close(name);
}

void AssetBundleMgr::Release() {
  // Temporary bundles and the index of the archives stay, so a new start needs no second scan.
  assets::closeAll();
  mListLocalBundleName_.clear();
  mDicAssetBundle_.clear();
}

bool AssetBundleMgr::IsLoaded() const {
  // With 12 bundles in the configuration, 13 names have to be there.
  return static_cast<int32_t>(mDicAssetBundle_.size()) == AppMgr::Instance()->GetAssetBundleCount() + 1;
}

bool AssetBundleMgr::IsLoadedAssetBundles() const {
  return std::all_of(mDicAssetBundle_.begin(), mDicAssetBundle_.end(), assets::find);
}

// --- Their assets

Asset* AssetBundleMgr::GetObject(std::string_view bundleName, std::string_view assetName,
                                 std::string_view kind) const {
  Bundle* bundle = assets::find(bundleName);
  return bundle ? bundle->load(assetName, kind) : nullptr;
}

Atlas* AssetBundleMgr::GetObjectWithSubObject(std::string_view bundleName, std::string_view assetName) const {
  // The cast relies on the kind that is asked for here.
  return static_cast<Atlas*>(GetObject(bundleName, assetName, Atlas::kAssetKind));
}

std::vector<Asset*> AssetBundleMgr::GetAllObject(std::string_view bundleName) const {
  Bundle* bundle = assets::find(bundleName);
  return bundle ? bundle->loadAll() : std::vector<Asset*>();
}
