/*
 * Shows the language tabs, switches localized labels and sprites when another tab is tapped, and
 * reports the choice on closing. prevLanguage_ keeps the language found when the popup was shown,
 * initlanguage_ follows the taps, and OnClickClose compares the two. When they differ and the
 * account has netFlag set, the popup stays until the answer arrives.
 */
#include "lobby/shell/UILanguageSeletePopup.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeText.h"
#include "core/device/BannerManager.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/account.h"
#include "state/GameInfo.h"
#include "state/LocalPushNotificationManager.h"

#define LANGUAGE_NAME(member, name, ...) name,

REGISTER_CLASS(UILanguageSeletePopup)
SCREEN_LAYOUT(UILanguageSeletePopup, {.depth = 600,
                                      .scenes = {"Lobby"},
                                      .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                                      .tabs = {{"kLanguageTab", {.buttons = {LANGUAGES(LANGUAGE_NAME)}}}}})
#undef LANGUAGE_NAME

void UILanguageSeletePopup::onCreated() {
  if (kLanguageTab) kLanguageTab->EventCallBack = {this, &UILanguageSeletePopup::OnLanguageTabSelect};
  Super::onCreated();
}

void UILanguageSeletePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UILanguageSeletePopup::InitComponent() {
  initlanguage_ = prevLanguage_ = FLocalizeString::Language();
  // SelectEvent::Code marks a tab set by the program; OnLanguageTabSelect passes over it, so
  // opening reloads nothing.
  if (kLanguageTab) kLanguageTab->SetTab(toNumber(initlanguage_), SelectEvent::Code);
}

bool UILanguageSeletePopup::OnLanguageTabSelect(int32_t nSelect, SelectEvent type) {
  const auto language = static_cast<eLANGUAGE>(nSelect);
  if (type == SelectEvent::Click && language != initlanguage_) {
    initlanguage_ = language;
    ChangeLanguage(language);
  }
  return true;
}

void UILanguageSeletePopup::ChangeLanguage(eLANGUAGE e) {
  // The language is switched before the labels and sprites localize themselves again.
  FLocalizeString::Instance()->InitLocalize(e);
  FLocalizeString::Instance()->SaveLanguage();
  for (FLocalizeLabel* label : scenes::findAll<FLocalizeLabel>()) label->OnLocalize();
  for (FLocalizeSprite* sprite : scenes::findAll<FLocalizeSprite>()) sprite->OnLocalize();
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->Renewal();
}

void UILanguageSeletePopup::OnClickClose() {
  // Going from one language to another and back again leaves both fields equal, so nothing is
  // sent.
  if (initlanguage_ == prevLanguage_ || !account().netFlag) return Super::OnClickClose();
  Send_ReqUserSetCountryAndLangCode({this, &UILanguageSeletePopup::OnNetAckUserSetCountryAndLangCode});
}

void UILanguageSeletePopup::OnNetAckUserSetCountryAndLangCode(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open with the fields still unequal, so the next close sends
  // the request again.
  if (result != 0) return;
  BannerManager::Instance()->RefreshBannerImages();
  LocalPushNotificationManager* pushes = LocalPushNotificationManager::Instance();
  pushes->UnSubscribeLanguage();
  pushes->UnSubscribeNightPush();
  pushes->UnSubscribeGlobalPush();
  pushes->SetFCMSubscribe();
  Super::OnClickClose();
}
