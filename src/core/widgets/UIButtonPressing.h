#pragma once
// UIButtonPressing: a button that tells tap, hold, charged hold and swipe apart.
//
// Holding raises m_onPressing after m_pressingTime and m_onChargeStart after m_chargeTime, also in slow
// motion. A finger that moves more than half the button's width makes a swipe. The frame step after a release
// raises m_onTouchEnd, and then m_onChargeEnd if the button was held for a whole charge step, else
// m_onPressed and m_onPressEnd. Its click comes with the press, not with the release, unless told otherwise.

#include "core/widgets/PressInterval.h"
#include "core/widgets/UIButton.h"
#include "engine/ui/pointer.h"

class UIButtonPressing : public UIButton {
  CLASS(UIButtonPressing, UIButton)

  NESTED_ENUM(eBtnState, int32_t, None = 0, Pressing = 1, Pressed = 2)
  NESTED_ENUM(eSelectDirection, int32_t, None = 0, Up = 1, Right = 2, Left = 3, Down = 4)

  Ref<SceneObject> m_gestureObject;  // shows the gesture
  Ref<SceneObject> gestureEffect;
  float m_pressingTime = 0.2f;   // seconds until a press is a hold
  float m_chargeTime = 0.8f;     // seconds of one charge step; 0 for a button that can't be charged
  int32_t m_maxChargeCount = 1;  // steps
  bool m_pressOnClick = true;    // the click comes with the press

  Event<> m_onPressStart;      // only where there is a charge time
  Event<> m_onPressing;        // held
  Event<> m_onUpdatePressing;  // for its owner to raise
  Event<> m_onChargeStart;
  Event<> m_onGestureUp;    // swiped up or down
  Event<> m_onGestureSide;  // swiped left or right
  Event<> m_onTouchEnd;
  Event<> m_onChargeEnd;
  Event<> m_onPressed;
  Event<> m_onPressEnd;
  FIELDS(m_gestureObject, gestureEffect, m_pressingTime, m_chargeTime, m_maxChargeCount, m_pressOnClick,
         m_onPressStart, m_onPressing, m_onUpdatePressing, m_onChargeStart, m_onGestureUp, m_onGestureSide,
         m_onTouchEnd, m_onChargeEnd, m_onPressed, m_onPressEnd)

  // --- What handlers read
  eSelectDirection selecteDirection() const { return m_eSelectDir; }  // of the swipe
  int32_t pressingCount() const { return pressingCount_; }            // charge steps reached
  double deltaTime = 0;     // seconds between the last two presses, also those of its key
  bool lockCharge = false;  // no charge from now to the end of this press

  void Init();  // back to rest
  void SetPlayer(Component* player) { m_player = player; }
  void DeactivateGestureEffect();

  void onHidden() override;
  void onFrame() override;
  void onPress(bool isPressed) override;
  void onDragOut() override;
  void onClick() override;

 protected:
  virtual void OnPressed();   // judges the release
  virtual void OnPressing();  // looks for a swipe

 private:
  Routine ExecuteOnPressing();
  Routine StartCharge();
  bool IsCharged();

  Ref<Component> m_player;
  eBtnState m_btnState = eBtnState::None;
  eSelectDirection m_eSelectDir = eSelectDirection::None;
  bool m_doPoressing = false;               // this touch was a hold or a swipe
  const pointer::State* m_touch = nullptr;  // that pressed it; such records last for ever
  Vec2 m_pressPos;                          // pixels
  int32_t pressingCount_ = 0;
  TimeSpan m_checkChargeTime;  // when the press began
  PressInterval m_checkDeltaTime;
};
