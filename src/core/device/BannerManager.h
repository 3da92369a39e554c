#pragma once
// BannerManager: the pictures that the server announces for banners, events and the gacha. They are kept in a
// folder of the device, which follows the server's data: new ones are fetched, those no longer named go.
//
// A picture is asked for by the server's name for it, a path without ending. Service, platform and language
// make the full name of it; the two flags say which of the last two count. Its key is its file name up to the
// first point; pictures with the same key are the same.

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "core/enums/campaigns.h"
#include "engine/render/texture.h"

class BannerManager : public MonoSingleton<BannerManager> {
  CLASS(BannerManager, MonoSingleton<BannerManager>)

  // --- For screens. A new texture, which the caller destroys; null for a picture that isn't there (yet).
  Texture* LoadTextureWithFileURL(std::string_view url, bool platformFlag = false, bool localizeFlag = true);
  static bool HasPlatformPicture(eBannerType type);  // the platform flag of its first picture
  static Texture* LoadTexture(const std::string& texPath) { return Texture::fromFile(texPath); }

  // --- For the account
  template <class ServerData>
  void AddServerData(const ServerData& data);  // whenever the server's data have changed
  void RefreshBannerImages();                  // after a change of language

  static inline HOOK(void(), AddCurrentServerData);              // calls AddServerData with what it holds
  static inline HOOK(void(const std::string&), SetYouTubeLink);  // a banner may carry one

  // --- The steps
  void CheckDirectory();  // lists the folder
  void AddFileDownloadURL(std::string_view url, bool platformFlag, bool localizeFlag);
  void DownLoadImages();  // removes and fetches, one after the other
  void DownloadTexture(const std::string& url);
  static void RemoveTexture(const std::string& texPath);
  bool FileExistsCheckWithFileName(std::string_view fileName) const;  // a key
  static bool FileExistsCheckWithFilePath(const std::string& filePath);

  // --- Names
  static std::string GetLocalizeURL(std::string_view url, bool platformFlag, bool localizeFlag);
  static std::string GetFileNameWithExtension(std::string_view url);  // empty for one that is no safe name
  static std::string GetFileName(std::string_view url, bool platform = false);  // the key
  static std::string GetExtension(std::string_view url);                        // "png"

  void onCreated() override { Init(); }
  void onStarted() override { Init(); }

 private:
  void Init();
  void BeginServerData();
  Routine DownloadAll(std::vector<std::string> urls);
  Routine Download(std::string url);
  void Store(const std::string& name, const std::string& picture);

  bool m_bIsInit = false;
  std::string m_SavePath;
  std::map<std::string, std::string, std::less<>> m_files;       // key -> file
  std::vector<std::pair<std::string, std::string>> m_LoadFiles;  // key -> address, in the server's order
};

template <class ServerData>
void BannerManager::AddServerData(const ServerData& data) {
  BeginServerData();
  for (const auto& banner : data.BannerList) {
    const auto type = static_cast<eBannerType>(banner->BannerType);
    if (type == eBannerType::SOCIAL && banner->BannerTypeValue == 1) {
      SetYouTubeLink(banner->UrlImage);
      continue;
    }
    AddFileDownloadURL(banner->UrlImage, HasPlatformPicture(type), banner->Localizes[0]);
    AddFileDownloadURL(banner->UrlAddImage1, equalIgnoringCase(banner->FunctionValue2, "char"),
                       banner->Localizes[1]);
    AddFileDownloadURL(banner->UrlAddImage2, false, banner->Localizes[2]);
  }
  for (const auto& category : data.GachaCategoryList) {
    AddFileDownloadURL(category->UrlBtnImage, false, category->Localize[0]);
    AddFileDownloadURL(category->UrlBGImage, true, category->Localize[1]);
    AddFileDownloadURL(category->UrlAddImage, false, category->Localize[2]);
  }
  DownLoadImages();
}
