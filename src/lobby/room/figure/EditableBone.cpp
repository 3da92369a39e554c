/*
 * Shows a bone's handle or its rings, one at a time, and turns the bone back to where it was at
 * Init. Both marks are made when first needed and kept for reuse; mark_ tells FaceCamera whether
 * there is a handle to turn to the camera.
 */
#include "lobby/room/figure/EditableBone.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"

REGISTER_CLASS(EditableBone)

static constexpr Color kFree{1, 1, 1, 0.55f}, kTaken{1, 0.78f, 0.34f, 0.9f};

void EditableBone::Init(eEditableBoneType type, EditableBone* parent) {
  Type = type;
  Parent = parent;
  originalRot_ = object()->worldRotation();
}

// This is a world rotation, so a joint has to be reset before the bones below it, or turning it
// would carry them along.
void EditableBone::Reset() { object()->setWorldRotation(originalRot_); }

void EditableBone::Show(eMark mark) {
  const float size = IsFinger() ? 0.3f : 0.7f;
  const bool isTaken = mark == eMark::TakenHandle;
  mark_ = mark;
  if (mark == eMark::Handle || isTaken) {
    if (!handle_) handle_ = ResourceMgr::CreateFromAssetBundle("unit", "Unit/FigureSelectBone");
    if (!handle_) return;
    handle_->setParent(object());
    // A finger's handle grows from 0.3 to 0.45 when taken, another bone's from 0.7 to 1.05.
    Utility::InitTransform(handle_, {}, {}, Vec3{1, 1, 1} * (isTaken ? size * 1.5f : size));
    for (const Renderer* mesh : handle_->getAllInChildren<Renderer>())
      for (Material* material : mesh->materials)
        if (material) material->setColor("_Color", isTaken ? kTaken : kFree);
  }
  Utility::SetActive(handle_, mark == eMark::Handle || isTaken);
  if (mark == eMark::Rings && !rings_) rings_ = RotateAxis::Make(object(), size);
  if (rings_) rings_->Show(mark == eMark::Rings);
}

void EditableBone::FaceCamera(const SceneObject& camera) {
  constexpr float kNear = 1.8f;  // from farther away a hand would only be covered with dots
  if (!handle_ || (mark_ != eMark::Handle && mark_ != eMark::TakenHandle)) return;
  const float distance = length(camera.worldPosition() - object()->worldPosition());
  // A taken finger stays visible at any distance, so moving the camera away can't hide it.
  const bool isShown = !IsFinger() || mark_ == eMark::TakenHandle || distance < kNear;
  handle_->setActive(isShown);
  if (isShown) handle_->lookAt(camera.worldPosition());
}
