/*
 * Lets the player pick one badge for one place of a team and sends that choice to the server.
 * onShown reads place, team and badge from the UIValue board, and ListBadges fills badges_, which
 * both the list cells and the pick draw on. A touch on a cell comes back through
 * OnClick_BadgeSlot, which moves pick_ and redraws. The change button sends a request, and only a
 * successful answer closes the popup.
 */
#include "lobby/inventory/badges/UIBadgeSelectPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/inventory/badges/UIBatchListSlotSlot.h"
#include "lobby/inventory/badges/badge_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/badges.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBadgeSelectPopup)
SCREEN_LAYOUT(UIBadgeSelectPopup, {.scenes = {"Lobby"},
                                   .values = {{"Type", "Popup"}},
                                   .rows = {{"_BatchListInstance", "UIBatchListSlotSlot"}},
                                   .counts = {{"kBadgeOptGaugeUnitList", 3}}})

using enum eContentsPosKind;

void UIBadgeSelectPopup::onCreated() {
  Super::onCreated();
  if (!BatchListInstance) return;
  BatchListInstance->EventUpdate = {this, &UIBadgeSelectPopup::UpdateCell};
  BatchListInstance->EventGetItemCount = {this, &UIBadgeSelectPopup::Count};
}

void UIBadgeSelectPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// Whoever looked at a badge from here has named that one on the board: it is the pick, but what is in the
// place the account alone knows.
void UIBadgeSelectPopup::InitComponent() {
  UIValue& board = *UIValue::Instance();
  // The board counts places from 1, while PosSlotNum counts from 0: place 2 is the badge with
  // PosSlotNum 1.
  place_ = board.GetValue<EParamType::BadgeSlotIndex>().value_or(1);
  team_ = board.GetValue<EParamType::BadgeType>().value_or(ARENA) == ARENA_TOWER ? ARENA_TOWER : ARENA;
  ListBadges();
  // Without a uid on the board, or with one that isn't listed, the first badge is picked. That is
  // the placed one if there is one, as ListBadges puts it in front. An empty list leaves no pick.
  const int64_t uid = board.GetValue<EParamType::BadgeUID>().value_or(0);
  const auto named = std::ranges::find(badges_, uid, &BadgeData::BadgeUID);
  pick_ = named != badges_.end() ? *named : badges_.empty() ? nullptr : badges_.front();
  FLocalizeString::SetLabel(kSelectSlotLabel, toText(place_));
  if (BatchListInstance) BatchListInstance->UpdateList();
}

void UIBadgeSelectPopup::ListBadges() {
  badges_.clear();
  placed_ = nullptr;
  // Badges in other places of either team are left out altogether, so a badge can't be moved from
  // one place straight to another here.
  for (const Shared<BadgeData>& badge : account().BadgeList) {
    const bool isInTeam = badge->PosKind == toNumber(ARENA) || badge->PosKind == toNumber(ARENA_TOWER);
    if (!isInTeam)
      badges_.push_back(badge);
    else if (!placed_ && badge->PosKind == toNumber(team_) && badge->PosSlotNum + 1 == place_)
      placed_ = badge;
  }
  // SortUp is static: it stays true for whoever sorts badges after this.
  BadgeData::SortUp = true;
  std::ranges::stable_sort(
      badges_, [](const auto& a, const auto& b) { return BadgeData::CompareFuncOptID(*a, *b) < 0; });
  // Put in after the sort, so that it leads the list whatever its options are.
  if (placed_) badges_.insert(badges_.begin(), placed_);
}

void UIBadgeSelectPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIBatchListSlotSlot>();
  if (!slot) return;
  const auto badge = index >= 0 && index < Count() ? badges_[static_cast<size_t>(index)] : nullptr;
  // The cell opens the details of a held badge only if ParentGO is set.
  slot->ParentGO = object();
  slot->UpdateSlot(index, 0, badge, UIBatchListSlotSlot::eBadgeSlotType::Slot, team_,
                   badge && badge == pick_);
}

void UIBadgeSelectPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const int32_t level = pick_ ? pick_->Level : 0;
  ShowBadgeFace(kBatchNameLabel, kBatchTex, pick_);
  ShowBadgeFace(kSelectBadgeNameLabel, nullptr, pick_);
  ShowBadgeOptions(kBadgeOptGaugeUnitList, pick_.get(), level);
  // Level 0 shows no level at all instead of "+0".
  setActive(kBadgeLevelLabel, level != 0);
  FLocalizeString::SetLabel(kBadgeLevelLabel, eTEXTID::PLUS_TEXT, level);
  FLocalizeString::SetLabel(kLevelupLabel, pick_ ? BadgeAttempts(pick_->RemainLvCnt) : "");
  // The same comparison decides in OnClick_ChangeBtn what is sent, so text and request have to
  // change together.
  FLocalizeString::SetLabel(kChangeBtnLabel, pick_ && pick_ == placed_ ? eTEXTID::RELESE : eTEXTID::CHANGE2);
  if (BatchListInstance) BatchListInstance->RefreshNotMove();
}

void UIBadgeSelectPopup::OnClick_BadgeSlot(int64_t uid) {
  const auto badge = std::ranges::find(badges_, uid, &BadgeData::BadgeUID);
  if (badge == badges_.end()) return;
  pick_ = *badge;
  Renewal(true);
}

void UIBadgeSelectPopup::OnClick_ChangeBtn() {
  const OnReceiveCallBack answer{this, &UIBadgeSelectPopup::OnNet_AckApplyPosBadge};
  if (!pick_) return;
  // Touching the badge that is already there takes it out. Otherwise the place goes out counted
  // from 0, so place 3 is sent as 2.
  if (pick_ == placed_)
    Send_ReqApplyOutPosBadge(pick_->BadgeUID, answer);
  else
    Send_ReqApplyPosBadge(pick_->BadgeUID, place_ - 1, team_, answer);
}

// After an error the popup stays open with its pick, so the player can try again.
void UIBadgeSelectPopup::OnNet_AckApplyPosBadge(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  if (team_ == ARENA_TOWER)
    for (const char* screen : {"ArenaTowerMainPanel", "ArenaTowerStagePanel"})
      LobbyUIManager::Instance()->Renewal(screen);
  OnClickClose();
}

// The back button comes through here too, so these two screens are renewed even when nothing was
// changed.
void UIBadgeSelectPopup::OnClickClose() {
  for (const char* screen : {"ArenaMainPanel", "ArenaBattleConfirmPopup"})
    LobbyUIManager::Instance()->Renewal(screen);
  Super::OnClickClose();
}
