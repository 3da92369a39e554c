/*
 * Shows a drawn person as two pictures, picked by index from two lists, and tints or fades both
 * together through colour tweens. Both setters go through one helper, which notes the index only
 * after the picture has been put on, so a refused index leaves picture and number as they were.
 */
#include "lobby/scenario/StroyCharUnit.h"

#include "engine/ui/tween.h"

REGISTER_CLASS(StroyCharUnit)

static constexpr Color kNothing{0, 0, 0, 0};

static bool show(Picture* widget, const std::vector<Ref<Texture>>& pictures, int32_t index, int32_t& shown) {
  if (!widget || index < 0 || index >= std::ssize(pictures)) return false;
  widget->setTexture(pictures[static_cast<size_t>(index)]);
  shown = index;
  return true;
}

void StroyCharUnit::Init() {
  _bodyindex = _faceindex = -1;
  for (Picture* widget : {kBodyTex.get(), kFaceTex.get()})
    if (widget) widget->setTexture(nullptr);
}

bool StroyCharUnit::SetBody(int32_t index) { return show(kBodyTex, BodyList, index, _bodyindex); }
bool StroyCharUnit::SetFace(int32_t index) { return show(kFaceTex, FaceList, index, _faceindex); }

// The body goes first, and one that isn't there ends the call: with three bodies, Set(9, 1) leaves
// the face alone too, while Set(-1, 1) changes just the face.
bool StroyCharUnit::Set(int32_t body, int32_t face) {
  return (body == -1 || SetBody(body)) && (face == -1 || SetFace(face));
}

void StroyCharUnit::FadeIn(float duration) {
  for (Picture* widget : {kBodyTex.get(), kFaceTex.get()})
    if (widget) widget->setColor(kNothing);
  // Both pictures were made clear just above, so the fade starts from nothing.
  SetColor({1, 1, 1, 1}, duration);
}

void StroyCharUnit::FadeOut(float duration) { SetColor(kNothing, duration); }

void StroyCharUnit::SetColor(const Color& color, float duration) {
  for (Picture* widget : {kBodyTex.get(), kFaceTex.get()})
    if (widget)
      Tween::start(*widget->object(), TweenProperty::Color, duration, {color.r, color.g, color.b, color.a});
}
