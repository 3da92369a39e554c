/*
 * Turns a touch into events through m_btnState. onPress sets Pressing and starts the Hold and
 * Charge routines; onFrame then looks for a swipe until the release sets Pressed, and the next
 * frame step judges that in OnPressed. m_doPoressing carries the news of a hold or swipe to that
 * judgement, and Init clears the state once it is done.
 */
#include "core/widgets/UIButtonPressing.h"

#include "core/AppMgr.h"
#include "engine/time/clock.h"
#include "engine/ui/root.h"

REGISTER_CLASS(UIButtonPressing)

void UIButtonPressing::Init() {
  lockCharge = false;
  deltaTime = 0;
  m_eSelectDir = eSelectDirection::None;
  m_btnState = eBtnState::None;
  m_doPoressing = false;
  m_touch = nullptr;
}

void UIButtonPressing::DeactivateGestureEffect() {
  if (gestureEffect) gestureEffect->setActive(false);
}

// A finger that still rests on it when it comes back presses nothing.
void UIButtonPressing::onHidden() {
  UIButton::onHidden();
  Init();
}

// --- Press and release

void UIButtonPressing::onPress(bool isPressed) {
  // A release that still waits for its frame step must be judged first, so presses before that are
  // dropped.
  if (m_btnState == eBtnState::Pressed || !isShown()) return;
  m_touch = &pointer::current();
  m_pressPos = m_touch->position;
  UIButton::onPress(isPressed);
  if (!isPressed) {
    m_btnState = eBtnState::Pressed;
    stop("Hold");
    stop("Charge");
    return;
  }
  // Measured before the click is raised, so that its handlers can read deltaTime.
  deltaTime = m_checkDeltaTime.Press();
  // Calls the base directly, because this class's own onClick would hold the click back while
  // m_pressOnClick is set.
  if (m_pressOnClick) UIButton::onClick();
  m_btnState = eBtnState::Pressing;
  if (m_pressingTime > 0) restart("Hold", ExecuteOnPressing());
  if (m_chargeTime <= 0) return;
  m_checkChargeTime = clock::monotonic();
  pressingCount_ = 0;
  restart("Charge", StartCharge());
}

Routine UIButtonPressing::ExecuteOnPressing() {
  co_await unscaledSeconds(m_pressingTime);
  m_doPoressing = true;
  m_onPressing();
}

Routine UIButtonPressing::StartCharge() {
  m_onPressStart();
  co_await unscaledSeconds(m_chargeTime);
  // Read only after the wait, so handlers of m_onPressStart can still set it, as can those of a
  // hold that comes earlier.
  if (lockCharge) co_return;
  m_doPoressing = true;
  m_onChargeStart();
}

void UIButtonPressing::onFrame() {
  if (m_btnState == eBtnState::Pressing) {
    OnPressing();
  } else if (m_btnState == eBtnState::Pressed) {
    OnPressed();
  }
}

// --- Swipes

void UIButtonPressing::OnPressing() {
  if (!m_touch) return;
  const UIRoot* root = UIRoot::of(*object());
  const Vec2 way = (m_touch->position - m_pressPos) * (root ? root->pixelSize() : 1);
  const auto* area = get<TouchArea>();
  // Half the width and half a unit more: a button 100 wide needs over 50.5. A move of 60 right and
  // 20 up is a swipe to the right; equal parts count as up or down.
  const float least = (area ? area->rect().width : 0) * 0.5f + 0.5f;

  const bool isSideways = std::abs(way.x) > std::abs(way.y);
  const float along = isSideways ? way.x : way.y;
  if (std::abs(along) <= least) return;
  if (isSideways)
    m_eSelectDir = along < 0 ? eSelectDirection::Left : eSelectDirection::Right;
  else
    m_eSelectDir = along < 0 ? eSelectDirection::Down : eSelectDirection::Up;
  (isSideways ? m_onGestureSide : m_onGestureUp)();
  // Handlers must read the direction during the event, for Init clears it. The flag is set after
  // Init, which would clear it too, and so lasts until the release.
  Init();
  m_doPoressing = true;
}

// --- The release

void UIButtonPressing::OnPressed() {
  m_btnState = eBtnState::None;
  m_onTouchEnd();
  // A handler of m_onTouchEnd that calls Init clears m_touch, and then no further event follows.
  if (!m_touch) return;
  // With charging locked or no steps allowed, a hold or swipe ends without m_onPressed.
  if (m_doPoressing && (lockCharge || m_maxChargeCount < 1)) return Init();
  if (m_doPoressing && IsCharged()) {
    m_onChargeEnd();
    return Init();
  }
  m_onPressed();
  m_onPressEnd();
  Init();
}

bool UIButtonPressing::IsCharged() {
  if (m_chargeTime <= 0) return false;
  const auto held = static_cast<float>((clock::monotonic() - m_checkChargeTime).totalSeconds());
  // Full steps up to the limit: 1.7 seconds at 0.8 a step make 2, which a maximum of 1 cuts to 1.
  pressingCount_ = std::clamp(toInt(held / m_chargeTime), 0, m_maxChargeCount);
  return pressingCount_ > 0;
}

void UIButtonPressing::onClick() {
  // Judges a hold or swipe at once; the state is None afterwards, so onFrame doesn't judge it
  // again.
  if (m_doPoressing) OnPressed();
  if (!m_pressOnClick) UIButton::onClick();
}

// In the lobby, a finger that leaves it for another widget lets it go.
void UIButtonPressing::onDragOut() {
  const SceneObject* over = pointer::current().over;
  if (!over || over->name == "UI Root") return UIButton::onDragOut();
  const AppMgr* app = AppMgr::Instance();
  if (!app || app->SceneType != AppMgr::eSceneType::Lobby || m_btnState == eBtnState::None) return;
  // Stops the waiting hold and charge, which would otherwise still fire after the touch was let
  // go.
  stopRoutines();
  m_onPressed();
  Init();
}
