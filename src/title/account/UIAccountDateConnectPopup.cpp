/*
 * Links the signed-in account to an outside service and shows the state of each one. OnSignedIn
 * sends the link request; its answer names the service in a toast, closes the popup and fetches
 * the list of links anew, so that AccountLinkingPopup can redraw from it. The states shown here
 * come from that same list in the account's data.
 */
#include "title/account/UIAccountDateConnectPopup.h"

#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/Screens.h"
#include "requests/account.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "title/account/account_texts.h"

REGISTER_CLASS(UIAccountDateConnectPopup)
SCREEN_LAYOUT(UIAccountDateConnectPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIAccountDateConnectPopup::onShown() {
  Super::onShown();
  InitComponent();
}

void UIAccountDateConnectPopup::InitComponent() {
  const Config::eServiceType edition = AppMgr::Instance()->config().m_ServiceType;
  // Each group needs an exact match, so an edition outside these three shows none of them.
  const auto show = [edition](SceneObject* group, Config::eServiceType its) {
    if (group) group->setActive(edition == its);
  };
  show(kJapanOnlyObj, Config::eServiceType::Japan);
  show(kGlobalObj, Config::eServiceType::Global);
  show(kSteamObj, Config::eServiceType::Steam);
  Renewal(true);
}

// Fills the labels of all three groups, hidden ones included, so it needn't know which edition is
// running.
void UIAccountDateConnectPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  for (const StateLabels* group : {&kJapanOnlyStates, &kGlobalStates, &kSteamStates}) {
    SetConnectState(eAccountType::GOOGLE_PLAY, group->kAOS);
    SetConnectState(eAccountType::TWITTER, group->kBlog);
    SetConnectState(eAccountType::LINE, group->kMessenger);
    SetConnectState(eAccountType::FACEBOOK, group->kSocial);
  }
}

// The first link of the kind wins. An empty pointer means not linked, and MaySignIn relies on that
// to refuse a second link to the same service.
std::shared_ptr<AccounLinkData> UIAccountDateConnectPopup::GetConnectState(eAccountType kind) {
  for (const auto& link : account().UserData->AccountLinkList)
    if (link->Type == kind) return link;
  return nullptr;
}

void UIAccountDateConnectPopup::SetConnectState(eAccountType kind, Label* label) {
  constexpr int32_t kNotLinked = 1035, kLinked = 1036;
  FLocalizeString::SetLabel(label, GetConnectState(kind) ? kLinked : kNotLinked);
}

void UIAccountDateConnectPopup::OnSignedIn(eAccountType service, const std::string& linkid) {
  // Kept for the answer, which brings only a result and a message but has to name the service.
  accounttype = service;
  Send_ReqAddLinkAccountAuth(service, linkid, {this, &UIAccountDateConnectPopup::OnNetAddLinkAccountAuth});
}

void UIAccountDateConnectPopup::OnNetAddLinkAccountAuth(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  MessageToastPopup::Show(
      FLocalizeString::Instance()->GetText(account_texts::kLinked, GetServiceName(accounttype)));
  OnClickClose();
  // The popup has been closed by now, so the callback captures nothing of it and finds the other
  // screen by name. If the list fails to arrive, that screen isn't redrawn from here.
  Send_ReqLinkAccountList([](int32_t listed, std::shared_ptr<PktMsgType>) {
    if (listed == 0) Screens::Instance().Renewal("AccountLinkingPopup");
  });
}
