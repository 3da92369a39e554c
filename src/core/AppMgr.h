#pragma once
// AppMgr: the root of the application, alive from the first Instance() to the end of the process.
//
// It applies the device's settings, holds the build configuration and the input object, knows what the
// server's information file said, and owns the one way to switch scenes. A switch that is asked for while
// another runs is dropped, and every switch takes at least 3 seconds of real time.

#include <memory>
#include <string>
#include <vector>

#include "core/Config.h"
#include "core/LayerHook.h"
#include "core/Singleton.h"

class BaseCustomInput;

ENUM(eContentType, int32_t, NONE = 0, SERVER_RELOCATE = 1, STORE_EVENT = 2, MAX = 2147483647)

class AppMgr : public MonoSingleton<AppMgr> {
  CLASS(AppMgr, MonoSingleton<AppMgr>)

  NESTED_ENUM(eSceneType, int32_t, None = -1, Title = 0, Lobby = 1, Stage = 2, Training = 3)
  NESTED_ENUM(eQualityLevel, int32_t, Low = 0, Middle = 1, High = 2)
  using eResPlatform = Config::eResPlatform;

  std::shared_ptr<Config> configData;  // none when the program carries no configuration
  const Config& config() const;        // a new build's values then
  Ref<BaseCustomInput> CustomInput;    // none on the Nintendo service

  // --- The device
  int32_t DeviceWidth = 0;  // the screen's own size, in pixels, before the picture's size was lowered
  int32_t DeviceHeight = 0;
  float FieldOfViewRatio = 0;  // cut-scenes multiply their cameras' angle by it
  bool WideScreen = false;     // 2.26 times as wide as high, or more
  eResPlatform ResPlatform = eResPlatform::ios;
  static bool IsQuit() { return Lifecycle::isQuitting(); }  // from the start of quitting on, for every hook

  // --- What the server information said
  bool IsLive = false;
  bool Review = false;  // this version is under store review
  bool DisableCreateNewUser = false;
  bool TutorialSkipFlag = false;
  bool TutorialBattleHelpFlag = false;
  bool DebugInfo = true;
  bool Nocheckdid = false;  // this device passes the version and maintenance gates
  std::string ServerAddr;   // in place of the configured server, with its port
  int32_t ServerPort = 0;
  std::string PatchFolder;

  // --- Scenes
  eSceneType SceneType = eSceneType::None;
  eSceneType BeForeSceneType = eSceneType::None;
  void LoadScene(eSceneType scene, const std::string& sceneName);
  void SubScene(const std::string& sceneName);  // ends a scene that lies on top
  void SetSceneType(eSceneType scene);
  bool IsInLobby() const { return SceneType == eSceneType::Lobby; }
  bool IsInGameScene() const { return SceneType == eSceneType::Stage || SceneType == eSceneType::Training; }
  const SceneLoadPtr& Async() const { return async_; }  // the running switch, for loading screens; else null
  void EndLoad();
  // Sounds and effects let go of what only the old scene needed.
  static Event<> SceneSwitching;
  static Event<> LobbyLeft;

  // --- Settings of the device
  void SetQualityLevel();
  static void StoreMemoryDefaults(int32_t megabytes);          // once per installation
  static int32_t RenderHeight(int32_t width, int32_t height);  // of the lowered picture, kRenderWidth wide
  void InitScreenResolution();                                 // PC service only
  void GetConfig();
  void GetConfigFontLoad();
  void InitCustomInput();

  // --- Addresses
  std::string GetServerAddr() const;
  int32_t GetServerPort() const;
  std::string GetMessagingLoginKey() const;
  Config::eResLoadType GetResLoadType() const;
  static std::string PackageFolder();  // of the bundles that come with the program
  std::string GetAssetBundlePath(std::string_view name, Config::eResLoadType type) const;
  std::string GetAssetBundleLocalPath(std::string_view name, Config::eResLoadType type) const;
  std::string GetDataPath(std::string_view file) const;
  int32_t GetAssetBundleCount() const;
  std::string GetAssetBundleName(int32_t index) const;  // empty outside the list

  // --- Content switches, bits of eContentType
  int32_t ContentFlag = 0;
  void InitContentFlag();
  void AddContentFlag(eContentType bits) { ContentFlag |= toNumber(bits); }
  void RemoveContentFlag(eContentType bits) { ContentFlag &= ~toNumber(bits); }
  void SetContentFlag(eContentType bits) { ContentFlag = toNumber(bits); }
  void ClearContentFlag() { ContentFlag = 0; }
  bool HasContentFlag(eContentType bits) const { return (ContentFlag & toNumber(bits)) == toNumber(bits); }

  // --- Objects that live as long as the process
  void AddObject(SceneObject* object);
  void Release();   // Cleaning, then DestroySaveObjs; at the program's end the engine does as much
  void Cleaning();  // ends those objects, or everything that lives when there are none of them
  void DestroySaveObjs();

  // --- What others do for it; the session and the lobby set them
  static inline HOOK(void(), ToTitle);               // disconnects and returns to the title
  static inline HOOK(void(bool), LobbyPostProcess);  // switches it on or off

  void onCreated() override;
  void onPause(bool paused) override;

 private:
  static constexpr int32_t kRenderWidth = 1280;

  std::string PatchFile(std::string_view name) const;
  Routine Load(std::string sceneName, eSceneType scene);
  void KeepMemoryDefaults();
  void InitScreen();
  void InitSocialNetwork();
  void ActivateSocialNetwork();

  SceneLoadPtr async_;
  bool bloading_ = false;
  DateTime mCheckTime_;  // of the last pause
  std::vector<Ref<SceneObject>> m_listObject_;
};
