/*
 * Turns buttons, keys and the stick into events for one player. Buttons go through Press, which
 * drops them during a pause or under a lock; the stick is read each frame into dir_ and sent when
 * it differs enough from beforeDir_, the direction last sent. Both ways end in SendEvent, which
 * needs an active owner, so SetOwner or Init has to supply one first. The controllers share
 * s_bound, the one that has the buttons at present, and onFrame takes them over when another
 * player is steered.
 */
#include "battle/player/InputController.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/enemy/BTBase.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/geometry.h"
#include "engine/math/space.h"
#include "engine/render/camera.h"

REGISTER_CLASS(InputController)

using enum eEventType;

static constexpr float kPadRadius = 90;  // units of the interface
static constexpr float kHoldTime = 0.3f;

static bool isSteam() { return AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam; }
static BaseCustomInput* device() { return AppMgr::Instance()->CustomInput; }
static bool isFightHeld() {
  const World* world = World::Instance();
  return world && (world->IsEndGame || world->IsPause);
}

// --- Set-up

void InputController::SetOwner(Player* player) {
  if (!player) return;
  owner_ = player;
  event_.sender = player;
}

void InputController::Init(int32_t directionCount, BattlePanel* panel) {
  // An owner set earlier stays; otherwise the Player on the same object is taken, and without one
  // nothing is set up.
  if (!owner_) SetOwner(get<Player>());
  if (!owner_) return;
  directionCount_ = directionCount;
  const BattleControls* onScreen = panel ? panel->Controls() : nullptr;
  // Without a panel the controls are empty, which the binding methods allow for by testing each
  // button.
  controls_ = onScreen ? *onScreen : BattleControls{};
  // Has to follow the copy of the controls, as binding reads them.
  if (IsSteered()) Bind();
  LockPause = isPause = isDirectionLocked = isSteering_ = false;
  finger_ = -1;
  Center();
}

// In the arena nobody is.
bool InputController::IsSteered() const {
  const World* world = World::Instance();
  // Before the world or its player exists, a controller without an opponent counts as steered, so
  // Init can bind early.
  return !owner_->OpponentPlayer &&
         (!world || (!world->IsArena() && (!world->Player || world->Player == owner_)));
}

void InputController::Bind() {
  // The former holder lets go first, or one click would reach two players. When it is this
  // controller itself, this avoids adding the handlers twice.
  if (s_bound) s_bound->BindButtons(s_bound->controls_, false);
  s_bound = this;
  if (device()) BindKeys(controls_);
  BindButtons(controls_, true);
}

void InputController::onDestroyed() {
  // Leaves the buttons alone if another controller has them, since Bind removed ours then.
  if (s_bound == this) BindButtons(controls_, false);
}

void InputController::BindKeys(const BattleControls& controls) {
  using enum BaseCustomInput::eKeyKind;
  using Self = InputController;
  BaseCustomInput& keys = *device();
  const bool hasKeys = keys.InputType == BaseCustomInput::eInputType::KMGP;
  if (controls.joystick) controls.joystick->object()->setActive(!hasKeys);
  // The dash key needs just keyboard input, while the keys below are bound on Steam alone.
  if (hasKeys)
    keys.BindButton(Dash, controls.btnDash, {this, &Self::PressDash}, {this, &Self::HoldDash}, {}, {}, {},
                    {this, &Self::EndDash}, kHoldTime);
  if (hasKeys && isSteam()) {
    keys.BindButton(Attack, controls.btnAtk, {this, &Self::PressAttack}, {this, &Self::HoldAttack},
                    {this, &Self::OnBtnChargeAttackStart}, {this, &Self::OnBtnChargeAttackEnd},
                    {this, &Self::OnBtnAtkPressStart}, {this, &Self::OnBtnAtkTouchEnd}, kHoldTime);
    const auto bind = [&](BaseCustomInput::eKeyKind key, UIButton* button, Callback<void()> onClick) {
      keys.BindButton(key, button, std::move(onClick), {}, {}, {}, {}, {}, kHoldTime);
    };
    bind(WeaponSkill, controls.btnWpnSkill, controls.OnBtnWpnSkill);
    bind(SupporterSkill, controls.btnSupporter, controls.OnBtnSupporter);
    // The ultimate skill goes through this controller, so its lock and the pause apply; the other
    // three use the panel's own callbacks.
    bind(USkill, controls.btnUSkill, {this, &Self::OnBtnUltimateSkill});
    bind(ChangeWeapon, controls.BtnWpnChange, controls.OnBtnChangeWeapon);
  }
  keys.BindButton(BaseCustomInput::eKeyKind::Pause, controls.BtnPause, {}, {}, {}, {}, {}, {}, kHoldTime);
}

