/*
 * Lets a card be picked for one place of the character named on the UIValue board. InitComponent
 * reads character and place, and SetCardList builds cards_ and makes its first entry the choice.
 * Renewal draws everything from chosen_, which a touch on a cell replaces through
 * SetSeleteCardUID. Changing or removing sends a request, and only a reply with result 0 refreshes
 * the other screens and closes the popup.
 */
#include "lobby/characters/pickers/UICharCardSeletePopup.h"

#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/card_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/cards.h"
#include "rules/card_growth.h"
#include "rules/combat_stats.h"
#include "rules/growth.h"
#include "rules/growth_checks.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharCardSeletePopup)
SCREEN_LAYOUT(UICharCardSeletePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICharCardSeletePopup::onCreated() {
  Super::onCreated();
  if (kFilterTab) kFilterTab->EventCallBack = {this, &UICharCardSeletePopup::OnFilterTabSelect};
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UICharCardSeletePopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &UICharCardSeletePopup::Count};
  ItemListInstance->InitBottomFixing();
}

void UICharCardSeletePopup::onShown() {
  // Character, place and list are set up before the base class shows the popup, so nothing of an
  // earlier opening is left in them.
  InitComponent();
  Super::onShown();
}

void UICharCardSeletePopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  // With no character on the board this stays null, and SetCardList then leaves an empty list with
  // no choice.
  chardata_ = uid ? account().GetCharData(*uid) : nullptr;
  slot_ = UIValue::Instance()->GetValue<EParamType::CharEquipCardSlot>().value_or(0);
  filter_ = 0;
  // OnFilterTabSelect ignores Enable events, so setting the tab doesn't build the list; the call
  // below does.
  if (kFilterTab) kFilterTab->SetTab(0, SelectEvent::Enable);
  SetCardList();
}

// --- The list: what the character carries, then the best ones first

void UICharCardSeletePopup::SetCardList() {
  cards_.clear();
  chosen_ = nullptr;
  if (!chardata_) return;
  const auto passes = [&](const CardData& card) {
    return filter_ == 0 || GameSupport::GetCardType(card) == filter_;
  };
  // The character's own cards are left out here because putFirst adds them later; otherwise they
  // would be listed twice.
  for (const auto& card : account().CardList)
    if (passes(*card) && !GameSupport::IsEquipAndUsingCardData(card->CardUID) &&
        !chardata_->IsEquipCard(card->CardUID))
      cards_.push_back(card);
  // A static of CardData, set ahead of the sort because CompareFuncGradeLevel takes no direction
  // as an argument. The change outlasts this method.
  CardData::SortUp = false;
  std::ranges::stable_sort(
      cards_, [](const auto& a, const auto& b) { return CardData::CompareFuncGradeLevel(*a, *b) < 0; });
  // Inserts at the front, so the card added last ends up first. With cards 10, 20, 30 carried and
  // slot_ 1, the calls run 10, 30, 20 and the list begins 20, 30, 10. A UID without a card, or a
  // card of another type, is skipped.
  const auto putFirst = [&](int64_t uid) {
    const auto card = account().GetCardData(uid);
    if (card && passes(*card)) cards_.insert(cards_.begin(), card);
  };
  for (int32_t i = 0; i < std::ssize(chardata_->EquipCard); ++i)
    if (i != slot_) putFirst(chardata_->EquipCard[static_cast<size_t>(i)]);
  putFirst(chardata_->EquipCard[static_cast<size_t>(slot_)]);
  // This is the card in the place being edited if it passes the filter, else whichever comes next.
  if (!cards_.empty()) chosen_ = cards_.front();
  if (ItemListInstance) ItemListInstance->UpdateList();
}

bool UICharCardSeletePopup::OnFilterTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return true;
  filter_ = nSelect;
  SetCardList();
  // SetCardList has replaced the choice, so the details and the buttons have to be drawn again.
  Renewal();
  return true;
}

void UICharCardSeletePopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* item = cell->get<UIItemListSlot>();
  if (!item) return;
  item->ParentGO = object();
  item->UpdateSlot(UIItemListSlot::ePosType::Card_SeleteList, index,
                   index >= 0 && index < Count() ? cards_[static_cast<size_t>(index)] : nullptr);
}

ItemCellMarks UICharCardSeletePopup::MarksOf(const UIItemListSlot& cell) const {
  // With nothing chosen, SeleteCardUID gives -1 for the comparison.
  return ItemCellMarks::Chosen(cell.Thing().uid() == SeleteCardUID());
}

