#pragma once
// UIAccountGetCodePopup: shows the account's transfer code and gives it a password. Another device takes the
// account over with both, see UIAccountCodePopup.

#include <memory>

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"

struct PktMsgType;

class UIAccountGetCodePopup : public FComponent {
  CLASS(UIAccountGetCodePopup, FComponent)

  Ref<Label> kCodeLabel;
  Ref<TextInput> passwordInputField;
  FIELDS(kCodeLabel, passwordInputField)

  void OnClick_ApplyBtn();
  void OnClick_CopyToUserAccountID();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ApplyBtn, OnClick_CopyToUserAccountID, OnClick_CloseBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onShown() override;

 private:
  void OnNetAccountSetPassword(int32_t result, std::shared_ptr<PktMsgType> msg);
};
