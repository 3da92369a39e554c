/*
 * Keeps a folder of pictures in step with what the server names. AddServerData() first clears the
 * list of wanted pictures and reads the folder anew, then queues an address for each picture, and
 * DownLoadImages() deletes the files nobody named before it fetches the rest one by one. m_files
 * and m_LoadFiles share the same keys, which is how the two are compared. Loading a texture only
 * looks in the folder and starts no download, so screens must expect null.
 */
#include "core/device/BannerManager.h"

#include <filesystem>

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "engine/engine.h"
#include "engine/render/image.h"
#include "engine/store/files.h"
#include "engine/web/web.h"

REGISTER_CLASS(BannerManager)

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kNoCache = "?cache=no";
constexpr int64_t kLargestPicture = 32 << 20;

const Config& config() {
  // Stands in while there is no AppMgr or it has no configData, so callers get default settings
  // instead of null.
  static const Config none;
  const AppMgr* app = AppMgr::Instance();
  return app && app->configData ? *app->configData : none;
}

bool wantsPlatformPicture(bool platformFlag) {
  return platformFlag && config().ResLoadPlatformType == Config::eResPlatform::aos;
}

}  // namespace

void BannerManager::Init() {
  // A second instance removes its whole object and leaves the first one's folder list alone.
  if (Instance() != this) return destroy(object());
  // Both onCreated() and onStarted() come here; the flag lets only the first call through.
  if (std::exchange(m_bIsInit, true)) return;
  DontDestroyOnLoad();
  CheckDirectory();
}

// --- Names

std::string BannerManager::GetLocalizeURL(std::string_view url, bool platformFlag, bool localizeFlag) {
  using enum Config::eServiceType;
  // Goes before the ending and so becomes part of the key: for Japan, event/a gives event/a.png or
  // event/a_aos.png, with the keys a and a_aos.
  const char* platform = wantsPlatformPicture(platformFlag) ? "_aos" : "";
  const eLANGUAGE language = FLocalizeString::Language();
  switch (config().m_ServiceType) {
    case Japan: return fillIn("{0}{1}.png", url, platform);
    case Global:
    // Without the localize flag every language shares the KOR picture.
    case Steam: return fillIn("{0}_{1}{2}.png", url, localizeFlag ? language : eLANGUAGE::KOR, platform);
    // Other services ignore both flags: the name always has the language and never the platform.
    default: return fillIn("{0}_{1}.png", url, language);
  }
}

// The name comes from the server and must not lead out of the folder.
std::string BannerManager::GetFileNameWithExtension(std::string_view url) {
  // Left on, the suffix would end up in the file name, and Store() would refuse the extension
  // "png?cache=no".
  if (url.ends_with(kNoCache)) url.remove_suffix(kNoCache.size());
  const std::string_view name = url.substr(url.find_last_of("/\\") + 1);
  const bool isSafe = name.find("..") == std::string_view::npos && name.find(':') == std::string_view::npos;
  return std::string(isSafe && name != "." ? name : "");
}

std::string BannerManager::GetFileName(std::string_view url, bool platform) {
  // Cuts at the first point, while GetExtension() looks for the last: a.b.png has the key a and
  // the extension png.
  const std::string name = GetFileNameWithExtension(url);
  return name.substr(0, name.find('.')) + (wantsPlatformPicture(platform) ? "_aos" : "");
}

std::string BannerManager::GetExtension(std::string_view url) {
  const std::string name = GetFileNameWithExtension(url);
  const size_t point = name.rfind('.');
  return point == std::string::npos ? "" : name.substr(point + 1);
}

// --- The folder

void BannerManager::CheckDirectory() {
  m_SavePath = program::dataFolder() + "banner/";
  m_files.clear();
  std::error_code error;
  fs::create_directories(m_SavePath, error);
  for (const fs::directory_entry& entry : fs::directory_iterator(m_SavePath, error))
    m_files.emplace(GetFileName(entry.path().string()), entry.path().string());
}

bool BannerManager::FileExistsCheckWithFileName(std::string_view fileName) const {
  return m_files.contains(fileName);
}
bool BannerManager::FileExistsCheckWithFilePath(const std::string& filePath) {
  std::error_code ignored;
  return fs::exists(filePath, ignored);
}

