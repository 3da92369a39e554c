/*
 * Declares a popup with two lists and the cell that both use. The lists pull their content: they
 * ask for a count, then hand over a cell and an index to be filled from the matching group.
 */
#pragma once
// The page of the pause that tells what each icon over a fighter means: what helps, and what harms.

#include "assets/tables/help_sheets.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"

struct GameClientTable;

class UIBuffDebuffSlotSlot : public FSlot {
  CLASS(UIBuffDebuffSlotSlot, FSlot)

  Ref<Sprite> kicoTex;
  Ref<Label> kDescLabel;
  FIELDS(kicoTex, kDescLabel)

  void UpdateSlot(const sheets::HelpBuffDebuff::Param& row);
};

class UIGameBuffDebuffinfoPopup : public FComponent {
  CLASS(UIGameBuffDebuffinfoPopup, FComponent)

  Ref<FList> _BuffListInstance, _DebuffListListInstance;
  FIELDS(_BuffListInstance, _DebuffListListInstance)

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  void Renewal(bool bChildren) override;
  void onCreated() override;

 private:
  using Rows = std::vector<const sheets::HelpBuffDebuff::Param*>;
  // Shared by both lists; the count callbacks must measure the same rows that are passed here, or
  // indices and cells no longer match.
  static void Fill(const Rows& rows, int32_t index, SceneObject* cell);
  void _UpdateBuffListSlot(int32_t index, SceneObject* cell) { Fill(buffs_, index, cell); }
  void _UpdateDebuffListListSlot(int32_t index, SceneObject* cell) { Fill(debuffs_, index, cell); }
  int32_t _GetBuffElementCount() { return static_cast<int32_t>(buffs_.size()); }
  int32_t _GetDebuffElementCount() { return static_cast<int32_t>(debuffs_.size()); }

  // Holding the table keeps the pointers in buffs_ and debuffs_ valid, so it must not be replaced
  // without rebuilding both.
  std::shared_ptr<const GameClientTable> table_;  // that the rows lie in
  Rows buffs_, debuffs_;
};
