/*
 * Puts a piece on its bone, switches its effects together and reads its model name from the
 * object's name.
 */
#include "battle/player/costume/AttachObject.h"

#include "core/util/scene_objects.h"

REGISTER_CLASS(AttachObject)

void AttachObject::onCreated() { Utility::SetLayer(object(), eLayer::Player, true, eLayer::TransparentFX); }

void AttachObject::HangOn(SceneObject* bone) {
  // Read before InitTransform resets them. They go back in once the parent is set, so they count
  // as an offset from the bone.
  const Vec3 place = object()->position();
  const Quat turn = object()->rotation();
  if (kInitTrans) object()->setParent(bone);
  Utility::InitTransform(object());
  if (kInitTrans) return;
  object()->setParent(bone);  // it keeps its size, whatever that of the bone
  object()->setPosition(place);
  object()->setRotation(turn);
}

void AttachObject::ActiveEffect(bool b) {
  if (kEffectList.empty()) return;
  for (SceneObject* effect : kEffectList) Utility::SetActive(effect, b);
  bActiveEffect = b;
}

std::string AttachObject::GetModelName() const {
  return replaceAll(replaceAll(object()->name, "(Clone)", ""), "prf_", "");
}
