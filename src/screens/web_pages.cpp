/*
 * Decides whether and where a web page opens, and when to ask for a rating. OpenWebView gives the
 * address to the browser on Steam and elsewhere passes it to the popup over the UIValue board; the
 * relocation notice goes through it after its own checks.
 */
#include "screens/web_pages.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "engine/store/settings.h"
#include "engine/web/web.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

namespace GameSupport {

using eServiceType = Config::eServiceType;

static eServiceType service() { return AppMgr::Instance()->config().m_ServiceType; }

void OpenWebView(const std::string& title, const std::string& address) {
  if (service() == eServiceType::Steam) {
    web::openBrowser(address);
    return;
  }
  if (!web::isPage(address)) return;
  // Both values are written before ShowUI, because the popup reads them as it is shown.
  UIValue::Instance()->SetValue<EParamType::WebViewTitle>(title);
  UIValue::Instance()->SetValue<EParamType::WebViewAddr>(address);
  if (FManager* manager = FManager::Current()) manager->ShowUI("WebViewPopup", true);
}

// The language's number is the index of its ending: with three endings, language 2 gets the last
// one and language 3 the plain address.
std::string GetServiceTypeWebAddr(const std::string& address) {
  const auto& endings = CurrentGameConfig().WebLanguageAddrList;
  const auto language = static_cast<size_t>(FLocalizeString::Language());
  if (service() == eServiceType::Japan || language >= endings.size()) return address;
  return address + endings[language];
}

void OpenWebView_ServerRelocate(const std::string& title, const std::string& address) {
  const bool isOffered =
      service() == eServiceType::Japan && AppMgr::Instance()->HasContentFlag(eContentType::SERVER_RELOCATE);
  // The exchange stands last, so the notice is marked as shown only when the other checks let it
  // through.
  if (!isOffered || address.empty() || std::exchange(account().IsShowServerRelocateNotice, true)) return;
  OpenWebView(title, address);
}

void ShowReviewPopup() {
  constexpr const char* kAsked = "REVIEW_STORE";
  constexpr int32_t kTitle = 1512, kText = 1513;
  const bool isTooEarly = account().UserData->Level < CurrentGameConfig().ReviewOpenRank;
  if (AppMgr::Instance()->Review || isTooEarly || settings::has(kAsked)) return;
  // Stored before the question opens, so it isn't asked again whatever the answer, even if the
  // program ends meanwhile.
  settings::setText(kAsked, "OPEN");
  settings::flush();
  MessagePopup::CYN(kTitle, kText, eTEXTID::YES, eTEXTID::CANCEL, [] { OpenStorePage(); });
}

}  // namespace GameSupport
