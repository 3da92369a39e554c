#pragma once
// UILawPopup: the terms of service and the privacy policy, which a player accepts before the first start.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/text_list.h"

class UILawPopup : public FComponent {
  CLASS(UILawPopup, FComponent)

  Ref<Label> kTitleLabel, kAgreeLabel;
  Ref<TextList> kTermsofUseLabel, kPrivacyPolicyLabel;
  FIELDS(kTitleLabel, kAgreeLabel, kTermsofUseLabel, kPrivacyPolicyLabel)

  void OnClick_OKBtn();
  void OnClick_CloseBtn();
  OPERATIONS(OnClick_OKBtn, OnClick_CloseBtn)

  void InitComponent() override;
  void OnClickClose() override { OnClick_CloseBtn(); }
  void onShown() override;
};
