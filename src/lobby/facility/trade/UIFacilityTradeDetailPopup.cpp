/*
 * Explains trading in two halves that work apart from each other. In the first, officialTab
 * switches between the list of formulas and the list of add-on help; in the second, tabList
 * chooses which cards or weapons exchangeCardList shows. The products are gathered and sorted once
 * in onCreated, which also ties the lists to the methods that count and fill their rows.
 * InitComponent puts both halves back on their first tab at every showing.
 */
#include "lobby/facility/trade/UIFacilityTradeDetailPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/inventory/rewards/UITradableListSlot.h"
#include "lobby/shell/UIHowToBeStrongV2Popup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityTradeDetailPopup)
REGISTER_CLASS(UITradeFormulaListSlot)
SCREEN_LAYOUT(UIFacilityTradeDetailPopup, {.scenes = {"Lobby"},
                                           .values = {{"Type", "Popup"}},
                                           .rows = {{"exchangeFormulaList", "UITradeFormulaListSlot"},
                                                    {"exchangeAddFunctionList", "UITradeFormulaListSlot"},
                                                    {"tabList", "UIHowToBeStrongListSlot"},
                                                    {"exchangeCardList", "UITradableListSlot"}}})

static const auto& helpRows() { return account().GameClientTable->FacilityTradeHelps; }

template <class Row>
static std::vector<const Row*> bestFirst(std::vector<const Row*> rows) {
  // Highest grade first, with equal grades left in table order: grades 2, 4, 2 become 4, 2, 2, and
  // the two of grade 2 keep their order.
  std::ranges::stable_sort(rows, std::greater(), &Row::Grade);
  return rows;
}

void UIFacilityTradeDetailPopup::onCreated() {
  Super::onCreated();
  for (size_t i = 0; i < cards_.size(); ++i) {
    // Index 0 takes the rows with Tradeable 1 and index 1, the limited ones, those with Tradeable
    // 2. Rows with 0 match neither and are not listed.
    const auto comesOut = [i](const auto& row) { return row.Tradeable == static_cast<int32_t>(i) + 1; };
    cards_[i] = bestFirst(Rows().FindAllCard(comesOut));
    weapons_[i] = bestFirst(Rows().FindAllWeapon(comesOut));
  }
  using Popup = UIFacilityTradeDetailPopup;
  // Ties one list to its pair of methods, and passes over a list that the template does not have.
  const auto fill = [this](FList* list, auto update, auto count) {
    if (!list) return;
    list->EventUpdate = {this, update};
    list->EventGetItemCount = {this, count};
  };
  fill(exchangeFormulaList, &Popup::UpdateExchangeFormulaList, &Popup::FormulaCount);
  fill(exchangeAddFunctionList, &Popup::UpdateExchangeAddFunctionList, &Popup::AddFunctionCount);
  fill(tabList, &Popup::UpdateTabList, &Popup::TabCount);
  fill(exchangeCardList, &Popup::UpdateExchangeCardList, &Popup::ProductCount);
  if (officialTab) officialTab->EventCallBack = {this, &Popup::OnTabOfficialSelect};
}

void UIFacilityTradeDetailPopup::onShown() {
  Super::onShown();
  InitComponent();
}

void UIFacilityTradeDetailPopup::InitComponent() {
  if (officialTab) officialTab->SetTab(0, SelectEvent::Code);
  // Called directly, because the SetTab above comes with SelectEvent::Code and OnTabOfficialSelect
  // fills a list only for a click.
  ShowOfficialList(0);
  SelectTabList(toNumber(eTradeType::Card));
}

// --- What it takes

bool UIFacilityTradeDetailPopup::OnTabOfficialSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Click) ShowOfficialList(nSelect);
  return type != SelectEvent::Enable;
}

// Refreshes only the list that is now shown, after it has been made active. The hidden one is
// filled when its tab is chosen.
void UIFacilityTradeDetailPopup::ShowOfficialList(int32_t tab) {
  setActive(exchangeFormulaList, tab == 0);
  setActive(exchangeAddFunctionList, tab == 1);
  if (FList* list = tab == 0 ? exchangeFormulaList : exchangeAddFunctionList) list->UpdateList();
}

int32_t UIFacilityTradeDetailPopup::FormulaCount() {
  return static_cast<int32_t>(Rows().FacilityTrades.size());
}
int32_t UIFacilityTradeDetailPopup::AddFunctionCount() { return static_cast<int32_t>(helpRows().size()); }

