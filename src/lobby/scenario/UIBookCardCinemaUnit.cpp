#include "lobby/scenario/UIBookCardCinemaUnit.h"

#include "core/util/scene_objects.h"
#include "engine/ui/tween.h"
#include "lobby/scenario/shaking.h"

REGISTER_CLASS(UIBookCardCinemaUnit)

using enum UIBookCardCinemaUnit::eBookUnitTex;

static constexpr Color kLit{1, 1, 1, 1}, kDimmed{0.5f, 0.5f, 0.5f, 1}, kHidden{1, 1, 1, 0};

// --- Setting up

void UIBookCardCinemaUnit::InitBookUnit(const StoryPicture& picture, int32_t depth) {
  kUnitObj = create(object()->name, object());
  const auto hang = [this](const char* name, int32_t at) {
    auto* widget = create(name, kUnitObj)->add<Picture>();
    widget->setDepth(at);
    return widget;
  };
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

// --- Place and size

static Vec3 pointOf(float place) {
  constexpr float kStep = 256;
  return {kStep * place, 0};
}

void UIBookCardCinemaUnit::SetUnitPos(float place) { MoveTo(place, 0); }

void UIBookCardCinemaUnit::MoveTo(float place, float duration) {
  const Vec3 to = pointOf(place);
  Tween::start(*object(), TweenProperty::Position, duration, {to.x, to.y, to.z});
}

void UIBookCardCinemaUnit::SetPosistion(Vec2 position, eBookUnitTex target) {
  for (const Picture* picture : {LayerOf(target).shown.get(), LayerOf(target).before.get()})
    picture->object()->setPosition(Vec3(position));
}

void UIBookCardCinemaUnit::SetCharLocalScale(float scale) { kUnitObj->setScale({scale, scale, scale}); }

// Around the place, not instead of it: who shakes may move, too.
Routine UIBookCardCinemaUnit::Shake(float amount) {
  for (;; co_await nextFrame()) kUnitObj->setPosition(story::Shaken({}, amount));
}

void UIBookCardCinemaUnit::PlayShakeCard(float amount) { restart("shake", Shake(amount)); }
void UIBookCardCinemaUnit::StopShakeCard() { stop("shake"); }

// --- Pictures and light

static void fade(const Picture* picture, const Color& to, float duration) {
  Tween::start(*picture->object(), TweenProperty::Color, duration, {to.r, to.g, to.b, to.a});
}

static void fadeIn(const Picture* picture, float duration) {
  fade(picture, kHidden, 0);
  fade(picture, kLit, duration);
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
  layer.picture.ShowOn(*layer.before);
  fade(layer.before, kLit, 0);
  ChangeUnitTexture(picture, target);
  for (Layer& changed : layers_) {
    if (target == FACE && &changed != &layer) continue;  // a new body comes with its face
    fadeIn(changed.shown, fadeTime);
    fade(changed.before, kHidden, fadeTime);
  }
}

void UIBookCardCinemaUnit::SetColor(const Color& color, float duration) {
  for (const Layer& layer : layers_) fade(layer.shown, color, duration);
}

void UIBookCardCinemaUnit::FadeIn(float duration) {
  for (const Layer& layer : layers_) fadeIn(layer.shown, duration);
}

void UIBookCardCinemaUnit::FadeOut(float duration) { SetColor(kHidden, duration); }
void UIBookCardCinemaUnit::Talk(float duration) { SetColor(kLit, duration); }
void UIBookCardCinemaUnit::Listen(float duration) { SetColor(kDimmed, duration); }