void InputController::BindButtons(const BattleControls& controls, bool bind) {
  using Self = InputController;
  // One list serves for adding and removing, so what was bound can't differ from what is released.
  // A handler is found again by its object and method.
  const auto set = [&](Event<>& event, void (Self::*operation)()) {
    const Event<>::Handler handler(this, operation);
    bind ? event.add(handler) : event.remove(handler);
  };
  if (UIButtonPressing* attack = controls.btnAtk) {
    if (bind) attack->SetPlayer(owner_);
    set(attack->clicked, &Self::PressAttack);
    set(attack->m_onGestureUp, &Self::OnBtnGestureSkill);
    set(attack->m_onPressing, &Self::HoldAttack);
    set(attack->m_onChargeStart, &Self::OnBtnChargeAttackStart);
    set(attack->m_onChargeEnd, &Self::OnBtnChargeAttackEnd);
    set(attack->m_onPressStart, &Self::OnBtnAtkPressStart);
    set(attack->m_onTouchEnd, &Self::OnBtnAtkTouchEnd);
  }
  if (UIButtonPressing* dash = controls.btnDash) {
    set(dash->clicked, &Self::PressDash);
    set(dash->m_onPressing, &Self::HoldDash);
    set(dash->m_onGestureUp, &Self::HoldDash);
    set(dash->m_onTouchEnd, &Self::EndDash);
  }
  if (controls.btnUSkill) set(controls.btnUSkill->clicked, &Self::OnBtnUltimateSkill);
}

// --- Presses

static bool isInCombo(const Player* player) {
  const ActionBase* action = player && player->actionSystem ? player->actionSystem->peek() : nullptr;
  return action && action->actionCommand == eActionCommand::Attack01;
}

void InputController::PressAttack() {
  const bool wasInCombo = isInCombo(owner_);
  OnBtnAttack();
  // True just when this press itself brought the combo to the top, not when it was already
  // running.
  beganCombo_ = !wasInCombo && isInCombo(owner_);
}
void InputController::HoldAttack() {
  holdsAttack_ = true;
  // A hold that began with a fresh combo goes on striking through StrikeOn; otherwise holding asks
  // for the special attack.
  if (!beganCombo_) OnBtnGestureSkill();
}

void InputController::StrikeOn() {
  if (!holdsAttack_ || !owner_->actionSystem) return;
  const ActionBase* action = owner_->actionSystem->peek();
  const auto* combo = dynamic_cast<const ChargedCombo*>(action);
  // Charging is either a charge attack of its own or a combo in its charging phase.
  const bool charges = action && action->isPlaying &&
                       (dynamic_cast<const ActionChargeAttack*>(action) || (combo && combo->IsCharging()));
  charged_ = charges ? charged_ + time::delta() : 0;
  constexpr float kLongest = 2;  // seconds
  // After two seconds of charging the blow is let go as if the button had been released. The count
  // starts over, so this isn't sent again on the next frame.
  if (charged_ > kLongest) {
    charged_ = 0;
    return OnBtnChargeAttackEnd();
  }
  // While the button is held, a new attack starts once the hero is idle or merely running.
  const bool isFree = !action || !action->isPlaying || action->actionCommand == eActionCommand::Idle ||
                      action->actionCommand == eActionCommand::MoveByDirection;
  if (isFree) OnBtnAttack();
}

void InputController::PressDash() {
  // When the player may take a stance, a dash waits to see whether the press becomes a hold. A
  // short tap dashes on release through EndDash; a hold jumps and cancels the waiting dash.
  dashWaits_ = owner_ && owner_->MayTakeStance();
  if (!dashWaits_) OnBtnDash();
}
void InputController::HoldDash() {
  dashWaits_ = false;
  OnBtnJump();
}
void InputController::EndDash() {
  // Cleared as it is read, so one press gives one dash at most.
  if (std::exchange(dashWaits_, false)) OnBtnDash();
}

// --- Buttons

