/*
 * Shows one badge, found by the UID on the UIValue board, and leads to the popups that change or
 * sell it. Renewal redraws everything from the badge record, so buttons and lock follow its
 * current state. Locking goes through the server, and a good answer asks for a refresh. Without a
 * badge the screen closes itself, and its actions do nothing.
 */
#include "lobby/inventory/badges/UIBadgeInfoPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/badges/badge_details.h"
#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/badges.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBadgeInfoPopup)
SCREEN_LAYOUT(UIBadgeInfoPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"kBadgeOptGaugeUnitList", 3}}})

void UIBadgeInfoPopup::onCreated() {
  Super::onCreated();
  if (kLockToggle) kLockToggle->EventCallBack = {this, &UIBadgeInfoPopup::OnLockToggleSelect};
}

void UIBadgeInfoPopup::onShown() {
  InitComponent();
  Super::onShown();
  // The close is handed to callLater, so it isn't run from within onShown.
  if (!badge_) callLater(&UIBadgeInfoPopup::OnClickClose, 0);
}

void UIBadgeInfoPopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::BadgeUID>();
  badge_ = uid ? account().GetBadgeData(*uid) : nullptr;
}

void UIBadgeInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!badge_) return;
  const int32_t attempts = CurrentGameConfig().BadgeLvCnt;
  ShowBadgeFace(kNameLabel, kBadgeTex, badge_);
  FLocalizeString::SetLabel(kBadgeLvLabel, eTEXTID::PLUS_TEXT, badge_->Level);
  ShowBadgeOptions(kBadgeOptGaugeUnitList, badge_.get(), badge_->Level);
  FLocalizeString::SetLabel(kLevelupLabel, BadgeAttempts(badge_->RemainLvCnt));
  // One number limits both levels and attempts. If it is 5, a badge at level 3 with 2 attempts
  // left can be raised; at level 5 or with none left it can't.
  if (kLevelUpBtn) kLevelUpBtn->setEnabled(badge_->RemainLvCnt > 0 && badge_->Level < attempts);
  // Open once an attempt was used, even a failed one. With all attempts left there is nothing to
  // undo.
  if (kLevelUpResetBtn) kLevelUpResetBtn->setEnabled(badge_->RemainLvCnt < attempts);
  setActive(kLockToggle, true);
  // Marked as Code, so that OnLockToggleSelect lets it pass. As a click, each Renewal would send a
  // request.
  if (kLockToggle) kLockToggle->SetToggle(badge_->Lock ? 1 : 0, SelectEvent::Code);
  Utility::SetActive(kEquipBtn, badge_->PosKind != 0);

  // No place leads to badges: they are bought in the arena, whose stall opens there.
  if (kAcquisitionInfoUnit) kAcquisitionInfoUnit->UpdateSlot(0);
  setActive(kAcquisitionTabBtn, false);
}

void UIBadgeInfoPopup::SetToggleInfo(bool info) {
  Utility::SetActive(kInfo, info);
  Utility::SetActive(kAcquisition, !info);
}

// Other screens name badges on the board meanwhile.
void UIBadgeInfoPopup::Open(std::string_view screen) {
  if (!badge_) return;
  // Must come before ShowUI, because the popups for raising and resetting read the UID when they
  // are shown.
  UIValue::Instance()->SetValue<EParamType::BadgeUID>(badge_->BadgeUID);
  LobbyUIManager::Instance()->ShowUI(screen);
}

void UIBadgeInfoPopup::OnClick_SellBtn() {
  // A badge that is refused as in use leaves the board untouched and opens no sale.
  if (!badge_ || RefuseInUse(eContentsPosKind::BADGE, GameSupport::UseOf(*badge_))) return;
  UIValue::Instance()->SetValue<EParamType::SellSingleType>(toNumber(UISellSinglePopup::eSELLTYPE::BADGE));
  UIValue::Instance()->SetValue<EParamType::SellSingleUID>(badge_->BadgeUID);
  LobbyUIManager::Instance()->ShowUI("SellSinglePopup");
}

// A touch asks the server, whose answer turns the lock.
bool UIBadgeInfoPopup::OnLockToggleSelect(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  // 1 means locked here, as in the SetToggle call of Renewal.
  if (badge_)
    Send_ReqSetLockBadge({badge_->BadgeUID}, {nSelect != 0}, {this, &UIBadgeInfoPopup::OnNetGemLock});
  return false;
}

void UIBadgeInfoPopup::OnNetGemLock(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  MessageToastPopup::Show(eTEXTID::LOCKS_CHANGED);
  RefreshAfter(eContentsPosKind::BADGE);
}
