// What is new on the patch server is fetched, after the player agreed to its size; then everything is opened.

#include <cmath>

#include "assets/AssetBundleMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/vaskEncrypt.h"
#include "core/AppMgr.h"
#include "engine/web/web.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "state/analytics.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

using Package = FPatchSaveData::PackageSaveData;

// The result points into the list of `data` and holds only as long as that list isn't changed;
// null means there is no package of that name.
static const Package* findPackage(const FPatchSaveData& data, const std::string& name) {
  for (const Package& package : data.mPackageList)
    if (package.mName == name) return &package;
  return nullptr;
}

static bool isNew(const Package& package, const FPatchSaveData& known) {
  const Package* old = findPackage(known, package.mName);
  // Any difference counts, not just a higher number: with version 7 here, a server that lists 5
  // makes the package new again.
  return !old || old->mVersion != package.mVersion;
}

std::string TitleUIManager::GetPatchRootPath() const {
  const AppMgr* app = AppMgr::Instance();
  return app->config().GetPatchServerAddr(false) + app->PatchFolder + "/aos/patch.json?cache=no";
}

// --- What is new

Routine TitleUIManager::Update_Patch() {
  // First the bundles already on the device are opened, in the mixed mode only; then the server's
  // list is fetched and compared. NowBundleCount and MaxBundleCount carry the progress of
  // whichever step is running.
  TitleProgress = TITLEPROGRESS::LOADASSETBUNDLES;
  AssetBundleMgr* bundles = AssetBundleMgr::Instance();
  MaxBundleCount = bundles->GetLocalBundleCount();
  NowBundleCount = 0;
  if (AppMgr::Instance()->GetResLoadType() == Config::eResLoadType::AssetBundle_Mix) {
    titlepanel_->ShowLoadingBar();
    co_await bundles->LoadAssetBundleFromFileAsync({this, [this] { ++NowBundleCount; }});
    titlepanel_->HideLoadingBar();
  }

  TitleProgress = TITLEPROGRESS::PATCH;
  const bool isStored = FPatchSaveData::IsPatchData();
  LocalPatchData.Init();
  LocalPatchData.LoadPatchData();
  const WebRequestPtr request = GetList(GetPatchRootPath());
  co_await finished(request);
  ServerPatchData.Init();
  // A failed request isn't parsed, so the list stays as Init left it and the check below reports
  // the error.
  if (!request->failed()) ServerPatchData.ParseJson(Json::parse(request->bytes()));
  if (ServerPatchData.mPackageList.empty()) {  // also the sign-in page of a public network
    ShowFailure(request->error());
    co_return;
  }

  Compare(isStored);
  if (IsUpdate)
    AskForDownload();
  else
    co_await LoadAssetBundles();
}

// Sets IsUpdate and IsUpdateSystemBundle and hands the server's package names to the
// configuration. With nothing stored, or a different number of packages, both flags are true
// without looking at versions.
void TitleUIManager::Compare(bool isStored) {
  const std::vector<Package>& packages = ServerPatchData.mPackageList;
  // Another number of packages: everything may have changed.
  IsUpdate = IsUpdateSystemBundle = !isStored || packages.size() != LocalPatchData.mPackageList.size();
  if (!IsUpdate) {
    // The loop doesn't stop at the first new package, as the system bundle may come later in the
    // list.
    for (const Package& package : packages) {
      if (!isNew(package, LocalPatchData)) continue;
      IsUpdate = true;
      if (lowerCase(package.mName) == "system") IsUpdateSystemBundle = true;
    }
  }

  bundleList_ = packages;
  if (const std::shared_ptr<Config>& build = AppMgr::Instance()->configData) {
    // Cleared first, so names from an earlier comparison don't pile up.
    build->ClearAssetBundleName();
    for (const Package& package : packages) build->AddAssetBundleName(package.mName);
  }
}

void TitleUIManager::AskForDownload() {
  // Only new packages count: two of 30 and 20 MB beside an unchanged one of 100 MB ask for 50.0MB.
  int64_t size = 0;
  for (const Package& package : ServerPatchData.mPackageList)
    if (isNew(package, LocalPatchData)) size += package.mSize;
  MessagePopup::CYN(title_texts::kNotice,
                    FLocalizeString::Instance()->GetText(title_texts::kAskDownload, GetSize(size, 1)),
                    title_texts::kDownload, title_texts::kLater, {this, &TitleUIManager::OnMsg_Update},
                    {this, &TitleUIManager::OnMsg_UpdateCancel});
}