// Serves both kinds of rows: the type of the element picks the matching UpdateSlot, and the check
// of the index stands in one place.
template <class Rows>
static void fillFormula(SceneObject* row, const Rows& rows, int32_t index) {
  auto* slot = row->get<UITradeFormulaListSlot>();
  if (slot && index >= 0 && index < std::ssize(rows)) slot->UpdateSlot(rows[static_cast<size_t>(index)]);
}

void UIFacilityTradeDetailPopup::UpdateExchangeFormulaList(int32_t index, SceneObject* row) {
  fillFormula(row, Rows().FacilityTrades.rows(), index);
}
void UIFacilityTradeDetailPopup::UpdateExchangeAddFunctionList(int32_t index, SceneObject* row) {
  fillFormula(row, helpRows().rows(), index);
}

void UITradeFormulaListSlot::UpdateSlot(const economy::TradeFormula& formula) {
  constexpr int32_t kLimited = 1815, kLimitedGroup = 2, kLine = 30;
  // The grade is part of the sprite's name: grade 3 asks for itemgrade_L_3.
  if (gradeIconSpr) gradeIconSpr->setSpriteName(fillIn("itemgrade_L_{0}", formula.MaterialGrade));
  FLocalizeString::SetLabel(countLabel, eTEXTID::STACK_COUNT_TXT, formula.MaterialCount);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string chance = texts.GetText(eTEXTID::LUCK_TEXT, economy::TradeChance(formula));
  const bool isLimited = formula.TradeGroup == kLimitedGroup;
  // The chance of a limited formula is set inside a longer text, so its label gets two lines, a
  // height of 60 instead of 30.
  if (probLabel) probLabel->setHeight(isLimited ? 2 * kLine : kLine);
  FLocalizeString::SetLabel(probLabel, isLimited ? texts.GetText(kLimited, chance) : chance);
}

void UITradeFormulaListSlot::UpdateSlot(const GameClientTable::FacilityTradeHelp::Param& help) {
  FLocalizeString::SetLabel(nameLabel, help.Name);
  FLocalizeString::SetLabel(descLabel, help.Desc);
  FLocalizeString::SetLabel(countLabel, eTEXTID::STACK_COUNT_TXT, help.Count);
  if (itemSpr) itemSpr->setSpriteName(help.Icon);
}

// --- What can come out

static bool isCards(int32_t tab) { return tab % 2 == 0; }
// Tabs alternate between cards and weapons, and each pair shares one index into cards_ and
// weapons_. Tab 3 is odd, so weapons, and 3 / 2 = 1 gives the limited ones. The tab must not be
// negative, as the cast would turn -1 into a huge index.
static size_t limitOf(int32_t tab) { return static_cast<size_t>(tab) / 2; }

// The new tab is stored before the lists are updated, because their callbacks read eTradeType_ to
// mark the tab and to pick the products. An index outside the tabs changes nothing.
void UIFacilityTradeDetailPopup::SelectTabList(int32_t index) {
  if (index < 0 || index >= TabCount()) return;
  eTradeType_ = static_cast<eTradeType>(index);
  if (tabList) tabList->UpdateList();
  if (exchangeCardList) exchangeCardList->UpdateList();
}

void UIFacilityTradeDetailPopup::UpdateTabList(int32_t index, SceneObject* row) {
  // In the order of eTradeType, with one text for each value from Card up to Max. A new tab needs
  // its entry here, or the lookup below would run past the end.
  constexpr int32_t kKinds[] = {toNumber(eTEXTID::CARDS), toNumber(eTEXTID::WEAPONS), 1714, 1016725};
  auto* slot = row->get<UIHowToBeStrongListSlot>();
  if (!slot || index < 0 || index >= TabCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(index, toNumber(eTradeType_), FLocalizeString::Instance()->GetText(kKinds[index]));
}

int32_t UIFacilityTradeDetailPopup::ProductCount() {
  const int32_t tab = toNumber(eTradeType_);
  // Until a tab has been selected eTradeType_ is None, which is -1; the list then counts as empty
  // and limitOf is not reached.
  if (tab < 0 || tab >= TabCount()) return 0;
  return static_cast<int32_t>(isCards(tab) ? cards_[limitOf(tab)].size() : weapons_[limitOf(tab)].size());
}

void UIFacilityTradeDetailPopup::UpdateExchangeCardList(int32_t index, SceneObject* row) {
  auto* slot = row->get<UITradableListSlot>();
  // The limit is that of the present tab, so an index left from a longer list is passed over.
  if (!slot || index < 0 || index >= ProductCount()) return;
  const auto place = static_cast<size_t>(index);
  const int32_t tab = toNumber(eTradeType_);
  if (isCards(tab))
    slot->UpdateSlot(cards_[limitOf(tab)][place]);
  else
    slot->UpdateSlot(weapons_[limitOf(tab)][place]);
}
