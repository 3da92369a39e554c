#pragma once
// UIBookCardCinemaUnit: somebody on the stage of a card cinema: a picture of the body, and one of the face
// over it. Behind each hangs what it showed before, so that one fades into the other.
//
// Places are steps from the middle, see eBookUnitPos; there may be anything between them. Times are seconds.

#include <array>

#include "core/prelude.h"
#include "lobby/scenario/StoryPicture.h"

class UIBookCardCinemaUnit : public Component {
  CLASS(UIBookCardCinemaUnit, Component)

  NESTED_ENUM(eBookUnitTex, int32_t, BODY = 0, FACE = 1)
  NESTED_ENUM(eBookUnitPos, int32_t, LeftOut = -5, Left = -2, CenterLeft = -1, Center = 0, CenterRight = 1,
              Right = 2, RightOut = 5)

  Ref<SceneObject> kUnitObj;  // holds the pictures

  void InitBookUnit(const StoryPicture& picture, int32_t depth);

  // --- Place and size
  void SetUnitPos(float place);
  void MoveTo(float place, float duration);
  void SetPosistion(Vec2 position, eBookUnitTex target);  // of one picture, from the middle of both
  void SetCharLocalScale(float scale);
  void PlayShakeCard(float amount);  // in UI units
  void StopShakeCard();              // it stays where the last frame put it

  // --- Pictures. One that is shown already stays as it is.
  void ChangeUnitTexture(const StoryPicture& picture, eBookUnitTex target);
  void CrossFadeUnitTexture(const StoryPicture& picture, float fadeTime, eBookUnitTex target);
  const Picture* Shown(eBookUnitTex target) const { return layers_[toNumber(target)].shown; }

  // --- Light
  void FadeIn(float duration);
  void FadeOut(float duration);
  void Talk(float duration);
  void Listen(float duration);
  void Stand(float duration) { Talk(duration); }

 private:
  struct Layer {
    Ref<Picture> shown, before;
    StoryPicture picture;
  };
  Layer& LayerOf(eBookUnitTex target) { return layers_[toNumber(target)]; }
  void SetColor(const Color& color, float duration);
  Routine Shake(float amount);

  std::array<Layer, 2> layers_;  // by eBookUnitTex
};

class BookCardUnit {
 public:
  static UIBookCardCinemaUnit* CreateBookCardUnit(const std::string& unitName, const StoryPicture& picture,
                                                  SceneObject* parent);
};
