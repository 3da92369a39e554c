/*
 * Lists the operations with their keys and lets the player change them. A click on a row opens the
 * capture popup with the operation and a callback. The popup takes key events while its mode is
 * Input: a free key is set at once, and one that belongs to another operation is swapped after a
 * question. Finishing runs the callback, which stores the mapping and refreshes the list, and then
 * closes the popup. The list can also be shown as a popup of its own, and a last popup switches
 * between two views for game pads.
 */
#include "lobby/shell/key_setup.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/util/scene_objects.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(UIKeySetupListSlot)
REGISTER_CLASS(UIKeyConfirmPopup)
REGISTER_CLASS(UIKeySetupPopup)
REGISTER_CLASS(UIGamePadPopup)
SCREEN_LAYOUT(UIKeyConfirmPopup, {.scenes = {"Lobby"}})
SCREEN_LAYOUT(UIKeySetupPopup, {.scenes = {"Lobby"}})
SCREEN_LAYOUT(UIGamePadPopup, {.scenes = {"Lobby"}})

using eKeyKind = BaseCustomInput::eKeyKind;
using sKeyMapping = BaseCustomInput::sKeyMapping;

namespace {

// The mouse buttons have seven codes in a row, and OnKeyEvent takes nothing above the last of
// them.
constexpr int32_t kLeftMouse = key::kMouse0, kLastMouse = kLeftMouse + 6;

BaseCustomInput* keys() { return AppMgr::Instance()->CustomInput; }
sKeyMapping* mappingOf(eKeyKind kind) { return keys() ? keys()->GetKeyMapping(kind) : nullptr; }

int32_t keyOf(eKeyKind kind) {
  const sKeyMapping* mapping = mappingOf(kind);
  return mapping ? mapping->GetPCKey() : key::kNone;
}

std::string withKey(eKeyKind kind, int32_t code) {
  return FLocalizeString::Instance()->GetText(BaseCustomInput::GetTextID(kind)) + " [FFE44C]" +
         BaseCustomInput::KeyName(code) + "[-]";
}

}  // namespace

// --- The list

void UIKeySetupListSlot::FillList(FList* list) {
  if (!list) return;
  // Operations count from 1, so row 0 shows operation 1 and the number of ChangeWeapon is also the
  // number of rows. An operation placed after it in the enum wouldn't be listed.
  list->EventGetItemCount = [] { return toNumber(eKeyKind::ChangeWeapon); };
  list->EventUpdate = [](int32_t index, SceneObject* object) {
    auto* row = object->get<UIKeySetupListSlot>();
    if (!row) return;
    row->SetData(static_cast<eKeyKind>(index + 1));
    row->UpdateSlot();
  };
}

void UIKeySetupListSlot::SaveKeySettings(FList* shown) {
  if (keys()) keys()->SavePCKeySettings();
  if (shown) shown->RefreshNotMove();
}

void UIKeySetupListSlot::UpdateSlot() {
  FLocalizeString::SetLabel(kOperationLabel, BaseCustomInput::GetTextID(eKeyKind_));
  FLocalizeString::SetLabel(kKeyLabel, BaseCustomInput::KeyName(keyOf(eKeyKind_)));
}

void UIKeySetupListSlot::OnClick_KeyBtn() {
  FManager* manager = FManager::Current();
  FComponent* popup = manager ? manager->ShowUI("KeyConfirmPopup", AppMgr::Instance()->IsInLobby()) : nullptr;
  // Without a manager or the popup the click does nothing, and the key stays as it was.
  if (auto* capture = popup ? popup->get<UIKeyConfirmPopup>() : nullptr)
    capture->SetData(eKeyKind_, {this, &UIKeySetupListSlot::OnYes});
}

void UIKeySetupListSlot::OnYes() { SaveKeySettings(getInParents<FList>()); }

// --- Waiting for a key

void UIKeyConfirmPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIKeyConfirmPopup::InitComponent() {
  constexpr int32_t kTitle = 1542, kPressAKey = 1543;
  FLocalizeString::SetLabel(kTitleLabel, kTitle);
  FLocalizeString::SetLabel(kTextLabel, kPressAKey);
}

void UIKeyConfirmPopup::SetData(eKeyKind key, CallBack yescb) {
  InitComponent();  // a popup that was still closing isn't shown anew
  eKeyKind_ = key;
  CompleteCallBack = std::move(yescb);
  Utility::SetActive(kKeyUnitObject, true);
  Utility::SetActive(kConfirmObject, false);
  const int32_t now = keyOf(key);
  // An operation without a key shows an empty label.
  FLocalizeString::SetLabel(kKeyUnitTextLabel, now == key::kNone ? std::string() : withKey(key, now));
  SetMode(eKeyMappinMode::Input);
}

