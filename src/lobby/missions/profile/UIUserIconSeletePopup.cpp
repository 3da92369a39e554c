/*
 * Lists the icons a player may look at, previews the one that was touched, and asks the server to
 * put it on. InitComponent builds the sorted list and starts from the icon in use; a touched row
 * calls SetSeleteID, which repaints the preview and the rows. The choice stays local until
 * OnClick_ChangeBtn sends it, and a successful answer closes the popup.
 */
#include "lobby/missions/profile/UIUserIconSeletePopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/account.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserIconSeletePopup)
REGISTER_CLASS(UIUserIconListSlot)
SCREEN_LAYOUT(UIUserIconSeletePopup, {.depth = 420,
                                      .scenes = {"Lobby"},
                                      .values = {{"Type", "Popup"}},
                                      .rows = {{"_UserIconListInstance", "UIUserIconListSlot"}}})

// --- The icons

void UIUserIconSeletePopup::onCreated() {
  Super::onCreated();
  if (!UserIconListInstance) return;
  UserIconListInstance->EventUpdate = {this, &UIUserIconSeletePopup::UpdateUserIconListSlot};
  UserIconListInstance->EventGetItemCount = {this, &UIUserIconSeletePopup::GetUserIconElementCount};
  UserIconListInstance->InitBottomFixing();
}

void UIUserIconSeletePopup::onShown() {
  // Runs at each opening, so the selection starts from the icon in use again, even if another one
  // was being looked at when the popup last closed.
  InitComponent();
  Super::onShown();
}

void UIUserIconSeletePopup::InitComponent() {
  seletemarkid_ = account().UserData->UserMarkID;
  icons_ = Rows().FindAllUserMark(
      [](const UserIcon& icon) { return icon.PreVisible != 0 || account().IsUserMark(icon.ID); });
  // Icons with the same OrderNum keep the order in which they were found, so the list doesn't
  // shuffle between openings.
  std::ranges::stable_sort(icons_, {}, &UserIcon::OrderNum);
  if (UserIconListInstance) UserIconListInstance->UpdateList();
}

void UIUserIconSeletePopup::UpdateUserIconListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIUserIconListSlot>();
  if (!slot || index < 0 || index >= GetUserIconElementCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*icons_[static_cast<size_t>(index)], seletemarkid_);
}

void UIUserIconListSlot::UpdateSlot(const UserIcon& icon, int32_t seletemarkid) {
  constexpr size_t kLocked = 1;
  id_ = icon.ID;
  const bool isOwned = account().IsUserMark(icon.ID);
  const auto& colors = CurrentGameConfig().TextColor;
  setActive(kSelSpr, icon.ID == seletemarkid);
  setActive(kLockSpr, !isOwned);
  if (!kIcoTex) return;
  kIcoTex->setTexture(GameSupport::GetUserMarkIconTexture(icon.ID));
  // Icons that aren't owned are tinted with the second colour. If the list of colours has fewer
  // than two, they stay white rather than reading past its end.
  kIcoTex->setColor(isOwned || colors.size() <= kLocked ? Color{1, 1, 1, 1} : colors[kLocked]);
}

void UIUserIconListSlot::OnClick_Slot() {
  if (auto* popup = ParentGO ? ParentGO->get<UIUserIconSeletePopup>() : nullptr) popup->SetSeleteID(id_);
}

// --- The selected one

void UIUserIconSeletePopup::SetSeleteID(int32_t id) {
  seletemarkid_ = id;
  Renewal(true);
}

void UIUserIconSeletePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const UserIcon* icon = Rows().FindUserMark(seletemarkid_);
  // The member pointer says which text of the icon goes into the label, so all three labels share
  // one rule: an id without a row empties them.
  const auto show = [icon](Label* label, int32_t UserIcon::*text) {
    FLocalizeString::SetLabel(label,
                              icon ? FLocalizeString::Instance()->GetText(icon->*text) : std::string());
  };
  if (kUserIconTex) kUserIconTex->setTexture(GameSupport::GetUserMarkIconTexture(seletemarkid_));
  show(kGetLabel, &UserIcon::Name);
  show(kGetDescLabel, &UserIcon::Desc);
  show(kConceptDescLabel, &UserIcon::GetDesc);
  if (kChangeBtn && icon) kChangeBtn->setEnabled(account().IsUserMark(icon->ID));
  // The rows get the selected id from the popup when they are updated, so they have to be
  // refreshed for the mark to move.
  if (UserIconListInstance) UserIconListInstance->RefreshNotMove();
}

void UIUserIconSeletePopup::OnClick_ChangeBtn() {
  if (!Rows().FindUserMark(seletemarkid_) || !account().IsUserMark(seletemarkid_)) return;
  // The icon already in use needs no request; the popup just closes.
  if (seletemarkid_ == account().UserData->UserMarkID) return OnClickClose();
  Send_ReqUserSetMark(seletemarkid_, {this, &UIUserIconSeletePopup::OnNetChangeUserMark});
}

void UIUserIconSeletePopup::OnNetChangeUserMark(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  LobbyUIManager::Instance()->Renewal("TopPanel");
  OnClickClose();
}

void UIUserIconSeletePopup::OnClickClose() {
  // The new icons are dropped before the profile is renewed, because its notice depends on
  // NewIconList. The other way round it would be painted from the old list.
  account().DeleteNewIcon();
  LobbyUIManager::Instance()->Renewal("UserInfoPopup");
  Super::OnClickClose();
}
