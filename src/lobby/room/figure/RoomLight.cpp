/*
 * Sets a lamp to a LightPose, reads one back from it, and switches its model, colliders and rings
 * for posing. Init keeps the usual pose and shines it at once, and Reset goes back to it the same
 * way. Shine ends by deselecting, so a new pose also puts out the rim and the rings.
 */
#include "lobby/room/figure/RoomLight.h"

#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"
#include "engine/physics/collider.h"

REGISTER_CLASS(RoomLight)

void RoomLight::Init(const LightPose& usual) {
  usual_ = usual;
  Reset();
}

void RoomLight::Shine(const LightPose& pose) {
  object()->setWorldPosition(pose.Pos);
  object()->setWorldRotation(Quat::euler(pose.Rot));
  if (auto* light = getInChildren<Light>()) {
    light->color = pose.LightColor;
    light->intensity = pose.Intensity;
  }
  Select(false);
}

LightPose RoomLight::Pose() const {
  LightPose pose{object()->worldPosition(), object()->worldRotation().toEuler()};
  if (const auto* light = getInChildren<Light>()) {
    pose.LightColor = light->color;
    pose.Intensity = light->intensity;
  }
  return pose;
}

void RoomLight::Show(bool show) {
  for (Renderer* mesh : object()->getAllInChildren<Renderer>()) mesh->setEnabled(show);
  for (Collider* collider : object()->getAllInChildren<Collider>()) collider->setEnabled(show);
  // Showing the lamp again doesn't bring its rings back; that takes ShowRotAxis.
  if (!show) ShowRotAxis(false);
}

void RoomLight::Select(bool isSelected) {
  for (const Renderer* mesh : object()->getAllInChildren<Renderer>())
    for (Material* material : mesh->materials)
      if (material) material->setColor("_RimColor", Color().withAlpha(isSelected));
  if (!isSelected) ShowRotAxis(false);
}

void RoomLight::ShowRotAxis(bool show) {
  // Made when first shown; hiding rings that don't exist makes none.
  if (!rings_ && show) {
    rings_ = RotateAxis::Make(object(), 1);
    if (rings_) Utility::SetLayer(rings_->object(), eLayer::HitBox, true);
  }
  if (rings_) rings_->Show(show);
}
