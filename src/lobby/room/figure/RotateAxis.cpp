/*
 * Makes the three rings, lines them with colliders for a finger, and marks the one that is taken.
 * Show clears that mark whether it shows or hides, so a ring has to be taken after it. SelectAxis
 * keeps the result in CurrentType, which AxisOf turns into a direction.
 */
#include "lobby/room/figure/RotateAxis.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"
#include "engine/physics/collider.h"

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

// Balls along a ring are what a finger finds.
void RotateAxis::onCreated() {
  constexpr float kRadius = 0.45f, kReach = 0.06f;
  constexpr int32_t kBalls = 24;
  for (SceneObject* ring : {X.get(), Y.get(), Z.get()})
    for (int32_t i = 0; ring && i < kBalls; ++i) {
      // The balls stand 15 degrees apart, about 0.118 along the ring, and each is 0.12 wide, so
      // they leave no gap.
      const float angle = 2 * kPi * static_cast<float>(i) / kBalls;
      auto* ball = ring->add<CapsuleCollider>();
      ball->setCenter({kRadius * std::cos(angle), kRadius * std::sin(angle), 0});
      ball->setRadius(kReach);
      ball->setHeight(2 * kReach);
    }
}

void RotateAxis::SelectAxis(const SceneObject* touched) {
  constexpr float kAddsLight = 1, kCovers = 10;
  CurrentType = eType::None;
  for (const auto& [type, ring] : {std::pair(eType::X, X), {eType::Y, Y}, {eType::Z, Z}}) {
    if (!ring) continue;
    // Each ring is set anew, so taking one also lets go of the one before, and null lets go of
    // all.
    const bool isTaken = touched && touched->isBelow(ring);
    if (isTaken) CurrentType = type;
    ring->setScale({1, 1, isTaken ? 2.0f : 1.0f});  // thicker
    for (const Renderer* mesh : ring->getAllInChildren<Renderer>())
      if (Material* material = mesh->material())
        material->setNumber("_DstBlend", isTaken ? kAddsLight : kCovers);
  }
}

Vec3 RotateAxis::AxisOf(eType ring) {
  // X turns about the y axis and Y about the x axis; only Z matches its name.
  switch (ring) {
    case eType::X: return {0, 1, 0};
    case eType::Y: return {1, 0, 0};
    case eType::Z: return {0, 0, 1};
    case eType::None: break;
  }
  return {};
}