void UICharCardSeletePopup::SetSeleteCardUID(int64_t uid) {
  // A UID that the account doesn't know keeps the former choice.
  if (const auto card = account().GetCardData(uid)) chosen_ = card;
  Renewal();
}

// --- What would change

// One that is carried in another place changes places.
UICharCardSeletePopup::Places UICharCardSeletePopup::WithChosen() const {
  // Works on a copy, so the character itself is unchanged. With 10, 20, 30 carried, slot_ 0 and
  // card 30 chosen, the old place gets 10 and the result is 30, 20, 10. A card already in slot_ is
  // zeroed and written back, which changes nothing; one not carried simply replaces what is there.
  // Both chardata_ and chosen_ must be set.
  Places places = chardata_->EquipCard;
  int64_t& here = places[static_cast<size_t>(slot_)];
  const int32_t before = chardata_->GetEquipCardIndex(chosen_->CardUID);
  if (before >= 0) places[static_cast<size_t>(before)] = here == chosen_->CardUID ? 0 : here;
  here = chosen_->CardUID;
  return places;
}

void UICharCardSeletePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Switched before the early return, so that an empty list still shows its notice and hides the
  // details.
  Utility::SetActive(kNoneObj, !chosen_);
  Utility::SetActive(kDetails, chosen_ != nullptr);
  if (!chardata_ || !chosen_ || !chosen_->TableData) return;
  ShowChange();
  ShowChosen();
  ShowFavour();
  // The cells mark the chosen card through MarksOf, so they need a refresh after each choice.
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
}

void UICharCardSeletePopup::ShowChange() {
  GameSupport::StatusAry now{}, then{};
  // The first total uses the cards as they are carried, the second the places from WithChosen.
  // Entry 0 is read as life and entry 2 as defence.
  GameSupport::GetCardTotalStat(chardata_->EquipCard, now);
  GameSupport::GetCardTotalStat(WithChosen(), then);
  if (kCharStatusUnit_HP)
    kCharStatusUnit_HP->InitStatusUnit(toNumber(eTEXTID::STAT_LIFE), now[0], then[0], 0);
  if (kCharStatusUnit_DEF)
    kCharStatusUnit_DEF->InitStatusUnit(toNumber(eTEXTID::STAT_DEFENCE), now[2], then[2], 0);
  // Decides between the two buttons, so exactly one of them is offered: a card already in this
  // place can only be removed, another only put in.
  const bool isHere = chardata_->EquipCard[static_cast<size_t>(slot_)] == chosen_->CardUID;
  setActive(kRemoveBtn, isHere);
  setActive(kChangeBtn, !isHere);
}

void UICharCardSeletePopup::ShowChosen() {
  constexpr int32_t kInFront = 1044240;
  const CardData& card = *chosen_;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string name = texts.GetText(card.TableData->Name);
  FLocalizeString::SetLabel(kNameLabel, name);
  FLocalizeString::SetLabel(kLevelLabel, GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), card.Level,
                                                                   GameSupport::GetMaxLevelCard(card)));
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", card.TableData->Grade));
  if (kWakeSpr) {
    kWakeSpr->setSpriteName(fillIn("itemwake_0{0}", card.Wake));
    kWakeSpr->makeNaturalSize();
  }
  if (kSupporterStatusUnit_HP)
    kSupporterStatusUnit_HP->InitStatusUnit(toNumber(eTEXTID::STAT_LIFE), card.GetCardHP());
  if (kSupporterStatusUnit_DEF)
    kSupporterStatusUnit_DEF->InitStatusUnit(toNumber(eTEXTID::STAT_DEFENCE), card.GetCardDEF());
  // A fraction looked up by skill level and shown as a percentage below: 0.25 appears as 25.
  const float share =
      GameSupport::valueAt(CurrentGameConfig().CardSubSlotStatBySLV, card.SkillLv, "CardSubSlotStatBySLV");
  // Place 0 has a fixed text, while the others name the card and the share of its skill that
  // counts there.
  FLocalizeString::SetLabel(kSlotDescLabel, slot_ == 0 ? texts.GetText(kInFront)
                                                       : texts.GetText(eTEXTID::SHARE_OF_SKILL_TEXT, name,
                                                                       card.SkillLv, share * 100));
  if (kSlotSpr) kSlotSpr->setSpriteName(fillIn("ico_SupporterSet_{0}", slot_));
  if (kTypeSpr) kTypeSpr->setSpriteName(fillIn("SupporterType_{0}", GameSupport::GetCardType(card)));
  // The names of the types must follow CARDTYPE in sequence, as type 2 uses the text numbered
  // CARDTYPE + 2.
  FLocalizeString::SetLabel(kTypeLabel, toNumber(eTEXTID::CARDTYPE) + GameSupport::GetCardType(card));
  ShowSubSkill(card, {.name = kSkillNameLabel, .level = kSkillLevelLabel, .description = kSkillDesceLabel});
  ShowMainSkill(&card, {.group = kMainSkill,
                        .name = kMainSkillNameLabel,
                        .level = kMainSkillLevelLabel,
                        .seconds = kMainSkillTimeLabel,
                        .description = kMainSkillDesceLabel});
}

