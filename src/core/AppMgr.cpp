/*
 * Sets the application up, switches its scenes and works out where its data and servers are.
 * onCreated runs the set-up in a fixed order: stored graphic options, screen, configuration, then
 * what depends on the configuration. A scene switch has two halves that meet in async_: Load
 * brings the scene in but holds it back, and EndLoad lets it start once the shortest switching
 * time is over. The configuration is read through config(), which gives an empty one as long as
 * none is loaded.
 */
#include "core/AppMgr.h"

#include <filesystem>

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/Screens.h"
#include "core/enums/screens.h"
#include "core/input/CustomMobileInput.h"
#include "core/input/CustomPCInput.h"
#include "core/platform/Platforms.h"
#include "core/platform/services.h"
#include "core/scene_switch.h"
#include "core/util/numbers.h"
#include "engine/asset/assets.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"

REGISTER_CLASS(AppMgr)

Event<> AppMgr::SceneSwitching;
Event<> AppMgr::LobbyLeft;

namespace {

constexpr const char* kGraphic = "FSaveData_Graphic";
constexpr const char* kFrame = "FSaveData_Frame";
constexpr float kShortestSwitch = 3;  // seconds
double switchStart = 0;               // of the last one, in unscaled time
constexpr int32_t kLongPauseText = 3149;
constexpr int32_t kSceneFailedText = 956;

void showNotice(int32_t text, const Callback<void()>& onOK) {
  Screens::Instance().ShowOK({.title = eTEXTID::TITLE_NOTICE, .text = TextOf(text), .onOK = onOK});
}

bool isPhone() {
  const Platform platform = device::platform();
  return platform == Platform::Android || platform == Platform::IPhone;
}

// An option of the PC service that is on until the player switches it off.
bool isSwitchedOn(std::string_view key) {
  if (!settings::has(key)) settings::setInt(key, 1);
  return settings::getInt(key) != 0;
}

}  // namespace

// --- Start

void AppMgr::onCreated() {
  DontDestroyOnLoad();
  settings::erase("INITUUID");
  // Has to come before SetQualityLevel, which reads the settings stored here.
  StoreMemoryDefaults(device::memoryMegabytes());
  SetQualityLevel();
  screen::keepAwake(true);
  pointer::setMultiTouch(true);
  InitScreen();
  Utility::SEC_PER_FRAME = 1.0f / static_cast<float>(screen::targetFrameRate());

  // The steps below ask config() for the service type and more; before this call they would see
  // only an empty configuration.
  GetConfig();
  InitSocialNetwork();
  ResPlatform = config().ResLoadPlatformType;
  Platforms::Factory::CreateStart();
  // Goes before InitScreenResolution, which sets the camera axes on CustomInput.
  InitCustomInput();
  InitScreenResolution();
  InitContentFlag();
  if (!config().m_debugBuild) {
    CrashReports::SetMetadata("Game OS", enumName(device::platform()));
    CrashReports::SetMetadata("Game Version", config().m_version);
    CrashReports::SetMetadata("Game Server Type", enumName(config().m_ServerSelectType));
  }
  KeepMemoryDefaults();
}

void AppMgr::StoreMemoryDefaults(int32_t megabytes) {
  const char* marker = "RESET_GRAPHIC_OPTION";
  // With the marker stored, this choice is made only once, so it doesn't overwrite what the player
  // picks later.
  if (settings::has(marker)) return;
  if (megabytes <= 4096) {
    // 2048 MB gives level 0, while 3072 and 4096 give level 1. Above that nothing is stored, and
    // SetQualityLevel falls back on level 2 and 60 frames.
    const int32_t level = megabytes < 2049 ? 0 : 1;
    settings::setInt(kGraphic, level);
    settings::setInt(kFrame, level);
  }
  settings::setInt(marker, 1);
}

// Until the player saves options for the first time, the ones in memory don't know of those that the device's
// memory asked for, and saving would write over them.
void AppMgr::KeepMemoryDefaults() {
  if (!settings::has(kGraphic) || settings::has("FSaveData_SoundMaster")) return;
  FSaveData* options = FSaveData::Instance();
  options->Graphic = settings::getInt(kGraphic);
  options->Frame = settings::getInt(kFrame);
}

