/*
 * Most of these components act when they are shown: onShown starts a wait that later destroys an
 * object, switches an effect off or closes a popup. The rest answer a click or look up a place by
 * its index.
 */
#include "lobby/shell/shell_widgets.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIObjectDestroy)
REGISTER_CLASS(UIEffectActive)
REGISTER_CLASS(UIHomeBtnUnit)
REGISTER_CLASS(PositionList)
REGISTER_CLASS(UITestPopup)
SCREEN_LAYOUT(UITestPopup, {.depth = 700, .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

void UIObjectDestroy::onShown() { start(DestroyLater()); }

Routine UIObjectDestroy::DestroyLater() {
  co_await seconds(duration);
  destroy(object());
}

// --- UIEffectActive

void UIEffectActive::onShown() {
  // An effect that sits on this very object is visible as soon as it is shown, so it needs just
  // the countdown. One on another object waits for SetEffectActive.
  if (effectObject == object()) restart("effect", EffectDisable());
}

// Switching the object off and on makes the effect begin anew, and the restarted countdown gives
// it the full Duration again.
void UIEffectActive::SetEffectActive() {
  if (!effectObject) return;
  effectObject->setActive(false);
  effectObject->setActive(true);
  restart("effect", EffectDisable());
}

Routine UIEffectActive::EffectDisable() {
  co_await seconds(Duration);
  if (effectObject) effectObject->setActive(false);
}

// --- Others

void UIHomeBtnUnit::OnClick_HomeBtn() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->HomeBtnEvent();
}

SceneObject* PositionList::GetGameObject(int32_t index) const {
  return index >= 0 && index < std::ssize(kList) ? kList[static_cast<size_t>(index)].get() : nullptr;
}

// Null when the index lies outside the list, and also when the place there carries no list of its
// own.
PositionList* PositionList::GetPosition(int32_t index) const {
  const SceneObject* place = GetGameObject(index);
  return place ? place->get<PositionList>() : nullptr;
}

void UITestPopup::onShown() {
  Super::onShown();
  // A close still pending from an earlier showing would otherwise cut this one short.
  cancelLater(&FComponent::OnClickClose);
  callLater(&FComponent::OnClickClose, CurrentGameConfig().TestDuration);
}

void UITestPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (const auto text = UIValue::Instance()->GetValue<EParamType::TestString>())
    FLocalizeString::SetLabel(kTextLabel, *text);
}

void UITestPopup::OnClick_BG() { SetUIActive(false, true); }
