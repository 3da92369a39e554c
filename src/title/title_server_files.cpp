// The two files with which the patch server decides who may play: which folder belongs to this build, and
// whether the game is open for it.

#include "core/AppMgr.h"
#include "core/platform/Platforms.h"
#include "engine/web/web.h"
#include "screens/MessagePopup.h"
#include "screens/web_pages.h"
#include "state/times.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

// Gives the part of the address that both downloads share; the callers append a path that begins
// with a slash.
static std::string patchServer() { return AppMgr::Instance()->config().GetPatchServerAddr(false); }

// They are read into memory before anything is known of them.
WebRequestPtr TitleUIManager::GetList(const std::string& address) {
  // 4 << 20 is 4 * 1048576 = 4194304.
  constexpr int64_t kLargestList = 4 << 20;
  return web::get(address, {.sizeLimit = kLargestList});
}

// The first of two steps. It takes the folder from version.json and then runs ServerInfoCheck
// itself, because that one builds its address from PatchFolder. A failed download is replaced by
// an empty Json, so one test for an object catches both that and a reply of another shape; in
// either case PatchFolder keeps its former value and nothing further is asked.
Routine TitleUIManager::VersionInfoCheck() {
  TitleProgress = TITLEPROGRESS::VERSIONCHECK;
  const WebRequestPtr request = GetList(patchServer() + "/version.json?cache=no");
  co_await finished(request);
  const Json versions = request->failed() ? Json() : Json::parse(request->bytes());
  if (!versions.isObject()) {
    ShowFailure();
    co_return;
  }

  AppMgr* app = AppMgr::Instance();
  // Asks for the key first, so an absent entry is no match, whatever text() would give for it.
  const auto isFor = [&](const char* key) {
    return versions.has(key) && versions[key].text() == app->config().m_version;
  };
  // The first match wins: a version that stands under both version-qa and version-review goes to
  // /qa. A version that stands under none of the three keys goes to /live, so the file needs no
  // entry for released builds.
  app->PatchFolder = isFor("version-internal") ? "/internal"
                     : isFor("version-qa")     ? "/qa"
                     : isFor("version-review") ? "/review"
                                               : "/live";
  if (app->PatchFolder == "/live") app->IsLive = true;
  co_await ServerInfoCheck();
}

Routine TitleUIManager::ServerInfoCheck() {
  TitleProgress = TITLEPROGRESS::SERVERCHECK;
  const WebRequestPtr request =
      GetList(patchServer() + AppMgr::Instance()->PatchFolder + "/server.json?cache=no");
  co_await finished(request);
  const Json info = request->failed() ? Json() : Json::parse(request->bytes());
  if (!info.isObject()) {
    ShowFailure(request->error());
    co_return;
  }

  // Has to come before the choices below: it sets Nocheckdid, which they test first, and the
  // addresses that OnMsg_OpenAppStore uses.
  ReadServerInfo(info);
  // The order of the cases matters. An exempt device goes on to the patch whatever its version and
  // the state of the server. Then an outdated client is sent to the store, but only if
  // client-update is set. A closed server comes before the last test, so an outdated client
  // without that flag reads the maintenance text while the server is closed, and gets the plain
  // failure once it is open.
  const bool isOutdated = info["client-version"].text() != AppMgr::Instance()->config().m_version;
  if (AppMgr::Instance()->Nocheckdid)
    co_await Update_Patch();
  else if (isOutdated && info["client-update"].boolean())
    MessagePopup::OK(title_texts::kNotice, GetClientVersionMessage(info), title_texts::kOK,
                     {this, &TitleUIManager::OnMsg_OpenAppStore});
  else if (!info["server"].boolean())
    MessagePopup::OK(title_texts::kNotice, GetMaintenanceText(info), title_texts::kOK,
                     {this, &TitleUIManager::OnMsg_Exit});
  else if (isOutdated)
    ShowFailure();
  else
    co_await Update_Patch();
}

// Takes everything over before it is decided whether the player gets in, so these values also
// change for one who is then turned away. Part of them stays in this object, the rest goes to
// AppMgr.
void TitleUIManager::ReadServerInfo(const Json& json) {
  strUpdateAOS = json["client-update-url-aos"].text();
  strUpdateiOS = json["client-update-url-ios"].text();
  strUpdateSteam = json["client-update-url-steam"].text();
  strServerRelocateUpdateAOS = json["client-serverrelocate-update-url-aos"].text();
  strServerRelocateUpdateiOS = json["client-serverrelocate-update-url-ios"].text();
  bGoGlobalStore = json["go-global-store"].boolean();
  IsPVPlay = json["client-pv-play"].boolean();

  AppMgr& app = *AppMgr::Instance();
  app.Review = json["client-review"].boolean();
  app.DisableCreateNewUser = json["client-disable-create-newuser"].boolean();
  app.DebugInfo = json["client-debuginfo"].boolean();
  app.ServerAddr = json["serveraddr"].text();
  app.ServerPort = json["serverport"].int32();
  app.TutorialSkipFlag = json["client-tutorial-skip"].boolean();
  app.TutorialBattleHelpFlag = json["client-tutorial-battle-help"].boolean();
  app.Nocheckdid = IsNocheckdid(json);

  const bool isSteam = app.config().m_ServiceType == Config::eServiceType::Steam;
  // A copy, which the callback captures by value, because both strings are members of the title.
  const std::string page = isSteam ? strUpdateSteam : strUpdateAOS;
  GameSupport::OpenStorePage = {&app, [page] { web::openBrowser(page); }};  // outlives the title
}

// The one of the player's language, else that of the game.
static std::string textOf(const Json& texts, int32_t otherwise) {
  // The language's number is the index, so the entries in server.json must stand in the order of
  // that enum. An empty entry counts as none.
  const std::string text = texts[static_cast<size_t>(toNumber(FLocalizeString::Language()))].text();
  return text.empty() ? FLocalizeString::Instance()->GetText(otherwise) : text;
}

std::string TitleUIManager::GetClientVersionMessage(const Json& json) const {
  return textOf(json["client-version-message"], title_texts::kUpdateClient);
}

std::string TitleUIManager::GetMaintenanceText(const Json& json) const {
  const auto time = [&json](const char* key) {
    return GameSupport::GetLocalTimeByUTC0(parseDateTime(json[key].text()));
  };
  // The built-in text depends on the type: maintenance-type 2 falls back to text 802. The start
  // fills {0} and the end {1}, in the server's own text as well.
  return fillIn(
      textOf(json["maintenance-text"], title_texts::kUpdateClient + json["maintenance-type"].int32()),
      time("maintenance-starttime"), time("maintenance-endtime"));
}

// Compares the device's id with each entry of the list as plain text. An empty list exempts
// nobody, since any_of over nothing is false, and neither is anyone exempt while there is no
// platform object.
bool TitleUIManager::IsNocheckdid(const Json& json) {
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  const Json::Array& exempt = json["nocheckdid"].items();
  return platform && std::any_of(exempt.begin(), exempt.end(), [platform](const Json& id) {
           return id.text() == platform->GetDeviceUniqueID();
         });
}

// Answers the message about a new client. The address is read after OnMsg_Exit has returned, so
// that method must leave this object alive. With an empty address no page is opened.
void TitleUIManager::OnMsg_OpenAppStore() {
  OnMsg_Exit();
  if (!strUpdateAOS.empty()) web::openBrowser(strUpdateAOS);
}