void AppMgr::InitScreen() {
  const Vec2 display = screen::displaySize();
  DeviceWidth = toInt(display.x);
  DeviceHeight = toInt(display.y);
  const float aspect = static_cast<float>(DeviceWidth) / static_cast<float>(DeviceHeight);
  // Below 2:1 this is 16:9 divided by the screen's aspect: 4:3 gives about 1.33 and 16:9 gives 1.
  // From 2 up it stays at 1.
  FieldOfViewRatio = aspect < 2 ? 1.7777778f / aspect : 1;
  // 2400 x 1080 comes to 2.22 and isn't wide; 2520 x 1080 comes to 2.33 and is.
  WideScreen = aspect >= 2.26f;
  if (isPhone())
    screen::setResolution(kRenderWidth, RenderHeight(DeviceWidth, DeviceHeight), screen::Mode::FullScreen);
}

int32_t AppMgr::RenderHeight(int32_t width, int32_t height) {
  // Keeps the aspect of the display: 2400 x 1080 gives 0.45 of kRenderWidth. Without the casts,
  // 1080 / 2400 would be a whole-number division and give 0.
  return toInt(static_cast<float>(height) / static_cast<float>(width) * kRenderWidth);
}

void AppMgr::InitSocialNetwork() {
  if (config().m_ServiceType != Config::eServiceType::Global) return;
  SocialNetwork& network = SocialNetwork::Instance();
  // onPause comes through here again on each return to the game, when the network may be set up
  // already and only needs activating.
  if (network.IsInitialized())
    ActivateSocialNetwork();
  else
    network.Init({this, &AppMgr::ActivateSocialNetwork});
}

void AppMgr::ActivateSocialNetwork() {
  SocialNetwork& network = SocialNetwork::Instance();
  network.ActivateApp();
  network.SetAutoLogAppEvents(true);
  network.SetAdvertiserIDCollection(true);
  network.FetchDeferredAppLink();
}

void AppMgr::InitContentFlag() {
  AddContentFlag(eContentType::SERVER_RELOCATE);
  AddContentFlag(eContentType::STORE_EVENT);
}

// --- Settings of the device

void AppMgr::SetQualityLevel() {
  const bool chosen = settings::has(kGraphic);
  const int32_t level = chosen ? settings::getInt(kGraphic) : 2;
  screen::setQualityLevel(level);
  // Frame options 0, 1 and 2 give 30, 45 and 60 frames a second.
  screen::setTargetFrameRate(chosen ? 30 + 15 * settings::getInt(kFrame) : 60);
  if (SceneType == eSceneType::Lobby) LobbyPostProcess(level > 1);
}

// On a damaged size every button could lie beyond the screen, also those that change it.
static bool IsScreenSize(int32_t width, int32_t height) {
  // The height is tested before it divides. The division is in whole numbers: 3840 x 800 counts as
  // 4 and passes, 4000 x 800 gives 5 and fails.
  return width >= 320 && height >= 180 && width <= 16384 && height <= width && width / height <= 4;
}

void AppMgr::InitScreenResolution() {
  if (config().m_ServiceType != Config::eServiceType::Steam) return;
  const screen::Mode mode =
      isSwitchedOn("Screen.fullScreen") ? screen::Mode::Borderless : screen::Mode::Windowed;
  if (!IsScreenSize(settings::getInt("Screen.width"), settings::getInt("Screen.height"))) {
    const Vec2 display = screen::displaySize();
    settings::setInt("Screen.width", toInt(display.x));
    settings::setInt("Screen.height", toInt(display.y));
  }
  if (!program::options().keepsWindow)
    screen::setResolution(settings::getInt("Screen.width"), settings::getInt("Screen.height"), mode);
  // Both options are asked for before CustomInput is tested, so their defaults are stored even
  // without an input. A toggle that is on means an axis that isn't inverted.
  const bool upDown = isSwitchedOn("Camera.UpDownToggle");
  const bool rightLeft = isSwitchedOn("Camera.RightLeftToggle");
  if (!CustomInput) return;
  CustomInput->InverseCameraYAxis = !upDown;
  CustomInput->InverseCameraXAxis = !rightLeft;
}

