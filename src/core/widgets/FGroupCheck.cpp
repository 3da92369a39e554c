/*
 * A toggle's change goes through SetTab(), which stores the index as the latest choice unless
 * EventCallBack returns false.
 */
#include "core/widgets/FGroupCheck.h"

REGISTER_CLASS(FGroupCheck)

void FGroupCheck::SetTab(int32_t select, bool state) {
  if (!EventCallBack || EventCallBack(select, state)) kSelectIdx = select;
}

void FGroupCheck::OnClickCheck(int32_t select) {
  const Toggle* toggle = select >= 0 && select < std::ssize(kCheckList) ? kCheckList[select].get() : nullptr;
  SetTab(select, toggle && toggle->value());
}
