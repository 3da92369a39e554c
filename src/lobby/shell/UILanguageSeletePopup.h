#pragma once
// UILanguageSeletePopup: changes the language of the game. A tap shows it in the new language at once; the
// server hears of it when the popup closes.

#include <memory>

#include "core/FLocalizeString.h"
#include "core/widgets/FTab.h"

struct PktMsgType;

class UILanguageSeletePopup : public FComponent {
  CLASS(UILanguageSeletePopup, FComponent)

  Ref<FTab> kLanguageTab;  // in the order of eLANGUAGE
  FIELDS(kLanguageTab)

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  static void ChangeLanguage(eLANGUAGE e);

  void InitComponent() override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnLanguageTabSelect(int32_t nSelect, SelectEvent type);
  void OnNetAckUserSetCountryAndLangCode(int32_t result, std::shared_ptr<PktMsgType> msg);

  eLANGUAGE initlanguage_ = eLANGUAGE::KOR;
  eLANGUAGE prevLanguage_ = eLANGUAGE::KOR;  // when it was opened
};
