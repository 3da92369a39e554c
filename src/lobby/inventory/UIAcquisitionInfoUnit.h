#pragma once
// UIAcquisitionInfoUnit: where a thing can be found, a button for each place that leads there.

#include "assets/tables/game_client_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

class UIAcquisitionInfoUnit : public FUnit {
  CLASS(UIAcquisitionInfoUnit, FUnit)

  std::vector<Ref<Button>> kBtnList;
  std::vector<Ref<Label>> kLabelList;
  FIELDS(kBtnList, kLabelList)

  void UpdateSlot(int32_t acquisitionid);  // the group of its places
  void OnClick_AcquisitionBtn(int32_t i);
  OPERATIONS(OnClick_AcquisitionBtn)

 private:
  std::vector<const GameClientTable::Acquisition::Param*> places_;
};
