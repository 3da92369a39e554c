#pragma once
// RaceRider: the bike of the race, with the hero on it. It drives by itself and changes lanes when it is
// asked; walls slow it down, ramps lift it, and pickups help. Life and coins are the panel's, which also ends
// the race.
//
// It has one place: the ride changes it ahead and across, the ground its height, and one line moves the body.
// That is kinematic, so whatever it is to meet is a trigger. At full speed it would jump over thin ones: what
// touches them reaches back to where it was a step ago.

#include "core/enums/animation.h"
#include "engine/model/animator.h"
#include "engine/physics/collider.h"
#include "engine/render/picture_effects.h"
#include "minigames/race/BikeRide.h"
#include "minigames/race/race_parts.h"

class Player;
class UIBikeRaceModePanel;

class RaceRider : public Component {
  CLASS(RaceRider, Component)
  static RaceRider* Current();  // of the running race; null outside

  // --- Set in its template. Metres and seconds.
  BikeRide ride;
  Ref<SceneObject> kTargetObj;  // the bike, and its effects, which are called as in RaceRider.cpp
  Ref<SceneObject> kPlayerPos;  // the seat
  Ref<Animator> kTargetAnimator;
  Ref<SceneObject> kFrontWheel, kBackWheel;
  Ref<RadialBlur> kRadialBlur;
  float kBoostDuration = 5;
  float kMagnetDistance = 12;
  float kMagnetDuration = 5;
  float kDamageBlinkDuration = 2;
  float _groundCheckHeight = 0.5f;  // above the bike; from there it looks down so far
  float _groundCheckDistance = 0.3f;
  float kJumpSpeed = 7;  // upward, over a ramp
  float kGravity = 14;
  FIELDS(ride, kTargetObj, kPlayerPos, kTargetAnimator, kFrontWheel, kBackWheel, kRadialBlur, kBoostDuration,
         kMagnetDistance, kMagnetDuration, kDamageBlinkDuration, _groundCheckHeight, _groundCheckDistance,
         kJumpSpeed, kGravity)

  Ref<Player> kPlayer;
  void Seat(Player* player);

  void StartRaceMode(UIBikeRaceModePanel* panel);
  void BikeMoveHorizontal(int32_t dir);  // -1 left, 1 right
  void EndGame();                        // it stands still, on the ground
  void PlayMoveAudio(bool pause);

  void SetBoost();
  void SetMagnet();
  bool HasMagnet() const { return _bisMagnet; }
  bool IsOnGround() const { return kIsGround; }

  void onCreated() override;
  void onPhysicsStep() override;
  void onTriggerBegin(Collider& other) override;
  void onHidden() override;

 private:
  // --- Its place
  void Ride(float seconds);
  float HeightAt(Vec3 place, float seconds);
  void ReachBack(float way);
  void ShowSpeed();

  // --- What it meets
  void HitWall(Collider& wall);
  void Take(RaceItem& item);
  void TakeOff();
  void OnLanded();

  // --- What ends by itself
  void StopBoost();
  void StopMagnet();
  void StopDamageBlink() { ride.EndBlink(); }
  void LandingEffectOff() { ShowEffect("Landing_Effect", false); }
  void ShowEffect(std::string_view name, bool show);
  Routine WallTriggerBlink(int32_t times);
  void SetRenderersEnable(bool enable);

  // --- Animations of bike and hero; seconds of the hero's, 0 without one
  float TargetPlayAniImmediate(eAnimation anim) { return PlayAnimation(anim, true); }
  float TargetPlayAnim(eAnimation anim) { return PlayAnimation(anim, false); }
  float PlayAnimation(eAnimation anim, bool immediate);
  void SetBoostAnim();
  void TargetPlayAniWithIdle() { TargetPlayAniImmediate(eAnimation::Race_Idle); }

  Ref<UIBikeRaceModePanel> _raceUI;
  Ref<BoxCollider> touch_;
  Vec3 touchSize_, touchCenter_;  // as it was made
  bool isRiding_ = false;
  bool _bisMagnet = false;
  bool kIsGround = true;
  float rise_ = 0;    // metres a second
  float ground_ = 0;  // where it was last on it
};
