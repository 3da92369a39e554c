/*
 * Runs the sign-in with an outside service on behalf of the popups derived from it. A button leads
 * to StartSignIn, which ignores services that this edition doesn't offer or that MaySignIn turns
 * down, and then asks the platform for a link ID. OnSignedIn receives that ID and the derived
 * class decides what to do with it; without one the player gets a message that names the service.
 */
#include "title/account/UISignInPopup.h"

#include "core/AppMgr.h"
#include "core/platform/SignIn.h"
#include "core/platform/services.h"
#include "screens/MessagePopup.h"
#include "title/account/account_texts.h"
#include "title/account/take_over.h"

REGISTER_CLASS(UISignInPopup)

using eServiceType = Config::eServiceType;

static bool isOffered(eAccountType service) {
  const eServiceType edition = AppMgr::Instance()->config().m_ServiceType;
  if (service == eAccountType::TWITTER) return edition == eServiceType::Japan;
  if (service == eAccountType::FACEBOOK) return edition == eServiceType::Global;
  return true;
}

static void prepareSocialNetwork() {
  SocialNetwork& network = SocialNetwork::Instance();
  if (network.IsInitialized()) return network.ActivateApp();
  network.Init([] {
    // Init can end without success, so the state is looked at again before the app is activated.
    if (SocialNetwork::Instance().IsInitialized()) SocialNetwork::Instance().ActivateApp();
  });
}

void UISignInPopup::onCreated() {
  Super::onCreated();
  SignIn::Instance().Prepare();
  if (isOffered(eAccountType::FACEBOOK)) prepareSocialNetwork();
}

std::string UISignInPopup::GetServiceName(eAccountType service) const {
  // The texts must stand in the order of the enum's numbers: a service numbered 2 takes text 302.
  return FLocalizeString::Instance()->GetText(account_texts::kServiceNames + toNumber(service));
}

void UISignInPopup::StartSignIn(eAccountType service) {
  take_over::PlayClick();
  if (!isOffered(service) || !MaySignIn(service)) return;
  // The network can't be asked before it is initialised, so this press only starts that, for
  // instance when the attempt in onCreated failed.
  if (service == eAccountType::FACEBOOK && !SocialNetwork::Instance().IsInitialized())
    return SocialNetwork::Instance().Init({});  // the next press signs in
  SignIn::Instance().Ask(service, {this, [this, service](const std::optional<std::string>& linkId) {
                                     if (linkId) return OnSignedIn(service, *linkId);
                                     MessagePopup::OK(eTEXTID::TITLE_NOTICE,
                                                      FLocalizeString::Instance()->GetText(
                                                          account_texts::kNoSignIn, GetServiceName(service)));
                                   }});
}
