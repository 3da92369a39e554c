#pragma once
// SupporterButton: calls the supporter. Its picture comes over the screen, then it does what its card says,
// and the button waits.

#include "battle/hud/hero_part.h"

class ScreenEffect;

class SupporterButton : public HeroButton {
  CLASS(SupporterButton, HeroButton)

  Ref<Widget> kTalking;  // a bubble, while it speaks
  Ref<ScreenEffect> kScreenEffect;
  FIELDS(kTalking, kScreenEffect)

  void OnBtnSupporter();
  OPERATIONS(OnBtnSupporter)

  void SetPlayer(Player* player) override;

  // --- Seconds until it can be called again
  float GetCoolTime() const { return left_; }
  void SetCoolTime(float seconds) { left_ = std::max(0.0f, seconds); }

  void ShowTalking(float duration);
  void HideTalking();

  void onPhysicsStep() override;
  void onFrame() override;

 private:
  bool HasSkill() const;
  void Use();
  void Unlock();
  Routine Blink(float duration);

  float left_ = 0, whole_ = 0;
};
