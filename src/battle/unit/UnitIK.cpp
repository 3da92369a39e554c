/*
 * Gives each limb of a unit an object to reach for, and a hidden marker for it. InitIK must
 * succeed first: it ties the limb solver to the movement objects, and until then GetIKObject gives
 * null and EnableIK does nothing. Afterwards SetBiped binds a part to its bone, and moving
 * targetMovement moves the goal of the limb.
 */
#include "battle/unit/UnitIK.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"

REGISTER_CLASS(UnitIK)

static constexpr int32_t kOverFigures = 3001;  // a marker is drawn after them

void UnitIK::sIKObject::SetBiped(eBipedIK bipedIK, SceneObject* bone, bool isScaling, int32_t nameTableId) {
  bipedType = bipedIK;
  biped = bone;
  scaling = isScaling;
  // An id of 0 or less keeps the name that was there.
  if (nameTableId > 0) name = TextOf(nameTableId);
  // Without a bone the targets and the remembered pose stay as they were.
  if (!bone) return;
  originalPos = bone->worldPosition();
  originalRot = bone->worldRotation();
  for (SceneObject* target : {targetLook.get(), targetMovement.get()})
    if (target) {
      // World values, because the targets hang directly under the unit and not beside the bone.
      target->setWorldPosition(originalPos);
      target->setWorldRotation(originalRot);
    }
}

bool UnitIK::InitIK() {
  if (limbs) return true;
  auto* found = object()->getOrAdd<Limbs>();
  if (!found->isComplete()) {
    // limbs is still null here, so a later call tries again from the start.
    destroy(found);
    return false;
  }
  limbs = found;
  for (size_t i = 0; i < Limbs::kPartCount; ++i) {
    const auto part = static_cast<eBipedIK>(i);
    sIKObject& target = listIKObject_[i];
    target = {};
    target.bipedType = part;
    SceneObject* marker = ResourceMgr::CreateFromAssetBundle("unit", "Unit/FigureSelectBone");
    if (!marker) marker = create("");
    SceneObject* movement = marker->findInTree("movement");
    if (!movement) movement = create("movement");
    marker->name = fillIn("{0}_TargetLook", enumName(part));
    marker->setParent(object());
    Utility::InitTransform(marker);
    for (const Renderer* mesh : marker->getAllInChildren<Renderer>())
      for (const Ref<Material>& material : mesh->materials)
        if (material) material->queue = kOverFigures;
    marker->setActive(false);
    movement->name = fillIn("{0}_movement", enumName(part));
    // Taken out of the marker, so that hiding the marker doesn't switch off what the limb follows.
    movement->setParent(object());
    target.targetLook = marker;
    target.targetMovement = limbs->target(part).object = movement;
  }
  return true;
}

void UnitIK::EnableIK(bool enable) {
  if (limbs) limbs->setEnabled(enable);
}

UnitIK::sIKObject* UnitIK::GetIKObject(eBipedIK bipedIK) {
  const auto index = static_cast<size_t>(bipedIK);
  // It points into a fixed array of this component, so it must not be kept longer than the
  // component lives.
  return limbs && index < listIKObject_.size() ? &listIKObject_[index] : nullptr;
}