void BannerManager::RemoveTexture(const std::string& texPath) {
  std::error_code ignored;
  fs::remove(texPath, ignored);
}

Texture* BannerManager::LoadTextureWithFileURL(std::string_view url, bool platformFlag, bool localizeFlag) {
  if (url.empty()) return nullptr;
  const std::string name = GetFileNameWithExtension(GetLocalizeURL(url, platformFlag, localizeFlag));
  return name.empty() ? nullptr : LoadTexture(m_SavePath + name);
}

// --- What the server announces

void BannerManager::RefreshBannerImages() {
  Screens::Instance().ShowWait(false);
  AddCurrentServerData();
}

void BannerManager::BeginServerData() {
  // Ends the downloads begun for earlier data, which may no longer be wanted.
  stopRoutines();
  CheckDirectory();
  m_LoadFiles.clear();
}

bool BannerManager::HasPlatformPicture(eBannerType type) {
  using enum eBannerType;
  switch (type) {
    case PACKAGE_BG:
    case EVENT_MAINBG:
    case EVENT_STAGEBG:
    case EVENT_RULEBG:
    case GLLA_MISSION_LOGIN:
    case LOGIN_PACKAGE_BG:
    case SPECIAL_BUY:
    case UNEXPECTED_PACKAGE: return true;
    default: return false;
  }
}

void BannerManager::AddFileDownloadURL(std::string_view url, bool platformFlag, bool localizeFlag) {
  if (url.empty()) return;
  const std::string address =
      fillIn("{0}/{1}{2}", config().GetPatchServerAddr(config().m_version == "0.0.1"),
             GetLocalizeURL(url, platformFlag, localizeFlag), AppMgr::Instance()->IsLive ? "" : kNoCache);
  const std::string key = GetFileName(address);
  const bool isKnown = std::any_of(m_LoadFiles.begin(), m_LoadFiles.end(),
                                   [&key](const auto& wanted) { return wanted.first == key; });
  // The first address with a key wins; later ones are dropped.
  if (!isKnown) m_LoadFiles.emplace_back(key, address);
}

void BannerManager::DownLoadImages() {
  std::vector<std::string> urls;
  std::map<std::string, std::string, std::less<>> wanted;
  for (const auto& [key, url] : m_LoadFiles) {
    urls.push_back(url);
    // Moves the wanted files out of m_files, so that what remains there is exactly what the server
    // no longer names.
    if (const auto file = m_files.extract(key)) wanted.emplace(file.key(), file.mapped());
  }
  // The exchange makes the wanted files the new list and hands the leftovers to the loop for
  // deletion.
  for (const auto& [key, file] : std::exchange(m_files, wanted)) RemoveTexture(file);
  start(DownloadAll(std::move(urls)));
}

void BannerManager::DownloadTexture(const std::string& url) { start(Download(url)); }

Routine BannerManager::DownloadAll(std::vector<std::string> urls) {
  for (const std::string& url : urls) co_await Download(url);
  // Reached after the last picture even if some failed, so a failed download doesn't keep the wait
  // screen up.
  Screens::Instance().HideWait();
}

Routine BannerManager::Download(std::string url) {
  const std::string name = GetFileNameWithExtension(url);
  // A file already there is kept unseen, so a changed picture arrives only under a new name.
  if (name.empty() || FileExistsCheckWithFilePath(m_SavePath + name)) co_return;
  WebOptions options;
  options.sizeLimit = kLargestPicture;
  const WebRequestPtr request = web::get(url, options);
  co_await finished(request);
  if (!request->failed()) Store(name, request->bytes());
}

// Only a whole picture may take the name: it will never be fetched again.
void BannerManager::Store(const std::string& name, const std::string& picture) {
  const std::string extension = lowerCase(GetExtension(name));
  if (extension != "jpg" && extension != "jpeg" && extension != "png") return;
  // Decoding is only a test; the bytes are stored as they came.
  if (!decodeImage(picture)) return log::warn("The server's picture {0} is none", name);
  const std::string beside = program::dataFolder() + "banner.part";  // in the folder it would count as one
  if (!files::write(beside, picture)) return;
  std::error_code error;
  // The finished file takes its name in one step, and m_files learns of it only if that worked.
  fs::rename(beside, m_SavePath + name, error);
  if (!error) m_files.emplace(GetFileName(name), m_SavePath + name);
}
