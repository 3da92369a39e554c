#pragma once
// UIAccountCodePopup: on the title, takes an account over with its transfer code and password.

#include <memory>

#include "core/FComponent.h"
#include "engine/ui/text_input.h"

struct PktMsgType;

class UIAccountCodePopup : public FComponent {
  CLASS(UIAccountCodePopup, FComponent)

  Ref<TextInput> kCodeInputField, kPasswordInputField;
  FIELDS(kCodeInputField, kPasswordInputField)

  void OnClick_LoadBtn();
  void OnClick_CloseBtn();
  OPERATIONS(OnClick_LoadBtn, OnClick_CloseBtn)

  void InitComponent() override;
  void onShown() override;

 private:
  void OnNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType> msg);
  void TimeOutCallback();
  void CloseAccountConnectPopup();
};
