/*
 * Draws one row of the team list and sends what the player does with it: choosing the team,
 * leaving it or marking it as a favourite. UpdateSlot ties the row to a team and a content, and
 * the button handlers work on those two. Choices and favourites share request_, so a row has one
 * request under way at a time. The row doesn't change itself on a click; a successful answer
 * renews the screens, which draw it anew.
 */
#include "lobby/inventory/teams/UICardTeamSlot.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/account.h"
#include "requests/arena.h"
#include "rules/collection_bonuses.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardTeamStateUnit)
REGISTER_CLASS(UICardTeamSlot)
SCREEN_LAYOUT(UICardTeamSlot, {.counts = {{"kCardItemListSlot", 3}, {"kCardTeamStateUnit", 3}}})

// --- Its cards

void ShowTeamCard(UIItemListSlot* cell, int32_t card, bool isCovered) {
  if (!cell) return;
  const auto* row = Rows().FindCard(card);
  // A card id without a table row hides its cell, and a later call with a valid id brings it back.
  cell->SetActive(row != nullptr);
  if (!row) return;
  cell->UpdateSlot(UIItemListSlot::ePosType::Book, 0, row, isCovered);
  const auto* page = account().GameClientTable->FindBook([card](const auto& book) {
    // The group is compared too, because an item id alone doesn't say which kind of thing a page
    // is about.
    return book.Group == toNumber(eBookGroup::Supporter) && book.ItemID == card;
  });
  // Without a page the label is emptied, so that a reused cell doesn't keep the number of another
  // card.
  cell->SetCountLabel(page ? FLocalizeString::Instance()->GetText(eTEXTID::NUMBER_TXT_NOW_NUM, page->Num)
                           : "");
}

void UICardTeamStateUnit::UpdateSlot(bool bNew, bool bLevel, bool bFavor) {
  constexpr float kReached = 1, kNotYet = 0.25f;
  const auto show = [](Sprite* mark, bool isReached) {
    // A mark not yet reached stays visible at a quarter of full opacity.
    if (mark) mark->setAlpha(isReached ? kReached : kNotYet);
  };
  show(kNew, bNew);
  show(kLevel, bLevel);
  show(kFaver, bFavor);
}

// --- The row

void UICardTeamSlot::onCreated() {
  Super::onCreated();
  // Kept before UpdateSlot can paint the label grey; a row reused for a complete team gets its
  // colour back from here.
  if (kEffectDescLabel) descColor_ = kEffectDescLabel->color();
  if (kFavorToggle) kFavorToggle->EventCallBack = {this, &UICardTeamSlot::CardFavorToggleCallBack};
}

// Its words alone, which then all have the label's colour.
static std::string withoutMarkup(std::string text) {
  size_t open = 0;
  // "[FF0000]HP[-] up" becomes "HP[-] up" and then "HP up". A bracket that is never closed ends
  // the loop and stays in the text, where the search would otherwise find it forever.
  while ((open = text.find('[')) != std::string::npos) {
    const size_t close = text.find(']', open);
    if (close == std::string::npos) break;
    text.erase(open, close - open + 1);
  }
  return text;
}

void UICardTeamSlot::UpdateSlot(const CardTeam& team, eCharSelectFlag content) {
  constexpr Color kGray{0.5f, 0.55f, 0.72f, 1};
  // Only the address is kept, so the team must live as long as the row can be clicked.
  team_ = &team;
  content_ = content;
  const CardTeamState state = StateOfTeam(team);
  const bool isComplete = state.IsComplete();
  // The row is in one of three states: chosen, complete but not chosen, or incomplete. A team with
  // a card missing its conditions counts as incomplete even if its ID is the selected one, so
  // exactly one background is on.
  const bool isChosen = isComplete && GameSupport::GetSelectCardFormationID(content) == team.ID;
  setActive(kSelSpr, isChosen);
  setActive(kConfirmBGSpr, isChosen);
  setActive(kCancelBtn, isChosen);
  setActive(kNormalBGSpr, isComplete && !isChosen);
  setActive(kConfirmBtn, isComplete && !isChosen);
  setActive(kDimdBGSpr, !isComplete);
  setActive(kDimdBtn, !isComplete);

  FLocalizeString::SetLabel(kCardFormationNameLabel, team.Name);
  const std::string desc = CardTeamDesc(team);
  FLocalizeString::SetLabel(kEffectDescLabel, isComplete ? desc : withoutMarkup(desc));
  if (kEffectDescLabel) kEffectDescLabel->setColor(isComplete ? descColor_ : kGray);

  const std::array cards{team.CardID1, team.CardID2, team.CardID3};
  for (size_t i = 0; i < cards.size(); ++i) {
    // The state of this one card, unlike the state above, which is for the team as a whole.
    const CardTeamState card = StateOfCard(cards[i]);
    if (i < kCardItemListSlot.size() && kCardItemListSlot[i]) {
      kCardItemListSlot[i]->ParentGO = object();
      ShowTeamCard(kCardItemListSlot[i], cards[i], !card.isThere);
    }
    if (i >= kCardTeamStateUnit.size() || !kCardTeamStateUnit[i]) continue;
    kCardTeamStateUnit[i]->SetActive(Rows().FindCard(cards[i]) != nullptr);
    kCardTeamStateUnit[i]->UpdateSlot(card.isThere, card.isGrown, card.isLoved);
  }
  ShowLife(state);
  setActive(kFavorToggle, isComplete);
  // Position 0 means favourite and 1 means not. SelectEvent::Code marks the change as not the
  // player's, so CardFavorToggleCallBack lets it through without sending a request.
  if (kFavorToggle) kFavorToggle->SetToggle(IsFavourite(team) ? 0 : 1, SelectEvent::Code);
}

