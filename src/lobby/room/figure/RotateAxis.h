#pragma once
// RotateAxis: the three rings around a figure, a bone or a light, by which a player turns it. The ring that
// was taken shines until another one is.

#include "core/prelude.h"

class RotateAxis : public Component {
  CLASS(RotateAxis, Component)

  NESTED_ENUM(eType, int32_t, None = 0, X = 1, Y = 2, Z = 3)

  Ref<SceneObject> X, Y, Z;  // each flat in its own x and y
  FIELDS(X, Y, Z)

  eType CurrentType = eType::None;

  void Show(bool show);                         // without a ring taken
  void SelectAxis(const SceneObject* touched);  // a ring or what lies below it; null for none
  static Vec3 AxisOf(eType ring);  // that it turns about, as seen from what it lies around; zero for none

  void onCreated() override;

  static RotateAxis* Make(SceneObject* around, float size);  // hidden; null when its model is missing
};
