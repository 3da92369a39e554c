#pragma once
// Draws the collider of its object, also one that is switched off: bodies of test scenes are made of boxes
// and capsules, and nothing else is needed to see them.

#include "core/prelude.h"
#include "engine/model/renderer.h"

class ColliderView : public Component {
  CLASS(ColliderView, Component)

  Ref<Look> look;
  Color color;
  int32_t surface = 0;  // what a stage's look makes of it, see MeshData::Surface
  FIELDS(look, color, surface)

  void lightUp(const Color& light);  // until the next frame

  void onFirstShown() override;
  void onLateFrame() override;
  void onDestroyed() override;

 private:
  Ref<Mesh> mesh_;
  Ref<Material> material_;
  std::optional<Color> light_;
};