void UICardTeamSlot::ShowLife(const CardTeamState& state) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto show = [&](Label* label, float percent, bool isReached) {
    // Two decimals are written, so 1.5 appears as 1.50 in the percent text. The colour tells
    // whether the team has earned that part.
    FLocalizeString::SetLabel(label, isReached ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::GRAY_TEXT_COLOR,
                              texts.GetText(eTEXTID::PERCENT_TEXT, fillIn("{0:F2}", percent)));
  };
  show(kGetHPValue, team_->GetHP, state.isThere);
  show(kLevelHPValue, team_->LevelHP, state.isGrown);
  show(kFavorHPValue, team_->FavorHP, state.isLoved);
}

// --- Choosing it

static void renewWhatShowsTeams() {
  for (const char* screen :
       {"CardFormationPopup", "CardInfoPopup", "ArenaTowerMainPanel", "ArenaTowerStagePanel"})
    LobbyUIManager::Instance()->Renewal(screen);
}

static void tell(int32_t toast, int32_t name) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The name is a text id as well: it is looked up first and then put into the text of the toast.
  MessageToastPopup::Show(texts.GetText(toast, texts.GetText(name)));
}

void UICardTeamSlot::Choose(int32_t id, int32_t toast) {
  // A second click is dropped while an answer is awaited.
  if (!team_ || request_.IsPending()) return;
  // Toast and name travel with the callback, because the row may already show another team when
  // the answer comes.
  const OnReceiveCallBack answer(this, &UICardTeamSlot::OnNetChosen, toast, team_->Name);
  const auto formation = static_cast<uint32_t>(id);
  // The two arena contents send their line-up along with the team; any other content sets the main
  // formation, by id alone.
  request_ = content_ == eCharSelectFlag::ARENA
                 ? Send_ReqSetArenaTeam(account().TeamcharList, formation, answer)
             : content_ == eCharSelectFlag::ARENATOWER
                 ? Send_ReqSetArenaTowerTeam(account().TowercharList, formation, answer)
                 : Send_ReqUserSetMainCardFormation(id, answer);
}

void UICardTeamSlot::OnClick_ConfirmBtn() {
  constexpr int32_t kChosen = 3224;
  if (team_) Choose(team_->ID, kChosen);
}
void UICardTeamSlot::OnClick_CancelBtn() {
  constexpr int32_t kLeft = 3225;
  // Id 0 stands for no team, and the content decides where it is taken off.
  Choose(0, kLeft);
}

void UICardTeamSlot::OnNetChosen(int32_t result, std::shared_ptr<PktMsgType>, int32_t toast, int32_t name) {
  // After a failure the screens keep showing the earlier choice.
  if (result != 0) return;
  renewWhatShowsTeams();
  tell(toast, name);
}

void UICardTeamSlot::OnClick_DimdBtn() {
  constexpr int32_t kIncomplete = 3239;
  if (team_) tell(kIncomplete, team_->Name);
}

// --- Favourites. The sign changes when the answer has come.

bool UICardTeamSlot::CardFavorToggleCallBack(int32_t, SelectEvent type) {
  constexpr int32_t kTooMany = 3269;
  // Changes made by code pass; a click gets false on each path below, so the toggle waits for the
  // answer.
  if (type != SelectEvent::Click) return true;
  if (!team_ || request_.IsPending()) return false;
  // The limit holds for adding only. With a limit of 10 and 10 favourites an eleventh is refused,
  // but any of the ten can still be taken off, with the same request.
  if (!IsFavourite(*team_) &&
      std::ssize(account().CardFormationFavorList) >= CurrentGameConfig().CardFormationFavoritesCount)
    MessageToastPopup::Show(kTooMany);
  else
    request_ = Send_ReqUserCardFormationFavi(team_->ID, {this, &UICardTeamSlot::OnNet_UserCardFormationFavi});
  return false;
}

void UICardTeamSlot::OnNet_UserCardFormationFavi(int32_t result, std::shared_ptr<PktMsgType>) {
  // The renewed list calls UpdateSlot on its rows, which sets the toggle from the account's
  // favourites.
  if (result == 0) LobbyUIManager::Instance()->Renewal("CardFormationPopup");
}
