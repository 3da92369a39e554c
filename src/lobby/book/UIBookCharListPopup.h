/*
 * Declares the list of heroes, which is also a host of the shared filter popup: Filter and
 * SetFilter translate between its BagFilter and the CharacterFilter kept here. The page of a
 * single hero reads CharList to turn pages in the same order.
 */
#pragma once
// UIBookCharListPopup: all heroes in the book, owned or not, in the order of the list of characters.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/characters/list/CellLayouts.h"
#include "lobby/characters/list/UICharMainPanel.h"

class UIBookCharListPopup : public FComponent, public FilterHost {
  CLASS(UIBookCharListPopup, FComponent)

  Ref<Label> kHaveLabel, kHaveLimitedLabel;  // so many of all
  Ref<FList> CharListInstance, SmallCharSlotList;
  Ref<FToggle> ToggleAlignment;
  Ref<SceneObject> kCharListNoneObj;
  FIELDS(kHaveLabel, kHaveLimitedLabel, (CharListInstance, "_CharListInstance"), SmallCharSlotList,
         ToggleAlignment, kCharListNoneObj)

  using Row = GameTable::Character::Param;
  // fromStart rebuilds the layouts, but only if the filter differs from the current one.
  void SetFilterChar(const CharacterFilter& filter, bool fromStart);
  void SetCharDefaultFilter();  // all, from the start
  eContentsPosKind Kind() const override { return eContentsPosKind::CHAR; }
  GameSupport::BagFilter Filter() const override;
  void SetFilter(const GameSupport::BagFilter& filter) override;
  // A reference to the live rows: the next SetFilterChar replaces them, so copy what has to last.
  const std::vector<const Row*>& CharList() const { return rows_; }

  void OnClick_FilterBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_FilterBtn, OnClick_BackBtn)

  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnToggleAlignment(int32_t nSelect, SelectEvent type) { return layouts_.Choose(nSelect, type); }
  void UpdateCharListSlot(int32_t index, SceneObject* cell);
  int32_t GetCharElementCount() { return static_cast<int32_t>(rows_.size()); }

  CharacterFilter filter_;
  // Borrowed pointers to table rows, already filtered; both lists index into them.
  std::vector<const Row*> rows_;
  CellLayouts layouts_;
};
