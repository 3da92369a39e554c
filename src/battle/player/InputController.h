#pragma once
// InputController: what the person who plays asks of a fighter: where the stick leads and which buttons are
// pressed. Each press and each new direction goes to the fighter as an event.
//
// Attack and dash count when they go down. Held, the same press goes on to mean more: out of the blow that it
// began comes the charge, within a combo the upper blow, after the dash the stance. Whoever holds
// on all the same lets go of the charge after a while, and strikes again after each blow, slower than by
// taps.
//
// The stick is the one on the screen, or keys and game pad. Its vector is at most 360 long on the screen and
// 480 with keys, along each axis; up to MIN_MOVE_DISTANCE it rests.

#include "battle/events/battle_events.h"
#include "battle/hud/battle_controls.h"

class BattlePanel;
class Player;

class InputController : public Component {
  CLASS(InputController, Component)

  NESTED_ENUM(ELockBtnFlag, int32_t, NONE = 0, ATTACK = 2, DASH = 4, WEAPON = 8, USKILL = 16, SUPPORTER = 32)
  static constexpr float MAX_THUMB_RADIUS = 0.25f;
  static constexpr float MIN_MOVE_DISTANCE = 120;

  // Keys and buttons work for whom the user steers, the world's player, and go over to the next one with it;
  // while the world has none, for whoever is set up last. A turn by a 1/directionCount of a circle is a new
  // direction.
  void Init(int32_t directionCount, BattlePanel* panel);
  void SetOwner(Player* player);

  // --- The stick
  virtual Vec3 GetDirection() const;     // in the world, as the camera sees it; 1 long or zero
  virtual Vec2 GetRawDirection() const;  // of the stick
  bool HasDirection() const { return isSteering_; }
  void ResetBeforeDir() { beforeDir_ = {}; }  // the direction is sent again
  void CommandDirection(const Vec3& dir);     // from a behaviour tree

  // --- Held back, by what happens in the fight
  bool isPause = false;
  bool LockPause = false;     // nobody changes that
  int32_t lockedButtons = 0;  // sum of ELockBtnFlag
  bool isDirectionLocked = false;
  virtual void Pause(bool pause);
  virtual void LockBtnFlag(int32_t flag) { lockedButtons = flag; }
  virtual void LockDirection(bool lock) { isDirectionLocked = lock; }

  bool BeganCombo() const { return beganCombo_; }  // the last press of the attack button did

  // --- Buttons, one meaning each; behaviour trees press them, too
  void OnBtnAttack();
  void OnBtnGestureSkill();  // the attack button, swiped or held
  void OnBtnChargeAttackStart();
  void OnBtnChargeAttackEnd();
  void OnBtnAtkPressStart();
  void OnBtnAtkTouchEnd();
  void OnBtnDash();
  void OnBtnJump();  // the dash button, swiped or held
  void OnBtnUltimateSkill();

  void onFrame() override;
  void onDestroyed() override;

  static void LockToSideView(Vec3& dir);  // a side view leaves one axis

 private:
  static inline Ref<InputController> s_bound;  // whom keys and buttons work for

  bool IsSteered() const;
  void Bind();
  void BindKeys(const BattleControls& controls);
  void BindButtons(const BattleControls& controls, bool bind);
  void PressAttack();
  void HoldAttack();
  void PressDash();
  void HoldDash();
  void EndDash();
  void Press(eEventType type, ELockBtnFlag lock);
  void SendEvent(eEventType type, bool skipRunStop);
  bool IsNew(const Vec3& dir) const;
  bool ReadTouch();  // false when there is nothing to follow
  bool ReadKeys();
  void MoveThumb(const Vec2& offset);
  void Center();
  void EndInput();

  void StrikeOn();

  bool beganCombo_ = false;
  bool holdsAttack_ = false;
  float charged_ = 0;       // seconds
  bool dashWaits_ = false;  // until it is known whether the button is held

  Ref<Player> owner_;
  InputEvent event_;
  BattleControls controls_;
  Vec2 thumbOffset_;  // units of the interface
  int32_t directionCount_ = 360;
  int32_t finger_ = -1;  // that steers
  bool isSteering_ = false;
  Vec3 dir_;
  Vec3 beforeDir_;  // the one last sent
};
