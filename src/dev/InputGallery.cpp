/*
 * Shows what a press-and-hold button and its bound key report, and lets the player choose that
 * key. Button events and key callbacks both end in one label. Choosing a key captures the input
 * until the next key goes down; the new binding is then saved and shown.
 */
#include "dev/InputGallery.h"

#include "core/input/BaseCustomInput.h"

REGISTER_CLASS(UIInputGallery)
SCREEN_LAYOUT(UIInputGallery, {})

using eKeyKind = BaseCustomInput::eKeyKind;

static BaseCustomInput& customInput() { return *AppMgr::Instance()->CustomInput; }

void UIInputGallery::onCreated() {
  // Bound keys rest while the mouse is on a widget.
  if (auto* background = object()->find("Root/Background")->get<TouchArea>()) background->setEnabled(false);
  kAttackBtn->m_onPressStart.add(this, &Self::OnPressStart);
  // These handlers add to the label, while a press start empties it, so one press leaves its whole
  // story: a hold and then a swipe read "Hold Swipe ".
  const auto tell = [this](Event<>& event, const char* what) {
    event.add({this, &Self::OnPress, std::string(what)});
  };
  tell(kAttackBtn->m_onPressing, "Hold ");
  tell(kAttackBtn->m_onGestureUp, "Swipe ");
  tell(kAttackBtn->m_onGestureSide, "Swipe ");
  tell(kAttackBtn->m_onChargeEnd, "Charged");
  tell(kAttackBtn->m_onPressed, "Tap");
}

void UIInputGallery::onShown() {
  AppMgr* app = AppMgr::Instance();
  // The type of the scene before is kept, because onHidden has to put it back.
  sceneBefore_ = std::exchange(app->SceneType, AppMgr::eSceneType::Training);
  customInput().BindButton(eKeyKind::Attack, kAttackBtn, {this, &Self::OnKey, std::string("Key")},
                           {this, &Self::OnKey, std::string("Key held")}, {}, {}, {}, {}, 0.3f);
  ShowKey();
}

void UIInputGallery::onStarted() { customInput().OnStart(); }

void UIInputGallery::onHidden() {
  // The screen may be hidden while a key is still awaited, and the capture must not outlive it.
  input::setCapture(false);
  if (AppMgr* app = AppMgr::Instance()) app->SceneType = sceneBefore_;
}

// --- The key

void UIInputGallery::OnClick_ChooseKey() {
  choosing_ = true;
  input::setCapture(true);
  kKey->setText("Press a key");
}

void UIInputGallery::onFrame() {
  if (!choosing_) return;
  // Releases are skipped and the first key that goes down wins; others of the same frame are
  // ignored.
  for (const KeyEvent& event : input::keyEvents())
    if (event.down) return SetKey(event.code);
}

void UIInputGallery::SetKey(int32_t keyCode) {
  choosing_ = false;
  input::setCapture(false);
  customInput().ChangePCKey(eKeyKind::Attack, keyCode);
  customInput().SavePCKeySettings();
  ShowKey();
}

void UIInputGallery::OnClick_FirstKey() {
  customInput().InitPCKeyMapping();
  customInput().SavePCKeySettings();
  ShowKey();
}

// To be called after each change of the binding, since the label holds only a copy of the key's
// name.
void UIInputGallery::ShowKey() {
  kKey->setText(input::keyName(customInput().GetKeyMapping(eKeyKind::Attack)->GetPCKey()));
  customInput().ChangeShowKeyMapping(eKeyKind::Attack, /*isKeyboard=*/true);
}

// --- Others

void UIInputGallery::OnClick_TakePicture() { kCamera->ScreenShotSaveToAlbum({this, &Self::OnPictureSaved}); }
void UIInputGallery::OnClick_Close() { scenes::load("WidgetGallery"); }