void AppMgr::InitCustomInput() {
  const Config::eServiceType service = config().m_ServiceType;
  // CustomInput stays null on this service, so whoever uses it must test it first.
  if (service == Config::eServiceType::Nintendo) return;
  const bool isPC = service == Config::eServiceType::Steam;
  if (isPC)
    CustomInput = object()->add<CustomPCInput>();
  else
    CustomInput = object()->add<CustomMobileInput>();
  CustomInput->Init(isPC);
}

void AppMgr::GetConfigFontLoad() {
  if (!configData) GetConfig();
  if (!configData || GetResLoadType() == Config::eResLoadType::Folder) return;
  for (size_t i = 0; i < kLanguageCount; ++i)
    configData->m_listLocalizeFont[i] =
        ResourceMgr::LoadFromAssetBundle<Font>("font", fillIn("font/{0}.ttf", kLanguages[i].id));
}

void AppMgr::GetConfig() { configData = Config::Load(); }

const Config& AppMgr::config() const {
  static const Config none;
  return configData ? *configData : none;
}

// --- Pause and end

void AppMgr::onPause(bool paused) {
  if (SceneType == eSceneType::None || SceneType == eSceneType::Title) return;
  if (paused) {
    mCheckTime_ = clock::localNow();
    return;
  }
  InitSocialNetwork();
  if (!configData) GetConfig();
  const DateTime now = clock::localNow();
  // With a DisconnectWaitTime of 300, a pause of 299 seconds goes by without a word and one of 300
  // brings the notice. Without m_Network no pause is too long.
  if (!config().m_Network || (now - mCheckTime_).totalSeconds() < config().DisconnectWaitTime) return;
  mCheckTime_ = now;
  showNotice(kLongPauseText, {this, [] {
                                time::setScale(1);
                                ToTitle();
                              }});
}

void AppMgr::AddObject(SceneObject* object) { m_listObject_.push_back(object); }

void AppMgr::Release() {
  Cleaning();
  DestroySaveObjs();
}

void AppMgr::Cleaning() {
  // If objects are registered, only they are destroyed. With none, the roots of all scenes go.
  // Release calls DestroySaveObjs once more after this, which then normally finds an empty list.
  if (!m_listObject_.empty()) return DestroySaveObjs();
  for (const Scene* scene : Lifecycle::allScenes())
    for (SceneObject* object : std::vector<SceneObject*>(scene->roots())) destroy(object);
  assets::releaseMemory();
}

void AppMgr::DestroySaveObjs() {
  // The list is emptied before the first object goes, so an AddObject called meanwhile starts a
  // new list and doesn't disturb this walk.
  for (const Ref<SceneObject>& object : std::exchange(m_listObject_, {})) destroy(object);
}

// --- Scenes

void AppMgr::LoadScene(eSceneType scene, const std::string& sceneName) {
  // A request during a running switch is dropped and not queued.
  if (bloading_) return;
  bloading_ = true;
  SceneSwitching();
  assets::releaseMemory();
  switchStart = time::unscaledNow();
  cancelLater(&AppMgr::EndLoad);  // of a switch that failed
  // Counted in unscaled time, because a switch may begin in a paused battle, where scaled time
  // stands still.
  callLaterUnscaled(&AppMgr::EndLoad, kShortestSwitch);
  start(Load(sceneName, scene));
}

Routine AppMgr::Load(std::string sceneName, eSceneType scene) {
  async_ = scenes::load(sceneName);
  // Holds the loaded scene back until EndLoad allows it, so that a quick load still takes the
  // shortest switching time.
  async_->allowActivation = false;
  co_await finished(async_);
  if (!async_->failed()) {
    // Collected as Refs first, because one Prepare may destroy another controller on the list.
    std::vector<Ref<FSequenceController>> controllers;
    for (FSequenceController* controller : scenes::findAll<FSequenceController>())
      controllers.push_back(controller);
    for (const auto& controller : controllers)
      if (controller) controller->Prepare();
    if (SceneType != scene) SetSceneType(scene);  // some set it while they prepare
  }
  // With async_ cleared, a later EndLoad has nothing to start, and SceneSwitchProgress takes the
  // load as complete.
  const bool failed = std::exchange(async_, nullptr)->failed();
  bloading_ = false;
  if (failed) showNotice(kSceneFailedText, ToTitle);
}