void UICharCardSeletePopup::ShowFavour() {
  // Looked up by table ID and not by card UID, so several copies of one card share their favour.
  const auto book = account().GetCardBookData(chosen_->TableID);
  Utility::SetActive(kFavor, book != nullptr);
  if (!book) return;
  FLocalizeString::SetLabel(kFavorLevelLabel, fillIn("{0}", book->FavorLevel));
  if (kFavorGaugeSpr)
    kFavorGaugeSpr->setFill(
        GameSupport::GetCardFavorLevelExpGauge(book->TableID, book->FavorLevel, book->FavorExp));
}

// --- Buttons

void UICharCardSeletePopup::OnClick_ChangeBtn() {
  constexpr int32_t kTwice = 3121, kAtWork = 3120;
  if (!chardata_ || !chosen_) return;
  // Refuses before anything else is asked, since no confirmation could make this choice valid.
  if (chardata_->CarriesAnother(*chosen_, slot_)) return MessageToastPopup::Show(kTwice);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto holder = account().GetEquiCardCharData(chosen_->CardUID);
  // Moving a card between places of the same character needs no question; taking it from somebody
  // else does.
  if (holder && holder != chardata_) return AskToMove(texts.GetText(holder->TableData->Name));
  const auto facility = account().GetEquiCardFacilityData(chosen_->CardUID);
  if (!facility) return OnMsg_ChangeCardPos();
  // A card in a facility can be taken only while the facility waits, and then only after a
  // confirmation.
  if (facility->Stats != toNumber(eFACILITYSTATS::WAIT)) return MessageToastPopup::Show(kAtWork);
  AskToMove(texts.GetText(facility->TableData->Name));
}

void UICharCardSeletePopup::AskToMove(const std::string& holder) {
  constexpr int32_t kQuestion = 3116;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // Confirming leads to the same method that OnClick_ChangeBtn calls directly for a free card.
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE,
                    texts.GetText(kQuestion, holder, texts.GetText(chardata_->TableData->Name)), eTEXTID::YES,
                    eTEXTID::NO, {this, &UICharCardSeletePopup::OnMsg_ChangeCardPos});
}

void UICharCardSeletePopup::OnMsg_ChangeCardPos() {
  // Relies on the check in OnClick_ChangeBtn that both chosen_ and chardata_ are set.
  Send_ReqApplyPosCard(chosen_->CardUID, chardata_->CUID, slot_,
                       {this, &UICharCardSeletePopup::OnNetCardCharEquip});
}

void UICharCardSeletePopup::OnClick_RemoveBtn() {
  if (chosen_) Send_ReqApplyOutPosCard(chosen_->CardUID, {this, &UICharCardSeletePopup::OnNetCardCharRemove});
}

void UICharCardSeletePopup::OnNetCardCharRemove(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // These screens may show values that depend on the carried cards, so they are redrawn before the
  // popup closes.
  for (const char* screen : {"TopPanel", "GoodsPopup", "CharInfoPanel"})
    LobbyUIManager::Instance()->Renewal(screen);
  OnClickClose();
}

void UICharCardSeletePopup::OnNetCardCharEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  if (result != 0) return;
  OnNetCardCharRemove(result, pktmsg);
  // Runs after the popup has been closed by the call above, so closing must leave chosen_ set.
  VoiceMgr::Instance()->PlaySupporter(eVOICESUPPORTER::Equip, chosen_->TableID, -1);
  GameSupport::TutorialNext();
}
