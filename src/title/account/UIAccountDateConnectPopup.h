#pragma once
// UIAccountDateConnectPopup: links the account to an outside service, and shows which are linked already.

#include <memory>

#include "engine/ui/label.h"
#include "title/account/UISignInPopup.h"

struct AccounLinkData;
struct PktMsgType;

class UIAccountDateConnectPopup : public UISignInPopup {
  CLASS(UIAccountDateConnectPopup, UISignInPopup)

  // Says beside each service whether it is linked. A service that an edition doesn't have has no label.
  struct StateLabels {
    Ref<Label> kAOS, kBlog, kMessenger, kSocial;
    FIELDS(kAOS, kBlog, kMessenger, kSocial)
  };
  // One of these groups is shown, by the edition of the game.
  Ref<SceneObject> kJapanOnlyObj, kGlobalObj, kSteamObj;
  StateLabels kJapanOnlyStates, kGlobalStates, kSteamStates;
  FIELDS(kJapanOnlyObj, kGlobalObj, kSteamObj, kJapanOnlyStates, kGlobalStates, kSteamStates)

  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CloseBtn)

  static std::shared_ptr<AccounLinkData> GetConnectState(eAccountType kind);  // none when it isn't linked

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  static void SetConnectState(eAccountType kind, Label* label);
  bool MaySignIn(eAccountType service) const override { return !GetConnectState(service); }
  void OnSignedIn(eAccountType service, const std::string& linkid) override;
  void OnNetAddLinkAccountAuth(int32_t result, std::shared_ptr<PktMsgType> msg);

  eAccountType accounttype = eAccountType::DEFAULT;  // that is being linked
};
