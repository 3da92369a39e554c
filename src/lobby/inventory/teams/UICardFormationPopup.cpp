/*
 * Lists the card teams that pass a filter and draws them for one kind of content. Open puts the
 * content on the board and shows a screen; InitComponent reads it back and resets the filter.
 * SetFilter rebuilds teams_, from which the list widget then draws its rows through Count and
 * UpdateRow. Renewal redraws the same teams without filtering again.
 */
#include "lobby/inventory/teams/UICardFormationPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardFormationPopup)
REGISTER_CLASS(UICardFormationinfoPopup)
SCREEN_LAYOUT(UICardFormationPopup, {.scenes = {"Lobby"},
                                     .values = {{"Type", "Popup"}},
                                     .rows = {{"_CardTeamListInstance", "UICardTeamSlot"}}})
SCREEN_LAYOUT(UICardFormationinfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICardFormationPopup::Open(eCharSelectFlag content) {
  // It has to be on the board before ShowUI, because InitComponent reads it when the popup is
  // shown.
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(content);
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.ShowUI(lobby.GetUI("ArmoryPopup") ? "ArmoryPopup" : "CardFormationPopup");
}

// --- The list

void UICardFormationPopup::onCreated() {
  Super::onCreated();
  if (!CardTeamListInstance) return;
  // Bound at creation, so that the callbacks are in place before SetFilter first calls UpdateList.
  CardTeamListInstance->EventUpdate = {this, &UICardFormationPopup::UpdateRow};
  CardTeamListInstance->EventGetItemCount = {this, &UICardFormationPopup::Count};
}

void UICardFormationPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UICardFormationPopup::InitComponent() {
  // Without a value on the board the popup works for USER_INFO.
  content_ =
      UIValue::Instance()->GetValue<EParamType::CardFormationType>().value_or(eCharSelectFlag::USER_INFO);
  // Each showing starts unfiltered, and this call is also what first fills teams_ for the new
  // content.
  SetFilter(CardTeamFilter::kAll, CardTeamFilter::kAll, CardTeamFilter::kAll);
}

void UICardFormationPopup::SetFilter(int32_t flagFilter, int32_t optFilter, int32_t favorFilter) {
  filter_ = {flagFilter, optFilter, favorFilter};
  // teams_ must be replaced before UpdateList, since the list takes its count and rows from it.
  // The pointers lead to teams held elsewhere, which must outlive the list.
  teams_ = ListCardTeams(filter_, content_);
  if (CardTeamListInstance) CardTeamListInstance->UpdateList();
  Utility::SetActive(kCardListNoneObj, teams_.empty());
}

GameSupport::BagFilter UICardFormationPopup::Filter() const {
  // The shared filter screen works with unsigned masks. The casts here and in the setter below
  // keep the bits, so a filter survives the way there and back: -1 becomes 0xFFFFFFFF and then -1
  // again.
  return {.teamStates = static_cast<uint32_t>(filter_.flagFilter),
          .teamEffects = static_cast<uint32_t>(filter_.optFilter),
          .teamStars = static_cast<uint32_t>(filter_.favorFilter)};
}

void UICardFormationPopup::SetFilter(const GameSupport::BagFilter& filter) {
  SetFilter(static_cast<int32_t>(filter.teamStates), static_cast<int32_t>(filter.teamEffects),
            static_cast<int32_t>(filter.teamStars));
}

void UICardFormationPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kFavorLimitLabel, eTEXTID::DONE_OF_TEXT,
                            static_cast<int32_t>(account().CardFormationFavorList.size()),
                            CurrentGameConfig().CardFormationFavoritesCount);
  Utility::SetActive(kCardListNoneObj, teams_.empty());
  // The rows are redrawn in place, so the player keeps the scroll position after choosing a team
  // or a favourite.
  if (CardTeamListInstance) CardTeamListInstance->RefreshNotMove();
}

void UICardFormationPopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UICardTeamSlot>();
  // An index outside teams_ is passed over, so the cast to size_t below never sees a negative one.
  if (!slot || index < 0 || index >= Count()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*teams_[static_cast<size_t>(index)], content_);
}

// --- Buttons

void UICardFormationPopup::OnClick_CardFormationInfoBtn() {
  LobbyUIManager::Instance()->ShowUI("CardFormationinfoPopup");
}

void UICardFormationPopup::OnClick_FilterBtn() {
  // The filter screen learns from this name whom it works for, so it must be set before that
  // screen opens.
  UIValue::Instance()->SetValue<EParamType::FilterOpenUI>("CardFormationPopup");
  LobbyUIManager::Instance()->ShowUI("ItemFilterPopup");
}

void UICardFormationPopup::OnClickClose() {
  // These screens may show the chosen team, so they are renewed before the popup closes.
  for (const char* opener : {"ArmoryPopup", "ArenaMainPanel", "ArenaBattleConfirmPopup", "CharMainPanel"})
    LobbyUIManager::Instance()->Renewal(opener);
  Super::OnClickClose();
}
