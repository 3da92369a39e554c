#pragma once
// StroyCharUnit: somebody in a story who is drawn, not modelled: a body and a face that lies over it, each
// one of several pictures. -1 stands for none.

#include "core/prelude.h"
#include "engine/ui/sprite.h"

class StroyCharUnit : public Component {
  CLASS(StroyCharUnit, Component)

  Ref<Picture> kBodyTex;
  Ref<Picture> kFaceTex;
  std::vector<Ref<Texture>> BodyList;
  std::vector<Ref<Texture>> FaceList;
  FIELDS(kBodyTex, kFaceTex, BodyList, FaceList)

  void Init();                           // shows nothing yet
  bool SetBody(int32_t index);           // false for a picture that isn't there
  bool SetFace(int32_t index);           // the same
  bool Set(int32_t body, int32_t face);  // -1 leaves one as it is
  int32_t BodyIndex() const { return _bodyindex; }

  void FadeIn(float duration);  // seconds
  void FadeOut(float duration);
  void SetColor(const Color& color, float duration);

 private:
  int32_t _bodyindex = -1;
  int32_t _faceindex = -1;
};
