/*
 * Offers the ways to take an account over that suit the edition of the game. A finished sign-in
 * arrives in OnSignedIn, which asks for the account linked to that service; the answer starts the
 * game, and silence drops the connection. The transfer code has its own popup, opened on top of
 * this one.
 */
#include "title/account/UIAccountConnectPopup.h"

#include "core/AppMgr.h"
#include "core/FManager.h"
#include "net/rmi/NETStatic.h"
#include "state/analytics.h"
#include "title/account/take_over.h"

REGISTER_CLASS(UIAccountConnectPopup)
SCREEN_LAYOUT(UIAccountConnectPopup, {.depth = 600,
                                      .scenes = {"Title"},
                                      .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

void UIAccountConnectPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIAccountConnectPopup::InitComponent() {
  const Config::eServiceType edition = AppMgr::Instance()->config().m_ServiceType;
  const bool isJapan = edition == Config::eServiceType::Japan;
  const bool isGlobal = edition == Config::eServiceType::Global;
  if (kJapanOnlyObj) kJapanOnlyObj->setActive(isJapan);
  if (kGlobalObj) kGlobalObj->setActive(isGlobal);
  // This group is the fallback: an edition that is neither Japan nor Global gets it, so one of the
  // three conditions is true whatever the edition.
  if (SteamObj) SteamObj->setActive(!isJapan && !isGlobal);
}

void UIAccountConnectPopup::OnClick_CodeBtn() {
  take_over::PlayClick();
  if (manager()) manager()->ShowUI("AccountCodePopup", true);
}

// Their own names, which are the same in every language.
std::string UIAccountConnectPopup::GetServiceName(eAccountType service) const {
  switch (service) {
    case eAccountType::GOOGLE_PLAY: return "Game Service";
    case eAccountType::TWITTER: return "Short Messages";
    case eAccountType::FACEBOOK: return "Social Network";
    case eAccountType::LINE: return "Messenger";
    default: return Super::GetServiceName(service);
  }
}

// The service's link id goes where UIAccountCodePopup passes the transfer code. The password stays
// empty because the sign-in has already taken its place.
void UIAccountConnectPopup::OnSignedIn(eAccountType service, const std::string& linkid) {
  take_over::Ask(service, linkid, "", {this, &UIAccountConnectPopup::OnNetGetUserInfoFromAccountLink},
                 {this, &UIAccountConnectPopup::TimeOutCallback});
}

// A failed answer leaves the popup open, so another service can be tried.
void UIAccountConnectPopup::OnNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Prev_Device);
  take_over::End(*this);
  take_over::StartGame();
}

void UIAccountConnectPopup::TimeOutCallback() {
  // The network manager may be missing by now, hence the test; the player is told in either case.
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  take_over::TellNoAnswer(*this);
}
