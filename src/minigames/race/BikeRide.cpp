/*
 * Works out the bike's speed and sideways place from elapsed seconds and from what RaceRider
 * reports. Start has to come first; then Step sets kSpeed, and Slide gives x as long as IsSliding
 * holds. Steer has to come before BeginSlide, because it sets the lane and the animSpeed_ that a
 * slide uses.
 */
#include "minigames/race/BikeRide.h"

#include <algorithm>

// --- Ahead

void BikeRide::Start() {
  sinceStart_ = 0;
  kSpeed = kSlowest;
}

void BikeRide::Step(float seconds) {
  constexpr float kGrowth = 2.5f;  // a second
  if (IsStarting()) {
    sinceStart_ = std::min(sinceStart_ + seconds, kFirstAccelerationTime);
    // With the defaults this is 20 + 50 * 1 / 2 = 45 after one second and 70 after two.
    kSpeed = kSlowest + kFirstMaxSpeed * sinceStart_ / kFirstAccelerationTime;
    return;
  }
  kSpeed = isBoosting_ ? kBoostSpeed : std::min(kSpeed + kGrowth * seconds, kMaxSpeed);
}

void BikeRide::Boost() {
  _originSpeed = kSpeed;
  kSpeed = kBoostSpeed;
  isBoosting_ = true;
}

void BikeRide::EndBoost() {
  if (std::exchange(isBoosting_, false)) kSpeed = _originSpeed;
}

void BikeRide::TakeOff() {
  if (std::exchange(isInAir_, true)) return;
  _originSpeed = kSpeed;
  kSpeed = kMaxSpeed;
}

void BikeRide::Land() {
  if (std::exchange(isInAir_, false) && !isBoosting_) kSpeed = _originSpeed;
}

bool BikeRide::Crash() {
  if (isBoosting_ || isBlinking_) return false;
  isBlinking_ = true;
  kSpeed = kSlowest;
  return true;
}

// --- Across

bool BikeRide::Steer(int32_t dir, double now) {
  constexpr double kTooSoon = 0.1;  // a button and its key are one press
  if (steered_ >= 0 && now - steered_ <= kTooSoon) return false;
  steered_ = now;
  const int32_t lane = std::clamp(_posState + dir, -1, 1);
  if (std::exchange(_posState, lane) == lane) return false;
  animSpeed_ = std::max(kSpeed * 0.02f, kMinAnimSpeed);
  return true;
}

void BikeRide::BeginSlide(float x, float clipLength) {
  // The floor of 0.01 keeps IsSliding true for a clip of no length, as when no hero is seated;
  // with 0 the bike would stay at its old x.
  slide_ = {.from = x, .seconds = std::max(clipLength, 0.01f) / animSpeed_};
}

float BikeRide::Slide(float seconds) {
  const float lane = _horizontalMoveDelta * static_cast<float>(_posState);
  slide_.passed += seconds * animSpeed_;
  if (slide_.passed >= slide_.seconds) {
    slide_.seconds = 0;
    return lane;
  }
  return lerp(slide_.from, lane, onCurve(kMoveCurve, slide_.passed / slide_.seconds));
}
