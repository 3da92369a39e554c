/*
 * Adds to the shared info screen what cards alone have: picture, type, two skills, favour and
 * teams. Read() fetches the card and collects the formations it belongs to, and ShowThing() draws
 * from both. The team list pulls its rows through the callbacks set in onCreated(), so teams_ must
 * stay in step with card_, which Read() ensures by replacing them together. Whether the card is
 * the account's own decides which buttons and marks appear.
 */
#include "lobby/inventory/info/UICardInfoPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/inventory/card_details.h"
#include "lobby/inventory/info/UICardViewerPopup.h"
#include "lobby/inventory/teams/UICardFormationPopup.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/card_growth.h"
#include "rules/combat_stats.h"

REGISTER_CLASS(UICardInfoPopup)
SCREEN_LAYOUT(UICardInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICardInfoPopup::onCreated() {
  Super::onCreated();
  // The base class has made kWidgets by now; a template without the team list does without the
  // callbacks.
  if (!kCardFormationListInstance) return;
  kCardFormationListInstance->EventUpdate = {this, &UICardInfoPopup::UpdateTeam};
  kCardFormationListInstance->EventGetItemCount = {this, &UICardInfoPopup::Teams};
}

bool UICardInfoPopup::Read() {
  card_ = OnBoard<CardData, EParamType::CardUID>();
  teams_ = Rows().FindAllCardFormation([this](const auto& team) {
    const int32_t id = card_ ? card_->TableID : 0;
    // Without a card the id is 0, and the first test keeps it from matching a formation that has a
    // 0 among its cards. teams_ is then empty and doesn't keep the previous card's teams.
    return id != 0 && (team.CardID1 == id || team.CardID2 == id || team.CardID3 == id);
  });
  return card_ != nullptr;
}

// Needs card_ for an owned card. A card shown from its row counts as not fully grown and gets the
// first picture.
bool UICardInfoPopup::IsFullyGrown() const { return IsOwn() && GameSupport::GetCardImageNum(*card_) == 1; }

void UICardInfoPopup::ShowThing() {
  constexpr int32_t kTypes = 450;
  const CardData& card = *card_;
  const GameTable::Card::Param& row = *card.TableData;
  // Has to come first: uid_ starts at -1, so until this call IsOwn() takes an owned card for a
  // mere row.
  ShowGrowth(card);
  setActive(kWidgets->kDecompositionBtn, IsOwn());
  // The two tests differ: an owned card needs exactly 1 for the button, while one that isn't owned
  // shows the mark for values above 0.
  Utility::SetActive(BtnChangeAttr, IsOwn() && row.Changeable == 1);
  setActive(kCardTypeChangeSpr, !IsOwn() && row.Changeable > 0);
  if (kCardTex) kCardTex->setTexture(GameSupport::GetCardPicture(row, IsFullyGrown()));

  const int32_t type = GameSupport::GetCardType(card);
  if (kTypeSpr) kTypeSpr->setSpriteName(fillIn("SupporterType_{0}", type));
  // Type texts follow one another from 450: type 2 takes sprite "SupporterType_2" and text 452.
  FLocalizeString::SetLabel(kTypeLabel, kTypes + type);

  // Life and defence are reckoned from the same five arguments, so just the function changes
  // between the two lines.
  const auto stat = [&](UIStatusUnit* line, int32_t name, auto valueOf) {
    if (line) line->InitStatusUnit(name, valueOf(card.Level, card.Wake, card.SkillLv, card.EnchantLv, row));
  };
  stat(kWidgets->kFirstStat, toNumber(eTEXTID::STAT_LIFE), GameSupport::GetCardHP);
  stat(kWidgets->kSecondStat, toNumber(eTEXTID::STAT_DEFENCE), GameSupport::GetCardDEF);

  ShowMainSkill(&card, {kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
                        kMainSkillDesceLabel});
  ShowSubSkill(card, {.name = kSkillNameLabel, .level = kSkillLevelLabel, .description = kSkillDesceLabel});
  ShowFavour();
  ShowTabs();
}

// All copies of a card share it.
void UICardInfoPopup::ShowFavour() {
  // Looked up by the row's id, not by the card's uid. Without an entry the whole block is hidden.
  const auto book = IsOwn() ? account().GetCardBookData(card_->TableID) : nullptr;
  Utility::SetActive(kFavor, book != nullptr);
  if (!book) return;
  FLocalizeString::SetLabel(kFavorLevelLabel, "{0}", book->FavorLevel);
  if (kFavorExpSpr)
    kFavorExpSpr->setFill(
        GameSupport::GetCardFavorLevelExpGauge(book->TableID, book->FavorLevel, book->FavorExp));
}

ThingInfoPopup::Places UICardInfoPopup::FindPlaces() const {
  // A card is never found in a weapon or the armory here, so those members keep their defaults.
  // Designated initializers must follow the order in which Places declares its members.
  return {.hero = account().GetEquiCardCharData(card_->CardUID),
          .facility = account().GetEquiCardFacilityData(card_->CardUID),
          .dispatch = account().GetUsingDispatchData(card_->CardUID)};
}

void UICardInfoPopup::OnClick_CardBtn() {
  // Works for a card that isn't owned, too, as the viewer needs just the row's id.
  if (card_) CardViewer::ShowCardPopup(card_->TableID, IsFullyGrown());
}

void UICardInfoPopup::OnBtnChangeAttr() {
  if (card_ && IsOwn() && !RefuseInUse(Kind(), Use())) Open("CardTypeChangePopup");
}

// --- Her teams

void UICardInfoPopup::ShowTabs() {
  const bool hasWays = card_->TableData->AcquisitionID > 0;
  // With AcquisitionID 0 and two teams the tabs are shown, Get is disabled and Formation enabled.
  // This overrides what ShowGrowth() set from the AcquisitionID alone.
  Utility::SetActive(kWidgets->kInfoTabRoot, hasWays || !teams_.empty());
  if (FTab* tabs = kWidgets->kInfoTypeTab) {
    tabs->SetEnabled(toNumber(ePage::Get), hasWays, false);
    tabs->SetEnabled(toNumber(ePage::Formation), !teams_.empty(), false);
  }
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  setActive(kGoToFormationBtn, lobby && lobby->IsActiveUI("ItemPanel"));
  if (kCardFormationListInstance) kCardFormationListInstance->RefreshNotMove();
}

void UICardInfoPopup::ShowPage(ePage page) {
  // The base class switches off its own two pages for Formation. The list is updated after its
  // page is on.
  Super::ShowPage(page);
  Utility::SetActive(kFormation, page == ePage::Formation);
  if (page == ePage::Formation && kCardFormationListInstance) kCardFormationListInstance->UpdateList();
}

void UICardInfoPopup::UpdateTeam(int32_t index, SceneObject* row) {
  auto* slot = row->get<UICardTeamSlot>();
  // The list asks by index, so one outside teams_ is ignored instead of read.
  if (!slot || index < 0 || index >= Teams()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*teams_[static_cast<size_t>(index)], eCharSelectFlag::USER_INFO);
}

void UICardInfoPopup::OnClick_CardFormation() {
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  UICardFormationPopup::Open(eCharSelectFlag::USER_INFO);
  // The formation screen is opened first; then the book's card screen, if it is open, and this one
  // make way for it.
  if (lobby.IsActiveUI("BookCardInfoPopup")) lobby.HideUI("BookCardInfoPopup", false);
  OnClickClose();
}
