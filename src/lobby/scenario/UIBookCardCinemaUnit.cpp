/*
 * Plays a story actor with flat pictures: a body layer and a face layer, each with a shown widget
 * and one for what was there before. CreateBookCardUnit makes the object and calls InitBookUnit,
 * which has to come before the other methods because it hangs up the widgets they use. Each layer
 * remembers its picture, which is how a repeated one is noticed and how a cross-fade knows what to
 * fade from.
 */
#include "lobby/scenario/UIBookCardCinemaUnit.h"

#include "core/util/scene_objects.h"
#include "engine/ui/tween.h"

REGISTER_CLASS(UIBookCardCinemaUnit)

using enum UIBookCardCinemaUnit::eBookUnitTex;

static constexpr Color kHidden{1, 1, 1, 0};

// --- Setting up

void UIBookCardCinemaUnit::InitBookUnit(const StoryPicture& picture, int32_t depth) {
  Init(0);
  const auto hang = [this](const char* name, int32_t at) {
    auto* widget = create(name, kRoot)->add<Picture>();
    widget->setDepth(at);
    return widget;
  };
  // Both widgets of a layer share a depth, and the face lies one above the body: 4 and 5 for a
  // unit from CreateBookCardUnit.
  LayerOf(BODY).before = hang("BodyBefore", depth);
  LayerOf(BODY).shown = hang("Body", depth);
  LayerOf(FACE).before = hang("FaceBefore", depth + 1);
  LayerOf(FACE).shown = hang("Face", depth + 1);
  Utility::SetLayer(object(), object()->parent() ? object()->parent()->layer() : object()->layer(), true);
  ChangeUnitTexture(picture, BODY);
}

UIBookCardCinemaUnit* BookCardUnit::CreateBookCardUnit(const std::string& unitName,
                                                       const StoryPicture& picture, SceneObject* parent) {
  constexpr int32_t kDepth = 4;  // above the place
  SceneObject* object = create(unitName, parent);
  auto* unit = object->add<UIBookCardCinemaUnit>();
  unit->InitBookUnit(picture, kDepth);
  return unit;
}

void UIBookCardCinemaUnit::SetPosistion(Vec2 position, eBookUnitTex target) {
  // Both move together, or a cross-fade would show the old picture in another spot than the new.
  for (const Picture* picture : {LayerOf(target).shown.get(), LayerOf(target).before.get()})
    picture->object()->setPosition(Vec3(position));
}

// --- Pictures and light

static void fadePicture(const Picture* picture, const Color& to, float duration) {
  Tween::start(*picture->object(), TweenProperty::Color, duration, {to.r, to.g, to.b, to.a});
}

static void fadeIn(const Picture* picture, float duration) {
  // The fade of length 0 sets the start, so the second one comes up from clear whatever the colour
  // was.
  fadePicture(picture, kHidden, 0);
  fadePicture(picture, {1, 1, 1, 1}, duration);
}

void UIBookCardCinemaUnit::ChangeUnitTexture(const StoryPicture& picture, eBookUnitTex target) {
  Layer& layer = LayerOf(target);
  if (layer.picture == picture) return;
  layer.picture = picture;
  picture.ShowOn(*layer.shown);
}

void UIBookCardCinemaUnit::CrossFadeUnitTexture(const StoryPicture& picture, float fadeTime,
                                                eBookUnitTex target) {
  Layer& layer = LayerOf(target);
  if (layer.picture == picture) return;
  // Has to come before ChangeUnitTexture, which overwrites layer.picture with the new one.
  layer.picture.ShowOn(*layer.before);
  fadePicture(layer.before, kLit, 0);
  ChangeUnitTexture(picture, target);
  for (Layer& changed : layers_) {
    // A new face fades the face layer alone; a new body fades both layers in.
    if (target == FACE && &changed != &layer) continue;  // a new body comes with its face
    fadeIn(changed.shown, fadeTime);
    fadePicture(changed.before, kHidden, fadeTime);
  }
}

void UIBookCardCinemaUnit::SetColor(const Color& color, float duration) {
  // Only the shown widgets take the colour; those behind are left to the cross-fade.
  for (const Layer& layer : layers_) fadePicture(layer.shown, color, duration);
}

void UIBookCardCinemaUnit::SetCharAlpha(bool away, float duration) {
  if (away) return SetColor(kHidden, duration);
  for (const Layer& layer : layers_) fadeIn(layer.shown, duration);
}

void UIBookCardCinemaUnit::Shade(bool isDimmed, float duration) {
  SetColor(isDimmed ? kDimmed : kLit, duration);
}
