#pragma once
// UIAccountConnectPopup: on the title, takes over the account that an outside service is linked to, or leads
// to UIAccountCodePopup.

#include <memory>

#include "title/account/UISignInPopup.h"

struct PktMsgType;

class UIAccountConnectPopup : public UISignInPopup {
  CLASS(UIAccountConnectPopup, UISignInPopup)

  // One of these groups is shown, by the edition of the game. The PC store signs in by itself.
  Ref<SceneObject> kJapanOnlyObj, kGlobalObj, SteamObj;
  FIELDS(kJapanOnlyObj, kGlobalObj, SteamObj)

  void OnClick_CodeBtn();
  void OnClick_CancelBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CodeBtn, OnClick_CancelBtn)

  void InitComponent() override;
  void onShown() override;

 private:
  std::string GetServiceName(eAccountType service) const override;
  void OnSignedIn(eAccountType service, const std::string& linkid) override;
  void OnNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType> msg);
  void TimeOutCallback();
};
