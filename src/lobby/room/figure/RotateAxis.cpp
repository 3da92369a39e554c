#include "lobby/room/figure/RotateAxis.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(RotateAxis)

RotateAxis* RotateAxis::Make(SceneObject* around, float size) {
  auto* rings = ResourceMgr::CreateFromAssetBundle<RotateAxis>("unit", "Unit/FigureRotAxis");
  if (!rings) return nullptr;
  rings->object()->setParent(around);
  Utility::InitTransform(rings->object(), {}, {}, Vec3{1, 1, 1} * size);
  rings->Show(false);
  return rings;
}

void RotateAxis::Show(bool show) {
  SelectAxis(nullptr);
  object()->setActive(show);
}

void RotateAxis::SelectAxis(const SceneObject* ring) {
  constexpr float kAddsLight = 1, kCovers = 10;
  CurrentType = eType::None;
  for (const auto& [type, mesh] : {std::pair(eType::X, X), {eType::Y, Y}, {eType::Z, Z}}) {
    if (!mesh) continue;
    const bool isTaken = ring && ring->isBelow(mesh->object());
    if (isTaken) CurrentType = type;
    mesh->object()->setScale({1, 1, isTaken ? 2.0f : 1.0f});  // thicker
    if (Material* material = mesh->material())
      material->setNumber("_DstBlend", isTaken ? kAddsLight : kCovers);
  }
}

Vec3 RotateAxis::AxisOf(eType ring) {
  switch (ring) {
    case eType::X: return {0, 1, 0};
    case eType::Y: return {1, 0, 0};
    case eType::Z: return {0, 0, 1};
    case eType::None: break;
  }
  return {};
}
