#pragma once
// UISignInPopup: the base of popups that offer the outside services: a button for each, and what happens when
// the player is signed in there. Some services belong to one edition of the game alone.

#include "core/FComponent.h"
#include "core/enums/account.h"

class UISignInPopup : public FComponent {
  CLASS(UISignInPopup, FComponent)

  void OnClick_AOSBtn() { StartSignIn(eAccountType::GOOGLE_PLAY); }
  void OnClick_BlogBtn() { StartSignIn(eAccountType::TWITTER); }
  void OnClick_MessengerBtn() { StartSignIn(eAccountType::LINE); }
  void OnClick_SocialBtn() { StartSignIn(eAccountType::FACEBOOK); }
  OPERATIONS(OnClick_AOSBtn, OnClick_BlogBtn, OnClick_MessengerBtn, OnClick_SocialBtn)

  void onCreated() override;

 protected:
  virtual bool MaySignIn(eAccountType /*service*/) const { return true; }
  virtual void OnSignedIn(eAccountType /*service*/, const std::string& /*linkid*/) {}
  virtual std::string GetServiceName(eAccountType service) const;

 private:
  void StartSignIn(eAccountType service);
};