void InputController::OnBtnAttack() { Press(EVENT_PLAYER_INPUT_ATK, ELockBtnFlag::ATTACK); }
// Shares the lock of the dash, so locking ATTACK alone doesn't stop it.
void InputController::OnBtnGestureSkill() { Press(EVENT_PLAYER_INPUT_SPECIAL_ATK, ELockBtnFlag::DASH); }
void InputController::OnBtnChargeAttackStart() {
  Press(EVENT_PLAYER_INPUT_CHARGE_ATK_START, ELockBtnFlag::ATTACK);
}
void InputController::OnBtnChargeAttackEnd() {
  Press(EVENT_PLAYER_INPUT_CHARGE_ATK_END, ELockBtnFlag::ATTACK);
}
void InputController::OnBtnAtkPressStart() { Press(EVENT_PLAYER_INPUT_ATK_PRESS_START, ELockBtnFlag::NONE); }
void InputController::OnBtnAtkTouchEnd() {
  holdsAttack_ = false;
  // Goes past Press, so that a release still arrives during a pause and a held attack doesn't
  // hang.
  SendEvent(EVENT_PLAYER_INPUT_ATK_TOUCH_END, false);
}
void InputController::OnBtnDash() { Press(EVENT_PLAYER_INPUT_DEFENCE, ELockBtnFlag::DASH); }
void InputController::OnBtnJump() { Press(EVENT_PLAYER_INPUT_JUMP, ELockBtnFlag::DASH); }
void InputController::OnBtnUltimateSkill() { Press(EVENT_PLAYER_INPUT_ULTIMATE_SKILL, ELockBtnFlag::USKILL); }

void InputController::Press(eEventType type, ELockBtnFlag lock) {
  if (isPause || isFightHeld() || (lockedButtons & toNumber(lock)) != 0) return;
  SendEvent(type, false);
}

void InputController::SendEvent(eEventType type, bool skipRunStop) {
  if (!owner_ || !owner_->IsActivate()) return;
  // Done here as well as in onFrame, because CommandDirection stores its direction as given.
  LockToSideView(dir_);
  event_.eventType = type;
  event_.dir = dir_;
  event_.beforeDir = beforeDir_;
  // Still the direction sent before this one; callers must update beforeDir_ after sending, not
  // ahead of it.
  event_.SkipRunStop = skipRunStop;
  EventMgr::Instance()->SendEvent(event_);
}

// --- The stick

void InputController::LockToSideView(Vec3& dir) {
  const World* world = World::Instance();
  const InGameCamera* camera = world ? world->InGameCamera.get() : nullptr;
  if (!camera || camera->Mode != InGameCamera::EMode::SIDE) return;
  // The line lies across the picture, whichever way it runs in the world.
  if (camera->SideSetting.LockAxis != Unit::eAxisType::None) dir.y = 0;
}

Vec3 InputController::GetDirection() const {
  const Vec2 stick = GetRawDirection();
  // No push stays exactly zero and isn't turned by the view.
  return stick == Vec2{} ? Vec3{} : Utility::Get3DDirFrom2DDir(stick, true);
}
Vec2 InputController::GetRawDirection() const { return isPause ? Vec2{} : dir_.xy(); }

void InputController::CommandDirection(const Vec3& dir) {
  if (isDirectionLocked) return;
  dir_ = dir;
  // Compares exactly, without the thresholds that IsNew has for the stick.
  if (dir_ == beforeDir_) return;
  SendEvent(EVENT_PLAYER_INPUT_DIR, false);
  // Keeps the direction as given, not as flattened for the side view, so that the same command
  // again counts as unchanged.
  beforeDir_ = dir;
}

void InputController::onFrame() {
  if (!owner_ || !owner_->IsActivate() || owner_->AI || !IsSteered()) return;
  // Takes the buttons over when this player has become the steered one.
  if (s_bound != this) Bind();
  if (isPause || isFightHeld() || !device()) return;
  // Comes before the stick, as the lines below return early when nobody is pushing it.
  StrikeOn();
  const auto service = AppMgr::Instance()->config().m_ServiceType;
  // A reader that gives false has nothing to send, or has already sent the stop through EndInput.
  if (service == Config::eServiceType::Nintendo || !(isSteam() ? ReadKeys() : ReadTouch())) return;

  dir_ = thumbOffset_ * (1 / MAX_THUMB_RADIUS);
  if (device()->InverseXAxis) dir_.x = -dir_.x;
  if (device()->InverseYAxis) dir_.y = -dir_.y;
  // Pushes up to this length count as none, so a trembling thumb doesn't move the hero.
  if (length(dir_) <= MIN_MOVE_DISTANCE) dir_ = {};
  LockToSideView(dir_);
  if (!IsNew(dir_)) return;
  // Held aside so that beforeDir_ gets what was sent, even if dir_ changes while the event is
  // handled.
  const Vec3 sent = dir_;
  SendEvent(EVENT_PLAYER_INPUT_DIR, false);
  beforeDir_ = sent;
}

