/*
 * Places, moves, turns and shakes one actor, and keeps its light state. Slots, depth, rotation and
 * scale act on the child kRoot, while height and shaking act on the outer object, so a shake
 * doesn't disturb a move that is under way. Init creates kRoot and must come before the methods
 * that place it.
 */
#include "lobby/scenario/StoryActor.h"

#include "core/util/scene_objects.h"
#include "lobby/scenario/shaking.h"

REGISTER_CLASS(StoryActor)

// UI units
static constexpr float kSlot = 256, kDepth = 300, kUsualDepth = 600, kBesideTheScreen = 2560;

void StoryActor::Init(float y) {
  m_localYaxisPos = y;
  kRoot = create("Root", object());
  Utility::InitTransform(kRoot);
  ReSetPosistion();
}

// --- Place

void StoryActor::SetPos(float slot) {
  // A move still under way would pull the actor away from its new slot.
  if (move_) move_->setEnabled(false);
  kRoot->setPosition({slot * kSlot, m_localYaxisPos, kUsualDepth});
  m_moveToPos = slot;
}

void StoryActor::MovePos(float slot, float duration, bool bNoneZaxis) {
  const float depth = bNoneZaxis ? kRoot->position().z : kUsualDepth;
  // Height and depth jump at once; the tween then changes x alone. Slot -1 is x = -256.
  kRoot->setPosition({kRoot->position().x, m_localYaxisPos, depth});
  move_ = Tween::start(*kRoot, TweenProperty::Position, duration, {slot * kSlot, m_localYaxisPos, depth});
  m_moveToPos = slot;
}

void StoryActor::SetZAxis(float depth) {
  const Vec3 place = kRoot->position();
  kRoot->setPosition({place.x, place.y, depth * kDepth});
  if (move_) move_->from.z = move_->to.z = depth * kDepth;  // it goes on there
}

void StoryActor::ReSetPosistion() {
  if (move_) move_->setEnabled(false);
  kRoot->setPosition({kBesideTheScreen, m_localYaxisPos});
}

void StoryActor::SetRootPosY(float y) { object()->setPosition({0, y}); }

void StoryActor::SetCharRotation(float angle, float duration) {
  Tween::start(*kRoot, TweenProperty::Rotation, duration, {0, angle, 0});
}

void StoryActor::SetCharLocalScale(float scale) { kRoot->setScale({scale, scale, scale}); }

void StoryActor::PlayShakeChar(float amount) {
  m_shakeAmount = amount;
  // While it shakes, a second call merely changes the amount, which Shake reads each frame. A
  // second routine would take a shaken position for its origin.
  if (!shake_) shake_ = start(Shake());
}

Routine StoryActor::Shake() {
  const Vec3 origin = object()->position();
  for (;;) {
    object()->setPosition(story::Shaken(origin, m_shakeAmount));
    co_await nextFrame();
  }
}

void StoryActor::StopShakeChar() { shake_.stop(); }

// --- Light

void StoryActor::ShadeAs(eStoryCharUnitState state, float duration) {
  // Talk and Stand look the same, since Listen alone is dimmed; the state still tells them apart.
  m_unitState = state;
  Shade(state == eStoryCharUnitState::Listen, duration);
}