void AppMgr::EndLoad() {
  time::setScale(1);  // who left in the middle of a pause doesn't take it along
  if (async_) async_->allowActivation = true;
}

// Most scenes are there long before the switch may end.
float SceneSwitchProgress() {
  constexpr float kHeld = 0.9f;  // progress of a load that is only waiting
  const SceneLoadPtr& load = AppMgr::Instance()->Async();
  const auto waited = static_cast<float>(time::unscaledNow() - switchStart) / kShortestSwitch;
  // The slower of the two decides. After 1.5 seconds with a load waiting at 0.9 this is min(0.5,
  // 1) = 0.5; after 6 seconds with a load at 0.45 it is 0.5 as well.
  return std::min({waited, load ? load->progress() / kHeld : 1, 1.0f});
}

void AppMgr::SubScene(const std::string& sceneName) { scenes::unload(sceneName); }

void AppMgr::SetSceneType(eSceneType scene) {
  BeForeSceneType = SceneType;
  SceneType = scene;
  if (BeForeSceneType == eSceneType::Lobby && scene != eSceneType::Lobby) LobbyLeft();
}

// --- Addresses

std::string AppMgr::GetServerAddr() const {
  return ServerAddr.empty() ? config().GetSelSvrTypeAddr() : ServerAddr;
}
int32_t AppMgr::GetServerPort() const {
  // Tests ServerAddr and not ServerPort, so that address and port come from the same source.
  return ServerAddr.empty() ? config().GetSelSvrTypePort() : ServerPort;
}

std::string AppMgr::GetMessagingLoginKey() const {
  return config().m_ServiceType == Config::eServiceType::Global ? config().m_GlobalMessagingLoginKey
                                                                : config().m_MessagingLoginKey;
}

Config::eResLoadType AppMgr::GetResLoadType() const { return config().m_resLoadType; }

std::string AppMgr::PackageFolder() {
  return std::filesystem::path(program::options().builtInBundle).parent_path().string();
}

std::string AppMgr::GetAssetBundlePath(std::string_view name, Config::eResLoadType type) const {
  using enum Config::eResLoadType;
  switch (type) {
    case Folder: return {};
    case AssetBundle_Local: return fillIn("file://{0}/AssetBundles/aos/{1}", PackageFolder(), name);
    case AssetBundle_Server: return PatchFile(name);
    default: return std::string(name);
  }
}

std::string AppMgr::GetAssetBundleLocalPath(std::string_view name, Config::eResLoadType type) const {
  return GetAssetBundlePath(name, type);
}

std::string AppMgr::GetDataPath(std::string_view file) const {
  using enum Config::eResLoadType;
  switch (GetResLoadType()) {
    case Folder: return fillIn("{0}/StreamingAssets/{1}", PackageFolder(), file);
    case AssetBundle_Local: return fillIn("file://{0}/{1}", PackageFolder(), file);
    case AssetBundle_Server: return PatchFile(file);
    default: return {};
  }
}

std::string AppMgr::PatchFile(std::string_view name) const {
  // Nothing is put between the server address and PatchFolder, so one of them has to bring the
  // slash.
  return fillIn("{0}{1}/aos/{2}", config().GetPatchServerAddr(false), PatchFolder, name);
}

int32_t AppMgr::GetAssetBundleCount() const {
  return static_cast<int32_t>(config().m_listAssetBundleName.size());
}

std::string AppMgr::GetAssetBundleName(int32_t index) const {
  // With 3 names, index 2 is the last; -1 and 3 give an empty string.
  return index >= 0 && index < GetAssetBundleCount() ? config().m_listAssetBundleName[index] : std::string();
}
