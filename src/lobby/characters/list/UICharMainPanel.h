#pragma once
// UICharMainPanel: all characters, owned or not. Those who stand in the lobby come first, then the other
// owned ones. A filter leaves some out; the cells can be large or small.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/characters/list/CellLayouts.h"
#include "lobby/inventory/bag/FilterHost.h"
#include "lobby/inventory/teams/UICardTeamTooltipPopup.h"

// Bits of the types that pass, by their number from 1 on.
struct CharacterFilter {
  static constexpr int32_t kAll = 2147483647;
  int32_t types = kAll, tribes = kAll;
  bool Passes(const GameTable::Character::Param& row) const;
  bool operator==(const CharacterFilter&) const = default;
};

class UICharMainPanel : public FComponent, public FilterHost {
  CLASS(UICharMainPanel, FComponent)

  Ref<Label> kCharLabel;  // how many are owned
  Ref<Label> kAPLabel;    // and what they add to the energy
  Ref<FList> CharListInstance, SmallCharSlotList;
  Ref<FToggle> ToggleAlignment;
  Ref<SceneObject> kCardTeamInfoObj;
  Ref<Label> kCardTeamInfoNameLabel;
  Ref<SceneObject> kCardTeamChangeBtn, kCharListNoneObj;
  CardTeamToolTipPopup::eCardToolTipDir kCardTeamInfoPopupDir = CardTeamToolTipPopup::eCardToolTipDir::NONE;
  FIELDS(kCharLabel, kAPLabel, (CharListInstance, "_CharListInstance"), SmallCharSlotList, ToggleAlignment,
         kCardTeamInfoObj, kCardTeamInfoNameLabel, kCardTeamChangeBtn, kCardTeamInfoPopupDir,
         kCharListNoneObj)

  void SetFilterChar(const CharacterFilter& filter, bool fromStart);
  void SetCharDefaultFilter();  // all, from the start
  eContentsPosKind Kind() const override { return eContentsPosKind::CHAR; }
  GameSupport::BagFilter Filter() const override;
  void SetFilter(const GameSupport::BagFilter& filter) override;

  void OnClick_FilterBtn();
  void OnBtnChangeMainChar();
  void OnClick_CardTeamChangeBtn();
  void OnClick_CardTeamInfoBtn();
  OPERATIONS(OnClick_FilterBtn, OnBtnChangeMainChar, OnClick_CardTeamChangeBtn, OnClick_CardTeamInfoBtn)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  using Row = GameTable::Character::Param;
  bool OnToggleAlignment(int32_t nSelect, SelectEvent type);
  void UpdateCharListSlot(int32_t index, SceneObject* cell);
  int32_t GetCharElementCount() { return static_cast<int32_t>(rows_.size()); }

  CharacterFilter filter_;
  std::vector<const Row*> rows_;
  int32_t formation_ = 0;  // of cards
  CellLayouts layouts_;
};
