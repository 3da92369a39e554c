/*
 * Stores the wanted index, asks the callbacks and then shows the object at that index and hides
 * the others; a refusal restores the old index and changes no object.
 */
#include "core/widgets/FToggle.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(FToggle)

void FToggle::SetToggle(int32_t select, SelectEvent type) {
  const int32_t before = std::exchange(kSelect, select);
  bool ok = !EventCallBack || EventCallBack(select, type);
  if (EventCallBackToggle) ok = EventCallBackToggle(select, type, this);
  if (!ok) {
    kSelect = before;
    return;
  }
  for (int32_t i = 0; i < std::ssize(kBtnList); ++i)
    if (kBtnList[i]) kBtnList[i]->setActive(i == select);
}

// The argument is the side that was pressed, not the one wanted: 0 selects 1, anything else
// selects 0.
void FToggle::OnClickToggle(int32_t select) { SetToggle(select != 0 ? 0 : 1, SelectEvent::Click); }

void FToggle::SetTextLabel(const std::string& text) {
  for (const Ref<SceneObject>& alternative : kBtnList)
    if (alternative)
      for (Label* label : alternative->getAllInChildren<Label>()) FLocalizeString::SetLabel(label, text);
}
