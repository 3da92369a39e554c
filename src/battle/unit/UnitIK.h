#pragma once
// UnitIK: lets a unit reach for things, over what its animations do. It is off until somebody needs it.
//
//   auto* ik = unit->object()->getOrAdd<UnitIK>();
//   if (!ik->InitIK()) return;  // its model lacks the bones
//   ik->GetIKObject(UnitIK::eBipedIK::LeftHand)->targetMovement->setWorldPosition(place);
//   ik->limbs->target(UnitIK::eBipedIK::LeftHand).weight = 1;
//   ik->EnableIK(true);

#include <array>
#include <string>

#include "core/prelude.h"
#include "engine/model/limbs.h"

class UnitIK : public Component {
  CLASS(UnitIK, Component)
  using eBipedIK = Limbs::Part;

  // What one part of the body reaches for.
  struct sIKObject {
    eBipedIK bipedType{};
    Ref<SceneObject> biped;  // the bone; none when the part isn't used
    Ref<SceneObject> bipedExtra;
    Ref<SceneObject> targetLook;      // marks it for those who pose the figure; hidden
    Ref<SceneObject> targetMovement;  // the part follows this one
    Ref<SceneObject> targetLookAt;
    Vec3 lookAtAddPos;
    Vec3 originalPos;  // of the bone when it was bound, in the world
    Quat originalRot;
    bool scaling = false;
    std::string name;  // as the player reads it

    // Both targets go to where the bone is.
    void SetBiped(eBipedIK bipedIK, SceneObject* bone, bool isScaling, int32_t nameTableId);
  };

  bool InitIK();  // false, and without objects, for a model that lacks a limb
  void EnableIK(bool enable);
  sIKObject* GetIKObject(eBipedIK bipedIK);  // null before InitIK
  Ref<Limbs> limbs;

 private:
  std::array<sIKObject, Limbs::kPartCount> listIKObject_;
};
