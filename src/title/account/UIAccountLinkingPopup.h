#pragma once
// UIAccountLinkingPopup: where players secure their account against the loss of the device: they link it to
// an outside service or give its transfer code a password, and each way pays a reward once. It also resets
// everything that the device keeps.

#include <memory>
#include <vector>

#include "core/FComponent.h"
#include "core/LayerHook.h"
#include "core/enums/account.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/server.h"

struct PktMsgType;

class UIAccountLinkingPopup : public FComponent {
  CLASS(UIAccountLinkingPopup, FComponent)

  Ref<Label> NoteLabel;  // what all this is good for, or that it needs a server
  Ref<SceneObject> RootBtns;
  std::vector<Vec3> RootBtnsPos;  // the buttons stand at the first one
  Ref<Button> BtnAccountLink;
  Ref<Widget> LinkRewardEnableSpr, LinkRewardDisableSpr;
  Ref<Label> LinkRewardLabel;
  Ref<Widget> CodeRewardEnableSpr, CodeRewardDisableSpr;
  Ref<Label> CodeRewardLabel;
  FIELDS(NoteLabel, RootBtns, RootBtnsPos, BtnAccountLink, LinkRewardEnableSpr, LinkRewardDisableSpr,
         LinkRewardLabel, CodeRewardEnableSpr, CodeRewardDisableSpr, CodeRewardLabel)

  void OnClick_AccountLinkingBtn();
  void OnClick_CodeBtn();
  void OnClick_InitBtn();
  void OnClick_LinkReward();
  void OnClick_CodeReward();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_AccountLinkingBtn, OnClick_CodeBtn, OnClick_InitBtn, OnClick_LinkReward,
             OnClick_CodeReward, OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  using Answer = std::shared_ptr<PktMsgType>;
  static bool HasServer();          // or tells that it needs one
  void ShowWay(const char* popup);  // to secure the account
  void OnNetLinkAccountList(int32_t result, Answer msg);
  void OnNetAccountCode(int32_t result, Answer msg);
  void OnNetAccountReward(int32_t result, Answer msg);
  void OnMsg_DataInit();
};
