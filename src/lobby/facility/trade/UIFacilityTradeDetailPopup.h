#pragma once
// UIFacilityTradeDetailPopup: how trading works: what chance so many things of a grade give, what can go
// along, and what can come out.

#include <array>

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FTab.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "rules/facility_trades.h"

class UIFacilityTradeDetailPopup : public FComponent {
  CLASS(UIFacilityTradeDetailPopup, FComponent)

  // Its tabs, and what they list. The limited ones come out of special trades only.
  NESTED_ENUM(eTradeType, int32_t, None = -1, Card = 0, Weapon = 1, LimitedCard = 2, LimitedWeapon = 3,
              Max = 4)

  Ref<FTab> officialTab;  // switches the two lists
  Ref<FList> exchangeFormulaList, exchangeAddFunctionList;
  Ref<FList> tabList, exchangeCardList;
  FIELDS(officialTab, exchangeFormulaList, exchangeAddFunctionList, tabList, exchangeCardList)

  void SelectTabList(int32_t index);

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnTabOfficialSelect(int32_t nSelect, SelectEvent type);
  void ShowOfficialList(int32_t tab);
  void UpdateTabList(int32_t index, SceneObject* row);
  void UpdateExchangeFormulaList(int32_t index, SceneObject* row);
  void UpdateExchangeAddFunctionList(int32_t index, SceneObject* row);
  void UpdateExchangeCardList(int32_t index, SceneObject* row);
  int32_t TabCount() { return toNumber(eTradeType::Max); }
  int32_t FormulaCount();
  int32_t AddFunctionCount();
  int32_t ProductCount();

  eTradeType eTradeType_ = eTradeType::None;
  std::array<std::vector<const GameTable::Card::Param*>, 2> cards_;  // the second are the limited ones
  std::array<std::vector<const GameTable::Weapon::Param*>, 2> weapons_;
};

// A row of either list; its template has what that one needs.
class UITradeFormulaListSlot : public FSlot {
  CLASS(UITradeFormulaListSlot, FSlot)

  Ref<Label> countLabel;
  Ref<Sprite> gradeIconSpr;  // of a formula
  Ref<Label> probLabel;
  Ref<Sprite> itemSpr;  // of what can go along
  Ref<Label> nameLabel, descLabel;
  FIELDS(countLabel, gradeIconSpr, probLabel, itemSpr, nameLabel, descLabel)

  void UpdateSlot(const economy::TradeFormula& formula);
  void UpdateSlot(const GameClientTable::FacilityTradeHelp::Param& help);
};