// Another way, or another pace.
bool InputController::IsNew(const Vec3& dir) const {
  constexpr float kPace = 0.05f * MIN_MOVE_DISTANCE / MAX_THUMB_RADIUS;
  if (dir == beforeDir_) return false;
  // Starting and stopping are new whatever the angle.
  if (dir == Vec3{} || beforeDir_ == Vec3{} || std::abs(length(dir) - length(beforeDir_)) >= kPace)
    return true;
  // With 8 directions a turn must reach 45 degrees, with 36 it is 10. It is measured from the last
  // direction sent, so slow turning adds up until it counts.
  return angleBetween(beforeDir_, dir) >= 360 / static_cast<float>(directionCount_);
}

// A finger that is gone without a farewell steers no longer.
bool InputController::ReadTouch() {
  const Camera* camera = Camera::ofLayer(toNumber(eLayer::UI));
  // A new finger must touch the joystick's area; once known, it is followed by its number wherever
  // it goes.
  const Touch touch =
      finger_ < 0 ? device()->GetTouchInJoystickArea() : device()->GetTouchByFingerId(finger_);
  if (!camera || !controls_.joystick || touch.finger < 0 ||
      device()->IsOverUI({touch.position.x, touch.position.y, 0})) {
    EndInput();
    return false;
  }
  finger_ = touch.finger;
  if (touch.phase == TouchPhase::Began) {
    isSteering_ = true;
    Center();
  } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
    EndInput();
  }
  // Steering starts with a touch that began here, so a finger first seen in mid-press has no
  // effect. A touch that has just ended leaves here, too.
  if (!isSteering_ || isDirectionLocked) return false;
  const Vec3 place = camera->screenToWorld({touch.position.x, touch.position.y, 0});
  const Vec2 offset = (controls_.joystick->object()->toWorld().inverse() * place).xy();
  const float way = length(offset);
  // Beyond the pad the way is kept and the length cut to 90: (120, 90) is 150 long and becomes
  // (72, 54).
  MoveThumb(way > kPadRadius ? offset * (kPadRadius / way) : offset);
  return true;
}

bool InputController::ReadKeys() {
  const Vec2 axes{device()->GetXAxis(false), device()->GetYAxis(false)};
  if (axes == Vec2{}) {
    EndInput();
    return false;
  }
  if (isDirectionLocked) return false;
  MoveThumb(axes * MIN_MOVE_DISTANCE);
  isSteering_ = true;
  return true;
}

void InputController::MoveThumb(const Vec2& offset) {
  // Stored even without a thumb to draw, because onFrame computes the direction from it.
  thumbOffset_ = offset;
  if (!controls_.joystickThumb) return;
  controls_.joystickThumb->object()->setPosition({offset.x, offset.y, 0});
  controls_.joystickThumb->setAlpha(offset == Vec2{} ? 0.4f : 0.8f);
}

void InputController::Center() {
  if (controls_.joystickBg) controls_.joystickBg->object()->setPosition({});
  MoveThumb({});
  // beforeDir_ is left alone, so that EndInput can still tell whether a stop has to be sent.
  dir_ = {};
}

void InputController::EndInput() {
  finger_ = -1;
  isSteering_ = false;
  Center();
  // The stop is sent once; on later frames without input beforeDir_ is zero and this returns.
  if (beforeDir_ == Vec3{}) return;
  SendEvent(EVENT_PLAYER_INPUT_DIR, false);
  beforeDir_ = {};
}

void InputController::Pause(bool pause) {
  // While locked, the present state stays, whether paused or not.
  if (LockPause) return;
  if (pause) Center();
  isPause = pause;
  // StrikeOn then rests until HoldAttack comes again.
  holdsAttack_ = false;
  // Forgotten, so a stick still pushed after the pause counts as new and moves the hero again.
  beforeDir_ = {};
  if (!pause || !owner_) return;
  // Automatic running is ended by its own switch. Otherwise a zero direction is sent, except
  // during the ultimate skill, and by SendEvent, since Press would drop it now that isPause is
  // set.
  if (owner_->IsAutoMove)
    owner_->SetAutoMove(false);
  else if (!owner_->UsingUltimateSkill)
    SendEvent(EVENT_PLAYER_INPUT_DIR, true);
}
