#pragma once
// FGroupCheck: notes which toggle of a group was chosen last. The toggles keep their own state.

#include <vector>

#include "core/prelude.h"
#include "engine/ui/toggle.h"

class FGroupCheck : public Component {
  CLASS(FGroupCheck, Component)

  using OnEventChangeCheck = Callback<bool(int32_t nSelect, bool nState)>;

  std::vector<Ref<Toggle>> kCheckList;
  int32_t kSelectIdx = 0;
  FIELDS(kCheckList, kSelectIdx)

  OnEventChangeCheck EventCallBack;  // false refuses

  void SetTab(int32_t select, bool state);
  void OnClickCheck(int32_t select);  // what each toggle calls when it changes
  OPERATIONS(OnClickCheck)
};
