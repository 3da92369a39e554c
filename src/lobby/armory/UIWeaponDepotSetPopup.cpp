/*
 * Gathers the different GroupIDs of the WpnDepotSet rows into a list of sets and shows the details
 * of the selected one. Showing the popup rebuilds that list and selects the first set; a click on
 * a row comes back through ParentGO, changes selected_ and calls Renewal. Renewal then finds the
 * weapons of the set, writes the labels and updates the second list. Both lists pull their rows
 * through callbacks that index sets_ and weapons_, so these vectors have to be filled before a
 * list is updated.
 */
#include "lobby/armory/UIWeaponDepotSetPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/collection_bonuses.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIWeaponDepotSetPopup)
REGISTER_CLASS(UIArmorySetEffectSlot)
REGISTER_CLASS(UIArmoryNeedItemSlot)
SCREEN_LAYOUT(UIWeaponDepotSetPopup, {.depth = 430,
                                      .scenes = {"Lobby"},
                                      .values = {{"Type", "Popup"}},
                                      .rows = {{"_EquippedWeaponListInstance", "UIArmorySetEffectSlot"},
                                               {"_ArsenalListInstance", "UIArmoryNeedItemSlot"}}})

using Step = GameClientTable::WpnDepotSet::Param;

static const GameClientTable& tables() { return *account().GameClientTable; }

// One row of the table is one step of a set, so a set with three steps has three rows with the
// same GroupID.
static std::vector<const Step*> stepsOf(int32_t set) {
  return tables().FindAllWpnDepotSet([set](const Step& step) { return step.GroupID == set; });
}

// "3/5", bright as soon as one of them is there.
static std::string countOf(int32_t set, int32_t all) {
  const int32_t count = GameSupport::GetEquipArmoryWeaponDepot(set);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const eTEXTID color = count > 0 ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR;
  return texts.GetText(eTEXTID::DONE_OF_TEXT, texts.GetText(color, count), all);
}

// --- The popup

void UIWeaponDepotSetPopup::onCreated() {
  Super::onCreated();
  // The callbacks are bound here, ahead of the first UpdateList in InitComponent, because the list
  // needs them for its count and its rows.
  if (FList* list = EquippedWeaponListInstance) {
    list->EventUpdate = {this, &UIWeaponDepotSetPopup::UpdateEquippedWeaponListSlot};
    list->EventGetItemCount = {this, &UIWeaponDepotSetPopup::SetCount};
    list->InitBottomFixing();
  }
  if (FList* list = ArsenalListInstance) {
    list->EventUpdate = {this, &UIWeaponDepotSetPopup::UpdateArsenalListSlot};
    list->EventGetItemCount = {this, &UIWeaponDepotSetPopup::WeaponCount};
  }
}

void UIWeaponDepotSetPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIWeaponDepotSetPopup::InitComponent() {
  sets_.clear();
  // A set has a row for each step, so a group is added only when it isn't there yet: groups 1, 1,
  // 2, 2, 2 give the sets 1 and 2, in the order of the table.
  for (const Step& step : tables().WpnDepotSets)
    if (std::ranges::find(sets_, step.GroupID) == sets_.end()) sets_.push_back(step.GroupID);
  selected_ = 0;
  if (EquippedWeaponListInstance) EquippedWeaponListInstance->UpdateList();
}

void UIWeaponDepotSetPopup::SetClick_WeaponDepotSetIdx(int32_t index) {
  selected_ = index;
  Renewal(true);
}

// One line for each step, green once enough weapons hang in the armory. With 3 weapons and steps
// at 2, 3 and 5, the first two lines are green and the last is white.
static std::string stepsText(int32_t set) {
  constexpr int32_t kStep = 1621;
  const int32_t count = GameSupport::GetEquipArmoryWeaponDepot(set);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  std::string lines;
  for (const Step* step : stepsOf(set)) {
    const eTEXTID color = count < step->ReqCnt ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::GREEN_TEXT_COLOR;
    const std::string bonus = fillIn("{0:#,##0.00}", step->BonusATK);
    lines += texts.GetText(color, texts.GetText(kStep, step->ReqCnt, bonus)) + "\n";
  }
  return lines;
}

