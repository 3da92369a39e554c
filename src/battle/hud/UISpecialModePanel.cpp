/*
 * Gives a stage its clock, its pause and its two side buttons, and leaves what the sides do to
 * OnLeft and OnRight. BindKeys comes first and puts the hints on the buttons; after that ReadKeys
 * is called per frame and turns a key into one of the two sides. Both ask keys(), which is null on
 * services without keys, and then the hints are hidden and nothing is read.
 */
#include "battle/hud/UISpecialModePanel.h"

#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/input/CustomPCInput.h"

REGISTER_CLASS(UISpecialModePanel)

namespace {

using enum BaseCustomInput::eKeyKind;
constexpr const char* kPausePopup = "GamePausePopup";

// In the order in which they count.
constexpr struct {
  BaseCustomInput::eKeyKind key;
  bool isLeft;
  bool isKeyboard;
} kSides[] = {{Left, true, true}, {PadLB, true, false}, {Right, false, true}, {PadRB, false, false}};

BaseCustomInput* keys() {  // null where there are none
  const AppMgr* app = AppMgr::Instance();
  const bool hasKeys = app->config().m_ServiceType == Config::eServiceType::Steam;
  return hasKeys ? app->CustomInput.get() : nullptr;
}

}  // namespace

float UISpecialModePanel::ShowUI(int32_t aniIndex) {
  SetUIActive(true, false);
  return PlayAnimtion(aniIndex);
}

void UISpecialModePanel::UpdateTime(TimeSpan ts) {
  // Hundredths are cut, not rounded: 427 milliseconds read as 42, and 999 as 99.
  FLocalizeString::SetLabel(kTimeLabel, "{0:D2}:{1:D2}.{2:D2}", ts.minutes(), ts.seconds(),
                            ts.milliseconds() / 10);
}

// --- The pause, which holds the game while it is open

void UISpecialModePanel::OnBtnPause() {
  const World* world = World::Instance();
  // While the popup is open, another press or the back key does nothing.
  if (!world || world->IsEndGame || !manager() || manager()->IsActiveUI(kPausePopup)) return;
  manager()->ShowUI(kPausePopup);
}

void UISpecialModePanel::OnClickClose() {
  World* world = World::Instance();
  if (!world || world->IsEndGame) return;
  // The popup goes before the world runs on.
  if (manager()) manager()->HideUI(manager()->GetActiveUI(kPausePopup));
  world->Pause(false, true, nullptr, false);
}

// --- Keys

void UISpecialModePanel::BindKeys(UIButton* left, UIButton* right) {
  BaseCustomInput* input = keys();
  if (!input) {
    for (UIButton* button : {left, right, kBtnPause.get()})
      if (button) button->HideKeyMapping();
    return;
  }
  const auto bind = [input](BaseCustomInput::eKeyKind key, UIButton* button) {
    input->BindButton(key, button, {}, {}, {}, {}, {}, {}, 0.3f);
  };
  for (const auto& side : kSides) bind(side.key, side.isLeft ? left : right);
  bind(Pause, kBtnPause);
  if (auto* withPad = dynamic_cast<CustomPCInput*>(input))
    withPad->OnKeyMappingCallBack.add({this, &Self::ShowKeys});
  // The callback reports later changes of device; this call sets the hints for the one in use now.
  ShowKeys();
}

void UISpecialModePanel::ShowKeys() {
  // Needs keys() not to be null, which BindKeys has made sure of before it calls or registers
  // this.
  const bool isKeyboard = !keys()->UseGamePad();
  keys()->ChangeShowKeyMapping(Pause, isKeyboard);
  for (const auto& side : kSides)
    if (side.isKeyboard == isKeyboard) keys()->ChangeShowKeyMapping(side.key, isKeyboard);
}

void UISpecialModePanel::ReadKeys() {
  const BaseCustomInput* input = keys();
  if (!input) return;
  for (const auto& side : kSides) {
    // One side at most is taken per call: with both pressed in the same frame on the keyboard,
    // left wins.
    if (input->GetButtonDown(side.key)) return side.isLeft ? OnLeft() : OnRight();
  }
}
