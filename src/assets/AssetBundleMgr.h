#pragma once
// AssetBundleMgr: brings the game's bundles onto the device and opens them.
//
// A bundle comes inside the application's package, in an archive that a store laid beside it, or from the
// patch server by name and version. The title drives all of it, one call after the other:
//
//   co_await manager->DownloadAssetBundle("ui", 12, false);
//   if (manager->Error) ...
//
// "system" holds the tables. It is stored scrambled (vaskEncrypt.h), and the client keeps the last good one
// in a file of its own: only a whole, sound bundle ever takes its place. Everybody else reads assets through
// ResourceMgr.

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "engine/asset/archive.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle_cache.h"
#include "engine/ui/atlas.h"

class AssetBundleMgr : public MonoSingleton<AssetBundleMgr> {
  CLASS(AssetBundleMgr, MonoSingleton<AssetBundleMgr>)

  NESTED_ENUM(eLoadStatus, int32_t, None = 0, Local = 1, Download = 2)
  eLoadStatus LoadStatus = eLoadStatus::None;  // the kind of the last load
  bool Error = false;                          // the last download failed
  bool HadNoRoom = false;                      // because the disk didn't take it
  std::string FileName;                        // of the running download
  float GetProgress() const;                   // of the running load, 0 to 1; 0 without one

  // The title's answer whether the server has a new "system"; without one the file on the device does.
  static inline HOOK(bool(), IsUpdateSystemBundle);

  // --- From the package
  void PreLoad(Callback<void()> callback);  // looks once for archives beside the package, then calls back
  void FindLocalBundlesAndClearCache();
  int32_t GetLocalBundleCount() const { return static_cast<int32_t>(mListLocalBundleName_.size()); }
  Routine LoadLocalAssetBundleFromFileAsync(std::vector<std::string> names);
  Routine LoadAssetBundleFromFileAsync(Callback<void()> callback);  // all but "system"; called before each

  // --- From the patch server
  // A temporary one waits for TempAssetBundleCopy() to take the place of the open one. "system" is held in
  // memory, so it may not be larger than the `size` that the server's list gives; 0 when it gives none.
  Routine DownloadAssetBundle(std::string name, int32_t version, bool bisTemp, int64_t size = 0);
  void TempAssetBundleCopy();

  // --- The open bundles. A bundle of the package that couldn't be opened counts, too.
  void AddAssetBundle(const std::string& name, std::unique_ptr<Bundle> bundle);  // unless there is one
  void AddTempAssetBundle(const std::string& name, std::unique_ptr<Bundle> bundle);
  void RemoveAssetBundle(const std::string& name);
  void Release();
  bool IsLoaded() const;  // as many as the configuration names, and one more
  bool IsLoadedAssetBundles() const;
  bool IsLoadedAssetBundle(const std::string& name) const { return mDicAssetBundle_.contains(name); }

  // --- Their assets, without a look into "update"; null when there is none
  Asset* GetObject(std::string_view bundleName, std::string_view assetName, std::string_view kind = {}) const;
  Atlas* GetObjectWithSubObject(std::string_view bundleName, std::string_view assetName) const;
  std::vector<Asset*> GetAllObject(std::string_view bundleName) const;

  void onCreated() override { DontDestroyOnLoad(); }

 private:
  struct ObbData {
    std::string FilePath;
    uint64_t FileOffset = 0;
    uint64_t FileLength = 0;
  };
  Routine ScanArchives(std::string folder, Callback<void()> callback);
  Routine LoadPackaged(std::string name);
  std::unique_ptr<Bundle> OpenArchived(const std::string& name) const;
  std::unique_ptr<Bundle> KeepSystem(const WebRequest& answer, std::string& problem);

  std::vector<std::string> mListLocalBundleName_;
  std::set<std::string> mDicAssetBundle_;  // names; the bundles themselves are the engine's
  std::map<std::string, std::unique_ptr<Bundle>> mDicTempAssetBundle_;
  std::map<std::string, ObbData> assetBundleInfos_;  // what lies in archives
  bool bPreLoad_ = false;
  BundleFetchPtr fetch_;  // the running transfer, of one kind or the other
  WebRequestPtr mWebReq_;
};