void TitleUIManager::OnMsg_Update() {
  PlaySound(0);
  // A button's callback can't wait, so the download runs as a routine of its own.
  restart("sequence", LoadAssetBundles());
}

void TitleUIManager::OnMsg_UpdateCancel() {
  PlaySound(0);
  MessagePopup::OK(title_texts::kNotice, title_texts::kNeedsData, title_texts::kOK,
                   {this, &TitleUIManager::OnMsg_Exit});
}

// Turns bytes into a text with pi decimals, for 1 to 3; other values give a whole number. With pi
// = 1, 1536 bytes become 1.5KB and 5242880 bytes become 5120 KB, then 5.0MB.
std::string TitleUIManager::GetSize(int64_t inSize, int32_t pi) {
  constexpr const char* kUnits[] = {"KB", "MB", "GB", "TB"};
  double size = static_cast<double>(inSize) / 1024;
  size_t unit = 0;
  // Only more than 1024 moves to the next unit, so exactly 1 MB reads 1024.0KB. TB is the last
  // unit, however large the number gets.
  for (; size > 1024 && unit + 1 < std::size(kUnits); ++unit) size /= 1024;
  switch (pi) {
    case 3: return fillIn("{0:F3}{1}", size, kUnits[unit]);
    case 2: return fillIn("{0:F2}{1}", size, kUnits[unit]);
    case 1: return fillIn("{0:F1}{1}", size, kUnits[unit]);
    default: return fillIn("{0}{1}", static_cast<int64_t>(std::nearbyint(size)), kUnits[unit]);
  }
}

// --- Fetching and opening

Routine TitleUIManager::LoadAssetBundles() {
  // Tells a movie that ends from now on that the download is still running.
  TitleProgress = TITLEPROGRESS::LOADASSETBUNDLES;
  AssetBundleMgr* bundles = AssetBundleMgr::Instance();
  if (IsUpdate) {
    // The synopsis is waited for because PlayMovies may need it at once. The movies themselves
    // aren't waited for and play beside the loop below.
    co_await LoadSynopsis();
    PlayMovies();
  }
  titlepanel_->ShowLoadingBar();
  MaxBundleCount = static_cast<int32_t>(bundleList_.size());
  NowBundleCount = 0;
  FPatchSaveData::SavePackageCount(MaxBundleCount);
  for (const Package& package : bundleList_)  // an earlier attempt may have opened what is old by now
    if (IsUpdate && isNew(package, LocalPatchData)) bundles->RemoveAssetBundle(package.mName);

  // The loop runs over a copy, since bundleList_ may be replaced while a download is awaited.
  for (const Package& package : std::vector<Package>(bundleList_)) {
    co_await bundles->DownloadAssetBundle(package.mName, package.mVersion, false, package.mSize);
    // One failure ends the whole attempt: later packages aren't tried, the tables aren't reloaded
    // and the server's list isn't saved as the local one.
    if (bundles->Error) {
      HideTips();
      ShowFailure("Error Bundle " + package.mName,
                  bundles->HadNoRoom ? title_texts::kNoRoom : title_texts::kNoConnection);
      co_return;
    }
    // Each package is recorded as soon as it is done, under its index counting from 0, without
    // waiting for the rest.
    FPatchSaveData::SavePackage(NowBundleCount++, package.mName, package.mVersion);
  }

  HideTips();
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::DownloadBundle);
  ServerPatchData.SavePatchData();
  ReloadTables();
  // Set before the movie check. A movie still playing will see WAIT at its end and show the
  // prompt; one that ended earlier showed the tips and left MovieState at None, so the prompt is
  // shown here.
  TitleProgress = TITLEPROGRESS::WAIT;
  if (IsUpdate && MovieState != eMovieState::None) co_return;  // its end shows the prompt
  titlepanel_->HideLoadingBar();
  ShowTouchToStart();
}

void TitleUIManager::ReloadTables() {
  // What was read before the download may be out of date, so tables, sounds, font and texts are
  // loaded again before the player can start.
  account().LoadTable();
  SoundManager::Instance()->LoadTable();
  AppMgr::Instance()->GetConfigFontLoad();
  FLocalizeString::Instance()->InitLocalize(FLocalizeString::Language());
}
