#include "lobby/inventory/teams/UICardTeamSlot.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/collection_bonuses.h"
#include "rules/growth.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardTeamStateUnit)
REGISTER_CLASS(UICardTeamSlot)
SCREEN_LAYOUT(UICardTeamSlot, {.counts = {{"kCardItemListSlot", 3}, {"kCardTeamStateUnit", 3}}})

static GameInfo& account() { return *GameInfo::Instance(); }
static std::array<int32_t, 3> cardsOf(const GameTable::CardFormation::Param& team) {
  return {team.CardID1, team.CardID2, team.CardID3};
}

// --- How complete it is

CardTeamState CardTeamState::OfCard(int32_t cardId) {
  CardTeamState state;
  GameSupport::GetAddCardFormationEffectValue(cardId, state.isThere, state.isGrown, state.isLoved);
  if (!state.isThere) state.isGrown = state.isLoved = false;
  return state;
}

CardTeamState CardTeamState::Of(const GameTable::CardFormation::Param& team) {
  CardTeamState all;
  for (const int32_t id : cardsOf(team)) {
    const CardTeamState card = OfCard(id);
    all = {all.isThere && card.isThere, all.isGrown && card.isGrown, all.isLoved && card.isLoved};
  }
  return all;
}

void UICardTeamStateUnit::UpdateSlot(const CardTeamState& state) {
  constexpr float kReached = 1, kNotYet = 0.25f;
  const auto show = [](Sprite* sign, bool isReached) {
    if (sign) sign->setAlpha(isReached ? kReached : kNotYet);
  };
  show(kNew, state.isThere);
  show(kLevel, state.isGrown);
  show(kFaver, state.isLoved);
}

// --- What it shows

void UICardTeamSlot::onCreated() {
  Super::onCreated();
  if (kFavorToggle) kFavorToggle->EventCallBack = {this, &UICardTeamSlot::CardFavorToggleCallBack};
}

void UICardTeamSlot::UpdateSlot(const GameTable::CardFormation::Param& team, eCharSelectFlag content) {
  team_ = &team;
  content_ = content;
  const CardTeamState state = CardTeamState::Of(team);
  const bool isComplete = state.IsComplete();
  const bool isChosen = isComplete && GameSupport::GetSelectCardFormationID(content) == team.ID;
  setActive(kSelSpr, isChosen);
  setActive(kConfirmBGSpr, isChosen);
  setActive(kCancelBtn, isChosen);
  setActive(kNormalBGSpr, isComplete && !isChosen);
  setActive(kConfirmBtn, isComplete && !isChosen);
  setActive(kDimdBGSpr, !isComplete);
  setActive(kDimdBtn, !isComplete);

  FLocalizeString::SetLabel(kCardFormationNameLabel, team.Name);
  FLocalizeString::SetLabel(kEffectDescLabel, team.Desc,
                            GameSupport::battleOptionValue(team.FormationBOSetID1, 0),
                            GameSupport::battleOptionValue(team.FormationBOSetID2, 0));
  ShowCards();
  ShowLife(state);
  setActive(kFavorToggle, isComplete);
  const auto& favourites = account().CardFormationFavorList;
  const bool isFavourite = std::ranges::find(favourites, team.ID) != favourites.end();
  if (kFavorToggle) kFavorToggle->SetToggle(isFavourite ? 0 : 1, SelectEvent::Code);
}

void UICardTeamSlot::ShowCards() {
  const std::array cards = cardsOf(*team_);
  for (size_t i = 0; i < cards.size(); ++i) {
    const auto* row = Rows().FindCard(cards[i]);
    const CardTeamState state = CardTeamState::OfCard(cards[i]);
    if (i < kCardTeamStateUnit.size() && kCardTeamStateUnit[i]) {
      kCardTeamStateUnit[i]->SetActive(row != nullptr);
      kCardTeamStateUnit[i]->UpdateSlot(state);
    }
    if (i >= kCardItemListSlot.size() || !kCardItemListSlot[i]) continue;
    kCardItemListSlot[i]->SetActive(row != nullptr);
    kCardItemListSlot[i]->ParentGO = object();
    if (!row) continue;
    kCardItemListSlot[i]->UpdateSlot(UIItemListSlot::ePosType::Book, 0, row, !state.isThere);
    kCardItemListSlot[i]->SetCountLabel("");
  }
}

void UICardTeamSlot::ShowLife(const CardTeamState& state) {
  constexpr int32_t kPercent = 273, kReached = 224, kNotYet = 223;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto show = [&](Label* label, float percent, bool isReached) {
    FLocalizeString::SetLabel(label, isReached ? kReached : kNotYet, texts.GetText(kPercent, percent));
  };
  show(kGetHPValue, team_->GetHP, state.isThere);
  show(kLevelHPValue, team_->LevelHP, state.isThere && state.isGrown);
  show(kFavorHPValue, team_->FavorHP, state.isThere && state.isLoved);
}

// --- Taking it along

void UICardTeamSlot::Choose(int32_t team, const OnReceiveCallBack& answer) {
  const auto id = static_cast<uint32_t>(team);
  switch (content_) {
    case eCharSelectFlag::ARENA: account().Send_ReqSetArenaTeam(account().TeamcharList, id, answer); return;
    case eCharSelectFlag::ARENATOWER:
      account().Send_ReqSetArenaTowerTeam(account().TowercharList, id, answer);
      return;
    default: account().Send_ReqUserSetMainCardFormation(team, answer); return;
  }
}

void UICardTeamSlot::OnClick_ConfirmBtn() {
  if (team_) Choose(team_->ID, {this, &UICardTeamSlot::OnNetChosen});
}
void UICardTeamSlot::OnClick_CancelBtn() {
  if (team_) Choose(0, {this, &UICardTeamSlot::OnNetCancelled});
}

void UICardTeamSlot::Tell(int32_t text) const {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessageToastPopup::Show(texts.GetText(text, texts.GetText(team_->Name)));
}

static void refreshScreens() {
  for (const char* screen :
       {"CardFormationPopup", "CardInfoPopup", "ArenaTowerMainPanel", "ArenaTowerStagePanel"})
    LobbyUIManager::Instance()->Renewal(screen);
}

void UICardTeamSlot::OnNetChosen(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kChosen = 3224;
  if (result != 0) return;
  Tell(kChosen);
  refreshScreens();
}
void UICardTeamSlot::OnNetCancelled(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kCancelled = 3225;
  if (result != 0) return;
  Tell(kCancelled);
  refreshScreens();
}

void UICardTeamSlot::OnClick_DimdBtn() {
  constexpr int32_t kIncomplete = 3239;
  if (team_) Tell(kIncomplete);
}

// --- Favourites. The star changes when the answer has come.

bool UICardTeamSlot::CardFavorToggleCallBack(int32_t, SelectEvent type) {
  constexpr int32_t kTooMany = 3269;
  if (type != SelectEvent::Click) return true;
  const auto& favourites = account().CardFormationFavorList;
  const bool isNew = std::ranges::find(favourites, team_->ID) == favourites.end();
  if (isNew && std::ssize(favourites) >= CurrentGameConfig().CardFormationFavoritesCount)
    MessageToastPopup::Show(kTooMany);
  else
    account().Send_ReqUserCardFormationFavi(team_->ID, {this, &UICardTeamSlot::OnNetFavourite});
  return false;
}

void UICardTeamSlot::OnNetFavourite(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) refreshScreens();
}
