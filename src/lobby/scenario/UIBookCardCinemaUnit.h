#pragma once
// UIBookCardCinemaUnit: somebody in a cinema of cards who is a picture, not a figure: one of the body, and
// one of the face over it. Behind each hangs what it showed before, so that one fades into the other.

#include <array>

#include "lobby/scenario/StoryActor.h"
#include "lobby/scenario/StoryPicture.h"

class UIBookCardCinemaUnit : public StoryActor {
  CLASS(UIBookCardCinemaUnit, StoryActor)

  NESTED_ENUM(eBookUnitTex, int32_t, BODY = 0, FACE = 1)

  void InitBookUnit(const StoryPicture& picture, int32_t depth);
  void SetPosistion(Vec2 position, eBookUnitTex target);  // of one picture, from the middle of both

  // --- One that is shown already stays as it is
  void ChangeUnitTexture(const StoryPicture& picture, eBookUnitTex target);
  void CrossFadeUnitTexture(const StoryPicture& picture, float fadeTime, eBookUnitTex target);
  const Picture* Shown(eBookUnitTex target) const { return layers_[toNumber(target)].shown; }

  void SetCharAlpha(bool away, float duration) override;
  void SetCharAlpha(bool away, float /*slot*/, float duration) override { SetCharAlpha(away, duration); }

 protected:
  void Shade(bool isDimmed, float duration) override;

 private:
  struct Layer {
    Ref<Picture> shown, before;
    StoryPicture picture;
  };
  Layer& LayerOf(eBookUnitTex target) { return layers_[toNumber(target)]; }
  void SetColor(const Color& color, float duration);

  std::array<Layer, 2> layers_;  // by eBookUnitTex
};

class BookCardUnit {
 public:
  static UIBookCardCinemaUnit* CreateBookCardUnit(const std::string& unitName, const StoryPicture& picture,
                                                  SceneObject* parent);
};
