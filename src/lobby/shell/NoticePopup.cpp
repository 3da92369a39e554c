/*
 * Shows one notice at a time and queues those that arrive meanwhile. NoticePopup::ShowText looks
 * up the lobby's popup and hands it the notice; outside the lobby the call does nothing.
 * InitNoticePopup shows it and starts the timer that closes it, a tap closes it earlier, and
 * OnClose brings up the next one from PopupList. A tap acts on shown_, the notice on screen, not
 * on a queued one.
 */
#include "lobby/shell/NoticePopup.h"

#include "assets/ResourceMgr.h"
#include "core/CurrentGameConfig.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/tutorial.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UINoticePopup)
SCREEN_LAYOUT(UINoticePopup, {.depth = 930,
                              .scenes = {"Lobby"},
                              .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                              .controls = {{"OnClick_BG", "kBGBtn"}}})

void NoticePopup::ShowText(UINoticePopup::eTYPE type, UIText text, const std::string& res,
                           UINoticePopup::eRUNTYPE runtype, int64_t value1, int32_t value2) {
  if (UINoticePopup* popup = GetNoticePopup())
    popup->InitNoticePopup({type, text, res, runtype, value1, value2});
}

UINoticePopup* NoticePopup::GetNoticePopup() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->GetUI<UINoticePopup>("NoticePopup") : nullptr;
}

void UINoticePopup::InitNoticePopup(const PopupData& notice) {
  if (object()->activeSelf()) {
    PopupList.push_back(notice);
    return;
  }
  shown_ = notice;
  cancelLater(&FComponent::OnClickClose);
  SetUIActive(true, true);
  FLocalizeString::SetLabel(kTextLabel, notice.Text);
  ShowIcon(notice);
  setActive(kBGBtn, true);
  callLater(&FComponent::OnClickClose, CurrentGameConfig().NoticePopupDuration);
}

// Without an icon the text takes its place, too.
void UINoticePopup::MakeRoomForIcon(bool hasIcon) {
  constexpr int32_t kRoom = 42;
  // The steps are relative, so they are taken only on a change: from icon to plain text the label
  // moves by -42 and grows by 42, and the next icon takes both back.
  if (!kTextLabel || std::exchange(hasIcon_, hasIcon) == hasIcon) return;
  const int32_t room = hasIcon ? kRoom : -kRoom;
  SceneObject& text = *kTextLabel->object();
  text.setPosition(text.position() + Vec3{static_cast<float>(room), 0, 0});
  kTextLabel->setWidth(kTextLabel->width() - room);
}

void UINoticePopup::ShowIcon(const PopupData& notice) {
  MakeRoomForIcon(notice.Type != eTYPE::TEXT);
  setActive(kIconTex, notice.Type == eTYPE::TEX);
  setActive(kIconSpr, notice.Type == eTYPE::SPR);
  if (notice.Type == eTYPE::TEX && kIconTex)
    kIconTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", notice.Res + ".png"));
  if (notice.Type != eTYPE::SPR || !kIconSpr) return;
  kIconSpr->setSpriteName(notice.Res);
  kIconSpr->makeNaturalSize();
}

void UINoticePopup::OnClick_BG() {
  if (GameSupport::IsTutorial()) return;
  if (shown_.RunType != eRUNTYPE::NONE) {
    // The board is filled before the panel is asked for, as the next screen reads it; CHARSKILL
    // leads to tab 2.
    UIValue& values = *UIValue::Instance();
    values.SetValue<EParamType::CharSelUID>(shown_.Value1);
    values.SetValue<EParamType::CharSelTableID>(shown_.Value2);
    values.SetValue<EParamType::CharInfoTab>(toNumber(shown_.RunType));
    if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->SetPanelType(ePANELTYPE::CHARINFO, false);
  }
  OnClickClose();
}

void UINoticePopup::OnClickClose() {
  // After a tap the timer is still pending; left running, it would cut the next notice short.
  cancelLater(&FComponent::OnClickClose);
  Super::OnClickClose();
}

void UINoticePopup::OnClose() {
  Super::OnClose();
  if (PopupList.empty()) return;
  const PopupData next = std::move(PopupList.front());
  // Removed before the call, which shows the notice only if the object is inactive by now and
  // otherwise queues it again.
  PopupList.pop_front();
  InitNoticePopup(next);
}
