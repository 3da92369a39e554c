/*
 * Draws one badge cell and decides what a touch on it means. UpdateSlot stores the badge, its type
 * and its place, and the touch methods act on what was stored last. A tap on Equip opens the
 * choice of badges through the UIValue board, on Info it asks the team's row for its tooltip, and
 * on Slot it tells the open UIBadgeSelectPopup. Holding works for Slot alone.
 */
#include "lobby/inventory/badges/UIBatchListSlotSlot.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "lobby/inventory/badges/UIBadgeSelectPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBatchListSlotSlot)

using enum UIBatchListSlotSlot::eBadgeSlotType;

void UIBatchListSlotSlot::UpdateSlot(int32_t index, int32_t mainOptID, const Shared<BadgeData>& badge,
                                     eBadgeSlotType type, eContentsPosKind posKind, bool selected) {
  index_ = index;
  badge_ = badge;
  type_ = type;
  posKind_ = posKind;

  // A cell may have shown another badge before, so each part is switched on or off every time.
  setActive(kBatchTex, badge != nullptr);
  if (kBatchTex && badge) kBatchTex->setTexture(GameSupport::GetBadgeIcon(badge));
  setActive(kBatchLevelLabel, badge && badge->Level > 0);
  if (badge) FLocalizeString::SetLabel(kBatchLevelLabel, "+{0}", badge->Level);
  const bool isMain = badge && badge->OptID[0] == mainOptID;
  setActive(kSelSpr, isMain);
  // Both start over together, so that size and transparency stay in step.
  if (isMain)
    for (engine::Tween* tween : {kSelTweenScale.get(), kSelTweenAlpha.get()})
      if (tween) tween->restart();

  setActive(kPlusSpr, type == Equip);
  setActive(kRefreshSpr, type == Equip && badge);
  setActive(kFrmSpr, type == Slot);
  setActive(kSelFrmSpr, type == Slot && selected);
  const bool isPlaced = badge && badge->PosKind == toNumber(eContentsPosKind::ARENA);
  // Info and Equip show the place they were given. A listed badge in an ARENA place shows that
  // place counted from 1, so PosSlotNum 2 shows 3. The rest pass 0, which hides the number.
  ShowNumber(type == Info || type == Equip ? index : type == Slot && isPlaced ? badge->PosSlotNum + 1 : 0);
}

void UIBatchListSlotSlot::ShowNumber(int32_t number) {
  setActive(kSlotbgSpr, number > 0);
  FLocalizeString::SetLabel(kSlotNumLabel, toText(number));
}

// --- Touches

void UIBatchListSlotSlot::OnClick_Slot() {
  if (type_ == Equip) return ChooseBadge();
  // The first component that is a BadgeTeamRow gets the call. If there is none, the touch ends at
  // the next check.
  if (type_ == Info && badge_ && ParentGO)
    for (const auto& component : ParentGO->components())
      if (auto* row = dynamic_cast<BadgeTeamRow*>(component.get())) return row->OnShowBadgeToolTip();
  if (type_ != Slot) return;
  UIValue::Instance()->SetValue<EParamType::BadgeType>(posKind_);
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* choice = lobby ? lobby->GetActiveUI<UIBadgeSelectPopup>("BadgeSelectPopup") : nullptr;
  if (choice && badge_) choice->OnClick_BadgeSlot(badge_->BadgeUID);
}

void UIBatchListSlotSlot::ChooseBadge() const {
  constexpr int32_t kNoBadges = 3160, kAllInUse = 3227;
  const SharedList<BadgeData>& owned = account().BadgeList;
  if (owned.empty()) return MessageToastPopup::Show(kNoBadges);
  // PosKind 0 means that a badge is in no team. A filled place skips this check, because its badge
  // can still be taken out when no other is free.
  if (!badge_ && std::ranges::none_of(owned, [](const auto& badge) { return badge->PosKind == 0; }))
    return MessageToastPopup::Show(kAllInUse);
  UIValue& board = *UIValue::Instance();
  // The popup reads these when it is shown, so they must be on the board before ShowUI. Uid 0 lets
  // it pick the first badge of its list.
  board.SetValue<EParamType::BadgeSlotIndex>(index_);
  board.SetValue<EParamType::BadgeUID>(badge_ ? badge_->BadgeUID : 0);
  board.SetValue<EParamType::BadgeType>(posKind_);
  LobbyUIManager::Instance()->ShowUI("BadgeSelectPopup");
}

void UIBatchListSlotSlot::OnPressStart() {
  constexpr float kSeconds = 1.5f;
  UIHoldGauge* gauge = LobbyUIManager::HoldGauge();
  if (type_ == Slot && gauge) gauge->Show(object()->worldPosition(), kSeconds);
}

void UIBatchListSlotSlot::OnPressed() {
  UIHoldGauge* gauge = LobbyUIManager::HoldGauge();
  if (type_ == Slot && gauge) gauge->Hide();
}

void UIBatchListSlotSlot::OnPressing_Slot() {
  // The hold is complete, so the gauge goes before the details open.
  OnPressed();
  if (type_ == Slot && badge_ && ParentGO) ShowThing(eContentsPosKind::BADGE, badge_->BadgeUID);
}
