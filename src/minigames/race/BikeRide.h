#pragma once
// BikeRide: how fast the bike of the race is, and in which lane: its numbers alone, without scene or physics.
//
// Metres and seconds. It starts with a first push, which nothing disturbs, and then slowly gets faster.
// Whatever changes the speed for a while keeps the one it found and gives it back; only the last of them
// counts.

#include "engine/math/curves.h"
#include "engine/object/fields.h"

struct BikeRide {
  static constexpr float kSlowest = 20;  // at the start, and behind a wall

  // --- Set in its template
  float kFirstMaxSpeed = 50;          // what the first push adds
  float kFirstAccelerationTime = 2;   // and how long it takes
  float kMaxSpeed = 200;              // also over a ramp
  float kBoostSpeed = 150;            // exactly, for whoever was faster, too
  float kMinAnimSpeed = 0.7f;         // of a lane change; it is quicker the faster the bike is
  float _horizontalMoveDelta = 6;     // from lane to lane
  Curve kMoveCurve = Curve::SineOut;  // across, over the time of a lane change
  FIELDS(kFirstMaxSpeed, kFirstAccelerationTime, kMaxSpeed, kBoostSpeed, kMinAnimSpeed, _horizontalMoveDelta,
         kMoveCurve)

  // --- Ahead
  float kSpeed = 0;
  void Start();
  void Step(float seconds);
  bool IsStarting() const { return sinceStart_ < kFirstAccelerationTime; }

  void Boost();
  void EndBoost();
  bool IsBoosting() const { return isBoosting_; }
  void TakeOff();  // over a ramp; once until it lands
  void Land();
  bool Crash();  // into a wall. False for one that it breaks through unharmed
  void EndBlink() { isBlinking_ = false; }

  // --- Across. Lanes are -1, 0 and 1.
  int32_t Lane() const { return _posState; }
  bool Steer(int32_t dir, double now);  // false when it stays in its lane
  float AnimSpeed() const { return animSpeed_; }
  void BeginSlide(float x, float clipLength);  // from there to its lane, as long as that animation takes
  bool IsSliding() const { return slide_.seconds > 0; }
  float Slide(float seconds);  // gives x

 private:
  float sinceStart_ = 0;
  float _originSpeed = 0;  // given back after a boost or a ramp
  bool isBoosting_ = false;
  bool isInAir_ = false;  // from a ramp
  bool isBlinking_ = false;

  int32_t _posState = 0;
  double steered_ = -1;  // when it was asked last
  float animSpeed_ = 1;
  struct {
    float from = 0, passed = 0;
    float seconds = 0;  // 0 when none runs
  } slide_;
};
