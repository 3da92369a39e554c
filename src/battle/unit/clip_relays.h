#pragma once
// What beside AniEvent serves animations: images that a fast unit leaves behind, and marked points of clips.

#include "core/prelude.h"
#include "engine/model/renderer.h"

class Unit;

// Leaves copies of a unit's pose in its way, which fade. Several trails may run at once.
class AfterImageComponent : public Component {
  CLASS(AfterImageComponent, Component)

  Color light{1, 1, 1, 0};  // of the unit: what its copies are made of, as far as it is opaque
  FIELDS(light)

  void SetParent(Unit* unit) { parent_ = unit; }
  // One at once and one every `interval` seconds, for so long; each takes `fadeout` seconds to go.
  void Play(const std::vector<Ref<Renderer>>& renderers, float duration, float interval, float fadeout);
  void Stop();  // takes away what is there; a trail that isn't over goes on
  size_t count() const { return images_.size(); }

  void onPhysicsStep() override;
  void onHidden() override { Stop(); }

 private:
  struct Image {
    std::unique_ptr<StillImage> still;
    float opacity;
    float fadeout;  // seconds
  };
  void PaintWithLight(const StillImage& still) const;
  Routine MakeImages(std::vector<Ref<Renderer>> renderers, float duration, float interval, float fadeout);

  Ref<Unit> parent_;
  std::vector<Image> images_;
};

// Gives an effect below a unit the light of that unit. It lies on the part that is to be coloured.
class InLightOfUnit : public Component {
  CLASS(InLightOfUnit, Component)
  void onShown() override;
};

// Clips call Func01 to Func05 at marked points, and whoever uses the clip says what that does.
class AnimationEvent : public Component {
  CLASS(AnimationEvent, Component)

  std::array<Callback<bool(float)>, 5> OnFunc;
  void Func01(float value) { OnFunc[0](value); }
  void Func02(float value) { OnFunc[1](value); }
  void Func03(float value) { OnFunc[2](value); }
  void Func04(float value) { OnFunc[3](value); }
  void Func05(float value) { OnFunc[4](value); }
  OPERATIONS(Func01, Func02, Func03, Func04, Func05)
};
