#pragma once
// Config: the build configuration. One asset of the program's own bundle, "System/Config", fills it; the
// command line may replace single values (--config m_Network=true). AppMgr::Instance()->configData holds the
// one that is in force.
//
// Patch addresses and push keys are settings of a build, not secrets of the code: a build ships them in its
// asset.

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/languages.h"
#include "core/prelude.h"
#include "engine/ui/font.h"

// What kind of texts, sign-ins, input and menus the build has.
struct Config {
  NESTED_ENUM(eServiceType, int32_t, Japan = 0, Global = 1, ChinaQX = 2, Steam = 3, Nintendo = 4)
  NESTED_ENUM(eServerSelectType, int32_t, InternalTest = 0, ExternalQA = 1, CloudServer = 2, Local = 3,
              Custom = 4, MAX_ = 5)
  NESTED_ENUM(eResLoadType, int32_t, Folder = 0, Resources = 1, AssetBundle_Local = 2, AssetBundle_Server = 3,
              AssetBundle_Mix = 4)
  NESTED_ENUM(eEditorTableLoadType, int32_t, Editor = 0, Real = 1)
  NESTED_ENUM(eInitLanguage, int32_t, System = 0, Kor = 1, Jpn = 2, Eng = 3, Chs = 4, Cht = 5, Esp = 6)
  NESTED_ENUM(eResPlatform, int32_t, ios = 0, aos = 1)

  // --- Game server, by m_ServerSelectType
  std::array<std::string, 5> m_TestAddr{"127.0.0.1", "127.0.0.1", "127.0.0.1", "127.0.0.1", "127.0.0.1"};
  std::array<uint16_t, 5> m_TestPort{60001, 50001, 50001, 50001, 51001};
  eServerSelectType m_ServerSelectType = eServerSelectType::InternalTest;
  bool m_Network = true;       // off: the offline server inside the client answers every request
  bool m_NetworkTest = false;  // sign in with the two values below instead of the device's own
  int64_t m_TestAccountUUID = 0;
  std::string m_TestDeviceUniqueIdentifier;
  int32_t m_serverversionmain = 0;  // protocol version, sent with the login
  int32_t m_serverversionsub = 0;
  std::string m_ProtocolIdentifier;  // 15 bytes as 30 hexadecimal digits; both sides must hold the same
  std::string m_ServerAuthority;     // file name of the authority that signs the servers' certificates
  std::string TimeServer;            // host that tells the time (NTP); none: the device's clock
  float DisconnectWaitTime = 1200;   // seconds in the background after which a resume leads back to the title

  // --- The build
  std::string m_svnrevision;
  std::string m_version;  // "2.1.16"
  std::string m_dateVersion;
  int32_t m_buildVersionCode = 1;
  std::string m_MessagingLoginKey;  // the channel of the messaging app's sign-in: for Japan and all others,
  std::string m_GlobalMessagingLoginKey;  // and for the Global service
  bool m_debugBuild = false;
  eServiceType m_ServiceType = eServiceType::Japan;
  bool Tutorial = true;
  eInitLanguage m_InitLanguage = eInitLanguage::System;

  // --- Patches and assets
  std::string TestPatchServerAddr;
  std::string InternalPatchServerAddr;
  std::string m_PatchServerAddr;
  eResLoadType m_resLoadType = eResLoadType::Folder;
  eResPlatform ResLoadPlatformType = eResPlatform::ios;
  eEditorTableLoadType m_EditorTableLoadType = eEditorTableLoadType::Editor;
  std::vector<std::string> m_listAssetBundleName;   // of the build
  std::vector<std::string> m_localAssetBundleName;  // that come inside the package
  std::vector<std::string> m_AssetBundleNames;      // packages of the last server manifest

  // --- Pushes
  bool m_LivePush = false;
  std::string PushServiceAddr;  // of the service that registers devices for topics
  std::string PushServerKey;
  std::string GlobalPushServerKey1;
  std::string GlobalPushServerKey2;

  // --- Texts, by eLANGUAGE
  std::array<Ref<Font>, kLanguageCount> m_listLocalizeFont;  // filled when the fonts are loaded
  std::vector<int32_t> m_listLocalizeFontSize;               // added to each localised label's own size
  std::vector<int32_t> m_listLocalizeFontSpacingX;
  std::vector<int32_t> m_listLocalizeFontSpacingY;

  FIELDS(m_TestAddr, m_TestPort, m_svnrevision, m_version, m_serverversionmain, m_serverversionsub,
         m_ProtocolIdentifier, m_ServerAuthority, m_dateVersion, m_buildVersionCode, m_MessagingLoginKey,
         m_GlobalMessagingLoginKey, m_ServiceType, m_Network, m_NetworkTest, m_LivePush, m_TestAccountUUID,
         m_TestDeviceUniqueIdentifier, TimeServer, TestPatchServerAddr, InternalPatchServerAddr,
         m_PatchServerAddr, DisconnectWaitTime, m_ServerSelectType, PushServiceAddr, PushServerKey,
         GlobalPushServerKey1, GlobalPushServerKey2, (Tutorial), m_InitLanguage, m_resLoadType,
         ResLoadPlatformType, m_EditorTableLoadType, m_listAssetBundleName, m_localAssetBundleName,
         m_AssetBundleNames, m_debugBuild, m_listLocalizeFontSize, m_listLocalizeFontSpacingX,
         m_listLocalizeFontSpacingY)

  static std::shared_ptr<Config> Load();  // with the command line's values; null when there is no asset
  // Sets one field as content writes it; texts and names may go without quotes. Gives what is wrong, or an
  // empty text.
  std::string Set(std::string_view field, std::string_view value);

  int32_t GetVersion() const;  // "2.1.16" is 2116
  std::string GetSelSvrTypeAddr() const;
  uint16_t GetSelSvrTypePort() const;
  std::string GetPatchServerAddr(bool userOldPatchServer) const;
  std::string GetPushServerKey() const;

  // Kept in lower case, each once.
  void AddListAssetBundleName(std::string_view name);
  void AddAssetBundleName(std::string_view name);
  void ClearListAssetBundleName() { m_listAssetBundleName.clear(); }
  void ClearAssetBundleName() { m_AssetBundleNames.clear(); }
};
ENUM_SPELLING(Config::eServerSelectType, {Config::eServerSelectType::MAX_, "_MAX_"})
