/*
 * Keeps a ring at the height of its side's next target and a box in the world on the line through
 * that ring, and turns a shot into hits on what the box holds. Each frame the ring moves, the box
 * looks for colliders, the matching mark is shown, and only then is the box placed anew. A shot
 * uses up what the last look found and doesn't look again.
 */
#include "minigames/gallery/ThrowScope.h"

#include "core/util/scene_objects.h"
#include "engine/physics/physics.h"
#include "engine/ui/root.h"
#include "minigames/gallery/ThrowingManager.h"

REGISTER_CLASS(ThrowScope)
REGISTER_CLASS(UIThrowScope)

Vec3 PlaceOnScreen(const SceneObject& parent, const Vec3& place) {
  return parent.toWorld().inverse() * Utility::GetUIPosFrom3DPos(Camera::main(), parent.layer(), place);
}

// --- The box

void ThrowScope::SetBaxCast() {
  constexpr float kAcross = 1.5f, kDeep = 10, kFurther = 20;  // it also reaches so far behind itself
  const Vec3& size = object()->scale();
  // With a scale of 1 the half depth is 20 and the middle lies 10 ahead, so the box goes from 10
  // behind itself to 30 ahead. Its width follows the scale, so a larger ring is easier to hit
  // with.
  const Vec3 half{kAcross * size.x, kAcross * size.y, kDeep * size.z + kFurther / 2};
  const Vec3 middle = object()->worldPosition() + object()->forward() * (kFurther / 2);
  const auto found = physics::inBox(middle, half, object()->worldRotation(), Utility::bit(eLayer::Enemy));
  _hits.assign(found.begin(), found.end());
}

bool ThrowScope::ShotThrowTarget() {
  // Emptied at once, so a second shot before the next look finds nothing. A target may have ended
  // since the look, hence the check that it is still active.
  const auto hits = std::exchange(_hits, {});
  for (const Ref<Collider>& hit : hits)
    if (auto* target = hit && hit->object()->active() ? hit->get<ThrowObj>() : nullptr)
      target->FireThrowObj();
  return !hits.empty();
}

// --- The ring

void UIThrowScope::SetScopeScale(float scaleValue) {
  constexpr float kRim = 0.1f;
  if (kThrowScope) kThrowScope->object()->setScale({scaleValue, scaleValue, scaleValue});
  const float ring = scaleValue + kRim;
  for (SceneObject* mark : {kThrowOnObj.get(), kThrowOffObj.get()})
    if (mark) mark->setScale({ring, ring, ring});
}

void UIThrowScope::onFrame() {
  constexpr float kBack = 10;  // a second, of the way home
  const ThrowingManager* gallery = ThrowingManager::Instance();
  const Camera* camera = Camera::ofLayer(object()->layer());
  if (!gallery || !camera || !kThrowScope) return;
  const ThrowObj* target = gallery->GetThrowObj(kScoprDir);
  // Has to be read before the ring is moved below.
  const Vec3 seenAt = camera->worldToScreen(object()->worldPosition());
  object()->setPosition(target ? BesideTarget(*target)
                               : lerp(object()->position(), _originLocalPos, kBack * time::delta()));
  kThrowScope->SetBaxCast();  // where it was placed in the last frame, as the player saw it
  Utility::SetActive(kThrowOnObj, kThrowScope->IsTrigger());
  Utility::SetActive(kThrowOffObj, !kThrowScope->IsTrigger());
  PlaceBox(target, seenAt);
}

Vec3 UIThrowScope::BesideTarget(const ThrowObj& target) const {
  const float height = PlaceOnScreen(*object()->parent(), target.object()->worldPosition()).y;
  const UIRoot* root = UIRoot::of(*object());
  // With an active height of 720, a target at 400 leaves the ring at 360.
  const int32_t edge = (root ? root->activeHeight() : UIRoot::kHeight) / 2;
  return {_originLocalPos.x, static_cast<float>(std::clamp(roundHalfEven(height), -edge, edge)), 0};
}

void UIThrowScope::PlaceBox(const ThrowObj* target, const Vec3& seenAt) {
  const Camera* camera = Camera::main();
  kThrowScope->object()->setActive(target && camera);
  if (!target || !camera) return;
  // The box lies as far from the camera as the target does, so it surrounds the target just when
  // the ring covers it on the screen.
  const float distance = length(target->object()->worldPosition() - camera->object()->worldPosition());
  kThrowScope->object()->setWorldPosition(Utility::Get3DPos(camera, seenAt, distance));
}
