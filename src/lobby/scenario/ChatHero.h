#pragma once
// ChatHero: who listens in a chat, and stands in a close-up meanwhile: in a stage the player's hero, who goes
// on fighting afterwards; at home a figure, which goes when the chat is over.

#include "battle/unit/Unit.h"
#include "battle/world/camera/camera_settings.h"

class Player;

class ChatHero {
 public:
  void Enter(SceneObject* home);  // below which the figure stands
  void Leave();
  int32_t Number() const { return number_; }  // its own as a speaker; that of the character

  float Play(eAnimation animation);                             // gives its length; 0 without anybody
  void Play(const std::string& body, const std::string& face);  // names that nobody knows change nothing
  void MoveMouth(float loudness);

 private:
  void StepForward(Player& player);
  Unit* MakeFigure(SceneObject* home);
  void Listen();

  Ref<Unit> unit_;
  Ref<Player> player_;  // the same, in a stage
  int32_t number_ = 0;
  eCameraMode followed_{};  // how the camera did before
};
