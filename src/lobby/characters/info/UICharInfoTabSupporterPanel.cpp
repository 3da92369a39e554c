/*
 * Shows the cards a character carries, the skill of the first one and the equipped skills, and
 * leads to the popup that changes a card. Renewal fetches the character from the UICharInfoPanel
 * above, and ShowCard then settles each place as filled, empty or locked. The levels that open the
 * places come from levelOfPlace for both the display and the button, so the two agree.
 */
#include "lobby/characters/info/UICharInfoTabSupporterPanel.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/characters/info/dressed_for_home.h"
#include "lobby/inventory/card_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/growth.h"
#include "rules/growth_checks.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoTabSupporterPanel)
SCREEN_LAYOUT(UICharInfoTabSupporterPanel, {.values = {{"Type", "Tab"}}})

static int32_t levelOfPlace(int32_t place) {
  return GameSupport::valueAt(CurrentGameConfig().CharCardSlotLimitLevel, place, "CharCardSlotLimitLevel");
}

void UICharInfoTabSupporterPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UICharInfoTabSupporterPanel::InitComponent() { DressForHome(); }

// --- What it shows

void UICharInfoTabSupporterPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  chardata_ = panel ? panel->CharData() : nullptr;
  if (!chardata_) return;
  ShowEquippedSkills(kSkillList, UISkillListSlot::ePOS::VIEW, chardata_, object());
  // Stops at the shorter of the two lists, as the layout and the record each have their own
  // length.
  for (size_t place = 0; place < std::min(kCardList.size(), chardata_->EquipCard.size()); ++place)
    ShowCard(place);
  // The first place alone gives the main skill.
  const auto main = account().GetCardData(chardata_->EquipCard.front());
  ShowMainSkill(main.get(), {.group = kMainSkill,
                             .name = kMainSkillNameLabel,
                             .level = kMainSkillLevelLabel,
                             .seconds = kMainSkillTimeLabel,
                             .description = kMainSkillDesceLabel});
}

void UICharInfoTabSupporterPanel::ShowCard(size_t place) {
  const auto card = account().GetCardData(chardata_->EquipCard[place]);
  const int32_t level = levelOfPlace(static_cast<int32_t>(place));
  setActive(kCardList[place], card != nullptr);
  if (place < kEmptyList.size()) setActive(kEmptyList[place], !card);
  if (Label* lock = place < kLockList.size() ? kLockList[place].get() : nullptr) {
    // A locked place shows its empty picture as well, with the lock's parent over it. A card that
    // is already there keeps the lock away, even below the level.
    lock->object()->parent()->setActive(!card && chardata_->Level < level);
    FLocalizeString::SetLabel(lock, eTEXTID::LEVEL_TEXT, level);
  }
  UIItemListSlot* cell = kCardList[place];
  if (!cell || !card) return;
  cell->ParentGO = object();
  cell->UpdateSlot(UIItemListSlot::ePosType::EquipCard, static_cast<int32_t>(place), card);
  cell->SetActiveItemStateUnit(false);
  cell->SetActiveNotice(GameSupport::CheckCardData(*card));
}

// --- Buttons

void UICharInfoTabSupporterPanel::OnClick_CardChangeBtn(int32_t index) {
  const auto& cards = account().CardList;
  if (!chardata_) return;
  // Has to come before the next check: all_of is true for an empty list, so a player without cards
  // would be told that all are at work.
  if (cards.empty()) return MessageToastPopup::Show(eTEXTID::NO_CARDS);
  if (std::ranges::all_of(
          cards, [](const auto& card) { return GameSupport::IsEquipAndUsingCardData(card->CardUID); }))
    return MessageToastPopup::Show(eTEXTID::ALL_ARE_AT_WORK);
  if (chardata_->Level < levelOfPlace(index))
    return MessageToastPopup::Show(
        FLocalizeString::Instance()->GetText(eTEXTID::OPENS_LATER, levelOfPlace(index)));
  // Stored before the popup opens, so that the chosen place is known by then.
  UIValue::Instance()->SetValue<EParamType::CharEquipCardSlot>(index);
  LobbyUIManager::Instance()->ShowUI("CharCardSeletePopup");
}

void UICharInfoTabSupporterPanel::OnClick_SkillBtn() {
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  // The page is not changed from here; the panel's own tab is set, as a selection by code.
  if (panel && panel->kMainTab)
    panel->kMainTab->SetTab(toNumber(UICharInfoPanel::eCHARINFOTAB::SKILL), SelectEvent::Code);
}