void UIKeyConfirmPopup::SetMode(eKeyMappinMode mode) {
  eKeyMappinMode_ = mode;
  // Capture follows the mode, so the mode must be changed through here. Otherwise the input could
  // stay captured after the popup is done.
  input::setCapture(mode == eKeyMappinMode::Input);
}

void UIKeyConfirmPopup::onFrame() {
  for (const KeyEvent& event : input::keyEvents())
    if (eKeyMappinMode_ == eKeyMappinMode::Input) OnKeyEvent(event);
}

void UIKeyConfirmPopup::OnKeyEvent(const KeyEvent& event) {
  constexpr int32_t kPageUp = 280, kPageDown = 281, kRefused = 3200;
  const bool isMouse = event.code >= kLeftMouse && event.code <= kLastMouse;
  // A mouse button counts when it goes down. Its release could still belong to the click that
  // opened the popup, and would be taken for the new key.
  if (event.code == key::kNone || event.code > kLastMouse || (isMouse && !event.down)) return;
  if (event.code == keyOf(eKeyKind_)) return Finish();  // even escape, where it is the old one
  // After a refusal the mode is still Input, so the player can press another key.
  if (event.code == kPageUp || event.code == kPageDown || event.code == key::kEscape)
    return MessageToastPopup::Show(kRefused);
  if (!keys()) return;

  // Kept for the answer to the question, which comes in a later call.
  InputkeyCode_ = event.code;
  if (keys()->IsConflictPCKeyCode(eKeyKind_, event.code)) return AskToSwap();
  keys()->ChangePCKey(eKeyKind_, event.code);
  Finish();
}

void UIKeyConfirmPopup::AskToSwap() {
  constexpr int32_t kAsk = 583;
  // Capture ends before the question is shown, or the click on its button would be taken as a key.
  SetMode(eKeyMappinMode::None);
  FLocalizeString::SetLabel(kTextLabel, kAsk);
  Utility::SetActive(kKeyUnitObject, false);
  Utility::SetActive(kConfirmObject, true);
  const eKeyKind owner = keys()->GetKeyMapping(InputkeyCode_)->GetKeyKind();
  FLocalizeString::SetLabel(kBeforeKeyLabel, withKey(owner, InputkeyCode_));
  FLocalizeString::SetLabel(kAfterKeyLabel, withKey(eKeyKind_, keyOf(eKeyKind_)));
}

void UIKeyConfirmPopup::OnClick_YesBtn() {
  const sKeyMapping* owner = keys() ? keys()->GetKeyMapping(InputkeyCode_) : nullptr;
  // A second click while the popup closes would swap the keys again.
  if (!owner || bClose()) return;
  // The other operation must get its key first. If this one has F and the player pressed G, the
  // other gets F and this one then gets G. The other way round, keyOf would already return G, and
  // both would end up with it.
  keys()->ChangePCKey(owner->GetKeyKind(), keyOf(eKeyKind_));
  keys()->ChangePCKey(eKeyKind_, InputkeyCode_);
  Finish();
}

void UIKeyConfirmPopup::Finish() {
  SetMode(eKeyMappinMode::None);
  // Runs before the popup closes, and also when the old key was pressed again and nothing has
  // changed.
  CompleteCallBack();
  OnClickClose();
}

// Closing doesn't run the callback, so leaving at the question keeps both keys as they were.
void UIKeyConfirmPopup::OnClickClose() { SetUIActive(false, AppMgr::Instance()->IsInLobby()); }

void UIKeyConfirmPopup::onHidden() {
  // However the popup is hidden, capture is released here.
  SetMode(eKeyMappinMode::None);
  Super::onHidden();
}

// --- The list as a screen

void UIKeySetupPopup::onCreated() {
  // The callbacks are set once, when the popup is created; the rows are filled anew by
  // InitComponent each time that it is shown.
  UIKeySetupListSlot::FillList(KeySetupListInstance);
  Super::onCreated();
}

void UIKeySetupPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIKeySetupPopup::InitComponent() {
  if (KeySetupListInstance) KeySetupListInstance->UpdateList();
}

void UIKeySetupPopup::OnClick_InitSetBtn() {
  if (keys()) keys()->InitPCKeyMapping();
  Refresh();
}

// --- Game pads

void UIGamePadPopup::onCreated() {
  if (kGamePadTab) kGamePadTab->EventCallBack = {this, &UIGamePadPopup::OnGamePadTabSelect};
  Super::onCreated();
}

void UIGamePadPopup::onShown() {
  // Starts with the first tab at each showing, whichever was chosen before.
  if (kGamePadTab) kGamePadTab->SetTab(0, SelectEvent::Code);
  Super::onShown();
}

bool UIGamePadPopup::OnGamePadTabSelect(int32_t nSelect, SelectEvent) {
  Utility::SetActive(kGame, nSelect == 0);
  Utility::SetActive(kFigureRoom, nSelect != 0);
  return true;
}
