/*
 * Drives a countdown offer and a dialog with answer buttons. The offer starts its count whenever
 * it is shown and closes itself at the end through the same method as its cancel button. The
 * dialog's parts are switched one by one by its caller, and picking an answer just hides the
 * answers.
 */
#include "battle/hud/dialog_panels.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(UIGameContinuePanel)
REGISTER_CLASS(UIGameDialogPanel)
SCREEN_LAYOUT(UIGameContinuePanel, {.values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIGameDialogPanel, {.values = {{"Type", "Panel"}}})

// --- The offer

void UIGameContinuePanel::onShown() {
  Super::onShown();
  restart("UpdateCounting", UpdateCounting());
}

Routine UIGameContinuePanel::UpdateCounting() {
  constexpr int32_t kFrom = 10, kText = 2002;
  for (int32_t left = kFrom; left >= 0; --left) {
    FLocalizeString::SetLabel(lbCounting, kText, left);
    // Ten waits for eleven numbers: the 0 is written and the panel closes without another second.
    if (left > 0) co_await seconds(1);
  }
  OnBtnCancel();
}

// --- The dialog

void UIGameDialogPanel::ShowDialog(bool shown) {
  if (!dialogObject) return;
  // The panel itself has to be active, or the dialog inside would stay unseen.
  if (shown && !object()->activeSelf()) Show(true);
  dialogObject->setActive(shown);
}

void UIGameDialogPanel::ShowSprFade(bool shown) {
  if (!sprFade) return;
  sprFade->object()->setActive(shown);
  sprFade->setAlpha(1);
}

void UIGameDialogPanel::ShowTouch(bool shown) { Utility::SetActive(sprTouch, shown); }

void UIGameDialogPanel::ShowSelect(int32_t selectCount, const std::vector<std::string>& texts) {
  Utility::SetActive(selectObject, true);
  // The smallest of the three wins, so neither texts nor buttons are read past their end. A
  // negative count becomes 0 and hides all buttons.
  const size_t count =
      std::min({static_cast<size_t>(std::max(selectCount, 0)), texts.size(), btnSelects.size()});
  for (size_t i = 0; i < btnSelects.size(); ++i) {
    Button* button = btnSelects[i];
    if (!button) continue;
    button->object()->setActive(i < count);
    if (i >= count) continue;
    if (Label* label = button->getInChildren<Label>()) FLocalizeString::SetLabel(label, texts[i]);
    // Centres the rows around 0: three answers at 72 apart stand at 72, 0 and -72, two at 36 and
    // -36.
    const float middle = 0.5f * static_cast<float>(count - 1);
    button->object()->setPosition({0, rowHeight * (middle - static_cast<float>(i)), 0});
  }
}

void UIGameDialogPanel::HideSelect() { Utility::SetActive(selectObject, false); }
