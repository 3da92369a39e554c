#pragma once
// FToggle: several objects in one place of which one is shown, most often the two looks of one button.

#include <string>
#include <vector>

#include "core/widgets/selection.h"

class FToggle;
using OnEventTabSelectComponent = Callback<bool(int32_t nSelect, SelectEvent type, FToggle* toggle)>;

class FToggle : public Component {
  CLASS(FToggle, Component)

  std::vector<Ref<SceneObject>> kBtnList;
  int32_t kSelect = 0;
  FIELDS(kBtnList, kSelect)

  // Both may be set; then both are asked, and the second one decides.
  OnEventTabSelect EventCallBack;
  OnEventTabSelectComponent EventCallBackToggle;

  void SetToggle(int32_t select, SelectEvent type);
  void OnClickToggle(int32_t select);  // the shown one of a pair was pressed: the other one comes
  OPERATIONS(OnClickToggle)

  void SetTextLabel(const std::string& text);

  void onShown() override { SetToggle(kSelect, SelectEvent::Enable); }
};
