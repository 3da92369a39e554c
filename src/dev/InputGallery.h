#pragma once
// The place to try press-and-hold buttons, keys of the player's choice and pictures of the screen. Bound keys
// work here as in a battle.

#include "core/AppMgr.h"
#include "core/device/GameScreenShot.h"
#include "core/widgets/UIButtonPressing.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

class UIInputGallery : public UIScreen {
  CLASS(UIInputGallery, UIScreen)

  Ref<Label> kPress;  // what the last press was
  Ref<Label> kKey;    // that works it
  Ref<Label> kPicture;
  Ref<UIButtonPressing> kAttackBtn;
  Ref<GameScreenShot> kCamera;
  FIELDS(kPress, kKey, kPicture, kAttackBtn, kCamera)

  void OnClick_ChooseKey();  // the next one that is pressed
  void OnClick_FirstKey();
  void OnClick_TakePicture();
  void OnClick_Close();
  OPERATIONS(OnClick_ChooseKey, OnClick_FirstKey, OnClick_TakePicture, OnClick_Close)

  void onCreated() override;
  void onShown() override;
  void onStarted() override;
  void onHidden() override;
  void onFrame() override;

 private:
  void OnPressStart() { kPress->setText(""); }
  void OnPress(std::string what) { kPress->setText(kPress->text() + what); }
  void OnKey(std::string what) { kPress->setText(std::move(what)); }
  void OnPictureSaved() { kPicture->setText("In the album"); }
  void ShowKey();
  void SetKey(int32_t keyCode);

  bool choosing_ = false;
  AppMgr::eSceneType sceneBefore_ = AppMgr::eSceneType::None;
};
