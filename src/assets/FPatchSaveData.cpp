/*
 * Moves the list of packages between the server's JSON, memory and the settings store. In the
 * store a version, a count and numbered keys for the packages make up the list, and the count
 * decides how many of those keys are read or erased.
 */
#include "assets/FPatchSaveData.h"

#include <limits>
#include <set>

#include "engine/store/settings.h"

namespace {

using Key = FPatchSaveData::PATCHSAVETYPE;

std::string_view keyOf(Key key) { return enumMember(key); }
// Place 3 of PACKAGE_NAME is stored under "PACKAGE_NAME3".
std::string keyOf(Key key, int32_t index) { return fillIn("{0}{1}", enumMember(key), index); }

// A download that broke off leaves some of them without a name.
int32_t storedCount() {
  constexpr int32_t kMost = 10000;  // a damaged number must not fill the memory
  return std::clamp(settings::getInt(keyOf(Key::PACKAGECOUNT)), 0, kMost);
}

}  // namespace

void FPatchSaveData::ParseJson(const Json& json) {
  if (!json.has("packages") || !json.has("version")) return;
  // Filled aside, so that a refusal halfway leaves the members as they were.
  std::vector<PackageSaveData> packages;
  std::set<std::string> names;
  int64_t free = std::numeric_limits<int64_t>::max();  // of all sizes together
  for (const Json& item : json["packages"].items()) {
    const PackageSaveData& package =
        packages.emplace_back(item["name"].text(), item["version"].int32(), item["size"].int64());
    // Names that differ in case alone count as the same. Sizes are compared with what is left of
    // the range, because adding them up first could overflow.
    if (!names.insert(lowerCase(package.mName)).second || package.mSize < 0 || package.mSize > free)
      return log::warn("The server's list of packages is refused for \"{0}\"", package.mName);
    free -= package.mSize;
  }
  mPatchVerstion = json["version"]["version"].text();
  std::move(packages.begin(), packages.end(), std::back_inserter(mPackageList));
}

bool FPatchSaveData::IsPatchData() { return settings::has(keyOf(Key::PATCHVERSION)); }

void FPatchSaveData::LoadPatchData() {
  mPatchVerstion = settings::getText(keyOf(Key::PATCHVERSION));
  const int32_t count = storedCount();
  for (int32_t i = 0; i < count; ++i)
    mPackageList.push_back(
        {settings::getText(keyOf(Key::PACKAGE_NAME, i)), settings::getInt(keyOf(Key::PACKAGE_VERSION, i))});
}

void FPatchSaveData::SavePatchData() const {
  settings::setText(keyOf(Key::PATCHVERSION), mPatchVerstion);
  // The count goes in before the packages, so an interrupted save can leave places without a name
  // but none beyond the count.
  SavePackageCount(static_cast<int32_t>(mPackageList.size()));
  for (size_t i = 0; i < mPackageList.size(); ++i)
    SavePackage(static_cast<int32_t>(i), mPackageList[i].mName, mPackageList[i].mVersion);
}

void FPatchSaveData::SavePackageCount(int32_t count) { settings::setInt(keyOf(Key::PACKAGECOUNT), count); }

void FPatchSaveData::SavePackage(int32_t index, std::string_view name, int32_t version) {
  settings::setText(keyOf(Key::PACKAGE_NAME, index), name);
  settings::setInt(keyOf(Key::PACKAGE_VERSION, index), version);
}

void FPatchSaveData::DeletePatchData() {
  // The version goes first, as IsPatchData() goes by it alone.
  settings::erase(keyOf(Key::PATCHVERSION));
  // Read before its key is erased, or the loop would find no packages to erase.
  const int32_t count = storedCount();
  settings::erase(keyOf(Key::PACKAGECOUNT));
  for (int32_t i = 0; i < count; ++i) {
    settings::erase(keyOf(Key::PACKAGE_NAME, i));
    settings::erase(keyOf(Key::PACKAGE_VERSION, i));
  }
}