void UIWeaponDepotSetPopup::Renewal(bool bChildren) {
  constexpr int32_t kAllSets = 1615, kInArmory = 1622;
  Super::Renewal(bChildren);
  // Rows compare their index with selected_ only when they are updated, so this refresh is what
  // moves the selection mark.
  if (EquippedWeaponListInstance) EquippedWeaponListInstance->RefreshNotMove();
  // Also ends here when the table has no sets: selected_ is 0 then, and so is SetCount().
  if (selected_ < 0 || selected_ >= SetCount()) return;
  const int32_t set = sets_[static_cast<size_t>(selected_)];
  // Must come before the labels and the second list, since both use WeaponCount(). The pointers
  // lead into the client tables, which own the pages.
  weapons_ = tables().FindAllBook([set](const auto& page) {
    return page.Group == toNumber(eBookGroup::Weapon) &&
           GameSupport::GetArmoryWeaponDepotFlagCheck(set, page.ItemID);
  });

  const FLocalizeString& texts = *FLocalizeString::Instance();
  // front() needs at least one step. That holds because each id in sets_ was taken from a row of
  // the same table.
  FLocalizeString::SetLabel(kSelDepotSetLabel, stepsOf(set).front()->Name);
  FLocalizeString::SetLabel(kValueText, stepsText(set));
  // The total here is the number of weapon pages found above, while the row in the list of sets
  // takes its total from the last step.
  FLocalizeString::SetLabel(
      kSupportTeamLabel, kInArmory,
      texts.GetText(eTEXTID::DONE_OF_TEXT, GameSupport::GetEquipArmoryWeaponDepot(set), WeaponCount()));
  // Built from the inside out: 1234.5 becomes "1,234.50", then gets the plus text, then the
  // colour, and last the name of the sum and the percent sign around it.
  const std::string total = fillIn("{0:#,##0.00}", GameSupport::GetTotalWeaponDepotEffectValue());
  FLocalizeString::SetLabel(kTotalLabel, fillIn("{0} {1}%", texts.GetText(kAllSets),
                                                texts.GetText(eTEXTID::GREEN_TEXT_COLOR,
                                                              texts.GetText(eTEXTID::PLUS_TEXT, total))));
  if (ArsenalListInstance) ArsenalListInstance->UpdateList();
}

void UIWeaponDepotSetPopup::UpdateEquippedWeaponListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIArmorySetEffectSlot>();
  if (!slot || index < 0 || index >= SetCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(index, selected_, sets_[static_cast<size_t>(index)]);
}

void UIWeaponDepotSetPopup::UpdateArsenalListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIArmoryNeedItemSlot>();
  if (!slot || index < 0 || index >= WeaponCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*weapons_[static_cast<size_t>(index)]);
}

// --- Its rows

void UIArmorySetEffectSlot::UpdateSlot(int32_t index, int32_t selectIdx, int32_t setEffectGroupID) {
  index_ = index;
  setActive(kSelectSpr, index == selectIdx);
  const auto steps = stepsOf(setEffectGroupID);
  if (steps.empty()) return;
  FLocalizeString::SetLabel(kNameLabel, steps.front()->Name);
  // The last step found stands for the whole set, so its ReqCnt is the number behind the stroke.
  // This relies on the steps being ordered by ReqCnt.
  FLocalizeString::SetLabel(kCntLabel, countOf(setEffectGroupID, steps.back()->ReqCnt));
  FLocalizeString::SetLabel(
      kTotalEffectLabel, fillIn("+{0:#,##0.00}%", GameSupport::GetWeaponDepotEffectValue(setEffectGroupID)));
}

// Needs the ParentGO and index_ that the last update of the row has set; without a popup there,
// the click does nothing.
void UIArmorySetEffectSlot::OnClick_Slot() {
  if (auto* popup = ParentGO ? ParentGO->get<UIWeaponDepotSetPopup>() : nullptr)
    popup->SetClick_WeaponDepotSetIdx(index_);
}

// A weapon without a book entry shows only kEmptyObj, and its details are never filled in.
void UIArmoryNeedItemSlot::UpdateSlot(const GameClientTable::Book::Param& weaponBookTableData) {
  const int32_t weapon = weaponBookTableData.ItemID;
  const bool isKnown = account().GetWeaponBookData(weapon) != nullptr;
  setActive(kWeaponSlot, isKnown);
  Utility::SetActive(kEmptyObj, !isKnown);
  if (!isKnown || !kWeaponSlot) return;
  kWeaponSlot->ParentGO = object();
  kWeaponSlot->UpdateSlot(UIItemListSlot::ePosType::Book, 0, &weaponBookTableData, false);
  // Set after UpdateSlot so that the cover follows the armory, whatever the update did with it.
  setActive(kWeaponSlot->kInactiveSpr, !GameSupport::GetEquipWeaponDepotTableID(weapon));
}
