#pragma once
// AttachObject: a piece that hangs on a bone of a character, such as a weapon or hair. Its template says on
// which one. Its effects are for weapons that are fully grown.

#include "core/prelude.h"

class AttachObject : public Component {
  CLASS(AttachObject, Component)

  NESTED_ENUM(eTYPE, int32_t, COSTUME = 0, HAIR = 1, FACE = 2, BACK = 3, WEAPON_R = 4, WEAPON_L = 5)

  // --- Set in its template
  std::string kBoneName;
  eTYPE kSlotType = eTYPE::COSTUME;
  bool kInitTrans = true;  // it lies where the bone is; else as far from there as its template from 0
  std::vector<Ref<SceneObject>> kEffectList;
  FIELDS(kBoneName, kSlotType, kInitTrans, kEffectList)

  void HangOn(SceneObject* bone);
  void ActiveEffect(bool b);  // shows or hides its effects, if it has any
  void ShowEffect() { ActiveEffect(true); }
  void HideEffect() { ActiveEffect(false); }
  std::string GetModelName() const;  // "FirstSpark" for "prf_FirstSpark(Clone)"

  bool bActiveEffect = false;
  int32_t attachedEffId = 0;  // others; the effect that plays on it

  void onCreated() override;
};
