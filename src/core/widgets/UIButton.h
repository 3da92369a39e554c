#pragma once
// UIButton: a button that a key can work too. It shows which key that is.

#include <string>

#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

class UIButton : public Button {
  CLASS(UIButton, Button)

  static constexpr const char* MOUSE_LBTN_SPR_NAME = "ico_mouse_left";
  static constexpr const char* MOUSE_MBTN_SPR_NAME = "ico_mouse_center";
  static constexpr const char* MOUSE_RBTN_SPR_NAME = "ico_mouse_right";
  static constexpr const char* GAMEPAD_BUTTON_A = "ico_Xbox_A";
  static constexpr const char* GAMEPAD_BUTTON_B = "ico_Xbox_B";
  static constexpr const char* GAMEPAD_BUTTON_X = "ico_Xbox_X";
  static constexpr const char* GAMEPAD_BUTTON_Y = "ico_Xbox_Y";

  Ref<SceneObject> psOnClick;  // effect of a short press of the key
  Ref<Sprite> SprKeyLabel;     // behind the key's name
  Ref<Label> LbKey;
  Ref<Sprite> SprKey;  // in place of the name, for buttons of the mouse and the game pad
  FIELDS(psOnClick, SprKeyLabel, LbKey, SprKey)

  void ShowKeyMapping(int32_t keyCode);  // of the mouse, the keyboard or the game pad; 0 for none
  void HideKeyMapping();
  void SetButtonSpriteName(std::string name) { setNormalSprite(std::move(name)); }
  void PlayClickEffect();
};
