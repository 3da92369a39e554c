#pragma once
// BattleControls: what the person who plays touches on the screen of the fight. Any of them may be missing.

#include "core/widgets/UIButtonPressing.h"
#include "engine/ui/widget.h"

struct BattleControls {
  // --- The stick. It carries nothing that takes touches: a finger over such a widget doesn't steer.
  Ref<Widget> joystick;  // its middle is where the thumb rests
  Ref<Widget> joystickBg;
  Ref<Widget> joystickThumb;

  Ref<UIButtonPressing> btnAtk;
  Ref<UIButtonPressing> btnDash;
  Ref<UIButton> btnUSkill;

  // --- Those that the screen answers itself; keys work them, too
  Ref<UIButton> btnWpnSkill;
  Ref<UIButton> btnSupporter;
  Ref<UIButton> BtnWpnChange;
  Ref<UIButton> BtnPause;
  FIELDS(joystick, joystickBg, joystickThumb, btnAtk, btnDash, btnUSkill, btnWpnSkill, btnSupporter,
         BtnWpnChange, BtnPause)

  Callback<void()> OnBtnWpnSkill;
  Callback<void()> OnBtnSupporter;
  Callback<void()> OnBtnChangeWeapon;
};
