#pragma once
// CheerButton: the others of the team cheer their fighter on. Its gauge fills by itself and with each blow
// that the fighter takes; once it is full, the button can be pressed.

#include "engine/ui/clip_player.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class CheerButton : public Component {
  CLASS(CheerButton, Component)

  Ref<Widget> SprCheer, LbCheer;  // dim until it is full
  Ref<ImageWidget> SprCheerGauge;
  Ref<Label> LbCheerGauge;
  Ref<SceneObject> EffCheer;  // it can be pressed
  Ref<ClipPlayer> AniCheer;
  Ref<Label> LbCheerBuff;  // what a cheer brought
  FIELDS(SprCheer, LbCheer, SprCheerGauge, LbCheerGauge, EffCheer, AniCheer, LbCheerBuff)

  void InitCheer();
  void Add(float add);            // shown with the next step
  void Step(float addRegenRate);  // a physics step; the share that badges add to its time
  bool IsFull() const { return SprCheerGauge && SprCheerGauge->fill() >= 1; }

  void PlayCheer() const;
  void ShowCheerBuff(const std::string& text) const;
  void HideCheerBuff() const;

 private:
  void Light(bool isReady) const;
  float mCurCheerGauge_ = 0;
};
